using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What points bring, and what the best win at the end.</summary>
public sealed class EventRewardsController : BaseController<EventRewardsView, ShortEventModel, TarnhookContext>;

/// <inheritdoc cref="EventRewardsController"/>
public sealed class EventRewardsView : BaseView<ShortEventModel>
{
    public required ViewContainer thresholds;
    public required ViewContainer places;

    protected override void OnModelChanged(ShortEventModel? oldModel, ShortEventModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        thresholds.Setup(
            new TkUniformListAdapter<EventThresholdModel>(EventThresholdElement.Column, newModel.Thresholds)
        );
        places.Setup(
            new TkUniformListAdapter<ShortEventRankingRewardModel>(EventPlaceElement.Row, newModel.RankingRewards)
        );
    }

    public static readonly Template<EventRewardsView> Page = new(
        "events/rewards",
        ui =>
        {
            ui.Place(Centre(1350, 830));
            ui.Phrase(Top(50).Up(-530), Skin.Text.Heading.ToLeft, "events.prizes");
            return new()
            {
                thresholds = ui.List(Top(500), Flow.Right(14)),
                places = ui.List(Fill.Inset(0, 590, 0, 0), Flow.Right(24)),
            };
        }
    );
}

/// <summary>One reward along the bar.</summary>
public sealed class EventThresholdElement : BaseElement<EventThresholdModel>
{
    public required CompositeRewardElement first;
    public required CompositeRewardElement second;
    public required Label points;

    [States("on", "off")]
    public required TarnhookStateSwitch achievedStateSwitch;

    public static readonly Template<EventThresholdElement> Column = new(
        "events/threshold",
        ui =>
        {
            ui.Place(Centre(250, 480));
            var plate = ui.Panel(Fill.Inset(4, 6, 4, 30), Skin.Panel with { Nets = false, Shadow = 4 });
            var label = ui.Panel(Bottom(56).Inset(50, 0, 50, 0).Up(4), Skin.Small);
            var tick = plate.Icon(Spot(1, 1, 60, 60).Up(-8).Along(-8), "check");
            return new()
            {
                first = plate.Put(RewardElements.Element, Top(200).Wide(180).Up(-14)),
                second = plate.Put(RewardElements.Element, Top(200).Wide(180).Up(-216)),
                points = label.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Value.Sized(32)),
                achievedStateSwitch = ui.Switch("on", "off")
                    .Show(tick, "on")
                    .Change(plate, p => p.Look, (p, look) => p.Look = look, null, plate.Look, ("on", Skin.Tile)),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var brings = Model.Reward;
        first.Show(brings.ElementAtOrDefault(0));
        second.Show(brings.ElementAtOrDefault(1));
        points.Text = $"{Model.GoalPoints}";
        achievedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsAchieved));
    }
}

/// <summary>What a range of places wins.</summary>
public sealed class EventPlaceElement : BaseElement<ShortEventRankingRewardModel>
{
    public required Label places;
    public required CompositeRewardElement first;
    public required CompositeRewardElement second;

    public static readonly Template<EventPlaceElement> Row = new(
        "events/place",
        ui =>
        {
            ui.Place(Centre(540, 200));
            var plate = ui.Panel(Fill.Inset(4, 6, 4, 6), Skin.Panel with { Nets = false, Shadow = 4 });
            var first = plate.Put(RewardElements.Element, Left(180).High(200).Along(170));
            var second = plate.Put(RewardElements.Element, Left(180).High(200).Along(340));
            first.Node.Scale = second.Node.Scale = new(.8f, .8f, 1);
            return new()
            {
                places = plate.Text(Left(150).Along(20), Skin.Text.Heading),
                first = first,
                second = second,
            };
        }
    );

    protected override void OnModelChanged(
        ShortEventRankingRewardModel? oldModel,
        ShortEventRankingRewardModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        places.Text = $"{newModel.MinRange}–{newModel.MaxRange}";
        first.Show(newModel.Reward.FirstPackElement);
        second.Show(newModel.Reward.PackElementModels.ElementAtOrDefault(1));
    }
}
