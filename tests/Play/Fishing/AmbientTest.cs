using Tarnhook.Content;
using Tarnhook.Engine;

namespace Tarnhook.Tests.Play.Fishing;

public sealed class AmbientTest : IDisposable
{
    // A place of its own: other games of this run may still be letting go of theirs.
    const string Place = "nowhere";
    const string Ambience = "ambience";

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-air-").FullName;
    readonly PlayedGame played = new();

    public AmbientTest()
    {
        Directory.CreateDirectory(Path.Combine(folder, Ambience));
        File.WriteAllBytes(Path.Combine(folder, Ambience, Place + ".wav"), Silence());
        AssetFiles.AddRoot(folder);
        played.ReachMainScreen();
    }

    public void Dispose()
    {
        played.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_air_of_a_place_that_one_comes_back_to_at_once_is_read_once_and_let_go()
    {
        var sounds = played.Game.SoundManager;
        var ocean = new SoundContentModel(
            new()
            {
                clip = new() { bundleName = Ambience, assetName = Place },
            }
        );
        sounds.PlayAmbient(ocean);
        sounds.PlayAmbient(null);
        sounds.PlayAmbient(ocean);
        var clip = AssetFiles.Load<SoundClip>($"{Ambience}/{Place}")!;
        played.Engine.Await(Task.Delay(200));

        sounds.PlayAmbient(null);
        AssetFiles.Release(clip);
        played.Until(() =>
        {
            var again = AssetFiles.Load<SoundClip>($"{Ambience}/{Place}")!;
            AssetFiles.Release(again);
            return again != clip;
        });
    }

    [Fact]
    public void A_game_that_begins_anew_behind_another_window_stays_silent_until_the_player_is_back()
    {
        played.Engine.Focus(false);
        var game = played.Game;
        game.Restart("test");
        played.Until(() => game.IsDestroyed);
        played.ReachMainScreen();
        Assert.Equal(0, Audio.Volume);
        played.Engine.Focus(true);
        Assert.Equal(1, Audio.Volume);
    }

    static byte[] Silence()
    {
        const int Rate = 8000;
        const int BytesOfSample = 2;
        var sound = new byte[Rate * BytesOfSample];
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + sound.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * BytesOfSample);
        writer.Write((short)BytesOfSample);
        writer.Write((short)(8 * BytesOfSample));
        writer.Write("data"u8);
        writer.Write(sound.Length);
        writer.Write(sound);
        return file.ToArray();
    }
}
