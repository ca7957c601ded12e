namespace Tarnhook.Engine;

/// <summary>Small pictures within texts: <c>&lt;sprite name=star tint=#fff&gt;</c>.</summary>
public static class TextIcons
{
    static readonly Dictionary<string, Art> Icons = [];
    static readonly HashSet<string> Missed = [];

    public static void Add(string name, Art art) => Icons[name] = art;

    internal static Art? Find(string name)
    {
        if (Icons.TryGetValue(name, out var art))
            return art;
        if (Missed.Add(name))
            EngineLog.Write(LogKind.Warning, $"There is no text icon '{name}'.");
        return null;
    }
}
