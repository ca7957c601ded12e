using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <param name="Rows">The first places first.</param>
public sealed record RankingRewardWindowModel(IReadOnlyList<ShortEventRankingRewardModel> Rows) : IModel;

/// <summary>All that each place wins, for whatever ends with a ranking.</summary>
public sealed class RankingRewardWindowState
    : BaseWindowState<
        RankingRewardWindowState,
        RankingRewardWindowMainController,
        RankingRewardWindowView,
        RankingRewardWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="RankingRewardWindowState"/>
public sealed class RankingRewardWindowMainController
    : BaseMainController<RankingRewardWindowView, RankingRewardWindowModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.rows.Setup(
            new TkUniformListAdapter<
                RankingRewardRowController,
                RankingRewardRowView,
                ShortEventRankingRewardModel,
                TarnhookContext
            >(this, RankingRewardRowView.Row, Model.Rows)
        );
    }
}

/// <inheritdoc cref="RankingRewardWindowState"/>
public sealed class RankingRewardWindowView : TkMainView<RankingRewardWindowModel>
{
    const float Highest = 860;
    const float RowHeight = 160;

    public required Node panel;
    public required ViewContainer rows;

    /// <summary>As high as there are prizes.</summary>
    protected override void OnModelChanged(RankingRewardWindowModel? oldModel, RankingRewardWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        panel.SizeDelta = panel.SizeDelta with { Y = Math.Min(Highest, 110 + RowHeight * newModel.Rows.Count) };
    }

    [Window(typeof(RankingRewardWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<RankingRewardWindowView> Window = new(
        "events/prizes",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, Highest), "events.prizes", thing: "trophy");
            return new()
            {
                closeButton = popup.Close,
                panel = popup.Node,
                rows = popup.List(Fill.Inset(40, 70, 40, 40), Flow.Down(10)),
            };
        }
    )
    {
        Open = Examples.Window<RankingRewardWindowState, RankingRewardWindowModel>(game =>
            new(game.EventManager.AllEvents.OfType<ShortEventModel>().First().RankingRewards)
        ),
    };
}

/// <summary>A range of places, and all that it wins.</summary>
public sealed class RankingRewardRowView : BaseView<ShortEventRankingRewardModel>
{
    public required RankingPlaceElement place;
    public required RewardListView rewards;

    public static readonly Template<RankingRewardRowView> Row = new(
        "events/prizes-row",
        ui =>
        {
            ui.Place(Centre(980, 150));
            var plate = ui.Panel(Fill, Skin.Well);
            var rewards = plate.Put(RewardElements.List, Centre(1000, 200).Along(60));
            rewards.Node.Scale = new(.66f, .66f, 1);
            return new()
            {
                place = plate.Put(RankingPlaceElement.Template, Left(96).High(72).Along(28)),
                rewards = rewards,
            };
        }
    );

    protected override void OnModelChanged(
        ShortEventRankingRewardModel? oldModel,
        ShortEventRankingRewardModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.MinRange, newModel.MaxRange));
    }
}

/// <inheritdoc cref="RankingRewardRowView"/>
public sealed class RankingRewardRowController
    : BaseController<RankingRewardRowView, ShortEventRankingRewardModel, TarnhookContext>
{
    readonly RewardListController rewards = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(rewards, View.rewards, RewardListModel.CreateFromRewardContentModel(Model.Reward));
    }
}
