using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;
using static Tarnhook.Features.BossHunt.BossHuntMilestoneModel;

namespace Tarnhook.Features.BossHunt;

/// <summary>A milestone as its stretch shows it.</summary>
public sealed class BossHuntMilestoneElementModel : UpdatableModel
{
    readonly BossHuntMilestoneModel milestone;
    readonly BossHuntSectionModel section;

    public BossHuntMilestoneElementModel(BossHuntMilestoneModel milestone, BossHuntSectionModel section)
    {
        (this.milestone, this.section) = (milestone, section);
        FreeReward = milestone.FreeReward is { } free ? new(free, isFree: true) : null;
        BossPassReward = milestone.BossPassReward is { } more ? new(more, isFree: false) : null;
        section.Register(Refresh);
        Refresh();
    }

    public MilestoneType Type => milestone.Type;
    public bool IsCompleted => milestone.IsCompleted;
    public int Points => milestone.Points;
    public float DisplayPosition => milestone.DisplayPosition;

    /// <summary>The player has come to this stretch.</summary>
    public bool IsActive { get; private set; }
    public bool HasBossPass { get; private set; }
    public BossHuntMilestoneRewardElementModel? FreeReward { get; }
    public BossHuntMilestoneRewardElementModel? BossPassReward { get; }
    public Assets.AssetBundleEntryModel? FirstFishModel => milestone.CurrentBossIcon;
    public Assets.AssetBundleEntryModel? LastFishModel => milestone.NextBossIcon;

    void Refresh()
    {
        (IsActive, HasBossPass) = (section.IsUnlocked, section.HasBossPass);
        FreeReward?.Update(IsCompleted, HasBossPass);
        BossPassReward?.Update(IsCompleted, HasBossPass);
        NotifyChanged();
    }

    public override void Dispose()
    {
        section.Unregister(Refresh);
        base.Dispose();
    }
}

/// <summary>A reward at a milestone.</summary>
public sealed class BossHuntMilestoneRewardElementModel(RewardContentModel reward, bool isFree) : UpdatableModel
{
    public RewardContentModel Reward => reward;
    public bool IsFree => isFree;
    public bool HasBossPass { get; private set; }
    public bool IsComplete { get; private set; }
    public bool IsClaimed => IsComplete && (IsFree || HasBossPass);

    public void Update(bool isComplete, bool hasBossPass)
    {
        (IsComplete, HasBossPass) = (isComplete, hasBossPass);
        NotifyChanged();
    }
}

/// <summary>A float on the path. Below it hangs what it brings to everybody, and beside that what the pass adds.</summary>
public sealed class BossHuntMilestoneElement : BaseUpdatableView<BossHuntMilestoneElementModel>
{
    public required BossHuntMilestoneElementTypeStateSwitch typeStateSwitch;
    public required Node completed;

    /// <summary>On which its rewards hang.</summary>
    public required Node thread;
    public required Label pointsLabel;
    public required LoadableImage fishIconContent;
    public required Node mystery;
    public required BossHuntMilestoneStateSwitch freeRewardSwitch;
    public required BossHuntMilestoneStateSwitch bossPassRewardSwitch;
    public required BossHuntMilestoneRewardElement freeRewardElement;
    public required BossHuntMilestoneRewardElement bossPassRewardElement;

    static readonly PaintEffect unknown = PaintEffect.Silhouette(Colour.Hex("#061A23"));

    public OrderedDelegate OnBuyBossPass => bossPassRewardElement.OnBuyBossPass;

    protected override void OnModelChanged(
        BossHuntMilestoneElementModel? oldModel,
        BossHuntMilestoneElementModel newModel
    )
    {
        oldModel?.Dispose();
        typeStateSwitch.Switch(
            newModel.Type switch
            {
                MilestoneType.First => BossHuntMilestoneElementType.FIRST,
                MilestoneType.Last => BossHuntMilestoneElementType.LAST,
                MilestoneType.Default => BossHuntMilestoneElementType.DEFAULT,
                var type => throw new ArgumentOutOfRangeException("milestoneType", type, null),
            }
        );
        var both = newModel is { FreeReward: not null, BossPassReward: not null };
        Show(freeRewardSwitch, freeRewardElement, newModel.FreeReward, both);
        Show(bossPassRewardSwitch, bossPassRewardElement, newModel.BossPassReward, both);
        thread.Active = newModel.FreeReward is not null || newModel.BossPassReward is not null;
        base.OnModelChanged(oldModel, newModel);
    }

    static void Show(
        BossHuntMilestoneStateSwitch state,
        BossHuntMilestoneRewardElement element,
        BossHuntMilestoneRewardElementModel? reward,
        bool both
    )
    {
        state.Switch(
            reward is null ? BossHuntMilestone.OFF
            : both ? BossHuntMilestone.ON
            : BossHuntMilestone.SINGLE
        );
        if (reward is not null)
            element.Setup(reward);
    }

