namespace Tarnhook.Engine;

/// <summary>Compares two draw lists and tells which parts of the picture differ: up to 8 regions that do not overlap.</summary>
sealed class Changes
{
    const int Most = 8;
    readonly Rect[] regions = new Rect[Most + 1];
    bool[] found = [];
    int count;

    /// <summary>Compares with the list that was shown before. All visuals must have come through here then.</summary>
    public ReadOnlySpan<Rect> Find(DrawList before, DrawList now, bool everything)
    {
        count = 0;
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
                Add(item);
                continue;
            }
            found[place] = true;
            ref readonly var was = ref old[place];
            // One that was further down than something already passed has changed its order with that.
            if (place < furthest || Differ(was, item))
            {
                Add(was);
                Add(item);
            }
            furthest = Math.Max(furthest, place);
        }
        for (int i = 0; i < old.Length; i++)
            if (!found[i])
                Add(old[i]);

        if (everything)
        {
            regions[0] = now.Surface;
            count = 1;
        }
        return regions.AsSpan(0, count);
    }

    static bool Differ(in DrawItem a, in DrawItem b) =>
        a.Version != b.Version
        || a.Paper != b.Paper
        || a.Size != b.Size
        || a.Tint != b.Tint
        || a.Fade != b.Fade
        || a.ClipKey != b.ClipKey
        || a.Area != b.Area
        || !ReferenceEquals(a.Effect, b.Effect)
        || a.EffectVersion != b.EffectVersion;

    void Add(in DrawItem item)
    {
        if (!item.IsSeen)
            return;
        // Whole pixels, and one more for smoothed edges.
        float left = MathF.Floor(item.Area.X) - 1,
            top = MathF.Floor(item.Area.Y) - 1,
            right = MathF.Ceiling(item.Area.XMax) + 1,
            bottom = MathF.Ceiling(item.Area.YMax) + 1;
        Add(Rect.Between(left, top, right, bottom));
    }

    void Add(Rect region)
    {
        for (int i = 0; i < count; i++)
        {
            if (!regions[i].Overlaps(region))
                continue;
            // The sum may overlap others, so it begins anew.
            region = Sum(regions[i], region);
            regions[i] = regions[--count];
            i = -1;
        }
        regions[count++] = region;
        if (count > Most)
            JoinNearest();
    }

    /// <summary>Joins the two regions that together waste least.</summary>
    void JoinNearest()
    {
        int a = 0,
            b = 1;
        float least = float.MaxValue;
        for (int i = 0; i < count; i++)
        for (int j = i + 1; j < count; j++)
        {
            float waste = Area(Sum(regions[i], regions[j])) - Area(regions[i]) - Area(regions[j]);
            if (waste < least)
                (least, a, b) = (waste, i, j);
        }
        var sum = Sum(regions[a], regions[b]);
        regions[b] = regions[--count];
        regions[a] = regions[--count];
        Add(sum);
    }

    static Rect Sum(Rect a, Rect b) =>
        Rect.Between(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.XMax, b.XMax), Math.Max(a.YMax, b.YMax));

    static float Area(Rect r) => r.Width * r.Height;
}
