using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>One part of a sequence. Steps follow one another unless joined or inserted; they ease out unless told otherwise.</summary>
/// <remarks>A step starts from the value it finds. One of 0 seconds sets the value. Each belongs to one sequence.</remarks>
public sealed class Step
{
    readonly Curve ease;
    float? seconds;
    bool failed;

    Step(Change change, float? seconds, Curve? ease)
    {
        Change = change;
        this.seconds = seconds;
        this.ease = ease ?? Curve.EaseOut;
    }

    /// <summary>A new length counts from the next Play.</summary>
    public float Seconds
    {
        get => seconds ?? Change.Seconds;
        set => seconds = Math.Max(0, value);
    }

    internal Change Change { get; }
    internal bool Joined { get; private set; }
    internal float? InsertedAt { get; private set; }

    /// <summary>Its place in the running timeline.</summary>
    internal float Start { get; set; }
    internal float Length { get; set; }
    internal bool Captured { get; set; }
    internal bool Begun { get; set; }
    internal bool Passed { get; set; }

    public static Step Move(INode n, Vector3 to, float seconds, Curve? ease = null) =>
        Of(n, Properties.Position, (from, t) => Vector3.Lerp(from, to, t), seconds, ease);

    /// <summary>To an anchored position.</summary>
    public static Step Anchored(INode n, Vector2 to, float seconds, Curve? ease = null) =>
        Of(n, Properties.Anchored, (from, t) => Vector2.Lerp(from, to, t), seconds, ease);

    /// <summary>On from the anchored position it has.</summary>
    public static Step By(INode n, Vector2 shift, float seconds, Curve? ease = null) =>
        Of(n, Properties.Anchored, (from, t) => from + shift * t, seconds, ease);

    public static Step Resize(INode n, Vector2 to, float seconds, Curve? ease = null) =>
        Of(n, Properties.Size, (from, t) => Vector2.Lerp(from, to, t), seconds, ease);

    public static Step Scale(INode n, float to, float seconds, Curve? ease = null) =>
        Of(n, Properties.Scale, (from, t) => Vector3.Lerp(from, new Vector3(to), t), seconds, ease);

    /// <summary>In degrees, the way the numbers say: from 0 to 360 is a whole turn.</summary>
    public static Step Turn(INode n, Vector3 to, float seconds, Curve? ease = null) =>
        Of(n, Properties.Euler, (from, t) => Vector3.Lerp(from, to, t), seconds, ease);

    /// <summary>The node with all below it, through its canvas group.</summary>
    public static Step Fade(INode n, float alpha, float seconds, Curve? ease = null) =>
        Of(n, Properties.Alpha, (from, t) => float.Lerp(from, alpha, t), seconds, ease);

    public static Step Tint(Visual v, Colour to, float seconds, Curve? ease = null) =>
        new(new TintChange(v, to), seconds, ease);

    public static Step Value(float from, float to, float seconds, Action<float> set, Curve? ease = null) =>
        new(new ValueChange(from, to, set), seconds, ease);

    /// <summary>Smoothly through all points, from the anchored position it has.</summary>
    public static Step Path(INode n, Vector2[] points, float seconds, Curve? ease = null) =>
        Of(n, Properties.Anchored, (from, t) => AlongPath(from, points, t), seconds, ease);

    /// <summary>To an anchored position in an arc that rises so far above the straight way.</summary>
    public static Step Jump(INode n, Vector2 to, float height, float seconds, Curve? ease = null) =>
        Of(
            n,
            Properties.Anchored,
            (from, t) => Vector2.Lerp(from, to, t) + new Vector2(0, height * 4 * t * (1 - t)),
            seconds,
            ease ?? Curve.Line
        );

    /// <summary>Swells by that part of its scale, such as .15, swings and settles.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The scale that it grows to was meant: it would jump.</exception>
    public static Step Punch(INode n, float by, float seconds, Curve? ease = null)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(by, 1);
        return new(
            new NodeChange<Vector3>(
                n,
                Properties.Scale,
                (from, t) => from * (1 + by * MathF.Sin(t * 3 * MathF.PI) * (1 - t)),
                fromFirst: true
            ),
            seconds,
            ease ?? Curve.Line
        );
    }

    public static Step Wait(float seconds) => new(new WaitChange(), seconds, null);

    public static Step Call(Action a) => new(new CallChange(a), 0, null);

    /// <summary>The other sequence as a part of this one, as long as it takes.</summary>
    public static Step Play(Sequence inner) => new(new InnerChange(inner), null, Curve.Line);

    /// <summary>Begins together with the one before.</summary>
    public static Step Join(Step s)
    {
        s.Joined = true;
        return s;
    }

    /// <summary>Begins so many seconds after the whole.</summary>
    public static Step Insert(float at, Step s)
    {
        s.InsertedAt = Math.Max(0, at);
        return s;
    }

    internal void Begin()
    {
        Begun = true;
        Passed = failed = false;
        if (Captured)
            return;
        Captured = true;
        try
        {
            Change.Begin();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    internal void Apply(float t, float blend)
    {
        if (failed)
            return;
        try
        {
            // Ends exactly at its ends, whatever the curve.
            Change.Apply(t is 0 or 1 ? t : ease.At(t), blend);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    internal void Call()
    {
        if (Change is not CallChange change)
            return;
        try
        {
            change.Call();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    internal void Restore()
    {
        try
        {
            Change.Restore();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    // One that fails would fail again in every frame: it sits out the rest.
    void Fail(Exception e)
    {
        failed = true;
        EngineLog.Exception(e, Change.Node);
    }

    static Step Of<T>(INode n, Property<T> property, Func<T, float, T> way, float seconds, Curve? ease) =>
        new(new NodeChange<T>(n, property, way), seconds, ease);

    static Vector2 AlongPath(Vector2 from, Vector2[] points, float t)
    {
        if (points.Length == 0)
            return from;
        var part = t * points.Length;
        var i = Math.Clamp((int)part, 0, points.Length - 1);
        Vector2 a = Point(i),
            b = Point(i + 1);
        return CatmullRom(i == 0 ? a : Point(i - 1), a, b, i + 1 == points.Length ? b : Point(i + 2), part - i);

        Vector2 Point(int index) => index == 0 ? from : points[index - 1];
    }

    static Vector2 CatmullRom(Vector2 before, Vector2 a, Vector2 b, Vector2 after, float t) =>
        a + 0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * (a - b) + after - before)));
}
