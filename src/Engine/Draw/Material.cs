using System.Text.Json;

namespace Tarnhook.Engine;

/// <summary>
/// How a thing is painted, as a file says: a program in Skia's shading language, with values and pictures by their names.
/// </summary>
/// <example><c>{ "program": "shaders/frost.sksl", "values": { "depth": 0.4 }, "pictures": { "ice": "effects/ice" } }</c></example>
public sealed class Material : IDisposable
{
    const string Plain = "uniform shader source; half4 main(float2 at) { return source.eval(at); }";

    readonly string program;
    readonly Dictionary<string, float[]> values;
    readonly Dictionary<string, Art> pictures;
    readonly Material? original;

    Material(
        string program,
        Dictionary<string, float[]> values,
        Dictionary<string, Art> pictures,
        Material? original = null
    )
    {
        (this.program, this.values, this.pictures, this.original) = (program, values, pictures, original);
        Effect = PaintEffect.Shader(program);
        foreach (var (name, value) in values)
            Effect.Set(name, value);
        foreach (var (name, picture) in pictures)
            Effect.Set(name, picture);
    }

    /// <summary>Paints a visual with it. The processor alone takes longer for that than a frame has.</summary>
    public PaintEffect Effect { get; }

    /// <summary>One that can be changed by itself. It gives its original back as it goes.</summary>
    public Material Copy() => new(program, new(values), new(pictures), this);

    public bool Has(string name) => values.ContainsKey(name) || pictures.ContainsKey(name);

    /// <summary>None where it has no such value.</summary>
    public float[]? Get(string name) => values.GetValueOrDefault(name);

    public void Set(string name, params float[] value)
    {
        values[name] = value;
        Effect.Set(name, value);
    }

    public void Set(string name, Art picture)
    {
        pictures[name] = picture;
        Effect.Set(name, picture);
    }

    /// <summary>Takes over a value or a picture that the other one has.</summary>
    public void Take(Material other, string name, string into)
    {
        if (other.values.TryGetValue(name, out var value))
            Set(into, value);
        else if (other.pictures.TryGetValue(name, out var picture))
            Set(into, picture);
    }

    public void Dispose()
    {
        if (original is not null)
            AssetFiles.Release(original);
        else
            foreach (var picture in pictures.Values)
                AssetFiles.Release(picture);
        pictures.Clear();
    }

    internal static Material Read(Stream file)
    {
        using var all = JsonDocument.Parse(file);
        var read = all.RootElement;
        var path = read.TryGetProperty("program", out var named) ? named.GetString() ?? "" : "";
        return new(
            // Some only say what others take over from them.
            path.Length == 0
                ? Plain
                : AssetFiles.Load<string>(path) ?? Plain,
            All("values")
                .ToDictionary(
                    each => each.Name,
                    each =>
                        each.Value.ValueKind == JsonValueKind.Array
                            ? [.. each.Value.EnumerateArray().Select(number => number.GetSingle())]
                            : (float[])[each.Value.GetSingle()]
                ),
            All("pictures").ToDictionary(each => each.Name, each => AssetFiles.Load<Art>(each.Value.GetString()!)!)
        );

        IEnumerable<JsonProperty> All(string name) =>
            read.TryGetProperty(name, out var some) ? some.EnumerateObject() : [];
    }
}
