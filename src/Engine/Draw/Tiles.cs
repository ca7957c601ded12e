namespace Tarnhook.Engine;

/// <summary>
/// The surface cut into tiles, and which of them must be painted anew. Always whole tiles are painted: smoothed edges
/// come out a little different wherever a painting is cut, and so they are always cut at the same places.
/// </summary>
sealed class Tiles
{
    public const int Width = 480,
        Height = 64;
    bool[] stale = [];
    int columns,
        rows;

    /// <summary>In pixels.</summary>
    public Rect Surface { get; private set; }

    public int Count { get; private set; }

    /// <summary>Begins with none stale.</summary>
    public void Clear(Rect surface)
    {
        Count = 0;
        if (Surface == surface)
        {
            Array.Clear(stale);
            return;
        }
        Surface = surface;
        columns = ((int)surface.Width + Width - 1) / Width;
        rows = ((int)surface.Height + Height - 1) / Height;
        stale = new bool[columns * rows];
    }

    public void MarkAll()
    {
        Array.Fill(stale, true);
        Count = stale.Length;
    }

    /// <summary>Marks every tile that an area touches, with a pixel more for smoothed edges.</summary>
    public void Mark(Rect area)
    {
        var (left, top, right, bottom) = Range(area);
        for (int y = top; y <= bottom; y++)
        for (int x = left; x <= right; x++)
            Add(y * columns + x);
    }

    /// <summary>The place of a tile among all, by its upper left corner.</summary>
    public int PlaceOf(Rect tile) => PlaceOf((int)tile.X / Width, (int)tile.Y / Height);

    public int PlaceOf(int column, int row) => row * columns + column;

    public int All => stale.Length;

    public bool IsStale(int place) => stale[place];

    public void Add(int place)
    {
        if (!stale[place])
            Count++;
        stale[place] = true;
    }

    /// <summary>What has changed in it is not to be seen.</summary>
    public void Spare(int place)
    {
        if (stale[place])
            Count--;
        stale[place] = false;
    }

    public bool Touches(Rect area)
    {
        if (Count == stale.Length)
            return true;
        var (left, top, right, bottom) = Range(area);
        for (int y = top; y <= bottom; y++)
        for (int x = left; x <= right; x++)
            if (stale[y * columns + x])
                return true;
        return false;
    }

    /// <summary>Adds the stale tiles to a list; <paramref name="joined"/> makes one of those that are side by side.</summary>
    public void List(List<Rect> into, bool joined)
    {
        if (joined && Count == stale.Length)
        {
            into.Add(Surface);
            return;
        }
        for (int y = 0; y < rows; y++)
        for (int x = 0; x < columns; x++)
        {
            if (!stale[y * columns + x])
                continue;
            int first = x;
            while (joined && x + 1 < columns && stale[y * columns + x + 1])
                x++;
            into.Add(new Rect(first * Width, y * Height, (x + 1 - first) * Width, Height).Common(Surface));
        }
    }

    /// <summary>The first and last columns and rows that an area touches.</summary>
    public (int Left, int Top, int Right, int Bottom) Range(Rect area) =>
        (
            Math.Max(0, (int)(area.X - 1) / Width),
            Math.Max(0, (int)(area.Y - 1) / Height),
            Math.Min(columns - 1, (int)(area.XMax + 1) / Width),
            Math.Min(rows - 1, (int)(area.YMax + 1) / Height)
        );
}
