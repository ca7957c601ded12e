namespace Tarnhook.Framework.Common;

/// <summary>
/// The settings of a build. A key may carry tags behind dots; the entry whose tags fit the build best is the one that counts.
/// </summary>
/// <remarks>The first line says whether the build is for production, the second names its variant; both give a tag.</remarks>
public sealed class ConfigFile
{
    readonly List<string> order = [];
    readonly Dictionary<string, string> values = [];
    readonly ConfigFileTags tags;

    public ConfigFile(string text)
    {
        var lines = text.Split('\n');
        if (lines.Length < 2 || !lines[0].Contains('=') || !lines[1].Contains('='))
            throw new FormatException("A configuration begins with two lines of the form: name = value.");
        var environment = bool.Parse(lines[0].Split('=')[1]) ? "prod" : "dev";
        tags = new([lines[1].Split('=')[1].Trim(), environment]);
        Load(lines);
    }

    public void Load(IEnumerable<string> lines)
    {
        order.Clear();
        values.Clear();
        foreach (var line in lines)
            if (line.Split('=') is { Length: > 1 } parts)
                Modify(parts[0].Trim(), parts[1].Trim());
    }

    public string? GetString(string key)
    {
        string? best = null;
        var bestScore = 0;
        foreach (var each in order)
            if (tags.GetScoreForKey(key, each) is var score && score > bestScore)
                (best, bestScore) = (values[each], score);
        return best;
    }

    public bool GetBool(string key) => bool.TryParse(GetString(key), out var value) && value;

    /// <summary>Fails when there is no such number.</summary>
    public int GetInt(string key) =>
        int.Parse(
            GetString(key) ?? throw new KeyNotFoundException($"The configuration has no '{key}'."),
            System.Globalization.CultureInfo.InvariantCulture
        );

    /// <summary>The pieces between pairs of double quotes.</summary>
    public List<string> GetStringList(string key)
    {
        var pieces = GetString(key)?.Split('"') ?? [];
        var list = new List<string>();
        for (var i = 1; i < pieces.Length - 1; i += 2)
            list.Add(pieces[i]);
        return list;
    }

    public void Modify(string key, string? tag, object? value) => Modify(tag is null ? key : $"{key}.{tag}", value);

    public void Modify(string fullKey, object? value)
    {
        if (value?.ToString() is not { } text)
            return;
        if (values.TryAdd(fullKey, text))
            order.Add(fullKey);
        else
            values[fullKey] = text;
    }
}

/// <summary>How well the tags of a key fit the build; earlier tags weigh more.</summary>
public sealed class ConfigFileTags
{
    readonly Dictionary<string, int> tagToScore = [];

    public ConfigFileTags(IReadOnlyList<string> tags)
    {
        for (var i = 0; i < tags.Count; i++)
            tagToScore[tags[i]] = 2 << (tags.Count - i);
    }

    public int GetScoreForTag(string tag) => tagToScore.GetValueOrDefault(tag);

    /// <summary>0 for another key, or one with a tag that the build does not have.</summary>
    public int GetScoreForKey(string key, string fullKey)
    {
        var parts = fullKey.Split('.');
        if (parts[0] != key)
            return 0;
        var score = 1;
        for (var i = 1; i < parts.Length; i++)
        {
            var tag = GetScoreForTag(parts[i]);
            if (tag == 0)
                return 0;
            score += tag;
        }
        return score;
    }
}
