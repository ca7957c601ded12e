using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels
{
    /// <summary>A pack for whoever has brought enough hooks home from his duels. There is one each day.</summary>
    public sealed class HookPack : PlayerPart
    {
        const string Pack = "duel.hooks";

        /// <summary>Since the last pack; what is too many counts for the next one.</summary>
        public int Hooks { get; set; }
        public int Lifetime { get; set; }

        /// <summary>The day whose pack was taken last.</summary>
        public int Taken { get; set; } = -1;

        int Today => World.Days.Day(World.Now);
        int Most => Math.Max(1, World.Content.Root.duelSettings?.numberOfWaitingBoosters ?? 0);

        /// <summary>One for each day since then; a clock that was ahead must not keep the next one back.</summary>
        int Waiting => Taken > Today ? Most : Math.Min(Most, Today - Taken);
        int Needed => World.Content.Settings.duelBoosterRequiredAnchors;

        /// <summary>Hooks were won before anybody could use them.</summary>
        public override void Mend()
        {
            int won = Player.Belongings.TakeAll(PackElementTypeEnumProto.DUEL_HOOK_PE).Values.Sum();
            (Hooks, Lifetime) = (Hooks + won, Lifetime + won);
        }

        [Developers.Command("Brings so many hooks from a duel")]
        public void Add(int hooks)
        {
            Hooks += hooks;
            Lifetime += hooks;
            if (hooks > 0)
                Player.Did(new(Deeds.DeedKind.ClanHooksGained, Amount: hooks));
        }

        public ClaimableReward Take()
        {
            RefusedException.Unless(Needed > 0 && Hooks >= Needed && Waiting > 0, "no pack for hooks now");
            Hooks -= Needed;
            Taken = Today - Waiting + 1;
            return Player.RewardBook.Make(Pack, "Duel") ?? throw new RefusedException($"no pack \"{Pack}\"");
        }

        public override void Tell(PlayerInfo info) =>
            info.duelBoosterInfo = new()
            {
                stacked = Waiting,
                timeToNextOne = Waiting == Most ? 0 : Rules.Time.Run.Seconds(World.Days.StartOf(Today + 1) - World.Now),
                earnedAnchors = Hooks,
                lifetimeEarnedAnchors = Lifetime,
            };
    }

    public sealed class HookPackHandler : Handler
    {
        public ClaimDuelBoosterReply Take(Player player, ClaimDuelBoosterRequest request) =>
            new() { result = true, reward = player.HookPack.Take() };
    }

    /// <summary>As good as those from a duel.</summary>
    sealed class HookReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.DUEL_HOOK_PE];

        public override void Give(Player player, Gift gift) => player.HookPack.Add(gift.Amount);

        public override void Describe(Gift gift, ClaimableRewardPart part) => part.duelHooks += gift.Amount;
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Duels.HookPack HookPack => Part<Duels.HookPack>();
    }
}
