using Tarnhook.Protocol;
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

        /// <summary>The day on which the last one was taken.</summary>
        public int Taken { get; set; } = -1;

        int Today => World.Days.Day(World.Now);

        /// <summary>Any other day will do: a clock that was ahead must not keep the next one back.</summary>
        bool IsThere => Taken != Today;
        int Needed => World.Content.Settings.duelBoosterRequiredAnchors;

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
            RefusedException.Unless(Needed > 0 && Hooks >= Needed && IsThere, "no pack for hooks now");
            Hooks -= Needed;
            Taken = Today;
            return Player.RewardBook.Make(Pack, "Duel") ?? throw new RefusedException($"no pack \"{Pack}\"");
        }

        public override void Tell(PlayerInfo info) =>
            info.duelBoosterInfo = new()
            {
                stacked = IsThere ? 1 : 0,
                timeToNextOne = IsThere ? 0 : Rules.Time.Run.Seconds(World.Days.StartOf(Today + 1) - World.Now),
                earnedAnchors = Hooks,
                lifetimeEarnedAnchors = Lifetime,
            };
    }

    public sealed class HookPackHandler : Handler
    {
        public ClaimDuelBoosterReply Take(Player player, ClaimDuelBoosterRequest request) =>
            new() { result = true, reward = player.HookPack.Take() };
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Duels.HookPack HookPack => Part<Duels.HookPack>();
    }
}
