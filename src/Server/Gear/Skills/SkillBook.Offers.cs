using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Shop;

namespace Tarnhook.Server.Gear.Skills;

// Who can't wait for tokens buys them.
public sealed partial class SkillBook
{
    /// <summary>Minutes of fishing that one token is worth.</summary>
    const int Purses = 3;

    /// <summary>How many of each pack of tokens have gone.</summary>
    public Dictionary<string, int> Bought { get; set; } = [];

    public IEnumerable<SkillTokenPackInfo> OffersFor(string? water) =>
        World
            .Content.Root.skillTokenPacks.Where(pack => pack.fisheryId == water && IsOffered(pack))
            .Select(pack =>
            {
                var (price, more) = PriceOf(pack);
                var info = new SkillTokenPackInfo
                {
                    id = pack.id,
                    purchases = Bought.GetValueOrDefault(pack.id),
                    price = new()
                    {
                        id = price.id,
                        price = price.price,
                        resource = new() { id = price.resource },
                    },
                };
                if (more is { } same)
                    info.amountOfItemsWithTheSamePrice = same;
                if (pack.endDate != null)
                    info.timeToEnd = pack.endDate.SecondsFrom(World.Now);
                return info;
            });

    /// <summary>Some are there for a time, or for certain levels.</summary>
    bool IsOffered(SkillTokenPackProto pack) =>
        IsOpen
        && !(World.Now.UtcDateTime < pack.startDate.Moment)
        && !(World.Now.UtcDateTime >= pack.endDate.Moment)
        && pack.levelRange is var levels
        && (levels is null || Player.Profile.Level >= levels.min)
        && (levels is not { maxSpecified: true } || Player.Profile.Level <= levels.max);

    /// <summary>A design can make a pack dearer from time to time.</summary>
    /// <returns>And for how many more it stays so; none where it never changes.</returns>
    (SinglePriceModelProto Price, int? More) PriceOf(SkillTokenPackProto pack)
    {
        int bought = Bought.GetValueOrDefault(pack.id);
        var steps =
            World.Content.Root.skillTokenPackIncreasingPrices.Find(each => each.id == pack.increasingPriceId)?.entries
            ?? [];
        foreach (var (i, step) in steps.Index())
        {
            bool isLast = i == steps.Count - 1;
            if (step.price != null && (isLast || bought < step.repetitions))
                return (step.price, isLast ? null : step.repetitions - bought);
            bought -= step.repetitions;
        }
        return (
            new()
            {
                id = "coins",
                price = CostOf(pack),
                resource = Account.Wallet.Coins,
            },
            null
        );
    }

    /// <summary>Ten at once cost as much as eight.</summary>
    int CostOf(SkillTokenPackProto pack) =>
        (int)(pack.tokenCount * (pack.tokenCount >= 10 ? .8 : 1) * Purses * Stage.Purse(Player.Profile.Level));

    Ware? IShelf.Find(string id)
    {
        if (World.Content.Root.skillTokenPacks.Find(pack => pack.id == id) is not { } found || !IsOffered(found))
            return null;
        var (price, more) = PriceOf(found);
        int left = found.purchaseLimitSpecified
            ? Math.Max(0, found.purchaseLimit - Bought.GetValueOrDefault(id))
            : int.MaxValue;
        return new("", new() { prices = { price } }, Math.Min(left, more ?? int.MaxValue))
        {
            Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SKILL_TOKEN,
            Holds = [Token(found.fisheryId, found.tokenCount)],
            Sold = amount => Bought[id] = Bought.GetValueOrDefault(id) + amount,
        };
    }
}
