/*
 * Models what things cost: an amount of one resource, and an ordered set of such amounts. Most
 * constructors of the set turn records, messages or multiples into single prices and hand them to
 * AddPrice, which chooses the place. The place gives the role: the first is DefaultPrice, the
 * second AlternativePrice.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>An amount of one resource. Who buys names the price by its id.</summary>
public class SinglePriceContentModel : ItemContentModel
{
    public SinglePriceContentModel(ResourceType resourceType, int price, string id)
        : base(id)
    {
        // What costs nothing may leave it out, and is free all the same.
        ResourceType = price == 0 && resourceType.Id.Length == 0 ? ResourceType.SOFT_CURRENCY : resourceType;
        Price = price;
    }

    public SinglePriceContentModel(SinglePriceModelProto record)
        : this(new(record.resource), record.price, record.id) { }

    public SinglePriceContentModel(MultiPriceModelProto record)
        : this(new(record.resource), record.price, record.id) => Redraws = record.redraws;

    /// <summary>
    /// A message without a resource gets an empty id, which the main constructor turns into
    /// SOFT_CURRENCY when the price is 0.
    /// </summary>
    public SinglePriceContentModel(SinglePrice message)
        : this(new(message.resource?.id ?? ""), message.price, message.id) { }

    /// <summary>
    /// The message's multiplier is the same number as the record's redraws.
    /// </summary>
    public SinglePriceContentModel(MultiPrice message)
        : this(new(message.resource?.id ?? ""), message.price, message.id) => Redraws = message.multiplier;

    public ResourceType ResourceType { get; set; }
    public int Price { get; set; }

    /// <summary>How many draws it pays for at once; 0 where nothing is drawn.</summary>
    public int Redraws { get; set; }

    /// <summary>
    /// Changes the object in place, so a PriceContentModel that holds it shows the new amount too.
    /// </summary>
    public void UpdatePrice(int amount) => Price = amount;

    /// <summary>
    /// A new object with the same id and resource, so 30 times 3 gives 90 and this price stays at
    /// 30. Redraws starts at 0 in it.
    /// </summary>
    public SinglePriceContentModel Multiple(int multiplier) => new(ResourceType, Price * multiplier, Id);
}

/// <summary>What something costs: the usual price first, then the ones that may be paid instead.</summary>
public class PriceContentModel
{
    readonly List<SinglePriceContentModel> prices = [];
    /// <summary>
    /// The initial value counts for the constructors that take no such flag.
    /// </summary>
    readonly bool sortPricesViaType = true;

    public PriceContentModel(PriceModelProto? record, bool sortPricesViaType = true)
        : this(record?.prices.Select(p => new SinglePriceContentModel(p)), sortPricesViaType) { }

    public PriceContentModel(SinglePriceModelProto? record, bool sortPricesViaType = true)
        : this(record is null ? null : [new(record)], sortPricesViaType) { }

    public PriceContentModel(MultiPriceModelProto? record, bool sortPricesViaType = true)
        : this(record is null ? null : [new(record)], sortPricesViaType) { }

    public PriceContentModel(Price? message, bool sortPricesViaType = true)
        : this(message?.prices.Select(p => new SinglePriceContentModel(p)), sortPricesViaType) { }

    public PriceContentModel(SinglePriceContentModel price, bool sortPricesViaType = true)
        : this([price], sortPricesViaType) { }

    public PriceContentModel(PriceContentModel basePrice, int multiplePurchaseAmount, bool sortPricesViaType = true)
        : this(basePrice.prices.Select(p => p.Multiple(multiplePurchaseAmount)), sortPricesViaType) { }

    /// <summary>
    /// Skips the sorting: soft currency is the default price and hard currency the alternative, the
    /// reverse of the parameter order.
    /// </summary>
    public PriceContentModel(SinglePriceContentModel HardCurrencyPrice, SinglePriceContentModel SoftCurrencyPrice) =>
        prices.AddRange([SoftCurrencyPrice, HardCurrencyPrice]);

    /// <summary>The sum of many prices, one for each resource.</summary>
    public PriceContentModel(IEnumerable<SinglePriceContentModel> prices)
    {
        // Amounts of 10 and 5 in one resource become 15 under the id of the first. Sum throws when
        // the total overflows.
        foreach (var sum in prices.GroupBy(p => p.ResourceType))
            AddPrice(new(sum.Key, sum.Sum(p => p.Price), sum.First().Id));
    }

    /// <summary>
    /// Null stands for no prices and leaves the list empty. The flag is set before the loop because
    /// AddPrice reads it.
    /// </summary>
    PriceContentModel(IEnumerable<SinglePriceContentModel>? prices, bool sortPricesViaType)
    {
        this.sortPricesViaType = sortPricesViaType;
        foreach (var price in prices ?? [])
            AddPrice(price);
    }

    public IReadOnlyList<SinglePriceContentModel> Prices => prices;
    public SinglePriceContentModel? DefaultPrice => prices.Count > 0 ? prices[0] : null;
    public SinglePriceContentModel? AlternativePrice => prices.Count > 1 ? prices[1] : null;
    public bool HasAlternativePrice => AlternativePrice is not null;

    public static PriceContentModel? FromProto(SinglePrice? message) =>
        message is null ? null : new(new SinglePriceContentModel(message));

    public void AddPrice(SinglePriceContentModel price)
    {
        // Inserts before the first price of a greater type, so equal types keep their order of
        // arrival. Without sorting, or when none is greater, the index is -1 and the price goes to
        // the end.
        var at = sortPricesViaType ? prices.FindIndex(p => p.ResourceType.CompareTo(price.ResourceType) > 0) : -1;
        prices.Insert(at < 0 ? prices.Count : at, price);
    }

    /// <summary>
    /// The first match where a type occurs more than once, or null without one.
    /// </summary>
    public SinglePriceContentModel? GetPrice(ResourceType resourceType) =>
        prices.Find(p => p.ResourceType == resourceType);

    /// <summary>
    /// Leaves this model as it is; the new one is sorted by type, which is the constructor's
    /// default.
    /// </summary>
    public PriceContentModel Multiply(int amount) => new(this, amount);
}
