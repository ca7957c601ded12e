namespace Tarnhook.Ui.Shared;

/// <summary>What a button is at the moment.</summary>
public enum ItemState
{
    Normal = 0,
    Pressed = 1,
    Disabled = 2,
}

/// <summary>
/// Anything that can be pressed. It keeps track of the pointer, shows itself through the looks of a switch, and may
/// tell a long press from a click. Only the primary pointer button counts.
/// </summary>
public class TkButton
    : Component,
        IInteractable,
        IPointerDown,
        IPointerUp,
        IPointerEnter,
        IPointerExit,
        IPointerClick,
        ISubmit
{
    /// <summary>Seconds in which a second press still means what stood here before.</summary>
    const float Calm = .4f;

    bool interactable = true;
    bool groupsAllowInteraction = true;
    bool isLongpress;
    Routine? longPress;
    bool built;
    float calmUntil;
    float isThereSince;
    bool isOnce;

    /// <summary>It has reacted as the hand went down, and stands for the same since.</summary>
    bool isMeant;

    /// <summary>When a press has found it grey: the next one is no second half of a double one.</summary>
    float missedAt = -1;
    bool wasGrey;

    public OrderedDelegate OnLongpressOn { get; } = new();
    public OrderedDelegate OnLongpressOff { get; } = new();

    /// <summary>The pointer has gone down, also on a button that does not react.</summary>
    public OrderedDelegate Pressed { get; } = new();

    /// <summary>The pointer has gone up, also on a button that does not react.</summary>
    public OrderedDelegate Released { get; } = new();
    public ButtonClickedEvent OnClick { get; set; } = new();

    /// <summary>A click on a button that does not react: the place to say why.</summary>
    public OrderedDelegate ClickedDisabled { get; } = new();

    /// <summary>The small sound of a press, by its file; none for a silent button.</summary>
    public string? ClickSound { get; set; } = "click";

    /// <summary>Where the looks are shown.</summary>
    public TarnhookStateSwitch? stateSwitch;
    public string normalState = "normal";
    public string disabledState = "disabled";
    public string pressedState = "pressed";
    public string longpressState = "longpressed";

    /// <summary>A drag that moves less than this at its release leaves the button pressed; 0 turns that off.</summary>
    public float pressedDragTolerance;
    public bool enableLongPress;
    public float timeToLongPress = 5;

    public bool isPointerInside { get; set; }
    public bool isPointerDown { get; set; }

    /// <summary>Keys would press it.</summary>
    public bool hasSelection => built && Keyboard.Focus == Node;

    public virtual bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            if (!value && built && Keyboard.Focus == Node)
                Keyboard.Focus = null;
            DoStateTransition(CurrentItemState, false);
        }
    }

    public virtual ItemState CurrentItemState =>
        !IsInteractable() ? ItemState.Disabled
        : isPointerDown ? ItemState.Pressed
        : ItemState.Normal;

    protected bool IsLongpress => enableLongPress && isLongpress;

    /// <summary>
    /// For layouts: what it does is not taken back, and something else may stand in its place a moment later; or another press
    /// takes it back. Of a double press only the first counts, as where there is a price.
    /// </summary>
    public TkButton Once()
    {
        isOnce = true;
        return this;
    }

    bool CountsOnce => isOnce || HasPrice;

    /// <summary>It says what a press costs.</summary>
    public bool HasPrice => this.Below<PriceMark>() is not null;

    public virtual bool IsInteractable() => groupsAllowInteraction && interactable;

    /// <summary>What a click has begun is not done yet: until then further clicks do nothing. The look stays as it is.</summary>
    public bool IsBusy { get; set; }

    /// <summary>Space and Enter press it while nothing else has the focus, and Escape where nothing else closes the window.</summary>
    public bool IsMain { get; set; }

    /// <summary>For layouts: <see cref="IsMain"/>.</summary>
    public TkButton AsMain()
    {
        IsMain = true;
        return this;
    }

    /// <summary>The work is done once for each click, and never twice at a time.</summary>
    public void OnClickDo(Func<Task> work) =>
        OnClick.AddListener(() =>
        {
            IsBusy = true;
            MainThread.Forget(Finish(work));
        });

    async Task Finish(Func<Task> work)
    {
        try
        {
            await work();
        }
        finally
        {
            IsBusy = false;
        }
    }

    /// <summary>
    /// From now on it stands for something else, or in the place of another button: whoever presses twice has not seen that,
    /// nor what it costs.
    /// </summary>
    public void BeginAnew(float calm = Calm) =>
        (isThereSince, calmUntil, isMeant) = (Clock.Now, Clock.Now + calm, false);

    /// <summary>A press would do something now.</summary>
    public bool Reacts => this.Running && IsInteractable() && !IsBusy && Clock.Now >= calmUntil;

    /// <summary>Clicks the button by code.</summary>
    public void Press()
    {
        if (!Reacts)
            return;
        if (CountsOnce)
            calmUntil = Clock.Now + Calm;
        OnPress();
    }

    public virtual void OnPress()
    {
        if (ClickSound is { } sound)
            Sound.PlaySmall(sound);
        OnClick.Invoke();
    }

    public void OnSetProperty() => DoStateTransition(CurrentItemState, false);

    public virtual void DoStateTransition(ItemState state, bool instant)
    {
        if (built && Node.ActiveInTree)
            Show(NameOf(state), instant);
    }

    protected virtual string NameOf(ItemState state) =>
        state switch
        {
            ItemState.Disabled => disabledState,
            ItemState.Pressed => pressedState,
            _ => IsLongpress ? longpressState : normalState,
        };

    /// <summary>Forgets the pointer; a latched long press stays.</summary>
    public virtual void InstantClearState()
    {
        isPointerInside = isPointerDown = false;
        Show(IsLongpress ? longpressState : normalState, true);
    }

    public void EvaluateAndTransitionToSelectionState()
    {
        // One that does not react keeps its disabled look while its flags change.
        if (this.Running && IsInteractable())
            DoStateTransition(CurrentItemState, false);
    }

    public void EnableLongpress()
    {
        if (isLongpress)
            return;
        isLongpress = true;
        Show(longpressState, false);
        OnLongpressOn.Invoke();
    }

    public void DisableLongpress()
    {
        if (!isLongpress)
            return;
        isLongpress = false;
        DoStateTransition(CurrentItemState, false);
        OnLongpressOff.Invoke();
    }

    public virtual void PointerDown(PointerEvent e)
    {
        if (e.Button != 0)
            return;
        // What does not react as the hand goes down is not meant as it goes up, however long that takes. Nor does a press
        // buy anything that has brought the game back to the front.
        isMeant = Reacts && !(Desktop.IsJustBack && HasPrice);
        wasGrey = !IsInteractable();
        Pressed.Invoke();
        if (enableLongPress)
            DisableLongpress();
        isPointerDown = true;
        EvaluateAndTransitionToSelectionState();
        if (enableLongPress && IsInteractable())
        {
            longPress?.Stop();
            longPress = this.Run(async stopped =>
            {
                await Frames.Seconds(timeToLongPress, ct: stopped);
                EnableLongpress();
            });
        }
    }

    public virtual void PointerUp(PointerEvent e)
    {
        if (e.Button != 0)
            return;
        Released.Invoke();
        // Who scrolls the list around it has not clicked.
        if (isPointerDown && e.EligibleForClick && !IsInteractable())
            ClickedDisabled.Invoke();
        longPress?.Stop();
        longPress = null;
        if (pressedDragTolerance > 0 && e.Dragging && e.Delta.Length() < pressedDragTolerance)
            return;
        isPointerDown = false;
        EvaluateAndTransitionToSelectionState();
    }

    public virtual void PointerEnter(PointerEvent e)
    {
        isPointerInside = true;
        EvaluateAndTransitionToSelectionState();
    }

    public virtual void PointerExit(PointerEvent e)
    {
        isPointerInside = isPointerDown = false;
        EvaluateAndTransitionToSelectionState();
    }

    public virtual void PointerClick(PointerEvent e)
    {
        if (e.Button != 0)
            return;
        if (wasGrey || !IsInteractable())
            missedAt = Clock.Now;
        if (!IsInteractable() && ClickSound is not null)
            Sound.PlaySmall("denied");
        if (isMeant && !IsUnseen(e))
            Press();
        DoStateTransition(CurrentItemState, false);
    }

    /// <summary>The second half of a double click, on what may have come up under the pointer since the first.</summary>
    bool IsUnseen(PointerEvent e) =>
        e.Doubles is { } first && (CountsOnce && first != missedAt || BaseWindow.HasChangedSince(first))
        || HasPrice && IsUnread(e);

    /// <summary>
    /// A price that has come up where the hand has pressed just before, or as a window has gone by itself that the press was
    /// meant for.
    /// </summary>
    bool IsUnread(PointerEvent e)
    {
        const float Seeing = .4f;
        float? since =
            e.Unread ?? (Game.Instance is { GameStateMachine.HasJustLeft: true } ? Clock.Now - Seeing : null);
        return since is { } time && (isThereSince >= time || BaseWindow.HasChangedSince(time));
    }

    public virtual void Submit(PointerEvent e)
    {
        Press();
        if (!this.Running || !IsInteractable())
            return;
        DoStateTransition(ItemState.Pressed, false);
        DoStateTransition(CurrentItemState, false);
    }

    protected override void WhenBuilt() => built = true;

    protected override void WhenEnabled()
    {
        isPointerDown = IsBusy = false;
        isThereSince = Clock.Now;
        WhenGroupChanged();
        DoStateTransition(CurrentItemState, true);
    }

    protected override void WhenDisabled() => InstantClearState();

    protected override void WhenReparented() => WhenGroupChanged();

    protected override void WhenGroupChanged()
    {
        if (!built)
            return;
        bool allow = GroupsAllow();
        if (allow == groupsAllowInteraction)
            return;
        groupsAllowInteraction = allow;
        DoStateTransition(CurrentItemState, false);
    }

    bool GroupsAllow()
    {
        bool allow = true;
        for (Node? node = Node; node is not null; node = node.Parent)
        {
            if (node.Get<CanvasGroup>() is not { } group)
                continue;
            allow &= group.Interactable;
            if (!group.Interactable || group.IgnoreParents)
                break;
        }
        return allow;
    }

    void Show(string look, bool instant)
    {
        if (stateSwitch.Live is not { } looks)
            return;
        if (instant)
            looks.ChangeStateImmediately(look);
        else
            looks.ChangeState(look);
    }
}
