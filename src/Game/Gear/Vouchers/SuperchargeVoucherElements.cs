using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Content;

/// <summary>A voucher that makes a rod stronger for a while, as rewards show it.</summary>
public sealed class SuperchargeVoucherPackElementContentModel(SuperchargeVoucherContentModel voucher)
    : PackElementContentModel(voucher.Id, voucher.TranslationId, voucher.SmallIcon, voucher.LargeIcon)
{
    public override PackElementType Type => PackElementType.SUPERCHARGE_VOUCHER;
    public SuperchargeVoucherContentModel SuperchargeVoucher => voucher;
}

public static partial class LiveContent
{
    static readonly RewardKind superchargeVoucherElements = new(
        PackElementType.SUPERCHARGE_VOUCHER,
        id => GetSuperchargeVoucher(id) is { } voucher ? new SuperchargeVoucherPackElementContentModel(voucher) : null
    )
    {
        Picture = SuperchargeVoucherPreviewElement.Slot,
        Explain = static _ => Phrasel.GetPhrasel("supercharge.voucher.does"),
        Tap = static (game, reward) =>
        {
            if (reward.SuperchargeVoucherItem is not { } voucher)
                return false;
            game.GameStateMachine.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(new(voucher));
            return true;
        },
        Title = "rewardKind.superchargeVoucher",
        Icon = "rewards/supercharge-voucher",
        Read = static (part, from) =>
            from.Items(
                part.superchargeVouchers,
                PackElementType.SUPERCHARGE_VOUCHER,
                (id, amount, element) =>
                    GetSuperchargeVoucher(id) is { } voucher
                        ? new ClaimableRewardSuperchargeVoucherItemModel(voucher, amount, element)
                        : null
            ),
    };
}
