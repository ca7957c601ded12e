namespace Tarnhook.Framework.Lists;

/// <summary>
/// Reorder lists: entry i is the old place of the element that now stands at i; a number beyond the old count marks
/// one that is new.
/// </summary>
public static class ListReorderHelper
{
    public static void CreateReorderList<T>(
        IReadOnlyList<T> list1,
        IReadOnlyList<T> list2,
        List<int> result,
        Func<T, T, bool>? comparer = null
    )
    {
        result.Clear();
        var added = 0;
        // A ranking of thousands is compared while it is seen.
        var places = comparer is null ? PlacesOf(list1) : null;
        foreach (var element in list2)
        {
            var at = places is null ? 0 : places.GetValueOrDefault(new(element), list1.Count);
            while (at < list1.Count && comparer?.Invoke(element, list1[at]) == false)
                at++;
            result.Add(at < list1.Count ? at : list1.Count + added++);
        }
    }

    static Dictionary<ValueTuple<T>, int> PlacesOf<T>(IReadOnlyList<T> list)
    {
        var places = new Dictionary<ValueTuple<T>, int>(list.Count);
        for (var i = 0; i < list.Count; i++)
            places.TryAdd(new(list[i]), i);
        return places;
    }

    /// <summary>The new place of each old one; removed elements come behind all others.</summary>
    public static void ReverseReorderList(List<int> reorderList, List<int> result)
    {
        result.Clear();
        var length = 0;
        foreach (var old in reorderList)
            length = Math.Max(length, old + 1);
        for (var i = 0; i < length; i++)
            result.Add(-1);
        for (var i = reorderList.Count - 1; i >= 0; i--)
            result[reorderList[i]] = i;
        var removed = 0;
        for (var i = 0; i < length; i++)
            if (result[i] < 0)
                result[i] = reorderList.Count + removed++;
    }

    /// <summary>Two changes as one.</summary>
    /// <param name="oldCount">Elements before the first change: what the second one adds must not take the number of one that the first has removed.</param>
    public static void CombineReorderLists(
        List<int> reorderList1,
        List<int> reorderList2,
        List<int> result,
        int oldCount = 0
    )
    {
        result.Clear();
        var next = reorderList1.Count;
        if (oldCount > 0)
            foreach (var old in reorderList1)
                next = Math.Max(next, Math.Max(oldCount, old + 1));
        next = Math.Max(next, oldCount);
        foreach (var old in reorderList2)
            result.Add(old < reorderList1.Count ? reorderList1[old] : next++);
    }

    public static void ResizeList<T>(List<T> list, int newSize, Func<int, T> createNewElement)
    {
        if (list.Count > newSize)
            list.RemoveRange(newSize, list.Count - newSize);
        while (list.Count < newSize)
            list.Add(createNewElement(list.Count));
    }
}
