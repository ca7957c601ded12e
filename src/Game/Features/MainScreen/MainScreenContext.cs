using Tarnhook.Features.Messages;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>What the elements of the main screen share.</summary>
public sealed class MainScreenContext : TarnhookContext
{
    public MainScreenDataContainer DataContainer { get; } = new();

    public SlidingMsMenuModel Menu { get; } = new();

    /// <summary>Set once the screen is there.</summary>
    public MainScreenMainView? MainView { get; set; }

    /// <summary>The box of another element, for what flies there; none when the layout does not have it.</summary>
    public Node? GetRectTransformOfType(ElementType type)
    {
        if (MainView is null)
            Log.Error("WindowElementSource is not set for mainscreen context");
        return MainView?.CurrentLayout?.GetElementByType(type)?.ElementRectTransform;
    }

    /// <summary>Opens a window; what waits to be told is told when that is closed.</summary>
    public T CheckForMessagesAndChangeState<T>()
        where T : class, IState, new() => ChangeState<ChangeStateAndCheckForMessages>().DoChangeState<T>();
}
