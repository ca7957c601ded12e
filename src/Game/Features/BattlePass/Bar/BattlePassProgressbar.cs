using Tarnhook.Features.Boats;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>All steps of a pass side by side: claims them, and explains the others.</summary>
public sealed class BattlePassProgressbarController
    : BaseController<BattlePassProgressbarView, BattlePassModel, TarnhookContext>
{
    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, Claim);
        Dispatcher.RegisterEvent(View.RewardClicked, Explain);
        Dispatcher.RegisterEvent(View.claimAllRewardsButton.OnClick, ClaimAll);
    }

    async Task Claim(BattlePassRewardControl control)
    {
        var threshold = control.Model.Threshold;
        if (threshold is { IsClaimable: false })
        {
            View.ControlAccess?.Overlay?.ToggleTooltip(
                TooltipModel.CreateWithText(control, "fp_claim_previous_rewards", true),
                nonBlocking: true
            );
            return;
        }
        Sound.PlaySoundEffect(SoundName.ACHIEVEMENT_COMPLETE);
        if (threshold is null)
            Show(await Passes.ClaimBonusReward(Model.Id));
        else
        {
            threshold.JustClaimed = true;
            if (await Passes.ClaimThreshold(Model.Id, threshold.Id) is { } reward)
                Show([reward]);
        }
    }

    /// <summary>The bar has shown what they bring: on to the packs.</summary>
    void Show(IEnumerable<ClaimableRewardModel> rewards) =>
        Context.Game.ClaimableRewardManager.ClaimRewards(
            rewards,
            autoClaim: false,
            onFinish: null,
            ClamRewardAdditionalFlags.ForceMainPartAutoClaim
        );

    async Task ClaimAll()
    {
        var rewards = await Passes.ClaimAllRewards(Model.Id);
        if (rewards.Count > 0)
            Context.Game.ClaimableRewardManager.ClaimAtOnce(rewards, null);
    }

    void Explain((BattlePassRewardControl Control, RewardData Reward) clicked)
    {
        if (clicked.Control.Model.Threshold is { IsPremium: true, IsClosed: true } && Model.GetPriceModel() is not null)
            Passes.ShowBuyGoldPassPopup(Model.Id);
        else
            Context.Game.RewardManager.OnRewardClick(clicked.Reward, View.ControlAccess);
    }
}

/// <inheritdoc cref="BattlePassProgressbarController"/>
public sealed class BattlePassProgressbarView : BaseUpdatableView<BattlePassModel>
{
    /// <summary>However much has come, nobody waits longer.</summary>
    const float LongestAnimation = 1.5f;
    const float SecondsForEnergy = .05f;

    public required ViewContainer container;
    public required ViewContainerAnchor anchor;
    public required TkButton claimAllRewardsButton;

    /// <summary>The player's own, which sails along the steps, with how far it is to the next one.</summary>
    public required Boat boat;
    public required Node sailing;
    public required Label pointsText;

    readonly UpdatableModel<float> shown = new(0);
    BattlePassModel? steps;
    Sequence? animation;

    public OrderedDelegate<BattlePassRewardControl> ClaimClicked { get; } = new();
    public OrderedDelegate<(BattlePassRewardControl, RewardData)> RewardClicked { get; } = new();

    public static readonly Template<BattlePassProgressbarView> Element = new(
        "battle-pass/bar",
        ui =>
        {
            const float size = .27f;
            ui.Place(Centre(1920, BattlePassThresholdWithRewardsView.Height));
            var list = ui.List(Fill, Flow.Right(0, new(150, 0, 36, 0)));
            var sailing = ui.Child(
                Spot(0, 0, Boat.Width * size, Boat.Height * size)
                    .Turn(.5f, 0)
                    // Above the numbers of the floats, as its points are below them.
                    .Up(BattlePassThresholdWithRewardsView.Rope + 10),
                "Sailing"
            );
            var boat = sailing.Put(Boat.Element, Centre(Boat.Width, Boat.Height));
            // Its pictures look to the left.
            boat.Node.Scale = new(-size, size, 1);
            boat.nameText.Node.Active = false;
            return new()
            {
                container = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                boat = boat,
                sailing = sailing,
                pointsText = sailing.Chip(Bottom(42).Wide(228).Up(-76), Skin.Blue),
                claimAllRewardsButton = ui.Button(
                        Spot(0, 1, 330, 66).Inset(36, -50, 0, 0),
                        Skin.Gold,
                        "pass.claimAll",
                        "gift"
                    )
                    .AsMain(),
            };
        }
    );

