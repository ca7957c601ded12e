using Tarnhook.Engine;
using Tarnhook.Features.Buffs;
using Tarnhook.Fishing.Fight;
using Tarnhook.Loading;
using Tarnhook.Options;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

public sealed class SonarTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 10));

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_sonar_tells_the_fish_and_sends_it_away_and_calls_it_back()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
        var first = SeeFish();
        game.SonarManager.OnNextButtonClicked();
        played.Until(() => game.FishingManager.CurrentMinigame!.MainFish.SonarModel.MinPoints != first);
        SeeFish();
        Assert.True(game.SonarManager.CurrentSonarMinigamePanelModel!.BacktrackButtonEnabled);
        game.SonarManager.OnBacktrackButtonClicked();
        // Pressed too soon: there is no other one yet to go back to.
        game.SonarManager.OnNextButtonClicked();
        played.Until(() => game.FishingManager.CurrentMinigame!.MainFish.SonarModel.MinPoints == first);
        SeeFish();
        Assert.False(game.SonarManager.CurrentSonarMinigamePanelModel!.BacktrackButtonEnabled);
    }

    [Fact]
    public void A_way_back_that_the_server_refuses_does_not_cost_the_fish_that_is_there()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
        SeeFish();
        game.SonarManager.OnNextButtonClicked();
        played.Until(() => !game.SonarManager.CurrentSonarMinigamePanelModel!.NextButtonEnabled);
        var second = SeeFish();
        played.Refuse<PreviousFishingRequest>();
        game.SonarManager.OnBacktrackButtonClicked();
        played.UntilOpen<DefaultMinigameWindowState>();
        Assert.Single(played.Refusals);
        Assert.Equal(second, game.FishingManager.CurrentMinigame!.MainFish.SonarModel.MinPoints);
    }

    [Fact]
    public void Who_asks_for_another_fish_just_as_one_bites_waits_again()
    {
        played.ReachMainScreen();
        var game = played.Game;
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
        played.UntilOpen<DefaultMinigameWindowState>();
        game.FishingManager.OnNextFishing();
        played.UntilOpen<DefaultMinigameWaitForCatchState>();
        played.UntilOpen<DefaultMinigameWindowState>();
    }

    /// <summary>Each fish that it looks at uses up helpers.</summary>
    [Fact]
    public void It_looks_for_a_record_by_itself_only_for_whoever_holds_the_button()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        // One that is no record.
        var known = game.FisheryManager.CurrentFisheryModel!.CaughtFish.First();
        game.Command("ForcedFish.Force", ("fish", known), ("weight", .01f));
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
        SeeFish();
        var panel = game.SonarManager.CurrentSonarMinigamePanelModel!;
        var button = played.Find<SonarMinigamePanel>().autoSonarButton;
        played.Until(() => panel.CanSearch && button.Node.ActiveInTree);
        played.Engine.Tap(button);
        Assert.False(panel.AutoSonarActive);

        Hold();
        Assert.True(panel.AutoSonarActive);
        // It ends it, too, however long he presses.
        Hold();
        Assert.False(panel.AutoSonarActive);
        Hold();
        Assert.True(panel.AutoSonarActive);
        played.Engine.Tap(button);
        Assert.False(panel.AutoSonarActive);

        void Hold()
        {
            played.Engine.Press(button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0)));
            played.Engine.Run(40);
            played.Engine.Release();
            played.Engine.Run(2);
        }
    }

    [Fact]
    public void Who_lets_its_button_go_behind_another_window_gets_his_bite()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
        SeeFish();
        var button = played.Find<SonarMinigamePanel>().autoSonarButton;
        played.Until(() => game.SonarManager.CurrentSonarMinigamePanelModel!.CanSearch && button.Node.ActiveInTree);
        played.Engine.Press(button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0)));
        game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilOpen<PlayerSettingsWindowState>();
        played.Engine.Release();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<DefaultMinigameWindowState>();
    }

    sealed class Match : IFightContest
    {
        public bool IsPvP => true;
        public bool IsTimeOver { get; set; }
    }

    [Fact]
    public void Nobody_can_send_away_the_fish_that_is_on_the_hook_when_the_time_of_a_match_is_up()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        var match = new Match();
        game.FishingManager.StartMinigame(
            MinigameInitModel.FromContest(game.FisheryManager.CurrentFisheryModel!, match)
        );
        SeeFish();
        game.SonarManager.OnNextButtonClicked();
        played.Until(() => !game.SonarManager.CurrentSonarMinigamePanelModel!.NextButtonEnabled);
        SeeFish();
        var panel = game.SonarManager.CurrentSonarMinigamePanelModel!;
        Assert.True(panel is { ShowNextButton: true, BacktrackButtonEnabled: true });
        match.IsTimeOver = true;
        played.Engine.Run(2);
        Assert.False(panel.ShowNextButton || panel.BacktrackButtonEnabled || panel.CanSearch);
    }

    [Fact]
    public void Nobody_can_send_away_the_fish_of_a_water_that_has_closed_meanwhile()
    {
        played.ReachMainScreen();
        var game = played.Game;
        TakeSonar();
        var here = game.FisheryManager.CurrentFisheryModel!;
        var home = game.FisheryManager.ActiveFisheries.First(water => water.IsUnlocked && water != here);
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(here));
        SeeFish();
        game.Command("Maker.Say", ("message", "PlayerInfo"), ("values", $$"""{"currentFishery": "{{home.Id}}"}"""));
        played.Until(() => game.FisheryManager.CurrentFisheryModel == home);
        played.Engine.Run(2);
        Assert.False(game.SonarManager.CurrentSonarMinigamePanelModel!.ShowNextButton);
    }

    [Fact]
    public void A_helper_of_which_there_is_none_stays_at_home_when_its_hour_is_over()
    {
        played.ReachMainScreen();
        var game = played.Game;
        var helper = game.PlayerManager.Player.Backpack.Buffs.Find(buff => buff.Id == "chance.buff")!;
        Assert.Equal(0, helper.Amount);
        game.Command("HappyHours.Begin", ("id", "happyHour.bait"));
        played.Until(() =>
            game.HappyHoursManager.IsBuffInfinite(game.PlayerManager.Player.Equipment.LureModel, helper)
        );
        game.BuffManager.EquipBuff(helper);
        played.Until(() => helper.IsEquipped.Value);
        game.HappyHoursManager.Model.Update([]);
        played.Until(() => !helper.IsEquipped.Value);
    }

    void TakeSonar()
    {
        var game = played.Game;
        game.Command("HappyHours.Begin", ("id", "happyHour.sonar"));
        played.Until(() => game.HappyHoursManager.HasInfiniteSonar);
        var sonar = game.PlayerManager.Player.Backpack.Buffs.Find(buff => buff.Type == BuffType.SONAR)!;
        game.BuffManager.EquipBuff(sonar);
        played.Until(() => sonar.IsEquipped.Value);
    }

    /// <summary>Its points, once the buttons have woken.</summary>
    int SeeFish()
    {
        played.Until(() =>
            played.Game.SonarManager.CurrentSonarMinigamePanelModel is { IsSonarActive: true, NextButtonEnabled: true }
        );
        return played.Game.FishingManager.CurrentMinigame!.MainFish.SonarModel.MinPoints;
    }
}
