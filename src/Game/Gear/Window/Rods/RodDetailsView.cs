using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>A rod with all that is known of it; its lures are on a page of their own.</summary>
public sealed class RodDetailsView : BaseView<AvailableRodsModel>
{
    public required Node tag;
    public required Label rodName;
    public required Label rarityText;

    /// <summary>Over the name: what the rod is for, and who put lures on it.</summary>
    public required TkButton statusButton;
    public required Label levelText;
    public required List<Node> stars;
    public required Label criticalStrikeChance;
    public required Label comboBonus;

    /// <summary>How many more fish outgrow themselves; a dash while the rod isn't charged.</summary>
    public required Label dreamFish;
    public required HintBubbleElement dreamFishHint;
    public required TimerTextCanvas chargeTime;
    public required ToggleButton favouriteButton;

    /// <summary>From now on all lures of its water are fished with it.</summary>
    public required TkButton useButton;
    public required Label useText;
    public required Node useLesson;

    /// <summary>For how many lures it is in use, or how it does beside the rod that is.</summary>
    public required Label comparison;

    /// <summary>Names the rod whose values are marked in the bars, while there is such a mark.</summary>
    public required Node legend;
    public required Label legendText;

    /// <summary>Strengths and lures, below what the rod has by its level.</summary>
    public required Node pages;
    public required Node tabs;

    /// <summary>Draws new values for what it is good at.</summary>
    public required TkButton redrawButton;
    public required TkButton superchargeButton;

    /// <summary>Grey alone would be lighter than the button beside it.</summary>
    public required CanvasGroup chargeShade;

    /// <summary>Lies over the button while there is nothing to charge the rod with, and says so.</summary>
    public required TkButton superchargeTooltip;

    /// <summary>On the button: it can be done without giving a rod away.</summary>
    public required Node voucher;
    public required ToggleButton perksButton;
    public required ToggleButton luresButton;
    public required Label luresText;
    public required ViewContainer perksContainer;
    public required ViewContainerAnchor perksAnchor;
    public required ViewContainer luresContainer;

    [States("perks", "lures")]
    public required TarnhookStateSwitch tabStateSwitch;

    public required Template<RodPropertyElement> RodPropertyElement { get; init; }
    public required Template<RodsLurePropertyElement> LureElement { get; init; }
    public required Template<GroupTitleElement> LureGroupTitle { get; init; }

    /// <summary>From the top of the tag: above stand its values.</summary>
    public const float BelowValues = 232;

    /// <summary>The same without tabs, and without values as well.</summary>
    const float NoTabs = 160,
        BelowName = 82;

    bool isPerksTabActive = true;
    bool isAlone;
    bool hasValues;
    bool hasLegend;
    Sequence? swinging;

    public OrderedDelegate FavouriteButtonClicked { get; } = new();
    public OrderedDelegate UseClicked { get; } = new();
    public OrderedDelegate RedrawClicked { get; } = new();
    public OrderedDelegate SuperchargeClicked { get; } = new();

