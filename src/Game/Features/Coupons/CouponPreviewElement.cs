using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Coupons;

/// <summary>What a coupon adds, on the slot of a thing that it has brought.</summary>
public sealed class CouponPreviewElement : BaseElement<CouponContentModel>
{
    public required LoadableImage couponBackground;
    public required Label bonusAmount;
    public required Label bonusText;

    public static readonly Template<CouponPreviewElement> Element = new(
        "shared/coupon",
        ui =>
        {
            ui.Place(Centre(200, 90));
            return new()
            {
                couponBackground = ui.Image(Fill),
                bonusAmount = ui.Text(Fill.Inset(20, 8, 20, 34), Skin.Text.Value.Edged()),
                bonusText = ui.Text(Bottom(34).Inset(20, 0, 20, 0).Up(6), Skin.Text.Small.Edged()),
            };
        }
    );

    protected override void OnModelChanged(CouponContentModel? oldModel, CouponContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        couponBackground.Setup(newModel.BackgroundBig.ToDefaultEntry());
        bonusAmount.Text = newModel.GenerateBonusValueText();
        bonusAmount.SetupWithTextParams(newModel.BonusValueTextParams, translate: true);
        bonusText.SetupWithTextParams(newModel.BonusInfoTextParams, translate: true);
    }
}
