using System.Globalization;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// What a lure may bring, now and one level further. Chance has a word in it, so heavier and lighter fish follow the usual one.
/// </summary>
public sealed class FishScorePanel : BaseElement<FishScoreUIData>
{
    const float CountTime = .35f;

    public required PhraselText text;
    public required Label currentValue;
    public required Label nextValue;

    [States("on", "off")]
    public required TarnhookStateSwitch pointTransitionStateSwitch;
    public required TkButton tooltipButton;

    TimerTask? simulationTimer;
    PossibleFishScoreModel shown = new(0, 0);

    /// <summary>What a fish of the usual weight brings now; the others are compared with it.</summary>
    int? usual;

    /// <summary>No example is left: time to ask for more.</summary>
    public OrderedDelegate OnSimulatedScoreDepleted { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, ShowTooltip);
    }

    protected override void OnModelChanged(FishScoreUIData? oldModel, FishScoreUIData newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = newModel is { ScoreEnabled: true, HasScores: true };
        if (!Node.Active)
            return;
        usual = null;
        ShowScore();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        TimerTask.DestroyTask(simulationTimer);
    }

    /// <summary>Nothing goes on behind another window.</summary>
    public void OnPause() => simulationTimer?.Cancel();

    public void OnResume()
    {
        if (Model is { IsSimulated: true } score)
            (simulationTimer ??= TimerTask.Create(ShowScore, "FishScorePanelSimulationTimer", this)).Schedule(
                score.SimulationInterval
            );
    }

    void ShowScore()
    {
        if (Model.GetPossibleScore() is { } score)
        {
            text.Setup(
                usual is null ? Model.ScoreSettings.ScorePhraselId
                : score.CurrentValue < usual ? "upgrade.score.lighter"
                : "upgrade.score.heavier"
            );
            usual ??= score.CurrentValue;
            var (from, to) = (shown, score);
            shown = score;
            pointTransitionStateSwitch.Show(score.NextValue > 0);
            Sequence.Run(
                currentValue,
                Step.Value(
                    0,
                    1,
                    CountTime,
                    share =>
                    {
                        Show(currentValue, float.Lerp(from.CurrentValue, to.CurrentValue, share));
                        Show(nextValue, float.Lerp(from.NextValue, to.NextValue, share));
                    },
                    Curve.EaseOut
                )
            );
        }
        else if (Model.IsSimulated)
        {
            OnSimulatedScoreDepleted.Invoke();
            return;
        }
        OnResume();
    }

    /// <summary>
    /// Several levels at once bring more than was promised for one: it stands beside what the fish brought before. Examples that
    /// follow each other can't be compared so.
    /// </summary>
    public void ShowTaken(FishScoreUIData now)
    {
        if (!Node.Active || Model.IsSimulated || now.IsSimulated || now.GetPossibleScore() is not { } score)
            return;
        shown = shown with { NextValue = score.CurrentValue };
        Show(nextValue, shown.NextValue);
    }

    /// <summary>A further step begins where the last one has led.</summary>
    public void GoOn()
    {
        if (!Node.Active || Model.IsSimulated)
            return;
        shown = shown with { CurrentValue = shown.NextValue };
        Show(currentValue, shown.CurrentValue);
    }

    static void Show(Label label, float points) =>
        label.Text = MathF.Round(points).ToString("N0", CultureInfo.CurrentCulture);

    void ShowTooltip() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                tooltipButton,
                Model.ScoreSettings.ScoreTooltipPhraselId,
                true,
                TooltipPosition.AboveMiddle
            ),
            true
        );

    public static readonly Template<FishScorePanel> Panel = new(
        "gear/score",
        ui =>
        {
            ui.Place(Centre(470, 104));
            var well = ui.Panel(Fill, Skin.Well);
            var arrow = well.Icon(Spot(.5f, 0, 36, 36).Up(12), "right");
            var next = well.Text(
                Spot(1, 0, 190, 52).Inset(0, 0, 24, 4),
                Skin.Text.Value.Sized(40).In(Skin.Green.Light)
            );
            return new()
            {
                text = well.Phrase(Top(40).Inset(24, 10, 70, 0), Skin.Text.Label.Sized(26).ToLeft),
                currentValue = well.Text(Spot(0, 0, 190, 52).Inset(24, 0, 0, 4), Skin.Text.Value.Sized(40)),
                nextValue = next,
                tooltipButton = well.RoundButton(Spot(1, 1, 46, 46).Inset(0, 6, 8, 0), "info"),
                pointTransitionStateSwitch = ui.Switch("on", "off").Show(arrow, "on").Show(next, "on"),
            };
        }
    );
}
