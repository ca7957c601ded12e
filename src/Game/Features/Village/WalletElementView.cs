using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>What one amount of a wallet shows at the moment.</summary>
public sealed class WalletElementViewModel : UpdatableModel
{
    public const string SINGLE_ELEMENT = "SINGLE_ELEMENT";
    public const string DROP_DOWN_LABEL = "DROP_DOWN_LABEL";
    public const string DROP_DOWN_ITEM = "DROP_DOWN_ITEM";
    public const string SELECTABLE_ELEMENT = "SELECTABLE_ELEMENT";

    public UpdatableModel<string?> ElementTypeState { get; } = new(null);
    public UpdatableModel<string?> ResourceId { get; } = new(null);
    public UpdatableModel<string?> ResourceNameText { get; } = new(null);
    public UpdatableModel<ILoadEntry?> Icon { get; } = new(null);
    public UpdatableModel<string?> AmountText { get; } = new(null);
    public UpdatableModel<int> Amount { get; set; } = new(0);
    public UpdatableModel<string> SelectedState { get; } = new(TarnhookStateSwitch.Off);
    public UpdatableModel<string> HighlightedState { get; } = new(TarnhookStateSwitch.Off);
    public UpdatableModel<string> LockedState { get; } = new(TarnhookStateSwitch.Off);
}

/// <summary>How much the player has of one resource, with a way to get more.</summary>
public class WalletElementView : BaseUpdatableView<WalletElementViewModel>
{
    public required Label amount;

    /// <summary>The resource's name.</summary>
    public Label? name;
    public required LoadableImage icon;
    public TkButton? elementButton;
    public required TkButton actionButton;

    [States("on", "off")]
    public TarnhookStateSwitch? selectedState;

    /// <summary>"on" while there is nothing of it.</summary>
    [States("on", "off")]
    public TarnhookStateSwitch? elementUnavailableStateSwitch;
    public ResourceAnimationTarget? animationTarget;
    public WalletElementAnimation? animation;

    bool initialized;
    bool amountLocked;

    public OrderedDelegate ElementClicked { get; } = new();
    public OrderedDelegate ActionClicked { get; } = new();
    public ResourceAnimationTarget? AnimationTarget => animationTarget;
    public string ResourceId => Model?.ResourceId.Value ?? "";

    /// <summary>The next amount is shown at once: the element stands for another resource now.</summary>
    public void Reset() => initialized = amountLocked = false;

    /// <summary>What came while the window was away does not play.</summary>
    public void SetupAnimation()
    {
        if (!initialized)
            return;
        animation.Live?.Setup(Model.Amount.Value);
        // It may have begun already, and put back the old amount.
        if (!amountLocked)
            amount.Text = Model.AmountText.Value ?? "";
    }

    /// <summary>The amount stands still while rewards fly to it.</summary>
    public void LockAmount() => amountLocked = true;

    public void UnlockAmount()
    {
        amountLocked = false;
        SetupWithDeficiency(0);
    }

    /// <summary>Shows this amount, whatever there is, until the element is set up anew.</summary>
    public void Hold(int shown)
    {
        LockAmount();
        amount.Text = TextFormatUtils.GetWalletFormat(shown);
        animation.Live?.Setup(shown);
    }

    /// <summary>Counts up from what is shown.</summary>
    public void CountTo(int shown) => animation.Live?.Play(shown);

    /// <summary>Shows so much less than there is.</summary>
    public void SetupWithDeficiency(int deficiency)
    {
        if (!amountLocked)
            amount.Text = TextFormatUtils.GetWalletFormat(Model.Amount.Value - deficiency);
    }

    public void ShowTooltip(TooltipModel model) => ControlAccess?.Overlay?.ShowTooltip(model, true);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(elementButton.Live?.OnClick, ElementClicked.Invoke);
        Listen(actionButton.OnClick, ActionClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ElementTypeState, Align);
        ModelObserver.Observe(
            Model.AmountText,
            text =>
            {
                if (!amountLocked)
                    amount.Text = text ?? "";
            }
        );
        ModelObserver.Observe(Model.Icon, icon.Setup);
        ModelObserver.Observe(Model.ResourceId, id => animationTarget.Live?.Ids.Add(id ?? ""));
        if (name.Live is { } label)
            ModelObserver.Observe(Model.ResourceNameText, text => label.Text = text ?? "");
        if (selectedState.Live is { } selected)
            ModelObserver.Observe(Model.SelectedState, selected.ChangeState);
        ModelObserver.Observe(Model.Amount, OnAmountChanged);
    }

    void OnAmountChanged(int value)
    {
        elementUnavailableStateSwitch.Live?.Show(value < 1);
        if (amountLocked)
            return;
        if (initialized)
            animation.Live?.Play(value);
        else
            animation.Live?.Setup(value);
        initialized = true;
    }

    void Align(string? type)
    {
        float at = type switch
        {
            WalletElementViewModel.SELECTABLE_ELEMENT => .5f,
            _ => 1,
        };
        amount.Style = amount.Style with { Align = new Vector2(at, amount.Style.Align.Y) };
    }
}

/// <summary>Where the icons of a resource fly to.</summary>
public sealed class ResourceAnimationTarget : Component
{
    public bool IsActive { get; set; } = true;
    public HashSet<string> Ids { get; } = [];

    public Vector2 GetPosition() => new(Node.WorldPosition.X, Node.WorldPosition.Y);
}

/// <summary>Counts the amount up when there is more of it.</summary>
public sealed class WalletElementAnimation : Component
{
    const float Seconds = 0.7f;
    public required Label amountText;

    /// <summary>Rises and fades with what was won.</summary>
    public required Label increaseText;

    Sequence? running;
    int previousAmount;

    public void Setup(int amount)
    {
        running.Live?.Kill();
        increaseText.Node.Active = false;
        previousAmount = amount;
    }

    public void Play(int amount)
    {
        var from = previousAmount;
        Setup(amount);
        if (amount <= from || !this.Running)
            return;
        increaseText.Text = "+" + TextFormatUtils.GetWalletFormat(amount - from);
        increaseText.Node.Active = true;
        running = Sequence.Run(
            this,
            Step.Value(0, 1, Seconds, at => Show(from, amount, at), Curve.OutExpo),
            Step.Wait(0.4f),
            Step.Call(() => increaseText.Node.Active = false)
        );
    }

    protected override void WhenDisabled()
    {
        if (running.Live is not { IsPlaying: true })
            return;
        Setup(previousAmount);
        amountText.Text = TextFormatUtils.GetWalletFormat(previousAmount);
    }

    void Show(int from, int to, float at) =>
        amountText.Text = TextFormatUtils.GetWalletFormat(from + Math.Round((to - from) * (double)at));
}
