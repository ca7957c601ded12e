using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Offers.OfferTables;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Offers;

/// <summary>Writes the chains of the other weekends: the first link of each is a gift, all together cost thirty pearls.</summary>
sealed class ChainTables : IContentPart
{
    readonly record struct Link(int Pearls, params PackElementProto[] Things);

    public void Write(ContentDraft draft)
    {
        Chain(
            draft,
            "chain.sunrise",
            "Out at sunrise",
            "Five things for an early start; the first is a gift",
            ChainOfferProto.ChainOfferType.OLD,
            "lake",
            new(0, Purses(1)),
            new(3, Reward(BUFF_PE, "sonar.buff", 2)),
            new(6, Tokens(3), Purses(2)),
            new(9, Reward(BUFF_PE, "lure.buff", 3)),
            new(12, Reward(BOOSTER_PE, "pack.chest", 2))
        );
        Chain(
            draft,
            "chain.tide",
            "With the tide",
            "Each wave brings more than the last; the first is a gift",
            ChainOfferProto.ChainOfferType.NEW,
            "reef",
            new(0, Reward(BUFF_PE, "sonar.buff", 1)),
            new(2, Purses(1)),
            new(4, Tokens(4)),
            new(6, Reward(BUFF_PE, "damage.buff", 3)),
            new(8, Purses(4)),
            new(10, Reward(BOOSTER_PE, "pack.chest", 1), Tokens(5))
        );
        Chain(
            draft,
            "chain.reef",
            "Treasures of the reef",
            "One after another; the first is a gift",
            ChainOfferProto.ChainOfferType.CAROUSEL,
            "ocean",
            new(0, Tokens(2)),
            new(4, Purses(2)),
            new(6, Reward(BUFF_PE, "sonar.buff", 3)),
            new(8, Tokens(8)),
            new(12, Reward(BOOSTER_PE, "pack.chest", 2))
        );
        Chain(
            draft,
            "chain.current",
            "Down the current",
            "Bring the bar to its end, too; the first is a gift",
            ChainOfferProto.ChainOfferType.MOVABLE,
            "river",
            new(0, Purses(1)),
            new(3, Tokens(3)),
            new(5, Reward(BUFF_PE, "lure.buff", 2)),
            new(6, Purses(3)),
            new(7, Tokens(7)),
            new(9, Reward(BOOSTER_PE, "pack.chest", 2))
        );
        Chain(
            draft,
            "chain.voyage",
            "The long voyage",
            "Eight landings, and presents on the way; the first is a gift",
            ChainOfferProto.ChainOfferType.SEQUENCE,
            "jungle",
            new(0, Tokens(2)),
            new(2, Purses(1)),
            new(3, Reward(BUFF_PE, "sonar.buff", 2)),
            new(4, Tokens(4)),
            new(4, Purses(2)),
            new(5, Reward(BUFF_PE, "damage.buff", 2)),
            new(5, Purses(3)),
            new(7, Reward(BOOSTER_PE, "pack.chest", 1), Reward(BUFF_PE, "lure.buff", 1))
        );
    }

    static void Chain(
        ContentDraft draft,
        string id,
        string name,
        string hint,
        ChainOfferProto.ChainOfferType version,
        string water,
        params ReadOnlySpan<Link> links
    )
    {
        var picture = Asset("fishery-" + water, "card");
        var chain = new ChainOfferProto
        {
            id = id,
            enabled = true,
            versionType = version,
            valueMultiplier = 2,
            discountLabel = "chains.worth",
            shopPriority = 100,
            shopCategoryId = "offers",
            style = new()
            {
                icon = picture,
                background = picture,
                shopItem = picture,
                resultIcon = Asset("icons", "check"),
                titleTranslationId = draft.Text(id, name),
                descriptionTranslationId = draft.Text(id + ".hint", hint),
                lockedTooltipTranslationId = "chains.locked",
                buyButtonLockedTooltipTranslationId = "chains.locked",
            },
        };
        // Where there is a bar, it fills with the links, and has a present halfway and at its end.
        var hasPoints = version is ChainOfferProto.ChainOfferType.MOVABLE or ChainOfferProto.ChainOfferType.SEQUENCE;
        foreach (var (place, link) in links.ToArray().Index())
        {
            var linkId = $"{id}.{place + 1}";
            var price = new PriceModelProto { prices = { Pearls(link.Pearls) } };
            draft.Root.shopBundleTable.Add(
                new()
                {
                    id = linkId,
                    titleTranslationId = id,
                    contentTranslationId = id + ".hint",
                    inGamePrice = price,
                    purchaseLimit = 1,
                    hideInShop = true,
                    rewardId = draft.Pack(linkId, link.Things),
                }
            );
            chain.offers.Add(
                new()
                {
                    id = linkId,
                    shopBundleId = linkId,
                    featuredOffer = place == links.Length - 1,
                    backgroundColor =
                        place == links.Length - 1
                            ? LinkedOfferProto.BackgroundColorProto.GOLDEN
                            : LinkedOfferProto.BackgroundColorProto.BLUE,
                    progressPoints = hasPoints ? 1 : 0,
                }
            );
        }
        if (hasPoints)
        {
            Present(chain, "half", links.Length / 2, draft.Pack(id + ".half", Purses(1)));
            Present(chain, "end", links.Length, draft.Pack(id + ".end", Reward(BOOSTER_PE, "pack.chest", 1)));
        }
        draft.Root.chainOfferTable.Add(chain);

        static void Present(ChainOfferProto chain, string id, int points, string pack) =>
            chain.progressPointsRewards.Add(
                new()
                {
                    id = $"{chain.id}.{id}",
                    requiredPoints = points,
                    rewardId = pack,
                }
            );
    }
}
