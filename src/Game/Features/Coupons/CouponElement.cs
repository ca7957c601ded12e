using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Coupons;

/// <summary>A coupon as a ticket: on its stub what it is for, beside it what it adds and until when.</summary>
public sealed class CouponElement : BaseUpdatableView<CouponModel>
{
    public required LoadableImage leftCouponImage;
    public required LoadableImage rightCouponImage;
    public required LoadableImage itemImage;
    public required Label itemNameText;
    public required Label bonusText;
    public required Label bonusInfoText;
    public required Label timerInfoText;
    public required TimerTextCanvas timeToEndText;

    public static readonly Template<CouponElement> Ticket = new(
        "coupons/ticket",
        ui =>
        {
            ui.Place(Centre(640, 220));
            var right = ui.Image(Right(460));
            var left = ui.Image(Left(190));
            // Their notches are at the ends of the ticket.
            if (ui.IsMirrored)
                left.Node.Scale = right.Node.Scale = new(-1, 1, 1);
            var text = ui.Child(Fill.Inset(206, 22, 34, 22), "Text");
            return new()
            {
                leftCouponImage = left,
                rightCouponImage = right,
                itemImage = ui.Image(Left(128).High(128).Along(32)),
                itemNameText = text.Text(Top(40), Skin.Text.OnPaper.Sized(32).ToLeft with { Wrap = false }),
                bonusText = text.Text(Spot(0, 1, 196, 72).Inset(0, 44, 0, 0), BigOnPaper),
                bonusInfoText = text.Text(Top(72).Inset(210, 48, 0, 0), Skin.Text.OnPaper.Sized(32).ToLeft),
                timerInfoText = text.Text(Bottom(40).Inset(0, 0, 210, 0), Skin.Text.OnPaper.Sized(27).ToLeft),
                timeToEndText = text.Text(Spot(1, 0, 204, 40), Skin.Text.OnPaper.Sized(30).ToRight)
                    .Node.Add(new TimerTextCanvas { includeSeconds = false }),
            };
        }
    )
    {
        Example = view => view.Setup(CouponExamples.Mine()),
    };

    static TextStyle BigOnPaper => Skin.Text.Heading.Sized(66).In(Skin.Green.Deep).ToLeft;

    public override void OnModelUpdated()
    {
        var content = Model.ContentModel;
        leftCouponImage.Setup(content.ItemAssetBackground.ToDefaultEntry());
        rightCouponImage.Setup(content.BackgroundBig.ToDefaultEntry());
        itemImage.Setup(content.ItemAsset.ToDefaultEntry());
        itemNameText.SetupWithTextParams(content.ItemNameTextParams, translate: true);
        bonusText.Text = content.BonusSign + content.GenerateBonusValueText();
        bonusText.SetupWithTextParams(content.BonusValueTextParams, translate: true);
        bonusInfoText.SetupWithTextParams(content.BonusInfoTextParams, translate: true);
        timerInfoText.SetupWithTextParams(Model.TimerTextParams, translate: true);
        timeToEndText.SetupTimestamp(Model.GetTimeToExpire());
        timeToEndText.SetupWithTextParams(Model.TimerTextParams);
    }
}

/// <summary>On the card of a thing to which the active coupon adds something.</summary>
public sealed class ShopCouponElement : BaseElement<CouponModel>
{
    public required LoadableImage backgroundSmall;
    public required Label bonusValue;

    public static readonly Template<ShopCouponElement> Badge = new(
        "coupons/badge",
        ui =>
        {
            ui.Place(Centre(132, 62));
            return new()
            {
                backgroundSmall = ui.Image(Fill),
                bonusValue = ui.Text(Fill.Inset(16, 4, 16, 6), Skin.Text.Value.Sized(30).Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Example = view => view.Setup(CouponExamples.Mine()),
    };

    protected override void OnModelChanged(CouponModel? oldModel, CouponModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        backgroundSmall.Setup(newModel.ContentModel.BackgroundSmall.ToDefaultEntry());
        bonusValue.Text = newModel.ContentModel.BonusSign + newModel.ContentModel.GenerateBonusValueText();
    }
}
