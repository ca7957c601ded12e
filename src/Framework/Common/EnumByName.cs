namespace Tarnhook.Framework.Common;

/// <summary>Enums of the server as enums of the game: <c>proto.rarity.Named&lt;FishRarity&gt;()</c>.</summary>
public static class EnumByName
{
    static class Members<T>
        where T : struct, Enum
    {
        public static readonly Dictionary<string, T> ByName = Enum.GetNames<T>()
            .GroupBy(EnumNames.Plain)
            .ToDictionary(g => g.Key, g => Enum.Parse<T>(g.First()));
    }

    /// <summary>The member of the same name, whatever its number. One without a namesake is an error.</summary>
    public static T Named<T>(this Enum value)
        where T : struct, Enum =>
        Members<T>.ByName.TryGetValue(EnumNames.Plain(value.ToString()), out var found)
            ? found
            : throw new ArgumentException($"{value.GetType().Name} {value} has no {typeof(T).Name}");

    /// <summary>The same, with an answer for a value without a namesake.</summary>
    public static T Named<T>(this Enum value, T otherwise)
        where T : struct, Enum => Members<T>.ByName.GetValueOrDefault(EnumNames.Plain(value.ToString()), otherwise);

    /// <summary>
    /// The member with exactly this name or number, as design data and messages write it; the first one when it cannot be
    /// read. Several with commas between them count together.
    /// </summary>
    public static T Named<T>(this string? name)
        where T : struct, Enum => Enum.TryParse<T>(name, out var value) ? value : default;
}

static class EnumNames
{
    /// <summary>Without underscores and letter case, in which the server and the game differ.</summary>
    public static string Plain(string name) => name.Replace("_", "").ToUpperInvariant();
}
