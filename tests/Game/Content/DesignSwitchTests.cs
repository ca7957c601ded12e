using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.Village;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using State = Tarnhook.Protocol.ChallengeStatusMessagePart.State;

namespace Tarnhook.Tests.Content;

/// <summary>What a design can switch on, though ours does not.</summary>
public sealed class DesignSwitchTests : IDisposable
{
    readonly ConfigFile before = Config.File;
    readonly PlayedGame played;

    public DesignSwitchTests()
    {
        Config.File = new("debugControlsEnabled = true\nserverName = local\nserverIndex = 0\nversionCode = 100");
        played = new(change: design =>
        {
            foreach (var on in (string[])["villageMainscreenWidget", "requestRankingsOnChallengeStatusMessage"])
                design.abOptions.Add(new() { id = on, value = "true" });
        });
    }

    public void Dispose()
    {
        played.Dispose();
        Config.File = before;
    }

    Game Game => played.Game;

    [Fact]
    public void Farms_and_workshop_are_seen_from_the_main_screen_before_anything_is_ready()
    {
        Game.Command("Maker.Become", ("level", 30));
        played.Until(() => Game.VillageManager.IsAvailable);
        var told = Game.VillageManager.RefreshOverview();
        played.Until(() => told.IsCompleted);
        var planks = Game.MainScreenWindowManager.GetPlanks();
        HouseModel[] busy =
        [
            .. Game.FarmManager.FarmModels.Where(farm => farm.IsBuilt),
            Game.WorkshopManager.WorkshopModel!,
        ];
        Assert.Subset(planks.Select(plank => plank.Key).ToHashSet(), busy.Select(house => house.TitleId).ToHashSet());
    }

    /// <summary>Also when nothing has changed for the player himself.</summary>
    [Fact]
    public void Each_word_on_a_challenge_brings_its_ranking()
    {
        Game.Command("Maker.Become", ("level", 30));
        Game.Command("Maker.GoTo", ("day", "fri"));
        played.Until(() =>
            Game.ChallengesManager.Current.Any(each => each.State == State.PARTICIPATION && each.Ranking.Count > 0)
        );
    }
}
