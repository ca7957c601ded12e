using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Offers;

/// <summary>How an offer looks beside other things.</summary>
public enum OfferPackMsElementMode
{
    None = 0,

    /// <summary>Its things.</summary>
    Default = 1,

    /// <summary>A picture.</summary>
    Custom = 2,

    /// <summary>The next links of a chain.</summary>
    Chain = 3,

    /// <summary>A picture with what it is worth.</summary>
    OldChain = 4,
}

public sealed class OfferPackMsElementViewModel : BaseDynamicWindowElementViewModel
{
    public OfferPackMsElementMode Mode { get; set; }
    public IBaseBundleUpdatableOfferedModel? Offer { get; set; }

    public ILoadEntry? OfferBackgroundLoadEntry =>
        Offer switch
        {
            OfferPackModel { Style.EventBackground: { IsValid: true } own } => own.ToDefaultEntry(),
            ChainOfferModel { Style.EventBackground: { IsValid: true } own } => own.ToDefaultEntry(),
            OfferPackModel { Style: { } style } => (style.Icon ?? style.ShopItem).ToDefaultEntry(),
            ChainOfferModel chain => chain.Style.Icon.ToDefaultEntry(),
            _ => null,
        };

    /// <summary>Across its upper edge, where the design has one.</summary>
    public Assets.AssetBundleEntryModel? TopBar => (Offer as OfferPackModel)?.Style?.IconTopBar;

    /// <summary>The next link shines; where all lie in a row, those that the design has made golden.</summary>
    public bool IsGolden(int place) =>
        Offer is ChainOfferModel chain
        && Mode == OfferPackMsElementMode.Chain
        && (
            chain.Version == ChainOfferVersionType.Sequence
                ? chain.NotBoughtOffers.ElementAtOrDefault(place)?.BackgroundColor
                    == LinkedOfferContentModel.BackgroundColorState.Golden
                : place == 0
        );

    /// <summary>What it begins with; bought links are gone.</summary>
    public IEnumerable<PackAmountElementContentModel> Things =>
        Offer switch
        {
            OfferPackModel pack when Mode == OfferPackMsElementMode.Default => pack.Reward.UnsortedPackElementModels,
            ChainOfferModel chain when Mode == OfferPackMsElementMode.Chain => chain
                .NotBoughtOffers.Select(link => link.ShopBundleModel?.Reward.FirstPackElement)
                .OfType<PackAmountElementContentModel>(),
            _ => [],
        };

    /// <summary>How much more it is worth than it costs, such as "×2".</summary>
    public static string AdvantageOf(IBaseBundleUpdatableOfferedModel offer) =>
        offer switch
        {
            ChainOfferModel { HasDiscount: true } chain => chain.ValueMultiplier.FormattedValue,
            OfferPackModel pack => pack.ValueMultiplier?.FormattedValue ?? "",
            _ => "",
        };

    public static OfferPackMsElementMode GetOfferPackMsElementMode(IBaseBundleUpdatableOfferedModel? offer) =>
        offer switch
        {
            OfferPackModel { Style.Icon: not null } => OfferPackMsElementMode.Custom,
            OfferPackModel => OfferPackMsElementMode.Default,
            ChainOfferModel { Version: ChainOfferVersionType.Old } => OfferPackMsElementMode.OldChain,
            ChainOfferModel => OfferPackMsElementMode.Chain,
            _ => OfferPackMsElementMode.None,
        };
}

/// <summary>An offer beside other things, such as an event.</summary>
public sealed class OfferPackMsElementView : BaseDynamicWindowElementView<OfferPackMsElementViewModel>
{
    const int MAX_REWARDS = 3;

    public required TkButton offerPackMsButton;
    public required LoadableImage picture;
    public required LoadableImage topBar;
    public required Label title;
    public required TimerTextCanvas timer;
    public required Label discountText;
    public required Node freeLabel;
    public required CompositeRewardElement[] rewards;

    public static readonly Template<OfferPackMsElementView> Element = new(
        "offers/main-screen",
        ui =>
        {
            ui.Place(Centre(290, 130));
            var tile = ui.Tile(Fill, Skin.Tile);
            var frame = tile.Child(Fill.Inset(6, 6, 6, 10), "Frame");
            frame.Add(new ClipArea { Radius = 22 });
            var picture = frame.Image(Fill);
            picture.Node.Get<Picture>()!.Mode = PictureMode.Cover;
            frame.Box(Fill, Skin.Shade with { A = .35f });
            var topBar = frame.Image(Top(40));
            topBar.Node.Get<Picture>()!.Mode = PictureMode.Cover;
            // A press goes through to the tile.
            var row = tile.Child(Fill, "Things");
            row.Add(new CanvasGroup { BlocksPointer = false });
            return new()
            {
                offerPackMsButton = tile,
                picture = picture,
                topBar = topBar,
                title = tile.Text(Top(32).Inset(16, 9, 16, 0), Skin.Text.Small.Edged()),
                timer = tile.Text(Bottom(28).Up(5), Skin.Text.Small.Sized(22).Edged())
                    .Node.Add(new TimerTextCanvas { includeSeconds = false, isShort = true }),
                discountText = tile.Chip(Spot(1, 0, 104, 34).Inset(0, 0, -8, -8), Skin.Red),
                freeLabel = tile.Chip(Spot(0, 0, 84, 34).Inset(-8, 0, 0, -8), Skin.Gold, "forFree").Node.Parent!,
                rewards =
                [
                    .. Enumerable
                        .Range(0, MAX_REWARDS)
                        .Select(i =>
                        {
                            var reward = row.Put(RewardElements.Element, Centre(180, 200).Along(66 * (i - 1)).Up(-4));
                            reward.Node.Scale = new(.31f, .31f, 1);
                            return reward;
                        }),
                ],
            };
        }
    );

    public override void OnModelUpdated()
    {
        if (Model.Offer is not { } offer)
            return;
        picture.Node.Active = Model.OfferBackgroundLoadEntry is not null;
        if (Model.OfferBackgroundLoadEntry is { } entry)
            picture.Setup(entry);
        topBar.ShowOrHide(Model.TopBar);
        title.Text = offer.ShopTitle;
        timer.Timestamp = offer.ExpireTime.Timestamp;
        // There is room for the figure alone.
        discountText.Text = OfferPackMsElementViewModel.AdvantageOf(offer);
        discountText.Node.Parent!.Active = discountText.Text.Length > 0;
        freeLabel.Active = offer is ChainOfferModel next && next.IsNextOfferFree();
        var things = Model.Things.Take(MAX_REWARDS).ToList();
        foreach (var (i, reward) in rewards.Index())
        {
            reward.Node.Active = i < things.Count;
            if (i >= things.Count)
                continue;
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(things[i], skipDuplicate: true));
            // Nobody could read it here.
            reward.SetupAmount(0);
            if (Model.IsGolden(i))
                reward.SetGoldenSlotActive();
        }
    }
}
