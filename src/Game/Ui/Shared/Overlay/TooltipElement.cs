using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How panels open and close. For others than usual: <c>TooltipOptions.Default with { ShowTime = .3f }</c>.</summary>
public sealed record TooltipOptions
{
    public static TooltipOptions Default { get; } = new();

    public float ShowTime { get; init; } = .16f;
    public float HideTime { get; init; } = .1f;

    /// <summary>Seconds after it has closed in which it does not open: the press that closed it may be on its button.</summary>
    public float RestTime { get; init; } = .1f;

    /// <summary>Its size while it is shown, and that from which it grows.</summary>
    public float VisibleSize { get; init; } = 1;
    public float InvisibleSize { get; init; }
    public Curve ShowCurve { get; init; } = Curve.OutBack;
    public Curve HideCurve { get; init; } = Curve.EaseIn;

    /// <summary>It closes another one that is open.</summary>
    public bool IsExclusiveVisible { get; init; } = true;
}

/// <summary>Says how all panels below this node open that have no options of their own.</summary>
public sealed class DefaultTooltipOptions(TooltipOptions options) : Component
{
    public TooltipOptions Options => options;
}

/// <summary>
/// A panel of a window that opens beside what it belongs to, such as the menu of a clan's member, and closes when the
/// player presses elsewhere. For a few words a <see cref="TooltipModel"/> is enough.
/// </summary>
public class TooltipElement : Component
{
    public enum State
    {
        Hidden = 0,
        Hidding = 1,
        Showing = 2,
        Shown = 3,
    }

    static TooltipElement? lastTooltip;

    readonly Dictionary<string, object> model = [];
    float lastHideTime = float.NegativeInfinity;
    bool modelChangedNoticed = true;
    bool showAfterHide;
    Sequence? moving;

    /// <summary>What grows out of its corner; the panel itself.</summary>
    public required Node Body { get; init; }

    /// <summary>Behind the panel, as large as the screen.</summary>
    public FullscreenBlendeElement? Blende { get; init; }

    /// <summary>Without it, those of a <see cref="DefaultTooltipOptions"/> above, or the usual ones.</summary>
    public TooltipOptions? Options { get; init; }
    public State CurrentState { get; private set; }

    TooltipOptions Way => Options ?? this.Above<DefaultTooltipOptions>()?.Options ?? TooltipOptions.Default;

    public OrderedDelegate<TooltipElement> OnSetup { get; } = new();
    public OrderedDelegate<TooltipElement> BeforeShow { get; } = new();
    public OrderedDelegate<TooltipElement> AfterShow { get; } = new();
    public OrderedDelegate<TooltipElement> BeforeHide { get; } = new();
    public OrderedDelegate<TooltipElement> AfterHide { get; } = new();

    public void Setup(object model) => SetupNamedModels(("model", model));

    public void SetupModels(params object[] models) =>
        SetupNamedModels([.. models.Select((one, i) => ($"model{i}", one))]);

    public void SetupNamedModels(params (string Name, object Model)[] models)
    {
        model.Clear();
        foreach (var (name, one) in models)
            model.Add(name, one);
        modelChangedNoticed = false;
        if (CurrentState is State.Showing or State.Shown)
            NotifyModelChanged();
    }

    public T GetModel<T>(string name) => (T)model[name];

    public T GetModel<T>() => model.Values.OfType<T>().First();

    public T GetModelWithDefaultValue<T>(T or) => HasModel<T>() ? GetModel<T>() : or;

    public T GetModelWithDefaultValue<T>(string name, T or) => model.TryGetValue(name, out var one) ? (T)one : or;

    public bool HasModel<T>() => model.Values.OfType<T>().Any();

