using Tarnhook.Design.Content;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Progress;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Shop;

/// <summary>
/// Writes what the shop sells, and in which order it lies there. Coins are asked only of those who have more than they
/// need; everybody else pays with pearls.
/// </summary>
sealed class ShopTables : IContentPart
{
    /// <summary>What a minute of fishing brings those who have come so far that they pay with coins.</summary>
    const int FullPurse = 3500;

    /// <summary>Cards of one lure that are sold in one go.</summary>
    public const int Cards = 10;

    /// <summary>So many are within reach of who sees the shop for the first time.</summary>
    const int FewCards = 3;

    /// <summary>
    /// Looks that nothing else brings, and how many purses they cost. The shop has the next three that somebody lacks:
    /// one to buy today, one for this week, and one to dream of.
    /// </summary>
    static readonly (string Look, int Purses)[] looks =
    [
        ("duck", 30),
        ("frame-scales", 100),
        ("sea-dragon", 300),
        ("emote-angry", 30),
        ("turtle", 100),
        ("frame-stars", 300),
        ("frame-net", 30),
        ("border-waves", 100),
        ("border-stars", 300),
        ("border-planks", 30),
        ("emote-sleepy", 100),
        ("emote-cry", 300),
    ];

    public void Write(ContentDraft draft)
    {
        var settings = draft.Root.settings!;
        settings.paymentGlobalSetting!.customShopTabsEnabled = true;
        // What helps in a run or a challenge is bought in its own window.
        settings.paymentGlobalSetting.enablePurchaseSurvivalBundleDirectly = true;
        settings.paymentGlobalSetting.enablePurchaseChallengeBundleDirectly = true;
        settings.paymentGlobalSetting.fastBuffBuyingSettings = new()
        {
            enableForMainscreen = true,
            enableForDuel = true,
            enableForBattleRoyal = true,
            enableForSkirmish = true,
        };
        settings.paymentGlobalSetting.fastLureUpgradeSettings = new() { enableForDuel = true };
        foreach (var place in new[] { "MAINSCREEN_SHOP_ICON", "SHOP_TAB_BUTTONS", "SHOP_PRICE_BUTTONS" })
            settings.freeLabelFlags.Add(new() { id = place, value = true });

        Tab(draft, "offers", "Offers", "offers", "little-shops", "gold-pass", "club");
        Tab(draft, "today", "Today", "cards", "packs");
        Tab(draft, "helpers", "Helpers", "helpers", "baits");
        Tab(draft, "currencies", "Coins & more", "pearls", "purses", "tokens", "codes");
        Tab(draft, "looks", "Looks", "looks");

        Category(draft, "offers", "Offers", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_OFFER_PACK);
        Category(draft, "little-shops", "Little shops", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_STANDALONE_SHOP);
        Category(draft, "gold-pass", "Passes", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_GOLD_PASS);
        Category(draft, "club", "Club", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SUBSCRIPTION);
        Category(draft, "cards", "Cards of the day", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_LURE);
        Category(draft, "packs", "Packs", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_BOOSTER);
        Category(draft, "helpers", "Helpers", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_BUFF, BuffTables.Ids);
        Category(draft, "baits", "Bait", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_PLAIN_BAIT, "bait.20", "bait.60");
        Category(draft, "pearls", "Pearls", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_IN_APP_PURCHASE);
        Category(draft, "purses", "Coins", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SOFT_CURRENCY);
        Category(draft, "tokens", "Tokens and tickets", null, "tokens", "ticket");
        Category(draft, "codes", "Gift codes", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_GIFT_CODE);
        Category(draft, "looks", "Looks", ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE);

        foreach (var lure in draft.Root.lureTable)
        {
            draft.Pack("cards." + lure.id, Reward(PackElementTypeEnumProto.LURE_PE, lure.id!, Cards));
            draft.Pack("few-cards." + lure.id, Reward(PackElementTypeEnumProto.LURE_PE, lure.id!, FewCards));
        }
        draft.Pack("shop.chest", Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.chest", 1));

        // From the level on at which the first guest comes: before, nobody takes them.
        Currency(draft, "tokens", "default", 5, 10, "token", "OFFER_PACK");
        // A pearl for the three minutes that the workshop needs for eight of them; more of them are cheaper.
        draft.Number("shop.bait.level", LockTables.LevelOf("PRO_BAITS"));
        var forBaits = draft.Text(
            "shop.bait.hint",
            "Your workshop makes worms and shrimps from it. You can fish with them from level {=shop.bait.level} on."
        );
        Currency(draft, "bait.20", "plain_bait", 20, 3, "bait", "VILLAGE_LOCK", forBaits);
        Currency(draft, "bait.60", "plain_bait", 60, 8, "bait", "VILLAGE_LOCK", forBaits);
        Currency(draft, "ticket", "TICKET", 1, 5, "ticket", "BOSS_COLLECTION");
        Bundle(
            draft,
            "purses",
            "purses",
            draft.Text("shop.purses", "Five full purses"),
            draft.Text("shop.purses.hint", "What five minutes of fishing bring you, at once"),
            Price(0, 20),
            2,
            Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 5)
        );
        // A second hook brings a second fish: nobody shall buy coins with coins.
        foreach (var id in BuffTables.Ids.Where(id => id != "multihook.buff"))
            Bundle(
                draft,
                id + ".ten",
                "helpers",
                id,
                id + ".hint",
                Price(25_000),
                5,
                Reward(PackElementTypeEnumProto.BUFF_PE, id, 10)
            );
        var hint = draft.Text("shop.look.hint", "Only here in the shop");
        foreach (var (look, purses) in looks)
            Bundle(draft, look, "looks", "look." + look, hint, Price(purses * FullPurse), 1, Looks.Reward(look));
    }

