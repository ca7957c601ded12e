using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

/// <summary>
/// Who leads. It is asked for whenever the player has other points or another place, or the page is shown again.
/// </summary>
public sealed class EventRankingController : BaseController<EventRankingView, ShortEventModel, TarnhookContext>
{
    (int, int)? shown;

    (int Points, int Place) Standing => (Model.Progress, Model.MyPlace);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.page.Show(Context.Game, Model.RankingRewards);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                if (shown != Standing)
                    MainThread.Forget(Load());
            }
        );
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var asked = Standing;
        var token = GetCancellationTokenOnRelease();
        var ranking = await Context.Game.ShortEventManager.GetShortEventRanking(Model, token);
        // The page may have gone meanwhile, and its event with it.
        if (ranking is null || Status == Status.Destroyed || View.IsDestroyed || Model is null)
            return;
        shown = asked;
        // Nobody else could ask while this was on its way.
        if (asked != Standing)
            MainThread.Forget(Load());
        // An answer need not repeat what the event has told.
        var me = ranking.Me.Place > 0 ? ranking.Me : ranking.Me with { Place = Model.MyPlace, Points = Model.Progress };
        View.page.Ranking.Show(this, [.. ranking.Ranking.Select(Row)], me.Place > 0 ? Row(me) : null);
        View.page.Next.Text =
            Model.Status.State != EventState.Active ? ""
            : ranking.Ranking.Where(each => each.Points > me.Points).MinBy(each => each.Points) is { } next
                ? Phrasel.GetPhrasel("contests.next", next.Points - me.Points + 1, Label.Escape(next.Profile.Name))
            : Phrasel.GetPhrasel("contests.first");
    }

    RankingRowModel Row(ShortEventRankingEntryModel entry)
    {
        // Nobody has a place, nor a prize, before his first point.
        int place = entry.Points > 0 ? entry.Place : 0;
        var won = Model.RankingRewards.FirstOrDefault(each => each.IsInRange(place));
        return new(place, entry.Profile, $"{entry.Points:N0}")
        {
            Prizes = won?.Reward,
            HidesLevels = LiveContent.Settings.PlayersLevelVisibility.EventsRankingHide,
            Metal = won?.Color is { Length: > 0 } colour ? Colour.Hex(colour) : null,
        };
    }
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
