/*
 * Draws houses, towers and the things around them as SVG paths in sheet units, where y grows
 * downwards. Gable builds a House, paints it and hands it back; Door and Chimney ask that House
 * for places on the sheet, and Window takes one of its wall mappings. What is drawn later covers
 * what came before, so the order of calls matters. Small pieces of one tone are gathered in a
 * StringBuilder and painted with one Path. The dice are shared, so an extra draw shifts those
 * after it.
 */
using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>Houses, and what stands around them.</summary>
public sealed partial class Scenery
{
    /// <summary>What a house is built of. Its gable lies in the light, its long side in the shade.</summary>
    public readonly record struct Built(string Wall, string Shade, string Roof, string Trim, bool Stone = false);

    /// <summary>One house on the sheet, so that doors and windows can be put into its walls.</summary>
    public sealed class House
    {
        /// <summary>
        /// X and Foot are the gable's lower left corner. Front and Side are widths on the sheet,
        /// Wall is the height of the eaves, and Roof is counted from there, so the ridge lies Wall
        /// + Roof above the ground.
        /// </summary>
        public required double X { get; init; }
        public required double Foot { get; init; }
        public required double Front { get; init; }
        public required double Side { get; init; }
        public required double Wall { get; init; }
        public required double Roof { get; init; }

        /// <summary>
        /// How much higher the far end of the long side stands on the sheet: 20 for a Side of 200.
        /// OnSide also shrinks heights by 7 percent towards that end, so a wall of 100 is drawn 93
        /// high there.
        /// </summary>
        double Rise => Side * .1;

        /// <summary>A place on the gable: 0 left to 1 right, and units above the ground.</summary>
        public (double X, double Y) OnFront(double along, double up) => (X + along * Front, Foot - up);

        /// <summary>A place on the long side: 0 near to 1 far.</summary>
        public (double X, double Y) OnSide(double along, double up) =>
            (X + Front + along * Side, Foot - along * Rise - up * (1 - .07 * along));

        /// <summary>A place on the roof: 0 near to 1 far, 0 the eaves to 1 the ridge.</summary>
        public (double X, double Y) OnRoof(double along, double up)
        {
            const double Over = 13;
            // The roof overhangs the wall at both ends: along 0 becomes -.06 and along 1 becomes
            // 1.04 of the long side.
            double reach = -.06 + along * 1.1;
            var eaves = OnSide(reach, Wall - Over * .7);
            (double X, double Y) ridge = (
                X + Front / 2 + reach * Side,
                Foot - reach * Rise - (Wall + Roof) * (1 - .07 * reach)
            );
            // A straight line from eaves to ridge. up may pass 1, as it does in Shingles to lift
            // the ridge strip above the roof.
            return (eaves.X + Over + (ridge.X - eaves.X - Over) * up, eaves.Y + (ridge.Y - eaves.Y) * up);
        }
    }

    /// <summary>A gabled house, seen a little from its left: planks or stones, a roof in rows of shingles.</summary>
    public House Gable(double x, double foot, double front, double side, double wall, double roof, Built of)
    {
        var house = new House
        {
            X = x,
            Foot = foot,
            Front = front,
            Side = side,
            Wall = wall,
            Roof = roof,
        };
        string gable = Poly(
            house.OnFront(0, 0),
            house.OnFront(0, wall),
            house.OnFront(.5, wall + roof),
            house.OnFront(1, wall),
            house.OnFront(1, 0)
        );
        string flank = Poly(house.OnSide(0, 0), house.OnSide(0, wall), house.OnSide(1, wall), house.OnSide(1, 0));
        Shape(flank, of.Shade);
        Boards(flank, house.OnSide, wall, side, of.Stone, of.Shade, Mix(of.Shade, "#0E2A36", .45), .4);
        // The shadow of the eaves on the top fifth of the long side: from 80 to 100 on a wall of
        // 100.
        Shape(
            Poly(house.OnSide(0, wall), house.OnSide(1, wall), house.OnSide(1, wall * .8), house.OnSide(0, wall * .8)),
            "#0E2430",
            .38
        );
        Shape(gable, of.Wall);
        // Laid as high as the ridge over the full width; Inside then cuts the boards to the
        // gable's slopes.
        Boards(gable, house.OnFront, wall + roof, front, of.Stone, of.Wall, Mix(of.Wall, of.Shade, .7), .5);
        Shape(
            Poly(
                house.OnFront(0, wall),
                house.OnFront(.5, wall + roof),
                house.OnFront(1, wall),
                house.OnFront(1, wall - 14),
                house.OnFront(.5, wall + roof - 22),
                house.OnFront(0, wall - 14)
            ),
            Mix(of.Shade, "#0E2430", .3),
            .5
        );
        Shingles(house, of.Roof);
        Barge(house, of.Trim);
        // grass grows against the walls
        Tufts(x - 8, x + front + 4, foot + 3, 15);
        return house;
    }

