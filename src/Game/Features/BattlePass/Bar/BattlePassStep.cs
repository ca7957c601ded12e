using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>A step with its piece of the bar.</summary>
/// <param name="Next">The energy of the step after it; none for the last.</param>
/// <param name="Shown">What the bar shows at the moment: it may be on its way.</param>
public sealed record BattlePassStepModel(BattlePassThresholdGroupModel Group, int? Next, UpdatableModel<float> Shown)
    : IModel
{
    /// <summary>Half of the way from the step before lies in this one; from the first one there is all of it.</summary>
    public float Before =>
        Share(Group.PreviousThresholdRequiredPoints, Group.RequiredPoints) is var share && Group.ElementIndex <= 1
            ? share
            : Math.Clamp(2 * share - 1, 0, 1);

    /// <summary>And half of the way to the next one.</summary>
    public float After => Next is { } next ? Math.Clamp(2 * Share(Group.RequiredPoints, next), 0, 1) : 0;
    public bool IsReached => Shown.Value >= Group.RequiredPoints;

    float Share(int from, int to) => to == from ? 1 : Math.Clamp((Shown.Value - from) / (to - from), 0, 1);
}

/// <inheritdoc cref="BattlePassStepModel"/>
public sealed class BattlePassThresholdWithRewardsView : BaseElement<BattlePassStepModel>
{
    const float Width = 214;

    public required BattlePassRewardControl premiumRewardControl;
    public required BattlePassRewardControl freeRewardControl;
    public required Node before;
    public required Node after;
    public required Label indexText;

    [States("on", "off")]
    public required TarnhookStateSwitch reachedThresholdStateSwitch;

    public Action<BattlePassRewardControl>? ClaimClicked { get; set; }
    public Action<BattlePassRewardControl, RewardData>? RewardClicked { get; set; }

    public static readonly Template<BattlePassThresholdWithRewardsView> Column = new(
        "battle-pass/step",
        ui =>
        {
            ui.Place(Centre(Width, 620));
            var track = ui.Box(Left(Width).High(24), Skin.Ink);
            var plate = ui.Panel(Spot(.5f, .5f, 72, 60), Skin.Small);
            return new()
            {
                premiumRewardControl = ui.Put(BattlePassRewardControl.Element, Top(252).Wide(196).Up(-8)),
                freeRewardControl = ui.Put(BattlePassRewardControl.Element, Bottom(252).Wide(196).Up(-4)),
                before = Half(track, 0),
                after = Half(track, Width / 2),
                indexText = plate.Text(Fill.Inset(6, 0, 6, 0), Skin.Text.Value.Sized(34).Edged()),
                reachedThresholdStateSwitch = ui.Switch("on", "off")
                    .Change(
                        plate,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        plate.Look,
                        ("on", Skin.Small with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body })
                    ),
            };
        }
    );

    /// <summary>Grows to the right from there.</summary>
    static Node Half(INode track, float from)
    {
        var box = track.Child(Left(Width / 2).Inset(0, 5, 0, 5).Along(from), "Half").Box(Fill, Colour.White);
        (box.Ramp, box.RampAngle) = (new((0, Skin.Gold.Body), (1, Skin.Gold.Light)), 90);
        return box.Node;
    }

    protected override void OnModelChanged(BattlePassStepModel? oldModel, BattlePassStepModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        indexText.Text = $"{newModel.Group.ElementIndex}";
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
        ModelObserver.Observe(Model.Shown, _ => ShowEnergy());
    }

    void ShowEnergy()
    {
        before.AnchorMax = new(Model.Before, 1);
        after.AnchorMax = new(Model.After, 1);
        reachedThresholdStateSwitch.Show(Model.IsReached);
    }
}

/// <summary>Behind the last step: a prize that can be had again and again.</summary>
public sealed class BattlePassAdditionalRewardControl : BaseElement<BattlePassModel>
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
            ui.Place(Centre(340, 620));
            var plate = ui.Panel(Fill.Inset(14, 60, 14, 60), Skin.Panel with { Nets = false, Shadow = 4 });
            plate.Phrase(Top(80).Inset(14, 14, 14, 0), Skin.Text.Label with { Wrap = true }, "pass.bonus");
            var prize = plate.Put(BattlePassRewardControl.Element, Top(252).Wide(196).Up(-100));
            var bar = plate.Bar(Bottom(40).Inset(24, 0, 24, 0).Up(34), Skin.Gold);
            return new()
            {
                bonusPrize = prize,
                progressBar = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                prizeMultiplierText = prize.Text(Spot(1, 1, 90, 50).Along(30), Skin.Text.Value.Edged()),
            };
        }
    );

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        bonusPrize.Setup(new(null, newModel.BonusPrizeThreshold));
        bonusPrize.ClaimClicked = claimed => ClaimClicked?.Invoke(claimed);
        bonusPrize.RewardClicked = (clicked, reward) => RewardClicked?.Invoke(clicked, reward);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowProgress);
    }

    void ShowProgress()
    {
        var needed = Math.Max(1, Model.BonusPrizeThreshold?.RequiredPoints ?? 0);
        var has = Math.Max(0, Model.EnergyAmount.Value - Model.MaxEnergyAmount - Model.BonusRewardClaimedEnergy);
        progressBar.Value = Math.Min(1, (float)has / needed);
        pointsText.Text = $"{has} / {needed}";
        prizeMultiplierText.Node.Active = has >= needed;
        prizeMultiplierText.Text = $"× {has / needed}";
    }
}
