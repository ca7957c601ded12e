namespace Tarnhook.Engine;

/// <summary>Loudness of all voices of one kind.</summary>
sealed class VoiceGroup
{
    public volatile float Volume = 1;
}

/// <summary>One sound on its way through the mixer. The main thread sets it, the sound thread plays it.</summary>
sealed class Voice(SoundClip clip, VoiceGroup group)
{
    /// <summary>Samples that are read at once.</summary>
    const int Piece = 4096;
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
        Span<short> piece = stackalloc short[Piece];
        int length = clip.Length,
            frames = mix.Length / 2,
            channels = clip.Channels,
            first = 0,
            read = 0;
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
            if (here < first || here >= first + read)
                (first, read) = (here, Read(here, piece));
            var part = (float)(at - here);
            var now = piece.Slice((here - first) * channels, 2 * channels);
            gain += change;
            mix[2 * i] += gain * float.Lerp(now[0], now[channels], part);
            mix[2 * i + 1] += gain * float.Lerp(now[channels - 1], now[^1], part);
            at += step;
        }
        gain = goal;
        Ended |= Stopping;
    }

    /// <summary>Reads the sound from a moment on. Behind each moment that counts stands the one that follows it.</summary>
    int Read(int from, Span<short> piece)
    {
        var read = clip.Read(from, piece[..^clip.Channels]);
        if (from + read < clip.Length)
            return read - 1;
        var after = piece[(read * clip.Channels)..];
        if (Loop)
            clip.Read(0, after[..clip.Channels]);
        else
            piece.Slice((read - 1) * clip.Channels, clip.Channels).CopyTo(after);
        return read;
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
