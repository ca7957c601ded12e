using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Server.Balance;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Effect = Tarnhook.Protocol.ExtendedGearPerkEffectTypeEnumProto;

namespace Tarnhook.Server.Gear.Scores;

/// <summary>Says how much of what rod, licence and skills can do for a fish's weight the player has already.</summary>
public sealed class GearScoreHandler : Handler
{
    const float Locked = -1;
    const int MostScores = 20;

    public void Tell(Player player, FishingGearManagerFisheryDataRequest request)
    {
        var told = new FishingGearManagerFisheryDataNotification { fisheryId = request.fisheryId };
        foreach (var (id, owned) in player.LureBox.Lures)
            if (
                owned.Amount > 0
                && World.Content.Lures.Find(id) is { fishId: not null } lure
                && lure.fisheryId == request.fisheryId
            )
                told.fishInfo.Add(
                    new()
                    {
                        lureId = id,
                        lureLevel = owned.Level,
                        weightBonusesInfo = new()
                        {
                            rodWeightBonusesProgress = player.RodRack.RodFor(lure) is null
                                ? Locked
                                : Share(player.RodRack, lure, MostOfRods(lure)),
                            licenceWeightBonusesProgress = player.Licences.IsOpen
                                ? Share(player.Licences, lure, MostOfPerks(lure))
                                : Locked,
                            skillTreeWeightBonusesProgress = player.SkillBook.IsOpen
                                ? Share(player.SkillBook, lure, player.SkillBook.Most(Bonus.Weight, lure))
                                : Locked,
                        },
                    }
                );
        player.Send(told);
    }

    /// <summary>
    /// Some fish as they might bite: each with the lure as it is, and the same one with the next step. The first is of the usual
    /// weight, so that after an upgrade it brings what was promised.
    /// </summary>
    public void Tell(Player player, FishingGearManagerPossibleScoreRequest request)
    {
        if (
            World.Content.Lures.Find(request.lureId) is not { } lure
            || World.Content.FishOf(lure) is not { } fish
            || player.LureBox.Owned(lure.id).Owned is not { Amount: > 0 } owned
        )
            return;
        var told = new FishingGearManagerPossibleScoreNotification
        {
            lureId = lure.id,
            lureLevel = owned.Level,
            targetWindow = request.targetWindow,
        };
        var next = owned.Level + 1 < lure.listOfUpgrades.Count ? owned.Level + 1 : (int?)null;
        float bonus = 1 + player.Bonus(Bonus.Weight, lure);
        // With dice of its own: who looks changes nothing for his next cast.
        var dice = new SeededDice(Seeds.Of($"{lure.id} {World.Now.Ticks}"));
        for (int i = 0; i < Math.Min(request.requestedScores, MostScores); i++)
        {
            float normal = i == 0 ? 0 : dice.Normal();
            told.possibleScores.Add(
                new()
                {
                    currentValue = Points(owned.Level, normal),
                    nextValue = next is { } better ? Points(better, normal) : 0,
                }
            );
        }
        player.Send(told);

        int Points(int level, float normal)
        {
            var step = World.Content.StepOf(lure, level)!;
            var settings = World.Content.Settings;
            float share = FishWeight.Unbounded(
                step.meanWeight,
                step.weightStandardDeviation,
                settings.minFishWeight,
                settings.fishWeightAdded,
                normal
            );
            return CatchScore.Of(World.Content, fish, FishWeight.Near(share * bonus), 0).Total;
        }
    }

    static float Share(PlayerPart part, LureProto lure, float most) =>
        most > 0 ? Math.Clamp(part.Bonus(Bonus.Weight, lure) / most, 0, 1) : Locked;

    /// <summary>A rod that has every property for this lure, each at its best.</summary>
    float MostOfRods(LureProto lure) =>
        World
            .Content.RodProperties.Select(each => each.rodModificator)
            .Where(each =>
                each?.modificatorType == RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR
                && (each.raritiesList.Count == 0 || each.raritiesList.Exists(rarity => $"{rarity}" == lure.rank))
            )
            .Sum(each => each!.range?.max ?? 0);

    float MostOfPerks(LureProto lure) =>
        World
            .Content.Root.extendedGearPerkTable.Where(perk => perk.conditions.Exists(each => each.value == lure.fishId))
            .SelectMany(perk => perk.effects)
            .Where(each => each.effectType == Effect.GPE_FISH_WEIGHT)
            .Select(each => each.effectProperties?.max ?? 0)
            .DefaultIfEmpty()
            .Max();
}
