using Tarnhook.Debug;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Looks at a window on every screen: what cannot be read there, and a picture of it for whoever wants one.</summary>
sealed class WindowLook(PlayedGame played, string language)
{
    static readonly (int Width, int Height)[] screens = [(1920, 1080), (1280, 720), (2560, 1080)];

    /// <summary>Pictures are kept where this says.</summary>
    static readonly string? folder = Environment.GetEnvironmentVariable("PICTURES");

    public List<string> Faults { get; } = [];

    /// <summary>The window on top, as it is now.</summary>
    /// <param name="isTaught">A hint lies over it, and covers what it will.</param>
    public void At(string name, bool isTaught = false)
    {
        foreach (var (width, height) in screens)
        {
            played.Engine.Resize(width, height);
            played.Engine.Run(40);
            Faults.AddRange(
                TextFit
                    .Faults((BaseWindow)played.Game.LegacyWindowManager.TopWindow!)
                    .Where(fault => !isTaught || !fault.Contains("runs into"))
                    .Select(fault => $"{name} {width}: {fault}")
            );
            if (folder is not null)
            {
                // Pictures come from the disk in real time.
                Thread.Sleep(60);
                played.Engine.Run(4);
                played.Engine.Png(Path.Combine(folder, $"{name}-{language}-{width}.png"));
            }
        }
    }

    /// <summary>Opens a window, does something in it, looks at it, and closes it again.</summary>
    public void At<TState, TModel>(string name, TModel model, Action? before = null, bool isTaught = false)
        where TState : class, IWindowState<TState, TModel>, new()
    {
        var state = played.Game.GameStateMachine.ChangeState<TState, TModel>(model);
        played.Until(() => state.IsActive);
        played.UntilCalm();
        played.Engine.Run(40);
        before?.Invoke();
        At(name, isTaught);
        played.Game.GameStateMachine.RemoveLastState();
        played.Until(() => played.Shore.IsActive);
    }
}
