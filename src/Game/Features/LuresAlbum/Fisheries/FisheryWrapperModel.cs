using Tarnhook.Assets;
using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>An entry in a list of fisheries. It may stand for something that is no fishery.</summary>
public interface IFisheryWrapper : IUpdatableModel
{
    FisheryModel? Fishery { get; }
    AssetBundleEntryModel? Icon { get; }
    string TitleId { get; }
    bool IsPartOfSeason { get; }

    /// <summary>Its place in the list: smaller comes first.</summary>
    int Order { get; }
    bool Selected { get; }
    AmountNotificationCounter? NotificationCounter { get; }
    void Select();
    void Deselect();
}

/// <summary>A fishery in a list. It changes whenever its fishery does.</summary>
public class FisheryWrapperModel : UpdatableModel, IFisheryWrapper, IModelListener
{
    /// <param name="counter">What its badge shows; without one the lures that can be upgraded.</param>
    public FisheryWrapperModel(FisheryModel fishery, AmountNotificationCounter? counter = null)
    {
        Fishery = fishery;
        NotificationCounter = counter ?? fishery.Notification;
    }

    public virtual FisheryModel Fishery { get; }
    public virtual AssetBundleEntryModel? Icon => Fishery.SmallIcon;
    public virtual string TitleId => Fishery.ContentItem.NoNumberTranslationId;
    public virtual bool IsPartOfSeason => Fishery.IsPartOfSeason;
    public virtual int Order => Fishery.Order;
    public virtual bool Selected { get; private set; }
    public virtual AmountNotificationCounter? NotificationCounter { get; }

    public virtual void Select() => SetSelected(true);

    public virtual void Deselect() => SetSelected(false);

    public void Register()
    {
        Fishery.Register(NotifyChanged);
        NotificationCounter?.Register(NotifyChanged);
    }

    public void Unregister()
    {
        Fishery.Unregister(NotifyChanged);
        NotificationCounter?.Unregister(NotifyChanged);
    }

    void SetSelected(bool selected)
    {
        Selected = selected;
        NotifyChanged();
    }
}

/// <summary>The first fishery of a season, with a picture of its own where the design has one.</summary>
public sealed class FeaturedFisheryWrapperModel(FisheryModel fishery) : FisheryWrapperModel(fishery)
{
    public override AssetBundleEntryModel? Icon =>
        Fishery is { HasCustomFisheryAssets: false, FeaturedIcon: { IsValid: true } own } ? own : base.Icon;
}

/// <summary>An entry without a fishery; it comes last.</summary>
public sealed class FakeFisheryWrapperModel(AssetBundleEntryModel? icon, string titleId)
    : UpdatableModel,
        IFisheryWrapper
{
    public FisheryModel? Fishery => null;
    public AssetBundleEntryModel? Icon => icon;
    public string TitleId => titleId;
    public bool IsPartOfSeason => false;
    public int Order => int.MaxValue;
    public bool Selected { get; private set; }
    public AmountNotificationCounter? NotificationCounter { get; set; }

    public void Select() => SetSelected(true);

    public void Deselect() => SetSelected(false);

    void SetSelected(bool selected)
    {
        Selected = selected;
        NotifyChanged();
    }
}
