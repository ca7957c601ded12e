using System.Xml.Linq;
using Tarnhook.Rules;

namespace Tarnhook.Design.Trips;

/// <summary>
/// Draws the fields of a new sea, for whoever makes one: a start to work from, as the game shows only what
/// <see cref="TripSeas"/> has.
/// </summary>
public sealed class FishingTripMapContentGenerator
{
    public int mapWidth = 10;
    public int mapHeight = 10;

    /// <summary>Without it the sea has no land.</summary>
    public bool randomFields = true;
    public int mapSeed = 111;

    /// <summary>How much of it is water.</summary>
    public int waterFieldsPercentage = 50;

    public MapDataSerializer mapDataSerializer = new();

    /// <param name="folder">Where the file goes.</param>
    public void Generate(string folder)
    {
        mapDataSerializer.Init(folder);
        mapDataSerializer.GenerateAndSaveFields(mapWidth, mapHeight, randomFields, mapSeed, waterFieldsPercentage);
    }
}

/// <inheritdoc cref="FishingTripMapContentGenerator"/>
public sealed class MapDataSerializer
{
    string filePath = "";

    /// <summary>Hears what has become of it.</summary>
    public Action<string> Log { get; init; } = Console.WriteLine;

    public void Init(string folder) => filePath = Path.Combine(folder, "mapData.xml");

    public void GenerateAndSaveFields(int width, int height, bool randomFields, int seed, int waterPercentage)
    {
        var dice = new SeededDice((uint)seed);
        var fields = new List<XElement>();
        for (int x = 0; x < width; x++)
        for (int y = 0; y < height; y++)
            if (!randomFields || dice.Below(100) <= waterPercentage)
                fields.Add(new("FieldData", new XElement("x", x), new XElement("y", y)));
        try
        {
            new XDocument(
                new XDeclaration("1.0", "utf-8", null),
                new XElement("MapData", new XElement("fields", fields))
            ).Save(filePath);
            Log($"{fields.Count} field data saved to: {filePath}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log($"Error saving player data: {e.Message}");
        }
    }
}
