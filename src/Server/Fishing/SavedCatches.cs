using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>So many fish can the player land without a fight, in each water.</summary>
public sealed class SavedCatches : PlayerPart
{
    public Dictionary<string, int> Waters { get; set; } = [];

    /// <summary>Waters where one has come in since the last cast; the next cast shows it.</summary>
    public HashSet<string> News { get; set; } = [];

    int MostIn(string water) =>
        World.Content.Settings.instantCatchMaxAmount
        + (int)Player.SkillBook.In(water, SkillProto.TypeProto.INSTANT_CATCH_CAP);

    /// <summary>Fish that were fought and landed since the last one got away.</summary>
    public int InARow { get; set; }

    public void Landed(string water)
    {
        int had = Waters.GetValueOrDefault(water);
        float skill = Player.SkillBook.In(water, SkillProto.TypeProto.INSTANT_CATCH_CHANCE);
        bool isEarned = Mastery.EarnsCatch(++InARow) || (skill > 0 && World.Dice.Chance(skill));
        if (!isEarned || had >= MostIn(water))
            return;
        Waters[water] = had + 1;
        News.Add(water);
    }

    [Developers.Command("Gives catches without a fight in a water, as many as there is room for")]
    public void Give(string water, int catches) =>
        Waters[water] = Math.Clamp(Waters.GetValueOrDefault(water) + catches, 0, MostIn(water));

    /// <returns>False when there is none.</returns>
    public bool Use(string water)
    {
        int had = Waters.GetValueOrDefault(water);
        if (had <= 0)
            return false;
        Waters[water] = had - 1;
        return true;
    }

    public override void Tell(PlayerInfo info)
    {
        foreach (var water in Player.Travels.Fisheries.Keys)
            info.instantCatches.Add(
                new()
                {
                    fisheryId = water,
                    amount = Waters.GetValueOrDefault(water),
                    maxAmount = MostIn(water),
                }
            );
    }
}
