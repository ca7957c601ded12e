using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A voucher for a perk, in the colours of its rarity, with the weight that it is sure to bring.</summary>
public sealed class VoucherPreviewElement : BasePreviewElement<IPackElementModel>
{
    public required LoadableImage icon;
    public required Label weightText;
    public required Box ground;

    public static readonly Template<VoucherPreviewElement> Slot = new(
        "shared/licence-voucher",
        ui =>
        {
            var (ground, icon, text) = Vouchers.Build(ui);
            return new()
            {
                ground = ground,
                icon = icon,
                weightText = text,
            };
        }
    );

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var voucher = newModel.LicenceVoucherItem;
        icon.Setup(newModel.IconModel?.IconEntry);
        ground.Ramp = LurePreviewElement.Ground(Vouchers.LookOf(voucher?.Rarity).Tone);
        weightText.Node.Active = voucher?.MinWeight > 0;
        weightText.Text = Phrasel.Values.PercentConverter.Convert((int)MathF.Round(voucher?.MinWeight ?? 0));
    }
}

/// <summary>A voucher that makes a rod stronger, with how long it does.</summary>
public sealed class SuperchargeVoucherPreviewElement : BasePreviewElement<IPackElementModel>
{
    public required LoadableImage backgroundImage;
    public required Label superchargeTimeText;
    public required Label dreamFishingChance;

    public static readonly Template<SuperchargeVoucherPreviewElement> Slot = new(
        "shared/supercharge-voucher",
        ui =>
        {
            var (ground, icon, time) = Vouchers.Build(ui);
            ground.Ramp = LurePreviewElement.Ground(Skin.Rarity("Special").Tone);
            return new()
            {
                backgroundImage = icon,
                superchargeTimeText = time,
                dreamFishingChance = ui.Text(Left(90).High(40).Up(-34).Along(4), Skin.Text.Small.Edged()),
            };
        }
    );

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        backgroundImage.Setup(newModel.IconModel?.IconEntry);
        var strength = newModel.SuperchargeVoucherItem?.SuperchargeVariant;
        superchargeTimeText.Text = strength is { SuperchargeTime: > 0 and var seconds }
            ? Timer.RemainingTimeToStringShorten(seconds)
            : "";
        dreamFishingChance.Text = strength is { DreamFishingChanceBonus: > 0 and var bonus }
            ? Phrasel.Values.AddPercentConverter.Convert((int)MathF.Round(bonus * 100))
            : "";
    }
}

static class Vouchers
{
    /// <summary>One for any perk has colours of its own.</summary>
    public static RarityLook LookOf(RarityEnum? rarity) =>
        Skin.Rarity(rarity is { } known and not RarityEnum.NONE ? $"{known}" : "Special");

    /// <summary>Inside the rim of a slot: a coloured ground, the picture, and a short text in its upper corner.</summary>
    public static (Box Ground, LoadableImage Icon, Label Text) Build(Node ui)
    {
        ui.Place(Fill);
        var ground = ui.Add(
            new Box
            {
                Radius = 24,
                RampAngle = 90,
                CatchesPointer = false,
            }
        );
        return (
            ground,
            ui.Image(Fill.Inset(14, 8, 14, 44)),
            ui.Text(Spot(1, 1, 110, 40).Inset(0, 8, 14, 0), Skin.Text.Small.ToRight.Edged())
        );
    }
}
