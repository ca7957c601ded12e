using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Tarnhook.Engine;

/// <summary>All sound: one device, one mixer. Without a device everything plays unheard and ends in its time.</summary>
public static unsafe class Audio
{
    const int Rate = 48000;
    const float Patience = 1;

    static readonly Lock Gate = new();
    static readonly List<Voice> Voices = [];
    static readonly Dictionary<string, VoiceGroup> Groups = [];
    static readonly float[] Buffer = new float[2 * 4096];
    static SDL_AudioStream* stream;
    static Task opening = Task.CompletedTask;
    static volatile float volume = 1;
    static volatile bool heard;
    static float unheardFor;

    public static float Volume
    {
        get => volume;
        set => volume = Math.Max(0, value);
    }

    public static bool HasDevice => stream != null;

    /// <summary>Loudness of all sounds of a group, such as "effects" and "music".</summary>
    public static void SetGroup(string group, float volume) => Group(group).Volume = Math.Max(0, volume);

    /// <summary>Plays a sound that belongs to no node; the speaker can change or stop it.</summary>
    public static Speaker Once(SoundClip clip, float volume = 1, float pitch = 1, string group = "effects")
    {
        var speaker = new Speaker
        {
            Clip = clip,
            Volume = volume,
            Pitch = pitch,
            Group = group,
        };
        speaker.Play();
        return speaker;
    }

    /// <summary>A host with a window, before its first frame. Systems take their time over it, so nobody waits.</summary>
    internal static void Open() => opening = Task.Run(OpenDevice);

    static void OpenDevice()
    {
        if (HasDevice)
            return;
        var wish = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 2,
            freq = Rate,
        };
        // Asked for a card where there is none, the other drivers would fill the console with their complaints.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/proc/asound/card0"))
            SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio"u8);
        if (SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wish, &Fill, 0);
        if (HasDevice)
            SDL3.SDL_ResumeAudioStreamDevice(stream);
        else
            EngineLog.Write(LogKind.Warning, "There is no sound device: the game goes on silently.");
    }

    /// <summary>A host, after its last frame.</summary>
    internal static void Close()
    {
        opening.Wait();
        if (HasDevice)
            SDL3.SDL_DestroyAudioStream(stream);
        stream = null;
        Clear();
    }

    internal static void Clear()
    {
        lock (Gate)
            Voices.Clear();
    }

    /// <summary>Once a frame: sounds that no device asks for go on with the clock.</summary>
    internal static void Run()
    {
        unheardFor = heard ? 0 : unheardFor + Clock.RealDelta;
        heard = false;
        // A device can also fall silent later, when it is unplugged or its server hangs.
        if (HasDevice && unheardFor < Patience)
            return;
        lock (Gate)
        {
            foreach (var voice in Voices)
                voice.Skip(Clock.RealDelta);
            Voices.RemoveAll(static v => v.Ended);
        }
    }

    internal static VoiceGroup Group(string name)
    {
        lock (Gate)
        {
            if (!Groups.TryGetValue(name, out var group))
                Groups.Add(name, group = new VoiceGroup());
            return group;
        }
    }

    internal static void Start(Voice voice)
    {
        lock (Gate)
            Voices.Add(voice);
    }

    /// <summary>Mixes all voices into stereo, between -1 and 1.</summary>
    internal static void Mix(Span<float> mix, int rate)
    {
        mix.Clear();
        lock (Gate)
        {
            foreach (var voice in Voices)
                voice.Mix(mix, rate, volume);
            Voices.RemoveAll(static v => v.Ended);
        }
        foreach (ref var sample in mix)
            sample = Round(sample);
    }

    /// <summary>Loud moments are rounded off: cut, they would crackle.</summary>
    static float Round(float sample)
    {
        const float Clean = .8f;
        var beyond = Math.Abs(sample) - Clean;
        return beyond <= 0 ? sample : Math.Sign(sample) * (Clean + (1 - Clean) * MathF.Tanh(beyond / (1 - Clean)));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint user, SDL_AudioStream* to, int needed, int total)
    {
        heard = true;
        for (var left = needed / sizeof(float); left > 0; left -= Buffer.Length)
        {
            var piece = Buffer.AsSpan(0, Math.Min(left + (left & 1), Buffer.Length));
            Mix(piece, Rate);
            fixed (float* data = piece)
                SDL3.SDL_PutAudioStreamData(to, (nint)data, piece.Length * sizeof(float));
        }
    }
}
