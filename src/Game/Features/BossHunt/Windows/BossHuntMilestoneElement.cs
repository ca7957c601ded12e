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

/// <summary>A float on the path with what it brings: above for everybody, below for who has the pass.</summary>
public sealed class BossHuntMilestoneElement : BaseUpdatableView<BossHuntMilestoneElementModel>
{
    public required BossHuntMilestoneElementTypeStateSwitch typeStateSwitch;
    public required Node completed;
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
        completed.Active = Model.IsCompleted;
        pointsLabel.Node.Parent!.Active = Model.Points > 0;
        pointsLabel.Text = $"{Model.Points}";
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
            ui.Place(Centre(150, 420));
            var small = ui.Panel(Centre(52, 52), Skin.Tile with { Radius = 999, Shadow = 4 });
            var large = ui.Panel(Centre(132, 132), Skin.Tile with { Radius = 999, Shadow = 8 });
            var mystery = large.Text(Fill, Skin.Text.Hero.Sized(84).Edged(), "?");
            var tick = ui.Icon(Centre(46, 46).Along(34).Up(24), "check");
            var plate = ui.Panel(Centre(104, 40).Up(-58), Skin.Small);
            var free = ui.Put(BossHuntMilestoneRewardElement.Element, Centre(110, 120).Up(112));
            var pass = ui.Put(BossHuntMilestoneRewardElement.Element, Centre(110, 120).Up(-142));
            return new()
            {
                typeStateSwitch = ui.Add(new BossHuntMilestoneElementTypeStateSwitch())
                    .Show(small, BossHuntMilestoneElementType.DEFAULT)
                    .Show(large, BossHuntMilestoneElementType.FIRST, BossHuntMilestoneElementType.LAST),
                completed = tick.Node,
                pointsLabel = plate.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Small.Sized(27)),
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
    public required Node claimed;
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
        claimed.Active = Model.IsClaimed;
        buyBossPassButton.Node.Active = !Model.IsFree && !Model.HasBossPass;
    }

    public static readonly Template<BossHuntMilestoneRewardElement> Element = new(
        "hunt/milestone-reward",
        ui =>
        {
            ui.Place(Centre(110, 120));
            var reward = ui.Put(RewardElements.Element, Centre(180, 200));
            reward.Node.Scale = new(.58f, .58f, 1);
            var buy = ui.Button(Fill, Colour.White with { A = 0 });
            buy.Icon(Spot(1, 1, 42, 42).Along(6).Up(6), "lock");
            return new()
            {
                rewardElement = reward,
                claimed = ui.Icon(Spot(1, 1, 48, 48).Along(10).Up(8), "check").Node,
                buyBossPassButton = buy,
            };
        }
    );
}
