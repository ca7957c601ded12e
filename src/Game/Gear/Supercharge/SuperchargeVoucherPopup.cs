using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A voucher that the player has, or one that he could win.</summary>
public sealed class SuperchargeVoucherViewModel : IModel
{
    public SuperchargeVoucherViewModel(SuperchargeVoucherModel model) =>
        (Model, ContentModel) = (model, model.ContentModel);

    public SuperchargeVoucherViewModel(SuperchargeVoucherContentModel content) => ContentModel = content;

    public SuperchargeVoucherModel? Model { get; }
    public SuperchargeVoucherContentModel ContentModel { get; }
}

/// <summary>All that a voucher does for a rod, and for which rods.</summary>
public sealed class SuperchargeVoucherPopupState
    : BaseWindowState<
        SuperchargeVoucherPopupState,
        SuperchargeVoucherMainController,
        SuperchargeVoucherPopupMainView,
        SuperchargeVoucherViewModel,
        TarnhookContext
    >,
        IPopup;

/// <inheritdoc cref="SuperchargeVoucherPopupState"/>
public sealed class SuperchargeVoucherMainController
    : BaseMainController<SuperchargeVoucherPopupMainView, SuperchargeVoucherViewModel, TarnhookContext>;

/// <inheritdoc cref="SuperchargeVoucherPopupState"/>
public sealed class SuperchargeVoucherPopupMainView : TkMainView<SuperchargeVoucherViewModel>
{
    public required Label titleText;
    public required LoadableImage voucherElement;
    public required Label fisheryNameText;
    public required Label rarityText;
    public required Label rodText;
    public required Label dreamFishingChanceText;
    public required Label superchargeDurationText;
    public required Label durationText;
    public required TimerTextCanvas timerText;

    protected override void OnModelChanged(SuperchargeVoucherViewModel? oldModel, SuperchargeVoucherViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var voucher = newModel.ContentModel;
        titleText.Text = Phrasel.GetPhrasel(voucher.TranslationId);
        voucherElement.Setup(voucher.LargeIcon.ToDefaultEntry());
        fisheryNameText.Text = Phrasel.GetPhrasel(voucher.Fishery?.TranslationId ?? "voucher_supercharge_any_fishery");
        rarityText.Text = Phrasel.GetPhrasel(
            voucher.Rarity == RarityEnum.NONE ? "voucher_supercharge_rarity_any" : "rarity." + voucher.Rarity
        );
        rodText.Text = Phrasel.GetPhrasel("voucher_supercharge_low_rod_level", voucher.RequiredRodLevel);
        dreamFishingChanceText.Text = SuperchargeVoucherUtils.ShareText(voucher.SuperchargeVariant);
        superchargeDurationText.Text = SuperchargeVoucherUtils.DurationText(voucher.SuperchargeVariant);
        ShowEnd(newModel);
    }

    /// <summary>Most keep for ever, and nothing is said then.</summary>
    void ShowEnd(SuperchargeVoucherViewModel shown)
    {
        var end = shown.Model is { } mine ? (mine.IsActive ? mine.SecondsToExpire : mine.SecondsToActive) : null;
        timerText.Node.Active = end is { IsFinished: false };
        if (end is not null)
            timerText.CountTo(end, isEnd: shown.Model!.IsActive);
        durationText.Text =
            shown.Model is null && shown.ContentModel.Duration is { } keeps
                ? $"{Phrasel.GetPhrasel("voucher_supercharge_expires_in")} {keeps.AsText()}"
                : "";
    }

    [Window(typeof(SuperchargeVoucherPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SuperchargeVoucherPopupMainView> Window = new(
        "gear/charge-voucher-info",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(960, 580));
            Label Line(int place, string key)
            {
                var well = popup.Panel(Top(74).Inset(340, 96 + 84 * place, 50, 0), Skin.Well);
                well.Phrase(Fill.Inset(22, 0, 320, 0), Skin.Text.Label.ToLeft, key);
                return well.Text(Fill.Inset(190, 0, 22, 0), Skin.Text.Value.Sized(32).ToRight);
            }
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                voucherElement = popup.Image(Spot(0, 1, 240, 240).Inset(60, 130, 0, 0)),
                dreamFishingChanceText = Line(0, "supercharge.chance"),
                superchargeDurationText = Line(1, "supercharge.duration"),
                rodText = Line(2, "supercharge.for"),
                fisheryNameText = Line(3, "licenceVouchers.water"),
                rarityText = Line(4, "licenceVouchers.rarity"),
                durationText = popup.Text(Bottom(44).Inset(50, 0, 50, 0).Up(34), Skin.Text.Label),
                timerText = popup.Put(Countdowns.Text, Bottom(44).Wide(420).Up(34)),
            };
        }
    )
    {
        Open = Examples.Window<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(_ =>
            new(LiveContent.GetSuperchargeVoucher("charge.evening")!)
        ),
    };
}
