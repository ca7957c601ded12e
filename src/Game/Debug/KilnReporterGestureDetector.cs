using System.Numerics;

namespace Tarnhook.Debug;

/// <summary>Notices a large circle that is drawn with one finger, or with the mouse button held.</summary>
public sealed class KilnReporterGestureDetector
{
    /// <summary>Pixels between two points of the stroke.</summary>
    const float Step = 10;
    const int FewestPoints = 10;

    readonly List<Vector2> gesturePoints = [];

    /// <summary>While something is dragged.</summary>
    public static bool DisableGesture { get; set; }

    /// <summary>Once a frame.</summary>
    /// <returns>a circle is complete</returns>
    public bool Update()
    {
        if (DisableGesture || Pointer.Touches is not [{ Up: false } touch])
        {
            gesturePoints.Clear();
            return false;
        }
        if (gesturePoints.Count > 0 && Vector2.Distance(gesturePoints[^1], touch.Position) <= Step)
            return false;
        gesturePoints.Add(touch.Position);
        return gesturePoints.Count >= FewestPoints && IsCircle();
    }

    /// <summary>Long, back near its beginning, and without a sharp turn.</summary>
    bool IsCircle()
    {
        var length = 0f;
        var before = Vector2.Zero;
        for (int i = 0; i < gesturePoints.Count - 1; i++)
        {
            var way = gesturePoints[i + 1] - gesturePoints[i];
            if (Vector2.Dot(before, way) < 0)
            {
                gesturePoints.Clear();
                return false;
            }
            length += way.Length();
            before = way;
        }
        var size = Screen.Width + Screen.Height;
        if (length <= size / 4 || Vector2.Distance(gesturePoints[0], gesturePoints[^1]) >= size / 8)
            return false;
        gesturePoints.Clear();
        return true;
    }
}
