using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing
{
    /// <summary>What some species bring besides their price: now and then, and some things only so many times.</summary>
    public sealed class FishGifts : PlayerPart
    {
        /// <summary>How often he has had each that is limited.</summary>
        public Dictionary<string, int> Given { get; set; } = [];

        /// <summary>
        /// What such a fish brings is the player's at once, as its coins are. Only what has to be opened waits for the main
        /// screen.
        /// </summary>
        internal void Take(FishProto fish, FinishFishingReply reply)
        {
            foreach (var gift in World.Content.Root.fishRewards)
            {
                if (gift is not { id: { } id, packElement: { } thing } || !IsFor(gift, fish) || !IsOpen(thing))
                    continue;
                bool isLimited = gift.limit > 0;
                int left = isLimited ? gift.limit - Given.GetValueOrDefault(id) : 1;
                bool isGiven = left > 0 && (!gift.chanceSpecified || World.Dice.Chance(gift.chance));
                if (isGiven)
                {
                    Give(fish, thing);
                    reply.givenFishRewardIds.Add(id);
                    if (isLimited)
                        (Given[id], left) = (Given.GetValueOrDefault(id) + 1, left - 1);
                }
                // With the last one, too: another fish on the same hooks may have said that it can still come.
                if (isLimited && (left > 0 || isGiven))
                    reply.availableFishRewards.Add(new() { fishRewardId = id, amountAvailable = left });
            }
        }

        /// <summary>One without any condition belongs to no fish: the cards of a new species are told so.</summary>
        static bool IsFor(FishRewardProto gift, FishProto fish) =>
            gift.conditions.Count > 0
            && gift.conditions.TrueForAll(each =>
                each.condition == "FISH" && each.parameters.Exists(one => one.value == fish.id)
            );

        /// <summary>Nobody is given a helper that he can't take along yet.</summary>
        bool IsOpen(PackElementProto thing) =>
            !Enum.TryParse<LockedFeatureType>(
                World.Content.Root.buffTable.Find(each => each.id == thing.id)?.lockId,
                out var feature
            ) || Player.Has(feature);

        void Give(FishProto fish, PackElementProto thing)
        {
            var book = Player.RewardBook;
            if (
                thing.packElementType
                is PackElementTypeEnumProto.BOOSTER_PE
                    or PackElementTypeEnumProto.ROD_PE
                    or PackElementTypeEnumProto.MAGIC_ITEM_PE
            )
                Player.Send(new GivenFishRewardMessage { fishId = fish.id, rewards = book.Make([thing], "FishGift") });
            else
                World.RewardKinds[thing.packElementType].Give(Player, book.Loose(thing, book.Amount(thing)));
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Fishing.FishGifts FishGifts => Part<Fishing.FishGifts>();
    }
}
