namespace Tarnhook.Engine;

/// <summary>Lists for a moment's use on the main thread, so that walks through the tree create no garbage.</summary>
static class Scratch<T>
{
    static readonly Stack<List<T>> Free = new();

    public static List<T> Rent() => Free.Count > 0 ? Free.Pop() : [];

    public static void Return(List<T> list)
    {
        list.Clear();
        Free.Push(list);
    }
}
