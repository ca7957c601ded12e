using System.Text.Json;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>The light and the water of a fishery, from light.json beside its pictures. The game reads the same file.</summary>
sealed record Light(
    float[] Sun,
    string SunColour,
    string Haze,
    string Deep,
    string Shallow,
    string Glint,
    float Wave,
    float Mirror,
    float Caustics,
    float Rim,
    float Glitter
)
{
    public static Light Read(string json) =>
        JsonSerializer.Deserialize<Light>(json, JsonSerializerOptions.Web) ?? throw new FormatException("no light");
}