    static void Tab(ContentDraft draft, string id, string name, params IEnumerable<string> categories)
    {
        var tab = new ShopTabProto
        {
            id = id,
            translationId = draft.Text("shop.tab." + id, name),
            order = draft.Root.shopTabsTable.Count,
        };
        tab.shopCategoriesIds.AddRange(categories);
        draft.Root.shopTabsTable.Add(tab);
    }

    static ShopCategoryProto Category(
        ContentDraft draft,
        string id,
        string name,
        ShopItemTypeEnumProto? type,
        params IEnumerable<string> items
    )
    {
        var category = new ShopCategoryProto
        {
            id = id,
            order = draft.Root.shopCategoryTable.Count,
            translationId = draft.Text("shop.category." + id, name),
        };
        if (type is { } kind)
            category.shopItemType = kind;
        category.shopItems.AddRange(items.Select((item, order) => new ShopItemRefProto { id = item, order = order }));
        draft.Root.shopCategoryTable.Add(category);
        return category;
    }

    /// <param name="opensWith">The feature that takes it; none for what everybody can use.</param>
    static void Currency(
        ContentDraft draft,
        string id,
        string resource,
        int amount,
        int pearls,
        string icon,
        string? opensWith = null,
        string? hint = null
    ) =>
        draft.Root.shopItemTable.Add(
            new()
            {
                id = id,
                description = hint,
                translationId = resource.ToLowerInvariant(),
                reward = draft.Pack("shop." + id, Reward(PackElementTypeEnumProto.RESOURCE_PE, resource, amount)),
                defaultPrice = Price(0, pearls),
                smallIconAssetBundleEntry = Asset("icons", icon),
                lockId = opensWith,
                multiplePurchase = true,
            }
        );

    /// <param name="limit">How many somebody can have in one day.</param>
    static void Bundle(
        ContentDraft draft,
        string id,
        string category,
        string name,
        string hint,
        PriceModelProto price,
        int limit,
        PackElementProto holds
    ) =>
        draft.Root.shopBundleTable.Add(
            new()
            {
                id = id,
                shopCategoryId = category,
                // Behind what is always there.
                shopPriority = -100 - draft.Root.shopBundleTable.Count,
                titleTranslationId = name,
                contentTranslationId = hint,
                inGamePrice = price,
                purchaseLimit = limit,
                rewardId = draft.Pack("bundle." + id, holds),
            }
        );
}
