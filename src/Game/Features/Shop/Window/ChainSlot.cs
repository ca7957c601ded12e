using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>A whole chain on a shelf, over its full width: the next links can be bought right there.</summary>
public sealed class ChainSlot : BaseUpdatableView<ChainOfferModel>
{
    const float Shown = .84f;

    public required TkButton button;
    public required LoadableImage picture;
    public required Label title;
    public required PhraselText hint;
    public required Label progress;
    public required Label worth;
    public required TimerTextCanvas timer;
    public required ViewContainer links;

    public OrderedDelegate Tapped { get; } = new();

    public static readonly Template<ChainSlot> Row = new(
        "shop/chain",
        ui =>
        {
            ui.Place(Centre(1798, 420));
            var tile = ui.Tile(Fill, Skin.Tile);
            var picture = tile.ShopPicture(.3f);
            var text = tile.Child(Left(400).Inset(36, 40, 0, 30), "Text");
            var look = text.PriceTag(Spot(0, 0, 250, 76));
            look.Phrase(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Green.Deep), "chains.show");
            var row = tile.Child(Right(1400).High(400).Along(90), "Links");
            row.Scale = new(Shown, Shown, 1);
            row.Add(new HorizontalGroup { Spacing = 20, Align = new(1, .5f) });
            return new()
            {
                button = tile,
                picture = picture,
                title = text.Text(Top(64), Skin.Text.Heading.Sized(46).ToLeft.Edged()),
                hint = text.Phrase(Top(108).Up(-66), Skin.Text.Body.Sized(29).Edged() with { Align = new(0, 1) }),
                progress = text.Text(Spot(0, 0, 250, 40).Up(128), Skin.Text.Value.Sized(30).ToLeft.Edged()),
                timer = text.Put(Countdowns.Text, Spot(0, 0, 250, 40).Up(84)),
                worth = tile.Chip(Spot(0, 1, 200, 50).Inset(26, -16, 0, 0), Skin.Red),
                links = row.Add(new LayoutGroupViewContainer()),
            };
        }
    );

    public override void OnModelUpdated()
    {
        title.Text = Model.ShopTitle;
        hint.Setup(Model.ShopTitleDescription);
        picture.Setup(Model.Style.ShopItem.ToDefaultEntry());
        progress.Text = $"{Phrasel.GetPhrasel("progress")} {Model.GetProgressText()}";
        timer.Setup(Model.ExpireTime);
        worth.ShowDiscount(Model);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Tapped.Invoke);
    }
}

/// <summary>In place of the links that have no room.</summary>
public sealed class ChainGap : BaseElement<ChainOfferModel>
{
    public static readonly Template<ChainGap> Arrow = new(
        "shop/chain-gap",
        ui =>
        {
            ui.Place(Centre(44, 44));
            ui.Icon(Fill, "right");
            return new();
        }
    );
}

/// <inheritdoc cref="ChainSlot"/>
public sealed class ChainSlotController : BaseController<ChainSlot, IShopItem, ChainOfferModel, TarnhookContext>
{
    const int MostLinks = 5;

    bool isBuying;

    ChainOfferModel Chain => ((ChainOfferShopItemModel)Model).ChainOffer;

    protected override ChainOfferModel CreateViewModel() => Chain;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Fill);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Tapped, Open);
    }

    void Open() => ((ChainOfferShopItemModel)Model).OpenWindow(Context.Game);

    /// <summary>Nothing moves under the player's finger while he buys.</summary>
    void Fill()
    {
        if (isBuying)
            return;
        var next = Chain.GetOffersToShowInNewVersion(MostLinks) ?? [];
        // What the chain leads to is seen from its beginning on.
        var goal = Chain.GetFeaturedOffers(1).FindAll(link => !link.IsBought && !next.Contains(link));
        View.links.Setup(
            CompoundAdapter.Concatenate(
                Cards(next.SkipLast(goal.Count)),
                new TkUniformListAdapter<ChainOfferModel>(ChainGap.Arrow, goal.ConvertAll(_ => Chain)),
                Cards(goal)
            )
        );

        Adapter Cards(IEnumerable<LinkedChainOfferModel> links) =>
            ChainOfferSingleController.List(this, links, _ => Open(), link => MainThread.Forget(Buy(link)));
    }

    async Task Buy(LinkedChainOfferModel link)
    {
        if (isBuying)
            return;
        isBuying = true;
        var (chain, windows) = (Chain, Context.Game.GameStateMachine);
        var shop = windows.CurrentState;
        try
        {
            await Context.Game.BuyLink(link);
        }
        finally
        {
            isBuying = false;
            if (Status != Status.Destroyed)
                Fill();
        }
        await Frames.Until(() => !windows.IsChanging);
        // With its last link the chain has left the shelf: what it has earned him lies on the bar of its window.
        if (
            chain is { CanBeBought: true, IsFullyBought: true }
            && new ChainOfferProgressPointsRewardsModel(chain).CanClaim
            && windows.CurrentState == shop
        )
            Context.Game.ChainOfferManager.SetChainOfferState(chain);
    }

    /// <summary>For a list: the rows of these chains.</summary>
    public static UniformListAdapter<IShopItem> List(IController window) =>
        new TkUniformListAdapter<ChainSlotController, ChainSlot, IShopItem, ChainOfferModel, TarnhookContext>(
            window,
            ChainSlot.Row,
            []
        );
}

static class ShopPictures
{
    /// <summary>What belongs together has one colour.</summary>
    public static Tone? ToneOf(PackAmountElementContentModel? thing) =>
        thing?.Type switch
        {
            PackElementType.BUFF => Skin.Green,
            PackElementType.BOOSTER => Skin.Red,
            PackElementType.RESOURCE when thing.PackId == ResourceTypes.HARD_CURRENCY => Skin.Rarity("MYTHICAL").Tone,
            PackElementType.RESOURCE => Skin.Gold,
            PackElementType.LURE => null,
            null => null,
            _ => Skin.Rarity("EPIC").Tone,
        };

    /// <summary>The same panel, painted in a tone.</summary>
    public static PanelLook Lit(this PanelLook look, Tone? tone) =>
        tone is null
            ? look
            : look with
            {
                Top = Colour.Mix(tone.Body, Skin.Ink, .34f),
                Bottom = Colour.Mix(tone.Deep, Skin.Ink, .42f),
            };

    /// <summary>Looks like any green button, though the whole card is pressed.</summary>
    public static Node PriceTag(this INode card, At at)
    {
        var tag = card.Child(at, "Price tag");
        tag.Add(new ButtonFace(Skin.Green)).CatchesPointer = false;
        return tag;
    }

    /// <summary>The ground of a wide card.</summary>
    public static LoadableImage ShopPicture(this INode tile, float shade) =>
        tile.FramedPicture(Fill.Inset(7, 7, 7, 13), shade, radius: 22);
}
