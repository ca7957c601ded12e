using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.HappyHours;

namespace Tarnhook.Features.HappyHours
{
    /// <summary>What some hours can make better.</summary>
    public enum HappyHourBonusType
    {
        VARIANT = 0,
        SOFT_CURRENCY = 1,
        MULTIFISHING = 2,
        PERK = 3,
        UNLIMITED_BUFF = 4,
    }

    /// <summary>What some hours with a bonus change, for whom, and how long.</summary>
    public sealed class HappyHourEffectContentModel(HappyHourProto proto)
    {
        readonly HappyHourEffectProto effect = proto.effect ?? new();

        public string Id => proto.id;
        public List<RarityEnumProto> Rarities => effect.rarities;
        public List<string> Fisheries => effect.fisheryIds;
        public List<string> FishIds => effect.fishIds;
        public float ScBonusValue => effect.scFishingBonus;

        /// <summary>In seconds.</summary>
        public float Duration => proto.duration;
        public bool ShowPopupAfterUnlocking => proto.showPopupAfterUnlocking;
        public string? UnlimitedBuffId => effect.unlimitedBuffEffect?.buffId;

        public bool HasBonus(HappyHourBonusType type) =>
            type switch
            {
                HappyHourBonusType.VARIANT => effect.variantEffect is not null,
                HappyHourBonusType.SOFT_CURRENCY => effect.scFishingBonusSpecified,
                HappyHourBonusType.MULTIFISHING => effect.multiFishingEffect is not null,
                HappyHourBonusType.PERK => effect.licencePerkEffect is not null,
                HappyHourBonusType.UNLIMITED_BUFF => !string.IsNullOrEmpty(UnlimitedBuffId),
                _ => false,
            };

        public bool Covers(LureModel lure) => effect.Covers(lure.Fish?.Id, lure.Fishery?.Id, $"{lure.Rarity}");

        /// <summary>Perks belong to a water, so one of its fish is enough.</summary>
        public bool Covers(FisheryContentModel fishery) =>
            effect.IsFor(fishery.Id) || fishery.Fish.Any(fish => FishIds.Contains(fish.Id));

        /// <summary>How many fish at once the player may hook besides what he may anyway; what names no tier is for all.</summary>
        public IReadOnlyList<uint> GetAdditionalMultifishingForVipTier(string? tier) =>
            effect
                .multiFishingEffect?.vipTierModifiers.Find(each =>
                    each.vipTiers.Count == 0 || each.vipTiers.Exists(id => id == tier)
                )
                ?.newMultifishings
            ?? [];

        /// <param name="slot">From 0 on.</param>
        public bool HasPerkEffectOnSlot(int slot) =>
            effect.licencePerkEffect?.effects.Exists(each => each.IsFor(slot)) == true;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, HappyHourProto, HappyHourEffectContentModel> happyHours = new(
            198,
            "happyHours",
            c => c.HappyHourTable,
            r => r.id,
            r => new(r)
        );

        public static IReadOnlyCollection<string> HappyHourIds => happyHours.Ids;

        /// <summary>None for an id that the design data does not have.</summary>
        public static HappyHourEffectContentModel? GetHappyHourEffect(string? id) =>
            happyHours.Get(id, canBeNull: true);
    }
}
