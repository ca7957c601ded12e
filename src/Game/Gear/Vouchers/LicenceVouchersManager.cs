using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public LicenceVouchersManager LicenceVouchersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>The licence vouchers of the player, and which of them suit a place for a perk.</summary>
    public sealed class LicenceVouchersManager : AbstractRequestGameManager
    {
        /// <summary>The last place of a licence takes none.</summary>
        const int WithoutVouchers = 3;

        List<LicenceVoucherModel> vouchers = [];

        public OrderedDelegate VouchersUpdated { get; } = new();
        public bool HasAnyVoucher => vouchers.Count > 0;
        public bool HasAnyExpiringVoucher => vouchers.Exists(voucher => voucher.IsExpiring);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<LicenceVouchersNotification>(message => UpdateVouchers(message.vouchers?.vouchers ?? []));
            Game.TapAnswers.Add<LicenceVoucherContentModel>(
                "Event_LicenceVoucherTapped",
                voucher =>
                    Game.GameStateMachine.ChangeState<LicenceVoucherPopupState, LicenceVoucherViewModel>(new(voucher))
            );
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            if (info.licenceVouchers is { } told)
                UpdateVouchers(told.vouchers);
        }

        void UpdateVouchers(IEnumerable<LicenceVoucher> told)
        {
            foreach (var old in vouchers)
                old.DisposeExpirationTask();
            vouchers =
            [
                .. told.Select(each => (Design: LiveContent.GetLicenceVoucher(each.id, canBeNull: true), Told: each))
                    .Where(each => each.Design is { IsOfUse: true })
                    .Select(each => new LicenceVoucherModel(
                        each.Design!,
                        each.Told,
                        Game.PlayerManager.Player.Backpack.Lures,
                        OnVoucherExpired
                    )),
            ];
            VouchersUpdated.Invoke();
        }

        void OnVoucherExpired(LicenceVoucherModel voucher)
        {
            if (vouchers.Remove(voucher))
                VouchersUpdated.Invoke();
        }

        public void DebugAddRandomLicenceVoucher() => SendNotification(new DebugAddRandomLicenceVoucher());

        public void DebugAddLicenceVoucher(string voucherId) =>
            SendNotification(new DebugAddLicenceVoucher { voucherId = voucherId });

        public static bool TakesVouchers(ExtendedGearPerkSlotModel slot) =>
            LiveContent.LicenceVoucherSettings.Enabled
            && slot.ExtendedGear.Fishery is not null
            && slot.ContentItem.SlotIndex != WithoutVouchers;

        /// <summary>How many could be used there.</summary>
        public int GetAvailableVouchersCountForPerkSlot(ExtendedGearPerkSlotModel slot, bool ignoreSlotStatus = false)
        {
            if (!TakesVouchers(slot) || !(ignoreSlotStatus || slot.Unlocked))
                return 0;
            FilterVouchersForPerkSlot(slot);
            return vouchers.Count(voucher => voucher.TemporaryLockedReason == LicenceVoucherModel.LockedReason.None);
        }

        /// <summary>All of them, those that suit it first, each with what stands against it.</summary>
        public List<LicenceVoucherWindowElementModel> GetVouchersForPerkSlot(ExtendedGearPerkSlotModel slot)
        {
            FilterVouchersForPerkSlot(slot);
            return
            [
                .. vouchers
                    .OrderBy(voucher => voucher.TemporaryLockedReason != LicenceVoucherModel.LockedReason.None)
                    .ThenByDescending(voucher =>
                        voucher.ContentModel.Rarity is { } rarity and not RarityEnum.NONE ? (int)rarity : -1
                    )
                    .ThenByDescending(voucher => voucher.ContentModel.MinWeight ?? -1)
                    .ThenBy(voucher => voucher.ContentModel.Fish?.NameText ?? "", StringComparer.CurrentCulture)
                    .Select(voucher => new LicenceVoucherWindowElementModel(voucher)),
            ];
        }

        void FilterVouchersForPerkSlot(ExtendedGearPerkSlotModel slot)
        {
            var water = slot.ExtendedGear.Fishery?.ContentItem;
            var taken = slot
                .ExtendedGear.PerkSlots.Where(other => other != slot && other.Unlocked)
                .Select(other => other.PerkModel.PerkModel?.Fish)
                .OfType<FishContentModel>()
                .ToList();
            // Each fish can have one perk on a licence.
            var free = (water?.Fish ?? []).Where(IsOpen).Except(taken).ToLookup(fish => fish.Rarity);
            foreach (var voucher in vouchers)
                voucher.TemporaryLockedReason = Why(voucher);

            LicenceVoucherModel.LockedReason Why(LicenceVoucherModel voucher) =>
                !voucher.IsActive || voucher.LureModel is { IsActive: false }
                    ? LicenceVoucherModel.LockedReason.VoucherIsNotActive
                : voucher.ContentModel.Fishery is { } own && own != water ? LicenceVoucherModel.LockedReason.Fishery
                : voucher.ContentModel.Fish is { } fish && taken.Contains(fish) ? LicenceVoucherModel.LockedReason.Fish
                : voucher.ContentModel.Rarity is { } rarity and not RarityEnum.NONE
                && !free.Any(each => each.Key is not FishRarity.BOSS && each.Key.ToRarityEnum() == rarity)
                    ? LicenceVoucherModel.LockedReason.Rarity
                : LicenceVoucherModel.LockedReason.None;
        }

        /// <summary>The player can fish for it: its lure is there and usable.</summary>
        bool IsOpen(FishContentModel fish) =>
            Game.PlayerManager.Player.Backpack.Lures.FirstOrDefault(lure => lure.Fish == fish)
                is not ({ IsActive: false } or { Limit.Usable: false });
    }
}

namespace Tarnhook.Content
{
    /// <summary>Whether there are licence vouchers, and when the player is told that one ends.</summary>
    public sealed class LicenceVoucherSettingsContentModel(LicenceVoucherSettingsProto proto)
    {
        public bool Enabled => proto.enabled;

        /// <summary>In seconds before the end.</summary>
        public int DurationOfExpireNotification => proto.durationOfExpireNotification;
    }

    public static partial class LiveContent
    {
        static readonly ContentRecord<
            LicenceVoucherSettingsProto,
            LicenceVoucherSettingsContentModel
        > licenceVoucherSettings = new(
            167,
            "licenceVoucherSettings",
            c => c.licenceVoucherSettings,
            r => new(r ?? new())
        );

        public static LicenceVoucherSettingsContentModel LicenceVoucherSettings => licenceVoucherSettings.Value;
    }
}
