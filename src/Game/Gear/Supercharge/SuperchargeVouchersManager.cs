using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SuperchargeVouchersManager SuperchargeVouchersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>The vouchers that charge rods, and which of them suit a rod. The strongest come first.</summary>
    public sealed class SuperchargeVouchersManager : AbstractRequestGameManager
    {
        List<SuperchargeVoucherModel> vouchers = [];

        public OrderedDelegate VouchersUpdated { get; } = new();
        public bool HasAnyVouchers => vouchers.Count > 0;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<SuperchargeVouchersNotification>(told => UpdateVouchers(told.vouchers?.vouchers ?? []));
            Game.TapAnswers.Add<SuperchargeVoucherContentModel>(
                "Event_SuperchargeVoucherTapped",
                voucher =>
                    Game.GameStateMachine.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(
                        new(voucher)
                    )
            );
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            vouchers.ForEach(voucher => voucher.DisposeExpirationTask());
        }

        void UpdateVouchers(IEnumerable<SuperchargeVoucher> told)
        {
            vouchers.ForEach(voucher => voucher.DisposeExpirationTask());
            vouchers =
            [
                .. told.Select(each => (Design: LiveContent.GetSuperchargeVoucher(each.id), Told: each))
                    .Where(each => each.Design is { IsOfUse: true })
                    .OrderByDescending(each => each.Design!.SuperchargeVariant.DreamFishingChanceBonus)
                    .Select(each => new SuperchargeVoucherModel(each.Design!, each.Told, OnVoucherExpired)),
            ];
            VouchersUpdated.Invoke();
        }

        void OnVoucherExpired(SuperchargeVoucherModel voucher)
        {
            if (vouchers.Remove(voucher))
                VouchersUpdated.Invoke();
        }

        /// <summary>All of them, each with what stands against it.</summary>
        public IReadOnlyList<SuperchargeVoucherModel> GetVouchersFor(RodModel rod)
        {
            foreach (var voucher in vouchers)
                voucher.TemporaryLockedReason = Why(voucher, rod);
            return vouchers;
        }

        public bool HasVoucherFor(RodModel rod) =>
            LiveContent.SuperchargeVoucherSettings.Enabled
            && GetVouchersFor(rod)
                .Any(voucher => voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None);

        SuperchargeVoucherModel.LockedReason Why(SuperchargeVoucherModel voucher, RodModel rod)
        {
            var design = voucher.ContentModel;
            if (design.Fishery is { } own && own != rod.Fishery)
                return SuperchargeVoucherModel.LockedReason.DifferentFishery;
            if (design.Rarity != RarityEnum.NONE && rod.RodRarity.ToString() != design.Rarity.ToString())
                return SuperchargeVoucherModel.LockedReason.DifferentRarity;
            if (Game.FisheryManager.GetFishery(design.Fishery?.Id) is { IsUnlocked: false } closed)
                return closed.FisheryLock is { HasDateLock: true }
                    ? SuperchargeVoucherModel.LockedReason.FisheryNotReleased
                    : SuperchargeVoucherModel.LockedReason.FisheryIsNotUnlocked;
            return !voucher.IsActive ? SuperchargeVoucherModel.LockedReason.VoucherIsNotActive
                : rod.Level < design.RequiredRodLevel ? SuperchargeVoucherModel.LockedReason.OtherRodLevel
                : SuperchargeVoucherModel.LockedReason.None;
        }

        /// <summary>For developers.</summary>
        public void DebugAddSuperchargeVoucher(string? voucherId)
        {
            if (!string.IsNullOrEmpty(voucherId))
                SendNotification(new DebugAddSuperchargeVoucher { voucherId = voucherId });
        }

        /// <summary>For developers.</summary>
        public void DebugAddRandomSuperchargeVoucher() => SendNotification(new DebugAddRandomSuperchargeVoucher());
    }
}
