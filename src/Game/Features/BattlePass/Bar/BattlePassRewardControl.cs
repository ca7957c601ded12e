using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>One reward along the bar of a pass, with what can be done with it now.</summary>
/// <param name="Threshold">None for a step that has nothing for this row.</param>
public sealed record BattlePassRewardModel(
    BattlePassThresholdModel? Threshold,
    BattlePassBonusRewardModel? Bonus = null
) : IModel
{
    public RewardContentModel? Reward => Threshold?.Reward ?? Bonus?.Reward;
    public IUpdatableModel? Changes => (IUpdatableModel?)Threshold ?? Bonus;
    public bool NeedClaim => Threshold?.NeedClaim ?? Bonus?.NeedClaim ?? false;

    public string State =>
        this switch
        {
            { Reward.FirstPackElement: null } => "EMPTY",
            { Bonus: { } bonus } => bonus.IsClosed ? "BonusLocked"
            : bonus.NeedClaim ? "BonusReadyToClaim"
            : "BonusReady",
            { Threshold: { } step } => StateOf(step) + (step.IsPremium ? "_PREMIUM" : "_FREE") + Lock(step),
            _ => "EMPTY",
        };

    static string StateOf(BattlePassThresholdModel step) =>
        step.NeedClaim ? "READY_TO_CLAIM"
        : step.IsAchieved ? "ACHIEVED"
        : "NOT_ACHIEVED";

    static string Lock(BattlePassThresholdModel step) =>
        (step.NeedClaim ? !step.IsClaimable : step.IsClosed) ? "_LOCKED" : "";
}

/// <inheritdoc cref="BattlePassRewardModel"/>
public sealed class BattlePassRewardControl : BaseElement<BattlePassRewardModel>
{
    public required CompositeRewardElement rewardElement;
    public required TkButton claimButton;

    [States(
        "EMPTY",
        "READY_TO_CLAIM_PREMIUM",
        "READY_TO_CLAIM_FREE",
        "READY_TO_CLAIM_PREMIUM_LOCKED",
        "READY_TO_CLAIM_FREE_LOCKED",
        "ACHIEVED_PREMIUM_LOCKED",
        "NOT_ACHIEVED_PREMIUM_LOCKED",
        "ACHIEVED_PREMIUM",
        "NOT_ACHIEVED_PREMIUM",
        "ACHIEVED_FREE",
        "NOT_ACHIEVED_FREE",
        "BonusLocked",
        "BonusReadyToClaim",
        "BonusReady"
    )]
    public required TarnhookStateSwitch stateSwitch;

    /// <summary>It was pressed while it can be claimed.</summary>
    public Action<BattlePassRewardControl>? ClaimClicked { get; set; }
    public Action<BattlePassRewardControl, RewardData>? RewardClicked { get; set; }

    public static readonly Template<BattlePassRewardControl> Element = new(
        "battle-pass/reward",
        ui =>
        {
            ui.Place(Centre(180, 200));
            var rays = ui.Rays(Centre(360, 360).Up(16));
            var reward = ui.Put(RewardElements.Bare, Fill);
            // Whatever can be taken is taken with a press on it.
            var claim = ui.Button(Fill, Colour.White with { A = 0 });
            var dot = ui.Badge(Spot(1, 1, 46, 46).Along(-2).Up(-2), "1").Node.Parent!;
            var tick = ui.Icon(Spot(.5f, .5f, 96, 96).Up(14), "check");
            var padlock = ui.Icon(Spot(1, 1, 50, 50).Along(-6).Up(-6), "lock");
            string[] ready = ["READY_TO_CLAIM_PREMIUM", "READY_TO_CLAIM_FREE", "BonusReadyToClaim"],
                taken = ["ACHIEVED_PREMIUM", "ACHIEVED_FREE", "ACHIEVED_PREMIUM_LOCKED"];
            return new()
            {
                rewardElement = reward,
                claimButton = claim,
                stateSwitch = ui.Switch(
                        "EMPTY",
                        "READY_TO_CLAIM_PREMIUM",
                        "READY_TO_CLAIM_FREE",
                        "READY_TO_CLAIM_PREMIUM_LOCKED",
                        "READY_TO_CLAIM_FREE_LOCKED",
                        "ACHIEVED_PREMIUM_LOCKED",
                        "NOT_ACHIEVED_PREMIUM_LOCKED",
                        "ACHIEVED_PREMIUM",
                        "NOT_ACHIEVED_PREMIUM",
                        "ACHIEVED_FREE",
                        "NOT_ACHIEVED_FREE",
                        "BonusLocked",
                        "BonusReadyToClaim",
                        "BonusReady"
                    )
                    .Show(rays, ready)
                    .Show(dot, ready)
                    .Show(claim, ready)
                    .Show(tick, taken)
                    // Those of the gold pass hang there for all to see; only what comes after another is closed.
                    .Show(padlock, "READY_TO_CLAIM_PREMIUM_LOCKED", "READY_TO_CLAIM_FREE_LOCKED")
                    .Change(
                        reward.Node.Add(new CanvasGroup()),
                        group => group.Alpha,
                        (group, alpha) => group.Alpha = alpha,
                        null,
                        1,
                        [.. taken.Select(state => (state, .35f))]
                    ),
            };
        }
    );

    protected override void OnModelChanged(BattlePassRewardModel? oldModel, BattlePassRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewardElement.Node.Active = newModel.Reward?.FirstPackElement is not null;
        if (newModel.Reward?.FirstPackElement is { } first)
            rewardElement.Setup(ModelHandlers.PackModelHandlerInstance.Convert(first));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Model.Changes is { } changes)
            ModelObserver.Observe(changes, () => ShowState());
        else
            ShowState();
    }

    void ShowState() => stateSwitch.ChangeState(Model.State);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(this));
        rewardElement.RewardClicked.Add(OnClick);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        rewardElement.RewardClicked.Remove(OnClick);
    }

    void OnClick(RewardData reward)
    {
        if (Model.NeedClaim)
            ClaimClicked?.Invoke(this);
        else
            RewardClicked?.Invoke(this, reward);
    }
}
