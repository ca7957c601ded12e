/*
 * Supplies the accessors and the arithmetic with which tweens change values on nodes. A mode picks
 * one of the shared TweenProperty objects, whose delegates get the target as a plain object and
 * look up its node or its Visual anew at every read and write. They keep no state of their own, so
 * one property serves many tweens at once. TweenLerp and TweenDistance hold the mixing and
 * measuring that these properties carry.
 */
using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>The space of a position. The two of the toolkit name the same places on a node.</summary>
public enum TweenPositionMode
{
    Local = 0,
    Global = 1,
    ZorvikLocal = 2,
    ZorvikGlobal = 3,
}

public enum RotationMode
{
    Local = 0,
    Global = 1,
}

/// <summary>Whose colour changes. On a node each of them is the tint of what it draws.</summary>
public enum TweenColorMode
{
    ZorvikWidget = 0,
    Shader = 1,
    Content = 2,
}

public enum TweenScaleMode
{
    Local = 0,
}

/// <summary>The values that tweens change. They are found on a node, or on any component's node.</summary>
public static class TweenValue
{
    static readonly TweenProperty<Vector3> localPosition = Vector(n => n.Position, (n, v) => n.Position = v),
        globalPosition = Vector(n => n.WorldPosition, (n, v) => n.WorldPosition = v),
        scale = Vector(n => n.Scale, (n, v) => n.Scale = v),
        localEuler = Vector(n => n.Euler, (n, v) => n.Euler = v),
        globalEuler = Vector(n => Angles.Euler(n.WorldRotation), (n, v) => n.WorldRotation = Angles.Rotation(v));

    static readonly TweenProperty<Colour> color = new(
        o => VisualOf(o).Tint,
        (o, v) => VisualOf(o).Tint = v,
        TweenLerp.LerpColor,
        TweenDistance.DistanceFromColor
    );

    /// <summary>
    /// Writing replaces only A in the tint as it is at that moment, so R, G and B set by others
    /// meanwhile survive. A colour tween on the same Visual writes A too, and the later write wins.
    /// </summary>
    static readonly TweenProperty<float> alpha = new(
        o => VisualOf(o).Tint.A,
        (o, v) => VisualOf(o).Tint = VisualOf(o).Tint with { A = v },
        TweenLerp.LerpFloat,
        TweenDistance.DistanceFromFloat
    );

    /// <summary>
    /// A mode other than the two global ones gives the local position.
    /// </summary>
    public static TweenProperty<Vector3> Position(TweenPositionMode mode) =>
        mode is TweenPositionMode.Global or TweenPositionMode.ZorvikGlobal ? globalPosition : localPosition;

    public static TweenProperty<Vector3> Scale(TweenScaleMode mode) => scale;

    /// <summary>
    /// The angles are mixed as plain numbers, not by the shorter way round: half way from 350 to 10
    /// is 180.
    /// </summary>
    public static TweenProperty<Vector3> EulerRotation(RotationMode mode) =>
        mode == RotationMode.Global ? globalEuler : localEuler;

    public static TweenProperty<Colour> Color(TweenColorMode mode) => color;

    public static TweenProperty<float> Alpha(TweenColorMode mode) => alpha;

    /// <summary>The value itself, or its neighbour of that type on the same node.</summary>
    public static T? GetElement<T>(object? value)
        where T : class =>
        value switch
        {
            // Tested first, so that a Visual passed in is used itself and not looked up on its
            // node.
            T own => own,
            INode node => node.Node.Get<T>(),
            _ => null,
        };

    /// <summary>
    /// Has no target to read: Get gives 0 whatever the object is, so a real start value must come
    /// from the caller. Each Set passes the number on to update, or does nothing when that is null.
    /// </summary>
    internal static TweenProperty<float> Number(Action<float>? update) =>
        new(_ => 0, (_, v) => update?.Invoke(v), TweenLerp.LerpFloat, TweenDistance.DistanceFromFloat);

    static TweenProperty<Vector3> Vector(Func<Node, Vector3> get, Action<Node, Vector3> set) =>
        new(o => get(NodeOf(o)), (o, v) => set(NodeOf(o), v), TweenLerp.LerpVector3, TweenDistance.DistanceFromVector3);

    /// <summary>
    /// The target has to be an INode; the cast throws for another type.
    /// </summary>
    static Node NodeOf(object obj) => ((INode)obj).Node;

    static Visual VisualOf(object obj) =>
        GetElement<Visual>(obj) ?? throw new InvalidOperationException($"{obj} draws nothing that has a colour.");
}

/// <summary>Mixes two values, also beyond them.</summary>
public static class TweenLerp
{
    /// <summary>
    /// From 2 to 10, t = 0.25 gives 2.5 + 1.5 = 4, and t = 1.5 overshoots to 15 - 1 = 14. Nothing
    /// is clamped.
    /// </summary>
    public static float LerpFloat(float initValue, float targetValue, float t) => targetValue * t + initValue * (1 - t);

    public static Vector2 LerpVector2(Vector2 initValue, Vector2 targetValue, float t) =>
        targetValue * t + initValue * (1 - t);

    public static Vector3 LerpVector3(Vector3 initValue, Vector3 targetValue, float t) =>
        targetValue * t + initValue * (1 - t);

    public static Colour LerpColor(Colour initValue, Colour targetValue, float t) =>
        new(
            LerpFloat(initValue.R, targetValue.R, t),
            LerpFloat(initValue.G, targetValue.G, t),
            LerpFloat(initValue.B, targetValue.B, t),
            LerpFloat(initValue.A, targetValue.A, t)
        );
}

/// <summary>How far two values are apart.</summary>
public static class TweenDistance
{
    public static float DistanceFromFloat(float x, float y) => MathF.Abs(x - y);

    public static float DistanceFromVector2(Vector2 x, Vector2 y) => Vector2.Distance(x, y);

    public static float DistanceFromVector3(Vector3 x, Vector3 y) => Vector3.Distance(x, y);

    /// <summary>Squared: for comparing, not for measuring.</summary>
    public static float DistanceFromColor(Colour x, Colour y) =>
        Square(x.R - y.R) + Square(x.G - y.G) + Square(x.B - y.B) + Square(x.A - y.A);

    /// <summary>
    /// Differences of 0.5 in R and in A make 0.25 + 0.25 = 0.5 in DistanceFromColor, so a limit of
    /// 0.1 has to be given there as 0.01.
    /// </summary>
    static float Square(float x) => x * x;
}
