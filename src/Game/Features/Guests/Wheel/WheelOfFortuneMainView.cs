using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>What the window is opened with.</summary>
public sealed class WheelOfFortuneMainModel(
    List<SingleWheelOfFortuneModel> availableModels,
    SingleWheelOfFortuneModel initialModel
) : IModel
{
    public UpdatableModel<List<SingleWheelOfFortuneModel>> AvailableModels { get; } = new(availableModels);
    public UpdatableModel<SingleWheelOfFortuneModel> InitialModel { get; } = new(initialModel);

    /// <summary>What the player has chosen.</summary>
    public UpdatableModel<SingleWheelOfFortuneModel> SelectedModel { get; } = new(initialModel);
}

/// <summary>What the window shows at the moment.</summary>
public sealed class WheelOfFortuneMainViewModel : UpdatableModel
{
    public UpdatableModel<SingleWheelOfFortuneModel?> selectedModel { get; } = new(null);
    public UpdatableModel<bool> hasMultipleWheels { get; } = new(false);

    /// <summary>Spins follow each other until the player says stop.</summary>
    public bool IsAutospinsOn { get; set; }

    /// <summary>Which of the bets.</summary>
    public UpdatableModel<int> BetIndex { get; } = new(0);

    public bool IsMultiSpinDefinitionAvailable(int index) =>
        selectedModel.Value?.IsMultiSpinDefinitionAvailable(index) == true;

    public bool IsChangeBetAvailable =>
        IsMultiSpinDefinitionAvailable(BetIndex.Value + 1)
        || (BetIndex.Value >= 1 && IsMultiSpinDefinitionAvailable(0));
}

/// <summary>The window of the wheels.</summary>
public sealed class WheelOfFortuneMainView : BaseMainView<WheelOfFortuneMainViewModel>
{
    const string TOOLTIP_PHRASEL = "fortuneWheelInfo",
        SWITCH_STATE_OFF = "OFF",
        SWITCH_STATE_ON = "ON";

    public required CurrencyPanelView currencyPanelView;
    public required WheelOfFortuneSpecialRewardView specialRewardView;
    public required PickerView pickerView;
    public required WonRewardsView rewardsPanelView;
    public required WheelOfFortuneSpinMechanismView spinsPanel;
    public required RewardMover rewardMover;
    public required WheelOfFortuneWheelChangeAnimator wheelChangeAnimator;
    public required TkButton oddsButton;

    /// <summary>Says how it goes.</summary>
    public required TkButton tooltipButton;
    public required PriceButtonElement spinButton;
    public required TkButton spinButtonStop;
    public required PriceButtonElement multispinButton;
    public required TkButton changeBetButton;
    public required GroundFace backgroundImage;
    public required GuestFigure characterImage;
    public required PhraselText wheelTitle;
    public required PhraselText autospinTooltipText;
    public required TimerTextCanvas timerToWofEnd;
    public required Label betAmountText;
    public required Label spinsLeftText;

    /// <summary>For makers.</summary>
    public required TkButton getAllRewardsButtonDebug;
    public required CanvasGroup[] blockableCanvasGroups;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch holdToAutospinSwitch;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch isVipLabelSwitch;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch multiSpinEnabledSwitch;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch showMultiselectDropdownSwitch;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch spinsLeftSwitch;

    [States("ON", "OFF")]
    public required TarnhookStateSwitch waterEffectsSwitch;

    public OrderedDelegate spinWheelClicked { get; } = new();
    public OrderedDelegate stopAutospinClicked { get; } = new();
    public OrderedDelegate multiRandomSpinWheelClicked { get; } = new();
    public OrderedDelegate AutoSpinStartedClicked { get; } = new();
    public OrderedDelegate ChangeBetClicked { get; } = new();
    public OrderedDelegate OddsClicked { get; } = new();
    public OrderedDelegate debugGetAllWheelRewardsClicked { get; } = new();
    public WheelMultiSpinDefinitionModel? SelectedMultispinDefinition { get; private set; }

    (Vector3 Position, Vector3 Scale, Vector3 Euler)? characterPlace;

