using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>A frame whose season is over, and everybody shows the same picture behind him.</summary>
sealed class OtherFaces : IDesignChange
{
    public const string Past = "frame-ice",
        Sunset = "sunset";

    public void Change(GameModelProto design)
    {
        design.vanityAvatarFrameTable.Find(frame => frame.id == Past)!.visibilityDate = new()
        {
            min = new() { date = "2025-01-01 00:00:00" },
            max = new() { date = "2025-02-01 00:00:00" },
        };
        var view = design.vanityCardBackgroundTable[0];
        design.vanityCardBackgroundTable.Add(
            new()
            {
                id = Sunset,
                rarity = view.rarity,
                graphic = view.graphic,
                icon = view.icon,
                title = view.title,
            }
        );
        foreach (var people in design.botVisualsTable)
        {
            people.possibleCardBackgrounds.Clear();
            people.possibleCardBackgrounds.Add(Sunset);
        }
    }
}
