using Tarnhook.Engine;
using Tarnhook.Framework.Root;
using Tarnhook.Options;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

[Trait("Speed", "Slow")]
public sealed class PictureQualityTest
{
    [Fact]
    public void What_the_player_has_chosen_counts_at_once_and_at_the_next_start()
    {
        using var played = new PlayedGame();
        var usual = Choose(QualityLevel.FASTEST);
        Assert.True(Screen.Rate < usual);

        played.Restart();
        played.ReachMainScreen();
        Assert.True(Screen.Rate < usual);
        Choose(QualityLevel.NONE);
        Assert.Equal(usual, Screen.Rate);

        float Choose(QualityLevel quality)
        {
            played.ReachMainScreen();
            var before = Screen.Rate;
            played.Game.PlayerManager.OpenPlayerSettingsWindow();
            played.UntilOpen<PlayerSettingsWindowState>();
            var settings = played.Find<PlayerSettingsView>();
            var (_, button) = settings.qualityButtons.Single(each => each.Level == quality);
            played.Press(
                () => settings.qualityButton,
                () => settings.qualities.CurrentState == TooltipElement.State.Shown
            );
            played.Engine.Run(30);
            played.Shoot("quality");
            played.Press(() => button, () => played.Game.QualityManager.Choice == quality);
            return before;
        }
    }

    /// <summary>Fewer frames make nothing quicker: they are for who wants to spare his machine.</summary>
    [Fact]
    public void A_slow_machine_shows_as_many_frames_as_it_can()
    {
        using var played = new PlayedGame();
        played.ReachMainScreen();
        var usual = Screen.Rate;
        played.Game.QualityManager.InitQualityAdapter();
        played.Engine.FrameTime = 1 / 20f;
        played.Engine.Run(600);
        Assert.Equal(usual, Screen.Rate);

        // An earlier game has settled there by itself.
        played.Game.PlayerPreferencesManager.Preferences.QualityLevel = nameof(QualityLevel.FASTEST);
        played.Restart();
        played.ReachMainScreen();
        Assert.Equal(usual, Screen.Rate);
    }
}
