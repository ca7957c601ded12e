/*
 * Turns each fishery's scenery and light into recipes: one per layer, then one for the water and
 * one for the card. Recipes is lazy, so a fishery is drawn and its light.json read only when its
 * recipes are enumerated. The bundle name is both the folder that is read and the prefix of the
 * recipes' names.
 */
using System.Text.Json;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>The pictures of every fishery: fishery-NAME/ holds its light, the code that draws it, and what that made.</summary>
static class FisheryPictures
{
    static readonly (string Name, Func<Scenery> Draw)[] All =
    [
        ("lake", Lake.Draw),
        ("reef", Reef.Draw),
        ("fjord", Fjord.Draw),
        ("river", River.Draw),
        ("jungle", Jungle.Draw),
        ("ocean", Ocean.Draw),
        ("tarn", Tarn.Draw),
        ("marsh", Marsh.Draw),
    ];

    static readonly string[] Code = ["Fisheries/FisheryPainter.cs", "Fisheries/brush.sksl"];

    public static IEnumerable<Recipe> Recipes(string folder) =>
        All.SelectMany(fishery => Recipes(folder, $"fishery-{fishery.Name}", fishery.Draw()));

    static IEnumerable<Recipe> Recipes(string folder, string bundle, Scenery scenery)
    {
        var light = Light.Read(File.ReadAllText(Path.Combine(folder, bundle, "light.json")));
        // Only what the painter uses: the file also speaks to the game.
        string json = JsonSerializer.Serialize(light);
        // One list for the painter, the loop and the joined text, so that they share the same
        // drawings in the same order.
        var drawings = scenery.Layers.ToList();
        var painter = new FisheryPainter(light, drawings);
        foreach (var (id, svg) in drawings)
            yield return new Recipe(
                $"{bundle}/{id}",
                json + svg,
                id == Scenery.Clouds ? [.. Code, "Fisheries/CloudStrip.cs"] : Code,
                () => painter.Layer(id)
            )
            {
                Quality = 95,
            };

        // Water and card carry the text of every layer, so a change in one layer changes theirs
        // too.
        string all = json + string.Concat(drawings.Select(d => d.Svg));
        string[] withWater = [.. Code, "shaders/water.sksl"];
        yield return new Recipe($"{bundle}/water", all, withWater, painter.Water) { Quality = 92 };
        yield return new Recipe($"{bundle}/card", all, withWater, painter.Card);
    }
}