    /// <summary>
    /// Covers a wall with planks or stones. at takes a share of the wall's width and a height in
    /// units, so the pattern follows the wall's slant; dividing by wide turns units into shares.
    /// Pieces may run past the edges, since Inside holds them to the outline. alpha bears on planks
    /// only.
    /// </summary>
    void Boards(
        string outline,
        Func<double, double, (double X, double Y)> at,
        double high,
        double wide,
        bool stone,
        string own,
        string line,
        double alpha
    ) =>
        Inside(
            outline,
            () =>
            {
                StringBuilder lines = new(),
                    lit = new(),
                    dark = new();
                if (stone)
                {
                    const double Row = 17;
                    // Odd rows start 13 units further in, half of 26, so that the joints are
                    // staggered.
                    for (int row = 0; row * Row < high; row++)
                    for (double u = row % 2 * .5 * 26 / wide - .02; u < 1; )
                    {
                        double long_ = Between(20, 36) / wide,
                            up = row * Row;
                        string one = Poly(
                            at(u + 1.6 / wide, up + 1.6),
                            at(u + 3 / wide, up + Row - 2),
                            at(u + long_ - 2.4 / wide, up + Row - 1.6),
                            at(u + long_ - 1.6 / wide, up + 2)
                        );
                        (
                            dice.Next(3) switch
                            {
                                0 => lit,
                                1 => dark,
                                _ => lines,
                            }
                        ).Append(one);
                        u += long_;
                    }
                    // The whole wall gets the joint colour first, and the gaps between the stones
                    // let it show. In this branch lines holds the stones in the wall's own colour.
                    Shape(outline, line);
                    Path(lines, own);
                    Path(lit, Mix(own, "#FFF0D2", .22));
                    Path(dark, Mix(own, line, .35));
                    return;
                }
                double plank = 15 / wide;
                for (double u = 0; u < 1; u += plank)
                {
                    string board = Poly(at(u, 0), at(u, high), at(u + plank, high), at(u + plank, 0));
                    // A third of the planks turn lit, half of the rest dark, and the remaining
                    // third keep the wall's fill.
                    if (dice.Next(3) == 0)
                        lit.Append(board);
                    else if (dice.Next(2) == 0)
                        dark.Append(board);
                    lines.Append(Poly(at(u, 0), at(u, high), at(u + 1.7 / wide, high), at(u + 1.7 / wide, 0)));
                }
                Path(lit, Mix(own, "#FFF0D2", .3), alpha);
                Path(dark, Mix(own, line, .4), alpha);
                Path(lines, line, alpha + .25);
            }
        );

