using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.MultiFishing;

/// <summary>How many fish the next cast hooks; a press takes the next number.</summary>
public sealed class MultiFishingMultiplierButtonController(GameModeType gameModeType)
    : BaseController<MultiFishingMultiplierButtonView, MultiFishingModel, TarnhookContext>
{
    MultiFishingManager Manager => Context.Game.MultiFishingManager;

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Manager.SetupMultiplierForGameMode(gameModeType);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ButtonClicked, OnButtonClicked);
    }

    void OnButtonClicked()
    {
        if (Model.MultiplierStatus == MultiFishingMultiplierStatus.LockedFeature)
        {
            View.ShowTooltip(Phrasel.GetPhrasel("multiFishing.locked"));
            return;
        }
        int wanted = Model.GetNextMultiplier();
        var result = Manager.ChangeMultiplier();
        if (result == MultiFishingManager.UpdateResult.NotAllBuffsEquipped)
            View.ShowTooltip(Phrasel.GetPhrasel("multiFishing.equip"));
        else if (result != MultiFishingManager.UpdateResult.Success)
        {
            bool wasSingle = Model.Multiplier == MultiFishingModel.BASE_MULTIPLIER;
            Manager.ResetMultiplier();
            // From more than one it is the way back.
            if (wasSingle)
                View.ShowTooltip(
                    result == MultiFishingManager.UpdateResult.NotEnoughUseAmount
                        ? Phrasel.GetPhrasel("multiFishing.uses")
                        : Phrasel.GetPhrasel("multiFishing.helpers", wanted, Missing(wanted))
                );
        }
    }

    /// <summary>"Sonar (1), Scent (0)": what there is of each.</summary>
    string Missing(int hooks) =>
        string.Join(
            ", ",
            Manager
                .MissingBuffs(hooks)
                .OrderBy(buff => buff.Order)
                .Select(buff => $"{Phrasel.GetPhrasel(buff.TranslationId)} ({buff.Amount})")
        );
}

/// <inheritdoc cref="MultiFishingMultiplierButtonController"/>
public sealed class MultiFishingMultiplierButtonView : BaseView<MultiFishingModel>
{
    public required TkButton multiFishingButton;
    public required Label multiFishingAmountText;

    [States("hidden", "locked", "on", "disabled")]
    public required TarnhookStateSwitch multiFishingStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch multiFishingHappyHourStateSwitch;

    public OrderedDelegate ButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(multiFishingButton.OnClick, ButtonClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        multiFishingHappyHourStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.HasHappyHourEffect));
        multiFishingAmountText.Text = $"×{Model.Multiplier}";
        var settings = LiveContent.MultiFishingSettings;
        multiFishingStateSwitch.ChangeState(
            !settings.IsEnabled
                ? "hidden"
                : Model.MultiplierStatus switch
                {
                    MultiFishingMultiplierStatus.Enabled => "on",
                    MultiFishingMultiplierStatus.Disabled => "disabled",
                    _ => settings.DisabledFeatureButton == MultiFishingButtonType.Locked ? "locked" : "hidden",
                }
        );
    }

    public void ShowTooltip(string text) =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(multiFishingButton, text, false, TooltipPosition.AboveLeft),
            true
        );

    public static readonly Template<MultiFishingMultiplierButtonView> Button = new(
        "fishing/hooks",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var button = ui.Tile(Fill, Skin.Tile with { Radius = 999 });
            var hook = button.Icon(Fill.Inset(18, 10, 18, 30), "hook");
            var chosen = button.ChosenRim(51);
            var locked = button.Icon(Spot(1, 1, 36, 36), "lock");
            var more = button.Icon(Spot(0, 1, 36, 36), "star");
            return new()
            {
                multiFishingButton = button,
                multiFishingAmountText = button.Text(Bottom(40).Up(4), Skin.Text.Value.Sized(32).Edged()),
                multiFishingStateSwitch = ui.Switch("hidden", "locked", "on", "disabled")
                    .Show(button, "locked", "on", "disabled")
                    .Show(chosen, "on")
                    .Show(locked, "locked")
                    .Change(
                        hook,
                        h => h.Tint,
                        (h, v) => h.Tint = v,
                        null,
                        Colour.White,
                        ("disabled", Colour.White with { A = .6f })
                    ),
                multiFishingHappyHourStateSwitch = ui.Switch("on", "off").Show(more, "on"),
            };
        }
    );
}
