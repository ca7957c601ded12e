/*
 * Base classes for what a player owns, in two separate families. ItemModel holds a number that
 * notifies when set, and its generic children tie it to design data, each adding something: first
 * the id, then a translated name, icons and a 3D model. BaseUpgradableModel holds a level beside
 * its number of copies, and leaves the highest level to its children.
 */
using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Player;

/// <summary>Something that the player has a number of.</summary>
public abstract class ItemModel : UpdatableModel, IAmountNotification
{
    int amount;

    public abstract string Id { get; }
    public abstract string TranslationId { get; }
    public virtual bool IsAvailable => amount > 0;
    public int Amount
    {
        get => amount;
        set => UpdateValue(ref amount, value);
    }

    /// <summary>
    /// The whole amount by default; a child may count something else, as FisheryModel does with
    /// upgrades.
    /// </summary>
    public virtual int GetAmountNotification() => amount;
}

/// <summary>A counter with a name.</summary>
public class GameObjectModel(string id, string translationId) : ItemModel
{
    /// <summary>
    /// Without a name of its own, the id serves as the translation key, too.
    /// </summary>
    public GameObjectModel(string id)
        : this(id, id) { }

    public override string Id => id;
    public override string TranslationId => translationId;

    public void SetAmount(int amount) => Amount = amount;
}

/// <summary>What the player has of something that the design data describes.</summary>
public class ContentItemModel<T>(T contentItem) : ItemModel
    where T : ItemContentModel
{
    public T ContentItem => contentItem;
    public override string Id => contentItem.Id;
    /// <summary>
    /// Plain design items carry no translation key that this class could rely on, so the id stands
    /// in; the next class overrides it.
    /// </summary>
    public override string TranslationId => contentItem.Id;
}

/// <inheritdoc/>
public class TranslatableContentItemModel<T>(T contentItem) : ContentItemModel<T>(contentItem)
    where T : TranslatableItemContentModel
{
    public override string TranslationId => ContentItem.TranslationId;
}

/// <inheritdoc/>
public class IconContentItemModel<T>(T contentItem) : TranslatableContentItemModel<T>(contentItem)
    where T : IconItemContentModel
{
    /// <summary>
    /// Virtual so that a child can show another picture than the design's, as FisheryModel does
    /// with custom assets.
    /// </summary>
    public virtual AssetBundleEntryModel? SmallIcon => ContentItem.SmallIcon;
    public virtual AssetBundleEntryModel? LargeIcon => ContentItem.LargeIcon;
}

/// <inheritdoc/>
public class ModelContentItemModel<T>(T contentItem) : IconContentItemModel<T>(contentItem)
    where T : ModelItemContentModel
{
    public virtual AssetBundleEntryModel? AssetModel => ContentItem.AssetModel;
}

public enum UpgradeableStatus
{
    UPGRADEABLE = 0,
    NOT_UPGRADEABLE = 1,
}

/// <summary>Something whose level rises.</summary>
public abstract class BaseUpgradableModel : UpdatableModel
{
    int level;

    public int Level
    {
        get => level;
        set => UpdateValue(ref level, value);
    }

    /// <summary>Copies owned. A change of it alone is not told.</summary>
    public int Amount { get; set; }
    public abstract int MaxLevel { get; }
    /// <summary>
    /// Looks at the level alone, not at copies or coins. With a MaxLevel of 10, level 9 is
    /// upgradeable and 10 is not.
    /// </summary>
    public virtual UpgradeableStatus UpgradeableStatus =>
        level >= MaxLevel ? UpgradeableStatus.NOT_UPGRADEABLE : UpgradeableStatus.UPGRADEABLE;
    public virtual bool IsAvailable => Amount > 0;

    /// <summary>Tells its listeners once, whatever has changed.</summary>
    public virtual void Update(int amount, int newLevel)
    {
        Lock();
        Level = newLevel;
        // Set before Unlock, so that whoever hears of the new level already reads the matching
        // number of copies.
        Amount = amount;
        Unlock();
    }
}
