namespace Tarnhook.Features.Guests;

/// <summary>
/// How a heavy wheel turns: it gathers speed, runs evenly, and slows down all the way to one exact place. Neither its
/// place nor its speed ever jumps, whenever the answer comes that says where it stops.
/// </summary>
public sealed class WheelMotion
{
    /// <summary>How much faster than on average it is when it begins to slow down; the last turn is the slow one.</summary>
    const float Tail = 2.25f;

    float from,
        way,
        seconds,
        power,
        time;

    /// <summary>In degrees; it only grows.</summary>
    public float Angle { get; private set; }

    /// <summary>In degrees a second.</summary>
    public float Speed { get; private set; }

    /// <summary>Without any motion.</summary>
    public void Place(float angle) => (Angle, Speed) = (angle, 0);

    /// <summary>Goes on for a moment, faster and faster up to <paramref name="cruise"/>.</summary>
    /// <param name="gather">Seconds from rest to full speed.</param>
    public void Run(float delta, float cruise, float gather)
    {
        float next = Math.Min(cruise, Speed + cruise / gather * delta);
        Angle += (Speed + next) / 2 * delta;
        Speed = next;
    }

    /// <summary>From now on it slows down and ends at this angle, some turns later.</summary>
    public void Brake(float target, float within)
    {
        (from, seconds, time) = (Angle, within, 0);
        float wanted = Speed * within / Tail,
            first = (target - Angle) % 360;
        way = first + 360 * MathF.Max(first <= 0 ? 1 : 0, MathF.Round((wanted - first) / 360));
        // So that it begins as fast as it is.
        power = Math.Max(1.2f, Speed * within / way);
    }

    /// <summary>False when it has come to rest.</summary>
    public bool Slow(float delta)
    {
        time += delta;
        if (time >= seconds)
        {
            Place(from + way);
            return false;
        }
        float left = 1 - time / seconds;
        Angle = from + way * (1 - MathF.Pow(left, power));
        Speed = way * power / seconds * MathF.Pow(left, power - 1);
        return true;
    }
}
