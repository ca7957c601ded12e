using System.Text.Json;

namespace Tarnhook.Features.Monsters;

/// <summary>Where a monster is headed at a time.</summary>
/// <param name="Time">Seconds since the pattern began.</param>
/// <param name="TargetPosition">From 0 (left) to 1.</param>
/// <param name="Force">Of its pull until then; without any it rests.</param>
public readonly record struct FishMovementPoint(float Time, float TargetPosition, float Force);

/// <summary>The ways in which a monster can swim: one of them for each fight.</summary>
public sealed class ImmersiveMinigameMovement
{
    /// <param name="Movement">Its place over time.</param>
    /// <param name="Rests">From when until when it gathers breath.</param>
    public sealed record MovementData(bool Enabled, Curve Movement, IReadOnlyList<(float From, float Until)> Rests);

    public IReadOnlyList<MovementData> Data { get; init; } = [];

    /// <summary>Seconds from point to point.</summary>
    public float StepDuration { get; init; } = .1f;

    /// <summary>Read from a file that lies with the pictures.</summary>
    /// <exception cref="JsonException">It is no such file.</exception>
    public static ImmersiveMinigameMovement Read(string json)
    {
        using var all = JsonDocument.Parse(json);
        return new()
        {
            StepDuration = all.RootElement.GetProperty("stepDuration").GetSingle(),
            Data =
            [
                .. all
                    .RootElement.GetProperty("movementData")
                    .EnumerateArray()
                    .Select(each => new MovementData(
                        each.GetProperty("enabled").GetBoolean(),
                        new Curve([.. Pairs(each, "movement").Select(pair => new CurveKey(pair.From, pair.Until))]),
                        [.. Pairs(each, "rests")]
                    )),
            ],
        };

        static IEnumerable<(float From, float Until)> Pairs(JsonElement data, string name) =>
            data.TryGetProperty(name, out var pairs)
                ? pairs.EnumerateArray().Select(pair => (pair[0].GetSingle(), pair[1].GetSingle()))
                : [];
    }

    /// <summary>One of those that are enabled, by chance, cut into points.</summary>
    /// <exception cref="InvalidOperationException">None is.</exception>
    public List<FishMovementPoint> GetMovement(Rules.SeededDice dice)
    {
        var enabled = Data.Where(data => data.Enabled).ToList();
        if (enabled.Count == 0)
            throw new InvalidOperationException("no way to swim");
        var data = enabled[dice.Below(enabled.Count)];
        // Without the small excess that 0.3 / 0.1 has, there would be a point too many.
        var count = (int)MathF.Ceiling(data.Movement.Length / StepDuration - 1e-3f);
        return
        [
            .. Enumerable
                .Range(0, count)
                .Select(i => i * StepDuration)
                .Select(time => new FishMovementPoint(
                    time,
                    data.Movement.At(time),
                    data.Rests.Any(rest => rest.From < time && time <= rest.Until) ? 0 : 1
                )),
        ];
    }
}

/// <summary>Plays such a way to swim over and over.</summary>
/// <param name="points">By time, at least one.</param>
public sealed class FishMovementModel(IReadOnlyList<FishMovementPoint> points)
{
    public float Duration { get; } = points[^1].Time;

    /// <summary>The first point that lies ahead.</summary>
    public int GetPointIndex(float time)
    {
        var (from, to) = (0, points.Count - 1);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (points[middle].Time > time)
                to = middle;
            else
                from = middle + 1;
        }
        return from;
    }

    public float GetPosition(float time)
    {
        if (Duration <= 0)
            return points[0].TargetPosition;
        var at = time % Duration;
        var index = GetPointIndex(at);
        var (next, last) = (points[index], points[(index + points.Count - 1) % points.Count]);
        at -= last.Time;
        if (at < 0)
            at += Duration;
        var way = MathF.Abs(next.Time - last.Time);
        return float.Lerp(last.TargetPosition, next.TargetPosition, way > 0 ? Math.Clamp(at / way, 0, 1) : 1);
    }

    public float GetForce(float time) => points[GetPointIndex(Duration > 0 ? time % Duration : 0)].Force;
}
