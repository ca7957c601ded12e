using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>How a fishing pass works, and how many stars still count today.</summary>
public sealed class FishingPassInfoWindowState
    : BaseWindowState<
        FishingPassInfoWindowState,
        FishingPassInfoWindowController,
        FishingPassInfoWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="FishingPassInfoWindowState"/>
public sealed class FishingPassInfoWindowController
    : BaseMainController<FishingPassInfoWindowView, BattlePassModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.AutoShowInfoWindow)
            Context.Game.BattlePassManager.NotifyInfoWindowShown(Model);
    }
}

/// <inheritdoc cref="FishingPassInfoWindowState"/>
public sealed class FishingPassInfoWindowView : TkMainUpdatableView<BattlePassModel>
{
    public required LoadableImage energyIcon;
    public required Label fishingPassInfoDescriptionText;
    public required IReadOnlyList<Label> messages;
    public required Label capacityValue;
    public required TimerTextCanvas refillTimer;
    public required Node refill;
    public required TkButton okButton;

    [States("on", "off")]
    public required TarnhookStateSwitch hasCapacityStateSwitch;

    [Window(typeof(FishingPassInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<FishingPassInfoWindowView> Window = new(
        "battle-pass/stars-info",
        ui =>
        {
            const float Row = 104;
            var popup = ui.PopupWindow(Centre(1060, 800), "pass.info");
            var today = popup.Panel(Bottom(96).Inset(60, 0, 60, 0).Up(150), Skin.Well);
            var refill = today.Child(Right(410), "Refill");
            refill.Phrase(Fill.Inset(0, 0, 170, 0), Skin.Text.Label.Sized(26).ToRight, "pass.stars.refill");
            return new()
            {
                closeButton = popup.Close,
                energyIcon = popup.Image(Spot(0, 1, 110, 110).Inset(60, 84, 0, 0)),
                fishingPassInfoDescriptionText = popup.Text(
                    Top(90).Inset(200, 94, 60, 0),
                    Skin.Text.Heading.Sized(40).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                messages = [Message(0, "fish"), Message(1, "timer"), Message(2, "helper-scent")],
                capacityValue = today.Text(Left(500).Inset(26, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft),
                refill = refill,
                refillTimer = refill.Put(Countdowns.Text, Right(150).High(40).Along(-16)),
                okButton = popup.FootButton(Skin.Blue, "info_popup_last_button_text").AsMain(),
                hasCapacityStateSwitch = ui.Switch("on", "off").Show(today, "on"),
            };

            Label Message(int row, string icon)
            {
                popup.Icon(Spot(0, 1, 76, 76).Inset(77, 222 + row * Row, 0, 0), icon);
                return popup.Text(
                    Top(Row - 8).Inset(200, 212 + row * Row, 60, 0),
                    Skin.Text.Body.Sized(31).ToLeft with
                    {
                        Wrap = true,
                    }
                );
            }
        }
    )
    {
        Open = Examples.Window<FishingPassInfoWindowState, BattlePassModel>(game =>
            game.BattlePassManager.BattlePassModels.Find(pass => pass.IsFishingPass)!
        ),
    };

    public override void OnModelUpdated()
    {
        var pass = Model.Content;
        energyIcon.Setup(pass.EnergyIcon.ToDefaultEntry());
        fishingPassInfoDescriptionText.Text = Phrasel.GetPhrasel(pass.FishingPassInfoDescriptionPhrasel);
        messages[0].Text = Phrasel.GetPhrasel(pass.FishingPassInfoFirstMessagePhrasel);
        messages[1].Text = Phrasel.GetPhrasel(pass.FishingPassInfoSecondMessagePhrasel);
        messages[2].Text = Phrasel.GetPhrasel(pass.FishingPassInfoThirdMessagePhrasel);
        hasCapacityStateSwitch.Show(Model.HasCapacity);
        capacityValue.Text = Model.CapacityText;
        refill.Active = Model.NextFillUpIn is not null;
        if (Model.NextFillUpIn is { } full)
            refillTimer.Setup(full);
    }
}

/// <summary>The golden ticket of a fishing pass that has one, and its price.</summary>
public sealed class FishingPassBuyPremiumWindowState
    : BaseWindowState<
        FishingPassBuyPremiumWindowState,
        FishingPassBuyPremiumWindowController,
        FishingPassBuyPremiumWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="FishingPassBuyPremiumWindowState"/>
public sealed class FishingPassBuyPremiumWindowController
    : BaseMainController<FishingPassBuyPremiumWindowView, BattlePassModel, TarnhookContext>
{
    readonly GoldPassPurchase purchase = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        purchase.ShowPrice(this, View.priceView, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.buyButton.OnClick, () => purchase.Buy(Context, Model));
        Dispatcher.RegisterEvent(
            Context.Game.BattlePassManager.PassEnded,
            () => purchase.CloseWhenDone(this, Context, Model)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => purchase.CloseWhenDone(this, Context, Model));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        purchase.OnShown(this, Context, Model);
    }
}

/// <inheritdoc cref="FishingPassBuyPremiumWindowState"/>
public sealed class FishingPassBuyPremiumWindowView : TkMainView<BattlePassModel>
{
    public required LoadableImage fishingPassGoldPassFrame;
    public required LoadableImage fishingPassGoldPassImage;
    public required Label titleText;
    public required Label descriptionText;
    public required Label valuePercentText;
    public required TkButton buyButton;
    public required PriceView priceView;

    [Window(typeof(FishingPassBuyPremiumWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<FishingPassBuyPremiumWindowView> Window = new(
        "battle-pass/buy-gold-stars",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(860, 760), face: Ground.Water);
            popup.Rays(Centre(760, 760).Up(90));
            var buy = popup.FootButton(Skin.Green);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                fishingPassGoldPassFrame = popup.Image(Spot(.5f, 1, 620, 360).Inset(0, 110, 0, 0)),
                fishingPassGoldPassImage = popup.Image(Spot(.5f, 1, 320, 320).Inset(0, 140, 0, 0)),
                valuePercentText = popup.Chip(Spot(1, 1, 240, 60).Inset(0, 120, -16, 0), Skin.Red),
                descriptionText = popup.Text(
                    Bottom(120).Inset(60, 0, 60, 0).Up(110),
                    Skin.Text.Body with
                    {
                        Wrap = true,
                    }
                ),
                buyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 6)),
            };
        }
    )
    {
        Open = Examples.Window<FishingPassBuyPremiumWindowState, BattlePassModel>(game =>
            game.BattlePassManager.BattlePassModels[0]
        ),
    };

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var pass = newModel.Content;
        fishingPassGoldPassFrame.Setup(pass.FishingPassGoldPassFrame.ToDefaultEntry());
        fishingPassGoldPassImage.Setup(
            (pass.FishingPassGoldPassImage.IsValid ? pass.FishingPassGoldPassImage : pass.GoldPassIcon).ToDefaultEntry()
        );
        titleText.Text = Phrasel.GetPhrasel(pass.GoldPassTitlePhrasel);
        descriptionText.Node.Active = pass.GoldPassAdditionalTitlePhrasel is not null;
        descriptionText.Text = Phrasel.GetPhrasel(pass.GoldPassAdditionalTitlePhrasel);
        var value = pass.GoldPassValuePercent;
        valuePercentText.Node.Parent!.Active = value.Type == OfferValueMultiplierType.Percent;
        valuePercentText.Text = Phrasel.GetPhrasel("added_offer_value").Replace("{value}", value.FormattedValue);
    }
}

/// <summary>What both windows of a gold pass do: they sell it once, and are gone when it is the player's or over.</summary>
sealed class GoldPassPurchase
{
    readonly PriceController price = new();

