namespace Tarnhook.Engine;

/// <summary>Loudness of all voices of one kind.</summary>
sealed class VoiceGroup
{
    public volatile float Volume = 1;
}

/// <summary>One sound on its way through the mixer. The main thread sets it, the sound thread plays it.</summary>
sealed class Voice(SoundClip clip, VoiceGroup group)
{
    double at;
    float gain = -1;

    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile bool Loop;

    /// <summary>Fades within one piece of sound, as a sudden end would click.</summary>
    public volatile bool Stopping;
    public volatile bool Ended;
    public volatile VoiceGroup Group = group;

    /// <summary>Adds the next piece to a stereo mix.</summary>
    public void Mix(Span<float> mix, int rate, float master)
    {
        var samples = clip.Samples;
        int length = clip.Length,
            frames = mix.Length / 2,
            right = clip.Channels - 1;
        var goal = Stopping ? 0 : Volume * Group.Volume * master / short.MaxValue;
        if (gain < 0)
            gain = goal;
        var change = (goal - gain) / frames;
        var step = Step(rate);
        for (var i = 0; i < frames; i++)
        {
            if (at >= length && !Wrap(length))
                return;
            var here = (int)at;
            var next =
                here + 1 < length ? here + 1
                : Loop ? 0
                : here;
            var part = (float)(at - here);
            here *= clip.Channels;
            next *= clip.Channels;
            gain += change;
            mix[2 * i] += gain * float.Lerp(samples[here], samples[next], part);
            mix[2 * i + 1] += gain * float.Lerp(samples[here + right], samples[next + right], part);
            at += step;
        }
        gain = goal;
        Ended |= Stopping;
    }

    /// <summary>Goes on without being heard.</summary>
    public void Skip(double seconds)
    {
        at += seconds * Step(1);
        if (at >= clip.Length)
            Wrap(clip.Length);
        Ended |= Stopping;
    }

    double Step(int rate) => (double)clip.Rate / rate * Math.Clamp(Pitch, 0.01f, 100);

    bool Wrap(int length)
    {
        if (!Loop || length == 0)
        {
            Ended = true;
            return false;
        }
        at %= length;
        return true;
    }
}
