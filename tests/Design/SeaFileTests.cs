using System.Xml.Linq;
using Tarnhook.Design.Trips;

namespace Tarnhook.Design.Tests;

public sealed class SeaFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-sea-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_seed_always_draws_the_same_sea()
    {
        string Draw(bool isRandom, int water)
        {
            new FishingTripMapContentGenerator { randomFields = isRandom, waterFieldsPercentage = water }.Generate(
                folder
            );
            return File.ReadAllText(Path.Combine(folder, "mapData.xml"));
        }

        var all = XDocument.Parse(Draw(isRandom: false, 0)).Root!.Element("fields")!.Elements("FieldData").ToList();
        Assert.Equal(100, all.Count);
        Assert.Equal(("1", "2"), (all[12].Element("x")!.Value, all[12].Element("y")!.Value));
        Assert.Equal(Draw(isRandom: false, 0), Draw(isRandom: true, 99));
        Assert.Equal(Draw(isRandom: true, 50), Draw(isRandom: true, 50));
    }

    [Fact]
    public void Where_nothing_can_be_written_it_says_so()
    {
        var said = new List<string>();
        new FishingTripMapContentGenerator { mapDataSerializer = new() { Log = said.Add } }.Generate(
            Path.Combine(folder, "missing")
        );
        Assert.StartsWith("Error saving player data: ", Assert.Single(said));
    }
}
