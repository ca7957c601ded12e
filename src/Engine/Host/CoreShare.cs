namespace Tarnhook.Engine;

/// <summary>
/// Threads that are woken together, each on a core of its own: none where the one runs that wakes them, and none where
/// one has come late, as others are at work there.
/// </summary>
sealed class CoreShare(int count)
{
    const int Nowhere = -1;
    readonly int[] usable = Cores.Usable();
    readonly int[] ids = new int[count];
    readonly int[] places = [.. Enumerable.Repeat(Nowhere, count)];
    readonly bool[] late = new bool[count];

    /// <summary>One of the threads, before it sleeps for the first time.</summary>
    public void Join(int number) => ids[number] = Cores.Thread;

    /// <summary>One of them is awake: the system may take it elsewhere if others need its core.</summary>
    public void Wake(int number, bool isLate)
    {
        late[number] = isLate;
        if (usable.Length > count)
            Cores.Put(0, usable);
    }

    /// <summary>Whoever is about to wake them.</summary>
    public void Spread()
    {
        // Each needs one, and so does whoever wakes them.
        if (usable.Length <= count)
            return;
        int own = Cores.Current;
        for (int i = 0; i < count; i++)
        {
            if (ids[i] == 0)
                continue;
            if (places[i] == Nowhere || places[i] == own || late[i])
                places[i] = Free(own, places[i]);
            late[i] = false;
            Cores.Put(ids[i], places[i]);
        }
    }

    /// <summary>The next one after <paramref name="last"/> that is nobody's.</summary>
    int Free(int own, int last)
    {
        int from = Array.IndexOf(usable, last == Nowhere ? own : last);
        for (int step = 1; step <= usable.Length; step++)
            if (
                usable[(from + step + usable.Length) % usable.Length] is var core
                && core != own
                && !places.Contains(core)
            )
                return core;
        return last == Nowhere ? usable[0] : last;
    }
}
