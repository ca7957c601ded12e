/*
 * Passes the client's skill requests on to the player's SkillBook, which does all checking and
 * refuses by exception, so an empty reply means success. The reward kind below is the other way
 * in: it turns a token gift into SkillBook.Add, also for the tokens that SkillBook itself grants
 * after a catch.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.Skills;

/// <summary>Skills are learnt, and their tokens bought and sold.</summary>
public sealed class SkillHandler : Handler
{
    public SkillUpgradeReply Learn(Player player, SkillUpgradeRequest request)
    {
        player.SkillBook.Learn(request.fisheryId, request.skillId);
        return new();
    }

    /// <summary>
    /// Differs from the plain upgrade only in that missing tokens are paid with pearls, where the
    /// tree names a price.
    /// </summary>
    public SkillUpgradeReply Learn(Player player, SkillUpgradeSupplyOfferRequest request)
    {
        player.SkillBook.Learn(request.fisheryId, request.skillId, buysMissing: true);
        return new();
    }

    public SkillTreeSkillOffersReply Offers(Player player, SkillTreeSkillOffersRequest request)
    {
        var reply = new SkillTreeSkillOffersReply();
        reply.items.AddRange(player.SkillBook.OffersFor(request.fisheryId));
        return reply;
    }

    public SellSkillTokensReply Sell(Player player, SellSkillTokensRequest request)
    {
        // Each water is checked and paid on its own, in the order of the request.
        foreach (var each in request.skillTokensToSell)
            player.SkillBook.Sell(each.fisheryId!, each.amount);
        return new();
    }

    /// <summary>Nothing waits for who looks at his skills.</summary>
    public void Look(Player player, NotifySkillTreeWindowShown message) { }

    /// <inheritdoc cref="Look(Player, NotifySkillTreeWindowShown)"/>
    public void Look(Player player, NotifySkillTreeWindowHidden message) { }

    [ForDevelopers]
    public void Add(Player player, SkillTreeAddTokens request) =>
        player.SkillBook.Add(request.fisheryId!, request.tokens);

    [ForDevelopers]
    public DebugSkillTreeFillAllSkillsReply Complete(Player player, DebugSkillTreeFillAllSkillsRequest request)
    {
        player.SkillBook.Complete(request.fisheryId);
        return new();
    }
}

sealed class SkillTokenReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.SKILL_TOKEN_PE];

    /// <summary>
    /// The id of a token gift is the water it belongs to, as SkillBook.Token sets it.
    /// </summary>
    public override void Give(Player player, Gift gift) => player.SkillBook.Add(gift.Id, gift.Amount);

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        part.skillTokens.Add(new() { id = gift.Id, amount = gift.Amount });
}
