using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using Offer = Tarnhook.Features.BossHunt.BossHuntTicketPurchaseModel.BossHuntTicketOffer;

namespace Tarnhook.Features.BossHunt;

/// <summary>More tickets.</summary>
public sealed class BossHuntTicketPurchaseWindowState
    : BaseWindowState<
        BossHuntTicketPurchaseWindowState,
        BossHuntTicketPurchaseController,
        BossHuntTicketPurchaseWindow,
        BossHuntTicketPurchaseModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BossHuntTicketPurchaseWindowState"/>
public sealed class BossHuntTicketPurchaseController
    : BaseMainController<BossHuntTicketPurchaseWindow, BossHuntTicketPurchaseModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnBuyTicket, Buy);
        Dispatcher.RegisterEvent(View.OnBuyClanPack, BuyClanPack);
    }

    void Buy(Offer offer)
    {
        if (offer.PriceToPay is { } price)
            Context.Game.BossHuntManager.PurchaseOffer(offer.OfferId, price, Context.GoBackToPreviousState);
        else if (offer.InAppPrice is { } money)
            Pay(money, offer.Id, PurchasePackTypeEnum.BOSS_HUNT_OFFER);
    }

    void BuyClanPack(BossHuntClanPackOfferContentModel pack)
    {
        if (pack is not { CanBeBought: true, InAppPrice: { } money })
            return;
        if (money is { UseAltInGamePrice: true, AltInGamePrice: { } price })
            Context.Game.BossHuntManager.PurchaseClanPack(pack.Id, price, Context.GoBackToPreviousState);
        else
            Pay(money, pack.Id, PurchasePackTypeEnum.BOSS_HUNT_IAP_OFFER);
    }

    /// <summary>What he has bought is shown first, and may lead him elsewhere.</summary>
    void Pay(InAppPriceModel price, string id, PurchasePackTypeEnum type) =>
        Context.Game.BossHuntManager.BuyForMoney(price, id, type, Context.GoBackToPreviousState);
}

/// <inheritdoc cref="BossHuntTicketPurchaseWindowState"/>
public sealed class BossHuntTicketPurchaseWindow : TkMainView<BossHuntTicketPurchaseModel>
{
    public required BossHuntTicketCurrencyElement currencyElement;
    public required ViewContainer offers;

    /// <summary>Beside the tickets, on the days on which there is such a pack.</summary>
    public required BossHuntClanPackOfferElement clanPackOfferElement;

    public OrderedDelegate<Offer> OnBuyTicket { get; } = new();
    public OrderedDelegate<BossHuntClanPackOfferContentModel> OnBuyClanPack => clanPackOfferElement.OnBuy;

    protected override void OnModelChanged(BossHuntTicketPurchaseModel? oldModel, BossHuntTicketPurchaseModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        currencyElement.Setup(newModel.TicketResource);
        offers.Setup(
            new TkUniformListAdapter<Offer>(BossHuntTicketOfferElement.Card, newModel.GetOffers()).WithAction(card =>
                ((BossHuntTicketOfferElement)card).Bought = OnBuyTicket.Invoke
            )
        );
        clanPackOfferElement.Node.Active = newModel.ClanPackOfferContentModel is not null;
        if (newModel.ClanPackOfferContentModel is { } pack)
            clanPackOfferElement.Setup(pack);
    }

    [Window(typeof(BossHuntTicketPurchaseWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BossHuntTicketPurchaseWindow> Window = new(
        "hunt/buy-tickets",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 700), "hunt.tickets", thing: "ticket");
            popup.Phrase(Bottom(50).Inset(40, 0, 40, 0).Up(22), Skin.Text.Label, "hunt.tickets.about");
            var tickets = popup.Put(BossHuntTicketCurrencyElement.Element, Top(60).Wide(230).Up(-66));
            // Who is here has found the way.
            tickets.button.Node.Active = false;
            return new()
            {
                closeButton = popup.Close,
                currencyElement = tickets,
                offers = popup.List(Fill.Inset(40, 150, 40, 84), Flow.Right(20)),
                clanPackOfferElement = popup.Put(
                    BossHuntClanPackOfferElement.Card,
                    Right(400).Inset(0, 40, 0, 40).Along(420)
                ),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.OpenTickets),
    };
}

/// <summary>Some tickets with their price.</summary>
public sealed class BossHuntTicketOfferElement : BaseElement<Offer>
{
    public required LoadableImage icon;
    public required Label amount;
    public required Label promo;
    public required Label promoValue;
    public required TkButton buyButton;
    public required GenericPriceElement price;

    public Action<Offer>? Bought { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, () => Bought?.Invoke(Model));
    }

    protected override void OnModelChanged(Offer? oldModel, Offer newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        amount.Text = Localization.Phrasel.Values.AmountConverter.Convert($"{newModel.Amount}");
        var more = newModel.PromoValueMultiplier;
        promo.Node.Parent!.Active = newModel.IsPromoEnabled;
        promo.Text = newModel.IsPromoEnabled ? Phrasel.GetPhrasel(newModel.PromoTextId, more.FormattedValue) : "";
        promoValue.Text = (more.Type == OfferValueMultiplierType.Percent ? "+" : "") + more.FormattedValue;
        price.Setup(newModel.PriceToPay is { } own ? new(own) : new(newModel));
    }

    public static readonly Template<BossHuntTicketOfferElement> Card = new(
        "hunt/ticket-offer",
        ui =>
        {
            ui.Place(Centre(330, 460));
            var plate = ui.Panel(Fill.Inset(6, 24, 6, 14), Skin.Tile);
            var buy = plate.Button(Bottom(88).Inset(24, 0, 24, 0).Up(22), Skin.Green);
            var label = ui.Panel(Top(48).Inset(20, 0, 20, 0).Up(-4), Skin.Label);
            return new()
            {
                icon = plate.Image(Top(150).Wide(150).Up(-52)),
                amount = plate.Text(Top(64).Up(-206), Skin.Text.Title.Sized(56)),
                promoValue = plate.Text(Top(38).Up(-270), Skin.Text.Value.Sized(30).In(Skin.Sun)),
                promo = label.Text(Fill.Inset(12, 0, 12, 0), Skin.Text.Small),
                buyButton = buy,
                price = buy.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
            };
        }
    );
}
