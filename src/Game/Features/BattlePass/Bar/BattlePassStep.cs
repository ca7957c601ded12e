using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>A step with its piece of the rope.</summary>
/// <param name="Shown">The energy that the player sees at the moment: his boat may be on its way.</param>
public sealed record BattlePassStepModel(BattlePassThresholdGroupModel Group, UpdatableModel<float> Shown) : IModel
{
    public bool IsReached => Shown.Value >= Group.RequiredPoints;
}

/// <inheritdoc cref="BattlePassStepModel"/>
public sealed class BattlePassThresholdWithRewardsView : BaseElement<BattlePassStepModel>
{
    public const float Width = 256,
        Height = 600;

    /// <summary>Of the rope, from below.</summary>
    internal const float Rope = 276;
    const float RewardSize = .7f;

    public required BattlePassRewardControl premiumRewardControl;
    public required BattlePassRewardControl freeRewardControl;
    public required Node golden;
    internal GoldenChain? chain;
    public required Label indexText;

    [States("on", "off")]
    public required TarnhookStateSwitch reachedThresholdStateSwitch;

    public Action<BattlePassRewardControl>? ClaimClicked { get; set; }
    public Action<BattlePassRewardControl, RewardData>? RewardClicked { get; set; }

    public static readonly Template<BattlePassThresholdWithRewardsView> Column = new(
        "battle-pass/step",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var golden = ui.Child(Fill, "Golden");
            var chain = golden.Child(Fill.Inset(0, 28, 0, 240), "Chain").Add(new GoldenChain());
            var premium = golden.Put(BattlePassRewardControl.Element, Spot(.5f, 0, 180, 200).Up(322));
            ui.Rope(Bottom(12).Inset(-2, 0, -2, 0).Up(Rope));
            var ahead = ui.Picture(Spot(.5f, 0, 92, 92).Up(Rope - 40), "ui/step-float");
            var reached = ui.Picture(Spot(.5f, 0, 92, 92).Up(Rope - 40), "ui/step-float-reached");
            ahead.CatchesPointer = reached.CatchesPointer = false;
            ui.Picture(Spot(.5f, 0, 190, 72).Up(34), "ui/raft").CatchesPointer = false;
            var free = ui.Put(BattlePassRewardControl.Element, Spot(.5f, 0, 180, 200).Up(46));
            premium.Node.Scale = free.Node.Scale = new(RewardSize);
            return new()
            {
                golden = golden,
                chain = chain,
                premiumRewardControl = premium,
                freeRewardControl = free,
                indexText = ui.Text(Spot(.5f, 0, 60, 36).Up(Rope - 23), Skin.Text.Value.Sized(28).In(Skin.OnPaper)),
                reachedThresholdStateSwitch = ui.Switch("on", "off").Show(reached, "on").Show(ahead, "off"),
            };
        }
    );

    protected override void OnModelChanged(BattlePassStepModel? oldModel, BattlePassStepModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        indexText.Text = $"{newModel.Group.ElementIndex}";
        golden.Active = newModel.Group.PremiumThreshold is not null;
        chain!.IsLast = newModel.Group.IsLast;
        premiumRewardControl.Setup(new(newModel.Group.PremiumThreshold));
        freeRewardControl.Setup(new(newModel.Group.FreeThreshold));
        foreach (var control in (BattlePassRewardControl[])[premiumRewardControl, freeRewardControl])
        {
            control.ClaimClicked = claimed => ClaimClicked?.Invoke(claimed);
            control.RewardClicked = (clicked, reward) => RewardClicked?.Invoke(clicked, reward);
        }
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Shown, _ => reachedThresholdStateSwitch.Show(Model.IsReached));
    }
}

/// <summary>Behind the last step: a prize that can be had again and again.</summary>
/// <param name="Shown">As for the steps: its bar grows when the boat has passed them.</param>
public sealed record BattlePassBonusModel(BattlePassModel Pass, UpdatableModel<float> Shown) : IModel;

/// <inheritdoc cref="BattlePassBonusModel"/>
public sealed class BattlePassAdditionalRewardControl : BaseElement<BattlePassBonusModel>
{
    public required BattlePassRewardControl bonusPrize;
    public required Bar progressBar;
    public required Label pointsText;
    public required Label prizeMultiplierText;

    public Action<BattlePassRewardControl>? ClaimClicked { get; set; }
    public Action<BattlePassRewardControl, RewardData>? RewardClicked { get; set; }

    public static readonly Template<BattlePassAdditionalRewardControl> Column = new(
        "battle-pass/bonus",
        ui =>
        {
            ui.Place(Centre(360, BattlePassThresholdWithRewardsView.Height));
            ui.Rope(Left(120).High(12).Up(BattlePassThresholdWithRewardsView.Rope - 294));
            ui.Phrase(
                Top(90).Inset(20, 96, 20, 0),
                Skin.Text.Value.Sized(30).Edged() with
                {
                    Wrap = true,
                },
                "pass.bonus"
            );
            ui.Picture(Spot(.5f, 0, 260, 98).Up(116), "ui/raft").CatchesPointer = false;
            var prize = ui.Put(BattlePassRewardControl.Element, Spot(.5f, 0, 180, 200).Up(156));
            var bar = ui.Bar(Bottom(40).Inset(50, 0, 50, 0).Up(66), Skin.Gold);
            return new()
            {
                bonusPrize = prize,
                progressBar = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                prizeMultiplierText = prize.Text(Spot(0, 1, 90, 50).Along(-30), Skin.Text.Value.Edged()),
            };
        }
    );

    protected override void OnModelChanged(BattlePassBonusModel? oldModel, BattlePassBonusModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        bonusPrize.Setup(new(null, newModel.Pass.BonusPrizeThreshold));
        bonusPrize.ClaimClicked = claimed => ClaimClicked?.Invoke(claimed);
        bonusPrize.RewardClicked = (clicked, reward) => RewardClicked?.Invoke(clicked, reward);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Pass, ShowProgress);
        ModelObserver.Observe(Model.Shown, _ => ShowProgress());
    }

    void ShowProgress()
    {
        var pass = Model.Pass;
        var needed = Math.Max(1, pass.BonusPrizeThreshold?.RequiredPoints ?? 0);
        var has = Math.Max(0, (int)Model.Shown.Value - pass.MaxEnergyAmount - pass.BonusRewardClaimedEnergy);
        progressBar.Value = Math.Min(1, (float)has / needed);
        pointsText.Text = $"{has} / {needed}";
        // A single one speaks for itself.
        prizeMultiplierText.Node.Active = has >= 2 * needed;
        prizeMultiplierText.Text = $"× {has / needed}";
    }
}
