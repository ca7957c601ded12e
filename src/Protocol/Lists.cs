namespace Tarnhook.Protocol;

static class Lists
{
    /// <summary>Makes a list at its first use; when two threads come at once, both get the same one.</summary>
    public static List<T> Make<T>(ref List<T>? field)
    {
        var made = new List<T>();
        return Interlocked.CompareExchange(ref field, made, null) ?? made;
    }
}
