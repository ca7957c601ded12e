namespace Tarnhook.Engine;

/// <summary>The regular calls over all enabled components: by place, and within one in the order they were enabled.</summary>
static class Passes
{
    static readonly Pass Steps = new(Hooks.EachStep),
        EachFrames = new(Hooks.EachFrame),
        Late = new(Hooks.AfterFrames);
    static readonly List<Component> NotStarted = [];
    static long stamps;

    public static long NextStamp() => ++stamps;

    public static void Join(Component c)
    {
        if (!c.Started)
            NotStarted.Add(c);
        Steps.Join(c);
        EachFrames.Join(c);
        Late.Join(c);
    }

    public static void Start()
    {
        // What WhenStarted enables waits for the next frame.
        int count = NotStarted.Count;
        for (int i = 0; i < count; i++)
        {
            var c = NotStarted[i];
            if (!c.Enabled || c.Started)
                continue;
            c.Started = true;
            c.Call(Hooks.WhenStarted);
        }
        NotStarted.RemoveRange(0, count);
    }

    public static void Step() => Steps.Run();

    public static void Frame() => EachFrames.Run();

    public static void AfterFrames() => Late.Run();

    public static void Reset()
    {
        NotStarted.Clear();
        Steps.Clear();
        EachFrames.Clear();
        Late.Clear();
    }

    sealed class Pass(Hooks hook)
    {
        readonly SortedList<int, List<Entry>> places = [];
        Place[] order = [];
        bool stale;

        public void Join(Component c)
        {
            if ((c.Table.Used & hook) == 0)
                return;
            if (!places.TryGetValue(c.Table.Order, out var list))
            {
                places.Add(c.Table.Order, list = []);
                stale = true;
            }
            list.Add(new Entry(c, c.Stamp));
        }

        public void Clear()
        {
            places.Clear();
            stale = true;
        }

        public void Run()
        {
            if (stale)
            {
                stale = false;
                order = [.. places.Values.Select(l => new Place(l))];
            }
            long newest = stamps;
            foreach (var place in order)
                RunPlace(place.Entries, newest);
        }

        void RunPlace(List<Entry> entries, long newest)
        {
            int count = entries.Count,
                kept = 0;
            for (int i = 0; i < count; i++)
            {
                var entry = entries[i];
                var c = entry.Component;
                if (c.Stamp != entry.Stamp)
                    continue;
                // Compacts the list on the way: a component that was disabled has left a void entry.
                if (kept != i)
                    entries[kept] = entry;
                kept++;
                if (entry.Stamp <= newest && c.Started)
                    c.Call(hook);
            }
            if (kept < count)
                entries.RemoveRange(kept, count - kept);
        }

        readonly record struct Entry(Component Component, long Stamp);

        readonly record struct Place(List<Entry> Entries);
    }
}
