using Tarnhook.Protocol;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Tests;

/// <summary>Packs hold hooks and a licence, cards are sold by water and by level, and much of a player's gear has its bounds.</summary>
sealed class OtherRewards : IDesignChange
{
    public const string Things = "other.things",
        Bag = "other.bag",
        Licence = "lake.licence",
        Helper = "sonar.buff";
    public const int Hooks = 50;

    public void Change(GameModelProto design)
    {
        design.packTable.Add(
            new()
            {
                id = Things,
                packElements = { Thing(DUEL_HOOK_PE, "hook", Hooks), Thing(PREMIUM_GEAR_PE, Licence, 1) },
            }
        );
        design.packTable.Add(new() { id = Bag, packElements = { Thing(BOOSTER_PE, "pack.small", 1) } });
        design.boosterShopItemTable.Add(
            new()
            {
                id = Bag,
                translationId = "free.pack",
                reward = Bag,
                smallIconAssetBundleEntry = design.boosterTable[0].largeIconAssetBundleEntry,
                shopItemsForFishery =
                {
                    new ShopItemForFisheryProto { id = "reef", priceModel = Price("SOFT_CURRENCY", 100) },
                },
                shopItemsForLevel =
                {
                    new ShopItemForLevelProto
                    {
                        levels = new() { min = 1, max = 99 },
                        priceModel = Price("HARD_CURRENCY", 2),
                    },
                },
            }
        );

        design.shopItemTable.Find(item => item.id == Helper)!.multiplePurchase = false;

        design.licenceVoucherSettings!.maxDamageEffect = design.licenceVoucherSettings.maxWeightEffect = Most;
        design.superchargeVoucherSettings!.maxSuperchargeTimerDuration = 60;
        design.superchargeVoucherSettings.maxDreamFishingChanceBonus = Most;
        // One place of the first water is for a single fish.
        var place = design.extendedGearTable.Find(gear => gear.id == Licence)!.upgrades[0].upgradeId;
        var perks = design.extendedGearUpgradeTable.Find(each => each.id == place)!.perk;
        perks.RemoveRange(1, perks.Count - 1);
        design
            .happyHourTable.Find(hours => hours.id == "happyHour.perks")!
            .effect!.licencePerkEffect!.effects[0]
            .thresholds.Add(new() { numberOfDraws = 2, chanceIncrease = 3 });
        foreach (var item in design.magicItemTable)
            item.magicItemRestrictions = new() { fisheries = "lake, river", rarities = "COMMON, RARE" };
    }

    /// <summary>Whatever a voucher brings, it isn't more.</summary>
    public const float Most = .01f;

    internal static PackElementProto Thing(PackElementTypeEnumProto kind, string id, int amount) =>
        new()
        {
            packElementType = kind,
            id = id,
            amount = amount,
        };

    internal static PriceModelProto Price(string resource, int amount) =>
        new()
        {
            prices =
            {
                new SinglePriceModelProto
                {
                    id = "price",
                    resource = resource,
                    price = amount,
                },
            },
        };
}
