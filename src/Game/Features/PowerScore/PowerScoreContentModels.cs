/*
 * Wraps the protocol's power score settings in read-only models and adds the LiveContent accessors
 * that hand them out. Control runs from the one global record, which holds the switches and a
 * settings id, to the settings table, where that id picks the record saying which sources count
 * and what the bonuses look like. Missing sections read as switched off or as 0, so callers need
 * no null checks for them.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Protocol;

namespace Tarnhook.Features.PowerScore
{
    /// <summary>Whether there is a power score, and which rules are in force.</summary>
    public sealed class PowerScoreGlobalSettingsContentModel(PowerScoreGlobalSettingsProto? proto)
    {
        readonly string id = proto?.powerScoreSettingsId ?? "";

        public bool Enabled { get; } = proto?.enabled ?? false;
        public bool ShowNotification { get; } = proto?.showNotification ?? false;
        /// <summary>
        /// Looked up on first read and then kept. A null result is not kept: the next read asks the
        /// table again.
        /// </summary>
        public PowerScoreSettingsContentModel? PowerScoreSettings => field ??= LiveContent.GetPowerScoreSettings(id);
    }

    /// <summary>What counts for the power score.</summary>
    public sealed class PowerScoreSettingsContentModel(PowerScoreSettingsProto proto)
    {
        public bool ExperienceEnabled { get; } = proto.experienceSettings?.enabled ?? false;
        public bool StarMeterEnabled { get; } = proto.starMeterSettings?.enabled ?? false;
        public bool RodsEnabled { get; } = proto.rodsSettings?.enabled ?? false;
        public bool LicensesEnabled { get; } = proto.licencesSettings?.enabled ?? false;
        public bool SkillTreeEnabled { get; } = proto.skillTreesSettings?.enabled ?? false;
        public bool EloEnabled { get; } = proto.eloModifierSettings?.enabled ?? false;
        /// <summary>
        /// A missing skill tree section gives weight 0 here and false for SkillTreeEnabled, so the
        /// two agree.
        /// </summary>
        public double SkillTreePointWeight { get; } = proto.skillTreesSettings?.pointWeight ?? 0;
        public double SkillTokenValue { get; } = proto.skillTreesSettings?.skillTokenValue ?? 0;

        /// <summary>Of several for one thing the last.</summary>
        public IReadOnlyDictionary<PowerScoreBonus, PowerScoreBonusSettingsContentModel> Bonuses { get; } =
            proto
                .bonusSettings.GroupBy(each => Known((PowerScoreBonus)each.type))
                .ToDictionary(each => each.Key, each => new PowerScoreBonusSettingsContentModel(each.Last()));

        /// <summary>
        /// Runs as the grouping key, so an undefined type joins the DAMAGE group instead of adding
        /// a key that the enum lacks. Within that group the last entry still wins, whatever its raw
        /// type was.
        /// </summary>
        static PowerScoreBonus Known(PowerScoreBonus bonus)
        {
            if (Enum.IsDefined(bonus))
                return bonus;
            Log.Error($"Bonus type {bonus} not found", "HVN");
            return PowerScoreBonus.DAMAGE;
        }
    }

    /// <summary>Something that a power score brings.</summary>
    public sealed class PowerScoreBonusSettingsContentModel(PowerScoreBonusSettingsProto proto)
    {
        public string Id => proto.id;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    }
}

namespace Tarnhook.Content
{
    // The power score.
    public static partial class LiveContent
    {
        static readonly ContentTable<
            string,
            PowerScoreSettingsProto,
            PowerScoreSettingsContentModel
        > powerScoreSettings = new(9, "powerScoreSettings", c => c.powerScoreSettingsTable, r => r.id, r => new(r));

        static readonly ContentRecord<
            PowerScoreGlobalSettingsProto,
            PowerScoreGlobalSettingsContentModel
        > powerScoreGlobalSettings = new(10, "powerScoreGlobalSettings", c => c.powerScoreGlobalSettings, r => new(r));

        public static PowerScoreGlobalSettingsContentModel PowerScoreGlobalSettings => powerScoreGlobalSettings.Value;

        /// <summary>
        /// The nullable result is part of the contract: callers must cope with an id that has no
        /// record.
        /// </summary>
        public static PowerScoreSettingsContentModel? GetPowerScoreSettings(string id) =>
            powerScoreSettings.Get(id, canBeNull: true);
    }
}
