using Tarnhook.Features.Messages;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>What the elements of the main screen share.</summary>
public sealed class MainScreenContext : TarnhookContext
{
    public MainScreenDataContainer DataContainer { get; } = new();

    /// <summary>What stands behind the doors.</summary>
    public UpdatableModel<IReadOnlyList<Plank>> Planks { get; } = new([]);

    /// <summary>What the player could do next.</summary>
    public UpdatableModel<Tip?> Tip { get; } = new(null);

    /// <summary>Set once the screen is there.</summary>
    public MainScreenMainView? MainView { get; set; }

    /// <summary>Opens a window; what waits to be told is told when that is closed.</summary>
    public T CheckForMessagesAndChangeState<T>()
        where T : class, IState, new() => ChangeState<ChangeStateAndCheckForMessages>().DoChangeState<T>();
}
