using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

/// <summary>What something brings a guest of honour: points, or a bonus of his tier.</summary>
public sealed class VipPointsElement : BaseElement<InAppPriceModel>
{
    public required Label amount;

    public static readonly Template<VipPointsElement> Element = new(
        "vip/points-text",
        ui =>
        {
            ui.Place(Centre(220, 44));
            ui.Picture(Left(40).High(40), "rewards/vip");
            return new() { amount = ui.Text(Fill.Inset(48, 0, 0, 0), Skin.Text.Value.Sized(28).ToLeft.In(Skin.Sun)) };
        }
    )
    {
        Example = element => element.SetText("+20"),
    };

    public void SetText(string text) => amount.Text = $"{text} {Phrasel.GetPhrasel("vp")}";

    /// <param name="share">0.1 for ten per cent more.</param>
    public void SetupPercentBonus(float share) =>
        amount.Text = Phrasel
            .GetPhrasel("vip_tiers_bonus_value")
            .Replace(
                "{value}",
                Phrasel.Values.AddPercentConverter.Convert((share * 100).ToString("0.##", CultureInfo.CurrentCulture))
            );

    protected override void OnModelChanged(InAppPriceModel? oldModel, InAppPriceModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        SetText(Phrasel.Values.BiggerAmountConverter.Convert(newModel.VipPoints));
    }
}
