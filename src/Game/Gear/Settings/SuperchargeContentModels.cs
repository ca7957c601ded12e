using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>Whether a rod can use up another one to be stronger for a while.</summary>
public sealed class RodSuperchargeSettingsContentModel
{
    readonly HashSet<int> superchargeableRodLevels;

    public RodSuperchargeSettingsContentModel(RodSuperchargeSettingsProto proto)
    {
        Enabled = proto.enabled;
        AutoSelectEnabled = proto.autoSelectEnabled;
        UseDreamFishingChanceTextID = proto.useDreamFishingChanceTextID;
        Variants = proto.variants.ConvertAll(variant => new ResourceRodSuperchargeVariantContentModel(variant));
        // Without variants no rod is good enough.
        MinResourceRodLevel = Variants.Select(variant => variant.ResourceRodLevel).DefaultIfEmpty(int.MaxValue).Min();
        superchargeableRodLevels = [.. Variants.Select(variant => variant.SuperchargedRodLevel)];
    }

    public bool Enabled { get; }
    public bool AutoSelectEnabled { get; }

    /// <summary>Each variant says in words how large the chance is.</summary>
    public bool UseDreamFishingChanceTextID { get; }
    public IReadOnlyList<ResourceRodSuperchargeVariantContentModel> Variants { get; }
    public int MinResourceRodLevel { get; }

    public bool CanLevelBeSupercharged(int level) => superchargeableRodLevels.Contains(level);
}

/// <summary>What a rod of one level gives to a rod of another.</summary>
public sealed class ResourceRodSuperchargeVariantContentModel
{
    public ResourceRodSuperchargeVariantContentModel(ResourceRodSuperchargeVariantProto proto)
    {
        ResourceRodLevel = proto.resourceRodLevel;
        SuperchargedRodLevel = proto.superchargedRodLevel;
        Variant = new(proto.variant);
    }

    public ResourceRodSuperchargeVariantContentModel(RodSuperchargeVariantContentModel variant) =>
        (ResourceRodLevel, SuperchargedRodLevel, Variant) = (1, 1, variant);

    public int ResourceRodLevel { get; }
    public int SuperchargedRodLevel { get; }
    public RodSuperchargeVariantContentModel Variant { get; }
}

/// <summary>How long a rod is stronger, and how much.</summary>
public sealed class RodSuperchargeVariantContentModel(RodSuperchargeVariantProto? proto)
{
    /// <summary>In seconds.</summary>
    public int SuperchargeTime { get; } = proto?.superchargeTimerDuration ?? 0;

    /// <summary>A share: 0.05 is shown as 5 percent.</summary>
    public float DreamFishingChanceBonus { get; } = proto?.dreamFishingChanceBonus ?? 0;
    public string? DreamFishingChanceTextID { get; } =
        proto is { dreamFishingChanceTextIDSpecified: true } ? proto.dreamFishingChanceTextID : null;
}

/// <summary>A voucher that makes a rod stronger without using up another.</summary>
public sealed class SuperchargeVoucherContentModel
{
    readonly string? fisheryId;
    FisheryContentModel? fishery;

    public SuperchargeVoucherContentModel(SuperchargeVoucherProto proto)
    {
        Id = proto.id;
        RequiredRodLevel = proto.requiredRodLevel;
        TranslationId = proto.translationId;
        SmallIcon = AssetBundleEntryModel.Create(proto.smallIcon);
        LargeIcon = AssetBundleEntryModel.Create(proto.largeIcon);
        fisheryId = proto.fisheryIdSpecified ? proto.fisheryId : null;
        Duration = proto.duration is { } duration ? new(duration) : null;
        SuperchargeVariant = new(proto.superchargeVariant);
        ResourceRodSuperchargeVariant = new(SuperchargeVariant);
        ActivationTime = TimeModel.FromTimestamp(
            (float)(proto.activationTime.ToDateTime() - DateTime.UtcNow).TotalSeconds
        );
        Rarity = proto.requiredRaritySpecified ? Convert(proto.requiredRarity) : RarityEnum.NONE;
    }

    public string Id { get; }
    public int RequiredRodLevel { get; }
    public string TranslationId { get; }
    public TimestampModel? Duration { get; }
    public AssetBundleEntryModel SmallIcon { get; }
    public AssetBundleEntryModel LargeIcon { get; }
    public RarityEnum Rarity { get; }
    public RodSuperchargeVariantContentModel SuperchargeVariant { get; }
    public ResourceRodSuperchargeVariantContentModel ResourceRodSuperchargeVariant { get; }
    public TimeModel ActivationTime { get; }

    /// <summary>The only fishery whose rods it is for, if there is one.</summary>
    public FisheryContentModel? Fishery => fishery ??= LiveContent.GetFishery(fisheryId, canBeNull: true);

    /// <summary>The design still has the fishery that it is for.</summary>
    public bool IsOfUse => string.IsNullOrEmpty(fisheryId) || Fishery is not null;

    static RarityEnum Convert(RarityEnumProto rarity) =>
        Enum.IsDefined(rarity)
            ? (RarityEnum)rarity
            : throw new ArgumentException($"Wrong {nameof(RarityEnumProto)} {rarity}");
}

/// <summary>Whether there are such vouchers, and when the player is told that one ends.</summary>
public sealed class SuperchargeVoucherSettingsContentModel(SuperchargeVoucherSettingsProto proto)
{
    public bool Enabled => proto.enabled;

    /// <summary>In seconds before the end.</summary>
    public int DurationOfExpireNotification => proto.durationOfExpireNotification;
}