    /// <param name="better">
    /// Than the rod that is used; 0 for as good, or where there is none to compare it with, and none for otherwise good.
    /// </param>
    /// <param name="lures">Those that are fished with it.</param>
    /// <param name="used">The rod that most is fished with, unless it is this one.</param>
    /// <param name="lost">What is worst about this one beside it, in two words.</param>
    /// <param name="isForAll">The player has several lures in its water, and all come to it.</param>
    public void ShowUse(
        RodModel rod,
        bool canBeUsed,
        int? better,
        int lures,
        RodModel? used,
        string lost,
        bool isForAll
    )
    {
        useButton.Node.Active = canBeUsed;
        // The tag hangs down to what can be done.
        var below = redrawButton.Node.Active ? 112 : 8;
        useButton.Node.Place(At.Bottom(100).Up(below));
        tag.Place(
            (
                isAlone
                    ? At.Top((hasValues ? 230 + NoTabs - BelowName : 230) + 80 * rod.Level)
                    : At.Fill.Inset(0, 0, 0, canBeUsed ? below + 122 : Math.Max(12, below - 6))
            )
                .Inset(0, 10, 0, 0)
                .Turn(.5f, 1)
        );
        // Nothing calls for a change that brings nothing.
        useButton.Node.Get<ButtonFace>()!.Tone = better > 0 || (better == 0 && used is null) ? Skin.Red : Skin.Blue;
        useText.Text = Phrasel.GetPhrasel(isForAll ? "gear.useForAll" : "gear.use");
        useLesson.Active = better > 0;
        // There are many of one name.
        bool isNamesake = used is not null && used.TranslationId == rod.TranslationId;
        var name =
            used is null ? ""
            : isNamesake ? Phrasel.GetPhrasel("gear.usedOne")
            : Phrasel.GetPhrasel(used.TranslationId);
        luresText.Text = Phrasel.GetPhrasel("gear.luresOn", lures);
        comparison.Text =
            lures > 0 ? Phrasel.GetPhrasel("gear.inUse", lures)
            : used is null ? ""
            : Phrasel.GetPhrasel(
                better > 0 ? "gear.better"
                    : better < 0 ? "gear.worse"
                    : better is null ? "gear.otherwise"
                    : "gear.same",
                lost
            );
        comparison.Tint =
            lures > 0 || better is null or 0 ? Skin.Pencil
            : better > 0 ? StrengthElement.Good
            : StrengthElement.Bad;
        hasLegend = rod.Properties.Take(rod.Level).Any(each => StrengthElement.MarkOf(used, each) > 0);
        legend.Active = hasLegend && isPerksTabActive;
        // The rod in use has no line below them, and room for a whole row more.
        perksContainer.Above<ScrollArea>()!.Node.OffsetMin = new(30, isAlone || canBeUsed ? 54 : 36);
        legendText.Text = isNamesake
            ? CultureInfo.CurrentCulture.TextInfo.ToUpper(name[..1]) + name[1..]
            : Phrasel.GetPhrasel("gear.notch", name);
    }

    /// <summary>The tag of another rod hangs there now, and comes to rest.</summary>
    public void Swing()
    {
        swinging.Live?.Kill();
        swinging = Sequence.Run(
            tag,
            Step.Turn(tag, new(0, 0, 2), 0),
            Step.Turn(tag, new(0, 0, -1.2f), .2f, Curve.EaseInOut),
            Step.Turn(tag, new(0, 0, .5f), .2f, Curve.EaseInOut),
            Step.Turn(tag, default, .16f, Curve.EaseInOut)
        );
    }

    /// <param name="isAlone">
    /// There is nothing yet to compare it with, to merge it with or to give its lures to: it only says what it is good at.
    /// </param>
    /// <param name="isPlain">
    /// For who has just begun: he would give all his pearls for new values that are next to nothing.
    /// </param>
    public void Show(RodModel rod, bool isAlone, bool isPlain)
    {
        this.isAlone = isAlone;
        // What merging has brought can be seen, also by who has used up all others for it.
        hasValues = !isAlone || rod.Level > 1;
        redrawButton.Node.Active = !isPlain;
        tabs.Active = favouriteButton.Node.Active = !isAlone;
        pages.OffsetMax = pages.OffsetMax with
        {
            Y = -(
                !isAlone ? BelowValues
                : hasValues ? NoTabs
                : BelowName
            ),
        };
        if (isAlone && !isPerksTabActive)
            ShowTab(true);
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        levelText.Text = rod.Level.ToString(CultureInfo.CurrentCulture);
        foreach (var (i, star) in stars.Index())
            star.Active = i < rod.Level;
        var content = rod.ContentItem;
        rarityText.Text =
            content is { HasCustomRarity: true, CustomRarityNamePhraselId: { } own } ? Phrasel.GetPhrasel(own)
            : rod.RodRarity == RodRarity.NONE ? ""
            : Phrasel.GetPhrasel("rarity." + rod.RodRarity);
        rarityText.Node.Active = rarityText.Text.Length > 0;
        rarityText.Tint =
            content.HasCustomRarity ? rod.GetRodRarityColor(rod.RodRarity)
            : rod.RodRarity == RodRarity.LEGACY ? Skin.Pencil
            : Skin.Rarity(rod.RodRarity.ToString()).Tone.Deep;
        criticalStrikeChance.Text = Share(rod.CurrentLevel?.CriticalStrikeChance);
        comboBonus.Text = Share(rod.CurrentLevel?.ComboBonus);
        ShowValues(
            !hasValues ? 0
            : isPlain || !LiveContent.RodSuperchargeSettings.Enabled ? 2
            : 3
        );
        dreamFish.Text = rod.DreamFishText;
        dreamFishHint.TextId = rod.DreamFishHint;
        chargeTime.Node.Active = rod.IsSupercharged;
        if (rod.SuperchargedRodModel is { } charged)
            chargeTime.Setup(charged.EndTime);
        favouriteButton.IsToggled = rod.IsFavourite;
    }

