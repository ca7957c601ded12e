using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <param name="Params">What it holds for this player; none when nobody knows before it is open.</param>
/// <param name="ShopItem">Sells it; none for a pack that is to be won.</param>
public record BoosterDetailsPopupModel(
    AbstractBoosterContentModel Booster,
    BoosterParamsContentModel? Params,
    IShopItem? ShopItem = null
) : IModel
{
    /// <summary>What it would hold for a player as he is now.</summary>
    public static BoosterDetailsPopupModel For(AbstractBoosterContentModel booster, PlayerProfileModel player) =>
        new(booster, booster.GetParams(player.LeagueId, player.LastUnlockedFishery?.Id, player.Level));
}

/// <summary>Tells what a pack holds before it is open.</summary>
public sealed class BoosterDetailsPopupState
    : BaseWindowState<
        BoosterDetailsPopupState,
        BoosterDetailsPopupController,
        BoosterDetailsPopupView,
        BoosterDetailsPopupModel,
        TarnhookContext
    >,
        IPopup;

/// <inheritdoc cref="BoosterDetailsPopupState"/>
public sealed class BoosterDetailsPopupController
    : BaseMainController<BoosterDetailsPopupView, BoosterDetailsPopupModel, TarnhookContext>
{
    readonly RewardListController rest = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Coins, helpers, coupons: whatever comes besides cards, after the lures that are sure.
        List<PackAmountElementContentModel> others =
        [
            .. (Model.Params?.GuaranteedLuresContentModel.Lures ?? [])
                .OrderByDescending(each => each.LureContentModel.Rarity)
                .Select(each => LureOf(each))
                .OfType<PackAmountElementContentModel>(),
            .. Model.Params?.PackElements.UnsortedPackElementModels ?? [],
            .. Model.Params?.PackElements.CouponElementModels ?? [],
        ];
        View.MakeRoomForRest(others.Count > 0);
        if (others.Count > 0)
            SetupChild(
                rest.WithAnswer(ShowLure),
                View.Rest,
                new RewardListModel(
                    others.Distinct().Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each))
                )
            );

        // Whoever is sure to get it may look up in his album what bites on it.
        bool ShowLure(RewardData reward)
        {
            if (reward.Model.Lure is not { IsMysteriousLure: false, Content.ToCardsAlbumShortcut: { } way } lure)
                return false;
            Context.ChangeState<LureCardPopupState, LureCardPopupWindowModel>(
                new(lure, reward.Model.Amount) { Way = way }
            );
            return true;
        }

        static PackAmountElementContentModel? LureOf(LureAmountContentModel lure) =>
            new RewardContentModel(
                new PackElementProto
                {
                    packElementType = PackElementTypeEnumProto.LURE_PE,
                    id = lure.LureContentModel.Id,
                    amount = lure.Amount,
                }
            ).FirstPackElement;
    }
}

/// <inheritdoc cref="BoosterDetailsPopupState"/>
public sealed class BoosterDetailsPopupView : TkMainView<BoosterDetailsPopupModel>
{
    public required PhraselText Title { get; init; }
    public required LoadableImage Icon { get; init; }

    /// <summary>Behind a pack of which nobody knows what it holds.</summary>
    public required LoadableImage MysteryBackground { get; init; }
    public required Label Cards { get; init; }
    public required Label CardsWord { get; init; }

    /// <summary>What is sure and what may be, line by line.</summary>
    public required Node Lines { get; init; }
    readonly List<Node> lines = [];

    public required PhraselText Inside { get; init; }
    public required RewardListView Rest { get; init; }
    public required Node Panel { get; init; }
    public required TkButton fullscreenCloseButton;

    const float Width = 940,
        Height = 470,
        LineHeight = 64,
        RestHeight = 220;
    const int LinesWithRoom = 2,
        MostLines = 7;

    public static At LinesFrom(float below) => Top(118).Inset(384, below, 50, 0).Turn(0, 1);

    public void MakeRoomForRest(bool hasRest)
    {
        Rest.Node.Active = hasRest;
        Fit();
    }

