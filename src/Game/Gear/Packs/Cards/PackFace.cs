using System.Globalization;
using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>The front of a card from a pack: a lure card, or anything else that packs can hold on a card like it.</summary>
public sealed class PackFace : BaseElement<ClaimableRewardItemModel>
{
    public required LureCardMainView lureCard;
    public required CardParts otherCard;
    public required LoadableImage otherIcon;

    /// <summary>What a rod is good at: the reason to be glad of it.</summary>
    public required Label rodProperties;

    /// <summary>On rods and on new lures: few of them tell by their name where they are for.</summary>
    public required Label water;

    /// <summary>In place of its water: from now on the player fishes with this rod.</summary>
    public required Node OnLine { get; init; }

    /// <summary>False where the water of a lure stands beside its card.</summary>
    public bool NamesWater { get; set; } = true;

    /// <summary>On lures for a fish of the championship.</summary>
    public required Node Championship { get; init; }

    const int PropertiesShown = 2;

    /// <summary>So much higher the crown of a legendary card sits when it has a ribbon below it.</summary>
    const float RibbonHeight = 42;

    Vector2 crownPlace;

    [States("BASIC", "LURE_CARD", "REWARD", "ROD_CARD")]
    public required TarnhookStateSwitch cardStateSwitch;

    /// <summary>Without a list that takes the press.</summary>
    public void SetIsClickable(bool isClickable) => lureCard.SetIsClickable(isClickable);

    /// <summary>The bar runs to so many copies.</summary>
    public Task CountUpTo(int amount)
    {
        if (lureCard.Model is { Goal: > 0 } shown)
            lureCard.Card.CopiesText.Text = $"{shown.FixedAmount(amount)}/{shown.Goal}";
        return lureCard.ForceProgressAmountWithAnimation(amount);
    }

    /// <summary>How a thing looks: lures by their rarity, the rest like what everybody has.</summary>
    public static RarityLook Look(ClaimableRewardItemModel item) =>
        item.Lure is { } lure ? Skin.Rarity(lure.Content)
        : item.Rod is { } rod ? Skin.RodLevel(rod.Level)
        : item.IsHC ? Skin.Rarity("Mythical")
        : item.IsSC ? Skin.Rarity("Legendary")
        : Skin.Rarity("Special");

    /// <summary>In the colour that its rarity has in the gear window, too. One for several kinds of fish has none.</summary>
    static RarityLook GroundOf(RodModel rod) =>
        rod.RodRarity is RodRarity.LEGACY or RodRarity.NONE ? Skin.Rarity("Special") : Skin.Rarity(rod);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        crownPlace = lureCard.LegendaryElement.AnchoredPosition;
    }

    protected override void OnModelChanged(ClaimableRewardItemModel? oldModel, ClaimableRewardItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Championship.Active = newModel.IsInChampionship;
        ShowWater();
        lureCard.LegendaryElement.AnchoredPosition =
            crownPlace + new Vector2(0, newModel.IsInChampionship || water.Text.Length > 0 ? RibbonHeight : 0);
        cardStateSwitch.ChangeState(
            newModel.Lure is not null ? "LURE_CARD"
            : newModel.Rod is not null ? "ROD_CARD"
            : "REWARD"
        );
        if (newModel.Lure is { } lure)
            Show(lure);
        else
            ShowOther(newModel);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Only once it has been claimed does anybody fish with it.
        Listen(Backpack?.RodModelsUpdated, ShowWater);
    }

    static BackpackModel? Backpack => Game.Instance?.PlayerManager.Player.Backpack;

    void ShowWater()
    {
        OnLine.Active = Model.Rod is { } rod && Backpack?.TryGetRod(rod.InstanceId) is { IsOnLine: true };
        water.Text = OnLine.Active ? "" : WaterOf(Model);
        water.Node.Parent!.Active = water.Text.Length > 0;
    }

    string WaterOf(ClaimableRewardItemModel item) =>
        item.IsInChampionship ? ""
        : item.Rod is { } rod ? Phrasel.GetPhrasel(rod.Fishery?.NoNumberTranslationId ?? "")
        : NamesWater && item.Lure is { Fish: not null, IsMysteriousLure: false } lure && IsNew(lure, item.Amount)
            ? lure.Fishery?.Name ?? ""
        : "";

    /// <summary>All copies of it come from this pack, whether they are his already or not.</summary>
    static bool IsNew(LureModel lure, int copies) => lure.Amount == 0 || lure.Amount == copies;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Model.Lure is { } lure)
            ModelObserver.Observe(lure, () => Show(lure));
    }

    void Show(LureModel lure)
    {
        var shown = new LureCardViewModel { LureModel = lure };
        shown.ProgressBarCardAmount = shown.FixedAmount(lure.Amount);
        shown.LureWindowContext.SetDataWithoutNotify(LureWindowContext.OPEN_BOOSTER);
        shown.ForceActive.SetDataWithoutNotify(true);
        lureCard.ForceSetup(shown);
        // A lure that is not the player's yet is about to be.
        if (lure.ShowLevel > 0)
            return;
        lureCard.Card.Level.Text = "1";
        lureCard.Card.Level.Node.Parent!.Active = true;
    }

    void ShowOther(ClaimableRewardItemModel item)
    {
        otherCard.Show(item.Rod is { } known ? GroundOf(known) : Look(item));
        otherCard.Title.Text = item.Rod is { } rod
            ? Phrasel.GetPhrasel(rod.TranslationId)
            : Phrasel.GetPhrasel(item.TranslationId ?? "");
        otherCard.Level.Node.Parent!.Active = item.Rod is not null;
        otherCard.Level.Text = item.Rod?.Level.ToString(CultureInfo.CurrentCulture) ?? "";
        otherCard.Copies.Node.Active = false;
        rodProperties.Text = string.Join(
            '\n',
            (item.Rod?.Properties ?? []).Take(PropertiesShown).Select(each => $"{each.Translation} {each.ValueText}")
        );
        otherIcon.Setup((item.Rod?.Icon ?? item.LargeIcon)?.ToDefaultEntry());
    }
}
