using System.Diagnostics.CodeAnalysis;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using RewardType = Tarnhook.Protocol.FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto;

namespace Tarnhook.Fishing.Fisheries
{
    public enum FisheryPowerLevelRewardType
    {
        SimpleReward = 1,

        /// <summary>A place for a perk.</summary>
        LicenceSlotUnlock = 2,
        InstantCatchCapIncrease = 3,

        /// <summary>Another level of the boat's own skill can be learnt.</summary>
        SkillLevelUnlock = 4,

        /// <summary>Something for everybody of the player's clan.</summary>
        ClanWallReward = 5,
    }

    public static class FisherPowerLevelRewardTypeEnumHelper
    {
        public static FisheryPowerLevelRewardType ToContent(this RewardType type) => (FisheryPowerLevelRewardType)type;

        public static RewardType ToProto(this FisheryPowerLevelRewardType type) => (RewardType)type;
    }

    /// <param name="RewardId">A reward, the place of a licence, a skill or a gift for the clan, as its type has it.</param>
    public sealed record FisheryPowerLevelRewardContentModel(string RewardId, FisheryPowerLevelRewardType RewardType);

    /// <summary>A step of power in one water, with what it brings once and what it brings for good.</summary>
    public sealed class FisheryPowerLevelContentModel(FisheryPowerLevelProto proto)
    {
        public string Id => proto.id;
        public int Level => proto.level;
        public long Threshold => proto.threshold;
        public IReadOnlyList<FisheryPowerLevelRewardContentModel> Rewards { get; } =
            proto.rewards.ConvertAll(each => new FisheryPowerLevelRewardContentModel(
                each.rewardId,
                (each.typeSpecified ? each.type : RewardType.SIMPLE_REWARD).ToContent()
            ));
        public FisheryPowerBonusesModel Bonus { get; } = FisheryPowerBonusesModel.Of(proto.bonus);
        public bool HasRewards => Rewards.Count > 0;
        public bool HasClanRewards => HasRewardType(Rewards, FisheryPowerLevelRewardType.ClanWallReward);
        public bool HasSkillLevelReward => HasRewardType(Rewards, FisheryPowerLevelRewardType.SkillLevelUnlock);

        public static bool HasRewardType(
            IEnumerable<FisheryPowerLevelRewardContentModel> rewards,
            FisheryPowerLevelRewardType type
        ) => rewards.Any(each => each.RewardType == type);

        /// <summary>The first one of a kind.</summary>
        public bool TryGetRewardType(
            FisheryPowerLevelRewardType type,
            [NotNullWhen(true)] out FisheryPowerLevelRewardContentModel? reward
        ) => (reward = Rewards.FirstOrDefault(each => each.RewardType == type)) is not null;
    }

    /// <summary>Bonuses that a water does without.</summary>
    public sealed class FisheryPowerBonusesSettingsContentModel(FisheryPowerBonusDisabledProto? proto)
    {
        public bool ComboZoneSizeModifierDisabled => proto is { comboZoneSizeModifierDisabled: true };

        /// <summary>Neither other colours nor combo come of it.</summary>
        public bool BaitModifierDisabled =>
            proto
                is { baitFishVariantChanceModifierDisabled: true, baitDefaultComboBonusFractionModifierDisabled: true };
        public bool FishWeightModifierDisabled => proto is { flatteningPointModifierDisabled: true };
    }

    /// <summary>What the player gets once for having worked enough on one thing in a water.</summary>
    public sealed class FactorRewardContentModel(FisheryPowerFactorRewardProto proto)
    {
        public string Id => proto.id;
        public string FactorId => proto.factor;
        public long Threshold => proto.threshold;
        public string RewardId => proto.rewardId;
    }

    /// <summary>How strong one can get in a water, and the boat that grows with it.</summary>
    public sealed class FisheryPowerSettingsContentModel(FisheryPowerSettingsProto proto)
    {
        public string Id => proto.id;
        public string FisheryId => proto.fisheryId;
        public string BoatId => proto.boatId;
        public bool Enabled => proto.enabled;
        public IReadOnlyList<FactorRewardContentModel> FactorRewards { get; } =
            proto.factorRewards.ConvertAll(each => new FactorRewardContentModel(each));
        public IReadOnlyList<RankingRewardContentModel> RankingRewards { get; } =
            GetRankingReward(proto.rankingRewards);
        public IReadOnlyList<FisheryPowerLevelContentModel> Levels { get; } =
            proto.levels.ConvertAll(each => new FisheryPowerLevelContentModel(each));
        public FisheryPowerBonusesSettingsContentModel BonusesSettings { get; } = new(proto.disabledBonuses);

