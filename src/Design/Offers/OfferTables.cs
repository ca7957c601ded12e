using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Offers;

/// <summary>Writes the packs of the weekends, which take turns. Each costs half of what its things do one by one.</summary>
sealed class OfferTables : IContentPart
{
    /// <summary>How much more the things are worth; <see cref="OfferValueCheck"/> adds them up.</summary>
    const float Twice = 2;

    public void Write(ContentDraft draft)
    {
        Popups(draft);
        var worth = new OfferPackLabelParamsProto
        {
            labelType = OfferPackLabelParamsProto.LabelTypeEnumProto.LABEL_A,
            labelTextKey = draft.Text("weekend.worth", "the value"),
        };
        Pack(
            draft,
            "weekend.box",
            "A box for the weekend",
            "Half the price of buying them one by one",
            30,
            new()
            {
                pack = Asset("fishery-reef", "card"),
                shopItem = Asset("fishery-reef", "card"),
                prefabType = OfferPackStyleProto.PrefabTypeEnumProto.MODERN_LAYOUT,
                modernLayout = new()
                {
                    type = "AUTO",
                    modernLayoutSlots =
                    {
                        new() { clanWallRewardElementIndex = 1, showClanWallLabel = true },
                    },
                },
                labelParams = { worth },
            },
            Reward(BOOSTER_PE, "pack.chest", 1),
            Purses(5),
            Tokens(5),
            Reward(BUFF_PE, "sonar.buff", 2),
            Reward(BUFF_PE, "lure.buff", 2)
        );
        draft.Root.offerPackTable[^1].shopBundle!.clanWallRewardId = "offer";
        var tom = new LoopedTextProto
        {
            expositionTime = 6,
            loopBehaviour = LoopedTextProto.LoopBehaviourEnumProto.SEQUENCE,
            positionOffset = new(),
        };
        tom.texts.AddRange([
            draft.Text("weekend.tom.1", "I went through your box. These are the cards you lack."),
            draft.Text("weekend.tom.2", "No hurry. I am here until Sunday night."),
            draft.Text("weekend.tom.3", "The coins? For the lures, of course."),
        ]);
        // Its things are chosen for each player.
        Pack(
            draft,
            "weekend.tom",
            "Old Tom's choice",
            "Put together for you alone",
            30,
            new()
            {
                pack = Asset("fishery-lake", "card"),
                shopItem = Asset("fishery-lake", "card"),
                heroImage = Asset("players", "old-tom"),
                prefabType = OfferPackStyleProto.PrefabTypeEnumProto.CUSTOM_CHARACTER,
                showPotentialLureRibbon = true,
                characterTexts = tom,
            }
        );
        Pack(
            draft,
            "weekend.helpers",
            "Three helpers",
            "Half the price of buying them one by one",
            30,
            new()
            {
                pack = Asset("fishery-fjord", "card"),
                shopItem = Asset("fishery-fjord", "card"),
                // Whom the helpers are to bring.
                animatedPrefab = new()
                {
                    prefab = Asset("fish", "char"),
                    fishModelAnimation = true,
                    scaleMultiplierX = 1.3f,
                    scaleMultiplierY = 1.3f,
                },
                prefabType = OfferPackStyleProto.PrefabTypeEnumProto.DEFAULT,
                labelParams = { worth },
            },
            Reward(BUFF_PE, "lure.buff", 3),
            Reward(BUFF_PE, "damage.buff", 3),
            Reward(BUFF_PE, "sonar.buff", 4),
            Purses(3)
        );
        Pack(
            draft,
            "weekend.small",
            "A little something",
            "Half the price of buying them one by one",
            10,
            null,
            Purses(3),
            Tokens(2),
            Reward(BUFF_PE, "sonar.buff", 1)
        );
    }

    /// <summary>An offer without a look of its own has the usual one, for up to four things.</summary>
    static void Popups(ContentDraft draft)
    {
        var usual = new DefaultOfferpackPopupModelProto { id = "default" };
        for (uint count = 1; count <= 4; count++)
            usual.models.Add(
                new()
                {
                    count = count,
                    popupModel = "offers/popup",
                    shopModel = "shop/offer",
                }
            );
        draft.Root.defaultOfferpackPopupModelTable.Add(usual);
    }

