using Tarnhook.Content;
using static Tarnhook.Features.Offers.OfferpackModernStyle;

namespace Tarnhook.Features.Offers;

/// <summary>How many slots of which size an offer has.</summary>
/// <param name="Layout">The one that was chosen; never <see cref="OfferpackModernLayoutType.AUTO"/>.</param>
public readonly record struct ModernLayoutPlan(
    OfferpackModernLayoutType Layout,
    int Top,
    int Bottom,
    int Big,
    int BigClan = 0
)
{
    const int MostBig = 3;
    const int MostInRow = 4;

    /// <param name="rewards">Without points for the best customers, which have no slot.</param>
    public static ModernLayoutPlan Evaluate(OfferpackModernLayoutType type, int rewards, bool hasHero) =>
        type switch
        {
            OfferpackModernLayoutType.SMALL8 => new(type, 4, 4, 0),
            OfferpackModernLayoutType.HERO_SMALL6 => new(type, 3, 3, 0),
            OfferpackModernLayoutType.BIG1_SMALL6 => new(type, 3, 3, 1),
            OfferpackModernLayoutType.BIG2_SMALL4 => new(type, 2, 2, 2),
            OfferpackModernLayoutType.BIG3 => new(type, 0, 0, 3),
            OfferpackModernLayoutType.HERO_BIG1_SMALL4 => new(type, 2, 2, 1),
            OfferpackModernLayoutType.HERO_BIG2 => new(type, 0, 0, 2),
            OfferpackModernLayoutType.BIG1_SMALL3 => new(type, 3, 0, 1),
            OfferpackModernLayoutType.BIG1_SMALL4 => new(type, 2, 2, 1),
            OfferpackModernLayoutType.BIG1_SMALL4_BIGCLAN1 => new(type, 2, 2, 1, 1),
            OfferpackModernLayoutType.AUTO when hasHero => rewards switch
            {
                >= 5 => new(OfferpackModernLayoutType.HERO_SMALL6, 3, Math.Min(6, rewards) - 3, 0),
                >= 3 => new(OfferpackModernLayoutType.HERO_BIG1_SMALL4, 2, Math.Min(4, rewards) - 2, 0),
                _ => new(OfferpackModernLayoutType.HERO_BIG2, 0, 0, rewards),
            },
            OfferpackModernLayoutType.AUTO => rewards switch
            {
                8 => new(OfferpackModernLayoutType.SMALL8, 4, 4, 0),
                >= 6 => new(OfferpackModernLayoutType.BIG1_SMALL6, 3, rewards - 4, 1),
                >= 4 => new(OfferpackModernLayoutType.BIG2_SMALL4, rewards - 3, 1, 2),
                _ => new(OfferpackModernLayoutType.BIG3, 0, 0, rewards),
            },
            _ => default,
        };

    /// <summary>Deals the things out: those of the player and of his clan that get a large slot come first.</summary>
    public (
        List<CustomOfferPackModernLayoutItemModel> Big,
        List<CustomOfferPackModernLayoutItemModel> Top,
        List<CustomOfferPackModernLayoutItemModel> Bottom
    ) Deal(
        IReadOnlyList<PackAmountElementContentModel> player,
        IReadOnlyList<PackAmountElementContentModel> clan,
        OfferpackModernStyle? style
    )
    {
        var mine = Items(player, false);
        var theirs = Items(clan, true);
        var all = mine.Take(Big)
            .Concat(theirs.Take(BigClan))
            .Concat(mine.Skip(Big))
            .Concat(theirs.Skip(BigClan))
            .ToList();
        var big = Take(Big + BigClan, MostBig);
        var top = Take(Top, MostInRow);
        return (big, top, Take(Bottom, MostInRow));

        List<CustomOfferPackModernLayoutItemModel> Items(
            IReadOnlyList<PackAmountElementContentModel> things,
            bool isClan
        ) =>
            [
                .. things.Select(
                    (thing, i) =>
                        new CustomOfferPackModernLayoutItemModel(thing, isClan, i)
                        {
                            Style = style?.TryGetStyleForSlot(i, isClan),
                            IsAbsolute = style is { UseModernLayoutAbsolutePositioning: true },
                        }
                ),
            ];

        List<CustomOfferPackModernLayoutItemModel> Take(int count, int most)
        {
            var taken = all.Take(Math.Min(count, most)).ToList();
            all.RemoveRange(0, taken.Count);
            return taken;
        }
    }
}

/// <summary>One thing of an offer in its slot.</summary>
/// <param name="StyleIndex">Its place among the things of the player, or among those of his clan.</param>
public sealed record CustomOfferPackModernLayoutItemModel(
    PackAmountElementContentModel PackAmountElementContentModel,
    bool IsClanWallReward,
    int StyleIndex
) : IModel
{
    public ModernLayoutSlotModel? Style { get; init; }

    /// <summary>The position of the style counts from the middle of the slot, not from where its thing lies.</summary>
    public bool IsAbsolute { get; init; }
    public bool IsBig { get; init; }
}
