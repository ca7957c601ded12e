namespace Tarnhook.Ui.Shared;

/// <summary>Equal cells in rows; a last row that is not full stands in the middle.</summary>
public sealed class HorizontalGridRecycleViewLayoutGenerator : RecycleViewLayoutGenerator
{
    float cellWidth = 100;
    float cellHeight = 100;
    float spacing;
    bool reverseArrangement;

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

    /// <summary>Between columns as between rows.</summary>
    public float Spacing
    {
        get => spacing;
        set => UpdateValue(ref spacing, value);
    }

    /// <summary>The last entry comes first.</summary>
    public bool ReverseArrangement
    {
        get => reverseArrangement;
        set => UpdateValue(ref reverseArrangement, value);
    }
    public Padding Padding { get; } = new();

    public int GetOrderedPosition(int position) => reverseArrangement ? cache.Count - 1 - position : position;

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        var count = cache.Count;
        var columns = cellWidth > 0 ? (int)(layoutSize.X / cellWidth + .001f) : 0;
        var rows = columns > 0 ? (count + columns - 1) / columns : 0;
        for (var position = 0; position < count; position++)
        {
            var at = GetOrderedPosition(position);
            if (columns == 0)
            {
                data.Elements.Add(default);
                continue;
            }
            var (row, column) = (at / columns, at % columns);
            var missing = row == rows - 1 ? rows * columns - count : 0;
            data.Elements.Add(
                new(
                    Padding.Left + (column + missing / 2f) * (cellWidth + spacing),
                    Padding.Top + row * (cellHeight + spacing),
                    cellWidth,
                    cellHeight
                )
            );
        }
        data.Width = Padding.Left + columns * (cellWidth + spacing) + Padding.Right;
        data.Height = Padding.Top + rows * (cellHeight + spacing) + Padding.Bottom;
        data.OverrideWidth = data.OverrideHeight = true;
    }
}
