using System.Numerics;

namespace Tarnhook.Features.Guests;

/// <summary>How a guest feels about the game.</summary>
public enum Mood
{
    Waits,

    /// <summary>He pecks, pulls or pushes.</summary>
    Plays,
    Cheers,
    Sorry,
}

/// <summary>How a guest holds himself: parts turn by degrees, against the clock, and rise by units.</summary>
/// <param name="Lids">1 when his eyes are shut.</param>
readonly record struct Pose(
    float Head = 0,
    float Left = 0,
    float Right = 0,
    float Up = 0,
    float Hat = 0,
    float Lids = 0
)
{
    public static Pose Between(Pose a, Pose b, float t) =>
        new(
            float.Lerp(a.Head, b.Head, t),
            float.Lerp(a.Left, b.Left, t),
            float.Lerp(a.Right, b.Right, t),
            float.Lerp(a.Up, b.Up, t),
            float.Lerp(a.Hat, b.Hat, t),
            float.Lerp(a.Lids, b.Lids, t)
        );
}

/// <summary>A picture of a guest's body, at its place in the whole drawing.</summary>
/// <param name="Corner">The upper left one.</param>
/// <param name="Turns">The point around which it turns.</param>
/// <param name="On">The part that takes it along.</param>
readonly record struct GuestPart(string Name, Vector2 Corner, Vector2 Turns = default, string? On = null);

/// <summary>What a guest is made of, from the back to the front, and how he moves.</summary>
/// <param name="Glance">So far his pupils go.</param>
sealed record GuestBody(
    string Name,
    Vector2 Size,
    Vector2 Eyes,
    float Glance,
    Func<Mood, float, Pose> Move,
    GuestPart[] Parts
)
{
    static readonly GuestBody[] all =
    [
        new(
            "heron",
            new(420, 608),
            new(254, 92),
            5,
            static (mood, t) =>
                mood switch
                {
                    Mood.Plays => new(Head: -30 * Beat(t, 9)),
                    Mood.Cheers => new(Head: 12 + Wave(t, 13, 6), Left: -48 + Wave(t, 19, 24), Up: 22 * Beat(t, 9)),
                    Mood.Sorry => new(Head: -22, Left: 4, Lids: .55f),
                    _ => new(Head: Wave(t, 1.1f, 4), Left: Wave(t, 1.7f, 2)),
                },
            [
                new("body", new(8, 82)),
                new("left", new(46, 288), new(214, 322)),
                new("head", new(66, 34), new(232, 118)),
                new("pupils", new(246, 82), On: "head"),
                new("lids", new(236, 74), new(254, 75), "head"),
            ]
        ),
        new(
            "crab",
            new(560, 496),
            new(280, 164),
            13,
            static (mood, t) =>
                mood switch
                {
                    Mood.Plays => new(Left: Wave(t, 8, 8), Right: -34, Up: -10),
                    Mood.Cheers => new(Left: Wave(t, 15, 24), Right: -Wave(t, 15, 24), Up: 26 * Beat(t, 10)),
                    Mood.Sorry => new(Left: 46, Right: -46, Up: -6, Lids: .5f),
                    _ => new(Left: Wave(t, 1.3f, 5), Right: Wave(t + 1, 1.5f, 4)),
                },
            [
                new("body", new(36, 160)),
                new("left", new(8, 34), new(94, 214)),
                new("right", new(392, 34), new(466, 214)),
                new("eyes", new(192, 126)),
                new("pupils", new(216, 150)),
                new("lids", new(192, 126), new(280, 129)),
                new("smile", new(214, 330)),
                new("frown", new(214, 330)),
            ]
        ),
        new(
            "octopus",
            new(540, 552),
            new(256, 222),
            13,
            static (mood, t) =>
                mood switch
                {
                    Mood.Plays => new(Head: -5, Left: 12, Right: Wave(t, 11, 26)),
                    Mood.Cheers => new(
                        Head: Wave(t, 9, 5),
                        Left: Wave(t, 14, 20),
                        Right: -Wave(t, 14, 20),
                        Up: 16 * Beat(t, 9),
                        Hat: 46 * Beat(t, 9)
                    ),
                    Mood.Sorry => new(Head: 7, Left: 26, Right: -26, Lids: .5f),
                    _ => new(Head: Wave(t, .9f, 2), Left: Wave(t, 1.2f, 6), Right: Wave(t + 1, 1.4f, 5)),
                },
            [
                new("body", new(20, 296)),
                new("left", new(26, 166), new(168, 320)),
                new("right", new(310, 152), new(342, 310)),
                new("head", new(106, 16), new(256, 350)),
                new("pupils", new(192, 206), On: "head"),
                new("lids", new(164, 182), new(256, 184), "head"),
                new("smile", new(214, 284), On: "head"),
                new("frown", new(214, 284), On: "head"),
                new("hat", new(124, 2), On: "head"),
            ]
        ),
        new(
            "seal",
            new(560, 480),
            new(280, 180),
            7,
            // He claps in front of his face, and hides it when a fish has got away.
            static (mood, t) =>
                mood switch
                {
                    Mood.Plays => new(Head: 4, Right: 14 * Beat(t, 9)),
                    Mood.Cheers => new(Head: Wave(t, 9, 4), Left: -132 + Wave(t, 17, 16), Right: 132 - Wave(t, 17, 16)),
                    Mood.Sorry => new(Head: Wave(t, 3, 2), Left: -140, Right: 140, Lids: 1),
                    _ => new(Head: Wave(t, 1, 3)),
                },
            [
                new("body", new(92, 254)),
                new("head", new(124, 46), new(280, 300)),
                new("pupils", new(190, 154), On: "head"),
                new("lids", new(188, 152), new(280, 154), "head"),
                new("hat", new(108, 38), On: "head"),
                new("left", new(8, 338), new(164, 376)),
                new("right", new(370, 338), new(396, 376)),
            ]
        ),
    ];

    public static GuestBody? Find(string name) => Array.Find(all, body => body.Name == name);

    public GuestPart PartOf(string part) => Array.Find(Parts, each => each.Name == part);

    static float Wave(float time, float speed, float width) => width * MathF.Sin(time * speed);

    /// <summary>From 0 to 1 and back, again and again.</summary>
    static float Beat(float time, float speed) => MathF.Abs(MathF.Sin(time * speed / 2));
}
