using Tarnhook.Assets;
using Tarnhook.Features.Buffs;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A helper for fights and how many of it the player has.</summary>
public class BuffModel(BuffContentModel contentItem) : IconContentItemModel<BuffContentModel>(contentItem)
{
    public UpdatableModel<bool> IsEquipped { get; } = new(false);
    public bool CanBeEquipped { get; private set; }

    /// <summary>How often it counts in one fight.</summary>
    public int Multiplier { get; set; } = 1;

    public BuffType Type => ContentItem.Type;
    public int Order => ContentItem.Order;
    public string LockId => ContentItem.LockId;
    public bool AvailableInDuel => ContentItem.AvailableInDuel;
    public string ShopItemId => ContentItem.ShopItemId;
    public string ModifierTranslationId => ContentItem.ModifierTranslationId;
    public float Modifier => ContentItem.Modifier;
    public bool HasModifier => ContentItem.HasModifier;
    public string ModifierText => HasModifier ? ContentItem.ModifierText : "";
    public bool MultiBuyEnabled => ContentItem.MultiBuyEnabled;
    public bool CanBeInfinite => ContentItem.CanBeInfinite;

    /// <summary>While one can use as many as he likes it may have another one.</summary>
    public AssetBundleEntryModel? IconFor(bool isEndless) =>
        isEndless && CanBeInfinite ? ContentItem.InfiniteIcon : SmallIcon;

    public void Update(Buff buff)
    {
        Lock();
        Amount = (int)Math.Min(buff.amount, int.MaxValue);
        CanBeEquipped = buff.equippable;
        Unlock();
    }

    public void UpdateAvailabilityState(bool canBeEquipped)
    {
        CanBeEquipped = canBeEquipped;
        NotifyChanged();
    }

    public void UpdateMultiplier(int multiplier)
    {
        Multiplier = multiplier;
        NotifyChanged();
    }
}
