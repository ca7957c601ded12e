using System.Reflection;
using Tarnhook.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The place of one element on the main screen: makes its view and controller, and shows or hides them.</summary>
public abstract class BaseElementFacadeBehaviour : Component
{
    bool isCreated;
    bool hasSomething = true;
    bool isEnabled = true;

    public ElementType ElementType => GetType().GetCustomAttribute<MainScreenElementAttribute>()!.Type;

    /// <summary>Whether the design data wants the element; asked each time the screen is built.</summary>
    public virtual bool ShouldBeInited => true;

    /// <summary>It may lie over others.</summary>
    public virtual bool IgnoreForOverlapCheck => false;
    public bool IsVisibleAndActive => isCreated && Node.Active && ShouldBeInited;

    /// <summary>The element's box; none while it has made nothing.</summary>
    public Node? ElementRectTransform => isCreated ? Node : null;

    public void SetupAsChild(IController parent, MainScreenModel model, MainScreenContext context)
    {
        isCreated = ShouldBeInited;
        if (isCreated)
            SetupInternal(parent, model, context);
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

    /// <summary>The player may have come further meanwhile.</summary>
    public void Refresh() => Decide();

    protected abstract void SetupInternal(IController parent, MainScreenModel model, MainScreenContext context);

    protected void Follow(IBaseDynamicWindowElementController controller) =>
        controller.RegisterForActiveSizeAndEnabledStatusChange(
            active => Decide(ref hasSomething, active),
            enabled => Decide(ref isEnabled, enabled),
            size => Node.SetSize(size.X, size.Y)
        );

    void Decide(ref bool reason, bool value)
    {
        reason = value;
        Decide();
    }

    void Decide() => Node.Active = isCreated && hasSomething && isEnabled && IsReached;

    /// <summary>New players may not see it yet: the design names it by its kind.</summary>
    bool IsReached =>
        LiveContent.GetUIDisableElement(ElementType.ToString())?.IsReachedBy(Game.Instance.PlayerManager.Player.Profile)
        ?? true;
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
        ((MainScreenController)parent).SetupChild(controller, view, model, GetContext(context)!);
    }
}