    /// <summary>Opens it; an open one closes, so that this is all that a button needs. True when it is about to be seen.</summary>
    public bool Show()
    {
        showAfterHide = false;
        if (Way.IsExclusiveVisible && lastTooltip.Live is { } other && other != this)
            other.Hide();
        lastTooltip = this;
        if (CurrentState == State.Shown || Clock.Now < lastHideTime + Way.RestTime)
        {
            Hide();
            return false;
        }
        if (CurrentState == State.Showing)
            return false;
        if (CurrentState == State.Hidding)
            showAfterHide = true;
        else
        {
            CurrentState = State.Showing;
            MakeVisible(true);
            OnShowStarted();
            BeforeShow.Invoke(this);
            Grow(Way.InvisibleSize, Way.VisibleSize, Way.ShowTime, Way.ShowCurve, OnShown);
        }
        NotifyModelChanged();
        return true;
    }

    public void Hide()
    {
        if (CurrentState is not (State.Showing or State.Shown))
            return;
        lastHideTime = Clock.Now;
        CurrentState = State.Hidding;
        OnHideStarted();
        BeforeHide.Invoke(this);
        Grow(Body.Scale.X, Way.InvisibleSize, Way.HideTime, Way.HideCurve, OnHidden);
    }

    public void InstantHide()
    {
        moving.Live?.Kill();
        CurrentState = State.Hidden;
        MakeVisible(false);
        OnHideFinished();
        AfterHide.Invoke(this);
    }

    /// <summary>Show what it is about.</summary>
    protected virtual void OnModelChanged() { }

    protected virtual void OnShowStarted() { }

    protected virtual void OnShowFinished() { }

    protected virtual void OnHideStarted() { }

    protected virtual void OnHideFinished() { }

    protected override void WhenBuilt()
    {
        Blende?.clicked.Add(Hide);
        MakeVisible(false);
    }

    protected override void WhenDisabled()
    {
        showAfterHide = false;
        if (CurrentState != State.Hidden)
            InstantHide();
    }

    void OnShown()
    {
        CurrentState = State.Shown;
        OnShowFinished();
        AfterShow.Invoke(this);
    }

    void OnHidden()
    {
        InstantHide();
        if (!showAfterHide)
            return;
        lastHideTime = float.NegativeInfinity;
        Show();
    }

    void NotifyModelChanged()
    {
        if (modelChangedNoticed)
            return;
        modelChangedNoticed = true;
        OnModelChanged();
        OnSetup.Invoke(this);
    }

    void MakeVisible(bool isVisible)
    {
        Body.Active = isVisible;
        if (Blende.Live is not { } behind)
            return;
        if (isVisible)
            behind.Show();
        else
            behind.Hide();
    }

    void Grow(float from, float to, float seconds, Curve ease, Action done)
    {
        moving.Live?.Kill();
        moving = Sequence.Run(this, Step.Scale(Body, from, 0), Step.Scale(Body, to, seconds, ease), Step.Call(done));
    }
}

/// <summary>On a button: a press opens a panel, another one closes it.</summary>
public sealed class TooltipOpener(TooltipElement tooltip) : Component
{
    public void ShowTooltip() => tooltip.Show();

    protected override void WhenCreated() => this.Get<TkButton>()?.Once().OnClick.AddListener(ShowTooltip);
}

/// <summary>Panels that open on demand, in layouts.</summary>
public static class TooltipElements
{
    /// <summary>Above what stands in the window, below its tooltips.</summary>
    const int Order = 45;

    extension(INode ui)
    {
        /// <summary>A panel that a button opens and closes; build into its <c>Body</c>.</summary>
        /// <param name="corner">Where it grows from: (0, 1) is its upper left corner.</param>
        public TooltipElement Popover(At at, TkButton opener, System.Numerics.Vector2 corner)
        {
            var above = ui.Child(at, "Popover");
            above.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            var behind = above.Blende();
            var body = above.Panel(Fill.Turn(corner.X, corner.Y), Skin.Panel).Node;
            var popover = above.Add(new TooltipElement { Body = body, Blende = behind });
            opener.Node.Add(new TooltipOpener(popover));
            return popover;
        }
    }
}
