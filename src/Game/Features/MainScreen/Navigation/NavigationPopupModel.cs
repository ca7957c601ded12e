using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// What a navigation popup tells: <c>Context.ChangeState&lt;NavigationPopupState, NavigationPopupModel&gt;(new(content))</c>.
/// </summary>
public class NavigationPopupModel(NavigationPopupContentModel content) : UpdatableModel
{
    readonly ILoadEntry? icon;

    public NavigationPopupModel(NavigationPopupContentModel content, ILoadEntry? icon)
        : this(content) => this.icon = icon;

    /// <param name="lure">Its card is shown.</param>
    public NavigationPopupModel(NavigationPopupContentModel content, IPackElementModel? lure)
        : this(content) => LurePackElementModel = lure;

    public string TitleId { get; set; } = content.TitleId;
    public IReadOnlyList<NavigationPopupSectionModel> Sections { get; } =
    [.. content.Sections.Select(section => new NavigationPopupSectionModel(section))];
    public AssetBundleEntryModel BackgroundImage => content.BackgroundImage;
    public AssetBundleEntryModel HeroImage => content.HeroImage;
    public IPackElementModel? LurePackElementModel { get; }
    public ILoadEntry Icon => icon ?? LoadEntry.EmptyLoadEntry;
    public virtual bool IsTimeRestricted => false;

    public void OverrideTitle(string key)
    {
        TitleId = key;
        NotifyChanged();
    }
}

/// <summary>Where to earn the currency of an event, and how long.</summary>
public sealed class CurrencyNavigationPopupModel(CurrencySettingsContentModel settings)
    : NavigationPopupModel(
        settings.NavigationPopup ?? throw new ContentLookupException($"No navigation popup for {settings.Id}"),
        LiveContent.GetResourcePackElement(settings.ResourceIconId)?.LargeIcon?.ToDefaultEntry()
    )
{
    public string CurrencyId => settings.Id;
    public override bool IsTimeRestricted => settings.IsTimeRestricted;
}

/// <summary>One way, open or closed.</summary>
public sealed class NavigationPopupSectionModel(NavigationPopupSectionContentModel content) : UpdatableModel
{
    public NavigationPopupSectionContentModel SectionContentModel => content;
    public bool IsActive { get; private set; } = true;
    public bool HideShortcutButton => content.HideShortcutButton;

    public void UpdateIsActive(bool isActive)
    {
        IsActive = isActive;
        NotifyChanged();
    }
}