    void Shingles(House house, string roof)
    {
        string plane = Poly(house.OnRoof(0, 0), house.OnRoof(0, 1), house.OnRoof(1, 1), house.OnRoof(1, 0));
        string shade = Mix(roof, "#0C2230", .5);
        Shape(plane, shade);
        // The length of the slope as seen on the gable, with the ridge over the middle of Front. A
        // Roof of 90 and a Front of 240 give 150, and so 12 rows.
        double slope = Math.Sqrt(house.Roof * house.Roof + house.Front * house.Front / 4);
        int rows = Math.Max(5, (int)(slope / 12));
        StringBuilder[] tones = [new(), new(), new()];
        string[] colours = [Mix(roof, shade, .35), roof, Mix(roof, "#FFE9BE", .24)];
        for (int row = 0; row < rows; row++)
        {
            // A shingle fills 84 percent of its row and the shaded plane shows through the rest:
            // of 12 rows, row 3 runs from .25 to .32.
            double low = row / (double)rows,
                high = (row + .84) / rows;
            for (double u = row % 2 * -.5 * 17 / house.Side; u < 1; )
            {
                // u and next stay unclamped to keep the row's rhythm; only from and to are cut to
                // the roof. sag tilts the lower edge, one corner up and the other down.
                double next = u + Between(13, 21) / house.Side,
                    from = Math.Clamp(u + 1.2 / house.Side, 0, 1),
                    to = Math.Clamp(next, 0, 1),
                    sag = Jitter(.09 / rows);
                // A shingle cut down to nothing is skipped. Tones run from dark 0 to light 2, and
                // low * .9 makes light ones likelier near the ridge.
                if (to > from)
                    tones[Math.Clamp((int)(Between(0, 2.2) + low * .9), 0, 2)]
                        .Append(
                            Poly(
                                house.OnRoof(from, low + sag),
                                house.OnRoof(from, high),
                                house.OnRoof(to, high),
                                house.OnRoof(to, low - sag)
                            )
                        );
                u = next;
            }
        }
        for (int i = 0; i < tones.Length; i++)
            Path(tones[i], colours[i]);
        // the ridge catches the light
        Shape(
            Poly(house.OnRoof(0, 1.02), house.OnRoof(1, 1.02), house.OnRoof(1, .95), house.OnRoof(0, .95)),
            Mix(roof, "#FFF0CE", .6)
        );
    }

    /// <summary>The boards along the gable's edges, wider than the wall.</summary>
    void Barge(House house, string trim)
    {
        // The ends carry the gable's slope on past the wall. The roof falls its whole height over
        // .5 of Front, so .1 further out is a fifth of Roof further down; the 4 and 5 lift the
        // boards above the wall's edge.
        var left = house.OnFront(-.1, house.Wall - house.Roof * .2 + 4);
        var top = house.OnFront(.5, house.Wall + house.Roof + 5);
        var right = house.OnFront(1.1, house.Wall - house.Roof * .2 + 4);
        const double Deep = 13;
        // Both boards are painted in shade, then the left one again in plain trim, as it faces the
        // light.
        Shape(
            Poly(left, top, right, (right.X, right.Y + Deep), (top.X, top.Y + Deep * 1.35), (left.X, left.Y + Deep)),
            Mix(trim, "#123040", .28)
        );
        Shape(Poly(left, top, (top.X, top.Y + Deep * 1.35), (left.X, left.Y + Deep)), trim);
        Shape(Poly(left, top, (top.X, top.Y + 3.4), (left.X, left.Y + 3)), "#FFF6DC", .85);
    }

