namespace Tarnhook.Framework.Common;

/// <summary>Steps through the values of an enumeration, in their order.</summary>
public static class EnumExtensions
{
    public static IReadOnlyList<T> GetAllEnums<T>()
        where T : struct, Enum => Enum.GetValues<T>();

    public static IReadOnlyList<T> GetEnumsOrderedByValue<T>()
        where T : struct, Enum => [.. Enum.GetValues<T>().Order()];

    public static T Next<T>(this T value, bool wrapAround = false)
        where T : struct, Enum
    {
        var all = GetEnumsOrderedByValue<T>().ToList();
        var next = all.IndexOf(value) + 1;
        return next < all.Count ? all[next] : all[wrapAround ? 0 : ^1];
    }

    public static T Previous<T>(this T value, bool wrapAround = false)
        where T : struct, Enum
    {
        var all = GetEnumsOrderedByValue<T>().ToList();
        var previous = all.IndexOf(value) - 1;
        return previous >= 0 ? all[previous] : all[wrapAround ? ^1 : 0];
    }
}
