using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;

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
    public virtual string TitleText => Phrasel.GetPhrasel(TitleId);
    public IReadOnlyList<NavigationPopupSectionModel> Sections { get; } =
    [.. content.Sections.Select(section => new NavigationPopupSectionModel(section))];
    public AssetBundleEntryModel BackgroundImage => content.BackgroundImage;
    public AssetBundleEntryModel HeroImage => content.HeroImage;
    public IPackElementModel? LurePackElementModel { get; }
    public ILoadEntry Icon => icon ?? LoadEntry.EmptyLoadEntry;
    public virtual bool IsTimeRestricted => false;

    /// <summary>How much the player has of it, where that is counted.</summary>
    public virtual int Owned => 0;

    /// <summary>The key of a text on what the thing is good for; not all have one.</summary>
    public virtual string? AboutId => null;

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
    public override int Owned => Game.Instance.PlayerManager.Player.Resources.GetResource(CurrencyId)?.Amount ?? 0;
    public override string? AboutId => settings.DescriptionTranslationId;
}

/// <summary>What is missing to the next level, and what brings it.</summary>
public sealed class LevelNavigationPopupModel(NavigationPopupContentModel content, PlayerModel player)
    : NavigationPopupModel(content, LoadEntry.CreateFromResource("icons/experience"))
{
    /// <summary>Each has brought some.</summary>
    public override int Owned => player.Profile.LureUpgradesAmount;

    public override string TitleText
    {
        get
        {
            var next = player.Profile.Level + 1;
            var missing = (LiveContent.GetLevel(next)?.ExpNeeded ?? 0) - player.Resources.Experience.Amount;
            return Phrasel.GetPhrasel(TitleId, Math.Max(0, missing), next);
        }
    }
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
