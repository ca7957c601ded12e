using Tarnhook.Protocol;

namespace Tarnhook.Design.BossHunt;

/// <summary>
/// How bosses pull, and where the good zone goes meanwhile. `tests/Benchmarks bosses` tries each with several kinds of
/// players: who steers well wins, who only holds the button loses within seconds.
/// </summary>
static class BossMoves
{
    /// <param name="Force">From -1, towards the boat, to 1.</param>
    /// <param name="Size">Of the good zone.</param>
    /// <param name="Low">How much of the low end strains the line, as <paramref name="High"/> of the other.</param>
    sealed record Move(float Seconds, float Force, float Size, float Centre, float Low, float High)
    {
        /// <summary>Seconds for which the line bears too much or too little; none for those of the whole set.</summary>
        public float? Holds { get; init; }
    }

    /// <summary>Each round begins with it, and so does the fight: time enough to find the zone.</summary>
    static readonly Move[] breath = [new(1, 0, .42f, .50f, .03f, .03f), new(1.6f, 0, .42f, .50f, .03f, .03f)];

    /// <summary>
    /// How a boss ends a round while it does not know the player yet: it goes mad. A steady hand has taken a good part of
    /// its strength before, and only the surest one holds it.
    /// </summary>
    static readonly Move[] madness =
    [
        .. Enumerable
            .Repeat<Move[]>(
                [
                    new(1.5f, .7f, .17f, .68f, .575f, .215f) { Holds = .32f },
                    new(1.5f, -.7f, .17f, .34f, .235f, .555f) { Holds = .32f },
                ],
                3
            )
            .SelectMany(each => each),
    ];

    public static IEnumerable<string> Of(Temper temper) => Sets.Where(set => set.For == temper).Select(set => set.Id);

    /// <summary>The same, for whoever meets it for the first time.</summary>
    public static IEnumerable<string> FirstOf(Temper temper) => Of(temper).Select(First);

    static string First(string id) => id + ".first";

    public static IEnumerable<MovementSetProto> All =>
        Sets.SelectMany(set =>
            new[] { Write(set.Id, set.Holds, set.Moves), Write(First(set.Id), set.Holds, [.. set.Moves, .. madness]) }
        );

    /// <summary>Holds: seconds for which the line bears too much or too little.</summary>
    static readonly (string Id, Temper For, float Holds, Move[] Moves)[] Sets =
    [
        (
            "tame.sway",
            Temper.Tame,
            .6f,
            [
                .. breath,
                new(4, .3f, .36f, .60f, .14f, .14f),
                new(3, -.2f, .34f, .40f, .14f, .16f),
                new(4, .35f, .34f, .52f, .14f, .22f),
            ]
        ),
        (
            "tame.lean",
            Temper.Tame,
            .6f,
            [
                .. breath,
                new(3, .2f, .36f, .62f, .18f, .10f),
                new(4, .4f, .34f, .54f, .12f, .22f),
                new(4, -.3f, .34f, .40f, .16f, .18f),
            ]
        ),
        (
            "wild.beat",
            Temper.Wild,
            .5f,
            [
                .. breath,
                new(2.4f, .5f, .30f, .64f, .34f, .12f),
                new(2.2f, .2f, .30f, .40f, .12f, .36f),
                new(2.4f, -.45f, .30f, .36f, .12f, .34f),
                new(2, -.1f, .30f, .58f, .32f, .14f),
            ]
        ),
        (
            "wild.run",
            Temper.Wild,
            .5f,
            [
                .. breath,
                new(2.8f, .6f, .30f, .66f, .36f, .12f),
                new(2.2f, .4f, .30f, .46f, .14f, .34f),
                new(2.6f, -.5f, .30f, .38f, .14f, .34f),
            ]
        ),
        (
            "fierce.storm",
            Temper.Fierce,
            .45f,
            [
                .. breath,
                new(2, .6f, .28f, .70f, .48f, .10f),
                new(1.8f, .3f, .27f, .42f, .14f, .40f),
                new(2, -.5f, .27f, .31f, .08f, .48f),
                new(1.8f, -.3f, .27f, .58f, .38f, .14f),
            ]
        ),
        (
            "fierce.saw",
            Temper.Fierce,
            .45f,
            [
                .. breath,
                new(1.8f, .5f, .28f, .70f, .48f, .10f),
                new(1.8f, -.2f, .27f, .36f, .10f, .44f),
                new(1.8f, .6f, .27f, .54f, .22f, .30f),
                new(2, -.5f, .27f, .34f, .10f, .46f),
            ]
        ),
        (
            "legend.rage",
            Temper.Legend,
            .42f,
            [
                .. breath,
                new(1.7f, .7f, .26f, .72f, .51f, .08f),
                new(1.7f, .3f, .25f, .38f, .10f, .43f),
                new(1.6f, -.6f, .25f, .29f, .07f, .51f),
                new(1.6f, -.2f, .25f, .62f, .41f, .12f),
                new(1.7f, .6f, .25f, .54f, .30f, .24f),
            ]
        ),
    ];

    static MovementSetProto Write(string id, float holds, Move[] moves)
    {
        var set = new MovementSetProto { id = id };
        foreach (var move in moves)
            set.movements.Add(
                new()
                {
                    id = $"{id}.{set.movements.Count + 1}",
                    time = move.Seconds,
                    force = move.Force,
                    comboZoneSize = move.Size,
                    comboZonePosition = move.Centre,
                    comboIncreaseSpeed = .0036f,
                    comboDecreaseSpeed = .0018f,
                    leftFailZoneSize = move.Low,
                    rightFailZoneSize = move.High,
                    failureTimeInFailZone = move.Holds ?? holds,
                }
            );
        return set;
    }
}
