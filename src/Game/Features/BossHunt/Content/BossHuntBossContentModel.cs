using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BossHunt;

/// <summary>A boss: what it looks like, and what there is to tell of it.</summary>
public sealed class BossHuntBossContentModel(BossHuntBossProto proto)
{
    const string LostFirst = "hunt.lost.first";

    public string Id => proto.id;
    public string NameId => proto.name;
    public string Description => proto.description;
    public int Hp => proto.hp;
    public float MinWeight => proto.minWeight;
    public float MaxWeight => proto.maxWeight;
    public BossHuntBossAssetsContentModel Assets { get; } = new(proto.assets ?? new());
    public AssetBundleEntryModel FishModel => Assets.Model;

    /// <summary>In windows, as <see cref="Rotation"/> in degrees.</summary>
    public float Scale => proto.scale > 0 ? proto.scale : 1;
    public float Rotation => proto.rotation;
    public Vector3 MainWindowPositionOffset =>
        proto.mainWindowOffset is { } offset ? new(offset.x, offset.y, 0) : default;

    /// <summary>Of its own; most have none.</summary>
    public AlbumMaterialSettingsContentModel? FishMaterialSettings =>
        LiveContent.FindAlbumMaterialSettings(proto.fishMaterialId);
    public MinMaxModel SizeOnScreen { get; } = new(proto.sizeOnScreen ?? new());
    public string MinigameId => proto.minigameId;
    public string ComboMeterConfigurationId => proto.comboMeterConfigurationId;
    public AssetBundleEntryModel Background { get; } = AssetBundleEntryModel.Create(proto.background);
    public bool DisableNewBossCaughtWindowModelAnimation => proto.disableNewBossCaughtWindowModelAnimation;

    /// <summary>The player has never had it on his line when it pulls so: these moves are never drawn.</summary>
    public bool IsFirstMeeting(string? movementSetId) =>
        proto.movementSets.Exists(set => set.id == movementSetId && set.weight == 0);

    /// <summary>The key of what is said when it gets away then: how it fights, or the same for all that have no line of their own.</summary>
    public string LostFirstId =>
        $"{LostFirst}.{Id}" is var own && Phrasel.GetPhraselWithDefault(own, null) is not null ? own : LostFirst;

    /// <summary>How large it hangs on the line, from 0 to 1.</summary>
    public float SizeOf(float weight)
    {
        var share = MaxWeight > MinWeight ? Math.Clamp((weight - MinWeight) / (MaxWeight - MinWeight), 0, 1) : 1;
        return SizeOnScreen.Min + (SizeOnScreen.Max - SizeOnScreen.Min) * share;
    }
}

/// <summary>Where a boss lives, and what it is fought with, whatever the player has.</summary>
public sealed class BossHuntBossAssetsContentModel(BossHuntBossAssetsProto proto)
{
    FisheryAssetsContentModel? fishery;
    (AssetBundleEntryModel? Rod, AssetBundleEntryModel? Line)? gear;
    AssetBundleEntryModel? lure;
    bool hasLure;

    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public AssetBundleEntryModel Model { get; } = AssetBundleEntryModel.Create(proto.model);
    public FisheryAssetsContentModel Fishery => fishery ??= LiveContent.GetFisheryAssets(proto.bossHuntFisheryId);

    /// <summary>None for a rod that the design no longer knows, as with line and lure.</summary>
    public AssetBundleEntryModel? Rod => Gear.Rod;
    public AssetBundleEntryModel? Line => Gear.Line;

    public AssetBundleEntryModel? Lure
    {
        get
        {
            if (!hasLure)
                (hasLure, lure) = (true, LiveContent.GetLure(proto.lureId, canBeNull: true)?.AssetModel);
            return lure;
        }
    }

    (AssetBundleEntryModel? Rod, AssetBundleEntryModel? Line) Gear
    {
        get
        {
            if (gear is null)
            {
                var rod = LiveContent.GetRod(proto.rodId, canBeNull: true);
                var level = rod?.GetLevel(proto.rodLevel) ?? rod?.GetLevel(1);
                gear = (level?.AssetModel, level?.LineAssetModel);
            }
            return gear.Value;
        }
    }
}

/// <summary>An honour that a fight can win.</summary>
public sealed class BossHuntBossMedalContentModel(BossHuntBossMedalProto proto)
{
    public string Id => proto.id;
    public string TitleId => proto.lowerTextId;
    public string SubtitleId => proto.upperTextId;
    public Colour TextColor { get; } = Colour.Hex(proto.lowerTextColour);
    public Colour TextGradientColor { get; } = Colour.Hex(proto.lowerTextGradientColour);
    public Colour ShadowColor { get; } = Colour.Hex(proto.upperTextColour);
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
}

/// <summary>What all hunts have in common.</summary>
public sealed class BossHuntSettingsContentModel(BossHuntSettingsProto proto)
{
    public string Id => proto.id;
    public bool OnlyTakeDamageInComboZone => proto.onlyTakeDamageInComboZone;
    public AssetBundleEntryModel NewBossTrophyIcon { get; } = AssetBundleEntryModel.Create(proto.newBossTrophyIcon);
    public string NewBossRibbonTextId => proto.newBossRibbonTextId;
    public string NewBossMainTextId => proto.newBossMainTextId;
}

/// <summary>The moves that a boss goes through, again and again.</summary>
public sealed class BossHuntBossMovementSetContentModel(MovementSetProto proto)
{
    public IReadOnlyList<BossHuntBossMoveContentModel> Moves { get; } =
    [.. proto.movements.Select(move => new BossHuntBossMoveContentModel(move))];
}
