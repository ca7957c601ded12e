using System.Collections;

namespace Tarnhook.Protocol;

static class Lists
{
    /// <summary>Makes a list at its first use; when two threads come at once, both get the same one.</summary>
    public static List<T> Make<T>(ref List<T>? field)
    {
        var made = new List<T>();
        return Interlocked.CompareExchange(ref field, made, null) ?? made;
    }

    /// <summary>
    /// The records of a field as a list of their type. They are read without one: .NET takes longer to get a new type of
    /// list ready than to read most tables, and many are not asked for until the player comes to them.
    /// </summary>
    public static List<T> Of<T>(ref IList? field)
        where T : ProtoMessage
    {
        var read = field;
        List<T> made = read is null ? [] : [.. read.Cast<T>()];
        return Interlocked.CompareExchange(ref field, made, read) as List<T> ?? made;
    }
}
