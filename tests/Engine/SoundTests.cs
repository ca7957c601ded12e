using NVorbis;

namespace Tarnhook.Engine.Tests;

public class SoundTests
{
    [Fact]
    public void A_sound_ends_in_its_time_without_a_device()
    {
        using var host = new Headless();
        var speaker = Audio.Once(Tone(0.5f, 1));
        var node = SceneTree.Top.Child();
        var loop = node.Add(new Speaker { Clip = Tone(0.1f, 1), Loop = true });
        loop.Play();
        host.Run(28);
        Assert.True(speaker.IsPlaying);
        host.Run(4);
        Assert.False(speaker.IsPlaying);
        Assert.True(loop.IsPlaying);
        node.Active = false;
        Assert.False(loop.IsPlaying);
    }

    [Fact]
    public void The_mixer_adds_voices_by_their_loudness_and_never_leaves_the_range()
    {
        using var host = new Headless();
        float[] mix = new float[2 * 480];
        Audio.SetGroup("half", 0.5f);
        var one = Audio.Once(Tone(1, 0.4f), 0.5f, group: "half");
        Audio.Mix(mix, 48000);
        Assert.Equal(0.1f, mix[100], 3);
        var loud = Audio.Once(Tone(1, 1), 5);
        Audio.Mix(mix, 48000);
        Assert.Equal(1, mix[100]);
        // A stop fades within one piece of sound and leaves nothing behind.
        one.Stop();
        loud.Stop();
        Audio.Mix(mix, 48000);
        Assert.True(mix[0] > 0.9f && mix[^1] < 0.1f);
        Audio.Mix(mix, 48000);
        Assert.All(mix, s => Assert.Equal(0, s));
    }

    [Theory]
    [InlineData(8, false)]
    [InlineData(16, false)]
    [InlineData(24, false)]
    [InlineData(32, true)]
    public void Wav_files_are_read_whatever_their_width(int bits, bool real)
    {
        using var file = new MemoryStream();
        using var w = new BinaryWriter(file);
        int bytes = bits / 8;
        w.Write("RIFF"u8);
        w.Write(0);
        w.Write("WAVEfmt "u8);
        w.Write(16);
        w.Write((short)(real ? 3 : 1));
        w.Write((short)2);
        w.Write(8000);
        w.Write(8000 * 2 * bytes);
        w.Write((short)(2 * bytes));
        w.Write((short)bits);
        // An unknown part of odd length, as some programs write them.
        w.Write("note"u8);
        w.Write(3);
        w.Write(new byte[4]);
        w.Write("data"u8);
        w.Write(4000 * 2 * bytes);
        for (int i = 0; i < 8000; i++)
            if (real)
                w.Write(0.5f);
            else if (bits == 8)
                w.Write((byte)192);
            else
                w.Write([.. new byte[bytes - 1], (byte)0x40]);
        file.Position = 0;
        var clip = SoundClip.FromWav(file);
        Assert.Equal(0.5f, clip.Seconds);
        var samples = new short[6];
        clip.Read(0, samples);
        Assert.InRange(samples[5], 16000, 16500);
    }

    [Fact]
    public void Music_is_heard_from_the_disk_as_it_was_recorded_and_its_loop_has_no_seam()
    {
        using var host = new Headless();
        using var reader = new VorbisReader(Path.Combine(ProgramFolder.Find("sounds")!, "effects", "combo-full.ogg"));
        var recorded = new float[2 * reader.TotalSamples];
        for (int at = 0; at < recorded.Length; )
            at += reader.ReadSamples(recorded, at, recorded.Length - at);
        var clip = AssetFiles.Load<SoundClip>("effects/combo-full")!;
        Audio.Once(clip, 0.5f).Loop = true;
        var mix = new float[recorded.Length + 1000];
        Audio.Mix(mix, clip.Rate);
        AssetFiles.Release(clip);
        for (int i = 0; i < mix.Length; i++)
            Assert.Equal(recorded[i % recorded.Length] / 2, mix[i], 1e-4f);
    }

    static SoundClip Tone(float seconds, float height) =>
        new([.. Enumerable.Repeat((short)(height * short.MaxValue), (int)(seconds * 48000))], 1, 48000);
}