    /// <summary>A window in a wall, lit from inside, with a frame and perhaps a box of flowers.</summary>
    public void Window(
        Func<double, double, (double X, double Y)> at,
        double along,
        double up,
        double wide,
        double high,
        string frame,
        string? flowers = null,
        string glass = "#FFD680"
    )
    {
        // A rectangle in shares of the window, v upwards; values outside 0 to 1 reach past the
        // glass. along and wide are shares of the wall, up and high are units: wide .2 on a Front
        // of 200 is 40 units. Going through at makes it fit either wall.
        string Pane(double u0, double v0, double u1, double v1) =>
            Poly(
                at(along + wide * u0, up + high * v0),
                at(along + wide * u0, up + high * v1),
                at(along + wide * u1, up + high * v1),
                at(along + wide * u1, up + high * v0)
            );
        Shape(Pane(-.16, -.1, 1.16, 1.12), "#1D2A30", .55);
        Shape(Pane(-.12, -.08, 1.12, 1.08), frame);
        Shape(Pane(0, 0, 1, 1), "#6B3A1E");
        Shape(Pane(.05, .04, .95, .96), glass);
        Shape(Pane(.05, .5, .95, .96), "#FFF1C4", .55);
        Shape(Pane(.46, 0, .54, 1) + Pane(0, .46, 1, .54), frame);
        if (flowers is null)
            return;
        Shape(Pane(-.2, -.26, 1.2, -.06), "#6E4426");
        StringBuilder green = new(),
            bloom = new();
        for (int i = 0; i < 16; i++)
        {
            var p = at(along + wide * Between(-.2, 1.2), up + high * Between(-.12, .06));
            Puff(green, p.X, p.Y, 4, 3);
            if (i % 2 == 0)
                Puff(bloom, p.X, p.Y - 3, 3, 2.6);
        }
        Path(green, "#4C7A34");
        Path(bloom, flowers);
    }

    /// <summary>A round-topped door; open ones glow.</summary>
    public void Door(House house, double along, double wide, double high, string leaf, bool open = false)
    {
        // along is the door's left edge and foot its middle. wide is a share of the gable: .2 of a
        // Front of 200 makes half 20.
        double half = wide * house.Front / 2;
        var foot = house.OnFront(along + wide / 2, 0);
        // The doorway, wider by grow on each side. The curve's control point lies as far above
        // high as its ends lie below, so with grow 0 the arch peaks exactly at high. Painting from
        // large to small leaves a rim of each.
        string Arch(double grow) =>
            $"M{Xy(foot.X - half - grow, foot.Y)}V{Num(foot.Y - high + half * .7)}Q{Xy(foot.X, foot.Y - high - half * .7 - grow * 1.6)} {Xy(foot.X + half + grow, foot.Y - high + half * .7)}V{Num(foot.Y)}Z";
        Shape(Arch(6), "#E9D9B4");
        Shape(Arch(2), "#2A1A14");
        if (open)
        {
            Shape(Arch(0), "#8A4A1C");
            // A little wider than the doorway, but faded to nothing at its rim, so the glow has no
            // hard edge.
            Disc(
                foot.X,
                foot.Y - high * .42,
                half * 1.05,
                Round(
                    foot.X,
                    foot.Y - high * .42,
                    half * 1.05,
                    (0, "#FFE6A0", 1),
                    (.6, "#FFB048", .8),
                    (1, "#C05A1C", 0)
                )
            );
        }
        else
        {
            Shape(Arch(0), leaf);
            for (double x = -half + 5; x < half - 2; x += 7)
                Shape($"M{Xy(foot.X + x, foot.Y)}h1.5v{Num(-high * .92)}h-1.5Z", "#20120C", .4);
            Disc(foot.X + half * .55, foot.Y - high * .42, 2.6, "#FFD26A");
        }
        Shape(
            $"M{Xy(foot.X - half - 12, foot.Y + 8)}L{Xy(foot.X - half - 7, foot.Y - 1)}H{Num(foot.X + half + 7)}L{Xy(foot.X + half + 12, foot.Y + 8)}Z",
            "#C9BCA0"
        );
        Shape(
            $"M{Xy(foot.X - half - 12, foot.Y + 8)}H{Num(foot.X + half + 12)}v5H{Num(foot.X - half - 12)}Z",
            "#7D7868"
        );
    }

