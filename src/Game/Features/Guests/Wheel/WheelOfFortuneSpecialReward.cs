using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>How far the next sure reward is.</summary>
public sealed class WheelOfFortuneSpecialRewardViewModel : UpdatableModel
{
    public int Spins { get; private set; }
    public bool ShouldCounterBeActive { get; private set; }
    public List<WheelOfFortuneGuaranteedRewardContentModel> GuaranteedRewards { get; private set; } = [];
    public bool IsCurrentGuaranteedRewardLooped { get; private set; }
    public int CurrentGuaranteedRewardSpins { get; private set; }
    public int GuaranteedRewardSpinsSum { get; private set; }
    SingleWheelOfFortuneModel? currentModel;

    public void UpdateFromModel(SingleWheelOfFortuneModel currentModelValue)
    {
        currentModel = currentModelValue;
        Spins = currentModel.Spins;
        ShouldCounterBeActive = currentModel.ShouldCounterBeActive;
        GuaranteedRewards = currentModel.GuaranteedRewards;
        IsCurrentGuaranteedRewardLooped = currentModel.IsCurrentGuaranteedRewardLooped;
        CurrentGuaranteedRewardSpins = currentModel.CurrentGuaranteedRewardMaxSpins;
        GuaranteedRewardSpinsSum = currentModel.GuaranteedRewardSpinsSum;
    }

    public int GuaranteedRewardCurrentIndex(int atSpins) => currentModel!.GetGuaranteedRewardCurrentIndex(atSpins);

    public int GetGuaranteedRewardPreviousRewardsSpinsSum() =>
        currentModel!.GetGuaranteedRewardPreviousRewardsSpinsSum();
}

/// <summary>The next sure reward, always in sight, and the way to all of them.</summary>
public sealed class WheelOfFortuneSpecialRewardView : BaseView<WheelOfFortuneSpecialRewardViewModel>
{
    const float StepTime = .2f;

    public required Label specialRewardProgressText;
    public required Label specialRewardTitleText;
    public required Label specialRewardSpinAmountText;
    public required SimpleRewardElement specialRewardElement;
    public required Bar specialRewardProgressSlider;
    public required TkButton showRewardsThresholdsButton;

    [States("IN_PROGRESS", "DISABLED")]
    public required TarnhookStateSwitch claimStateSwitch;

    int sliderMaxValue;
    int value;
    int skippedRewardsCount;
    bool wasSkipped;
    int moves;

