using System.Numerics;

namespace Tarnhook.Engine;

enum InputKind
{
    Move,
    Press,
    Release,

    /// <summary>The system has taken the finger for itself: it goes up, and has pressed nothing.</summary>
    Cancel,
    Wheel,
    KeyDown,
    KeyUp,
    Text,
}

/// <summary>What came from the window or from a test. Points are window pixels from the lower left corner.</summary>
readonly record struct InputEvent(
    InputKind Kind,
    Vector2 At = default,
    int Id = 0,
    int Button = 0,
    KeyCode Key = KeyCode.None,
    bool Repeat = false,
    string Text = ""
);

/// <summary>Events wait here for their step of the frame.</summary>
static class InputQueue
{
    static readonly List<InputEvent> Waiting = [];

    public static void Add(InputEvent e) => Waiting.Add(e);

    public static void Clear()
    {
        Waiting.Clear();
        InputRecord.Reset();
        Pointer.Clear();
        Keyboard.Clear();
    }

    public static void Run()
    {
        InputRecord.Pass(Waiting);
        Pointer.Replay?.Pass(Waiting);
        Pointer.BeginFrame();
        Keyboard.BeginFrame();
        for (int i = 0; i < Waiting.Count; i++)
        {
            var e = Waiting[i];
            if (e.Kind <= InputKind.Wheel)
                Pointer.Take(e);
            else
                Keyboard.Take(e);
        }
        Waiting.Clear();
        Pointer.EndFrame();
    }
}