    SingleWheelOfFortuneModel? Wheel => Model.selectedModel.Value;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(spinButton.button.OnClick, spinWheelClicked.Invoke);
        Listen(spinButton.button.OnLongpressOn, AutoSpinStartedClicked.Invoke);
        Listen(spinButtonStop.OnClick, stopAutospinClicked.Invoke);
        Listen(multispinButton.button.OnClick, multiRandomSpinWheelClicked.Invoke);
        Listen(changeBetButton.OnClick, ChangeBetClicked.Invoke);
        Listen(oddsButton.OnClick, OddsClicked.Invoke);
        Listen(
            tooltipButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ToggleTooltip(
                    TooltipModel.CreateWithText(tooltipButton, TOOLTIP_PHRASEL, true, TooltipPosition.AboveRight),
                    nonBlocking: true
                )
        );
        Listen(getAllRewardsButtonDebug.OnClick, debugGetAllWheelRewardsClicked.Invoke);
        getAllRewardsButtonDebug.Node.Active = Config.DebugButtonsShown;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.hasMultipleWheels,
            several => showMultiselectDropdownSwitch.ChangeState(Switch(several))
        );
        ModelObserver.Observe(Model.BetIndex, _ => SetupBet());
    }

    protected override void OnModelChanged(WheelOfFortuneMainViewModel? oldModel, WheelOfFortuneMainViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        SetupComponents();
    }

    static string Switch(bool isOn) => isOn ? SWITCH_STATE_ON : SWITCH_STATE_OFF;

    /// <summary>Everything about the selected wheel.</summary>
    public void SetupComponents()
    {
        if (Wheel is not { } wheel)
            return;
        wheelTitle.Setup(wheel.TitleId);
        backgroundImage.Show(wheel.Background);
        characterImage.Node.Active = wheel.Character.IsValid;
        if (wheel.Character.IsValid)
            characterImage.Setup(wheel.Character);
        // From where the layout has put it, whichever wheel was here before.
        var character = characterImage.Node;
        characterPlace ??= (character.Position, character.Scale, character.Euler);
        (character.Position, character.Scale, character.Euler) = characterPlace.Value;
        wheel.CharacterTransformParams?.ApplyTo(character);
        waterEffectsSwitch.ChangeState(Switch(wheel.ShowWaterEffects));
        isVipLabelSwitch.ChangeState(Switch(wheel.IsVip));
        holdToAutospinSwitch.ChangeState(Switch(wheel.EnableAutospins));
        spinButton.button.enableLongPress = wheel.EnableAutospins;
        UpdatePartOfViewAfterSpinFinish();
    }

    public void UpdatePartOfViewAfterSpinFinish()
    {
        if (Wheel is not { } wheel)
            return;
        timerToWofEnd.Node.Active = wheel.IsActive;
        timerToWofEnd.Timestamp = wheel.LeftTime.Timestamp;
        spinsLeftSwitch.ChangeState(Switch(wheel.SpinsLeft != -1));
        spinsLeftText.Text = Phrasel.GetPhrasel("spinsLeft").Replace("{amount}", $"{wheel.SpinsLeft}");
        if (wheel.Price is { } price)
            spinButton.Setup(PriceButtonModel.GetPriceButton(new PriceElementUpdatableModel(price), null));
        SetupBet();
    }

    void SetupBet()
    {
        SelectedMultispinDefinition = Wheel?.MultiSpinDefinitions.ElementAtOrDefault(Model.BetIndex.Value);
        bool isThere = Wheel?.AllowMultiRandom == true && SelectedMultispinDefinition?.PriceContentModel is not null;
        multiSpinEnabledSwitch.ChangeState(Switch(isThere));
        if (!isThere)
            return;
        betAmountText.Text = Phrasel.GetPhrasel("wheel.spins", SelectedMultispinDefinition!.MultiRandomCount);
        multispinButton.Setup(PriceButtonModel.GetPriceButton(SelectedMultispinDefinition.PriceContentModel, null));
    }

    public void SetElementsClickable(bool isClickable)
    {
        foreach (var group in blockableCanvasGroups)
            group.Interactable = isClickable;
        SetSpinButtonsInteractable(isClickable);
    }

    /// <summary>Without a wheel, or spins, they stay grey.</summary>
    void SetSpinButtonsInteractable(bool isAllowed)
    {
        bool canSpin = isAllowed && Wheel is { IsActive: true, SpinsLeft: > 0 or -1 };
        spinButton.button.Interactable = canSpin;
        multispinButton.button.Interactable = canSpin && Wheel!.AllowMultiRandom;
        changeBetButton.Interactable = canSpin && Model.IsChangeBetAvailable;
    }

    public void SetSingleSpinAutospins(bool isOn)
    {
        spinButtonStop.Node.Active = isOn;
        autospinTooltipText.Setup(isOn ? "wof_stop_autospin" : "wof_hold_to_autospin");
    }

    public void CancelAutospins()
    {
        spinButton.button.DisableLongpress();
        SetSingleSpinAutospins(false);
    }
}

/// <summary>One wheel goes, the next one comes.</summary>
public sealed class WheelOfFortuneWheelChangeAnimator : Component
{
    const float Time = .18f;

    public Task AnimateFadeOut(CancellationToken token) => Fade(0, .92f, token);

    public Task AnimateFadeIn(CancellationToken token) => Fade(1, 1, token);

    Task Fade(float alpha, float scale, CancellationToken token) =>
        Sequence.RunAsync(
            this,
            token,
            Step.Fade(this, alpha, Time),
            Step.Join(Step.Scale(this, scale, Time, alpha > 0 ? Curve.OutBack : Curve.EaseIn))
        );
}
