using Tarnhook.Design.Texts;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>
/// A part of the design that writes its tables into the content. Each is found by itself and made once, so a new
/// feature brings its own file and changes none.
/// </summary>
public interface IContentPart
{
    void Write(ContentDraft draft);
}

/// <summary>The content that is being written, with the texts that go with it.</summary>
public sealed class ContentDraft(TextTable texts, Report report)
{
    public GameModelProto Root { get; } = new();

    /// <summary>Gives a key its English text and answers the key.</summary>
    public string Text(string key, string english)
    {
        texts.Add(key, english, key, report);
        return key;
    }

    /// <summary>A number that texts name as "{=name}".</summary>
    public int Number(string name, int number)
    {
        texts.AddNumber(name, number);
        return number;
    }

    /// <summary>Opens a feature from this level on; from the other one on its lock can be seen.</summary>
    public void Lock(string feature, int openFrom, int? shownFrom = null)
    {
        Root.lockFeatureTable.Add(
            new()
            {
                id = feature,
                hint = "lock.level",
                lockStrategy = Level(openFrom),
                showLockStrategy = shownFrom is { } level ? Level(level) : null,
            }
        );

        static LockStrategyProto Level(int level) => new() { type = LockTypeEnumProto.LVL, unlockValue = level };
    }

    /// <summary>Something that can stand in a wallet.</summary>
    public string Resource(string id, string name, string icon)
    {
        Text(id.ToLowerInvariant(), name);
        Root.resourceIconTable.Add(
            new()
            {
                id = id,
                smallIconAssetBundleEntry = Asset("icons", icon),
                largeIconAssetBundleEntry = Asset("icons", icon),
            }
        );
        return id;
    }

    /// <summary>A reward, to be named by its id.</summary>
    public string Pack(string id, params IEnumerable<PackElementProto> elements)
    {
        var pack = new PackProto { id = id };
        pack.packElements.AddRange(elements);
        Root.packTable.Add(pack);
        return id;
    }

    /// <summary>The picture, view or sound <paramref name="asset"/> of a bundle, that is, of a folder in <c>art</c> or <c>sounds</c>.</summary>
    public static AssetBundleEntryProto Asset(string bundle, string asset) =>
        new() { bundleName = bundle, assetName = asset };

    public static MinMaxProto Range(double min, double max) => new() { min = (float)min, max = (float)max };

    /// <summary>A price in coins, or in pearls for those who have no coins left.</summary>
    public static PriceModelProto Price(int coins, int pearls = 0)
    {
        var price = new PriceModelProto();
        if (coins > 0)
            price.prices.Add(Coins(coins));
        if (pearls > 0)
            price.prices.Add(Pearls(pearls));
        return price;
    }

    public static SinglePriceModelProto Coins(int amount) =>
        new()
        {
            id = "coins",
            resource = "SOFT_CURRENCY",
            price = amount,
        };

    public static SinglePriceModelProto Pearls(int amount) =>
        new()
        {
            id = "pearls",
            resource = "HARD_CURRENCY",
            price = amount,
        };

    public static PackElementProto Reward(PackElementTypeEnumProto kind, string id, int amount) =>
        new()
        {
            packElementType = kind,
            id = id,
            amount = amount,
        };

    public static PackElementProto RewardCoins(int amount) =>
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "SOFT_CURRENCY", amount);

    public static PackElementProto RewardPearls(int amount) =>
        Reward(PackElementTypeEnumProto.RESOURCE_PE, "HARD_CURRENCY", amount);
}
