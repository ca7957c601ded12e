using Tarnhook.Content;
using Tarnhook.Engine;

namespace Tarnhook.Tests.Play.Fishing;

public sealed class AmbientTest : IDisposable
{
    const string Path = "ambience/ocean";

    readonly PlayedGame played = new();

    public AmbientTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_air_of_a_place_that_one_comes_back_to_at_once_is_read_once_and_let_go()
    {
        var sounds = played.Game.SoundManager;
        var ocean = new SoundContentModel(
            new()
            {
                clip = new() { bundleName = "ambience", assetName = "ocean" },
            }
        );
        sounds.PlayAmbient(ocean);
        sounds.PlayAmbient(null);
        sounds.PlayAmbient(ocean);
        var clip = AssetFiles.Load<SoundClip>(Path)!;
        played.Engine.Await(Task.Delay(200));

        sounds.PlayAmbient(null);
        AssetFiles.Release(clip);
        played.Until(() =>
        {
            var again = AssetFiles.Load<SoundClip>(Path)!;
            AssetFiles.Release(again);
            return again != clip;
        });
    }
}
