namespace Tarnhook.Ui.Toolkit;

/// <summary>Children side by side, with a line or the like in the middle between each two that are seen.</summary>
public sealed class AdvancedHorizontalLayout : HorizontalGroup
{
    readonly List<Component> separators = [];

    public required ITemplate separator;

    protected override void AfterFrames()
    {
        for (var i = separators.Count; i < Cells.Count - 1; i++)
        {
            var made = separator.Make(Node);
            made.Node.Add(new LayoutItem { Ignore = true });
            separators.Add(made);
        }
        for (var i = 0; i < separators.Count; i++)
        {
            var isBetween = i < Cells.Count - 1;
            separators[i].Node.Active = isBetween;
            if (!isBetween)
                continue;
            var (before, after) = (Cells[i].RectIn(Node), Cells[i + 1].RectIn(Node));
            separators[i].Node.AnchorMin = separators[i].Node.AnchorMax = Node.Pivot;
            separators[i].Node.AnchoredPosition = new((before.XMax + after.X) / 2, Node.Rect.At(.5f, .5f).Y);
        }
    }
}
