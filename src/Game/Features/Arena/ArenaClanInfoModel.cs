using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>One of the two clans in an arena: its points, and who has won most of them.</summary>
public sealed class ArenaClanInfoModel : UpdatableModel
{
    ArenaClanInfoModel(DynamicLeagueClanInfo clan, bool isPlayerClan) =>
        (ClanInfo, IsPlayerClan) = (clan, isPlayerClan);

    public bool IsPlayerClan { get; }
    public DynamicLeagueClanInfo ClanInfo { get; }
    public UpdatableModel<int> Points { get; } = new(0);
    public ArenaRankingPlayerEntryModel BestPlayer { get; } = new();

    /// <param name="results">In the order of the clans; one that is missing has no points yet.</param>
    public static List<ArenaClanInfoModel> Create(
        List<DynamicLeagueClanInfo> clans,
        List<ArenaClanResult> results,
        long playerClanId,
        ArenaRankingScoringType scoringType
    )
    {
        // Whoever has joined it a moment ago may not know it yet: it stands first.
        int own = Math.Max(0, clans.FindIndex(clan => clan.clanId == playerClanId));
        return
        [
            .. clans.Select(
                (clan, index) =>
                {
                    var model = new ArenaClanInfoModel(clan, index == own);
                    if (results.ElementAtOrDefault(index) is { } result)
                        model.Update(result, scoringType);
                    return model;
                }
            ),
        ];
    }

    public void Update(ArenaClanResult result, ArenaRankingScoringType scoringType)
    {
        BestPlayer.Update(result.topPlayer, scoringType);
        Points.Value = result.arenaPointsSum;
        NotifyChanged();
    }
}

/// <summary>Somebody's place among all who fish in an arena.</summary>
public sealed class ArenaRankingPlayerEntryModel : UpdatableModel
{
    /// <summary>Nothing is known of him, or he has no points yet.</summary>
    public bool IsEmpty { get; private set; } = true;
    public long PlayerId { get; private set; }
    public long Points { get; private set; }

    /// <summary>0 for who has none.</summary>
    public int Place { get; private set; }
    public ArenaRankingScoringType ScoringType { get; private set; }

    public void Update(ArenaRankingEntry? entry, ArenaRankingScoringType scoringType)
    {
        IsEmpty = entry is null;
        if (entry is not null)
            (PlayerId, Points, Place, ScoringType) = (entry.playerId, entry.points, entry.place, scoringType);
        NotifyChanged();
    }
}