    public override void OnModelUpdated()
    {
        if (steps != Model)
            Build();
        // Behind the last step the prize there has a bar of its own. What waits is taken first: a new beginning beside it
        // would look as if nothing had been reached.
        pointsText.Node.Parent!.Active =
            Model is { LocalTargetEnergy: > 0, IsLastThresholdReached: false, WaitingStep: null };
        pointsText.Text = Model.StepText;
        claimAllRewardsButton.Node.Active = Model.HasRewardToClaim && !Model.IsFishingPass;
        var energy = Model.EnergyAmount;
        if (Model.ShowEnergyUpdate && Node.ActiveInTree)
        {
            Model.MarkShowEnergyProgressSeen();
            Run(energy.GetPreviousAndForget(), energy.Value);
        }
        else
        {
            if (animation.Live is not { IsPlaying: true })
                shown.Value = energy.Value;
            // One has been taken: on to the next that waits.
            if (Model.HasRecentlyClaimedThresholdAndShouldBlockCenter() == CenteringMode.FirstToClaim)
                anchor.MoveToElement(Place());
        }
    }

    void Build()
    {
        steps = Model;
        animation.Live?.Kill();
        shown.Value = Model.EnergyAmount.Value;
        var groups = Model.ThresholdGroups;
        if (
            Game.Instance.BoatManager.Model.TryGetForFishery(
                Game.Instance.FisheryManager.CurrentFisheryModel?.Id,
                out var own
            )
        )
            boat.Setup(own);
        Adapter columns = new TkUniformListAdapter<BattlePassStepModel>(
            BattlePassThresholdWithRewardsView.Column,
            groups.Skip(Unseen).Select(group => new BattlePassStepModel(group, shown))
        ).WithAction(element =>
        {
            var column = (BattlePassThresholdWithRewardsView)element;
            (column.ClaimClicked, column.RewardClicked) = (ClaimClicked.Invoke, Click);
        });
        if (Model.HasAdditionalReward)
            columns = CompoundAdapter.Concatenate(
                columns,
                new TkUniformListAdapter<BattlePassBonusModel>(
                    BattlePassAdditionalRewardControl.Column,
                    [new(Model, shown)]
                ).WithAction(element =>
                {
                    var bonus = (BattlePassAdditionalRewardControl)element;
                    (bonus.ClaimClicked, bonus.RewardClicked) = (ClaimClicked.Invoke, Click);
                })
            );
        container.Setup(columns);
        anchor.MoveToElementImmediately(Place());
    }

    /// <summary>The boat keeps its place among the steps, however far the list has been moved.</summary>
    protected override void EachFrame()
    {
        var beside = container.CreatedElements.Find(each =>
            each.Element.Get<BattlePassThresholdWithRewardsView>() is not null
        );
        sailing.Active = beside.Element is { IsGone: false };
        if (!sailing.Active)
            return;
        var begin = Node.Rect.At(Node.IsMirrored ? 1 : 0, 0).X;
        var middle = MathF.Abs(beside.Element.RectIn(Node).At(.5f, 0).X - begin);
        var way = StepsGone - beside.Position - Unseen;
        sailing.Onward = middle + way * BattlePassThresholdWithRewardsView.Width;
    }

    /// <summary>The beginning has a column only where it brings something.</summary>
    int Unseen => Model.ThresholdGroups[0] is { FreeThreshold: null, PremiumThreshold: null } ? 1 : 0;

    /// <summary>From the beginning on, with the part of the next one.</summary>
    float StepsGone
    {
        get
        {
            var groups = Model.ThresholdGroups;
            var last = groups.Last(group => group.RequiredPoints <= shown.Value);
            if (last.IsLast)
                return last.ElementIndex + .5f;
            var next = groups[last.ElementIndex + 1];
            // At the quay the boat lies before the first step.
            var from = last.IsFirst ? .42f : 0;
            return last.ElementIndex
                + from
                + (1 - from) * (shown.Value - last.RequiredPoints) / next.LocalRequiredPoints;
        }
    }

    void Click(BattlePassRewardControl control, RewardData reward) => RewardClicked.Invoke((control, reward));

    /// <summary>The first reward that waits, or else the step that comes next.</summary>
    int Place()
    {
        var groups = Model.ThresholdGroups;
        var at =
            groups.FirstOrDefault(group => group.NeedClaim)
            ?? groups.FirstOrDefault(group => group.RequiredPoints > Model.EnergyAmount.Value);
        return at is null
            ? groups.Count - Unseen - (Model.HasAdditionalReward ? 0 : 1)
            : Math.Max(0, at.ElementIndex - Unseen);
    }

    void Run(int from, int to)
    {
        animation.Live?.Kill();
        var seconds = Math.Min(LongestAnimation, (to - from) * SecondsForEnergy);
        animation = Sequence.Run(
            this,
            Step.Wait(.3f),
            Step.Value(from, to, seconds, value => shown.Value = value, Curve.EaseInOut)
        );
        if (Model.HasRecentlyClaimedThresholdAndShouldBlockCenter() != CenteringMode.Locked)
            anchor.MoveToElement(Place());
    }

    /// <summary>What is missed while the window is covered is there when it comes back.</summary>
    protected override void WhenDisabled()
    {
        animation.Live?.Kill();
        if (Model is not null)
            shown.Value = Model.EnergyAmount.Value;
        base.WhenDisabled();
    }
}
