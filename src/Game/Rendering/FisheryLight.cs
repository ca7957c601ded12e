using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnhook.Rendering;

/// <summary>The light and the water of a fishery, which its pictures were painted with too.</summary>
sealed record FisheryLight
{
    /// <summary>Its place in the painted view, from the upper left.</summary>
    public float[] Sun { get; set; } = [960, 300];
    public string SunColour { get; set; } = "#FFFFFF";
    public string Deep { get; set; } = "#0D3B47";
    public string Shallow { get; set; } = "#2F7F82";
    public string Glint { get; set; } = "#FFFFFF";
    public float Wave { get; set; } = 1;
    public float Mirror { get; set; } = .8f;
    public float Caustics { get; set; }
    public float Glitter { get; set; } = 1;

    /// <summary>What crosses the sky.</summary>
    public string Birds { get; set; } = "#2E4A58CC";

    /// <summary>How fast the clouds drift, in units of the painted view a second; below zero to the left.</summary>
    public float Wind { get; set; } = 4;

    public static FisheryLight Read(string bundle) =>
        AssetFiles.Load<string>($"{bundle}/light") is { } json
            ? JsonSerializer.Deserialize(json, FisheryLightFormat.Default.FisheryLight) ?? new FisheryLight()
            : new FisheryLight();
}

/// <summary>Written by the compiler: the first picture of the game waits for a light.</summary>
[JsonSourceGenerationOptions(JsonSerializerDefaults.Web)]
[JsonSerializable(typeof(FisheryLight))]
sealed partial class FisheryLightFormat : JsonSerializerContext;
