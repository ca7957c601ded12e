using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <param name="CanClose">The player has asked for it; else the stars come right after.</param>
public sealed record StarMeterTutorialModel(bool CanClose) : IModel;

/// <summary>Explains what the stars are for.</summary>
public sealed class StarMeterTutorialWindowState
    : BaseWindowState<
        StarMeterTutorialWindowState,
        StarMeterTutorialController,
        StarMeterTutorialWindow,
        StarMeterTutorialModel,
        TarnhookContext
    >;

/// <inheritdoc cref="StarMeterTutorialWindowState"/>
public sealed class StarMeterTutorialController
    : BaseMainController<StarMeterTutorialWindow, StarMeterTutorialModel, TarnhookContext>;

/// <inheritdoc cref="StarMeterTutorialWindowState"/>
public sealed class StarMeterTutorialWindow : TkMainView<StarMeterTutorialModel>
{
    public required TkButton okButton;
    public required PhraselText okText;

    protected override void OnModelChanged(StarMeterTutorialModel? oldModel, StarMeterTutorialModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        CanClose = newModel.CanClose;
        okText.Setup(newModel.CanClose ? "starMeter_ftue_button" : "starMeter_ftue_button2");
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, CloseButtonClicked.Invoke);
    }
}

static class StarMeterTutorialLayout
{
    [Window(typeof(StarMeterTutorialWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<StarMeterTutorialWindow> Window = new(
        "stars/tutorial",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 640), "stars.tutorial.title", thing: "star");
            (string Icon, string Key)[] steps =
            [
                ("fish", "stars.tutorial.catch"),
                ("star", "stars.tutorial.stars"),
                ("gift", "stars.tutorial.reward"),
            ];
            for (var i = 0; i < steps.Length; i++)
            {
                var step = popup.Panel(Spot(0, 1, 352, 380).Inset(50 + i * 394, 86, 0, 0), Skin.Well);
                step.Icon(Top(150).Wide(150).Up(-26), steps[i].Icon);
                step.Phrase(Fill.Inset(26, 186, 26, 20), Skin.Text.Body, steps[i].Key);
                if (i > 0)
                    step.Icon(Left(54).High(54).Along(-48), "right");
            }
            var ok = popup.FootButton(Skin.Blue).AsMain();
            return new()
            {
                closeButton = popup.Close,
                okButton = ok,
                okText = ok.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
            };
        }
    )
    {
        Open = Examples.Window<StarMeterTutorialWindowState, StarMeterTutorialModel>(_ => new(CanClose: true)),
    };
}
