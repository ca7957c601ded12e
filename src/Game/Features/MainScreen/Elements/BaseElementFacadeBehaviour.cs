using System.Reflection;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The place of one element on the main screen: makes its view and controller, and shows or hides them.</summary>
public abstract class BaseElementFacadeBehaviour : Component
{
    ILockFeatureModel? featureLock;
    bool isCreated;
    bool hasSomething = true;
    bool isEnabled = true;
    bool hasRoom = true;

    /// <summary>It has something to show now, whether there is room for it or not.</summary>
    public bool IsWanted =>
        isCreated && hasSomething && isEnabled && featureLock is not { Locked: true, HideWhenLocked: true };

    /// <summary><see cref="IsWanted"/> has changed.</summary>
    public event Action? Changed;

    /// <summary>Another element may have its place.</summary>
    public bool HasRoom
    {
        set
        {
            hasRoom = value;
            Node.Active = IsWanted && hasRoom;
        }
    }

    /// <summary>It wears its padlock; what is open goes before it.</summary>
    public bool IsLocked => featureLock is { Locked: true };

    public ElementType ElementType => About.Type;

    /// <summary>Whether the design data wants the element; asked each time the screen is built.</summary>
    public virtual bool ShouldBeInited => true;

    /// <summary>It may lie over others.</summary>
    public virtual bool IgnoreForOverlapCheck => false;
    public bool IsVisibleAndActive => IsWanted && Node.Active && ShouldBeInited;

    /// <summary>The element's box; none while it has made nothing.</summary>
    public Node? ElementRectTransform => isCreated ? Node : null;

    public void SetupAsChild(IController parent, MainScreenModel model, MainScreenContext context)
    {
        isCreated = ShouldBeInited;
        if (isCreated)
            SetupInternal(parent, model, context);
        if (isCreated && featureLock is null && About.Lock != LockFeatureType.NONE)
            Lock(About.Lock, context);
        Decide();
    }

    /// <summary>Switches the element on or off from outside, whatever it shows by itself.</summary>
    public void SetEnabled(bool enabled)
    {
        if (isCreated)
            Decide(ref isEnabled, enabled);
        else
            Log.Warning(
                "[BaseElementFacadeBehaviour] SetEnabled: Trying to enable or disable element which is not created with current settings."
            );
    }

    protected abstract void SetupInternal(IController parent, MainScreenModel model, MainScreenContext context);

    protected void Follow(IBaseDynamicWindowElementController controller) =>
        controller.RegisterForActiveSizeAndEnabledStatusChange(
            active => Decide(ref hasSomething, active),
            enabled => Decide(ref isEnabled, enabled),
            size => Node.SetSize(size.X, size.Y)
        );

    protected override void WhenDestroyed() => featureLock?.Unregister(Decide);

    MainScreenElementAttribute About => GetType().GetCustomAttribute<MainScreenElementAttribute>()!;

    void Lock(LockFeatureType feature, MainScreenContext context)
    {
        featureLock = LockFeature.GetLockModel(feature);
        featureLock.Register(Decide);
        if (Node.Below<TkButton>(inactive: true) is { } button)
            context.MainView?.ControlAccess?.Overlay?.InitFeatureLock(
                feature,
                button,
                button,
                TooltipPosition.BelowMiddle
            );
        Node.Below<RoundButtonView>(inactive: true)?.FollowLock(featureLock);
    }

    void Decide(ref bool reason, bool value)
    {
        reason = value;
        Decide();
    }

    void Decide()
    {
        Node.Active = IsWanted && hasRoom;
        Changed?.Invoke();
    }
}

/// <summary>
/// The usual facade: a feature names its view, view model, controller and context here, and gives the template of the
/// view. With <see cref="MainScreenElementAttribute"/> on it, that is all it takes to be on the main screen.
/// </summary>
public abstract class DefaultElementFacadeBehaviour<TView, TViewModel, TController, TContext>
    : BaseElementFacadeBehaviour
    where TView : Component, IView<TViewModel>
    where TController : class, IController<TView, MainScreenModel, TViewModel, TContext>, new()
    where TContext : class, IContext
{
    TView? view;

    protected abstract Template<TView> Template { get; }

    /// <summary>Elements with services of their own have a context beside that of the screen.</summary>
    protected virtual TContext? GetContext(MainScreenContext context) => context as TContext;

    protected override void SetupInternal(IController parent, MainScreenModel model, MainScreenContext context)
    {
        var controller = new TController();
        if (controller is IBaseDynamicWindowElementController dynamic)
            Follow(dynamic);
        view ??= Template.Make(Node, made => made.InitView(context.MainView?.ControlAccess));
        // In a line each takes the room that it needs.
        if (Node.Parent?.Get<LayoutGroup>() is not null)
            Node.SetSize(view.Node.Size.X, view.Node.Size.Y);
        ((MainScreenController)parent).SetupChild(controller, view, model, GetContext(context)!);
    }
}
