using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>A fish has been landed: it is paid, and its size is written down.</summary>
static class Landing
{
    public static FinishFishingReply Take(Player player, Bite bite, LureProto lure, float combo)
    {
        var content = player.World.Content;
        var bait = player.Helpers.BaitFor(bite.Fish.rank);
        if (bait != null)
        {
            combo = MathF.Min(1, combo + bait.defaultComboBonusFraction);
            player.Helpers.UseBait(bait);
        }
        int bonus = CatchValue.ComboPoints(content, bite.Points, combo);
        int total = bite.Points + bonus;
        int coins = CatchValue.Coins(
            content,
            bite.Fish,
            total,
            player.Catches.CountToday(),
            RodLuck.Bonus(
                player.World,
                player.RodRack.RodFor(lure),
                RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT,
                lure
            )
        );
        player.Wallet[Account.Wallet.Coins] += coins;
        player.Profile.CaughtFish++;
        if (lure.isConsumable && player.LureBox.Find(lure.id) is { Uses: > 0 } owned)
            owned.Uses--;

        var fish = new SuccessFinishFishingFishInfo
        {
            fishId = bite.Fish.id,
            weight = bite.Weight,
            basePoints = bite.Points,
            bonusComboPoints = bonus,
            scReward = coins,
            dreamFishing = new(),
        };
        var reply = new FinishFishingReply();
        Record(player, bite, total, fish, reply);
        player.Travels.OpenWhatIsDue();
        reply.successInfo = new() { mainFish = fish, capInfo = player.Catches.DescribeCap() };
        return reply;
    }

    static void Record(
        Player player,
        Bite bite,
        int points,
        SuccessFinishFishingFishInfo fish,
        FinishFishingReply reply
    )
    {
        var content = player.World.Content;
        var id = bite.Fish.id!;
        int size = CatchValue.Size(content, bite.Fish, points);
        fish.fishSizeId = CatchValue.Sizes(content, bite.Fish)[size].id;
        var best = player.Catches.Best(id);
        int sizeBefore = best?.Size ?? -1;
        fish.starPoints = player.Stars.Between(bite.Fish, sizeBefore, size);
        if (best == null)
        {
            player.Catches.Fish[id] = best = new();
            player.Travels.Fisheries[content.FisheryOf(bite.Fish).id!].CaughtFish.Add(id);
            fish.badges.Add(SuccessFinishFishingFishInfo.Badge.NEW_FISH);
        }
        else if (points > best.Points)
            fish.badges.Add(SuccessFinishFishingFishInfo.Badge.NEW_RECORD);
        best.Weight = MathF.Max(best.Weight, bite.Weight);
        best.Points = Math.Max(best.Points, points);
        best.Size = Math.Max(best.Size, size);
        if (sizeBefore < 0)
            GiveFirstCards(player, bite.Fish, reply);
    }

    /// <summary>A new species brings the cards of its own lure at once: enough for the first upgrade.</summary>
    static void GiveFirstCards(Player player, FishProto fish, FinishFishingReply reply)
    {
        var cards = player.Stars.TakeSizeRewards(fish);
        if (cards.Count == 0)
            return;
        player.Send(
            new GivenFishRewardMessage { fishId = fish.id, rewards = player.RewardBook.Make(cards, "FishReward") }
        );
        var card = player.World.Content.Root.fishRewards.Find(each => each.packElement?.id == cards[0].id);
        if (card != null)
            reply.givenFishRewardIds.AddRange(Enumerable.Repeat(card.id!, cards.Sum(each => each.amount)));
    }
}
