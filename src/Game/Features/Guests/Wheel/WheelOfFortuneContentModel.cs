using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;

namespace Tarnhook.Features.Guests
{
    /// <summary>How rare a field of a wheel is.</summary>
    public enum WheelFieldType
    {
        COMMON = 0,
        RARE = 1,
        EPIC = 2,
        MYTHICAL = 3,
        LEGENDARY = 4,
        JACKPOT = 5,
    }

    /// <summary>Wheels that take each other's place, and what is sure after so many spins of any of them.</summary>
    public sealed class WheelOfFortuneContentModel
    {
        readonly List<SingleWheelContentModel> wheels;

        public WheelOfFortuneContentModel(FortuneWheelProto proto)
        {
            Id = proto.id;
            GuaranteedRewards = Odds.SureOf(proto)
                .ConvertAll(each => new WheelOfFortuneGuaranteedRewardContentModel(each));
            wheels = proto.wheels.ConvertAll(each => new SingleWheelContentModel(each));
        }

        public string Id { get; }
        public List<WheelOfFortuneGuaranteedRewardContentModel> GuaranteedRewards { get; set; }

        public SingleWheelContentModel? GetSingleWheel(string? id) => wheels.Find(wheel => wheel.Id == id);
    }

    /// <summary>One wheel: what is on it, what a bet is, how it looks.</summary>
    public sealed class SingleWheelContentModel
    {
        public SingleWheelContentModel(WheelProto proto)
        {
            Fields = proto.fields.ConvertAll(each => new WheelFieldContentModel(each));
            Id = proto.id;
            Background = AssetBundleEntryModel.Create(proto.background);
            Character = AssetBundleEntryModel.Create(proto.character);
            TranslationId = proto.translationId ?? "";
            ShowWaterEffects = proto.showWaterEffects;
            EnableAutospins = proto.enableAutospins;
            MultiSpinDefinitions =
            [
                .. proto
                    .multiSpinDefinitions.Select(each => new WheelMultiSpinDefinitionModel(each))
                    .OrderBy(each => each.MultiRandomCount),
            ];
            TopBarResources = proto.topBarResources;
            Icon = AssetBundleEntryModel.Create(proto.icon);
            SkipAnimationsMultispinThreshold = (int)proto.skipAnimationsMultispinThreshold;
            CharacterTransformParams = proto.characterTransformParams is { } adjustment ? new(adjustment) : null;
        }

        public string Id { get; }
        public AssetBundleEntryModel Background { get; }
        public AssetBundleEntryModel Character { get; }
        public string TranslationId { get; }

        /// <summary>In the order in which they lie on the wheel.</summary>
        public List<WheelFieldContentModel> Fields { get; }
        public bool ShowWaterEffects { get; }
        public bool EnableAutospins { get; }

        /// <summary>The smallest first.</summary>
        public List<WheelMultiSpinDefinitionModel> MultiSpinDefinitions { get; }
        public List<string> TopBarResources { get; }
        public AssetBundleEntryModel Icon { get; }

        /// <summary>From so many spins in one go on they can be skipped; 0 for never.</summary>
        public int SkipAnimationsMultispinThreshold { get; }
        public TransformModifyParamsContentModel? CharacterTransformParams { get; }

        /// <summary>In degrees.</summary>
        public float AnglePerPart => 360f / Fields.Count;
    }

    /// <summary>A field of a wheel.</summary>
    public sealed class WheelFieldContentModel(FieldProto proto)
    {
        public string Id => proto.id;
        public WheelFieldType Rarity { get; } = SetRarity(proto.rarity ?? "");
        public RewardContentModel? Reward => LiveContent.GetReward(proto.reward);

        /// <summary>For the chances.</summary>
        internal FieldProto Proto => proto;

        public static WheelFieldType SetRarity(string name) =>
            Enum.TryParse<WheelFieldType>(name, out var rarity) && rarity.ToString() == name
                ? rarity
                : WheelFieldType.COMMON;
    }

    /// <summary>What is sure after so many spins.</summary>
    public sealed class WheelOfFortuneGuaranteedRewardContentModel(GuaranteedRewardProto proto)
    {
        public string RewardId => proto.reward ?? "";

        /// <summary>How many spins it takes from the one before.</summary>
        public int MaxSpins => proto.spins;

        /// <summary>It comes again and again.</summary>
        public bool Loop => proto.loop;

        /// <summary>From which spin on one that comes again is counted.</summary>
        public int MinSpins => proto.minimalSpinsNeeded;
        public RewardContentModel? Reward => LiveContent.GetReward(RewardId);
    }

    /// <summary>Several spins in one go.</summary>
    public sealed class WheelMultiSpinDefinitionModel(WheelMultiSpinProto proto) : UpdatableModel
    {
        public int MultiRandomCount => proto.multiRandomCount;
        public string Id => proto.id;

        /// <summary>None until the server has named it.</summary>
        public PriceContentModel? PriceContentModel { get; set; }

        /// <summary>The longest that one of them may turn, in seconds.</summary>
        public float SingleSpinAnimationTimeClamp { get; set; } =
            proto.singleSpinAnimationTimeClampSpecified ? proto.singleSpinAnimationTimeClamp : float.MaxValue;

        public void UpdatePrice(FortuneWheel wheel)
        {
            if (wheel.multiSpins.Find(each => each.id == Id)?.multiRandomPrice is { } price)
                PriceContentModel = new(new SinglePriceContentModel(price));
        }
    }
}

namespace Tarnhook.Content
{
    // The wheels of fortune.
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, FortuneWheelProto, WheelOfFortuneContentModel> wheelsOfFortune = new(
            75,
            "wheelsOfFortune",
            c => c.FortuneWheelTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>None for a chain that the design does not know.</summary>
        public static WheelOfFortuneContentModel? GetWheelOfFortune(string? id) =>
            wheelsOfFortune.Get(id, canBeNull: true);
    }
}
