using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using static Tarnhook.Tests.Monsters;

namespace Tarnhook.Tests.Play;

/// <summary>
/// Great fish of another design: bosses of a water, a hunt with several rankings, monsters with more stars. Pictures lie in
/// "out/film/other" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class OtherBossesTest : IDisposable
{
    readonly PlayedGame played;
    readonly Angler angler;
    readonly Game game;

    public OtherBossesTest()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(Level: 45, Day: DayOfWeek.Wednesday), design: OtherDesign.Content);
        played.ReachMainScreen();
        (angler, game) = (new(played), played.Game);
    }

    public void Dispose() => played.Dispose();

    void Shoot(string name) => played.Shoot($"other/{name}");

    [Fact]
    public void A_boss_of_a_water_bites_is_landed_counted_and_brings_its_reward()
    {
        var water = game.FisheryManager.GetFishery(Bosses.Water)!;
        game.LureManager.EquipLure(water.BasicLure!.Id, waitForResponse: true);
        played.Until(() => game.FisheryManager.CurrentFisheryModel == water);
        var scent = game.PlayerManager.Player.Backpack.GetBuff("chance.buff")!;
        game.Command("Helpers.Give", ("buff", scent.Id), ("amount", 50));
        played.Until(() => scent.Amount >= 50);
        game.BuffManager.EquipBuff(scent);
        played.Engine.Run(60);

        angler.Cast();
        angler.Until(() => angler.Fight!.IsBossFish);
        played.Engine.Run(60);
        Shoot("boss-1-comes");
        angler.WaitForBite();
        played.Engine.Run(30);
        Shoot("boss-2-bites");
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var outcome = played.Find<MinigameOutcomeWindow>();
        played.Until(() => outcome.IsRevealed);
        played.Engine.Run(30);
        Shoot("boss-3-landed");
        Assert.False(outcome.rarity.Node.ActiveInTree);
        Assert.Equal(Bosses.Called, angler.Fight!.MainFish.Fish!.Id);

        played.Engine.Tap(outcome.claimButton);
        played.Until(() => played.Window is not MinigameOutcomeState and { IsActive: true });
        played.Engine.Run(60);
        Shoot("boss-4-reward");
        new Newcomer(played).TakeAll();
        Assert.True(water.Bosses.Single(boss => boss.Fish.Id == Bosses.Called).IsCaught);
        Assert.Equal(3, water.BossQuestCount);
        game.PlayerManager.OpenMyProfile(ProfileTabs.Progress);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(90);
        Shoot("boss-5-profile");
    }

    [Fact]
    public void A_hunt_has_all_rankings_that_are_on_and_its_bosses_bite_when_they_want()
    {
        game.Command("BossHunts.Call");
        var hunts = game.BossHuntManager;
        played.Until(() => hunts.AllEvents.Any(each => each.BossHuntModel.IsValid));
        var hunt = hunts.AllEvents.First(each => each.BossHuntModel.IsValid).BossHuntModel;
        Assert.Equal(2, hunt.SectionModels.Count);
        var control = game.FishingManager.DefaultMinigame.ReelType;
        hunts.StartMinigame(new(hunt, null));
        angler.Until(() => played.Window is BossHuntMinigameWindowState { IsActive: true });
        Assert.Equal(("boss.late", control), (angler.Fight!.Content.Id, angler.Fight.Content.ReelType));
        Assert.True(angler.Frame.TimeInStatus < 1);
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        angler.Hold(false);
        ((BossHuntMinigameProtocol)angler.Fishing.CurrentProtocol!).ForceEndMinigame();
        angler.WaitFor<BossHuntOutcomeWindowState>();
        game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Until(() => hunt.Points > 0 && angler.Fight is null);

        game.BossHuntRankingsManager.OpenRankingsWindow(hunt);
        played.UntilOpen<BossHuntRankingsWindowState>();
        played.Engine.Run(90);
        Shoot("hunt-1-rankings");
        Assert.Equal([Hunts.Greatest, "hunters"], hunt.Rankings.RankingsEntryCollections.Select(each => each.Id));
        game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();

        game.Command("Maker.Wait", ("hours", 50));
        played.UntilOpen<SingleRewardWindowState>();
        played.Engine.Run(60);
        Shoot("hunt-2-prize");
    }

    [Fact]
    public void A_monster_shows_all_its_stars_and_which_of_them_are_new()
    {
        game.Command("MonsterHunts.Call");
        game.Command("MonsterBook.Force", ("monster", "rustclaw"));
        game.Command("MonsterBook.ToggleInstant");
        game.MonstersManager.NotifyEntranceWindowShown();
        played.Until(() => game.MonstersManager.GetSpotModelForFishery(Water) is not null);
        var spot = game.MonstersManager.GetSpotModelForFishery(Water)!;
        foreach (var time in (string[])["first", "again"])
        {
            game.MonstersManager.RunMinigame(new(spot.Id, spot.Content.MinigameFisheryId, "TICKET", 1));
            angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_ACTION));
            angler.Hold(true);
            angler.WaitFor<MonstersMinigameSuccessWindowState>();
            angler.Hold(false);
            played.Engine.Run(120);
            Shoot($"monster-{time}");
            game.GameStateMachine.BackToMainscreen();
            played.UntilOpen<MainScreenWindowState>();
            played.Until(() => angler.Fight is null);
        }
        played.Choose("monsters.title");
        // Behind its welcome.
        int frame = 0;
        played.Until(() =>
        {
            if (++frame % 60 == 0 && played.Window is not MonstersHubState)
                played.Engine.Tap(KeyCode.Return);
            return played.Window is MonstersHubState { IsActive: true };
        });
        played.Find<Tarnhook.Ui.Shared.TabPages>().Selected.Value = "allMonsters";
        played.Engine.Run(90);
        Shoot("monster-hub");
        var tile = played.Find<MonsterTileView>();
        Assert.Equal(5, tile.stars.Stars.Count(star => star.Node.Active));
    }
}
