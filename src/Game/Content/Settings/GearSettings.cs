using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The album of lures.</summary>
public sealed class AlbumSettingsContentModel(AlbumSettingsProto proto)
{
    public float FishSpeedInAlbum => proto.fishSpeedInAlbum;
    public int CardAlbumTooltipMaxLevel => proto.cardAlbumTooltipMaxLevel;
    public string CardsAlbumStarsTooltipPhrasel => proto.cardsAlbumStarsTooltipPhrasel;

    /// <summary>A fishery joins the album at its own level; otherwise all are in it from the start.</summary>
    public bool ShowFisheryLevelEnabled => proto.showFisheryLevelEnabled;
}

/// <summary>Upgrades that new players get for nothing.</summary>
public sealed class LureUpgradeSettingsContentModel(LureUpgradeSettingsProto proto)
{
    public bool Enabled => proto.upgradeForFreeEnabled;
    public int UpgradesForFree => proto.upgradesForFree;
    public int UpgradeForFreeTillLevel => proto.upgradeForFreeTillLevel;

    public bool IsAvailable(int currentUpgradesAmount, int playerLevel) =>
        Enabled && currentUpgradesAmount < UpgradesForFree && playerLevel <= UpgradeForFreeTillLevel;
}

/// <summary>Upgrading a lure by several levels with one tap.</summary>
public sealed class LureMultiUpgradeSettingsContentModel(LureMultiUpgradeSettingsProto proto)
{
    public enum UpgradeType
    {
        /// <summary>As far as the collected cards go.</summary>
        MAX_POSSIBLE = 0,
        MAX_PLAYER_CAN_AFFORD = 1,
    }

    public bool Enabled => proto.enabled;
    public UpgradeType UpgradeToMaxEnabled => (UpgradeType)proto.upgradeType;
    public string UpgradeButtonTextId => proto.upgradeTextId;
}

/// <summary>Things that can be exchanged for lures of one's choice.</summary>
public enum MagicItemType
{
    MAGIC_LURE = 0,
    MAGIC_PACK = 1,
    ULTRA_MAGIC_PACK = 2,
}

/// <summary>Whether that choice includes lures that the player does not have yet.</summary>
public sealed class MagicItemExchangeSettingsContentModel(MagicItemExchangeSettingsProto proto)
{
    readonly MagicItemExchangeUnobtainedLuresFlagsProto flags = proto.exchangeUnobtainedLuresFlags ?? new();

    public bool IsEnabledOnUnobtainedLures(MagicItemType magicItemType) =>
        magicItemType switch
        {
            MagicItemType.MAGIC_LURE => flags.enabledInMagicItems,
            MagicItemType.MAGIC_PACK => flags.enabledInMagicPacks,
            MagicItemType.ULTRA_MAGIC_PACK => flags.enabledInUltraMagicPacks,
            _ => throw new ArgumentOutOfRangeException(nameof(magicItemType), magicItemType, null),
        };
}

/// <summary>What the windows of rods can do.</summary>
public sealed class NewRodWindowSettingsContentModel(NewRodsWindowSettingsProto proto)
{
    public bool NewRodWindowEnabled => proto.enabled;
    public bool MassAutoUpgradeEnabled => proto.massAutoUpgradeEnabled;
    public bool UpgradeAutoSelectEnabled => proto.autoSelectInUpgradeWindowEnabled;
}

/// <summary>The list of all that came out of a pack.</summary>
public sealed class BoosterSummaryWindowSettingsContentModel(BoosterSummaryWindowSettingsProto proto)
{
    public bool Enabled => proto.enabled;
    public bool PreLoad => proto.preLoad;
}
