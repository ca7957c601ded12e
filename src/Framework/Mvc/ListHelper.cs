using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>Small operations on lists, linked lists and dictionaries.</summary>
public static class ListHelper
{
    /// <summary>False, and nothing replaced, when the key is there.</summary>
    public static bool AddIfNew<TKey, TValue>(this IDictionary<TKey, TValue> dict, TKey key, TValue value)
    {
        if (dict.ContainsKey(key))
            return false;
        dict.Add(key, value);
        return true;
    }

    /// <summary>Takes the last value; a linked list used so is a stack.</summary>
    public static T? Pop<T>(this LinkedList<T> list, T? defaultValue = default)
    {
        if (list.Last is not { } last)
            return defaultValue;
        list.RemoveLast();
        return last.Value;
    }

    public static T? Peek<T>(this LinkedList<T> list, T? defaultValue = default) =>
        list.Last is { } last ? last.Value : defaultValue;

    public static List<int> GenerateLinearSequence(int minValue, int delta, int elementsCount)
    {
        var sequence = new List<int>(Math.Max(0, elementsCount));
        for (var i = 0; i < elementsCount; i++)
            sequence.Add(minValue + i * delta);
        return sequence;
    }

    public static List<T> WrapInList<T>(this T element) => [element];

    public static T[] WrapInArray<T>(this T element) => [element];

    public static List<T> Sorted<T>(this IEnumerable<T> list, Comparison<T>? comparision = null)
    {
        var sorted = new List<T>(list);
        if (comparision is null)
            sorted.Sort();
        else
            sorted.Sort(comparision);
        return sorted;
    }

    public static List<T> GetFirstElements<T>(this List<T> list, int count) =>
        list.GetRange(0, Math.Min(count, list.Count));

    /// <summary>As much of the range as the list has.</summary>
    public static List<T> TryGetRange<T>(this List<T> list, int index, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return index >= list.Count ? [] : list.GetRange(index, Math.Min(count, list.Count - index));
    }

    public static T? GetElementOrNull<T>(this IReadOnlyList<T> list, int index)
        where T : class => index >= 0 && index < list.Count ? list[index] : null;

    /// <summary>Only the lower end is clamped.</summary>
    public static T GetClampElement<T>(this IReadOnlyList<T> list, int index) => list[Math.Max(0, index)];

    public static List<List<T>> SplitList<T>(this List<T> list, int maxCount)
    {
        var size = Math.Max(1, maxCount);
        var chunks = new List<List<T>>();
        for (var i = 0; i < list.Count; i += size)
            chunks.Add(list.TryGetRange(i, size));
        return chunks;
    }

    public static void SwitchElements<T>(this IList<T> list, int index1, int index2) =>
        (list[index1], list[index2]) = (list[index2], list[index1]);

    /// <summary>Has so many elements shown: makes what is missing, and hides what is too much.</summary>
    public static void ResizePrefabList<T>(this List<T> list, int newCount, Func<T> instantiateFunc)
        where T : Component
    {
        while (list.Count < newCount)
            list.Add(instantiateFunc());
        for (var i = 0; i < list.Count; i++)
            list[i].Node.Active = i < newCount;
    }
}
