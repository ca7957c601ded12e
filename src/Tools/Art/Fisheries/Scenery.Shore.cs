/*
 * Draws the foreground: meadow, boards, pebbles, masonry, water, and small objects. The scattering
 * methods share one pattern: each random shape is appended to one of a few StringBuilders, and
 * each builder is then passed to Path once, with later calls lying on top. Planks instead finishes
 * one board after another, and Tool and Boat pass fixed coloured parts to Figure, where any tool
 * kind but 0 and 1 gives the needle. The methods do not call each other, so the caller's order
 * decides what covers what.
 */
using System.Text;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>What lies at people's feet: flowers, pebbles, quay walls, the water of a harbour and its boats.</summary>
public sealed partial class Scenery
{
    /// <summary>Flowers in a meadow, smaller far up.</summary>
    public void Blossoms(double x0, double x1, double top, double foot, int count, params string[] colours)
    {
        // One builder per colour, matched by index in the last loop. At least one colour is needed
        // as soon as count is above zero.
        var flowers = colours.Select(_ => new StringBuilder()).ToArray();
        for (int i = 0; i < count; i++)
        {
            // The square root gathers flowers towards the foot: only a quarter of them fall in the
            // upper half. Size follows the same value, from 1.4 at the top to 4 at the foot.
            double near = Math.Sqrt(Between(0, 1)),
                size = 1.4 + near * 2.6;
            Puff(flowers[dice.Next(colours.Length)], Between(x0, x1), top + (foot - top) * near, size, size * .8);
        }
        for (int i = 0; i < colours.Length; i++)
            Path(flowers[i], colours[i], .95);
    }

    /// <summary>A meadow's blades, in no order, larger towards us.</summary>
    public void Grass(double x0, double x1, double top, double foot, int count)
    {
        StringBuilder[] tones = [new(), new(), new()];
        for (int i = 0; i < count; i++)
        {
            // Blades are 3.5 to 7 long at the top and 11 to 22 at the foot, again with more of
            // them near the foot.
            double near = Math.Sqrt(Between(0, 1)),
                x = Between(x0, x1),
                y = top + (foot - top) * near,
                l = (7 + near * 15) * Between(.5, 1),
                bend = Jitter(l * .6);
            // Each blade goes from the left of its base to the bent tip and back to the right. The
            // base is 2.7 wide at the top of the meadow and 4.7 at the foot.
            tones[dice.Next(3)]
                .Append(
                    $"M{Xy(x - 1.3 - near, y)}Q{Xy(x, y - l * .6)} {Xy(x + bend, y - l)}Q{Xy(x + 1.6, y - l * .5)} {Xy(x + 1.4 + near, y)}Z"
                );
        }
        Path(tones[0], "#6E9A44", .7);
        Path(tones[1], "#4C7C3A", .55);
        Path(tones[2], "#C6D67A", .75);
    }

    /// <summary>Boards side by side, as walls and floors have them.</summary>
    public void Planks(double x0, double x1, double top, double foot, double wide, string wood, string joint)
    {
        // Every board keeps its full width: from 0 to 100 with boards of 30, four are drawn and
        // the last ends at 120. wide must be above zero or the loop would not end.
        for (double x = x0; x < x1; x += wide)
        {
            // Each board is drawn up to 16 percent towards either the warm light tone or the joint
            // colour, so that neighbours can be told apart.
            string own = Mix(wood, dice.Next(2) == 0 ? "#FFE2B0" : joint, Between(0, .16));
            Shape($"M{Xy(x, top)}H{Num(x + wide)}V{Num(foot)}H{Num(x)}Z", own);
            StringBuilder grain = new();
            for (int i = 0; i < 9; i++)
            {
                // Grain starts at least 6 from either side, clear of the joint; this supposes
                // boards of 12 or more.
                double gx = x + Between(6, wide - 6),
                    gy = Between(top, foot),
                    l = Between(40, 190);
                grain.Append($"M{Xy(gx, gy)}q{Xy(Jitter(5), l / 2)} {Xy(Jitter(3), l)}q{Xy(3, -l / 2)} {Xy(0, -l)}Z");
            }
            Path(grain, joint, .4);
            // The joint takes the first 4 units of the board and the light edge the next 2.4. Both
            // come after the grain, so they stay unbroken.
            Shape($"M{Xy(x, top)}h4V{Num(foot)}h-4Z", joint);
            Shape($"M{Xy(x + 4, top)}h2.4V{Num(foot)}h-2.4Z", "#FFE2B0", .22);
        }
    }

