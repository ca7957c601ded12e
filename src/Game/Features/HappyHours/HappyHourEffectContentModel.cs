using Tarnhook.Features.HappyHours;
using Tarnhook.Protocol;

namespace Tarnhook.Features.HappyHours
{
    /// <summary>What some hours with a bonus change, for whom, and how long.</summary>
    public sealed class HappyHourEffectContentModel(HappyHourProto proto)
    {
        readonly HappyHourEffectProto effect = proto.effect ?? new();

        public string Id => proto.id;
        public List<RarityEnumProto> Rarities => effect.rarities;
        public List<string> Fisheries => effect.fisheryIds;
        public List<string> FishIds => effect.fishIds;
        public bool HasScBonus => effect.scFishingBonusSpecified;
        public float ScBonusValue => effect.scFishingBonus;

        /// <summary>In seconds.</summary>
        public float Duration => proto.duration;
        public bool HasVariantBonus => effect.variantEffect is not null;
        public bool ShowPopupAfterUnlocking => proto.showPopupAfterUnlocking;
        public bool HasLicensePerkBonus => effect.licencePerkEffect is not null;
        public bool HasMultifishingBonus => effect.multiFishingEffect is not null;
        public string? UnlimitedBuffId => effect.unlimitedBuffEffect?.buffId;
        public bool HasUnlimitedBuff => !string.IsNullOrEmpty(UnlimitedBuffId);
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

        /// <summary>None for an id that the design data does not have.</summary>
        public static HappyHourEffectContentModel? GetHappyHourEffect(string? id) =>
            happyHours.Get(id, canBeNull: true);
    }
}
