using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Elements on a grid of cells, each in the first free block after the one before; larger ones take several cells.</summary>
public class TightGridViewLayoutGenerator : RecycleViewLayoutGenerator
{
    /// <summary>An element with this value begins a new row or column.</summary>
    public const string NEW_LINE_KEY = "PutMeInNewLine";

    /// <summary>The axis on which the grid grows.</summary>
    public enum Direction
    {
        Horizontal = 0,
        Vertical = 1,
    }

    readonly List<List<bool>> cells = [];
    Direction fillDirection;
    float cellWidth = 100;
    float cellHeight = 100;

    public Direction FillDirection
    {
        get => fillDirection;
        set => UpdateValue(ref fillDirection, value);
    }
    public float CellWidth
    {
        get => cellWidth;
        set => UpdateValue(ref cellWidth, value);
    }
    public float CellHeight
    {
        get => cellHeight;
        set => UpdateValue(ref cellHeight, value);
    }

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        if (cellWidth == 0 || cellHeight == 0)
            return;
        var grows = fillDirection == Direction.Horizontal ? 0 : 1;
        // Sizes that were worked out from shares of a width are a hair too large.
        var lines = (int)((grows == 0 ? layoutSize.Y / cellHeight : layoutSize.X / cellWidth) + 0.001f);
        ListReorderHelper.ResizeList(cells, Math.Max(0, lines), static _ => new(20));
        foreach (var line in cells)
            line.Clear();
        int main = 0,
            second = 0;
        var end = 0f;
        for (var position = 0; position < cache.Count; position++)
        {
            var size = cache.GetElementSize(position);
            int across = (int)MathF.Ceiling(size.X / cellWidth - 0.001f),
                down = (int)MathF.Ceiling(size.Y / cellHeight - 0.001f);
            var (mainSize, secondSize) = grows == 0 ? (across, down) : (down, across);
            while (!CanBePlaced(main, second, mainSize, secondSize))
                if (second >= lines)
                    (main, second) = (main + 1, 0);
                else
                    second++;
            if (second != 0 && cache.HasElementValue(position, NEW_LINE_KEY))
            {
                foreach (var line in cells)
                    main = Math.Max(main, line.Count);
                second = 0;
            }
            for (var m = main; m < main + mainSize; m++)
            for (var s = second; s < Math.Min(second + secondSize, lines); s++)
                Occupy(cells[s], m);
            var box =
                grows == 0
                    ? new Rect(cellWidth * main, cellHeight * second, size.X, size.Y)
                    : new Rect(cellWidth * second, cellHeight * main, size.X, size.Y);
            data.Elements.Add(box);
            end = Math.Max(end, grows == 0 ? box.XMax : box.YMax);
        }
        if (grows == 0)
            (data.Width, data.OverrideWidth) = (end, true);
        else
            (data.Height, data.OverrideHeight) = (end, true);
    }

    // What is larger than the whole grid may stick out of it, from the first line on.
    bool CanBePlaced(int main, int second, int mainSize, int secondSize)
    {
        for (var s = second; mainSize > 0 && s < second + secondSize; s++)
        {
            if (s >= cells.Count)
            {
                if (second != 0)
                    return false;
                continue;
            }
            for (var m = main; m < Math.Min(main + mainSize, cells[s].Count); m++)
                if (cells[s][m])
                    return false;
        }
        return true;
    }

    static void Occupy(List<bool> line, int at)
    {
        while (line.Count <= at)
            line.Add(false);
        line[at] = true;
    }
}
