using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Who leads. It is asked for each time that the page is shown.</summary>
public sealed class EventRankingController : BaseController<EventRankingView, ShortEventModel, TarnhookContext>
{
    readonly RankingRowController me = new();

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
        var rows = ranking.Ranking.Select(Row).ToList();
        View.ranking.Setup(RankingRowController.List(this, rows));
        View.anchor.MoveToElementImmediately(Math.Max(0, ranking.Me.Place - 1));
        View.ownLine.Show(rows, hasLine: true);
        if (me.Status == Status.Invalid)
            SetupChild(me, View.me, Row(ranking.Me));
        else
            me.Setup(Row(ranking.Me));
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
    public required ViewContainer ranking;
    public required ViewContainerAnchor anchor;

    public required RankingRowView me;
    public required OwnRankingLine ownLine;

    public static readonly Template<EventRankingView> Page = new(
        "events/ranking",
        ui =>
        {
            ui.Place(Centre(1350, 830));
            var list = ui.List(Fill.Inset(0, 0, 0, 124), Flow.Down(8));
            var mine = ui.Put(RankingRowView.Row, Bottom(100).Wide(820));
            mine.Node.Active = false;
            return new()
            {
                ranking = list,
                anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
                me = mine,
                ownLine = ui.Add(
                    new OwnRankingLine
                    {
                        List = list,
                        Line = mine.Node,
                        Room = 124,
                    }
                ),
            };
        }
    );
}