    /// <summary>A chimney on the roof. Its smoke rises in the game.</summary>
    public void Chimney(House house, double along, double up, double high, string stone = "#8C7A6C")
    {
        var foot = house.OnRoof(along, up);
        const double Wide = 22;
        double top = foot.Y - high;
        // The lit face takes 55 percent of the width, and the shaded one starts where it ends.
        // Their lower edges slant to sit on the roof.
        Shape(
            $"M{Xy(foot.X - Wide / 2, foot.Y + 6)}V{Num(top)}h{Num(Wide * .55)}V{Num(foot.Y + 10)}Z",
            Mix(stone, "#FFE9C8", .35)
        );
        Shape(
            $"M{Xy(foot.X + Wide * .05, foot.Y + 10)}V{Num(top)}h{Num(Wide * .45)}V{Num(foot.Y + 4)}Z",
            Mix(stone, "#12303E", .4)
        );
        Shape($"M{Xy(foot.X - Wide / 2 - 4, top)}h{Num(Wide + 8)}v7h{Num(-Wide - 8)}Z", Mix(stone, "#FFF2DA", .55));
    }

    /// <summary>A round tower with a pointed roof.</summary>
    /// <returns>Where the point ends.</returns>
    public (double X, double Y) Tower(double x, double foot, double wide, double high, double roof, Built of)
    {
        // x is the tower's middle here, not a left corner as in Gable.
        double half = wide / 2;
        string body =
            $"M{Xy(x - half, foot)}L{Xy(x - half * .9, foot - high)}H{Num(x + half * .9)}L{Xy(x + half, foot)}Q{Xy(x, foot + half * .3)} {Xy(x - half, foot)}Z";
        Shape(body, of.Wall);
        // A flat mapping will do, as the outline cuts the stones. It starts 8 units below foot,
        // into the curved base, and high + 14 ends 6 units above the top.
        Boards(
            body,
            (u, v) => (x - half + u * wide, foot + 8 - v),
            high + 14,
            wide,
            true,
            of.Wall,
            Mix(of.Wall, of.Shade, .6),
            .5
        );
        // round: the shade grows to the right
        for (int i = 0; i < 5; i++)
            Shape(
                $"M{Xy(x + half * (.05 + i * .19), foot + half * .12)}L{Xy(x + half * (.04 + i * .17), foot - high)}H{Num(x + half * .9)}L{Xy(x + half, foot)}Z",
                of.Shade,
                .26
            );
        Shape(
            $"M{Xy(x - half * .95, foot - high + 26)}L{Xy(x - half * .9, foot - high)}H{Num(x + half * .9)}L{Xy(x + half * .95, foot - high + 26)}Q{Xy(x, foot - high + 40)} {Xy(x - half * .95, foot - high + 26)}Z",
            "#0E2430",
            .32
        );
        // The roof reaches 28 percent past the wall and starts 6 units below its top, which hides
        // the seam.
        double eaves = half * 1.28,
            y = foot - high + 6;
        string shade = Mix(of.Roof, "#0C2230", .5);
        (double X, double Y) top = (x, y - roof);
        Shape(
            $"M{Xy(x - eaves, y)}L{Xy(top.X, top.Y)}L{Xy(x + eaves, y)}Q{Xy(x, y + half * .34)} {Xy(x - eaves, y)}Z",
            shade
        );
        int rows = Math.Max(5, (int)(roof / 12));
        StringBuilder[] tones = [new(), new(), new()];
        string[] colours = [Mix(of.Roof, shade, .45), of.Roof, Mix(of.Roof, "#FFE9BE", .34)];
        for (int row = 0; row < rows; row++)
        {
            double low = row / (double)rows,
                high2 = (row + .84) / rows;
            // Rows hold fewer shingles towards the point, but at least 3: with eaves of 64 the
            // lowest has 8 and one half way up has 4.
            int count = Math.Max(3, (int)(eaves * 2 * (1 - low) / 15));
            for (int i = 0; i < count; i++)
            {
                (double, double) At(double u, double v)
                {
                    // Maps shares across and upwards onto the cone. Its half width shrinks to 0 at
                    // the point, and the root bends each row like half an ellipse, by half * .17
                    // in the middle of the eaves, just as the roof's lower curve does. Max keeps a
                    // negative number from under the root.
                    double reach = eaves * (1 - v);
                    double a = u * 2 - 1;
                    return (x + a * reach, y - roof * v + Math.Sqrt(Math.Max(0, 1 - a * a)) * half * .17 * (1 - v));
                }
                double u0 = (i + .04) / count,
                    u1 = (i + .96) / count;
                // The light comes from the left: u0 near 0 gives about 2.6, the light tone, and .8
                // about .5, the dark one.
                tones[Math.Clamp((int)((1 - u0) * 2.6 + Jitter(.5)), 0, 2)]
                    .Append(Poly(At(u0, low), At(u0, high2), At(u1, high2), At(u1, low)));
            }
        }
        for (int i = 0; i < tones.Length; i++)
            Path(tones[i], colours[i]);
        Shape($"M{Xy(top.X - 2, top.Y + 6)}V{Num(top.Y - 20)}h4V{Num(top.Y + 6)}Z", "#4A3A30");
        Disc(top.X, top.Y - 20, 4.4, "#FFD26A");
        Tufts(x - half - 4, x + half + 4, foot + 8, 14);
        return (top.X, top.Y - 24);
    }

