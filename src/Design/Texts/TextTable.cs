using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tarnhook.Design.Texts;

/// <summary>
/// The English texts by key, gathered from one file for each feature and from the names in the design's tables.
/// Keys are told apart without regard to case.
/// </summary>
public sealed partial class TextTable
{
    [GeneratedRegex(@"\{=([^}]*)\}")]
    private static partial Regex NumberPlace { get; }

    static readonly JsonReaderOptions readable = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };
    readonly SortedDictionary<string, (string Text, string Place)> texts = new(StringComparer.Ordinal);
    readonly HashSet<string> families = [];
    readonly Dictionary<string, int> numbers = [];

    public IEnumerable<KeyValuePair<string, string>> All => texts.Select(t => KeyValuePair.Create(t.Key, t.Value.Text));

    public bool Has(string key) => texts.ContainsKey(Normal(key));

    /// <summary>There is a text whose key begins with this word and a dot, in just this spelling.</summary>
    public bool HasFamily(string word) => families.Contains(word);

    /// <summary>The file and line where the text stands, or the table that gave it.</summary>
    public string PlaceOf(string key) => texts[Normal(key)].Place;

    public void Add(string key, string text, string place, Report report)
    {
        if (key.IndexOf('.') is > 0 and var dot)
            families.Add(key[..dot]);
        key = Normal(key);
        if (key.Length == 0 || string.IsNullOrWhiteSpace(text))
            report.Error(place, $"the text \"{key}\" is empty");
        else if (!texts.TryAdd(key, (text, place)))
            report.Error(place, $"the text \"{key}\" stands in {texts[key].Place} already");
    }

    /// <summary>Texts of all languages name a number of the design as "{=cup.clans}", so that none is wrong when it changes.</summary>
    public void AddNumber(string name, int number) => numbers.Add(name, number);

    /// <summary>Puts the numbers of the design in their places.</summary>
    public string WithNumbers(string text, Func<string> place, Report report) =>
        NumberPlace.Replace(
            text,
            found =>
            {
                if (numbers.TryGetValue(found.Groups[1].Value, out var number))
                    return $"{number}";
                report.Error(place(), $"the design gives no number \"{found.Groups[1].Value}\"");
                return found.Value;
            }
        );

    /// <summary>Adds every file of a folder: flat objects of keys and texts.</summary>
    public void AddFolder(string folder, Report report)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*.json").Order(StringComparer.Ordinal))
            AddFile(file, report);
    }

    void AddFile(string file, Report report)
    {
        var json = File.ReadAllBytes(file);
        var reader = new Utf8JsonReader(json, readable);
        try
        {
            reader.Read();
            if (reader.TokenType != JsonTokenType.StartObject)
                throw new JsonException("expected an object of keys and texts");
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                var place = $"{file}({Line(json, reader.TokenStartIndex)})";
                var key = reader.GetString()!;
                reader.Read();
                if (reader.TokenType == JsonTokenType.String)
                    Add(key, reader.GetString()!, place, report);
                else
                    throw new JsonException($"\"{key}\" is no text");
            }
        }
        catch (JsonException fault)
        {
            report.Error($"{file}({Line(json, reader.BytesConsumed)})", fault.Message);
        }
    }

    static string Normal(string key) => key.Trim().ToLowerInvariant();

    static int Line(ReadOnlySpan<byte> json, long at) => json[..(int)Math.Min(at, json.Length)].Count((byte)'\n') + 1;
}
