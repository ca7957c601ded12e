namespace Tarnhook;

public partial class Game
{
    public KeyboardManager KeyboardManager { get; private set; } = null!;
}

/// <summary>Keys as events: they fire when the key is let go, and screens listen to them as to a button.</summary>
public sealed class KeyboardManager : AbstractGameManager
{
    static readonly KeyCode[] mainKeys = [KeyCode.Space, KeyCode.Return, KeyCode.KeypadEnter];

    readonly Dictionary<int, OrderedDelegate> keyClickedListeners = [];
    readonly HashSet<int> pressed = [];
    readonly HashSet<KeyCode> mainPressed = [];
    readonly List<OrderedDelegate> toInvoke = [];

    /// <summary>Space or Enter, for what a screen is there for. Enter presses what has the focus, and nothing else then.</summary>
    public OrderedDelegate MainClicked { get; } = new();

    /// <param name="keyCode">As in <see cref="KeyCode"/>; 32 is the space bar.</param>
    public OrderedDelegate onClicked(int keyCode)
    {
        if (!keyClickedListeners.TryGetValue(keyCode, out var clicked))
            keyClickedListeners.Add(keyCode, clicked = new());
        return clicked;
    }

    public override void UpdateManager()
    {
        base.UpdateManager();
        Options.Display.ReadKeys();
        // A listener may ask for another key meanwhile.
        foreach (var (key, clicked) in keyClickedListeners)
        {
            // A key that is still held from another screen is no click on this one.
            if (Keyboard.Down((KeyCode)key) && !clicked.IsEmpty)
                pressed.Add(key);
            if (Keyboard.Up((KeyCode)key) && pressed.Remove(key))
                toInvoke.Add(clicked);
        }
        foreach (var key in mainKeys)
        {
            if (Keyboard.Down(key) && !MainClicked.IsEmpty && (key == KeyCode.Space || Keyboard.Focus is null))
                mainPressed.Add(key);
            if (Keyboard.Up(key) && mainPressed.Remove(key))
                toInvoke.Add(MainClicked);
        }
        foreach (var clicked in toInvoke)
            clicked.Invoke();
        toInvoke.Clear();
    }
}
