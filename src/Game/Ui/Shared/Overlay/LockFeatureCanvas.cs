using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>Whether what is locked can be seen.</summary>
public enum LockOverrideType
{
    /// <summary>As the lock says.</summary>
    NONE = 0,
    ALWAYS_SHOW_WHEN_LOCKED = 1,
    ALWAYS_HIDE_WHEN_LOCKED = 2,
}

/// <summary>The lock over a button or panel whose feature is not open yet. A tap tells when it will be.</summary>
public sealed class LockFeatureCanvas : BaseElement<ILockFeatureModel>
{
    /// <summary>The feature, for a lock that stands in a layout.</summary>
    public LockFeatureType type;

    [States("on", "off")]
    public StateSwitchPro? stateSwitch;
    public TkButton? buttonToLock;
    public TkButton? internalLockButton;
    public INode? elementToLock;
    public INode? lockIcon;

    /// <summary>Takes the shape of a tile that is locked.</summary>
    public Box? shade;
    public TooltipPosition tooltipDefaultPosition = TooltipPosition.BelowMiddle;

    /// <summary>Plays when the feature opens while the player looks.</summary>
    public Sequence? unlockAnimation;
    public bool autoSetupOnAwake = true;
    public LockOverrideType lockOverride;

    /// <summary>Where the design explains the lock in words of its own.</summary>
    public string additionalHintId = "";

    /// <summary>The level that opens it, in its hexagon on the lock.</summary>
    public Label? levelText;

    /// <summary>Told whether it is locked, after each change.</summary>
    public OrderedDelegate<bool> changed { get; } = new();

    TooltipModel? tooltipModel;
    bool isLocked;

    public bool IsHidden =>
        Model is { Locked: true } model
        && lockOverride switch
        {
            LockOverrideType.ALWAYS_SHOW_WHEN_LOCKED => false,
            LockOverrideType.ALWAYS_HIDE_WHEN_LOCKED => true,
            _ => model.HideWhenLocked,
        };

    /// <summary>For a lock that is made while the window is open.</summary>
    public void Init(INode elementToLock, IInteractable? buttonToLock, TooltipPosition tooltipPosition)
    {
        this.elementToLock = elementToLock;
        this.buttonToLock = buttonToLock as TkButton;
        tooltipDefaultPosition = tooltipPosition;
        autoSetupOnAwake = false;
        if (shade is not null && elementToLock.Node.Get<TileFace>() is { } face)
            shade.Radius = face.Look.Radius;
    }

    public void ShowTooltip()
    {
        if (tooltipModel is not null)
            ControlAccess?.Overlay?.ShowTooltip(tooltipModel, true);
    }

    public void ChangeState(bool locked) => stateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(locked));

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (autoSetupOnAwake && type != LockFeatureType.CUSTOM)
            Setup(LockFeature.GetLockModel(type));
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(internalLockButton.Live?.OnClick, ShowTooltip);
    }

    protected override void OnModelChanged(ILockFeatureModel? oldModel, ILockFeatureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // It follows the model also while the element that it hides takes it out of play.
        oldModel?.Unregister(OnLockChanged);
        newModel.Register(OnLockChanged);
        // Another feature that is open has not just opened.
        isLocked = false;
        OnLockChanged();
    }

    protected override void WhenDestroyed()
    {
        Model?.Unregister(OnLockChanged);
        base.WhenDestroyed();
    }

    void OnLockChanged()
    {
        type = Model.Type;
        tooltipModel = TooltipModel.CreateWithText(
            lockIcon ?? this,
            Phrasel.GetPhrasel(Model.HintFor(additionalHintId), Model.UnlockValue),
            false,
            tooltipDefaultPosition
        );
        if (buttonToLock.Live is { } button)
            button.Interactable = !Model.Locked;
        if (isLocked && !Model.Locked && this.Running && unlockAnimation.Live is { } animation)
            animation.Play(() =>
            {
                ChangeState(Model.Locked);
                // A lock that closes again looks as it did.
                animation.Time = 0;
            });
        else
            ChangeState(Model.Locked);
        isLocked = Model.Locked;
        if (internalLockButton.Live is { } own)
            own.Node.Active = Model.Locked;
        if (elementToLock is { IsGone: false } element)
            element.Node.Active = !IsHidden;
        if (levelText.Live is { } level)
        {
            level.Node.Parent!.Active = Model is { Locked: true, UnlockValue: > 0 };
            level.Text = $"{Model.UnlockValue}";
        }
        changed.Invoke(Model.Locked);
    }
}
