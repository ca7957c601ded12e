/*
 * Passes client requests for skirmishes, survival runs and battle royales on to the books of the
 * player who asks. The handlers keep no state; rules and refusals lie almost wholly in the books.
 * What a method returns is the reply, while one without a return value only acts on the book,
 * which may send messages of its own.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>Skirmishes, as the client asks its way through them.</summary>
public sealed class SkirmishHandler : Handler
{
    /// <summary>
    /// An empty or missing encounter id becomes null, so the book has only one form of "none" to
    /// deal with.
    /// </summary>
    public SkirmishJoinMatchingReply Join(Player player, SkirmishJoinMatchingRequest request) =>
        player.SkirmishBook.Join(request.skirmishEncounterId is { Length: > 0 } id ? id : null);

    public SkirmishMatchingStatusReply AskForRival(Player player, SkirmishMatchingStatusRequest request) =>
        player.SkirmishBook.AskForRival();

    public SkirmishLeaveMatchingReply Leave(Player player, SkirmishLeaveMatchingRequest request) =>
        new() { result = player.SkirmishBook.Leave() };

    public SkirmishStatusReply Status(Player player, SkirmishStatusRequest request) =>
        player.SkirmishBook.DescribeStatus();

    public SkirmishFinishReply Finish(Player player, SkirmishFinishRequest request) =>
        player.SkirmishBook.AskForResult();

    public void GiveUp(Player player, SkirmishSurrenderRequest request) => player.SkirmishBook.Settle(givesUp: true);

    [ForDevelopers]
    public void End(Player player, SkirmishInstantFinishRequest request) => player.SkirmishBook.Settle(givesUp: false);
}

/// <summary>Survival runs.</summary>
public sealed class SurvivalHandler : Handler
{
    public CurrentSurvival Current(Player player, CurrentSurvivalRequest request) => player.SurvivalBook.DescribeRun();

    public SurvivalInfoReply Info(Player player, SurvivalInfoRequest request) =>
        new() { info = player.SurvivalBook.Describe() };

    public SurvivalBuyLifeReply BuyHearts(Player player, SurvivalBuyLifeRequest request)
    {
        // Must come before Describe, so that the reply shows the run as it is after the purchase.
        player.SurvivalBook.BuyHearts(request.lifePriceId, request.amount);
        return new() { info = player.SurvivalBook.Describe() };
    }

    public SurvivalResetProgressReply Reset(Player player, SurvivalResetProgressRequest request)
    {
        player.SurvivalBook.Reset();
        return new() { info = player.SurvivalBook.Describe() };
    }

    [ForDevelopers]
    public void Live(Player player, SurvivalSetLivesRequest request) => player.SurvivalBook.Live(request.lives);

    /// <summary>Wins so many matches, as far as there are any.</summary>
    [ForDevelopers]
    public void Win(Player player, DebugAddSkirmishProgressRequest request)
    {
        RefusedException.Unless(player.SurvivalBook.RunId != null, "no survival is on");
        // IsUnfinished is read again before each win: if 5 are asked for and the third ends the
        // run, the loop stops at 3.
        for (int i = 0; i < request.progress && player.SurvivalBook.IsUnfinished; i++)
            player.SurvivalBook.Win();
    }

    public SendSurvivalResultToClanWallReply Share(Player player, SendSurvivalResultToClanWallRequest request) =>
        new() { info = player.SurvivalBook.Share() };
}

/// <summary>Battle royales.</summary>
public sealed class RoyaleHandler : Handler
{
    public CurrentBattleRoyale Current(Player player, CurrentBattleRoyaleRequest request) =>
        player.RoyaleDays.Describe();

    public BattleRoyaleJoinRoomReply Join(Player player, BattleRoyaleJoinRoomRequest request) =>
        player.RoyaleBook.Join();

    /// <summary>
    /// More than a question: the first one at or after the match's Since begins round 1, whose
    /// clock starts 11 seconds later.
    /// </summary>
    public BattleRoyaleRoomStateReply State(Player player, BattleRoyaleRoomStateRequest request) =>
        player.RoyaleBook.AskForRoom();

    public BattleRoyaleLeaveRoomReply Leave(Player player, BattleRoyaleLeaveRoomRequest request)
    {
        // While the room still fills this only drops the match; once rounds run, it plays them on
        // until the player's place is settled, so a result and reward remain to be asked for.
        player.RoyaleBook.Leave();
        return new();
    }

    /// <summary>
    /// The answer goes out as a message from Tell, and only while a round is on and the player's
    /// profile is known.
    /// </summary>
    public void Info(Player player, BattleRoyaleGameInfoRequest request) => player.RoyaleBook.Tell();

    public SendBattleRoyaleResultToClanWallReply Share(Player player, SendBattleRoyaleResultToClanWallRequest request)
    {
        player.RoyaleBook.Share();
        return new();
    }

    /// <summary>
    /// Null until a royale has ended; then the same stored result on every ask, until the next
    /// successful Join clears it.
    /// </summary>
    public BattleRoyaleRewardReply? Reward(Player player, BattleRoyaleRewardRequest request) =>
        player.RoyaleBook.AskForResult();
}
