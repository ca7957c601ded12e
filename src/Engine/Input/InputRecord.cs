using System.Globalization;
using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Notes what pointer, fingers and keys do, keeps it in a file, and does it again at the same times.</summary>
public static class InputRecord
{
    static readonly List<(double Time, InputEvent Event)> Events = [];
    static double begin;
    static int next;

    public static bool IsRecording { get; private set; }

    /// <summary>Until the last event, or until somebody presses Escape: meanwhile nothing else is heard.</summary>
    public static bool IsPlaying { get; private set; }

    public static void Start()
    {
        Events.Clear();
        (begin, IsRecording, IsPlaying) = (Clock.PreciseNow, true, false);
    }

    /// <summary>One event in a line: time, kind, place in the window, and what belongs to it.</summary>
    /// <param name="end">The key that leads to whoever stops: all from its last press on is left out.</param>
    public static void Stop(string path, KeyCode? end = null)
    {
        if (!IsRecording)
            return;
        IsRecording = false;
        int last = Events.FindLastIndex(each => each.Event is { Kind: InputKind.KeyDown, Key: var key } && key == end);
        if (last >= 0)
            Events.RemoveRange(last, Events.Count - last);
        File.WriteAllLines(
            path,
            [Write($"{Screen.Width} {Screen.Height}"), .. Events.Select(each => Line(each.Time, each.Event))]
        );
    }

    /// <exception cref="FormatException">It is no such file.</exception>
    public static void Play(string path)
    {
        Read(File.ReadAllLines(path));
        (begin, next, IsRecording, IsPlaying) = (Clock.PreciseNow, 0, false, Events.Count > 0);
    }

    internal static void Reset() => IsRecording = IsPlaying = false;

    /// <summary>Each frame, before anybody hears of the events.</summary>
    internal static void Pass(List<InputEvent> waiting)
    {
        double time = Clock.PreciseNow - begin;
        if (IsRecording)
            foreach (var e in waiting)
                Events.Add((time, e));
        if (!IsPlaying)
            return;
        IsPlaying = !waiting.Exists(static e => e is { Kind: InputKind.KeyDown, Key: KeyCode.Escape });
        waiting.Clear();
        while (IsPlaying && Events[next].Time <= time)
        {
            waiting.Add(Events[next].Event);
            IsPlaying = ++next < Events.Count;
        }
        if (!IsPlaying)
            LetGo(waiting);
    }

    /// <summary>What the record still holds down when it ends: no hand is there to do it.</summary>
    static void LetGo(List<InputEvent> waiting)
    {
        var held = new Dictionary<(int, int, KeyCode), InputEvent>();
        foreach (var (_, e) in Events.Take(next))
            if (e.Kind is InputKind.Press or InputKind.KeyDown)
                held[(e.Id, e.Button, e.Key)] = e;
            else if (e.Kind is InputKind.Release or InputKind.Cancel or InputKind.KeyUp)
                held.Remove((e.Id, e.Button, e.Key));
        foreach (var e in held.Values)
            waiting.Add(e with { Kind = e.Kind == InputKind.Press ? InputKind.Release : InputKind.KeyUp });
    }

    static string Line(double time, InputEvent e) =>
        Write($"{time:0.0000} {e.Kind} {e.At.X} {e.At.Y} {e.Id} {e.Button} {(int)e.Key} {(e.Repeat ? 1 : 0)} {e.Text}");

    static string Write(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    static void Read(string[] lines)
    {
        Events.Clear();
        // Another window has everything at the same share of its size.
        var scale = Vector2.One;
        foreach (var (i, line) in lines.Index())
        {
            var words = line.Split(' ', 9);
            if (i == 0 && words.Length == 2)
                scale = new Vector2(Screen.Width, Screen.Height) / new Vector2(Number(words[0]), Number(words[1]));
            else if (words.Length == 9)
            {
                var kind = Enum.Parse<InputKind>(words[1]);
                var at = new Vector2(Number(words[2]), Number(words[3]));
                Events.Add(
                    (
                        Number(words[0]),
                        new(
                            kind,
                            // A wheel has no place: it says how far it was turned.
                            kind == InputKind.Wheel
                                ? at
                                : at * scale,
                            Id: (int)Number(words[4]),
                            Button: (int)Number(words[5]),
                            Key: (KeyCode)Number(words[6]),
                            Repeat: words[7] == "1",
                            Text: words[8]
                        )
                    )
                );
            }
            else if (!string.IsNullOrWhiteSpace(line))
                throw new FormatException($"Line {i + 1} is no input: {line}");
        }
    }

    static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);
}
