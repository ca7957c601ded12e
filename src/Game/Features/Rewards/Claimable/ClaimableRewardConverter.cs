using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Features.Rewards;

/// <summary>Puts things of the design data together as the server grants them, for who has to do without it.</summary>
public static class ClaimableRewardConverter
{
    public static ClaimableReward ToClaimableReward(RewardContentModel reward) =>
        ToClaimableReward(GetPackElementProtoList(reward.PackElementModels));

    public static ClaimableReward ToClaimableReward(IReadOnlyList<PackElementProto> elements) =>
        Grant(ToPart(elements));

    public static ClaimableReward ToEmptyClaimableReward() => Grant(new());

    public static List<PackElementProto> GetPackElementProtoList(IEnumerable<PackAmountElementContentModel> elements) =>
        [.. elements.Select(ToPackElementProto)];

    public static PackElementProto ToPackElementProto(PackAmountElementContentModel element) =>
        new()
        {
            id = element.PackId,
            packElementType = (PackElementTypeEnumProto)element.Type,
            amount = element.Amount,
            amountRange = element.AmountRange is { } range ? new() { min = range.Min, max = range.Max } : null,
        };

    public static ParametrizedTranslation ParametrizedTranslationProto(string id, bool isSet) =>
        new() { translationId = id, isSet = isSet };

    static ClaimableReward Grant(ClaimableRewardPart part) =>
        new() { mainPart = part, description = ParametrizedTranslationProto("", false) };

    static ClaimableRewardPart ToPart(IReadOnlyList<PackElementProto> elements)
    {
        var pack = elements.FirstOrDefault(each => each.packElementType == BOOSTER_PE);
        var part = new ClaimableRewardPart { boosterInfo = ToBoosterInfo(pack) };
        // Looks of all kinds share a list, kind after kind.
        foreach (var element in elements.OrderBy(each => each.packElementType))
            if (element.packElementType == RESOURCE_PE)
                part.resources.Add(
                    new()
                    {
                        type = new() { id = element.id },
                        amount = element.amount,
                    }
                );
            else if (element.packElementType == ROD_PE)
                part.rods.Add(new() { contentId = element.id, rodInstanceInfo = new() });
            else if (element.packElementType is >= VANITY_AVATAR_PE and <= VANITY_BADGE_PE and var look)
                part.vanityItems.Add(
                    new() { id = element.id, type = VanityItemType.AVATAR + (look - VANITY_AVATAR_PE) }
                );
            else
                ListFor(element.packElementType, part)?.Add(new() { id = element.id, amount = element.amount });
        return part;
    }

    static List<ClaimableRewardItem>? ListFor(PackElementTypeEnumProto type, ClaimableRewardPart part) =>
        type switch
        {
            GEAR_PE => part.extendedGears,
            LURE_PE => part.lures,
            BUFF_PE => part.buffs,
            TIMED_BOOSTER_PE => part.timedBoosters,
            PREMIUM_GEAR_PE => part.premiumExtendedGears,
            GOLD_PASS_PE => part.goldPasses,
            SKILL_TOKEN_PE => part.skillTokens,
            COUPON_PE => part.coupons,
            MAGIC_ITEM_PE => part.magicItems,
            LICENCE_VOUCHER_PE => part.licenceVouchers,
            SUPERCHARGE_VOUCHER_PE => part.superchargeVouchers,
            _ => null,
        };

    static ClaimableRewardBoosterInfo ToBoosterInfo(PackElementProto? pack) =>
        LiveContent.GetBooster(pack?.id, canBeNull: true) is { } booster
            ? new()
            {
                boosterId = booster.Id,
                model = ToAsset(booster.AssetModel),
                smallIcon = ToAsset(booster.SmallIcon),
                largeIcon = ToAsset(booster.LargeIcon),
                translationId = booster.TranslationId,
            }
            : new();

    static AssetBundle? ToAsset(AssetBundleEntryModel? asset) =>
        asset is { DefaultModel: var entry }
            ? new() { assetName = entry.AssetName, bundleName = entry.BundleName }
            : null;
}
