namespace Tarnhook.Engine;

/// <summary>Compares two draw lists, and marks the tiles where the picture differs.</summary>
sealed class Changes
{
    bool[] found = [];

    /// <summary>Places in the older list of all that looks different, or is gone.</summary>
    public List<int> Before { get; } = [];

    /// <summary>Places in the newer list of all that looks different, or has come.</summary>
    public List<int> Now { get; } = [];

    /// <summary>Compares with the list that was shown before. All visuals must have come through here then.</summary>
    public void Find(DrawList before, DrawList now, Tiles tiles)
    {
        tiles.Clear(now.Surface);
        Before.Clear();
        Now.Clear();
        ReadOnlySpan<DrawItem> old = before.Items,
            items = now.Items;
        if (found.Length < old.Length)
            found = new bool[Math.Max(old.Length, 2 * found.Length)];
        Array.Clear(found, 0, old.Length);

        int furthest = -1;
        for (int i = 0; i < items.Length; i++)
        {
            ref readonly var item = ref items[i];
            int place = item.Visual.ListIndex;
            item.Visual.ListIndex = i;
            if (place < 0 || place >= old.Length || !ReferenceEquals(old[place].Visual, item.Visual))
            {
                Mark(item, tiles);
                Now.Add(i);
                continue;
            }
            found[place] = true;
            ref readonly var was = ref old[place];
            // One that was further down than something already passed has changed its order with that.
            if (place < furthest || Differ(was, item) || item.Visual.Kept is { IsRough: true })
            {
                Mark(was, tiles);
                Mark(item, tiles);
                Before.Add(place);
                Now.Add(i);
            }
            furthest = Math.Max(furthest, place);
        }
        for (int i = 0; i < old.Length; i++)
            if (!found[i])
            {
                Mark(old[i], tiles);
                Before.Add(i);
            }
    }

    /// <summary>Whether one visual looks different in two lists.</summary>
    public static bool Differ(in DrawItem a, in DrawItem b) =>
        a.Version != b.Version
        || a.Paper != b.Paper
        || a.Size != b.Size
        || a.Tint != b.Tint
        || a.GroupTint != b.GroupTint
        || a.ClipKey != b.ClipKey
        || a.Area != b.Area
        || !ReferenceEquals(a.Effect, b.Effect)
        || a.EffectVersion != b.EffectVersion;

    public static void Mark(in DrawItem item, Tiles tiles)
    {
        if (!item.IsSeen)
            return;
        if (item.Pieces is null)
            tiles.Mark(item.Area);
        else
            foreach (var piece in item.Pieces)
                if (piece.Through(item.Paper).Common(item.Area) is { Width: > 0, Height: > 0 } seen)
                    tiles.Mark(seen);
    }
}
