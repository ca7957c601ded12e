using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>Somebody who hunts monsters.</summary>
/// <param name="Place">0 for none.</param>
/// <param name="Monster">The one that has brought most; none before the first.</param>
public sealed record MonsterRankingEntryModel(
    int Place,
    long Points,
    PlayerCardModel PlayerCardModel,
    MonsterContentModel? Monster
);

/// <summary>Who hunts best in one water. After the end it stays as it was.</summary>
public sealed class MonsterRankingModel : UpdatableModel
{
    public IReadOnlyList<MonsterRankingEntryModel> Entries { get; private set; } = [];
    public MonsterRankingEntryModel? PlayerEntry { get; private set; }
    public bool IsRankingActive { get; private set; }
    public TimeModel RankingTimer { get; } = new(0);
    public List<RankingRewardContentModel> RankingRewards { get; set; } = [];
    public bool IsModelLoaded { get; private set; }

    public void Update(MonsterRankingReply reply, PlayerCardModel player)
    {
        IsRankingActive = reply.timeToEnd > 0;
        RankingTimer.Update(reply.timeToEnd);
        Update(reply.ranking, player, reply.myPlace, reply.myScore, reply.myMonsterId);
    }

    public void Update(MonsterSpotEndNotification end, PlayerCardModel player)
    {
        IsRankingActive = false;
        Update(end.ranking, player, end.myPlace, end.myScore, end.myMonsterId);
    }

    void Update(List<MonsterRankingEntry> ranking, PlayerCardModel player, int place, long score, string? monsterId)
    {
        Entries =
        [
            .. ranking.Select(entry => new MonsterRankingEntryModel(
                entry.place,
                entry.points,
                new PlayerCardModel(entry.playerInfo!) is { Profile.IsCurrentPlayer: false } other ? other : player,
                MonsterOf(entry.monsterId)
            )),
        ];
        // An empty one keeps what was known of him.
        PlayerEntry = new(place, score, player, MonsterOf(monsterId) ?? PlayerEntry?.Monster);
        IsModelLoaded = true;
        NotifyChanged();
    }

    static MonsterContentModel? MonsterOf(string? id) => LiveContent.GetMonster(id, allowNoExisting: true);
}
