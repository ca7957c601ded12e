using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Offers;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Shop;

/// <summary>
/// Writes what a store would sell for money. The game has none: only makers see these, in a trial store that takes
/// nothing.
/// </summary>
sealed class StoreTables : IContentPart
{
    const int PointsAUnit = 10;

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.paymentGlobalSetting!.storeThrobberEnabled = true;
        draft.Root.settings.storeUnavailableCheckDuration = 30;
        draft.Root.pearlPackFirstPurchaseSettings = new() { enabled = true };
        Pearls(draft, "pearls.small", "A handful of pearls", "0.99", 80);
        Pearls(draft, "pearls.medium", "A bowl of pearls", "4.99", 500);
        Pearls(draft, "pearls.large", "A chest of pearls", "9.99", 1200);

        Product(draft, "starter", "2.99", null);
        var starter = new ShopBundleProto
        {
            id = "starter",
            titleTranslationId = draft.Text("starter", "To begin with"),
            contentTranslationId = draft.Text("starter.hint", "Once for each angler"),
            price = Price("starter"),
            purchaseLimit = 1,
            shopPriority = 200,
            shopCategoryId = "offers",
            rewardId = draft.Pack(
                "starter",
                Reward(RESOURCE_PE, "HARD_CURRENCY", 200),
                OfferTables.Purses(10),
                Reward(BOOSTER_PE, "pack.chest", 2)
            ),
        };
        draft.Root.shopBundleTable.Add(starter);

        var club = new SubscriptionGroupProto
        {
            id = "club",
            softEnabled = true,
            statuteTitleTranslationId = draft.Text("club", "The anglers' club"),
            statuteDescriptionTranslationId = draft.Text(
                "club.hint",
                "A gift each day, a larger one each week, and more coins for each catch. A month at a time, and it ends by itself."
            ),
        };
        Tier(draft, club, "club.1", "Member", "2.99", .05f, 1, 3);
        Tier(draft, club, "club.2", "Friend", "4.99", .1f, 2, 5, lendsPlace: true);
        Tier(draft, club, "club.3", "Patron", "7.99", .15f, 3, 8, lendsPlace: true);
        draft.Root.subscriptionGroupTable.Add(club);
    }

    static void Tier(
        ContentDraft draft,
        SubscriptionGroupProto group,
        string id,
        string name,
        string price,
        float coins,
        int purses,
        int tokens,
        bool lendsPlace = false
    )
    {
        Product(draft, id, price, null, InAppPurchasePackProto.InAppPurchasePackTypeEnum.SUBSCRIPTION);
        group.subscriptions.Add(
            new()
            {
                id = id,
                order = group.subscriptions.Count,
                upgradeFrom = group.subscriptions.LastOrDefault()?.id,
            }
        );
        var tier = new SubscriptionProto
        {
            id = id,
            enabled = true,
            nameTranslationId = draft.Text(id, name),
            variants =
            {
                new SubscriptionVariantProto
                {
                    id = id,
                    enabled = true,
                    period = 30,
                    priceTranslationId = new() { translationId = "subscription.price" },
                    inAppPrice = Price(id),
                },
            },
            benefits = new()
            {
                dailyRewards = new() { rewardId = draft.Pack(id + ".day", OfferTables.Purses(purses)) },
                weeklyRewards = new()
                {
                    rewardId = draft.Pack(
                        id + ".week",
                        OfferTables.Tokens(tokens),
                        Reward(BOOSTER_PE, "pack.chest", 1)
                    ),
                },
                timedBoostersOpeningSpeedUp = new()
                {
                    translationId = new() { translationId = "subscription.packs" },
                    showcase = true,
                    order = 1,
                    icon = Asset("icons", "timer"),
                    percentage = .25f,
                },
                licenceUpgrades = lendsPlace
                    ? new()
                    {
                        translationId = new() { translationId = "subscription.perks" },
                        showcase = true,
                        order = 2,
                        icon = Asset("icons", "medal"),
                        numberOfLicencePerFishery = 1,
                    }
                    : null,
                vanities = new()
                {
                    vanities =
                    {
                        new SubscriptionVanityBenefitProto
                        {
                            id = Looks.Club,
                            type = VanityItemTypeEnumProto.AVATAR_FRAME,
                        },
                    },
                },
                fishingRewardsSoftCurrencyIncrease = new()
                {
                    translationId = new() { translationId = "subscription.coins" },
                    showcase = true,
                    icon = Asset("icons", "coin"),
                    percentage = coins,
                },
            },
        };
        tier.benefits.licenceUpgrades?.upgrades.AddRange(World.All.Select(PerkTables.PlaceOfClub));
        draft.Root.subscriptionTable.Add(tier);
    }

    static void Pearls(ContentDraft draft, string id, string name, string price, int pearls)
    {
        var pack = draft.Pack(id, Reward(RESOURCE_PE, "HARD_CURRENCY", pearls));
        Product(draft, id, price, pack);
        draft.Root.pearlPackTable.Add(
            new()
            {
                id = id,
                enabled = true,
                translationId = draft.Text(id, name),
                packId = pack,
                priority = (uint)draft.Root.pearlPackTable.Count,
                price = Price(id),
                modelAssetBundleEntry = Asset("icons", "pearl"),
                mostPopular = id == "pearls.medium",
                bestOffer = id == "pearls.large",
            }
        );
        draft.Root.pearlPackFirstPurchaseSettings!.bonuses.Add(
            new()
            {
                id = id,
                enabled = true,
                pearlPackId = id,
                bonusAmount = pearls / 2,
            }
        );
    }

    /// <summary>Everything that a store sells; each price has its worth for guests of honour.</summary>
    internal static void Product(
        ContentDraft draft,
        string id,
        string price,
        string? pack,
        InAppPurchasePackProto.InAppPurchasePackTypeEnum type =
            InAppPurchasePackProto.InAppPurchasePackTypeEnum.CONSUMABLE
    )
    {
        if (!draft.Root.vipPricePoints.Exists(each => each.storeValue == price))
            draft.Root.vipPricePoints.Add(
                new()
                {
                    storeValue = price,
                    points =
                        PointsAUnit
                        * (int)Math.Ceiling(decimal.Parse(price, System.Globalization.CultureInfo.InvariantCulture)),
                }
            );
        draft.Root.inAppPurchasePackTable.Add(
            new()
            {
                id = id,
                productType = type,
                store = StoreEnumProto.EDITOR,
                priceValue = price,
                reward = pack,
            }
        );
    }

    internal static InAppPurchasePriceProto Price(string product) =>
        new()
        {
            prices =
            {
                new StorePurchasePriceProto { id = product, store = StoreEnumProto.EDITOR },
            },
        };
}
