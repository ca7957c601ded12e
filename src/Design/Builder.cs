using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Texts;

namespace Tarnhook.Design;

/// <summary>Makes the files that client and server read from the design, or says what is wrong with it.</summary>
public static class Builder
{
    /// <param name="root">The folder that holds <c>src</c>, <c>texts</c> and <c>art</c>.</param>
    /// <param name="output">Receives the files; nothing is written there when the design has a fault.</param>
    public static Report Build(string root, string output)
    {
        var report = new Report();
        var texts = new TextTable();
        texts.AddFolder(Path.Combine(root, "texts", "en-US"), report);
        AddNames(texts, report);
        KeysInCode.Check(Path.Combine(root, "src", "Game"), texts, report);
        if (report.IsEmpty)
            TextFiles.Write(texts, Path.Combine(root, "texts"), Path.Combine(output, "HVN", "Localization"), report);
        return report;
    }

    /// <summary>Names stand where the things are designed; here they become texts like any other.</summary>
    static void AddNames(TextTable texts, Report report)
    {
        foreach (var fishery in World.Fisheries)
        {
            texts.Add(fishery.Id, fishery.Name, fishery.Name, report);
            texts.Add(fishery.Id + ".description", fishery.Description, fishery.Name, report);
            texts.Add(fishery.Id + ".lure", "{0} lure", fishery.Name, report);
            foreach (var species in fishery.Species)
            {
                texts.Add(species.Id, species.Name, species.Name, report);
                texts.Add(species.Id + ".lure", species.Lure.Name, species.Name, report);
            }
        }
        foreach (var rod in Rods.All)
            texts.Add(rod.Id, rod.Name, rod.Name, report);
    }
}