    /// <summary>So many of them, side by side.</summary>
    void ShowValues(int count)
    {
        foreach (var (i, value) in new[] { criticalStrikeChance, comboBonus, dreamFish }.Index())
        {
            var place = value.Node.Parent!;
            place.Active = i < count;
            if (place.Active)
                place.AnchorBetween((float)i / count, (i + 1f) / count);
        }
    }

    /// <param name="strength">The place of the next level, with its button; the first where there is none to be had.</param>
    public async Task ScrollTo(int strength)
    {
        // A window that opens has no room for the list yet.
        await Frames.Next();
        if (!IsDestroyed)
            perksAnchor.MoveToElementImmediately(strength);
    }

    /// <param name="isChargeable">It is good enough; then there is a button for it.</param>
    public void ShowCharge(bool isChargeable, bool hasFuel, bool hasVoucher)
    {
        voucher.Active = hasVoucher;
        superchargeButton.Node.Active = isChargeable;
        redrawButton.Node.RoomBehind = isChargeable ? 318 : 0;
        superchargeButton.Interactable = hasFuel;
        chargeShade.Tint = hasFuel ? Colour.White : RodOnWall.InShade;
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
        Listen(superchargeTooltip.OnClick, ShowFuel);
    }

    /// <summary>What this rod could be charged with.</summary>
    void ShowFuel()
    {
        var levels = LiveContent
            .RodSuperchargeSettings.Variants.Where(way => way.SuperchargedRodLevel == Model.SelectedRod?.Level)
            .Select(way => way.ResourceRodLevel)
            .Order()
            .ToList();
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                superchargeTooltip,
                Phrasel.GetPhrasel(
                    "supercharge_tooltip_low_rod",
                    levels.Count > 1 ? $"{levels[0]}–{levels[^1]}" : $"{levels.FirstOrDefault()}"
                ),
                false,
                TooltipPosition.AboveMiddle
            ),
            true
        );
    }

    void ShowStatus()
    {
        if (Model.SelectedRod is not { } rod)
            return;
        var suits = rod.RodRarity is RodRarity.NONE ? "BASIC" : rod.RodRarity.ToString();
        var about = rod.ContentItem is { HasCustomRarity: true, CustomRodTooltipPhraselId: { Length: > 0 } own }
            ? own
            : "auto_upgrade_rods_tooltip_perk_" + suits;
        var assigned =
            rod.HasForcedAssignedLure ? "rods_manuallyassigned_lure_A"
            : rod.HasAvailableLureAssigned ? "rods_autoassigned_lure_A"
            : "rods_withoutLure";
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                rodName,
                $"{Phrasel.GetPhrasel(about)} {Phrasel.GetPhrasel(assigned)} {Phrasel.GetPhrasel("gear.reel")}",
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
        legend.Active = hasLegend && isPerksTabActive;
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
        rarityImage.Tint = Skin.Rarity(lure.Content).Tone.Body;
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