    /// <summary>As high as what it has to say, and no higher than the screen: more lines are smaller.</summary>
    void Fit()
    {
        var scale = Math.Min(1, (float)MostLines / Math.Max(1, lines.Count));
        Lines.Scale = new(scale, scale, 1);
        Panel.SetSize(
            Width,
            Height
                + Math.Clamp(lines.Count - LinesWithRoom, 0, MostLines - LinesWithRoom) * LineHeight
                + (Rest.Node.Active ? RestHeight : 0)
        );
    }

    protected override void OnModelChanged(BoosterDetailsPopupModel? oldModel, BoosterDetailsPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Title.Setup(newModel.Booster.TranslationId);
        Icon.Setup(newModel.Booster.LargeIcon?.ToDefaultEntry());
        var inside = newModel.Params;
        MysteryBackground.Setup(
            inside is null && newModel.Booster.MysteryBoxBackground is { IsValid: true } own
                ? own.ToDefaultEntry()
                : null
        );
        Cards.Text = inside?.LureCardsAmount.ToString(CultureInfo.CurrentCulture) ?? "?";
        CardsWord.Text = Phrasel.GetPhrasel("packs.cards", Cards.Text);
        // Some hold rods or skill tokens alone: these have the room for themselves.
        var hasCards = inside is not { LureCardsAmount: 0 };
        Cards.Node.Active = CardsWord.Node.Active = Inside.Node.Active = hasCards;
        Lines.Place(LinesFrom(hasCards ? 316 : 170));
        Inside.Setup(
            inside is not null ? "packs.inside"
            : newModel.Booster.MysteryBoxDescriptionId is { Length: > 0 } told ? told
            : "packs.unknown"
        );
        lines.ForEach(line => line.Destroy());
        lines.Clear();
        if (inside is not null)
            foreach (var (text, tone) in Tell(inside))
            {
                var line = Lines.Chip(Spot(0, 1, 500, 54), tone);
                line.Text = text;
                lines.Add(line.Node.Parent!);
            }
        Fit();
    }

    static IEnumerable<(string Text, Tone Tone)> Tell(BoosterParamsContentModel inside)
    {
        // Not every water has one, and some are still locked or only there for a while.
        var own = Game.Instance.PlayerManager.Player.Backpack;
        bool canHaveMystery = Game.Instance.FisheryManager.ActiveFisheries.Any(water =>
            water.IsUnlocked
            && water.ContentItem.Lures.Any(lure =>
                lure.Rarity == LureRarity.MYSTERIOUS && own.TryGetLure(lure.Id) is { IsActive: true }
            )
        );
        // Lures that are sure are shown themselves.
        foreach (var rarity in inside.IsOnlyGuaranteed ? [] : Enum.GetValues<RarityEnumProto>().Reverse())
            if (
                inside.GetAtLeastLureCardsAmountByRarity(rarity) is > 0 and var cards
                && (canHaveMystery || rarity != RarityEnumProto.MYSTERIOUS)
            )
                yield return (
                    Phrasel
                        .GetPhrasel("packs.atLeast")
                        .Replace("{n}", $"{cards}", StringComparison.Ordinal)
                        .Replace("{rarity}", Phrasel.GetPhrasel($"rarity.{rarity}"), StringComparison.Ordinal),
                    Skin.Rarity(rarity.ToString()).Tone
                );
        if (inside.DraftAmount > 1)
            yield return (Phrasel.GetPhrasel("packs.choice", inside.DraftAmount), Skin.Red);
        foreach (var rods in Rods(inside.RodGroup))
            yield return (rods, Skin.Green);
        foreach (var tokens in Tokens(inside.SkillGroup))
            yield return (tokens, Skin.Blue);
        if (canHaveMystery && inside is { MysteriousLureDrawChance: > 0 and var chance, IsOnlyGuaranteed: false })
            yield return (
                Phrasel.GetPhrasel("MF_booster_chance_to_draw", Phrasel.Values.Share(chance, "0")),
                Skin.Gold
            );
    }

