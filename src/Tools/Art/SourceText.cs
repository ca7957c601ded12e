using System.Collections.Concurrent;
using System.Text;

namespace Tarnhook.Tools.Art;

/// <summary>The painting code itself, which the build keeps inside the program: a changed brush makes pictures old.</summary>
static class SourceText
{
    const string Prefix = "code/";
    static readonly ConcurrentDictionary<string, string> Known = [];

    /// <summary>All files below these folders (or these files), without blanks and comment lines.</summary>
    public static string Of(string[] places) => string.Concat(places.Select(place => Known.GetOrAdd(place, Read)));

    static string Read(string place)
    {
        var text = new StringBuilder();
        foreach (string name in typeof(SourceText).Assembly.GetManifestResourceNames().Order(StringComparer.Ordinal))
            if (name.StartsWith(Prefix + place, StringComparison.Ordinal))
                foreach (string line in File(name).Split('\n'))
                    if (!line.TrimStart().StartsWith("//"))
                        text.Append(string.Concat(line.Where(c => !char.IsWhiteSpace(c))));
        return text.Length > 0 ? text.ToString() : throw new ArgumentException($"no code at {place}");
    }

    /// <summary>One file as it stands, a shader for example.</summary>
    public static string File(string name)
    {
        using var stream =
            typeof(SourceText).Assembly.GetManifestResourceStream(name.StartsWith(Prefix) ? name : Prefix + name)
            ?? throw new ArgumentException($"no file {name}");
        return new StreamReader(stream).ReadToEnd();
    }
}
