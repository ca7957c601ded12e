using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.TimedPacks
{
    /// <summary>A pack that was won, in its place.</summary>
    public sealed class WonPack
    {
        public string Id { get; set; } = "";
        public string League { get; set; } = "";

        /// <summary>None until the player has begun to open it.</summary>
        public DateTimeOffset? OpensAt { get; set; }

        /// <summary>Seconds that it takes in all, once it is being opened.</summary>
        public int Takes { get; set; }
    }

    /// <summary>The packs that take their time to open. One is opened after the other, or at once for pearls.</summary>
    public sealed class PackShelf : PlayerPart
    {
        /// <summary>None where there is room.</summary>
        public List<WonPack?> Places { get; set; } = [];

        /// <summary>The first one takes no time: so everybody sees what packs are before he learns to wait.</summary>
        public bool HasHadOne { get; set; }

        TimedBoosterSettingsProto Design => World.Content.Root.timedBoosterSettings ?? new();

        public bool HasRoom => Design.enabled && Places.Count(pack => pack != null) < Design.waitingBoostersLimit;

        TimedBoosterProto? Find(string id) => World.Content.Root.timedBoosterTable.Find(each => each.id == id);

        public override void Mend()
        {
            for (int i = 0; i < Places.Count; i++)
                if (Places[i] is { } pack && Find(pack.Id) == null)
                    Places[i] = null;
            // A clock that was set back makes nobody wait longer than the whole pack takes.
            foreach (var pack in Places.OfType<WonPack>())
                if (pack.OpensAt > World.Now.AddSeconds(TimeOf(pack)))
                    pack.OpensAt = World.Now.AddSeconds(TimeOf(pack));
        }

        /// <summary>Whatever has been won finds a place; what the design does not know could never be opened.</summary>
        public void Add(string id)
        {
            if (Find(id) == null)
                return;
            var pack = new WonPack { Id = id, League = Player.Profile.Describe().leagueId ?? "" };
            if (!HasHadOne)
                (HasHadOne, pack.OpensAt) = (true, World.Now);
            if (Places.IndexOf(null) is >= 0 and var free)
                Places[free] = pack;
            else
                Places.Add(pack);
            Greet();
        }

        int AtATime =>
            Design.queuedBoostersLimit
            + (Player.Part<Subscriptions>().Benefits?.timedBoostersQueueLimit?.increase ?? 0);

        /// <summary>Seconds from the first to the last.</summary>
        int TimeOf(WonPack pack) => pack.Takes > 0 ? pack.Takes : Find(pack.Id)!.unlockTime;

        WonPack At(int index) =>
            Places.ElementAtOrDefault(index) ?? throw new RefusedException($"nothing lies at {index}");

        public void Open(int index)
        {
            var pack = At(index);
            RefusedException.Unless(pack.OpensAt == null, "it is being opened");
            RefusedException.Unless(
                Places.Count(each => each?.OpensAt > World.Now) < AtATime,
                "another one is being opened"
            );
            float sooner = Player.Part<Subscriptions>().Benefits?.timedBoostersOpeningSpeedUp?.percentage ?? 0;
            pack.Takes = (int)Math.Ceiling(Find(pack.Id)!.unlockTime * (1 - Math.Clamp(sooner, 0, 1)));
            pack.OpensAt = World.Now.AddSeconds(pack.Takes);
            Greet();
        }

        /// <summary>What is in it; pearls take the place of the time that is left.</summary>
        public ClaimableReward Take(int index)
        {
            var pack = At(index);
            var kind = Find(pack.Id)!;
            int left = SecondsLeft(pack) ?? TimeOf(pack);
            if (left > 0)
                Player.Wallet.Take(
                    kind.unlockInstantCost!.resource!,
                    Rules.Progress.EarlyOpening.Price(
                        kind.unlockInstantCost.price,
                        TimeOf(pack),
                        pack.OpensAt == null ? 0 : Design.priceDropTime,
                        left
                    )
                );
            Places[index] = null;
            // One that found no room in sight moves up.
            if (
                Places.FindIndex(Math.Min(Design.waitingBoostersLimit, Places.Count), each => each != null)
                is >= 0
                    and var last
            )
                (Places[index], Places[last]) = (Places[last], null);
            Greet();
            return Player.RewardBook.Make(
                [
                    new()
                    {
                        packElementType = PackElementTypeEnumProto.BOOSTER_PE,
                        // As its window says: for the league in which it was won.
                        id =
                            kind.paramsPack!.paramsForLeague.Find(each => each.id == pack.League)?.paramsId
                            ?? kind.paramsPack.defaultParamsId,
                        amount = 1,
                    },
                ],
                "TimedPack"
            );
        }

        int? SecondsLeft(WonPack pack) =>
            pack.OpensAt is { } opens ? (int)Math.Ceiling(Math.Max(0, (opens - World.Now).TotalSeconds)) : null;

        public override void Greet()
        {
            var message = new TimedBoosterInfoNotification
            {
                slotsNo = Math.Max(Design.waitingBoostersLimit, Places.Count),
                queueLength = AtATime,
            };
            for (int i = 0; i < message.slotsNo; i++)
                message.boosters.Add(Places.ElementAtOrDefault(i) is { } pack ? Describe(pack) : new());
            Player.Send(message);
        }

        TimedBooster Describe(WonPack pack)
        {
            var described = new TimedBooster
            {
                boosterId = pack.Id,
                boosterOpeningTime = TimeOf(pack),
                leagueId = pack.League,
            };
            if (SecondsLeft(pack) is { } left)
                described.timeToOpen = left;
            return described;
        }
    }

    /// <summary>Won packs go to their places.</summary>
    sealed class TimedPackReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.TIMED_BOOSTER_PE];

        public override void Give(Player player, Gift gift)
        {
            for (int i = 0; i < gift.Amount; i++)
                player.PackShelf.Add(gift.Id);
        }

        public override void Describe(Gift gift, ClaimableRewardPart part) =>
            part.timedBoosters.Add(new() { id = gift.Id, amount = gift.Amount });
    }

    public sealed class TimedPackHandler : Handler
    {
        public StartOpenTimedBoosterReply Open(Player player, StartOpenTimedBoosterRequest request)
        {
            player.PackShelf.Open(request.index);
            return new() { result = true };
        }

        public ClaimOpenedTimedBoosterReply Take(Player player, ClaimOpenedTimedBoosterRequest request) =>
            new() { result = true, reward = player.PackShelf.Take(request.index) };
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public TimedPacks.PackShelf PackShelf => Part<TimedPacks.PackShelf>();
    }
}