    /// <summary>How many, and of which levels some are sure, the best first.</summary>
    static IEnumerable<string> Rods(RodGroupContentModel? rods)
    {
        if (rods is not { AmountRange: { Max: > 0 } range })
            yield break;
        yield return range.Min > 0
            ? Phrasel.GetPhrasel("packs.rods").Replace("{n}", $"{range.Min}", StringComparison.Ordinal)
            : Phrasel.GetPhrasel("packs.rodMaybe");
        // Those that are sure can be better than what else is drawn.
        foreach (var level in rods.GuaranteedLevels)
            if (rods.GetGuaranteedAmountForLevel(level) is > 0 and var amount)
                yield return Phrasel.GetPhrasel("packs.rodLevel", amount, level);
    }

    /// <summary>How many for how many waters, and for which some are sure.</summary>
    static IEnumerable<string> Tokens(SkillTokenGroupContentModel? tokens)
    {
        if (tokens is { TokensAmount: { Max: > 0 } all })
        {
            var amount = all.Min < all.Max ? $"{all.Min}–{all.Max}" : $"{all.Min}";
            if (tokens.FisheriesAmount > 0)
                amount += $" ({Phrasel.GetPhrasel("packs.waters", tokens.FisheriesAmount)})";
            yield return Phrasel.GetPhrasel("packs.skills").Replace("{n}", amount, StringComparison.Ordinal);
        }
        foreach (var sure in tokens?.GuaranteedTokens ?? [])
            if (LiveContent.GetFishery(sure.FisheryId, canBeNull: true) is { } water)
                yield return Phrasel.GetPhrasel(
                    "packs.skillsFor",
                    sure.Amount,
                    Phrasel.GetPhrasel(water.NoNumberTranslationId)
                );
            else if (tokens is { TokensAmount.Max: 0 } && sure.Amount > 0)
                yield return Phrasel
                    .GetPhrasel("packs.skills")
                    .Replace("{n}", $"{sure.Amount}", StringComparison.Ordinal);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(fullscreenCloseButton.OnClick, CloseButtonClicked.Invoke);
    }
}

static class BoosterDetailsLayout
{
    [Window(typeof(BoosterDetailsPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<BoosterDetailsPopupView> Window = new(
        "packs/details",
        ui =>
        {
            var shade = ui.Button(Fill, Skin.Shade);
            shade.ClickSound = null;
            var popup = ui.Stage().Popup(Centre(940, 470), "", Ground.Deck, "");
            popup.Node.Add(new HitBox());
            var background = popup.Image(Spot(0, 1, 340, 340).Inset(24, 80, 0, 0));
            var icon = popup.Image(Spot(0, 1, 300, 300).Inset(44, 100, 0, 0));
            var cards = popup.Text(Spot(0, 1, 190, 130).Inset(376, 70, 0, 0), Skin.Text.Hero.Sized(120).ToRight);
            var inside = popup.Phrase(Top(100).Inset(388, 204, 50, 0), Skin.Text.Body.ToLeft);
            var list = popup.Child(BoosterDetailsPopupView.LinesFrom(316), "Lines");
            list.Add(new VerticalGroup { Spacing = 10, Align = new(0, 1) });
            ui.PopsUp(popup);
            return new()
            {
                Title = popup.Title.Node.Add(new PhraselText()),
                Icon = icon,
                MysteryBackground = background,
                Cards = cards,
                CardsWord = popup.Text(Spot(0, 1, 320, 130).Inset(590, 82, 0, 0), Skin.Text.Heading.ToLeft),
                Lines = list,
                Inside = inside,
                Rest = popup.Put(RewardElements.List, Bottom(200).Wide(840).Up(24)),
                Panel = popup.Node,
                closeButton = popup.Close,
                fullscreenCloseButton = shade,
            };
        }
    )
    {
        Open = Examples.Window<BoosterDetailsPopupState, BoosterDetailsPopupModel>(_ =>
            new(LiveContent.GetBooster("pack.chest")!, LiveContent.GetBoosterParams("pack.chest"))
        ),
    };
}
