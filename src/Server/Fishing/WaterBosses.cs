using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing
{
    /// <summary>The great fish of a water. They take any lure, but seldom, and each catch of one has a reward of its own.</summary>
    public sealed class WaterBosses : PlayerPart
    {
        /// <summary>Casts in its water since each has been on the hook.</summary>
        public Dictionary<string, int> Waited { get; set; } = [];

        /// <summary>The one that takes this cast; mostly none.</summary>
        internal Bite? Rise(FisheryProto water)
        {
            Bite? risen = null;
            foreach (var boss in water.bossesData)
            {
                if (World.Content.Fish.Find(boss.bossId) is not { id: { } id } fish || !IsCalled(boss))
                    continue;
                int casts = Waited.GetValueOrDefault(id) + 1;
                bool isSure = !boss.chanceOnly && boss.guaranteedHook > 0 && casts >= boss.guaranteedHook;
                float chance = boss.hookProbabilitySpecified ? boss.hookProbability : water.bossFishingProbability;
                // Of two that would come the other one comes next.
                if (risen == null && (isSure || World.Dice.Chance(chance)))
                    (risen, casts) = (Balance.Bite.Of(Player, fish) with { MustBeFought = true }, 0);
                Waited[id] = casts;
            }
            return risen;
        }

        /// <summary>It may ask for a lure or a helper.</summary>
        bool IsCalled(FisheryBossDataProto boss)
        {
            var lure = Player.Travels.Lure;
            return boss.conditions.TrueForAll(each =>
                GoalCondition
                    .Read(each, World.Content)
                    ?.Invoke(
                        new(DeedKind.Cast, lure.id!)
                        {
                            Rarity = lure.rank,
                            Water = Player.Travels.Current,
                            With = [.. Player.Helpers.BuffsAlong],
                        }
                    ) == true
            );
        }

        /// <summary>What lies beside its price.</summary>
        internal ClaimableReward? RewardOf(FishProto fish) =>
            Player.RewardBook.Make(
                World.Content.FisheryOf(fish).bossesData.Find(boss => boss.bossId == fish.id)?.rewardId,
                "BossFish"
            );
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Fishing.WaterBosses WaterBosses => Part<Fishing.WaterBosses>();
    }
}
