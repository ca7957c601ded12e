using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What points bring: the rewards along a bar, and all that the chosen one holds.</summary>
public sealed class EventRewardsController : BaseController<EventRewardsView, ShortEventModel, TarnhookContext>
{
    readonly RewardListController rewards = new();
    readonly Dictionary<EventThresholdModel, EventThresholdElement> marks = [];

    /// <summary>None before the first look: there may be none at all.</summary>
    IReadOnlyList<EventThresholdModel>? shown;

    /// <summary>News of the event do not turn the page under the player's eyes.</summary>
    EventThresholdModel? chosen;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        // The marks follow their rewards by themselves.
        if (shown?.SequenceEqual(Model.VisibleThresholds) != true)
            ShowBar();
        View.bar.Model.CurrentValue.Value = Model.Progress;
        View.progress.Text = Phrasel.GetPhrasel("events.points", Model.Progress);
        View.rewardsClaimedText.Text = Model.RewardsClaimedText;
        if ((chosen ?? Model.GetInitialOrCurrentThreshold()) is { } next)
            Choose(next);
    }

    void ShowBar()
    {
        var all = shown = Model.VisibleThresholds;
        marks.Clear();
        View.bar.SetInitializer(
            (node, index) =>
            {
                var mark = marks[all[index]] = node.Get<EventThresholdElement>()!;
                mark.Setup(all[index]);
                mark.Chosen = Press;
            }
        );
        float first =
            all.Count > 0
                ? Model.Thresholds.LastOrDefault(each => each.GoalPoints < all[0].GoalPoints)?.GoalPoints ?? 0
                : 0;
        View.bar.Setup(new(Positions(), new(Model.Progress), first));
    }

    /// <summary>As the design has them, or else evenly.</summary>
    List<SplitProgressBarParam> Positions()
    {
        var at = Model.ThresholdMarks;
        float from = at.Count > 0 ? PositionBefore(at[0]) : 0;
        float to = at.Count > 0 ? at[^1].SetContentModel?.PositionOnBar ?? 0 : 0;
        return
        [
            .. at.Select(
                (each, i) =>
                    new SplitProgressBarParam(
                        to > from && each.SetContentModel is { } set
                            ? (set.PositionOnBar - from) / (to - from)
                            : (i + 1f) / at.Count,
                        each.GoalPoints
                    )
            ),
        ];
    }

    float PositionBefore(EventThresholdModel first) =>
        Model.Thresholds.TakeWhile(each => each != first).LastOrDefault()?.SetContentModel?.PositionOnBar ?? 0;

    /// <summary>The first press shows what it holds, another one explains the thing that hangs there.</summary>
    void Press(EventThresholdModel threshold)
    {
        if (threshold == chosen && !threshold.IsMainReward && threshold.Reward.Count > 0)
            Context.Game.RewardManager.OnRewardClick(
                new(marks[threshold].Node, ModelHandlers.PackModelHandlerInstance.Convert(threshold.Reward[0])),
                View.ControlAccess
            );
        else
            Choose(threshold);
    }

    void Choose(EventThresholdModel threshold)
    {
        Model.CurrentThreshold = chosen = threshold;
        foreach (var (each, mark) in marks)
            mark.SetSelectedState(each == threshold);
        View.needed.Text = threshold.IsAchieved
            ? Phrasel.GetPhrasel("events.wonFor", threshold.GoalPoints)
            : Phrasel.GetPhrasel("events.for", threshold.GoalPoints);
        SetupChild(
            rewards,
            View.rewards,
            new RewardListModel(threshold.Reward.Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each)))
        );
    }
}

/// <inheritdoc cref="EventRewardsController"/>
public sealed class EventRewardsView : BaseView<ShortEventModel>
{
    public required Label needed;
    public required RewardListView rewards;
    public required SplitProgressBarControl bar;
    public required Label progress;
    public required Label rewardsClaimedText;

