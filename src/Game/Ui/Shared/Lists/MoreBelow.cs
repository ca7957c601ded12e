using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Says that a list goes on. A row that is cut says so by itself; where the last one that is seen ends with its window, one
/// would take it for the last of all.
/// </summary>
[Order(1100)]
public sealed class MoreBelow : Component
{
    /// <summary>Units that nobody misses.</summary>
    const float Little = 8;

    /// <summary>So much of a row is seen in spite of the shade at the end of its list.</summary>
    const float Seen = 44;

    const float High = 36;

    /// <summary>With a number.</summary>
    const float Width = 116;

    readonly ScrollArea scroll;
    Node? mark;
    Label? number;

    MoreBelow(ScrollArea scroll) => this.scroll = scroll;

    /// <summary>Says how many there are, too: for things that the player must not miss.</summary>
    public bool Counts { get; set; }

    /// <summary>Stands outside the list, where rows have words at their end.</summary>
    public bool IsBeside { get; set; }

    /// <summary>Does not hang out of the list, where a button follows.</summary>
    public bool StaysInside { get; set; }

    /// <summary>For each list that goes down.</summary>
    public static MoreBelow Watch(ScrollArea scroll) => scroll.Node.Add(new MoreBelow(scroll));

    protected override void AfterFrames()
    {
        float bare = 0;
        var more = scroll.Fades && scroll.Hidden.Bottom > Little ? CountBelow(out bare) : 0;
        if (more == 0)
        {
            mark?.Active = false;
            return;
        }
        mark ??= Make();
        mark.Active = true;
        number?.Text = $"+{more:N0}";
        // Below the words of the last row, but on the screen.
        if (!Counts)
            mark.Place(Arrow.Up(MathF.Max(bare - High, StaysInside ? 0 : Node.FromScreen(default).Y - Node.Rect.Y)));
    }

    static At Arrow => Bottom(High).Wide(64);

    /// <summary>None while a part of the next one tells of them.</summary>
    /// <param name="bare">Units between the last row that is seen and the end of the window.</param>
    int CountBelow(out float bare)
    {
        bare = Seen;
        if (scroll.Content.Get<ViewContainer>() is not { } list)
            return 0;
        var end = scroll.Viewport.Rect.Y;
        var last = -1;
        foreach (var (position, element) in list.CreatedElements)
        {
            var box = element.RectIn(scroll.Viewport);
            if (box.Y >= end - Little)
                (last, bare) = (position, MathF.Min(bare, box.Y - end));
            else if (box.YMax > end + (Counts ? box.Size.Y / 2 : Seen))
            {
                if (!Counts)
                    return 0;
                last = position;
            }
        }
        return list.ElementsCount - 1 - last;
    }

    Node Make()
    {
        // Titles stand in the middle.
        var made = Node.Child(Counts ? Spot(1, 0, Width, 44).Along(IsBeside ? Width : -30).Up(4) : Arrow, "More");
        var plate = made.Add(new PanelFace(Skin.Small));
        var arrow = made.Icon(Counts ? Right(26).High(26).Along(-20) : Centre(26, 26), "down");
        List<Visual> all = [plate, arrow];
        if (Counts)
            all.Add(number = made.Text(Fill.Inset(18, 0, 50, 0), Skin.Text.Value.Sized(28)));
        foreach (var each in all)
            (each.CatchesPointer, each.IgnoreClip) = (each == plate, true);
        made.Add(new Onward(scroll));
        return made;
    }

    /// <summary>A press on the mark brings what it speaks of.</summary>
    sealed class Onward(ScrollArea scroll) : Component, IPointerClick
    {
        /// <summary>Of the window: what was cut at its end is seen whole.</summary>
        const float Page = .8f;
        const float Seconds = .3f;

        void IPointerClick.PointerClick(PointerEvent e) =>
            scroll.MoveTo(
                Vector2.Max(
                    default,
                    scroll.Destination - new Vector2(0, Page * scroll.Viewport.Size.Y / scroll.Room.Y)
                ),
                Seconds
            );
    }
}

/// <summary>Lists of what must not be missed.</summary>
public static class MoreBelowExtensions
{
    /// <summary>Says how many of them are out of sight.</summary>
    public static ViewContainer CountsMore(this ViewContainer list, bool isBeside = false)
    {
        var scroll = list.Above<ScrollArea>()!;
        var more = scroll.Get<MoreBelow>() ?? MoreBelow.Watch(scroll);
        (more.Counts, more.IsBeside) = (true, isBeside);
        return list;
    }
}
