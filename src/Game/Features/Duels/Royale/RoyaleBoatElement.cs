using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Somebody of a battle royale in his boat. A free place is a ring on the water.</summary>
public sealed class RoyaleBoatElement : Component
{
    /// <param name="X">Of its keel, from the middle of the stage.</param>
    /// <param name="Names">How large these are.</param>
    public readonly record struct Mooring(float X, float Y, float Size = 1, float Names = 1);

    const float Width = 344,
        Height = Width * 290 / 640,
        Face = 156;

    static readonly string[] hulls = ["reef", "lake", "ocean", "river", "jungle", "tarn", "fjord"];

    /// <summary>The player's own in front, the others around the middle; in the order in which they come.</summary>
    public static readonly IReadOnlyList<Mooring> Round =
    [
        new(0, -322),
        new(-458, 138, .76f),
        new(0, 184, .72f),
        new(732, -32, .86f),
        new(-732, -32, .86f),
        new(455, 138, .76f),
        new(-492, -256, .96f),
        new(492, -256, .96f),
        new(-850, 196, .66f),
        new(850, 196, .66f),
    ];

    public required Node boat;
    public required Node ring;
    public required PlayerAvatarView avatar;
    public required LoadableImage face;
    public required Node unknown;
    public required Label level;
    public required Label nameText;
    public required Node crown;
    public required CanvasGroup group;

    public static List<RoyaleBoatElement> BuildAll(INode stage)
    {
        List<RoyaleBoatElement> boats = [Build(stage, hulls[0])];
        Fit(boats, Round.Count);
        return boats;
    }

    /// <summary>A boat for each. More than usual lie in rows on both sides, closer together.</summary>
    internal static void Fit(List<RoyaleBoatElement> boats, int people)
    {
        while (boats.Count < people)
        {
            var boat = Build(boats[0].Node.Parent!, hulls[boats.Count % hulls.Length]);
            // Not above what is written there.
            boat.Node.SiblingIndex = boats[^1].Node.SiblingIndex + 1;
            boats.Add(boat);
        }
        foreach (var (index, boat) in boats.Index())
            boat.Moor(people <= Round.Count && index < Round.Count || index == 0 ? Round[index] : InRows(index - 1));
    }

    static Mooring InRows(int other)
    {
        const int InRow = 6;
        var (row, place) = Math.DivRem(other, InRow);
        return new((place % 2 == 0 ? -1 : 1) * (440 + 205 * (place / 2)), 120 - 140 * row, .5f + .03f * row, .64f);
    }

    internal static RoyaleBoatElement Build(INode stage, string hull)
    {
        var place = stage.Node.Child(Centre(Width, 300).Turn(.5f, 0), "Boat");
        var ring = place.Child(Bottom(72).Wide(250).Up(-8), "Free");
        ring.Add(new FreePlaceFace());
        ring.Picture(Centre(46, 46).Up(8), "ui/step-float").CatchesPointer = false;
        var boat = place.Child(Fill, "Hull");
        boat.Picture(Bottom(Height).Up(-6), $"boats/{hull}-sailed").CatchesPointer = false;
        var head = boat.Child(Bottom(Face).Wide(Face).Up(56), "Face");
        var unknown = head.Panel(Fill, Skin.Tile with { Radius = 999, Edge = 5, EdgeColour = Skin.Cream });
        unknown.Icon(Fill.Inset(32, 32, 32, 32), "friends");
        var face = head.Image(Fill);
        var avatar = head.Put(PlayerAvatarView.Element, Fill);
        return place.Add(
            new RoyaleBoatElement
            {
                boat = boat,
                ring = ring,
                unknown = unknown.Node,
                face = face,
                avatar = avatar,
                level = head.Level(Spot(1, 0, 60, 64).Along(8).Up(-10)),
                crown = head.Icon(Top(84).Wide(84).Up(62), "crown").Node,
                nameText = place.Text(Top(50).Wide(330).Up(-306), Skin.Text.Value.Sized(33).Edged()),
                group = boat.Add(new CanvasGroup()),
            }
        );
    }

    public void Moor(Mooring at)
    {
        Node.AnchoredPosition = new(at.X, at.Y);
        Node.Scale = new(at.Size, at.Size, 1);
        // Names are as large as near ones.
        nameText.Node.Scale = new(at.Names / at.Size, at.Names / at.Size, 1);
    }

    /// <summary>Of the room: free, taken, or taken by somebody who has a face already.</summary>
    public void ShowSeat(bool isTaken, ILoadEntry? who)
    {
        var hasCome = isTaken && !boat.Active;
        (boat.Active, ring.Active) = (isTaken, !isTaken);
        (avatar.Node.Active, level.Node.Parent!.Active, crown.Active) = (false, false, false);
        nameText.Text = "";
        face.Node.Active = who is not null;
        unknown.Active = who is null;
        face.Setup(who);
        if (!hasCome)
            return;
        Sound.PlaySoundEffect(SoundName.FISH_OUT_COUNTER);
        RowIn(0);
    }

    /// <param name="showsLevel">The design may hide it.</param>
    public void Show(PlayerProfileModel player, string name, bool isMe, bool showsLevel)
    {
        (boat.Active, ring.Active, unknown.Active, face.Node.Active, crown.Active) = (true, false, false, false, false);
        level.Node.Parent!.Active = showsLevel && player.Level > 0;
        level.Text = $"{player.Level}";
        nameText.Text = name;
        nameText.Tint = isMe ? Skin.Sun : Colour.White;
        group.Alpha = 1;
    }

    /// <summary>The name comes once the boat lies there.</summary>
    public void RowIn(float after)
    {
        const float Way = 420;
        var home = boat.AnchoredPosition;
        var from = home with { X = home.X + (Node.AnchoredPosition.X < 0 ? -Way : Way) };
        Sequence.Run(
            boat,
            Step.Anchored(boat, from, 0),
            Step.Fade(boat, 0, 0),
            Step.Fade(nameText.Node, 0, 0),
            Step.Wait(after),
            Step.Anchored(boat, home, .5f, Curve.EaseOut),
            Step.Join(Step.Fade(boat, 1, .25f)),
            Step.Fade(nameText.Node, 1, .2f)
        );
    }
}
