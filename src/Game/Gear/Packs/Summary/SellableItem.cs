using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>What packs have given of a thing, as far as the player needs it no more.</summary>
public sealed class SellableItem(ISellable model, int amount)
{
    int sellableAmount = amount;

    public ISellable Model => model;
    public string Id => model.Id;

    /// <summary>Never more than the packs gave, nor more than is to spare.</summary>
    public int SellableAmount => Math.Min(sellableAmount, model.SellableAmount);
    public bool IsSellable => model.IsSellable && SellableAmount > 0;
    public SinglePriceContentModel? SellPrice => IsSellable ? model.SellPrice?.Multiple(SellableAmount) : null;

    public void Add(int more) => sellableAmount += more;

    /// <summary>For the sale: nothing of it is left here afterwards, whatever becomes of it.</summary>
    public int GetAmountAndSell()
    {
        int all = SellableAmount;
        sellableAmount = 0;
        return all;
    }
}

/// <summary>Everything that some packs have given and that can be sold at once.</summary>
public sealed class BoosterSummarySellAllViewModel : UpdatableModel
{
    readonly Dictionary<string, SellableItem> lures = [],
        skillTokens = [];

    public BoosterSummarySellAllViewModel(IEnumerable<ClaimableRewardPartModel> parts)
    {
        foreach (var item in parts.SelectMany(Given))
        {
            if (item.Lure is { } lure)
                Add(lures, lure, item.Amount);
            if (item.SkillToken is { } token)
                Add(skillTokens, token, item.Amount);
        }
    }

    public IReadOnlyDictionary<string, SellableItem> Lures => lures;
    public IReadOnlyDictionary<string, SellableItem> SkillTokens => skillTokens;
    public IEnumerable<SellableItem> All => lures.Values.Concat(skillTokens.Values);

    /// <summary>What is for sale of a thing: all its cards share that.</summary>
    public SellableItem? Find(ClaimableRewardItemModel item) =>
        item.Lure is { } lure ? lures.GetValueOrDefault(lure.Id)
        : item.SkillToken is { } token ? skillTokens.GetValueOrDefault(token.Id)
        : null;

    /// <summary>Of a choice only the card that was taken, with its twin for guests of honour.</summary>
    static IEnumerable<ClaimableRewardItemModel> Given(ClaimableRewardPartModel part) =>
        part.AllItems.SelectMany(item =>
            item is ClaimableRewardDraftItemModel draft
                ? new[] { draft.Chosen, draft.ChosenVip }.OfType<ClaimableRewardItemModel>()
                : [item]
        );

    static void Add(Dictionary<string, SellableItem> to, ISellable model, int amount)
    {
        if (to.TryGetValue(model.Id, out var known))
            known.Add(amount);
        else
            to[model.Id] = new(model, amount);
    }

    /// <summary>None when nothing of it can be sold.</summary>
    public static SinglePriceContentModel? GetSellAllPrice(IEnumerable<SellableItem> items) =>
        items.Select(item => item.SellPrice).OfType<SinglePriceContentModel>().ToList() is { Count: > 0 } prices
            ? new PriceContentModel(prices).DefaultPrice
            : null;
}
