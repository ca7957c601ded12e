using Tarnhook.Design.Content;
using Tarnhook.Design.Shop;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Offers.OfferTables;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Offers;

/// <summary>Writes the shop that comes on Thursdays and takes tokens: eight things, once each.</summary>
sealed class LittleShopTables : IContentPart
{
    /// <summary>In a store.</summary>
    const string Pearls = "little-shop.pearls";

    static readonly string[] tiers = ["common", "rare", "epic"];

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.standaloneShopEnabled = true;
        StoreTables.Product(draft, Pearls, "1.99", null);
        foreach (var tier in tiers)
            draft.Root.standaloneShopTiersTable.Add(new() { id = tier, icon = Asset("cards", tier) });
        Shop(
            draft,
            "barge",
            "The barge",
            "jungle",
            ("sonar", 5, 0, [Reward(BUFF_PE, "sonar.buff", 3)]),
            ("scent", 8, 0, [Reward(BUFF_PE, "lure.buff", 3)]),
            ("coins", 10, 0, [Purses(5)]),
            ("chest", 12, 1, [Reward(BOOSTER_PE, "pack.chest", 2)]),
            ("bait", 15, 1, [Reward(BAIT_PE, "shrimp.3", 5)]),
            ("cat", 18, 1, [Looks.Reward("cat")]),
            ("frame", 24, 2, [Looks.Reward("frame-coral")]),
            ("heron", 30, 2, [Looks.Reward("heron")])
        );
        Shop(
            draft,
            "lantern",
            "The lantern boat",
            "fjord",
            ("sonar", 5, 0, [Reward(BUFF_PE, "sonar.buff", 3)]),
            ("arm", 8, 0, [Reward(BUFF_PE, "damage.buff", 4)]),
            ("coins", 10, 0, [Purses(5)]),
            ("chest", 12, 1, [Reward(BOOSTER_PE, "pack.chest", 2)]),
            ("coupon", 5, 1, [Reward(COUPON_PE, "coupon.coins", 1)]),
            ("crab", 18, 1, [Looks.Reward("crab")]),
            ("frame", 24, 2, [Looks.Reward("frame-ice")]),
            ("owl", 30, 2, [Looks.Reward("owl")])
        );
    }

    static void Shop(
        ContentDraft draft,
        string id,
        string name,
        string water,
        params (string Id, int Tokens, int Tier, PackElementProto[] Things)[] goods
    )
    {
        var shop = new StandaloneShopProto
        {
            id = id,
            enabled = true,
            showOnMainscreen = true,
            showAsItemInShop = true,
            topBarResources = { "default" },
            style = new()
            {
                background = Asset("fishery-" + water, "card"),
                smallIcon = Asset("icons", "token"),
                iconInShop = Asset("fishery-" + water, "card"),
                color1 = "#FFC23C",
                color2 = "#F5A91E",
                translationId = draft.Text("littleShop." + id, name),
                lockedOfferTier = tiers[0],
            },
            rewardGroups = { new StandaloneShopRewardGroupProto { id = id } },
        };
        // Whoever spends all his tokens of a week has the first present.
        foreach (
            var (points, thing) in new[] { (15, Purses(1)), (25, Reward(BUFF_PE, "sonar.buff", 2)), (40, Purses(4)) }
        )
            shop.rewardGroups[0]
                .thresholds.Add(new() { points = points, rewardId = draft.Pack($"{id}.{points}", thing) });
        foreach (var (offer, tokens, tier, things) in goods)
            shop.offers.Add(
                new()
                {
                    id = $"{id}.{offer}",
                    enabled = true,
                    purchaseLimit = 1,
                    priority = (uint)(100 - tokens),
                    tier = tiers[tier],
                    pointsForPurchase = tokens,
                    packId = draft.Pack($"{id}.{offer}", things),
                    prices =
                    {
                        new StandaloneShopIncreasingPriceProto
                        {
                            inGamePrice = new()
                            {
                                prices =
                                {
                                    new SinglePriceModelProto
                                    {
                                        id = "tokens",
                                        resource = "default",
                                        price = tokens,
                                    },
                                },
                            },
                        },
                    },
                }
            );
        // Only where there is a store.
        shop.offers.Add(
            new()
            {
                id = id + ".pearls",
                enabled = true,
                purchaseLimit = 1,
                priority = 200,
                tier = tiers[2],
                pointsForPurchase = 20,
                packId = draft.Pack(id + ".pearls", Reward(RESOURCE_PE, "HARD_CURRENCY", 250)),
                prices = { new StandaloneShopIncreasingPriceProto { inAppPrice = StoreTables.Price(Pearls) } },
            }
        );
        draft.Root.standaloneShopTable.Add(shop);
    }
}
