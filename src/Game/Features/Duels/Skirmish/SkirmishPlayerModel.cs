/*
 * Holds the score of a skirmish for each side and for each fish. SetupLures makes one result per
 * lure, Update(SkirmishGame) hands them the scores of the game in the order that fits the side,
 * and each result works out its own points and standing. The total is summed from these results on
 * each read, while the standing of the whole side is set from outside through Update(WinStatus).
 */
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

public enum WinStatus
{
    /// <summary>
    /// Being zero, this is also the standing of a side or fish before its first update.
    /// </summary>
    Draw = 0,
    Win = 1,
    Lose = 2,
}

public static class SkirmishHelper
{
    public static WinStatus GetWinStatus(int own, int others) =>
        own > others ? WinStatus.Win
        : own < others ? WinStatus.Lose
        : WinStatus.Draw;

    /// <summary>As the other one sees it.</summary>
    public static WinStatus Invert(WinStatus status) =>
        status switch
        {
            WinStatus.Win => WinStatus.Lose,
            WinStatus.Lose => WinStatus.Win,
            _ => WinStatus.Draw,
        };

    /// <summary>
    /// Unlike Invert, which turns an unknown value into a draw, this throws on one.
    /// </summary>
    public static WinStatus Convert(SkirmishResult.Result result) =>
        result switch
        {
            SkirmishResult.Result.WIN => WinStatus.Win,
            SkirmishResult.Result.DRAW => WinStatus.Draw,
            SkirmishResult.Result.LOSS => WinStatus.Lose,
            _ => throw new ArgumentOutOfRangeException(nameof(result)),
        };
}

/// <summary>What one side has for one fish.</summary>
public class SkirmishFishResultModel(LureModel lure) : UpdatableModel
{
    public LureModel Lure => lure;
    public int Points { get; private set; }
    public WinStatus WinStatus { get; private set; }

    public virtual void Update(IReadOnlyList<string> fishIds, IReadOnlyList<int> own, IReadOnlyList<int> others)
    {
        // The place of the fish in fishIds is also its place in both score lists. A fish that is
        // not listed gives -1; then, or when a list is too short, the old values stay and nobody
        // is notified.
        int index = fishIds.ToList().IndexOf(lure.Fish!.Id);
        if (index < 0 || index >= own.Count || index >= others.Count)
            return;
        (Points, WinStatus) = (own[index], SkirmishHelper.GetWinStatus(own[index], others[index]));
        NotifyChanged();
    }
}

/// <summary>One side of a skirmish.</summary>
public sealed class SkirmishPlayerModel(PlayerCardModel card, bool isPlayer) : UpdatableModel, IMatchSide
{
    public PlayerCardModel Card => card;
    public bool IsPlayer => isPlayer;
    public IReadOnlyList<SkirmishFishResultModel> FishResults { get; private set; } = [];
    public int Points => FishResults.Sum(result => result.Points);
    public WinStatus WinStatus { get; private set; }

    /// <summary>
    /// Has to come before Update(SkirmishGame), which only reaches results that exist. Calling it
    /// again starts with new results at 0 points.
    /// </summary>
    public void SetupLures(IEnumerable<LureModel> lures) =>
        FishResults = [.. lures.Select(lure => new SkirmishFishResultModel(lure))];

    public void Update(SkirmishGame game)
    {
        var (own, others) = isPlayer
            ? (game.playerFishScores, game.opponentFishScores)
            : (game.opponentFishScores, game.playerFishScores);
        foreach (var result in FishResults)
            result.Update(game.fishIds, own, others);
    }

    /// <summary>
    /// The standing is not taken from Points, so it changes only here.
    /// </summary>
    public void Update(WinStatus status)
    {
        WinStatus = status;
        NotifyChanged();
    }

    PlayerProfileModel IMatchSide.Profile => card.Profile!;
    int IMatchSide.Total => Points;
    DuelWinningStatus IMatchSide.Status =>
        WinStatus switch
        {
            WinStatus.Win => DuelWinningStatus.PLAYER_WINNING,
            WinStatus.Lose => DuelWinningStatus.OPPONENT_WINNING,
            _ => DuelWinningStatus.DRAW,
        };

    /// <summary>
    /// The index is the place of the lure in SetupLures, not in the fishIds of the game.
    /// </summary>
    int IMatchSide.PointsFor(int fish) => FishResults[fish].Points;
}