    static void Pack(
        ContentDraft draft,
        string id,
        string name,
        string hint,
        int pearls,
        OfferPackStyleProto? style,
        params ReadOnlySpan<PackElementProto> things
    )
    {
        var bundle = new ShopBundleProto
        {
            id = id,
            titleTranslationId = draft.Text(id, name),
            contentTranslationId = draft.Text(id + ".hint", hint),
            inGamePrice = Price(0, pearls),
            purchaseLimit = 1,
            shopPriority = 100,
            shopCategoryId = "offers",
            valueMultiplier = things.Length > 0 ? Twice : 0,
        };
        bundle.packElements.AddRange(things);
        draft.Root.offerPackTable.Add(
            new()
            {
                id = id,
                enabled = true,
                shopBundle = bundle,
                style = style,
            }
        );
    }

    public static PackElementProto Purses(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    public static PackElementProto Tokens(int amount) => Reward(RESOURCE_PE, "default", amount);
}

/// <summary>
/// A label that says "twice the value" must be true, by the prices of the shop, and so must "−35%". What only ends a wait costs
/// no more than a new one.
/// </summary>
sealed class OfferValueCheck : IContentCheck
{
    const float PearlsForPurse = 20f / 5;
    const float PearlsForToken = 10f / 5;
    const float PearlsForTicket = 5;
    const float PearlsForChest = 12;

    public void Check(GameModelProto content, Report report)
    {
        foreach (var pack in content.offerPackTable)
            Check(pack.id!, pack.shopBundle!.valueMultiplier, [pack.shopBundle], content, report);
        foreach (var chain in content.chainOfferTable)
            Check(
                chain.id!,
                chain.valueMultiplier,
                [.. chain.offers.Select(link => content.shopBundleTable.Find(each => each.id == link.shopBundleId)!)],
                content,
                report
            );
        foreach (var offer in content.buffMeterThresholdOfferTable)
        {
            var full = WorthOf(offer.packId, content);
            if (Price(offer.inGamePrice) > MathF.Round(full * (1 - int.Parse(offer.discountValue!) / 100f)))
                report.Error(
                    "offer " + offer.id,
                    $"{Price(offer.inGamePrice)} pearls for {full} save less than it says"
                );
        }
        foreach (var item in content.workshopItemTable)
            if (WorthOf(item.rewardId, content) is > 0 and var worth && item.speedUpPrice!.price > worth)
                report.Error(
                    item.id!,
                    $"{item.speedUpPrice.price} pearls to have it at once, and {worth} for a new one"
                );
    }

    static int Price(PriceModelProto? price) => price!.prices.Sum(each => each.price);

    static float WorthOf(string? pack, GameModelProto content) =>
        content
            .packTable.Find(each => each.id == pack)!
            .packElements.Sum(thing => thing.amount * Worth(thing, content));

    static void Check(string id, float multiplier, List<ShopBundleProto> bundles, GameModelProto content, Report report)
    {
        var price = bundles.Sum(bundle => Price(bundle.inGamePrice));
        var worth = bundles.Sum(bundle =>
            (content.packTable.Find(pack => pack.id == bundle.rewardId)?.packElements ?? bundle.packElements).Sum(
                thing => thing.amount * Worth(thing, content)
            )
        );
        if (multiplier > 0 && worth < multiplier * price)
            report.Error("offer " + id, $"{worth} pearls for {price} are not {multiplier} times as much");
    }

    static float Worth(PackElementProto thing, GameModelProto content) =>
        (thing.packElementType, thing.id) switch
        {
            (RESOURCE_PE, "PURSE") => PearlsForPurse,
            (RESOURCE_PE, "default") => PearlsForToken,
            (RESOURCE_PE, "TICKET") => PearlsForTicket,
            (BOOSTER_PE, "pack.chest") => PearlsForChest,
            (BUFF_PE, _) => content.shopItemTable.Find(item => item.id == thing.id)!.defaultPrice!.prices[0].price,
            _ => 0,
        };
}
