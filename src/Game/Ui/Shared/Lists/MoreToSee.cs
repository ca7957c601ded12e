using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Says at the ends of a column that it goes on there.</summary>
public sealed class MoreToSee : Component
{
    /// <summary>Units that nobody misses.</summary>
    const float Little = 8;

    public required ScrollArea Scroll { get; init; }
    public required Node Up { get; init; }
    public required Node Down { get; init; }

    protected override void AfterFrames()
    {
        var hidden = Scroll.Content.Size.Y - Scroll.Viewport.Size.Y;
        var above = (1 - Scroll.Normalized.Y) * hidden;
        Up.Active = hidden > Little && above > Little;
        Down.Active = hidden > Little && hidden - above > Little;
    }
}

/// <summary>Lists that are longer than their room.</summary>
public static class LongLists
{
    extension(ViewContainer list)
    {
        /// <summary>Shows whether there is more above and below, and rests on whole rows when its room is some of them high.</summary>
        public ViewContainer Paged()
        {
            var scroll = list.Above<ScrollArea>()!;
            var anchor =
                list.Node.Get<ViewContainerAnchor>() ?? list.Node.Add(new ViewContainerAnchor { Container = list });
            anchor.ConstrainAnchoring = true;
            scroll.Node.Add(
                new MoreToSee
                {
                    Scroll = scroll,
                    Up = Mark(scroll.Node.Child(Top(26).Wide(62), "Up"), 180),
                    Down = Mark(scroll.Node.Child(Bottom(26).Wide(62), "Down"), 0),
                }
            );
            return list;
        }
    }

    static Node Mark(Node place, float turn)
    {
        var plate = place.Add(new PanelFace(Skin.Small));
        plate.CatchesPointer = false;
        var arrow = place.Icon(Centre(22, 22), "down");
        arrow.CatchesPointer = false;
        arrow.Node.Euler = new(0, 0, turn);
        place.Active = false;
        return place;
    }
}
