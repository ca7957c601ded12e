using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Rows of equal elements, as even as they can be and in the middle of their place. What does not fit scrolls.
/// </summary>
public sealed class CentredGrid : RecycleViewLayoutGenerator
{
    /// <summary>What scrolls: the elements stand in the middle of it while there is room.</summary>
    public required Node Window { get; init; }
    public Vector2 Gap { get; init; } = new(24, 24);

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        var (width, height) = (Window.Size.X, Window.Size.Y);
        (data.OverrideHeight, data.Height) = (true, height);
        if (cache.Count == 0 || width <= 0)
            return;
        var size = cache.GetElementSize(0);
        var inRow = Math.Max(1, (int)((width + Gap.X) / (size.X + Gap.X)));
        var rows = (cache.Count + inRow - 1) / inRow;
        // Seven are four and three, not six and one.
        inRow = (cache.Count + rows - 1) / rows;
        var total = rows * (size.Y + Gap.Y) - Gap.Y;
        data.Height = Math.Max(height, total);
        for (var i = 0; i < cache.Count; i++)
        {
            int row = i / inRow,
                here = Math.Min(inRow, cache.Count - row * inRow);
            data.Elements.Add(
                new(
                    (width - here * (size.X + Gap.X) + Gap.X) / 2 + i % inRow * (size.X + Gap.X),
                    (data.Height - total) / 2 + row * (size.Y + Gap.Y),
                    size.X,
                    size.Y
                )
            );
        }
    }

    protected override void WhenResized() => MarkForRebuild();
}

/// <summary>Lists in the middle of their place.</summary>
public static class CentredLists
{
    extension(INode ui)
    {
        /// <summary>For few elements, which all are there at once.</summary>
        public RecycleViewContainer CentredList(At at, float gap = 24)
        {
            var scroll = ui.Scroll(at);
            MoreBelow.Watch(scroll);
            scroll.Content.Add(new CentredGrid { Window = scroll.Viewport, Gap = new(gap, gap) });
            return scroll.Content.Add(new RecycleViewContainer { CreateAllElements = true });
        }
    }
}
