using Tarnhook.Engine;
using Tarnhook.Loading;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Play;

[Trait("Speed", "Slow")]
public sealed class LoadingScreenTest
{
    [Fact]
    public void While_a_season_is_on_the_game_begins_at_its_water()
    {
        using var played = new PlayedGame(new(Level: 15));
        played.ReachMainScreen();
        PassTo(isOn: true);
        played.Restart();
        Assert.Equal("fishery-tarn", Begins());

        played.Until(() => played.Game?.SeasonsManager?.CurrentSeason is not null);
        PassTo(isOn: false);
        played.Restart();
        Assert.NotEqual("fishery-tarn", Begins());

        void PassTo(bool isOn)
        {
            for (int week = 0; week < 4 && played.Game.SeasonsManager.CurrentSeason is not null != isOn; week++)
            {
                played.Game.Command("Maker.Wait", ("hours", 7 * 24));
                played.Engine.Run(120);
            }
        }

        static string? Begins() => SceneTree.Top.Below<LoadingScreenView>()?.Below<FisheryScene>()?.Bundle;
    }
}