    /// <summary>
    /// (x, y) is the foot of the pole, which rises 1.5 times size: 60 for a size of 40. The cloth
    /// reaches 1.7 times size to the right and ends in a notch.
    /// </summary>
    public void Flag(double x, double y, double size, string colour)
    {
        Shape($"M{Xy(x - 1.6, y)}h3.2v{Num(-size * 1.5)}h-3.2Z", "#5A4230");
        Shape(
            $"M{Xy(x + 1, y - size * 1.5)}Q{Xy(x + size * .5, y - size * 1.74)} {Xy(x + size * .9, y - size * 1.44)}T{Xy(x + size * 1.7, y - size * 1.4)}L{Xy(x + size * 1.34, y - size * 1.12)}L{Xy(x + size * 1.66, y - size * .84)}Q{Xy(x + size * 1.1, y - size * .7)} {Xy(x + size * .8, y - size * .86)}T{Xy(x + 1, y - size * .8)}Z",
            colour
        );
        Shape(
            $"M{Xy(x + 1, y - size * 1.5)}Q{Xy(x + size * .5, y - size * 1.74)} {Xy(x + size * .9, y - size * 1.44)}L{Xy(x + size * .9, y - size * 1.28)}Q{Xy(x + size * .5, y - size * 1.5)} {Xy(x + 1, y - size * 1.3)}Z",
            "#FFF4DC",
            .5
        );
    }

    /// <summary>A stack of round timber, seen from its ends.</summary>
    public void Logs(double x, double foot, double size, int rows)
    {
        // Each row has one log fewer than the row below: 3 rows make 3 + 2 + 1. A log's side runs
        // off to the right, so going from left to right lets the next log's end cover it.
        for (int row = 0; row < rows; row++)
        for (int i = 0; i < rows - row; i++)
        {
            // Half a log sideways and .86 of one upwards puts each log into the hollow between two
            // below.
            double cx = x + (i + row * .5) * size * 1.02,
                cy = foot - size * .48 - row * size * .86;
            Shape(
                $"M{Xy(cx, cy - size / 2)}l{Xy(size * 1.5, -size * .16)}v{Num(size)}l{Xy(-size * 1.5, size * .16)}Z",
                "#5A3A26"
            );
            Shape(
                $"M{Xy(cx, cy - size / 2)}l{Xy(size * 1.5, -size * .16)}v{Num(size * .3)}l{Xy(-size * 1.5, size * .16)}Z",
                "#A87848"
            );
            Disc(cx, cy, size / 2, "#7A4C2A");
            Disc(cx, cy, size * .43, "#F0CE92");
            Disc(cx + size * .02, cy + size * .02, size * .3, "#DDB06E");
            Disc(cx + size * .02, cy + size * .02, size * .16, "#F0CE92");
        }
    }

