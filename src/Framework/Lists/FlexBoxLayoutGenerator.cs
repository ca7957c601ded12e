using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>What happens to the free room of a line.</summary>
public enum JustifyContent
{
    FlexStart = 0,
    FlexEnd = 1,
    Center = 2,
    SpaceBetween = 3,
    SpaceAround = 4,
    SpaceEvenly = 5,
}

/// <summary>Where elements stand that are lower than their line.</summary>
public enum AlignItems
{
    FlexStart = 0,
    FlexEnd = 1,
    Center = 2,
    Stretch = 3,

    /// <summary>Their pivots lie on one line, as words do whatever their size.</summary>
    Baseline = 4,
}

static class FlexBox
{
    /// <summary>How far the free room of a line moves its elements: the first one, and each further one.</summary>
    public static (float First, float Step) Share(JustifyContent justify, float free, int count) =>
        justify switch
        {
            JustifyContent.FlexEnd => (free, 0),
            JustifyContent.Center => (free / 2, 0),
            JustifyContent.SpaceBetween => (0, count > 1 ? free / (count - 1) : 0),
            JustifyContent.SpaceAround => (free / count / 2, free / count),
            JustifyContent.SpaceEvenly => (free / (count + 1), free / (count + 1)),
            _ => (0, 0),
        };
}

/// <summary>Elements in lines that break where the next one no longer fits, with a gap before each and behind the last.</summary>
public class FlexBoxLayoutGenerator : RecycleViewLayoutGenerator
{
    /// <summary>An element with this value begins a new line.</summary>
    public const string NEW_LINE = "Flex_PutMeIntoNewLine";

    /// <summary>An element with this value ends its line.</summary>
    public const string NEW_LINE_AFTER = "Flex_BreakLineAfter";

    public enum SimpleFlexDirection
    {
        Row = 0,
        Column = 1,
    }

    SimpleFlexDirection flexDirection;
    JustifyContent justifyContent;
    AlignItems alignItems;
    float distanceBetweenElements;
    float distanceBetweenLines;

    public SimpleFlexDirection FlexDirection
    {
        get => flexDirection;
        set => UpdateValue(ref flexDirection, value);
    }
    public JustifyContent JustifyContent
    {
        get => justifyContent;
        set => UpdateValue(ref justifyContent, value);
    }
    public AlignItems AlignItems
    {
        get => alignItems;
        set => UpdateValue(ref alignItems, value);
    }
    public float DistanceBetweenElements
    {
        get => distanceBetweenElements;
        set => UpdateValue(ref distanceBetweenElements, value);
    }
    public float DistanceBetweenLines
    {
        get => distanceBetweenLines;
        set => UpdateValue(ref distanceBetweenLines, value);
    }

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        int along = (int)flexDirection,
            across = 1 - along;
        float line = 0,
            end = 0,
            band = 0;
        var first = 0;
        for (var position = 0; position < cache.Count; position++)
        {
            var size = cache.GetElementSize(position);
            if (
                cache.HasElementValue(position, NEW_LINE)
                || end + distanceBetweenElements + size[along] >= layoutSize[along]
            )
                Break();
            Vector2 at = default;
            at[along] = end + distanceBetweenElements;
            at[across] = line;
            data.Elements.Add(new(at.X, at.Y, size.X, size.Y));
            end = at[along] + size[along];
            band = Math.Max(band, size[across]);
            if (cache.HasElementValue(position, NEW_LINE_AFTER))
                Break();
        }
        if (first < data.Elements.Count)
            Break();
        if (along == 0)
            (data.Height, data.OverrideHeight) = (line, true);
        else
            (data.Width, data.OverrideWidth) = (line, true);

        void Break()
        {
            var count = data.Elements.Count - first;
            var free = layoutSize[along] - end - distanceBetweenElements;
            var (shift, step) = FlexBox.Share(justifyContent, free, count);
            for (var i = 0; i < count; i++)
            {
                var box = data.Elements[first + i];
                var spare = band - box.Size[across];
                Vector2 by = default;
                by[along] = shift + i * step;
                by[across] =
                    alignItems == AlignItems.FlexEnd ? spare
                    : alignItems == AlignItems.Center ? spare / 2
                    : 0;
                if (alignItems == AlignItems.Stretch)
                    box = along == 0 ? box with { Height = band } : box with { Width = band };
                data.Elements[first + i] = Moved(box, by);
            }
            first = data.Elements.Count;
            line += band + distanceBetweenLines;
            end = band = 0;
        }
    }
}

/// <summary>Each element where its own value says: a map, a tree, a board.</summary>
public class ManualViewLayoutGenerator : RecycleViewLayoutGenerator
{
    /// <summary>Of an element: its <see cref="Rect"/>, x from the left edge and y down from the upper one.</summary>
    public const string RECT = "Manual_ElementRect";

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        Vector2 min = default,
            max = default;
        for (var position = 0; position < cache.Count; position++)
        {
            Rect box;
            if (cache.HasElementValue(position, RECT))
                box = (Rect)cache.GetElementValue(position, RECT)!;
            else
            {
                var size = cache.GetElementSize(position);
                box = new(0, 0, size.X, size.Y);
            }
            data.Elements.Add(box);
            min = Vector2.Min(min, box.Min);
            max = Vector2.Max(max, new(box.XMax, box.YMax));
        }
        (data.Width, data.OverrideWidth) = (max.X - min.X, true);
        (data.Height, data.OverrideHeight) = (max.Y - min.Y, true);
    }
}
