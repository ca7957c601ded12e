using Tarnhook.Content;
using Tarnhook.Features.Ranks;
using Tarnhook.Localization;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ranks;

public sealed class RanksTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
        (design.settings!.majorLeagueFishingButtonEnabled, design.settings.majorLeagueFishingLink) = (
            true,
            "https://league.example/"
        )
    );

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_press_on_a_league_shows_all_of_them_with_the_players_own_marked()
    {
        var league = LiveContent.GetLeague("brook");
        played.Player.Profile.Update(new Protocol.PlayerGeneralInfo { leagueId = league.Id });
        played.Game.RanksManager.Open(RankWindowTabType.Duel);
        played.UntilCalm();
        played.Game.EventSink.Invoke("Event_LeagueTaped", league);
        played.UntilCalm();
        var shown = played.View<RankInfoWindow>().Model.Leagues;
        Assert.Equal(LiveContent.Leagues, shown.Select(each => each.League));
        Assert.Same(league, shown.Single(each => each.IsCurrentLeague).League);
    }

    [Fact]
    public void Who_has_never_caught_a_fish_stands_below_those_who_have()
    {
        played.Game.RanksManager.Open(RankWindowTabType.Ranking);
        played.UntilCalm();
        var lines = played.View<RankWindow>().Node.Below<BiggestFishRankingPanel>()!.ranking.Lines;
        played.Until(() => lines.CreatedElements.Count > 1);
        var last = lines.CreatedElements.MaxBy(line => line.Position);
        Assert.Equal(lines.ElementsCount - 1, last.Position);
        Assert.True(last.Element.Get<RankingRowView>()!.Model.Player.IsCurrentPlayer);
    }

    [Fact]
    public void A_design_may_lead_to_the_page_of_a_league()
    {
        Assert.Single(
            played.Game.MainScreenWindowManager.GetPlanks(),
            plank => plank.Name == Phrasel.GetPhrasel("ranks.page")
        );
    }
}