    /// <summary>The server tells of the purchase more than once.</summary>
    bool isClosing;

    public void ShowPrice(IController window, PriceView view, BattlePassModel pass)
    {
        if (pass.GetPriceModel() is { } model)
            window.SetupChild(price, view, model, window.ContextOf<PriceContext>());
    }

    public void Buy(TarnhookContext context, BattlePassModel pass) =>
        context.Game.BattlePassManager.BuyGoldPass(pass, PurchaseSourceType.BATTLE_PASS);

    public void OnShown(IController window, TarnhookContext context, BattlePassModel pass)
    {
        if (pass.AutoShowGoldPassWindow)
            context.Game.BattlePassManager.NotifyGoldPassWindowShown(pass);
        CloseWhenDone(window, context, pass);
    }

    public void CloseWhenDone(IController window, TarnhookContext context, BattlePassModel pass)
    {
        var isDone = pass.IsPremiumUnlocked || context.Game.BattlePassManager.HasGivenWayToOthers(pass);
        if (!isDone || isClosing || window.Status != Status.Active)
            return;
        isClosing = true;
        // Wherever he has bought it, as in the shop.
        if (pass.AutoShowPremiumBoughtWindow)
            context.ChangeState<BattlePassPremiumBoughtWindowState, BattlePassModel>(pass, ChangeStateFlag.Replace);
        else
            context.GoBackToPreviousState();
    }
}
