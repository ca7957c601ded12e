namespace Tarnhook.Engine;

/// <summary>
/// Threads that work together, each on a core of its own: none where whoever wakes them helps, and none where one has come
/// late, as others are at work there. When they wait for each other for a moment, the system would else put two on one core.
/// </summary>
sealed class CoreShare(int count)
{
    const int Nowhere = -1;
    readonly int[] usable = Cores.Usable();
    readonly int[] ids = new int[count];
    readonly int[] places = [.. Enumerable.Repeat(Nowhere, count)];
    readonly bool[] late = new bool[count];

    /// <summary>Cores that are nobody's: whoever has to share his own with another program may go there.</summary>
    int[] spare = [];

    /// <summary>Each needs one, and so does whoever wakes them.</summary>
    bool IsEnough => usable.Length > count;

    /// <summary>One of the threads, before it sleeps for the first time.</summary>
    public void Join(int number) => ids[number] = Cores.Thread;

    /// <summary>One of them is awake.</summary>
    public void Wake(int number, bool isLate)
    {
        late[number] = isLate;
        if (IsEnough)
            Cores.Put(0, [places[number], .. spare]);
    }

    /// <summary>Whoever is about to wake them.</summary>
    public void Spread()
    {
        if (!IsEnough)
            return;
        int own = Cores.Current;
        for (int i = 0; i < count; i++)
        {
            if (places[i] == Nowhere || places[i] == own || late[i])
                places[i] = Free(own, places[i]);
            late[i] = false;
        }
        spare = [.. usable.Where(core => core != own && !places.Contains(core))];
        for (int i = 0; i < count; i++)
            if (ids[i] != 0)
                Cores.Put(ids[i], places[i]);
    }

    /// <summary>Whoever has woken them works with them.</summary>
    public void Help()
    {
        if (IsEnough)
            Cores.Put(0, [Cores.Current, .. spare]);
    }

    /// <summary>He may go anywhere again, and so may the threads that he starts.</summary>
    public void Leave()
    {
        if (IsEnough)
            Cores.Put(0, usable);
    }

    /// <summary>The next one after <paramref name="last"/> that is nobody's.</summary>
    int Free(int own, int last)
    {
        int from = Array.IndexOf(usable, last == Nowhere ? own : last);
        for (int step = 1; step <= usable.Length; step++)
            if (usable[(from + step) % usable.Length] is var core && core != own && !places.Contains(core))
                return core;
        return last == Nowhere ? usable[0] : last;
    }
}
