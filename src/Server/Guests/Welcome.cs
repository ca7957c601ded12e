using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests
{
    /// <summary>Who comes to the shore. Tokens stand beside coins and pearls from the first guest on, who takes them.</summary>
    public sealed class Welcome : PlayerPart
    {
        /// <summary>Called by a maker, and until the end of which day.</summary>
        public Dictionary<string, int> Invited { get; set; } = [];

        /// <summary>Those who take tokens.</summary>
        static readonly string[] takers = [Wheels.Name, Bonanza.Name, Slots.Name, Bingos.Name, "little-shop"];

        /// <summary>The client takes a missing list for an empty one.</summary>
        public override bool IsAlwaysTold => true;

        public override void Tell(PlayerInfo info)
        {
            if (Array.Exists(takers, each => Calendar.IsOpen(Player, each)))
                info.activeEventCurrencies.Add(Wallet.Tokens);
        }

        /// <summary>On his days, or when he has been called.</summary>
        public IEnumerable<Schedule> VisitsOf(string guest) =>
            Invited.TryGetValue(guest, out int day) && day >= World.Days.Day(World.Now)
                ? [World.Days.Once(guest + "-called", day, 1)]
                : Calendar.For(Player, guest);

        static readonly TimeSpan ahead = TimeSpan.FromDays(1);

        /// <summary>His next visit, as he announces it; none when he doesn't come within a day.</summary>
        public Run? Announced(string guest) =>
            VisitsOf(guest)
                .Select(each => World.Days.Next(each, World.Now))
                .Where(run => run.Start - World.Now < ahead)
                .OrderBy(run => run.Start)
                .Cast<Run?>()
                .FirstOrDefault();

        [Command("Calls a guest for the rest of the day: wheel, slots, bonanza, bingo")]
        public void Call(string guest) => Invited[guest] = World.Days.Day(World.Now);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Guests.Welcome Welcome => Part<Guests.Welcome>();
    }
}
