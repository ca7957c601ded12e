using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>One of the leagues that trophies lead through.</summary>
/// <param name="number">1 for the lowest.</param>
public sealed class LeagueContentModel(LeagueProto proto, string? fisheryId, int number, bool isHighestLeague)
    : IconItemContentModel(proto.id, proto.translationId, proto.smallIcon, proto.smallIcon)
{
    readonly Dictionary<LureRarity, ClanLureRequestLimitContentModel> rarityToClanLureRequest = (
        proto.clanLureRequests?.limitsPerRarity ?? []
    )
        .Select(limit => new ClanLureRequestLimitContentModel(limit))
        .ToDictionarySafe(limit => limit.Rarity, limit => limit);

    /// <summary>The trophies with which one belongs to it.</summary>
    public MinMaxModel PointsRange { get; } = new(proto.pointRange!.min, proto.pointRange.max);
    public int Number => number;
    public bool IsHighestLeague => isHighestLeague;
    public IReadOnlyList<HookCalculationsModel> HookCalculations { get; } =
    [.. (proto.hookCalculationParams?.definitions ?? []).Select(row => new HookCalculationsModel(row))];

    public FisheryContentModel? MinimalFishery => LiveContent.GetFishery(fisheryId, canBeNull: true);
    public RewardContentModel? WinReward => LiveContent.GetReward(proto.winReward);

    /// <summary>Whether its members may ask their clan for lures of this rarity.</summary>
    public bool CanRequestLure(LureRarity rarity) =>
        rarityToClanLureRequest.TryGetValue(rarity, out var limit) && limit.RequestAmount > 0;

    public ClanLureRequestLimitContentModel GetRequestLimit(LureRarity rarity) => rarityToClanLureRequest[rarity];
}

/// <summary>What a result of a duel brings the clan's chest.</summary>
public sealed class HookCalculationsModel(HookCalculationParamsDefinitionProto proto)
{
    /// <summary>A text with a place for the number of fish.</summary>
    public string DescriptionPhrasel { get; set; } = proto.translationId;
    public uint HooksAmount { get; set; } = proto.hooksToAdd;

    /// <summary>With how many fish one has to be ahead.</summary>
    public uint FishWithAdvantage { get; set; } = proto.minimalNumberOfFishWithAdvantage;
}
