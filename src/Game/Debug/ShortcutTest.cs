using Tarnhook.Features.MainScreen;

namespace Tarnhook.Debug;

/// <summary>Opens any shortcut in the running game, for developers who want to see where it leads.</summary>
public sealed class ShortcutTest : Component
{
    public ShortcutType shortcutType;

    /// <summary>All that there are, to be filled in; an empty one counts as none.</summary>
    public Dictionary<ShortcutParameterType, string> parameters = Enum.GetValues<ShortcutParameterType>()
        .ToDictionary(type => type, _ => "");

    public void RunTest()
    {
        var shortcut = new ShortcutContentModel(shortcutType);
        foreach (var (parameter, value) in parameters)
            shortcut.SetParameter(parameter, value);
        Game.Instance.ShortcutManager.Open(shortcut);
    }
}
