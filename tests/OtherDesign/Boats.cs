using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>
/// In the ocean a strong angler has no heavier fish, but baits that do more for his combo than for colours, and rods are
/// nothing there.
/// </summary>
sealed class OtherBoats : IDesignChange
{
    public const string Water = "ocean";
    public const float Baits = .5f;

    public void Change(GameModelProto design)
    {
        var settings = design.fisheryPowerSettingsTable.Find(each => each.fisheryId == Water)!;
        settings.disabledBonuses = new() { flatteningPointModifierDisabled = true };
        foreach (var step in settings.levels)
            step.bonus!.baitDefaultComboBonusFractionModifier = Baits * step.level / settings.levels.Count;
        settings.rodsSettings!.enabled = false;
    }
}
