using Tarnhook.Protocol;
using Tarnhook.Server.Gear;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>Things of one kind that lie in a pack, of which the player takes one.</summary>
public sealed class Choice
{
    public List<Gift> Gifts { get; set; } = [];
    public List<OwnedRod> Rods { get; set; } = [];

    internal int Count => Gifts.Count + Rods.Count;

    /// <param name="pick">The place of what he takes; chance chooses for who has not.</param>
    internal void Give(Player player, int? pick)
    {
        int taken = pick >= 0 && pick < Count ? pick.Value : player.World.Dice.Below(Count);
        if (Rods.Count > 0)
            player.RodRack.Add(Rods[taken]);
        else
            player.World.RewardKinds[Gifts[taken].Kind].Give(player, Gifts[taken]);
    }

    internal void Describe(Player player, int number, ClaimableRewardPart part)
    {
        if (Rods.Count > 0)
        {
            var rods = new ClaimableRewardSingleDraftRods { draftId = number };
            rods.rod.AddRange(Rods.Select(player.RodRack.Describe));
            part.rodDrafts.Add(rods);
        }
        else if (Gifts[0].Kind == PackElementTypeEnumProto.SKILL_TOKEN_PE)
        {
            var tokens = new ClaimableRewardSingleDraftSkillTokens { draftId = number, amount = Gifts[0].Amount };
            tokens.fisheries.AddRange(Gifts.Select(gift => gift.Id));
            part.skillTokenDrafts.Add(tokens);
        }
        else
        {
            var lures = new ClaimableRewardSingleDraftLures { draftId = number, amount = Gifts[0].Amount };
            lures.lures.AddRange(Gifts.Select(gift => Describe(player, gift.Id)));
            part.draftLures.Add(lures);
        }
    }

    static ClaimableRewardSingleDraftLureInfo Describe(Player player, string lure)
    {
        string fish = player.World.Content.Lures.Find(lure)?.fishId ?? "";
        return new()
        {
            lureId = lure,
            fishInChampionship = player.Part<Contests.Championship>().Counts(fish),
            fishInChallenge = player.Challenges.Any(each => each.Counts(fish)),
        };
    }
}
