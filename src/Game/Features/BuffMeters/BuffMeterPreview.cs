using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BuffMeters;

/// <summary>How far the next reward of the meter is, and what the next fish brings; gone while no meter runs.</summary>
public sealed class BuffMeterPreviewPanel : BaseUpdatableView<BuffMeterModel>
{
    public const float Width = 250,
        Height = 70;

    /// <summary>Above the helpers that it counts.</summary>
    public static readonly At Place = Spot(1, 0, Width, Height).Along(154).Up(434);

    public required TkButton panelButton;
    public required Node rewardButton;
    public required Node completed;
    public required Sequence wobble;
    public required Bar progressBar;
    public required Label multiplierText;
    public required Label amountText;

    float shown;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Multiplier, UpdateMultiplier);
    }

    public override void OnModelUpdated()
    {
        panelButton.Node.Active = Model.IsPanelAvailable;
        if (!Model.IsPanelAvailable)
            return;
        var preview = Model.BuffMeterPreviewModel;
        (rewardButton.Active, completed.Active) = (Model.HasThresholdToClaim, Model.IsCompleted);
        if (Model.HasThresholdToClaim)
            wobble.Play();
        else
            wobble.Rewind();
        amountText.Text = $"{preview.CurrentProgress}/{preview.RequiredPoints}";
        if (preview.IsIncreasing)
            Sequence.Run(
                progressBar,
                Step.Value(shown, preview.ProgressValue, .5f, share => progressBar.Value = share, Curve.EaseOut),
                Step.Join(Step.Punch(amountText, .25f, .5f))
            );
        else
            progressBar.Value = preview.ProgressValue;
        shown = preview.ProgressValue;
    }

    void UpdateMultiplier(int points)
    {
        // What is counted; and what the next fish brings, if he takes helpers along.
        var text = Phrasel.GetPhrasel("tray.title") + (points > 0 ? $" +{points}" : "");
        if (multiplierText.Text == text)
            return;
        multiplierText.Text = text;
        Sequence.Run(multiplierText, Step.Punch(multiplierText, .4f, .4f));
    }

    public static readonly Template<BuffMeterPreviewPanel> Element = new(
        "buff-meter/preview",
        ui =>
        {
            const float Frame = .09f;
            ui.Place(Centre(Width, Height));
            var plate = ui.Tile(Fill, Skin.Tile with { Radius = 30 });
            var bar = plate.Bar(Bottom(32).Inset(78, 0, 16, 0).Up(10), Skin.Gold);
            plate.Icon(Left(56).High(56).Along(12), "gift").Tint = Colour.White with { A = .4f };
            var gift = plate.Icon(Left(56).High(56).Along(12), "gift");
            return new()
            {
                panelButton = plate,
                rewardButton = gift.Node,
                completed = plate.Icon(Spot(1, 1, 34, 34).Along(8).Up(8), "check").Node,
                wobble = gift.Node.Add(
                    new Sequence(
                        Step.Wait(4 * Frame),
                        Step.Scale(gift, .8f, Frame),
                        Step.Scale(gift, 1.25f, Frame),
                        Step.Scale(gift, .9f, Frame),
                        Step.Scale(gift, 1, Frame)
                    )
                    {
                        Loops = -1,
                    }
                ),
                progressBar = bar,
                amountText = bar.Text(Fill, Skin.Text.Small.Sized(23).Edged()),
                multiplierText = plate.Text(Top(30).Inset(78, 4, 16, 0), Skin.Text.Small.Sized(25).ToLeft),
            };
        }
    );
}

/// <inheritdoc cref="BuffMeterPreviewPanel"/>
public sealed class BuffMeterPreviewController
    : BaseController<BuffMeterPreviewPanel, BuffMeterModel, BuffMeterModel, TarnhookContext>
{
    /// <summary>A press opens the meter; not where something else has the player's attention.</summary>
    public bool CanEnterWindow { get; init; }

    protected override BuffMeterModel CreateViewModel() => Model;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        View.panelButton.On = CanEnterWindow;
        Dispatcher.RegisterEvent(View.panelButton.OnClick, () => Context.Game.BuffMeterManager.Open());
    }
}

/// <summary>The same while one waits for a bite.</summary>
[FightPanel(FightPlace.Left, FightStage.Waiting)]
sealed class BuffMeterFightPanel
    : FightPanel<BuffMeterPreviewPanel, BuffMeterModel, BuffMeterModel, BuffMeterPreviewController, TarnhookContext>
{
    protected override Template<BuffMeterPreviewPanel> Template => BuffMeterPreviewPanel.Element;

    protected override BuffMeterModel? ModelOf(MinigameModel fight) =>
        Game.BuffMeterManager.Model is { IsPanelAvailable: true } meter ? meter : null;
}
