using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>
/// Derbies are for players of certain levels. The one for most has its bar in a set, and a reward on it that opens the
/// second day; its first goal leads nowhere, the second to a duel. Flash events have a water of their own.
/// </summary>
sealed class Events : IDesignChange
{
    public const string ForMost = "many",
        Tomorrow = "other.tomorrow";
    public const int MastersFrom = 40,
        Pearls = 7;

    public void Change(GameModelProto design)
    {
        var derby = design.reventTable.Find(each => each.id == "derby")!.@event!;
        foreach (var basket in derby.baskets)
            derby.basketLevelDivision.Add(
                new()
                {
                    id = basket.id,
                    definition =
                    {
                        basket.id == ForMost
                            ? new() { id = "PLAYER_LEVEL", to = MastersFrom - 1 }
                            : new() { id = "PLAYER_LEVEL", from = MastersFrom },
                    },
                }
            );

        var most = derby.baskets.Find(each => each.id == ForMost)!;
        (most.thresholdsSetId, var bar) = ("other.bar", new EventThresholdsSetProto { id = "other.bar" });
        bar.thresholds.AddRange(most.thresholds);
        most.thresholds.Clear();
        bar.thresholds[0].reward.Clear();
        var opener = new PackElementProto
        {
            packElementType = PackElementTypeEnumProto.EVENT_TAB_UNLOCK_PE,
            id = Tomorrow,
            amount = 1,
        };
        bar.thresholds[0]
            .reward.AddRange([
                new()
                {
                    packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                    id = "HARD_CURRENCY",
                    amount = Pearls,
                    isGold = true,
                },
                opener,
            ]);
        design.packTable.Add(new() { id = Tomorrow, packElements = { opener } });
        design.eventThresholdsSetTable.Add(bar);
        design.tabUnlocks.Add(
            new()
            {
                id = Tomorrow,
                eventId = "derby",
                forceTabUnlock = new() { groupId = "day2" },
            }
        );
        most.eventPhrasels!.targetGroupsTitles.Add(
            new()
            {
                id = "day1",
                parametrizedValue = new()
                {
                    translationId = "events.place",
                    parameters =
                    {
                        new() { id = "0", value = "7" },
                    },
                },
            }
        );
        most.targetGroups[0].targets[0].showShortcut = false;
        most.targetGroups[0].targets[1].shortcut = new() { type = "DUEL" };

        foreach (var flash in design.reventTable.Find(each => each.id == "flash")!.@event!.baskets)
            flash.eventAssetBundles!.backgroundNew = new() { bundleName = "fishery-jungle", assetName = "card" };
    }
}
