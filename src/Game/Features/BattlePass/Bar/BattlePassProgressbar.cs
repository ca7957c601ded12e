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
    public required Node premiumRow;

    /// <summary>In place of that row, for a pass that has none.</summary>
    public required LoadableImage background;

    readonly UpdatableModel<float> shown = new(0);
    BattlePassModel? steps;
    Sequence? animation;

    public OrderedDelegate<BattlePassRewardControl> ClaimClicked { get; } = new();
    public OrderedDelegate<(BattlePassRewardControl, RewardData)> RewardClicked { get; } = new();

    public static readonly Template<BattlePassProgressbarView> Element = new(
        "battle-pass/bar",
        ui =>
        {
            ui.Place(Centre(1290, 640));
            ui.Panel(Fill, Skin.Well);
            var gold = ui.Box(Top(270).Inset(8, 8, 8, 0), Skin.Gold.Deep with { A = .55f });
            var picture = ui.Image(Top(270).Inset(8, 8, 8, 0));
            picture.Node.Get<Picture>()!.Mode = PictureMode.Cover;
            var list = ui.List(Fill.Inset(8, 8, 8, 8), Flow.Right(0, new(10, 0, 10, 0)));
            return new()
            {
                container = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                premiumRow = gold.Node,
                background = picture,
                claimAllRewardsButton = ui.Button(Spot(1, 0, 340, 92).Up(-126), Skin.Gold, "pass.claimAll", "gift"),
            };
        }
    );

    public override void OnModelUpdated()
    {
        if (steps != Model)
            Build();
        // One is pressed where it stands.
        claimAllRewardsButton.Node.Active = Model.GetAmountNotification() > 1 && !Model.IsFishingPass;
        var energy = Model.EnergyAmount;
        if (Model.ShowEnergyUpdate && Node.ActiveInTree)
        {
            Model.MarkShowEnergyProgressSeen();
            Run(energy.GetPreviousAndForget(), energy.Value);
        }
        else if (animation.Live is not { IsPlaying: true })
            shown.Value = energy.Value;
    }

    void Build()
    {
        steps = Model;
        animation.Live?.Kill();
        shown.Value = Model.EnergyAmount.Value;
        var groups = Model.ThresholdGroups;
        premiumRow.Active = groups.Any(group => group.PremiumThreshold is not null);
        background.Node.Active = !premiumRow.Active;
        background.Setup(Model.Content.Background.ToDefaultEntry());
        Adapter columns = new TkUniformListAdapter<BattlePassStepModel>(
            BattlePassThresholdWithRewardsView.Column,
            groups
                .Skip(1)
                .Select(group => new BattlePassStepModel(
                    group,
                    group.IsLast ? null : groups[group.ElementIndex + 1].RequiredPoints,
                    shown
                ))
        ).WithAction(element =>
        {
            var column = (BattlePassThresholdWithRewardsView)element;
            (column.ClaimClicked, column.RewardClicked) = (ClaimClicked.Invoke, Click);
        });
        if (Model.HasAdditionalReward)
            columns = CompoundAdapter.Concatenate(
                columns,
                new TkUniformListAdapter<BattlePassModel>(BattlePassAdditionalRewardControl.Column, [Model]).WithAction(
                    element =>
                    {
                        var bonus = (BattlePassAdditionalRewardControl)element;
                        (bonus.ClaimClicked, bonus.RewardClicked) = (ClaimClicked.Invoke, Click);
                    }
                )
            );
        container.Setup(columns);
        anchor.MoveToElementImmediately(Place());
    }

    void Click(BattlePassRewardControl control, RewardData reward) => RewardClicked.Invoke((control, reward));

    /// <summary>The first reward that waits, or else the step that comes next.</summary>
    int Place()
    {
        var groups = Model.ThresholdGroups;
        var at =
            groups.FirstOrDefault(group => group.NeedClaim)
            ?? groups.FirstOrDefault(group => group.RequiredPoints > Model.EnergyAmount.Value);
        return at is null ? groups.Count - (Model.HasAdditionalReward ? 1 : 2) : Math.Max(0, at.ElementIndex - 1);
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
