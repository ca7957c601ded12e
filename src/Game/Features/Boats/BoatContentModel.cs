using System.Diagnostics.CodeAnalysis;
using Tarnhook.Assets;
using Tarnhook.Features.Boats;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Boats
{
    /// <summary>A boat as the design has it.</summary>
    public sealed class BoatContentModel(BoatProto proto)
    {
        public string Id => proto.id;

        /// <summary>Its first paint.</summary>
        public string DefaultSkinId => proto.defaultSkinId;
        public AssetBundleEntryModel? Asset { get; } =
            proto.asset is { } asset ? AssetBundleEntryModel.Create(asset) : null;
        public IReadOnlyDictionary<int, BoatLevelContentModel> Levels { get; } =
            proto
                .upgrades.OrderBy(upgrade => upgrade.upgradeIndex)
                .Select(upgrade => new BoatLevelContentModel(upgrade))
                .ToDictionary(level => level.BoatLevel);
    }

    /// <summary>A level of a boat. Where it has parts, the player chooses one of them.</summary>
    public sealed class BoatLevelContentModel(BoatUpgradeProto proto)
    {
        public int BoatLevel => proto.upgradeIndex;
        public int RequiredFisheryPower => proto.requiredFisheryPowerLevel;
        public IReadOnlyList<BoatPartContentModel> Parts { get; } =
            proto.parts.ConvertAll(part => new BoatPartContentModel(part));
        public bool HasParts => Parts.Count > 0;
    }

    public sealed class BoatPartContentModel(BoatPartProto proto)
    {
        public string Id => proto.id;
        public AssetBundleEntryModel? Icon { get; } =
            proto.icon is { } icon ? AssetBundleEntryModel.Create(icon) : null;
    }

    /// <summary>What belongs to the power in one water; the boat there among it.</summary>
    public sealed class FisheryPowerSettingsContentModel(FisheryPowerSettingsProto proto)
    {
        public string FisheryId => proto.fisheryId;
        public string BoatId => proto.boatId;

        /// <summary>What one sees around the boat.</summary>
        public AssetBundleEntryModel? BoatHubScene { get; } =
            proto.boatHubScene is { } scene ? AssetBundleEntryModel.Create(scene) : null;

        /// <summary>The places for perks that its levels open, and the power that each takes.</summary>
        public IReadOnlyList<(int Level, long Power, string PlaceId)> LicenceSlots { get; } =
        [
            .. from level in proto.levels
            let place = level.rewards.Find(reward => reward.type == Opens)
            where place is not null
            select (level.level, level.threshold, place.rewardId!),
        ];

        const FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto Opens = FisheryPowerLevelRewardProto
            .FisheryPowerRewardTypeProto
            .LICENCE_SLOT_UNLOCK;
    }
}

namespace Tarnhook.Content
{
    // Boats.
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

        static readonly ContentTable<string, BoatProto, BoatContentModel> boats = new(
            205,
            "boats",
            c => c.boatTable,
            r => r.id,
            r => new(r)
        );

        public static FisheryPowerSettingsContentModel? GetFisheryPowerSettings(string? fisheryId) =>
            fisheryPowerSettings.Get(fisheryId, canBeNull: true);

        /// <summary>Not every water has one.</summary>
        public static bool TryGetBoatForFishery(string? fisheryId, [NotNullWhen(true)] out BoatContentModel? boat) =>
            (boat = GetFisheryPowerSettings(fisheryId) is { } settings ? boats.Get(settings.BoatId, false) : null)
                is not null;
    }
}
