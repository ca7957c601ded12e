namespace Tarnhook.Engine;

/// <summary>Plays one sound at a time; falls silent when its node is switched off.</summary>
public class Speaker : Component
{
    Voice? voice;

    public SoundClip? Clip { get; set; }

    public float Volume
    {
        get;
        set
        {
            field = Math.Max(0, value);
            voice?.Volume = field;
        }
    } = 1;

    /// <summary>Speed and height of the sound; 1 as recorded.</summary>
    public float Pitch
    {
        get;
        set
        {
            field = value;
            voice?.Pitch = value;
        }
    } = 1;

    public bool Loop
    {
        get;
        set
        {
            field = value;
            voice?.Loop = value;
        }
    }

    public string Group
    {
        get;
        set
        {
            field = value;
            voice?.Group = Audio.Group(value);
        }
    } = "effects";

    public bool IsPlaying => voice is { Ended: false, Stopping: false };

    /// <summary>From the start, whatever was playing.</summary>
    public void Play()
    {
        Stop();
        if (IsDestroyed || Clip is not { Length: > 0 } clip)
            return;
        voice = new Voice(clip, Audio.Group(Group))
        {
            Volume = Volume,
            Pitch = Pitch,
            Loop = Loop,
        };
        Audio.Start(voice);
    }

    public void Stop()
    {
        voice?.Stopping = true;
        voice = null;
    }

    internal override void EnabledChanged()
    {
        if (!Enabled)
            Stop();
    }
}
