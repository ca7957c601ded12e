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
public sealed class FishingPassInfoWindowController : PassInfoController<FishingPassInfoWindowView>;

/// <inheritdoc cref="FishingPassInfoWindowState"/>
public sealed class FishingPassInfoWindowView : PassInfoView
{
    public required LoadableImage energyIcon;
    public required Label fishingPassInfoDescriptionText;
    public required IReadOnlyList<Label> messages;
    public required Label capacityValue;
    public required TimerTextCanvas refillTimer;
    public required Node refill;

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
public sealed class FishingPassBuyPremiumWindowController : GoldPassController<FishingPassBuyPremiumWindowView>;

/// <inheritdoc cref="FishingPassBuyPremiumWindowState"/>
public sealed class FishingPassBuyPremiumWindowView : GoldPassView
{
    public required LoadableImage fishingPassGoldPassFrame;
    public required LoadableImage fishingPassGoldPassImage;
    public required Label valuePercentText;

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
