using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Localization;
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
) : IModel;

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
        // Coins, helpers, coupons: whatever comes besides cards. A pack that draws none names its lures.
        List<PackAmountElementContentModel> others =
        [
            .. Model.Params is { IsOnlyGuaranteed: true, GuaranteedLuresContentModel.Lures: var lures }
                ? lures.Select(each => LureOf(each)).OfType<PackAmountElementContentModel>()
                : [],
            .. Model.Params?.PackElements.UnsortedPackElementModels ?? [],
            .. Model.Params?.PackElements.CouponElementModels ?? [],
        ];
        View.MakeRoomForRest(others.Count > 0);
        if (others.Count > 0)
            SetupChild(
                rest,
                View.Rest,
                new RewardListModel(
                    others.Distinct().Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each))
                )
            );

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
    public required Label Cards { get; init; }

    /// <summary>One for each rarity, from the rarest down.</summary>
    public required IReadOnlyList<(RarityEnumProto Rarity, Node Plate, Label Amount)> Guaranteed { get; init; }

    /// <summary>Rods that may be in it.</summary>
    public required Label Rods { get; init; }

    /// <summary>Tokens for skills that are in it.</summary>
    public required Label Skills { get; init; }

    /// <summary>How likely a mysterious lure is.</summary>
    public required Label Mystery { get; init; }
    public required PhraselText Inside { get; init; }
    public required RewardListView Rest { get; init; }
    public required Node Panel { get; init; }
    public required TkButton fullscreenCloseButton;

    const float Width = 940,
        Height = 470,
        LineHeight = 64,
        RestHeight = 220;
    const int LinesWithRoom = 2;

    public void MakeRoomForRest(bool hasRest)
    {
        Rest.Node.Active = hasRest;
        Fit();
    }

    /// <summary>As high as what it has to say.</summary>
    void Fit()
    {
        var lines = Guaranteed.Count(each => each.Plate.Active);
        lines += new[] { Rods, Skills, Mystery }.Count(each => each.Node.Parent!.Active);
        Panel.SetSize(
            Width,
            Height + Math.Max(0, lines - LinesWithRoom) * LineHeight + (Rest.Node.Active ? RestHeight : 0)
        );
    }

    static void Show(Label chip, string? text)
    {
        chip.Node.Parent!.Active = text is not null;
        chip.Text = text ?? "";
    }

    protected override void OnModelChanged(BoosterDetailsPopupModel? oldModel, BoosterDetailsPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Title.Setup(newModel.Booster.TranslationId);
        Icon.Setup(newModel.Booster.LargeIcon?.ToDefaultEntry());
        var inside = newModel.Params;
        Cards.Text = inside?.LureCardsAmount.ToString(CultureInfo.CurrentCulture) ?? "?";
        Inside.Setup(inside is null ? "packs.unknown" : "packs.inside");
        Show(
            Rods,
            inside?.RodGroup?.AmountRange switch
            {
                { Max: <= 0 } or null => null,
                { Min: <= 0 } => Phrasel.GetPhrasel("packs.rodMaybe"),
                { } range => Phrasel.GetPhrasel("packs.rods").Replace("{n}", $"{range.Min}", StringComparison.Ordinal),
            }
        );
        Show(
            Skills,
            inside?.SkillGroup is { } skills
                ? Phrasel
                    .GetPhrasel("packs.skills")
                    .Replace("{n}", $"{skills.TokensAmount.Min}", StringComparison.Ordinal)
                : null
        );
        Show(
            Mystery,
            inside is { MysteriousLureDrawChance: > 0 and var chance, IsOnlyGuaranteed: false }
                ? Phrasel
                    .GetPhrasel("MF_booster_chance_to_draw")
                    .Replace("{0}", Phrasel.Values.Share(chance, "0"), StringComparison.Ordinal)
                : null
        );
        foreach (var (rarity, plate, amount) in Guaranteed)
        {
            var sure = newModel.Params?.GetAtLeastLureCardsAmountByRarity(rarity) ?? 0;
            plate.Active = sure > 0;
            amount.Text = Phrasel
                .GetPhrasel("packs.atLeast")
                .Replace("{n}", $"{sure}")
                .Replace("{rarity}", Phrasel.GetPhrasel($"rarity.{rarity}"));
        }
        Fit();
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
            var icon = popup.Image(Spot(0, 1, 300, 300).Inset(44, 100, 0, 0));
            var cards = popup.Text(Spot(0, 1, 190, 130).Inset(376, 70, 0, 0), Skin.Text.Hero.Sized(120).ToRight);
            popup.Phrase(Spot(0, 1, 320, 130).Inset(590, 82, 0, 0), Skin.Text.Heading.ToLeft, "packs.cards");
            var inside = popup.Phrase(Top(100).Inset(388, 204, 50, 0), Skin.Text.Body.ToLeft);
            var list = popup.Child(Top(118).Inset(384, 316, 50, 0), "Guaranteed");
            list.Add(new VerticalGroup { Spacing = 10, Align = new(0, 1) });
            var sure = new List<(RarityEnumProto, Node, Label)>();
            foreach (var rarity in Enum.GetValues<RarityEnumProto>().Reverse())
            {
                var chip = list.Chip(Spot(0, 1, 500, 54), Skin.Rarity(rarity.ToString()).Tone, "");
                sure.Add((rarity, chip.Node.Parent!, chip));
            }
            Label Line(Tone tone) => list.Chip(Spot(0, 1, 500, 54), tone);
            ui.PopsUp(popup);
            return new()
            {
                Title = popup.Title.Node.Add(new PhraselText()),
                Icon = icon,
                Cards = cards,
                Guaranteed = sure,
                Rods = Line(Skin.Green),
                Skills = Line(Skin.Blue),
                Mystery = Line(Skin.Gold),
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
            new(LiveContent.GetBooster("pack.big")!, LiveContent.GetBoosterParams("pack.big"))
        ),
    };
}
