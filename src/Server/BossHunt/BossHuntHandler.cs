using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.BossHunt;

/// <summary>Hunts: what they are about, how the player stands, fights, tickets and the pass.</summary>
public sealed class BossHuntHandler : Handler
{
    public BossHuntDynamicModelReply Designs(Player player, BossHuntDynamicModelRequest request)
    {
        var reply = new BossHuntDynamicModelReply();
        foreach (var id in request.bossHuntIds.Distinct())
            player.BossHunts.Design(id, reply);
        return reply;
    }

    public BossHuntInfoReply Tell(Player player, BossHuntInfoRequest request) =>
        new() { info = player.BossHunts.Describe(request.bossHuntId) };

    public BossHuntIntroductionSeenReply Introduce(Player player, BossHuntIntroductionSeenRequest request) =>
        new() { reward = player.BossHunts.Introduce(request.bossHuntId) };

    public BossHuntSeenReply See(Player player, BossHuntSeenRequest request)
    {
        player.BossHunts.See(request.bossHuntId);
        return new();
    }

    public BossHuntStartFightReply Start(Player player, BossHuntStartFightRequest request) =>
        player.BossFights.Start(request.bossHuntId, request.betId);

    public BossHuntStartFishingReply Cast(Player player, BossHuntStartFishingRequest request)
    {
        player.BossFights.Cast(request.bossHuntId, request.fightId);
        return new();
    }

    public BossHuntFinishFishingReply Finish(Player player, BossHuntFinishFishingRequest request) =>
        player.BossFights.Finish(request);

    public BossHuntClaimMilestoneRewardsReply Claim(Player player, BossHuntClaimMilestoneRewardsRequest request)
    {
        player.BossHunts.ClaimMilestones(request.bossHuntId);
        return new();
    }

    public BossHuntBuyBossPassReply Buy(Player player, BossHuntBuyBossPassRequest request)
    {
        player.BossHunts.BuyPass(request.bossPassId, request.priceId);
        return new();
    }

    public BossHuntTicketOfferBuyReply Buy(Player player, BossHuntTicketOfferBuyRequest request) =>
        new() { reward = player.BossHunts.BuyTickets(request.offerId, request.priceId) };

    /// <summary>Where the design has a price in the game for what a store sells.</summary>
    public BossHuntIapOfferBuyReply Buy(Player player, BossHuntIapOfferBuyRequest request) =>
        new() { reward = player.Buy(request.offerId, request.priceId, 1) };

    public BossHuntRankingReply Rank(Player player, BossHuntRankingRequest request) =>
        player.BossHunts.Ranking(request.bossHuntId, request.bossHuntRankingId);

    [ForDevelopers]
    public void AddTickets(Player player, DebugBossHuntAddTickets request) =>
        player.Wallet.Add(Wallet.Tickets, request.tickets);

    [ForDevelopers]
    public void GivePass(Player player, DebugBossHuntGrantBossPass request) => player.BossHunts.GivePass();

    [ForDevelopers]
    public void GivePoints(Player player, DebugBossHuntGivePoints request) =>
        player.BossHunts.Add(request.bossHuntId!, request.points);

    [ForDevelopers]
    public BossHuntFinishFishingReply Catch(Player player, DebugBossHuntCatchBoss request) =>
        player.BossFights.Imagine(request.bossHuntId, request.bossId, request.success);
}

/// <summary>The album of bosses.</summary>
public sealed class BossAlbumHandler : Handler
{
    public BossCollectionClaimThresholdRewardReply Claim(
        Player player,
        BossCollectionClaimThresholdRewardRequest request
    ) => new() { reward = player.BossAlbum.Claim(request.collectionId, request.thresholdId) };

    public void See(Player player, BossCollectionMarkSeenRequest request) => player.BossAlbum.See(request.collectionId);

    [ForDevelopers]
    public void Add(Player player, DebugBossCollectionAddEntry request) => Add(player, request.entryId!);

    [ForDevelopers]
    public void AddAll(Player player, DebugBossCollectionAddAllEntries request)
    {
        foreach (var entry in player.BossAlbum.Asked(request.collectionId).entries)
            Add(player, entry.id!);
    }

    static void Add(Player player, string id)
    {
        var boss = player.World.Content.Root.bossHuntBossTable.Find(boss => boss.id == id);
        RefusedException.Unless(boss != null, $"no boss \"{id}\"");
        player.BossAlbum.Add(id, boss!.maxWeight, boss.maxPoints);
    }
}

/// <summary>A pass that was won is that of the hunt which is on.</summary>
sealed class BossPassReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.BOSS_PASS_PE];

    public override void Give(Player player, Gift gift) => player.BossHunts.GivePass();

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        part.bossPasses.Add(new() { id = gift.Id, amount = gift.Amount });
}