    /// <summary>A tool on its nail: 0 a hammer, 1 a saw, 2 a net needle.</summary>
    public void Tool(double x, double y, double size, int kind) =>
        Figure(
            x,
            y,
            size,
            false,
            kind switch
            {
                0 =>
                [
                    ("M-4 0h8v92h-8Z", "#B98850"),
                    ("M-4 0h3v92h-3Z", "#E8C080"),
                    ("M-24 -6H22L28 6L22 18H-24Z", "#5C6C74"),
                    ("M-24 -6H22L24 -1H-24Z", "#C2D0D4"),
                ],
                1 =>
                [
                    ("M-10 0L14 0L22 96L10 104L8 96L2 98L1 90L-4 92L-4 82L-9 83L-8 70L-12 70Z", "#9CACB2"),
                    ("M-10 0L-2 0L14 98L10 104L8 96L2 98L1 90L-4 92L-4 82L-9 83L-8 70L-12 70Z", "#D2DEE0"),
                    ("M-16 -26Q0 -40 18 -26L16 4H-12Z", "#8A4A2A"),
                    ("M-7 -20Q1 -26 10 -19L9 -8H-5Z", "#4A2A1A"),
                ],
                _ =>
                [
                    ("M-8 0Q-16 50 -6 96L0 110L6 96Q16 50 8 0Q0 -12 -8 0Z", "#C99A62"),
                    ("M-8 0Q-16 50 -6 96L-1 104Q-8 50 -2 -6Z", "#F0CE92"),
                    ("M-3 24h6v44h-6Z", "#5A3826"),
                ],
            }
        );

    /// <summary>
    /// Even indexes become lit pebbles and odd ones dark, half and half. Each is flattened to .4 of
    /// its size, and the lit ones are painted last, over the dark.
    /// </summary>
    public void Pebbles(double x0, double x1, double top, double foot, int count, string lit, string dark)
    {
        StringBuilder a = new(),
            b = new();
        for (int i = 0; i < count; i++)
        {
            double size = Between(2, 6);
            Puff(i % 2 == 0 ? a : b, Between(x0, x1), Between(top + 2, foot - 2), size, size * .4);
        }
        Path(b, dark, .55);
        Path(a, lit, .7);
    }

    /// <summary>A long wall of hewn stones.</summary>
    public void Wall(double x0, double x1, double top, double high, string stone, string joint)
    {
        string outline = $"M{Xy(x0, top)}H{Num(x1)}v{Num(high)}H{Num(x0)}Z";
        // The whole wall is filled with the joint colour first; the joints are simply what the
        // stones leave uncovered.
        Shape(outline, joint);
        StringBuilder[] tones = [new(), new(), new()];
        const double Row = 21;
        // Odd rows start 24 further left, so upright joints do not line up at the start of the
        // wall. A height of 50 gives three rows, at 0, 21 and 42.
        for (int row = 0; row * Row < high; row++)
        for (double x = x0 - row % 2 * 24; x < x1; )
        {
            double wide = Between(36, 66),
                y = top + row * Row;
            // Stones are set in by 2 on the left, right and top and are 17 high in a row of 21,
            // which leaves joints about 4 wide. The small slant at the right keeps them from
            // looking ruled.
            tones[dice.Next(3)].Append($"M{Xy(x + 2, y + 2)}H{Num(x + wide - 2)}l1 {Num(Row - 4)}H{Num(x + 1)}Z");
            // The only place where x moves on, as the loop header has no step of its own.
            x += wide;
        }
        Path(tones[0], stone);
        Path(tones[1], Mix(stone, "#FFF0D0", .28));
        Path(tones[2], Mix(stone, joint, .4));
        // A green tint over the lower 40 percent, laid last so that it colours stones and joints
        // alike.
        Shape($"M{Xy(x0, top + high * .6)}H{Num(x1)}V{Num(top + high)}H{Num(x0)}Z", "#2E5A4E", .38);
    }

    /// <summary>Strokes of light and shade on calm water, longer and broader towards us.</summary>
    public void Ripples(double x0, double x1, double top, double foot, int count, string glint, string lit, string dark)
    {
        StringBuilder a = new(),
            b = new(),
            c = new();
        for (int i = 0; i < count; i++)
        {
            // The power of 1.2 draws strokes slightly towards the far edge: .5 becomes about .44.
            // Length grows from 14 to at most 124, thickness from 1 to 5.4.
            double near = Math.Pow(Between(0, 1), 1.2),
                long_ = 14 + near * Between(30, 110),
                thick = 1 + near * 4.4;
            // The test for nine must come first, or index 18 would count as merely even. Of 18
            // strokes, two are glints, eight lit and eight dark.
            Lens(
                i % 9 == 0 ? a
                    : i % 2 == 0 ? b
                    : c,
                Between(x0, x1),
                top + 6 + (foot - top) * near,
                long_,
                thick
            );
        }
        // Dark first and glints last, so the few bright strokes are never covered by the others.
        Path(c, dark, .34);
        Path(b, lit, .3);
        Path(a, glint, .55);
    }

    /// <summary>A moored rowing boat with its mirror image.</summary>
    public void Boat(double x, double y, double size, string paint) =>
        Figure(
            x,
            y,
            size,
            false,
            ("M-84 6Q0 30 84 6Q60 44 0 46Q-60 44 -84 6Z", "#0B3A48"),
            ("M-92 -26Q-60 -18 0 -17T94 -30Q84 8 52 14H-50Q-80 8 -92 -26Z", paint),
            ("M-92 -26Q-60 -18 0 -17T94 -30L93 -23Q60 -12 0 -10T-91 -19Z", "#FFF0CE"),
            ("M-80 -20Q0 -8 82 -22Q60 -4 0 -3T-80 -20Z", "#5A3826"),
            ("M-44 -13h22v7h-22ZM16 -13h24v7h-24Z", "#E2B06C"),
            ("M-82 2Q0 14 78 0Q70 12 52 14H-50Q-74 12 -82 2Z", "#10262E")
        );
}
