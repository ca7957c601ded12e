using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>After three weeks one window tells what has become of everything, and a press leads to the fish that was lost.</summary>
[Trait("Speed", "Slow")]
public sealed class HomecomingTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(20, DayOfWeek.Saturday));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_comes_back_hears_who_has_beaten_him_and_goes_to_win_it_back()
    {
        played.ReachMainScreen();
        var derby = played.Game.ShortEventManager.AllEvents.Values.First(each => each is not FlashEventModel);
        played.Game.Command("Derby.FillGoal");
        played.Until(() => derby.Progress > 0);
        played.Restart(TimeSpan.FromDays(21));
        played.UntilOpen<SingleRewardWindowState>();
        var view = played.Find<MainSingleRewardsView>();
        Assert.True(view.taken.Node.ActiveInTree);
        played.Engine.Run(150);
        played.Shoot("homecoming");
        List<Label> texts = [];
        view.Node.All(texts);
        Assert.Contains(texts, text => text.Text.Contains(derby.Title));
        var fish = view.taken.Model.Fish;
        played.Press(
            () => played.Find<MainSingleRewardsView>().taken.button,
            () => played.Window is not SingleRewardWindowState
        );
        played.Until(() =>
            played.Game.PlayerManager.Player.Equipment.LureModel?.Id == fish.Lure!.Id
            && played.Game.FisheryManager.CurrentFisheryModel?.Id == fish.Fishery!.Id
        );
        played.UntilOpen<MainScreenWindowState>();
        // He is told once.
        Assert.False(played.Game.HomecomingManager.IsBack);
    }

    /// <summary>Whoever has left in the middle of it hears in the same window how it ended.</summary>
    [Fact]
    public void The_league_of_his_clan_is_told_there_too()
    {
        played.ReachMainScreen();
        played.Game.Command("Maker.GoTo", ("day", "Monday"));
        played.Game.Command("Membership.Join", ("clan", "2"));
        played.Game.Command("ClanMatch.Fish", ("minutes", "20"));
        played.Until(() => played.Game.ClanEventManager.MainEventModel is { MyProgress.Score: > 0 });
        played.Restart(TimeSpan.FromDays(21));
        played.UntilOpen<SingleRewardWindowState>();
        var view = played.Find<MainSingleRewardsView>();
        played.Engine.Run(150);
        played.Shoot("homecoming-clan");
        Assert.Matches("place [1-8], now in the [A-Z][a-z]+ League", view.standing.Text);
        // Today's match knows which boat is his before anybody has asked for the clan itself.
        played.Until(() =>
            played.Game.ClanEventManager.MainEventModel is { MyClanInRanking: not null, Rival: not null }
        );
    }
}
