using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A dot for each page; of many pages only those around the present one, with an arrow where there are more.</summary>
public sealed class SwipeNavigation : Component
{
    readonly List<Box> dots = [];
    int firstPage;
    int pageCount;
    int activeElement = -1;

    public required Node Row { get; init; }
    public required Node LeftArrow { get; init; }
    public required Node RightArrow { get; init; }

    /// <summary>The most dots that there are.</summary>
    public int maxPageCount = 10;

    public void Setup(int pageCount, int currentPage)
    {
        SetupElements(pageCount);
        SetCurrentPage(currentPage);
    }

    public void SetupElements(int pageCount)
    {
        this.pageCount = pageCount;
        var wanted = Math.Min(pageCount, maxPageCount);
        while (dots.Count > wanted)
        {
            dots[^1].Node.Destroy();
            dots.RemoveAt(dots.Count - 1);
        }
        while (dots.Count < wanted)
            dots.Add(PageDotsBuilder.Make(Row));
        RightArrow.SiblingIndex = int.MaxValue;
        activeElement = Math.Min(activeElement, wanted - 1);
        if (pageCount <= maxPageCount)
            LeftArrow.Active = RightArrow.Active = false;
    }

    public void SetCurrentPage(int currentPage)
    {
        if (dots.Count == 0)
            return;
        // When pages have gone, the last ones are shown, not what would come after them.
        var last = Math.Min(currentPage, Math.Max(0, pageCount - maxPageCount));
        firstPage = Math.Max(Math.Min(firstPage, last), Math.Max(0, currentPage - maxPageCount + 1));
        Light(activeElement, false);
        Light(activeElement = currentPage - firstPage, true);
        LeftArrow.Active = firstPage > 0;
        RightArrow.Active = firstPage + maxPageCount < pageCount;
    }

    void Light(int dot, bool isLit)
    {
        if (dot >= 0 && dot < dots.Count)
            dots[dot].Tint = isLit ? Skin.Sun : PageDotsBuilder.Plain;
    }
}

/// <summary>Dots for pages, in layouts.</summary>
public static class PageDotsBuilder
{
    internal static readonly Colour Plain = Skin.Quiet with { A = .45f };

    internal static Box Make(INode row)
    {
        var dot = row.Box(Centre(22, 22), Plain);
        dot.Radius = 11;
        return dot;
    }

    extension(INode ui)
    {
        /// <summary><c>dots = popup.PageDots(Bottom(30))</c></summary>
        public SwipeNavigation PageDots(At at)
        {
            var row = ui.Child(at, "Dots");
            row.Add(new HorizontalGroup { Spacing = 16, Align = new(.5f, .5f) });
            var left = row.Icon(Centre(26, 26), "back").Node;
            var right = row.Icon(Centre(26, 26), "right").Node;
            left.Active = right.Active = false;
            return row.Add(
                new SwipeNavigation
                {
                    Row = row,
                    LeftArrow = left,
                    RightArrow = right,
                }
            );
        }
    }
}
