using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class SoundPage
{
    const int Rate = 48000;

    [GalleryPage("Sound", 50)]
    static void Build(Node page)
    {
        page.Text(
            Top(44),
            Look.Note,
            Audio.HasDevice
                ? "Heard through the system's device."
                : "There is no sound device: everything ends in its time, unheard."
        );
        var grid = page.Grid(Fill.Inset(0, 60, 0, 0), 290, 220);
        var drop = Make(0.5f, (t, left) => MathF.Sin(MathF.Tau * (300 * t + 500 * t * t)) * left * left);
        var reel = Make(
            0.09f,
            (t, left) => (Dice.Common.Range(-1f, 1f) + MathF.Sin(MathF.Tau * 1800 * t)) * 0.4f * left
        );
        var hum = Make(1, (t, _) => 0.3f * (MathF.Sin(MathF.Tau * 110 * t) + 0.5f * MathF.Sin(MathF.Tau * 165 * t)));

        Button(grid, "A drop", Look.Blue, () => Audio.Once(drop));
        Button(grid, "Higher and softer", Look.Blue, () => Audio.Once(drop, 0.4f, 1.6f));
        Button(grid, "Twenty at once", Look.Blue, () => Run(grid, drop));

        var ratchet = grid.Cell("Reel: on and off").Add(new Speaker { Clip = reel, Loop = true });
        Toggle(ratchet, Look.Green);
        var music = grid.Cell("Group \"music\": on and off")
            .Add(
                new Speaker
                {
                    Clip = hum,
                    Loop = true,
                    Group = "music",
                }
            );
        Toggle(music, Look.Green);

        bool quiet = false;
        Button(grid, "Music at a quarter", Look.Gold, () => Audio.SetGroup("music", (quiet = !quiet) ? 0.25f : 1));
    }

    static void Run(Node owner, SoundClip clip) =>
        owner
            .Get<GridGroup>()!
            .Run(async ct =>
            {
                for (int i = 0; i < 20; i++)
                {
                    Audio.Once(clip, 0.3f, Dice.Common.Range(0.7f, 1.8f));
                    await Frames.Seconds(0.03f, ct: ct);
                }
            });

    static void Toggle(Speaker speaker, Colour colour)
    {
        var light = speaker.Box(Centre(90, 90), Look.Panel);
        light.Radius = 45;
        light.Add(
            new Press
            {
                Pressed = () =>
                {
                    if (speaker.IsPlaying)
                        speaker.Stop();
                    else
                        speaker.Play();
                    light.Tint = speaker.IsPlaying ? colour : Look.Panel;
                },
            }
        );
    }

    static void Button(Node grid, string caption, Colour colour, Action pressed)
    {
        var box = grid.Cell(caption).Box(Centre(90, 90), colour);
        box.Radius = 45;
        box.Add(new Press { Pressed = pressed });
    }

    /// <summary>A sound from a formula, which is given the time and the part that is left.</summary>
    static SoundClip Make(float seconds, Func<float, float, float> wave)
    {
        int length = (int)(seconds * Rate);
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + 2 * length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(2 * Rate);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(2 * length);
        for (int i = 0; i < length; i++)
            writer.Write((short)(Math.Clamp(wave(i / (float)Rate, 1 - i / (float)length), -1, 1) * 20000));
        file.Position = 0;
        return SoundClip.FromWav(file);
    }
}