    /// <summary>
    /// x is the middle and size the height. The sides bulge half way to their control points at
    /// 1.34, so the belly is 1.17 times as wide as the ends.
    /// </summary>
    public void Barrel(double x, double foot, double size)
    {
        double w = size * .4;
        Shape(
            $"M{Xy(x - w, foot)}Q{Xy(x - w * 1.34, foot - size / 2)} {Xy(x - w, foot - size)}H{Num(x + w)}Q{Xy(x + w * 1.34, foot - size / 2)} {Xy(x + w, foot)}Z",
            "#8A5A34"
        );
        Shape(
            $"M{Xy(x - w, foot)}Q{Xy(x - w * 1.34, foot - size / 2)} {Xy(x - w, foot - size)}H{Num(x - w * .3)}Q{Xy(x - w * .45, foot - size / 2)} {Xy(x - w * .3, foot)}Z",
            "#C88E56"
        );
        Shape(
            $"M{Xy(x + w * .4, foot)}Q{Xy(x + w * .55, foot - size / 2)} {Xy(x + w * .4, foot - size)}H{Num(x + w)}Q{Xy(x + w * 1.34, foot - size / 2)} {Xy(x + w, foot)}Z",
            "#54341E"
        );
        foreach (double at in (double[])[.2, .78])
            Shape(
                $"M{Xy(x - w * 1.14, foot - size * at)}H{Num(x + w * 1.14)}v{Num(-size * .09)}H{Num(x - w * 1.14)}Z",
                "#3A4A50"
            );
        Shape(
            $"M{Xy(x - w, foot - size)}Q{Xy(x, foot - size * 1.12)} {Xy(x + w, foot - size)}Q{Xy(x, foot - size * .9)} {Xy(x - w, foot - size)}Z",
            "#E0AE74"
        );
    }

    /// <summary>A lantern on a post.</summary>
    public void Lantern(double x, double foot, double high)
    {
        // The glow comes first, so that post and lamp stand in front of it.
        Disc(x, foot - high - 10, 46, Round(x, foot - high - 10, 46, (0, "#FFE6A0", .6), (1, "#FFC860", 0)));
        Shape($"M{Xy(x - 2.6, foot)}V{Num(foot - high)}h5.2V{Num(foot)}Z", "#3E2C22");
        Shape($"M{Xy(x - 8, foot - high)}L{Xy(x - 6, foot - high - 18)}h12L{Xy(x + 8, foot - high)}Z", "#FFDC84");
        Shape(
            $"M{Xy(x - 11, foot - high - 17)}L{Xy(x, foot - high - 28)}L{Xy(x + 11, foot - high - 17)}ZM{Xy(x - 10, foot - high)}h20v4h-20Z",
            "#2E2A2C"
        );
    }

    /// <summary>Blades of grass along a line.</summary>
    public void Tufts(double x0, double x1, double y, double high, double density = .34)
    {
        StringBuilder dark = new(),
            lit = new();
        // One blade every 1 / density units: by default about 3, so some 34 on a line of 100.
        // density must be above 0, since with a negative step x would never reach x1. Nothing
        // grows if x1 is not past x0.
        for (double x = x0; x < x1; x += 1 / density)
        {
            double l = high * Between(.35, 1),
                bend = Jitter(l * .5);
            (dice.Next(3) == 0 ? lit : dark).Append(
                $"M{Xy(x - 1.6, y + 2)}Q{Xy(x, y - l * .6)} {Xy(x + bend, y - l)}Q{Xy(x + 1.8, y - l * .5)} {Xy(x + 1.8, y + 2)}Z"
            );
        }
        Path(dark, "#4E7A3A");
        Path(lit, "#B9CE68");
    }
}
