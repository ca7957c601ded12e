using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear
{
    /// <summary>Lets the player draw a certain perk for a while: for one fish, or for the fish of one water.</summary>
    public sealed class LicenceVoucherContentModel
    {
        readonly LicenceVoucherProto proto;
        readonly bool isFishery;
        TextWithParameters? text;
        RarityEnum? rarity;

        public LicenceVoucherContentModel(LicenceVoucherProto proto)
        {
            this.proto = proto;
            isFishery = proto.fisheryIdSpecified;
            // The rarity of a fish is its own, whatever stands beside it.
            if (proto.raritySpecified && (isFishery || !proto.fishIdSpecified))
                rarity = (RarityEnum)proto.rarity;
            AlteredEffects = proto.alteredEffects ?? new();
            Duration = new(proto.duration ?? new());
            MinWeight = AlteredEffects
                .effects.Find(e => e.effectType == ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_WEIGHT)
                ?.effectProperties
                is { minSpecified: true, min: var min }
                ? min * 100
                : null;
        }

        public string Id => proto.id;
        public ExtendedGearPerkProto AlteredEffects { get; }
        public IReadOnlyList<string> ShuffleIds => proto.shuffles;
        public TimestampModel Duration { get; }
        public AssetBundleEntryModel Icon => field ??= AssetBundleEntryModel.Create(proto.icon);

        /// <summary>Per cent; none for a voucher that has nothing to do with weight.</summary>
        public float? MinWeight { get; }

        public RarityEnum? Rarity
        {
            get => rarity ??= Fish?.Rarity.ToRarityEnum() ?? (isFishery ? RarityEnum.COMMON : RarityEnum.NONE);
            set => rarity = value;
        }

        public FishContentModel? Fish =>
            field ??= isFishery ? null : LiveContent.GetFish(proto.fishId, canBeNull: true);
        public FisheryContentModel? Fishery =>
            field ??= isFishery ? LiveContent.GetFishery(proto.fisheryId, canBeNull: true) : Fish?.Fishery;

        /// <summary>The design still has the fish or the water that it is for.</summary>
        public bool IsOfUse =>
            isFishery
                ? Fishery is not null || proto.fisheryId.Length == 0
                : Fish is not null || string.IsNullOrEmpty(proto.fishId);
        public ExtendedGearShuffleContentModel? FirstShuffle =>
            field ??= ShuffleIds is [{ Length: > 0 } first, ..]
                ? LiveContent.GetExtendedGearShuffleContentModel(first)
                : null;

        /// <summary>Its whole name.</summary>
        public string Translation => (text ??= GetParametrizedTranslation()).Text;

        /// <summary>The look of its picture.</summary>
        public string GetRarityState() => Rarity is { } known and not RarityEnum.NONE ? known.ToString() : "RANDOM";

        TextWithParameters GetParametrizedTranslation()
        {
            var name = new TextWithParameters(proto.translationId, isRaw: false);
            if (proto.fishIdSpecified)
                name.AddParameter("fish", Fish?.TranslationId ?? "");
            if (proto.raritySpecified)
                name.AddParameter("rarity", $"{Rarity}");
            if (proto.fisheryIdSpecified)
                name.AddParameter("fishery", Fishery?.NoNumberTranslationId ?? "");
            return name;
        }
    }
}

namespace Tarnhook.Content
{
    /// <summary>A licence voucher, as rewards show it.</summary>
    public sealed class LicenceVoucherPackElementContentModel(LicenceVoucherContentModel voucher)
        : PackElementContentModel(voucher.Id, TRANSLATION_ID, voucher.Icon, voucher.Icon)
    {
        public const string TRANSLATION_ID = "license_voucher";

        public override PackElementType Type => PackElementType.LICENCE_VOUCHER;
        public LicenceVoucherContentModel LicenceVoucher => voucher;
    }

    public static partial class LiveContent
    {
        static readonly ContentTable<string, LicenceVoucherProto, LicenceVoucherContentModel> licenceVouchers = new(
            165,
            "licenceVouchers",
            c => c.licenceVouchersTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind licenceVoucherElements = new(
            PackElementType.LICENCE_VOUCHER,
            id =>
                GetLicenceVoucher(id, canBeNull: true) is { } voucher
                    ? new LicenceVoucherPackElementContentModel(voucher)
                    : null
        )
        {
            Picture = VoucherPreviewElement.Slot,
            Explain = static _ => Phrasel.GetPhrasel("licenceVouchers.does"),
            Tap = static (game, reward) =>
            {
                if (reward.LicenceVoucherItem is not { } voucher)
                    return false;
                game.GameStateMachine.ChangeState<LicenceVoucherPopupState, LicenceVoucherViewModel>(new(voucher));
                return true;
            },
            Title = "rewardKind.licenceVoucher",
            Icon = "rewards/licence-voucher",
            Read = static (part, from) =>
                from.Items(
                    part.licenceVouchers,
                    PackElementType.LICENCE_VOUCHER,
                    (id, amount, element) =>
                        GetLicenceVoucher(id, canBeNull: true) is { } voucher
                            ? new ClaimableRewardLicenceVoucherItemModel(voucher, amount, element)
                            : null
                ),
        };

        public static LicenceVoucherContentModel? GetLicenceVoucher(string? id, bool canBeNull = false) =>
            licenceVouchers.Get(id, canBeNull);
    }
}
