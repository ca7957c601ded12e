using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>How far a pass is on the way to its next step, and by how much the last catch has brought it there.</summary>
public sealed class BattlePassMainscreenPanel : BaseUpdatableView<BattlePassModel>
{
    const float Delay = .7f,
        Seconds = .8f;

    public required LoadableImage energyIcon;
    public required Label title;
    public required Label gainText;
    public required Label pointsText;
    public required Bar progressBarMain;
    public required Node rewardIcon;

    /// <summary>The next step, as it floats in the pass.</summary>
    public required Label thresholdNumberText;

    Sequence? animation;

    public static readonly Template<BattlePassMainscreenPanel> Element = new(
        "battle-pass/catch",
        ui =>
        {
            ui.Place(Centre(640, 96));
            var plate = ui.Panel(Fill, Skin.Small);
            var bar = plate.Bar(Bottom(28).Inset(96, 0, 96, 0).Up(14), Skin.Gold);
            var step = plate.Picture(Right(76).High(76).Along(-13), "ui/step-float");
            return new()
            {
                energyIcon = plate.Image(Left(62).High(62).Along(20)),
                title = plate.Text(Top(42).Inset(98, 8, 200, 0), Skin.Text.Value.Sized(30).ToLeft),
                gainText = plate.Text(Top(42).Inset(300, 8, 100, 0), Skin.Text.Value.Sized(34).ToRight.In(Skin.Sun)),
                progressBarMain = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Sized(27).Edged()),
                rewardIcon = plate.Icon(Right(58).High(58).Along(-22), "gift").Node,
                thresholdNumberText = step.Node.Text(Centre(50, 32).Up(-9), Skin.Text.Value.Sized(25).In(Skin.OnPaper)),
            };
        }
    );

    public override void OnModelUpdated()
    {
        energyIcon.Setup(Model.Content.EnergyIcon.ToDefaultEntry());
        title.Text = Phrasel.GetPhrasel(Model.TitleId);
        gainText.Text = Phrasel.Values.BiggerAmountConverter.Convert(Model.LastGain);
        rewardIcon.Active = Model.HasRewardToClaim;
        thresholdNumberText.Text = $"{Model.StepInSight}";
        thresholdNumberText.Node.Parent!.Active = !Model.HasRewardToClaim && Model.StepInSight > 0;
        Show(Model.LocalEnergyAmount);
    }

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        animation.Live?.Kill();
        var from = Math.Max(0, newModel.LocalEnergyAmount - newModel.LastGain);
        Show(from);
        animation = Sequence.Run(
            this,
            Step.Wait(Delay),
            Step.Value(from, newModel.LocalEnergyAmount, Seconds, Show, Curve.EaseInOut)
        );
    }

    /// <summary>Behind the last step there is nothing to go towards.</summary>
    void Show(float energy)
    {
        var target = Model.WaitingStep ?? Model.LocalTargetEnergy;
        energy = Model.WaitingStep ?? energy;
        progressBarMain.Value = target > 0 ? Math.Clamp(energy / target, 0, 1) : 1;
        var points = target > 0 ? $"{(int)energy} / {target}" : "";
        // The next fish brings nothing, and nobody is to wonder why.
        var enough = Model.IsFull ? Phrasel.GetPhrasel("pass.stars.enough") : "";
        pointsText.Text = string.Join(" · ", new[] { points, enough }.Where(text => text.Length > 0));
    }
}

/// <inheritdoc cref="BattlePassMainscreenPanel"/>
public sealed class BattlePassMainscreenPanelController
    : BaseController<BattlePassMainscreenPanel, BattlePassModel, BattlePassModel, TarnhookContext>
{
    protected override BattlePassModel CreateViewModel() => Model;
}

/// <summary>After a catch that has brought a pass further: a mission that is done goes before stars.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class BattlePassCatchPanel
    : FightPanel<
        BattlePassMainscreenPanel,
        BattlePassModel,
        BattlePassModel,
        BattlePassMainscreenPanelController,
        TarnhookContext
    >
{
    protected override Template<BattlePassMainscreenPanel> Template => BattlePassMainscreenPanel.Element;

    protected override BattlePassModel? ModelOf(MinigameModel fight)
    {
        var done = Game.BattlePassManager.BattlePassModels.Find(pass =>
            pass is { IsFishingPass: false, IsEnergyUpdated: true }
        );
        var counted = Game.BattlePassManager.GetLastProgressedFishingPassAndReset();
        return fight.Contest is null ? done ?? counted : null;
    }
}
