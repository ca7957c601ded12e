/*
 * Passes the monster messages of a client on to two parts of the player: MonsterHunts for stars,
 * rankings and what is told of waters and sets, MonsterBook for fights, searches, tickets and
 * cashback. It keeps no state of its own, and overloads of one name differ by the type of their
 * message. Rules are kept further down, where MonsterHunts answers a bad request with a
 * RefusedException.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Monsters;

/// <summary>Monsters: where they are hunted, the fights, sets, stars and places.</summary>
public sealed class MonsterHandler : Handler
{
    /// <summary>
    /// Refused unless the water is enabled and open to the player.
    /// </summary>
    public MonsterSpotStateReply Tell(Player player, MonsterSpotStateRequest request) =>
        player.MonsterHunts.Describe(request.id);

    /// <summary>
    /// Needs nothing from the request; with monsters switched off the reply is empty, not a
    /// refusal.
    /// </summary>
    public MonsterContractStatusReply TellSets(Player player, MonsterContractStatusRequest request) =>
        player.MonsterHunts.DescribeSets();

    public MonsterStartFishingReply Start(Player player, MonsterStartFishingRequest request) =>
        player.MonsterBook.Start(request.fisheryId, request.voucherId, request.voucherAmount);

    public MonsterStartFishingReply Retry(Player player, MonsterRetryFishingRequest request) =>
        player.MonsterBook.Retry(request.fisheryId);

    public MonsterFinishFishingReply Finish(Player player, MonsterFinishFishingRequest request) =>
        player.MonsterBook.Finish(request);

    public MonsterStandaloneMinigameStartReply Start(Player player, MonsterStandaloneMinigameStartRequest request) =>
        player.MonsterBook.StartSearch(request.minigameId, request.voucherAmount);

    public MonsterStandaloneMinigameFinishReply Finish(Player player, MonsterStandaloneMinigameFinishRequest request) =>
        player.MonsterBook.FinishSearch(request);

    /// <summary>
    /// Counts for the hunt that is on, or else the last one. Closing a hunt grants reached steps in
    /// waters with points and marks them as paid, so claiming those afterwards is refused.
    /// </summary>
    public MonsterStarMeterClaimThresholdRewardReply Claim(
        Player player,
        MonsterStarMeterClaimThresholdRewardRequest request
    ) => new() { reward = player.MonsterHunts.ClaimStars(request.fisheryId, request.thresholdId) };

    public MonsterContractClaimRewardReply Claim(Player player, MonsterContractClaimRewardRequest request) =>
        new() { reward = player.MonsterBook.ClaimSet(request.contractId) };

    public MonsterVoucherCashbackClaimThresholdRewardReply Claim(
        Player player,
        MonsterVoucherCashbackClaimThresholdRewardRequest request
    ) => new() { reward = player.MonsterBook.ClaimCashback(request.fisheryId, request.thresholdId) };

    /// <summary>
    /// Without a running or an ended hunt the reply is empty.
    /// </summary>
    public MonsterRankingReply Rank(Player player, MonsterRankingRequest request) =>
        player.MonsterHunts.Ranking(request.fisheryId);

    [ForDevelopers]
    public void Unlock(Player player, DebugClearMonsterLocksNotification message) =>
        player.MonsterBook.Unlock(message.monsterId ?? "", message.fisheryId ?? "");

    [ForDevelopers]
    public void Force(Player player, DebugForceMonsterNotification message) =>
        player.MonsterBook.Force(message.monsterId ?? "");

    [ForDevelopers]
    public void ToggleInstant(Player player, DebugInstantMonsterCatch message) => player.MonsterBook.ToggleInstant();

    /// <summary>
    /// Only place prizes come again: star steps stay marked as paid.
    /// </summary>
    [ForDevelopers]
    public void PayAgain(Player player, DebugResetMonsterRankingReward message) => player.MonsterHunts.PayAgain();

    /// <summary>
    /// Needs a running hunt. A negative number takes stars away, but not below zero: 3 and -5 give
    /// 0.
    /// </summary>
    [ForDevelopers]
    public void AddStars(Player player, DebugAddMonsterStarmeterProgress message) =>
        player.MonsterHunts.AddStars(message.fisheryId ?? "", message.starsToAdd);

    [ForDevelopers]
    public void Count(Player player, DebugAddVoucherCashbackProgress message) =>
        player.MonsterBook.CountTickets(message.fisheryId ?? "", message.progressToAdd);

    public void See(Player player, MonsterContractSeenRequest request) => player.MonsterBook.SeeSet(request.contractId);

    public MonsterSpotSeenReply See(Player player, MonsterSpotSeenRequest request) =>
        new() { reward = player.MonsterBook.See(request.monsterSpotId) };
}
