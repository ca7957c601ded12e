using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>A rod with all that is known of it; its lures are on a page of their own.</summary>
public sealed class RodDetailsView : BaseView<AvailableRodsModel>
{
    public required LoadableImage rodPicture;
    public required Label rodName;
    public required Label rarityText;

    /// <summary>Over the name: what the rod is for, and who put lures on it.</summary>
    public required TkButton statusButton;
    public required Label levelText;
    public required Label criticalStrikeChance;
    public required Label comboBonus;
    public required ToggleButton favouriteButton;

    /// <summary>From now on all lures of its water are fished with it.</summary>
    public required TkButton useButton;
    public required Node useLesson;

    /// <summary>Beside the rod that is used now.</summary>
    public required Label comparison;

    [States("Better", "Worse", "Same")]
    public required TarnhookStateSwitch comparedStateSwitch;

    /// <summary>Draws new values for what it is good at.</summary>
    public required TkButton redrawButton;
    public required TkButton superchargeButton;

    /// <summary>Lies over the button while there is nothing to charge the rod with, and says so.</summary>
    public required TkButton superchargeTooltip;

    /// <summary>On the button: it can be done without giving a rod away.</summary>
    public required Node voucher;
    public required SuperchargeRodElement superchargeRodElement;
    public required ToggleButton perksButton;
    public required ToggleButton luresButton;
    public required ViewContainer perksContainer;
    public required ViewContainerAnchor perksAnchor;
    public required ViewContainer luresContainer;

    [States("perks", "lures")]
    public required TarnhookStateSwitch tabStateSwitch;

    public required Template<RodPropertyElement> RodPropertyElement { get; init; }
    public required Template<RodsLurePropertyElement> LureElement { get; init; }
    public required Template<GroupTitleElement> LureGroupTitle { get; init; }

    bool isPerksTabActive = true;

    public OrderedDelegate FavouriteButtonClicked { get; } = new();
    public OrderedDelegate UseClicked { get; } = new();
    public OrderedDelegate RedrawClicked { get; } = new();
    public OrderedDelegate SuperchargeClicked { get; } = new();

    /// <param name="better">Than the rod that is used; 0 for as good, or where there is none to compare it with.</param>
    public void ShowUse(bool canBeUsed, int better)
    {
        useButton.Node.Active = canBeUsed;
        useLesson.Active = better > 0;
        comparison.Text = better == 0 ? "" : Phrasel.GetPhrasel(better > 0 ? "gear.better" : "gear.worse");
        comparedStateSwitch.ChangeState(
            better == 0 ? "Same"
            : better > 0 ? "Better"
            : "Worse"
        );
        comparison.Tint = better > 0 ? Colour.Hex("#B6EE6A") : Colour.Hex("#FF9C86");
    }

    public void Show(RodModel rod)
    {
        rodPicture.Setup(rod.CurrentLevel?.AssetModel.ToDefaultEntry());
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        levelText.Text = rod.Level.ToString(CultureInfo.CurrentCulture);
        var look = Skin.Rarity(rod.RodRarity.ToString());
        rarityText.Text = rod.RodRarity == RodRarity.NONE ? "" : Phrasel.GetPhrasel("rarity." + rod.RodRarity);
        rarityText.Tint = rod.RodRarity == RodRarity.LEGACY ? Skin.Quiet : look.Tone.Light;
        criticalStrikeChance.Text = Share(rod.CurrentLevel?.CriticalStrikeChance);
        comboBonus.Text = Share(rod.CurrentLevel?.ComboBonus);
        superchargeRodElement.Setup(rod);
        favouriteButton.IsToggled = rod.IsFavourite;
    }

    /// <summary>The place of the next level is in view, with its button.</summary>
    public async Task ScrollToNextLevel(int level)
    {
        // A window that opens has no room for the list yet.
        await Frames.Next();
        if (!IsDestroyed)
            perksAnchor.MoveToElementImmediately(level);
    }

    /// <param name="isChargeable">It is good enough; then there is a button for it.</param>
    public void ShowCharge(bool isChargeable, bool hasFuel, bool hasVoucher)
    {
        voucher.Active = hasVoucher;
        superchargeButton.Node.Active = isChargeable;
        redrawButton.Node.OffsetMax = redrawButton.Node.OffsetMax with { X = isChargeable ? -392 : -30 };
        superchargeButton.Interactable = hasFuel;
        superchargeTooltip.Node.Active = isChargeable && !hasFuel;
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        RefreshTabs();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(perksButton.OnClick, OnPerkTabClicked);
        Listen(luresButton.OnClick, OnLureTabClicked);
        Listen(favouriteButton.OnClick, FavouriteButtonClicked.Invoke);
        Listen(useButton.OnClick, UseClicked.Invoke);
        Listen(statusButton.OnClick, ShowStatus);
        Listen(redrawButton.OnClick, RedrawClicked.Invoke);
        Listen(superchargeButton.OnClick, SuperchargeClicked.Invoke);
        Listen(
            superchargeTooltip.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(
                        superchargeTooltip,
                        "supercharge_tooltip_low_rod",
                        true,
                        TooltipPosition.AboveMiddle
                    ),
                    true
                )
        );
    }

    void ShowStatus()
    {
        if (Model.SelectedRod is not { } rod)
            return;
        var suits = rod.RodRarity is RodRarity.NONE ? "BASIC" : rod.RodRarity.ToString();
        var assigned =
            rod.HasForcedAssignedLure ? "rods_manuallyassigned_lure_A"
            : rod.HasAvailableLureAssigned ? "rods_autoassigned_lure_A"
            : "rods_withoutLure";
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                rodName,
                $"{Phrasel.GetPhrasel("auto_upgrade_rods_tooltip_perk_" + suits)} {Phrasel.GetPhrasel(assigned)}",
                false,
                TooltipPosition.BelowMiddle
            ),
            true
        );
    }

    void OnPerkTabClicked() => ShowTab(true);

    void OnLureTabClicked() => ShowTab(false);

    void ShowTab(bool isPerksTab)
    {
        isPerksTabActive = isPerksTab;
        RefreshTabs();
    }

    void RefreshTabs()
    {
        perksButton.IsToggled = isPerksTabActive;
        luresButton.IsToggled = !isPerksTabActive;
        tabStateSwitch.ChangeState(isPerksTabActive ? "perks" : "lures");
    }

    static string Share(float? value) => Phrasel.Values.Share(value ?? 0);
}

/// <summary>A lure in the list of a rod, with a button that brings it there or lets it go.</summary>
public sealed class RodsLurePropertyElement : BaseElement<NewLureThumbnailModel>
{
    public required LoadableImage lureIcon;
    public required Box rarityImage;
    public required Label description;
    public required TkButton addButton;

    [States("None", "Assigned", "NotAssigned")]
    public required TarnhookStateSwitch statusStateSwitch;

    public Action<NewLureThumbnailModel>? AssignClick { get; set; }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(addButton.OnClick, OnAssignClicked);
    }

    void OnUpdate()
    {
        if (Model.LureModel is not { } lure)
            return;
        lureIcon.Setup(lure.LargeIcon?.ToDefaultEntry());
        rarityImage.Tint = Skin.Rarity(lure.Rarity.ToString()).Tone.Body;
        description.Text = lure.NameText;
        statusStateSwitch.ChangeState(
            Model.AssignState switch
            {
                LureThumbnailAssignState.ASSIGNED_MANUALLY => "Assigned",
                LureThumbnailAssignState.NOT_ASSIGNED => "NotAssigned",
                _ => "None",
            }
        );
    }

    void OnAssignClicked() => AssignClick?.Invoke(Model);
}
