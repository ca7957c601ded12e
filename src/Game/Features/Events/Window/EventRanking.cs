using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

/// <summary>Who leads. It is asked for each time that the page is shown.</summary>
public sealed class EventRankingController : BaseController<EventRankingView, ShortEventModel, TarnhookContext>
{
    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var ranking = await Context.Game.ShortEventManager.GetShortEventRanking(Model);
        if (Status == Status.Destroyed)
            return;
        View.page.Show(
            this,
            [.. ranking.Ranking.Select(Row)],
            ranking.Me.Place > 0 ? Row(ranking.Me) : null,
            Model.RankingRewards
        );
    }

    RankingRowModel Row(ShortEventRankingEntryModel entry) =>
        new(entry.Place, entry.Profile, $"{entry.Points}")
        {
            Reward = Model.RankingRewards.FirstOrDefault(each => each.IsInRange(entry.Place))?.Reward.FirstPackElement
                is { } prize
                ? ModelHandlers.PackModelHandlerInstance.Convert(prize).IconModel
                : null,
        };
}

/// <inheritdoc cref="EventRankingController"/>
public sealed class EventRankingView : BaseView<ShortEventModel>
{
    public required RankingPage page;

    public static readonly Template<EventRankingView> Page = new(
        "events/ranking",
        ui => new() { page = ui.RankingPage() }
    );
}