    public static readonly Template<EventRewardsView> Page = new(
        "events/rewards",
        ui =>
        {
            ui.Place(Centre(1848, 570));
            var chosen = ui.Panel(Top(178), Skin.Panel with { Nets = false });
            var line = ui.Child(Bottom(380), "Line");
            var bar = line.MarkedBar(Top(40).Inset(10, 0, 90, 0).Up(-160), Skin.Gold, EventThresholdElement.Mark);
            return new()
            {
                needed = chosen.Text(Left(400).Inset(36, 0, 0, 0), Skin.Text.Heading.ToLeft with { Wrap = true }),
                rewards = chosen.Put(RewardElements.List, Fill.Inset(440, -10, 30, -12)),
                bar = bar,
                progress = line.Text(Bottom(44).Up(34), Skin.Text.Value.Edged()),
                rewardsClaimedText = line.Text(Bottom(34).Up(4), Skin.Text.Small.Edged()),
            };
        }
    );
}

/// <summary>One reward along the bar. A press on it shows all that it holds.</summary>
public sealed class EventThresholdElement : BaseElement<EventThresholdModel>
{
    public required CompositeRewardElement reward;
    public required LoadableImage icon;
    public required INode gold;

    /// <summary>Where it stands on the bar, for designs that mark that.</summary>
    public required LoadableImage arrow;
    public required Label points;
    public required TkButton selectButton;

    [States("on", "off")]
    public required TarnhookStateSwitch achievedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch selectedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isMainRewardStateSwitch;

    public Action<EventThresholdModel>? Chosen { get; set; }

    public static readonly Template<EventThresholdElement> Mark = new(
        "events/threshold",
        ui =>
        {
            ui.Place(Centre(150, 330));
            var tile = ui.Child(Top(140).Wide(140), "Tile");
            var gold = tile.Panel(Centre(140, 140), RewardElements.Golden);
            var glow = tile.Panel(Centre(150, 150), Skin.Tile);
            var reward = tile.Put(RewardElements.Bare, Centre(180, 200));
            reward.Node.Scale = new(.66f, .66f, 1);
            var tick = tile.Icon(Spot(1, 1, 48, 48), "check");
            var plate = ui.Panel(Bottom(52).Wide(110).Up(58), Skin.Small);
            return new()
            {
                reward = reward,
                icon = tile.Image(Centre(110, 110)),
                gold = gold,
                arrow = ui.Image(Top(56).Wide(56).Up(-152)),
                points = plate.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Value.Sized(30)),
                selectButton = ui.Button(Fill, Colour.White with { A = 0 }),
                achievedStateSwitch = ui.Switch("on", "off").Show(tick, "on"),
                selectedStateSwitch = tile.Switch("on", "off").Show(glow, "on"),
                isMainRewardStateSwitch = plate
                    .Node.Switch("on", "off")
                    .Change(
                        tile,
                        t => t.Scale,
                        (t, size) => t.Scale = size,
                        null,
                        new(1, 1, 1),
                        ("on", new(1.15f, 1.15f, 1))
                    ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selectButton.OnClick, () => Chosen?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    public void SetSelectedState(bool isSelected) => selectedStateSwitch.Show(isSelected);

    void UpdateElement()
    {
        bool hasIcon = Model.SetContentModel is { Icon.IsValid: true };
        icon.Node.Active = hasIcon;
        if (hasIcon)
            icon.Setup(Model.SetContentModel!.Icon.ToDefaultEntry());
        arrow.Node.Active = Model.SetContentModel is { Arrow.IsValid: true };
        arrow.Setup(Model.SetContentModel?.Arrow.ToDefaultEntry());
        reward.Show(hasIcon ? null : Model.Reward.FirstOrDefault());
        gold.Node.Active = Model.Reward.Any(each => each.IsGold);
        points.Text = $"{Model.GoalPoints:N0}";
        achievedStateSwitch.Show(Model.IsAchieved);
        isMainRewardStateSwitch.Show(Model.IsMainReward);
    }
}
