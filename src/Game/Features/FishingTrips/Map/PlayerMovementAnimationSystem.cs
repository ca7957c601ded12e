/*
 * Plays one move at a time. MovePlayer takes a way and sets up its times, EachFrame spends each
 * frame first on the turn and then on the way, and Finish puts the boat on a field and tells
 * PlayerStoppedAtField. The points are the start followed by the route, so points[n + 1] is the
 * place of route[n]. A stop is only noted when it is asked for; EachFrame acts on it at the end of
 * the turn or at the next field.
 */
using System.Numerics;

namespace Tarnhook.Features.FishingTrips;

/// <summary>Turns the boat and sails it along its way. Asked to stop, it does so at the next field.</summary>
public sealed class PlayerMovementAnimationSystem : Component, IBoat
{
    /// <summary>Seconds for half a turn.</summary>
    const float MAX_ROTATION_DURATION = .4f;

    readonly List<Vector2> points = [];
    int start;
    int[] route = [];
    bool movementCancellationRequested;
    float secondsPerField;
    float time;
    float turning;
    float heading;
    float wanted;

    public required MapModel Map { get; init; }
    public required Picture Boat { get; init; }

    /// <summary>From the east on, against the clock.</summary>
    public required IReadOnlyList<Art?> Ways { get; init; }

    public bool IsDuringMove { get; private set; }
    public OrderedDelegate<int> PlayerStoppedAtField { get; } = new();

    /// <summary>It is elsewhere now.</summary>
    public OrderedDelegate Moved { get; } = new();

    protected override void WhenBuilt()
    {
        PutAt(Map.PlaceOf(Map.CurrentFieldIndex));
        Face(0);
    }

    /// <summary>
    /// The path needs at least one field, since points[1] and route[^1] are read. It is copied, as
    /// the list from PathFindingHelper is overwritten by the next search. With 0 seconds per field
    /// Finish runs inside this call, so listeners hear of the stop before it returns.
    /// </summary>
    public void MovePlayer(int start, IReadOnlyList<int> path, float secondsPerField)
    {
        (IsDuringMove, movementCancellationRequested) = (true, false);
        (this.start, route, this.secondsPerField, time) = (start, [.. path], secondsPerField, 0);
        points.Clear();
        points.Add(Map.PlaceOf(start));
        points.AddRange(route.Select(Map.PlaceOf));
        wanted = Angle(points[1] - points[0]);
        turning = secondsPerField > 0 ? MathF.Abs(Between(heading, wanted)) / MathF.PI * MAX_ROTATION_DURATION : 0;
        if (secondsPerField > 0)
            Sound.PlaySoundEffect(SoundName.BOAT_MOVEMENT, true);
        else
            Finish(route[^1]);
    }

    public void CancelPlayerMovementAnimation() => movementCancellationRequested = true;

    protected override void EachFrame()
    {
        if (!IsDuringMove)
            return;
        float left = Clock.Delta;
        if (turning > 0)
        {
            // The share is of what is left, so the speed stays even: with .4 seconds to go a frame
            // of .1 turns a quarter, the next one a third of the rest.
            float part = Math.Min(1, left / turning);
            Face(heading + Between(heading, wanted) * part);
            // Below zero the turn is unfinished; above it, the rest of the frame goes to sailing.
            left -= turning;
            turning = Math.Max(0, -left);
            if (turning > 0)
                return;
            if (movementCancellationRequested)
            {
                Finish(start);
                return;
            }
        }
        int before = (int)Sailed;
        time += left;
        // The next field lies behind it now.
        if (movementCancellationRequested && (int)Sailed > before && before + 1 < route.Length)
        {
            // From 1.9 to 2.1 fields, before is 1 and route[1] is the field just reached. The last
            // field is left to the arrival below.
            Finish(route[before]);
            return;
        }
        if (time >= secondsPerField * route.Length)
        {
            Finish(route[^1]);
            return;
        }
        var here = Along(Sailed);
        Face(Angle(Along(Math.Min(Sailed + .05f, route.Length)) - here));
        PutAt(here);
    }

    /// <summary>In fields. It sets off and arrives slowly.</summary>
    float Sailed
    {
        get
        {
            float share = Math.Clamp(time / (secondsPerField * route.Length), 0, 1);
            // The longer the way, the less of it is spent so.
            float ease = 1f / route.Length;
            return route.Length * float.Lerp(share, Curve.EaseInOut.At(share), ease);
        }
    }

    /// <summary>Smoothly through the middle of each field.</summary>
    Vector2 Along(float fields)
    {
        // At the end of the way fields equals route.Length; the clamp keeps to the last stretch
        // with t at 1, which gives c.
        int at = Math.Clamp((int)fields, 0, points.Count - 2);
        float t = fields - at;
        Vector2 a = points[Math.Max(0, at - 1)],
            b = points[at],
            c = points[at + 1],
            d = points[Math.Min(points.Count - 1, at + 2)];
        return .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }

    void Finish(int field)
    {
        PutAt(Map.PlaceOf(field));
        Sound.StopSoundEffect(SoundName.BOAT_MOVEMENT);
        (IsDuringMove, movementCancellationRequested) = (false, false);
        // Comes last, with the flags cleared: a listener may start the next move from here, and
        // clearing them afterwards would end it.
        PlayerStoppedAtField.Invoke(field);
    }

    void PutAt(Vector2 place)
    {
        Node.AnchoredPosition = place;
        Moved.Invoke();
    }

    void Face(float angle)
    {
        heading = angle;
        int way = (int)MathF.Round(angle / (MathF.Tau / Ways.Count));
        // With 8 pictures a quarter turn clockwise gives -2, which becomes 6; one remainder alone
        // would keep the minus.
        Boat.Art = Ways[(way % Ways.Count + Ways.Count) % Ways.Count];
    }

    /// <summary>As if it were seen from straight above: the map is pressed flat.</summary>
    static float Angle(Vector2 way) => MathF.Atan2(way.Y * 1.4f, way.X);

    /// <summary>
    /// The shorter way round, from minus pi to pi: from 3 to -3 it is about .28, not -6.
    /// </summary>
    static float Between(float from, float to) => MathF.IEEERemainder(to - from, MathF.Tau);

    /// <summary>Covered by a window it waits, without a sound.</summary>
    protected override void WhenDisabled() => Sound.StopSoundEffect(SoundName.BOAT_MOVEMENT);

    protected override void WhenEnabled()
    {
        if (IsDuringMove)
            Sound.PlaySoundEffect(SoundName.BOAT_MOVEMENT, true);
    }
}
