using System.Text.Json;

namespace Tarnhook.Rendering;

/// <summary>The light and the water of a fishery, which its pictures were painted with too.</summary>
sealed record FisheryLight
{
    /// <summary>Its place in the painted view, from the upper left.</summary>
    public float[] Sun { get; init; } = [960, 300];
    public string SunColour { get; init; } = "#FFFFFF";
    public string Deep { get; init; } = "#0D3B47";
    public string Shallow { get; init; } = "#2F7F82";
    public string Glint { get; init; } = "#FFFFFF";
    public float Wave { get; init; } = 1;
    public float Mirror { get; init; } = .8f;
    public float Caustics { get; init; }
    public float Glitter { get; init; } = 1;

    /// <summary>What crosses the sky.</summary>
    public string Birds { get; init; } = "#2E4A58CC";

    /// <summary>How fast the clouds drift, in units of the painted view a second; below zero to the left.</summary>
    public float Wind { get; init; } = 4;

    public static FisheryLight Read(string bundle)
    {
        var light = new FisheryLight();
        if (AssetFiles.Load<string>($"{bundle}/light") is not { } json)
            return light;
        // A serializer takes far longer to get ready, and the first picture of the game waits for this.
        using var all = JsonDocument.Parse(json);
        var read = all.RootElement;
        return new()
        {
            Sun = read.TryGetProperty("sun", out var sun) ? [sun[0].GetSingle(), sun[1].GetSingle()] : light.Sun,
            SunColour = Text("sunColour", light.SunColour),
            Deep = Text("deep", light.Deep),
            Shallow = Text("shallow", light.Shallow),
            Glint = Text("glint", light.Glint),
            Wave = Number("wave", light.Wave),
            Mirror = Number("mirror", light.Mirror),
            Caustics = Number("caustics", light.Caustics),
            Glitter = Number("glitter", light.Glitter),
            Birds = Text("birds", light.Birds),
            Wind = Number("wind", light.Wind),
        };

        string Text(string name, string usual) =>
            read.TryGetProperty(name, out var value) ? value.GetString() ?? usual : usual;

        float Number(string name, float usual) => read.TryGetProperty(name, out var value) ? value.GetSingle() : usual;
    }
}