    public OrderedDelegate<RewardData> specialRewardClick { get; } = new();
    public OrderedDelegate specialRewardProgressClick { get; } = new();
    public SimpleRewardElement RewardElement => specialRewardElement;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        specialRewardElement.RewardClicked.Add(specialRewardClick.Invoke);
        Listen(showRewardsThresholdsButton.OnClick, specialRewardProgressClick.Invoke);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        specialRewardElement.RewardClicked.Remove(specialRewardClick.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, SetupComponents);
    }

    void SetupComponents()
    {
        claimStateSwitch.ChangeState(Model.ShouldCounterBeActive ? "IN_PROGRESS" : "DISABLED");
        if (!Model.ShouldCounterBeActive)
            return;
        sliderMaxValue = Model.CurrentGuaranteedRewardSpins;
        int done = Model.Spins - Model.GetGuaranteedRewardPreviousRewardsSpinsSum();
        MainThread.Forget(SetSliderValue(done, isSetup: true));
        SetupRewardElement(Model.Spins);
    }

    /// <param name="spins">Of the chain, so far.</param>
    public void SetupRewardElement(int spins)
    {
        if (
            Model.GuaranteedRewards.Count > 0
            && Model.GuaranteedRewards[Model.GuaranteedRewardCurrentIndex(spins)].Reward?.FirstPackElement is { } next
        )
        {
            specialRewardElement.Setup(ModelHandlers.PackModelHandlerInstance.Convert(next));
            specialRewardTitleText.Text = GetRewardTranslation();
        }
    }

    string GetRewardTranslation() =>
        specialRewardElement.Model is not { } model ? ""
        : model.PackElement?.Type == Content.PackElementType.LICENCE_VOUCHER ? model.TranslationId ?? ""
        : Phrasel.GetPhrasel(model.TranslationId ?? "");

    /// <summary>One more spin has begun.</summary>
    /// <param name="tempIncreasedAmount">How many since the model was told.</param>
    /// <param name="multiSpinsCount">How many there will be.</param>
    public void TryAnimateIncreaseSpins(int tempIncreasedAmount, int multiSpinsCount, bool wasSpinSkipped)
    {
        wasSkipped = wasSpinSkipped;
        if (!Model.ShouldCounterBeActive)
            return;
        int now = Model.Spins + tempIncreasedAmount;
        if (!Model.GuaranteedRewards.Exists(stage => stage.Loop) && Model.GuaranteedRewardSpinsSum < now)
            return;
        skippedRewardsCount =
            Model.GuaranteedRewardCurrentIndex(multiSpinsCount + Model.Spins)
            - Model.GuaranteedRewardCurrentIndex(Model.Spins);
        int next = value + 1;
        if (next > sliderMaxValue)
        {
            sliderMaxValue = Model.GuaranteedRewards[Model.GuaranteedRewardCurrentIndex(now - 1)].MaxSpins;
            (next, specialRewardProgressSlider.Value) = (1, 0);
        }
        MainThread.Forget(SetSliderValue(next, isSetup: false));
    }

    async Task SetSliderValue(int spins, bool isSetup)
    {
        int move = ++moves;
        // Whoever spins on while the bar still moves counts from here.
        value = spins;
        if (isSetup && wasSkipped && skippedRewardsCount > 0)
        {
            // Those that nobody has seen fill up.
            for (int i = 0; i < skippedRewardsCount && move == moves; i++)
            {
                await Slide(i > 0 ? 0 : specialRewardProgressSlider.Value, 1);
                specialRewardProgressSlider.Value = 0;
            }
            (skippedRewardsCount, wasSkipped) = (0, false);
        }
        if (move != moves || IsDestroyed)
            return;
        specialRewardProgressText.Text = $"{spins} / {sliderMaxValue}";
        specialRewardSpinAmountText.Text = Phrasel
            .GetPhrasel("spinXTimeToUnlock")
            .Replace("{spinAmount}", $"{sliderMaxValue - spins}");
        await Slide(specialRewardProgressSlider.Value, sliderMaxValue > 0 ? (float)spins / sliderMaxValue : 0);
    }

    Task Slide(float from, float to) =>
        Sequence.RunAsync(
            this,
            default,
            Step.Value(from, to, StepTime, at => specialRewardProgressSlider.Value = at, Curve.EaseInOut)
        );

    public static readonly Template<WheelOfFortuneSpecialRewardView> Panel = new(
        "guests/wheel-sure",
        ui =>
        {
            ui.Place(Centre(410, 290));
            var panel = ui.SurePanel("wheel.sure");
            return new()
            {
                specialRewardElement = panel.reward,
                specialRewardTitleText = panel.title,
                specialRewardSpinAmountText = panel.left,
                specialRewardProgressSlider = panel.bar,
                specialRewardProgressText = panel.progress,
                showRewardsThresholdsButton = panel.all,
                claimStateSwitch = ui.Switch("IN_PROGRESS", "DISABLED").Show(panel.Node, "IN_PROGRESS"),
            };
        }
    );
}

/// <inheritdoc cref="WheelOfFortuneSpecialRewardView"/>
public sealed class WheelOfFortuneSpecialRewardController
    : BaseController<
        WheelOfFortuneSpecialRewardView,
        WheelOfFortuneSpecialRewardViewModel,
        WheelOfFortuneSpecialRewardViewModel,
        WheelOfFortuneContext
    >
{
    int tempIncreasedAmount;

    public OrderedDelegate OnRewardsProgressClicked { get; } = new();

    protected override WheelOfFortuneSpecialRewardViewModel CreateViewModel() => Model;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.specialRewardClick, OnRewardClick);
        Dispatcher.RegisterEvent(View.specialRewardProgressClick, OnRewardsProgressClicked.Invoke);
    }

    public void UpdateSpecialRewardViewModelFromCurrentModel(SingleWheelOfFortuneModel wheel)
    {
        tempIncreasedAmount = 0;
        Model.UpdateFromModel(wheel);
        Model.NotifyChanged();
    }

    public void AnimateIncreaseSpins(int multiSpinsCount, bool wasSkipped) =>
        View.TryAnimateIncreaseSpins(++tempIncreasedAmount, multiSpinsCount, wasSkipped);

    public void RefreshRewardAfterSingleSpin(int spinNumber) => View.SetupRewardElement(spinNumber);

    public BaseRewardElement GetRewardElement() => View.RewardElement;

    void OnRewardClick(RewardData data) => Context.Game.RewardManager.OnRewardClick(data, View.ControlAccess);
}
