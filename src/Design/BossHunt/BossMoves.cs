using Tarnhook.Protocol;
using Tarnhook.Rules;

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

    /// <summary>
    /// Each round begins with it, and so does the fight: time enough to find the zone. That is nearly all of the bar then, or the
    /// button would call the hand to and fro where nothing happens.
    /// </summary>
    static readonly Move[] breath = [new(1, 0, .80f, .50f, .03f, .03f), new(1.6f, 0, .80f, .50f, .03f, .03f)];

    /// <summary>
    /// How a boss ends a round while it does not know the player yet: it goes mad, and throws itself from side to side. A
    /// steady hand has taken a good part of its strength before. Now it has to turn whenever the boss does, and the red closes
    /// in: in the end only the surest one is quick enough.
    /// </summary>
    static readonly Move[] madness =
    [
        .. new[] { .20f, .33f, .46f }.SelectMany(red =>
        {
            var run = new Move(1.1f, .65f, .42f, .33f, .02f, red) { Holds = .36f };
            Move[] away = [run, run with { Seconds = .65f }];
            return away.Concat(away.Select(Turned));
        }),
    ];

    /// <summary>
    /// It runs or dives with all its might: the hand has to let go, or to hold on, for as long as that lasts. Between two of
    /// those the hand has to be quick.
    /// </summary>
    static Move[] Stay(float seconds, float force, float size, float centre, float low, float high) =>
        [new(seconds, force, size, centre, low, high), new(1.1f, force, size, centre, low, high)];

    /// <summary>So many fights of each set, one of which the server draws: whoever knows the boss still has to look.</summary>
    const int Fights = 6;

    /// <summary>Until they come again.</summary>
    const int Rounds = 3;

    public static IEnumerable<string> Of(Temper temper) =>
        from set in Sets
        where set.For == temper
        from fight in Enumerable.Range(1, Fights)
        select Known(set.Id, fight);

    /// <summary>The same, for whoever meets it for the first time.</summary>
    public static IEnumerable<string> FirstOf(Temper temper) =>
        Sets.Where(set => set.For == temper).Select(set => First(set.Id));

    static string Known(string id, int fight) => $"{id}-{fight}";

    static string First(string id) => id + ".first";

    public static IEnumerable<MovementSetProto> All =>
        Sets.SelectMany(set =>
            Enumerable
                .Range(1, Fights)
                .Select(fight => Write(Known(set.Id, fight), set.Holds, Draw(set.Moves, fight)))
                .Append(Write(First(set.Id), set.Holds, [.. set.Moves, .. MadAfter(set.Moves[^1])]))
        );

    /// <summary>It goes on to the side to which it pulls.</summary>
    static IEnumerable<Move> MadAfter(Move last) => last.Force > 0 ? madness : madness.Select(Turned);

    /// <summary>
    /// Each round is another one: at times it dives where it else runs, and how long it keeps at each thing differs. It turns
    /// from one to the other as quickly as ever, which is what makes it hard or easy.
    /// </summary>
    static Move[] Draw(Move[] moves, int fight)
    {
        var dice = new SeededDice((ulong)fight);
        return [.. Enumerable.Range(0, Rounds).SelectMany(Round)];

        IEnumerable<Move> Round(int number)
        {
            // As many fights begin in one way as in the other.
            bool isTurned = number == 0 ? fight % 2 == 0 : dice.Chance(.5);
            Move[] round = isTurned ? [.. moves.Select(Turned)] : moves;
            return round.Select(
                (move, i) =>
                    move.Force == round[(i + 1) % round.Length].Force
                        ? move with
                        {
                            Seconds = MathF.Round(move.Seconds * dice.Between(.8f, 1.35f), 2),
                        }
                        : move
            );
        }
    }

    static Move Turned(Move move) =>
        move with
        {
            Force = -move.Force,
            Centre = 1 - move.Centre,
            Low = move.High,
            High = move.Low,
        };

    /// <summary>Holds: seconds for which the line bears too much or too little.</summary>
    static readonly (string Id, Temper For, float Holds, Move[] Moves)[] Sets =
    [
        (
            "tame.sway",
            Temper.Tame,
            .6f,
            [
                .. breath,
                .. Stay(1.3f, .65f, .36f, .42f, .06f, .16f),
                new(1.6f, .3f, .36f, .60f, .14f, .14f),
                .. Stay(1.3f, -.65f, .36f, .58f, .16f, .06f),
                new(1.6f, -.1f, .34f, .46f, .12f, .18f),
            ]
        ),
        (
            "tame.lean",
            Temper.Tame,
            .6f,
            [
                .. breath,
                .. Stay(1.3f, -.65f, .36f, .58f, .16f, .06f),
                new(1.6f, .4f, .34f, .54f, .12f, .16f),
                .. Stay(1.5f, .65f, .34f, .42f, .06f, .16f),
                new(1.6f, -.3f, .34f, .40f, .14f, .16f),
            ]
        ),
        (
            "wild.beat",
            Temper.Wild,
            .5f,
            [
                .. breath,
                .. Stay(1.1f, .7f, .30f, .42f, .12f, .24f),
                new(1.4f, .5f, .30f, .64f, .34f, .12f),
                .. Stay(1.1f, -.7f, .30f, .58f, .24f, .12f),
                new(1.4f, -.45f, .30f, .36f, .12f, .34f),
            ]
        ),
        (
            "wild.run",
            Temper.Wild,
            .5f,
            [
                .. breath,
                .. Stay(1.3f, .7f, .30f, .42f, .12f, .24f),
                new(1.4f, .2f, .30f, .62f, .32f, .12f),
                .. Stay(.9f, .7f, .30f, .44f, .12f, .26f),
                .. Stay(1.1f, -.7f, .30f, .58f, .24f, .12f),
            ]
        ),
        (
            "fierce.storm",
            Temper.Fierce,
            .45f,
            [
                .. breath,
                .. Stay(.9f, .7f, .27f, .43f, .10f, .26f),
                new(1.3f, .5f, .27f, .66f, .42f, .10f),
                .. Stay(.9f, -.7f, .27f, .57f, .26f, .10f),
                new(1.3f, -.5f, .27f, .32f, .08f, .46f),
            ]
        ),
        (
            "fierce.saw",
            Temper.Fierce,
            .45f,
            [
                .. breath,
                .. Stay(.9f, -.7f, .27f, .57f, .26f, .10f),
                .. Stay(.9f, .7f, .27f, .43f, .10f, .26f),
                new(1.3f, .5f, .27f, .68f, .46f, .10f),
                new(1.3f, -.5f, .27f, .34f, .10f, .46f),
            ]
        ),
        (
            "legend.rage",
            Temper.Legend,
            .42f,
            [
                .. breath,
                .. Stay(.8f, .75f, .25f, .44f, .08f, .26f),
                new(1.3f, .55f, .25f, .68f, .45f, .10f),
                .. Stay(.8f, -.75f, .25f, .56f, .26f, .08f),
                new(1.3f, -.55f, .25f, .32f, .10f, .45f),
                .. Stay(.7f, .75f, .25f, .45f, .10f, .26f),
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
