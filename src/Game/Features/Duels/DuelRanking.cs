using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

public enum DuelRankDownloadModel
{
    GLOBAL = 0,
    COUNTRY = 1,
}

public sealed record DuelRankingEntryModel(PlayerProfileModel Player, int Place, int Points)
{
    public DuelRankingEntryModel(DuelRankingEntry entry)
        : this(new(entry.playerInfo), entry.place, entry.points) { }
}

/// <summary>Who has how many trophies. It gathers its lists over several requests.</summary>
public sealed class DuelRankingModel
{
    readonly List<DuelRankDownloadModel> availableData = [];

    public IReadOnlyList<DuelRankingEntryModel> GlobalRanking { get; private set; } = [];
    public IReadOnlyList<DuelRankingEntryModel> CountryRanking { get; private set; } = [];
    public IReadOnlyList<DuelRankingEntryModel> PreviousLeague { get; private set; } = [];
    public DuelRankingEntryModel? PlayerRankingEntry { get; private set; }
    public DuelRankingEntryModel? PlayerLocalRankingEntry { get; private set; }

    /// <summary>On the game clock.</summary>
    public float TimeToEnd { get; private set; }

    public bool HasData(DuelRankDownloadModel mode) => availableData.Contains(mode);

    public void Update(GetDuelRankingReply reply, PlayerProfileModel player)
    {
        if (reply.hasGlobalRanking)
        {
            GlobalRanking = Read(reply.global);
            availableData.Add(DuelRankDownloadModel.GLOBAL);
        }
        if (reply.hasCountryRanking)
        {
            CountryRanking = Read(reply.country);
            availableData.Add(DuelRankDownloadModel.COUNTRY);
        }
        if (reply.hasPreviousLeague)
            PreviousLeague = Read(reply.previousLeague);
        if (!reply.hasPlayerData)
            return;
        PlayerRankingEntry = new(player, reply.myPlace, reply.points);
        PlayerLocalRankingEntry = new(player, reply.myLocalPlace, reply.points);
        TimeToEnd = Timer.TimeFromStart + reply.timeToEnd;
    }

    static List<DuelRankingEntryModel> Read(List<DuelRankingEntry> entries) =>
        entries.ConvertAll(entry => new DuelRankingEntryModel(entry));
}

/// <summary>The same among friends.</summary>
public sealed class FriendsRankingModel : UpdatableModel
{
    public IReadOnlyList<DuelRankingEntryModel>? FriendsRanking { get; private set; }
    public DuelRankingEntryModel? PlayerRankingPlace { get; private set; }

    public void Update(GetDuelFriendsRankingReply reply, PlayerProfileModel player)
    {
        FriendsRanking = reply.friends.ConvertAll(entry => new DuelRankingEntryModel(entry));
        PlayerRankingPlace = new(player, reply.myPlace, reply.points);
        NotifyChanged();
    }
}

public sealed partial class DuelsManager
{
    [OfPlayer]
    const string RANKING_NOTIFICATION_KEY = "RankingNotificationVisible";

    /// <summary>1 until the player has seen the ranking on this device.</summary>
    public SimpleAmountNotification RankingCounter => field ??= new(Prefs.Has(RANKING_NOTIFICATION_KEY) ? 0 : 1);

    public void NotifyRankingVisited()
    {
        Prefs.Set(RANKING_NOTIFICATION_KEY, 1);
        Prefs.Flush();
        RankingCounter.Value = 0;
    }

    /// <summary>Asks only for what the model does not hold yet.</summary>
    public async Task<DuelRankingModel> GetRanking(
        DuelRankingModel? ranking,
        DuelRankDownloadModel mode,
        bool playerData
    )
    {
        ranking ??= new();
        if (ranking.HasData(mode))
            return ranking;
        var request = new GetDuelRankingRequest
        {
            mode = mode.Named<GetDuelRankingRequest.Mode>(),
            playerData = playerData,
        };
        ranking.Update(await AskUntilAnswered<GetDuelRankingReply>(request), Game.PlayerManager.Player.Profile);
        return ranking;
    }
}
