using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Anything that opens like a pack of cards.</summary>
public interface AbstractBoosterContentModel
{
    AssetBundleEntryModel? LargeIcon { get; }
    string TranslationId { get; }
    AssetBundleEntryModel? AssetModel { get; }
    BoosterParamsPack ParamsPack { get; }
    BoosterParamsContentModel? GetParams(string? leagueId, string? fisheryId, int level);
    BoosterParamsContentModel? GetParamsForLeague(string? leagueId);
    AssetBundleEntryModel MysteryBoxBackground { get; }
    string MysteryBoxDescriptionId { get; }
}

/// <summary>A pack of cards.</summary>
public class BoosterContentModel : ModelItemContentModel, AbstractBoosterContentModel
{
    public BoosterContentModel(BoosterProto proto)
        : base(
            proto.id,
            proto.translationId,
            proto.largeIconAssetBundleEntry,
            proto.largeIconAssetBundleEntry,
            proto.modelAssetBundleEntry
        )
    {
        var pack = proto.paramsPack ?? new();
        ParamsPack = new(pack);
        MysteryBoxBackground = AssetBundleEntryModel.Create(pack.mysteryBoxPopupBackground);
        MysteryBoxDescriptionId = pack.mysteryBoxDescriptionId;
    }

    public BoosterParamsPack ParamsPack { get; }
    public BoosterParamsContentModel? DefaultParams => ParamsPack.DefaultParams;
    public AssetBundleEntryModel MysteryBoxBackground { get; }
    public string MysteryBoxDescriptionId { get; }

    public BoosterParamsContentModel? GetParams(string? leagueId, string? fisheryId, int level) =>
        ParamsPack.GetParams(leagueId, fisheryId, level);

    public BoosterParamsContentModel? GetParamsForLeague(string? leagueId) => ParamsPack.GetParamsForLeague(leagueId);
}

/// <summary>What a pack holds for whom: the player's league decides, then the newest fishery, then the level.</summary>
/// <remarks>Contents that the design no longer has are left out: the pack can still be won and opened.</remarks>
public sealed class BoosterParamsPack(BoosterParamsPackProto proto)
{
    public BoosterParamsContentModel? DefaultParams { get; } =
        LiveContent.GetBoosterParams(proto.defaultParamsId, canBeNull: true);
    public IReadOnlyDictionary<string, BoosterParamsContentModel> FisheryParams { get; } = ById(proto.paramsForFishery);
    public IReadOnlyDictionary<string, BoosterParamsContentModel> LeagueParams { get; } = ById(proto.paramsForLeague);
    public IReadOnlyList<(int Min, int Max, BoosterParamsContentModel Params)> LevelParams { get; } =
    [
        .. from each in proto.paramsForLevel
        let inside = LiveContent.GetBoosterParams(each.paramsId, canBeNull: true)
        where inside is not null
        select (each.levels?.min ?? 0, each.levels?.max ?? 0, inside),
    ];
    public bool SpecifiedForLeagues => LeagueParams.Count > 0;

    public BoosterParamsContentModel? GetParams(string? leagueId, string? fisheryId, int level)
    {
        if (leagueId is not null && LeagueParams.TryGetValue(leagueId, out var ofLeague))
            return ofLeague;
        if (fisheryId is not null && FisheryParams.TryGetValue(fisheryId, out var ofFishery))
            return ofFishery;
        foreach (var (min, max, ofLevel) in LevelParams)
            if (level >= min && level <= max)
                return ofLevel;
        return DefaultParams;
    }

    public BoosterParamsContentModel? GetParamsForLeague(string? leagueId) =>
        leagueId is null ? DefaultParams : LeagueParams.GetValueOrDefault(leagueId, DefaultParams!);

    static Dictionary<string, BoosterParamsContentModel> ById(List<BoosterParamsRefProto> refs) =>
        refs.Select(each => (each.id, Inside: LiveContent.GetBoosterParams(each.paramsId, canBeNull: true)))
            .Where(each => each.Inside is not null)
            .ToDictionarySafe(each => each.id, each => each.Inside!);
}
