using Tarnhook.Assets;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>How a fight with a monster feels.</summary>
public sealed class ImmersiveMinigameSettingsContentModel(ImmersiveMinigameSettingsProto proto)
{
    public string Id => proto.id;

    /// <summary>The way that it swims: see <see cref="ImmersiveMinigameMovement"/>.</summary>
    public AssetBundleEntryModel FishMovementPattern { get; } = AssetBundleEntryModel.Create(proto.fishMovementPattern);

    /// <summary>Seconds that the line bears while the rod is not above it.</summary>
    public float LineBreakDuration => proto.lineBreakDuration;
    public MinMax PerfectRange { get; } = new(proto.perfectRange!.min, proto.perfectRange.max);
    public MinMax NormalRange { get; } = new(proto.normalRange!.min, proto.normalRange.max);
    public float StartingHpPercent => proto.startingHpPercent;

    /// <summary>Of all its strength, what it gets back in a second in which nobody follows it.</summary>
    public float FishHpIncrease => proto.fishHpIncrease;
    public float InvincibilityOnCriticalDuration => proto.invincibilityOnCriticalDuration;
}

public enum StandaloneMinigameType
{
    NONE = 0,
    MONSTER = 1,
}

/// <summary>A fight that is found outside of its feature, and where it takes place.</summary>
public sealed class StandaloneMinigameContentModel(StandaloneMinigameProto proto)
{
    public string Id => proto.id;
    public string FisheryId => proto.fisheryId;
    public string FisheryAssetsId => proto.fisheryAssetsId;
    public StandaloneMinigameType MinigameType { get; } =
        !proto.typeSpecified || proto.type == StandaloneMinigameProto.TypeProto.MONSTER
            ? StandaloneMinigameType.MONSTER
            : StandaloneMinigameType.NONE;
    public AssetBundleEntryModel Rod { get; } = AssetBundleEntryModel.Create(proto.rod);
}

/// <summary>Such a fight with a monster: the one that is wanted comes the more likely, the more vouchers are bet.</summary>
public sealed class MonsterStandaloneMinigameContentModel(MonsterStandaloneMinigameProto proto)
{
    public string TargetMonsterId => proto.targetMonsterId;
    public string VoucherResource => proto.voucherResource;
    public float ChargeLoadDuration => proto.critChargeLoadDuration;
    public IReadOnlyList<MonsterStandaloneMinigameBetContentModel> Bets { get; } =
        proto.bets.ConvertAll(bet => new MonsterStandaloneMinigameBetContentModel(bet.voucherAmount, bet.drawChance));
}

public sealed record MonsterStandaloneMinigameBetContentModel(int VoucherAmount, float DrawChance);
