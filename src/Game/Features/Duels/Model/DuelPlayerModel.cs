using Tarnhook.Features.Vanity;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

public enum DuelState
{
    IN_PROGRESS = 0,
    FINISHED = 1,
}

public enum DuelWinningStatus
{
    PLAYER_WINNING = 0,
    OPPONENT_WINNING = 1,
    DRAW = 2,
}

/// <summary>One side of a duel: who it is, and his best catch of each fish.</summary>
public sealed class DuelPlayerModel : UpdatableModel, IMatchSide
{
    readonly List<string> fishIds;
    readonly int[] points;
    readonly Dictionary<string, int> fishIdToLevel = [];

    public DuelPlayerModel(
        bool isPlayer,
        PlayerCardModel? card,
        PlayerProfileModel profile,
        IEnumerable<string> fishIds,
        IEnumerable<DuelFishScore>? scores = null
    )
    {
        (IsPlayer, Card, Profile) = (isPlayer, card, profile);
        this.fishIds = [.. fishIds];
        points = new int[this.fishIds.Count];
        Apply(scores ?? []);
    }

    public bool IsPlayer { get; }

    /// <summary>None for a duel that is only told of.</summary>
    public PlayerCardModel? Card { get; }
    public PlayerProfileModel Profile { get; }
    public DuelPlayerModel Opponent { get; private set; } = null!;
    public int SumOfPoint => points.Sum();

    /// <summary>Known when the duel is over.</summary>
    public List<BasePerkModel> Perks { get; init; } = [];
    public RodModel? Rod { get; init; }

    /// <summary>From the view of this side.</summary>
    public DuelWinningStatus Status => GetStatus(SumOfPoint, Opponent.SumOfPoint);

    public static DuelWinningStatus GetStatus(int player, int opponent) =>
        opponent < player ? DuelWinningStatus.PLAYER_WINNING
        : player < opponent ? DuelWinningStatus.OPPONENT_WINNING
        : DuelWinningStatus.DRAW;

    public DuelWinningStatus GetFishStatus(string fishId) =>
        GetStatus(GetPointsForFish(fishId), Opponent.GetPointsForFish(fishId));

    int IMatchSide.Total => SumOfPoint;

    int IMatchSide.PointsFor(int fish) => points[fish];

    public int GetPointsForFish(string fishId) => points[fishIds.IndexOf(fishId)];

    /// <summary>0 for a lure that the player does not have, and when the duel is over.</summary>
    public int GetLureLevelForFish(string fishId) => fishIdToLevel.GetValueOrDefault(fishId);

    public void SetLureLevels(IEnumerable<string> fish, IEnumerable<int> levels)
    {
        fishIdToLevel.Clear();
        foreach (var (id, level) in fish.Zip(levels))
            fishIdToLevel[id] = level;
    }

    public void Update(IEnumerable<DuelFishScore> scores)
    {
        Apply(scores);
        NotifyChanged();
    }

    void Apply(IEnumerable<DuelFishScore> scores)
    {
        foreach (var score in scores)
            if (fishIds.IndexOf(score.fishId!) is >= 0 and var index)
                points[index] = score.score;
    }

    internal static void Link(DuelPlayerModel one, DuelPlayerModel other) =>
        (one.Opponent, other.Opponent) = (other, one);
}
