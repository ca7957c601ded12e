using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account
{
    /// <summary>
    /// Tickets for hunts, monsters and trips: the first fish of each day fills them up, whatever is on, so that nobody who
    /// comes for one of them has none.
    /// </summary>
    public sealed class DailyTickets : PlayerPart
    {
        /// <summary>So many it leaves in the player's pocket, if he has fewer.</summary>
        const int OfADay = 5;

        static readonly string[] takers = ["hunt", "monsters", "trip"];

        /// <summary>The day on which they were filled up last.</summary>
        public int Filled { get; set; } = -1;

        int Today => World.Days.Day(World.Now);

        /// <summary>The player has had those of today in another way.</summary>
        public void Skip() => Filled = Today;

        public override void Hear(Deed deed)
        {
            // Hunts bring those of their first day themselves.
            if (
                deed.Kind != DeedKind.FishCaught
                || Filled == Today
                || !Array.Exists(takers, each => Calendar.IsOpen(Player, each))
                || Player.BossHunts.Now is { IsIntroduced: false } hunt && hunt.Run.Day == Today
            )
                return;
            Filled = Today;
            int lacking = OfADay - (int)Player.Wallet[Wallet.Tickets];
            if (lacking > 0)
                Player.RewardBook.Grant(
                    [
                        new()
                        {
                            packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                            id = Wallet.Tickets,
                            amount = lacking,
                        },
                    ],
                    "Tickets"
                );
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Account.DailyTickets DailyTickets => Part<Account.DailyTickets>();
    }
}
