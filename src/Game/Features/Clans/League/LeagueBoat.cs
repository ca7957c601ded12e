using Tarnhook.Assets;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The boat of a clan in its league: the further out, the better the week has been.</summary>
public sealed class LeagueBoat : Component
{
    /// <summary>Where they sail.</summary>
    /// <param name="Sea">From the stern of the last to the bow of the first.</param>
    public readonly record struct Course(float Sea, float Length)
    {
        public const float Shore = 690;

        /// <summary>Of the stern, so far from the shore.</summary>
        public float Sailed(float way) => way * (Sea - Length);

        /// <summary>Half way from the stern of one to the bow of the next, from the left edge of the row.</summary>
        public float Between(float way, float next) => Shore + (Sailed(way) + Sailed(next) + Length) / 2;
    }

    /// <summary>In the rows of a page, and in those that are as wide as the window.</summary>
    public static readonly Course Near = new(640, 190),
        Far = new(1120, 250);

    static readonly string[] hulls = ["river", "fjord", "jungle", "tarn", "reef", "ocean"];

    public required LoadableImage boat;
    public required Node wake;
    public required PanelFace water;
    public required Course course;

    /// <param name="row">With its words at the left. They and its button come after this.</param>
    public static LeagueBoat Create(Node row, Course course)
    {
        var water = row.Panel(Fill.Inset(2, 2, 2, 2), Open);
        var wake = row.Box(Left(20).High(4).Along(Course.Shore), Colour.White with { A = .45f });
        var boat = row.Image(Left(course.Length).High(course.Length * 290 / 640).Along(Course.Shore).Up(4));
        boat.Node.Scale = new(-1, 1, 1);
        return boat.Node.Add(
            new LeagueBoat
            {
                boat = boat,
                wake = wake.Node,
                water = water,
                course = course,
            }
        );
    }

    /// <summary>Comes in from where one begins to read. The player's own clan sails in the light.</summary>
    /// <param name="way">1 for the clan that is furthest out, 0 for the last.</param>
    public void Sail(int place, bool isOwn, float way)
    {
        water.Look = isOwn ? Lit : Open;
        var hull = isOwn ? "lake" : hulls[place % hulls.Length];
        boat.Setup(LoadEntry.CreateFromResource($"boats/{hull}-sailed"));
        float sailed = course.Sailed(way),
            middle = Course.Shore + course.Length / 2,
            ahead = boat.Node.IsMirrored ? -1 : 1;
        boat.Node.Scale = new(-ahead, 1, 1);
        Sequence.Run(
            boat,
            Step.Anchored(boat, new(ahead * middle, 4), 0),
            Step.Anchored(boat, new(ahead * (middle + sailed), 4), .3f + .5f * way, Curve.EaseOut)
        );
        wake.Place(Left(sailed + 20).High(4).Along(Course.Shore).Up(4 - course.Length * .18f));
    }

    /// <summary>A line of floats from above to below, one between two rows each.</summary>
    public static Node Line(Node place, float apart, float first, Colour? tint = null)
    {
        var line = place.Child(Left(30), "Line");
        for (int i = 0; i < 9; i++)
        {
            var afloat = line.Picture(Top(30).Wide(30).Up(-first - i * apart), "ui/step-float");
            afloat.CatchesPointer = false;
            afloat.Tint = tint ?? Colour.White;
        }
        return line;
    }

    /// <summary>Of a row that is only water.</summary>
    static PanelLook Open =>
        Skin.Well with
        {
            Top = Skin.Ink with { A = 0 },
            Bottom = Skin.Ink with { A = 0 },
            Rim = Colour.White with { A = 0 },
            RimBelow = Colour.White with { A = 0 },
        };

    /// <summary>Of the player's own clan.</summary>
    static PanelLook Lit =>
        Open with
        {
            Top = Skin.Gold.Light with { A = .5f },
            Bottom = Skin.Gold.Body with { A = .4f },
        };
}