    public override void OnModelUpdated()
    {
        completed.Active = Model.IsCompleted && Model.Type == MilestoneType.Default;
        var points = pointsLabel.Node.Parent!;
        points.Active = Model is { Points: > 0, IsCompleted: false };
        (points.AnchoredPosition, points.Onward) = (new(0, 6), Model.Type == MilestoneType.Default ? 38 : 80);
        pointsLabel.Text = $"{Model.Points:N0}";
        if (Model.Type == MilestoneType.Default)
            return;
        var boss = Model.Type == MilestoneType.Last ? Model.LastFishModel : Model.FirstFishModel;
        mystery.Active = boss is null;
        fishIconContent.Node.Active = boss is not null;
        fishIconContent.Setup(boss?.ToDefaultEntry());
        fishIconContent.Component?.Effect = Model.IsActive ? null : unknown;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Model?.Dispose();
    }

    public static readonly Template<BossHuntMilestoneElement> Element = new(
        "hunt/milestone",
        ui =>
        {
            ui.Place(Centre(250, 480));
            var thread = ui.Box(Centre(4, 84).Up(-58), Colour.Hex("#F4E3B6"));
            var small = ui.Child(Centre(54, 76).Up(12), "Float");
            small.Add(new FloatFace(Skin.Red) { HasStem = true });
            var large = ui.Panel(Centre(136, 136).Up(8), Skin.Tile with { Radius = 999, Shadow = 8 });
            var mystery = large.Text(Fill, Skin.Text.Hero.Sized(92).In(Skin.Cream).Edged(), "?");
            var tick = ui.Icon(Centre(46, 46).Along(44).Up(6), "check");
            var points = ui.Child(Spot(.5f, .5f, 130, 44).Turn(0, .5f), "Points");
            var free = ui.Put(BossHuntMilestoneRewardElement.Element, Centre(118, 132).Up(-156).Along(-16));
            var pass = ui.Put(BossHuntMilestoneRewardElement.Element, Centre(118, 132).Up(-146).Along(80));
            pass.Node.Scale = new(.7f, .7f, 1);
            return new()
            {
                typeStateSwitch = ui.Add(new BossHuntMilestoneElementTypeStateSwitch())
                    .Show(small, BossHuntMilestoneElementType.DEFAULT)
                    .Show(large, BossHuntMilestoneElementType.FIRST, BossHuntMilestoneElementType.LAST),
                completed = tick.Node,
                thread = thread.Node,
                pointsLabel = points.Text(Fill, Skin.Text.Value.Sized(34).ToLeft.Edged()),
                fishIconContent = large.Image(Fill.Inset(12, 12, 12, 12)),
                mystery = mystery.Node,
                freeRewardSwitch = ui.Child(Fill, "Free")
                    .Add(new BossHuntMilestoneStateSwitch())
                    .Show(free, BossHuntMilestone.ON, BossHuntMilestone.SINGLE),
                bossPassRewardSwitch = ui.Child(Fill, "Pass")
                    .Add(new BossHuntMilestoneStateSwitch())
                    .Show(pass, BossHuntMilestone.ON, BossHuntMilestone.SINGLE),
                freeRewardElement = free,
                bossPassRewardElement = pass,
            };
        }
    );
}

/// <summary>What a milestone brings; that of the pass leads to it while the player has none.</summary>
public sealed class BossHuntMilestoneRewardElement : BaseUpdatableView<BossHuntMilestoneRewardElementModel>
{
    public required CompositeRewardElement rewardElement;

    /// <summary>What the player has had is pale.</summary>
    public required CanvasGroup paleness;
    public required TkButton buyBossPassButton;

    public OrderedDelegate OnBuyBossPass { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyBossPassButton.OnClick, OnBuyBossPass.Invoke);
    }

    protected override void OnModelChanged(
        BossHuntMilestoneRewardElementModel? oldModel,
        BossHuntMilestoneRewardElementModel newModel
    )
    {
        rewardElement.Show(newModel.Reward.FirstPackElement);
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated()
    {
        paleness.Alpha = Model.IsClaimed ? .4f : 1;
        buyBossPassButton.Node.Active = !Model.IsFree && !Model.HasBossPass;
    }

    public static readonly Template<BossHuntMilestoneRewardElement> Element = new(
        "hunt/milestone-reward",
        ui =>
        {
            ui.Place(Centre(118, 132));
            var reward = ui.Put(RewardElements.Bare, Centre(180, 200));
            reward.Node.Scale = new(.66f, .66f, 1);
            var buy = ui.Button(Fill, Colour.White with { A = 0 });
            buy.Icon(Spot(1, 0, 46, 46).Along(10).Up(4), "lock");
            return new()
            {
                rewardElement = reward,
                paleness = ui.Add(new CanvasGroup()),
                buyBossPassButton = buy,
            };
        }
    );
}