        /// <summary>What one sees around the boat.</summary>
        public AssetBundleEntryModel? BoatHubScene { get; } =
            proto.boatHubScene is { } scene ? AssetBundleEntryModel.Create(scene) : null;

        /// <summary>Each reward begins behind the last place of the one before.</summary>
        public static List<RankingRewardContentModel> GetRankingReward(IEnumerable<RankingRewardProto> rewards)
        {
            int last = 0;
            List<RankingRewardContentModel> all = [];
            foreach (var each in rewards)
            {
                all.Add(new(each) { MinPlace = last + 1 });
                last = each.rangeMax;
            }
            return all;
        }
    }

    /// <summary>How one of the five things that make strong is shown, and where the player works on it.</summary>
    public sealed class FisheryPowerFactorSettingsContentModel(FisheryPowerFactorSettingsProto proto)
    {
        public string Factor => proto.factor;
        public string NamePhraselId => proto.namePhraselId;

        /// <summary>What it brings is counted in stars, not in points.</summary>
        public bool IsStarValue => proto.isStarValue;
        public AssetBundleEntryModel Background { get; } = AssetBundleEntryModel.Create(proto.background);
        public string HubTab => proto.hubTab;
        public ShortcutContentModel Shortcut { get; } = new(proto.shortcut);
    }

    public sealed class FisheryPowerGlobalSettingsContentModel(FisheryPowerGlobalSettingsProto? proto)
    {
        public bool Enabled => proto is { enabled: true };
        public AssetBundleEntryProto? MainscreenIcon => proto?.mainscreenIcon;
        public AssetBundleEntryProto? BoatInfoTabIcon => proto?.boatInfoTabIcon;
        public AssetBundleEntryProto? RankingTabIcon => proto?.rankingTabIcon;
        public AssetBundleEntryProto? SkinsTabIcon => proto?.skinsTabIcon;
        public AssetBundleEntryProto? StickersTabIcon => proto?.stickersTabIcon;
        public AssetBundleEntryProto? TrophiesTabIcon => proto?.trophiesTabIcon;
    }
}

namespace Tarnhook.Content
{
    // The power in each water, and its boats.
    public static partial class LiveContent
    {
        static readonly ContentTable<
            string,
            FisheryPowerSettingsProto,
            FisheryPowerSettingsContentModel
        > fisheryPowerSettings = new(
            202,
            "fisheryPowerSettings",
            c => c.fisheryPowerSettingsTable,
            r => r.fisheryId,
            r => new(r)
        );

        static readonly LazyContentTable<
            string,
            FisheryPowerFactorSettingsProto,
            FisheryPowerFactorSettingsContentModel
        > fisheryPowerFactorsSettings = new(
            203,
            "fisheryPowerFactorsSettings",
            c => c.FisheryPowerFactorSettingsTable,
            r => r.factor,
            r => new(r)
        );

        static readonly ContentRecord<
            FisheryPowerGlobalSettingsProto,
            FisheryPowerGlobalSettingsContentModel
        > fisheryPowerGlobalSettings = new(
            204,
            "fisheryPowerGlobalSettings",
            c => c.fisheryPowerGlobalSettings,
            r => new(r)
        );

        static readonly ContentTable<string, BoatProto, BoatContentModel> boats = new(
            205,
            "boats",
            c => c.boatTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentRecord<BoatGlobalSettingsProto, BoatGlobalSettingsContentModel> boatGlobalSettings = new(
            206,
            "boatGlobalSettings",
            c => c.boatGlobalSettings,
            r => new(r)
        );

        public static FisheryPowerGlobalSettingsContentModel FisheryPowerGlobalSettings =>
            fisheryPowerGlobalSettings.Value;

        public static BoatGlobalSettingsContentModel BoatGlobalSettings => boatGlobalSettings.Value;

        public static FisheryPowerSettingsContentModel? GetFisheryPowerSettings(string? fisheryId) =>
            fisheryPowerSettings.Get(fisheryId, canBeNull: true);

        public static FisheryPowerFactorSettingsContentModel? GetFisheryPowerFactorSettings(string? factor) =>
            fisheryPowerFactorsSettings.Get(factor, canBeNull: true);

        public static BoatContentModel? GetBoat(string? id) => boats.Get(id, canBeNull: true);

        /// <summary>Not every water has one.</summary>
        public static bool TryGetBoatForFishery(string? fisheryId, [NotNullWhen(true)] out BoatContentModel? boat) =>
            (boat = GetFisheryPowerSettings(fisheryId) is { } settings ? GetBoat(settings.BoatId) : null) is not null;
    }
}
