using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Guests;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Guests
{
    /// <summary>A card of a round: what was behind it, and what that became.</summary>
    public sealed class BonanzaCard
    {
        /// <summary>Behind it at first, and after the last exchange; none while it lies face down.</summary>
        public string Fish { get; set; } = "";

        /// <inheritdoc cref="Fish"/>
        public string Other { get; set; } = "";
        public int Exchanges { get; set; }

        /// <summary>The one that is fished for.</summary>
        public string Chosen { get; set; } = "";
        public int Tries { get; set; }
        public int Points { get; set; }
        public bool IsUsed { get; set; }

        internal bool IsUntried => !IsUsed && Tries == 0;
    }

    /// <summary>Five cards and a ladder.</summary>
    public sealed class BonanzaRoundKept
    {
        public int Id { get; set; }
        public string Difficulty { get; set; } = "";

        /// <summary>What the design calls the visit that it belongs to.</summary>
        public string Event { get; set; } = "";

        /// <summary>The points of each step.</summary>
        public List<int> Steps { get; set; } = [];
        public List<BonanzaCard> Cards { get; set; } = [];

        /// <summary>The next cast brings the chosen fish.</summary>
        public bool IsFishing { get; set; }

        /// <summary>On the line for it. Who takes another one has left the round and fishes for himself.</summary>
        public string Lure { get; set; } = "";

        internal int Points => Cards.Sum(card => card.Points);
        internal bool IsEnded => Cards.TrueForAll(card => card.IsUsed);

        /// <summary>No card was turned.</summary>
        internal bool IsUntouched => Cards.TrueForAll(card => card.Fish == "");
        internal BonanzaCard? Next => Cards.Find(card => !card.IsUsed);
    }

    /// <summary>
    /// Bonanza: chance deals five fish, and how they are fought decides. The ladder is made of what this player usually
    /// catches, so that it is as high for everybody. A round waits for its player; only his visit ends.
    /// </summary>
    public sealed class Bonanza : RunPart<Bonanza.Visit>
    {
        public sealed class Visit : RunState
        {
            /// <summary>Rounds of which a card was turned.</summary>
            public int Rounds { get; set; }
        }

        public const string Name = "bonanza";

        /// <summary>A fish that got away is still there once.</summary>
        const int Tries = 2;

        /// <summary>How much of the combo a usual fight earns.</summary>
        const float UsualCombo = .5f;

        public int LastRound { get; set; }
        public BonanzaRoundKept? Round { get; set; }

        protected override bool CanWait => false;

        protected override IEnumerable<Schedule> Schedules => Player.Welcome.VisitsOf(Name);

        Visit? Now => Runs.Keys.Select(Current).FirstOrDefault(visit => visit != null);

        List<BonanzaEventProto> Designs => World.Content.Root.bonanzaEventTable;

        /// <summary>Of the round that is open.</summary>
        BonanzaEventProto Design => Designs.Find(each => each.id == Round!.Event) ?? Designs[0];

        /// <summary>They take turns; none when the design has all of them off.</summary>
        BonanzaEventProto? DesignOf(Run visit) =>
            Round is null ? visit.Turn(Designs.FindAll(each => each.enabled)) : Design;

        BonanzaRoundDifficultyEntryProto DifficultyOf(BonanzaRoundKept round) =>
            Difficulties(Design).Find(each => each.id == round.Difficulty) ?? Difficulties(Design)[0];

        List<BonanzaRoundDifficultyEntryProto> Difficulties(BonanzaEventProto design) =>
            World
                .Content.Root.bonanzaRoundDifficultyListTable.Find(each => each.id == design.roundDifficultyListId)!
                .entries;

        protected override bool IsKnown(Visit visit) => Designs.Count > 0;

        public override void Mend()
        {
            base.Mend();
            if (Designs.Count == 0)
                Round = null;
        }

        /// <summary>
        /// What was reached comes by itself; a round in which no fish was landed or lost costs nothing, nor do exchanges
        /// for a fish that nobody could fight any more.
        /// </summary>
        protected override void Close(Visit visit)
        {
            if (Round is not { } round)
                return;
            if (!round.IsUntouched && round.Cards.TrueForAll(card => card.IsUntried))
                Player.Wallet[Wallet.Tokens] += BonanzaRules.Price;
            if (round.Next is { IsUntried: true } open)
                for (; open.Exchanges > 0; open.Exchanges--)
                {
                    var price = PriceOf(open, open.Exchanges - 1);
                    Player.Wallet[price.resource!] += price.price;
                }
            GiveUp(round.Id);
            // Also when he comes again at once: that he was gone has ended the round for the client.
            Greet();
        }

        /// <summary>Without cards there is no round any more. Clients go on with the one that they know until they hear so.</summary>
        public override void Greet()
        {
            if (Round is null)
                Player.Send(new BonanzaRoundNotification { round = new() { difficultyId = "" } });
            Player.Send(new BonanzaEventAvailabilityNotification { availability = Availability() });
            if (Round is { } round)
                Player.Send(new BonanzaRoundNotification { round = Describe(round) });
        }

        public BonanzaEventAvailability Availability() =>
            Now is { } visit
                ? new()
                {
                    eventId = DesignOf(visit.Run)?.id,
                    timeToEnd = Run.Seconds(visit.Run.End - World.Now),
                    status = BonanzaEventAvailability.Status.AVAILABLE,
                }
            : Player.Welcome.Announced(Name) is { } next
                ? new()
                {
                    eventId = DesignOf(next)?.id,
                    timeToEnd = Run.Seconds(next.Start - World.Now),
                    status = BonanzaEventAvailability.Status.APPROACHING,
                }
            : new() { status = BonanzaEventAvailability.Status.UNAVAILABLE };

        static BonanzaRound Describe(BonanzaRoundKept round)
        {
            var told = new BonanzaRound
            {
                roundId = round.Id,
                difficultyId = round.Difficulty,
                fishingScoreSum = round.Points,
                isEnded = round.IsEnded,
            };
            told.fishes.AddRange(
                round.Cards.Select(card => new BonanzaRoundFish
                {
                    fishId = card.Chosen != "" ? card.Chosen : card.Fish,
                    fishingScore = card.Points,
                    status = card.IsUsed ? BonanzaRoundFishStatus.USED : BonanzaRoundFishStatus.HIDDEN,
                })
            );
            told.thresholds.AddRange(
                round.Steps.Select(points => new BonanzaRoundThreshold { minFishingScore = points })
            );
            return told;
        }

        /// <summary>The round that is open, or a new one for its price.</summary>
        public BonanzaRound Start(string? eventId)
        {
            if (Round is { } open)
                return Describe(open);
            var visit = Now;
            var design = visit is null ? null : DesignOf(visit.Run);
            RefusedException.Unless(design != null && eventId == design.id, $"no \"{eventId}\" is on");
            var fish = Known();
            RefusedException.Unless(fish.Count > 0, "the player has no lure for any fish");
            Player.Wallet.Take(Wallet.Tokens, BonanzaRules.Price);
            // Whoever ends a round before its first card finds the same ladder again: nobody draws anew for nothing.
            var dice = new SeededDice(Seeds.Of($"{visit!.Run.Id} {visit.Rounds} {Player.Profile.Number}"));
            // One whose look the player has already is not drawn again.
            var difficulty = dice.Pick(
                Difficulties(design!),
                each =>
                    each.thresholds.Exists(step => step.rewards.Exists(reward => LookReward.IsOwned(Player, reward)))
                        ? 0
                        : each.drawWeight
            )!;
            double usual = design!.roundFishDraws.Sum(draw => Expected(draw, fish));
            Round = new()
            {
                Id = ++LastRound,
                Difficulty = difficulty.id,
                Event = design.id!,
                Steps = [.. difficulty.thresholds.Select(step => Math.Max(1, Rounded(usual * step.difficulty)))],
                Cards = [.. design.roundFishDraws.Select(_ => new BonanzaCard())],
            };
            return Describe(Round);
        }

        /// <summary>Two digits that one can keep in mind.</summary>
        static int Rounded(double points)
        {
            double unit = Math.Pow(10, Math.Max(0, Math.Floor(Math.Log10(Math.Max(1, points))) - 1));
            return (int)(Math.Round(points / unit) * unit);
        }

        /// <summary>Whatever the player has a lure for.</summary>
        List<FishProto> Known() =>
            [
                .. Player
                    .LureBox.Lures.Where(owned => owned.Value.Amount > 0)
                    .Select(owned => World.Content.Lures.Find(owned.Key))
                    .Where(lure =>
                        lure != null && !GameContent.IsMystery(lure.rank) && Player.Travels.IsOpen(lure.fisheryId)
                    )
                    .Select(lure => World.Content.FishOf(lure!))
                    .OfType<FishProto>()
                    .OrderBy(fish => fish.id, StringComparer.Ordinal),
            ];

        /// <summary>With the player's own lure for it, in a usual fight.</summary>
        internal int UsualPoints(string fish) => UsualPoints(World.Content.Fish[fish]);

        int UsualPoints(FishProto fish)
        {
            var lure = World.Content.LureOf(fish);
            int level = Math.Min(Player.LureBox.Find(lure.id)?.Level ?? 0, lure.listOfUpgrades.Count - 1);
            var step = World.Content.StepOf(lure, level)!;
            var settings = World.Content.Settings;
            float share = FishWeight.Mean(
                step.meanWeight,
                step.weightStandardDeviation,
                settings.minFishWeight,
                settings.fishWeightAdded
            );
            return Counted(fish, CatchScore.Of(World.Content, fish, Math.Min(1, share), UsualCombo).Total);
        }

        int Counted(FishProto fish, int points) =>
            BonanzaRules.Counted(
                points,
                CatchPay.WealthOf(World.Content, World.Content.FisheryOf(fish)),
                Player.Travels.Fisheries.Keys.Max(open =>
                    CatchPay.WealthOf(World.Content, World.Content.Fisheries[open])
                )
            );

        double Expected(BonanzaRoundFishDrawProto draw, List<FishProto> fish)
        {
            var groups = Groups(draw, fish);
            return groups.Sum(group => group.Weight * group.Fish.Average(fish => UsualPoints(fish)))
                / groups.Sum(group => group.Weight);
        }

        /// <summary>The fish of each rarity that the draw can bring; rarities that the player has no lure for are left out.</summary>
        static List<(float Weight, List<FishProto> Fish)> Groups(BonanzaRoundFishDrawProto draw, List<FishProto> fish)
        {
            var found = draw
                .elements.Select(each => (each.drawWeight, fish.FindAll(one => one.rank == each.id)))
                .Where(each => each.Item2.Count > 0)
                .ToList();
            return found.Count > 0 ? found : [(1, fish)];
        }

        FishProto Draw(BonanzaRoundKept round, BonanzaCard card)
        {
            var seen = round.Cards.SelectMany(each => (string[])[each.Fish, each.Other]).ToHashSet();
            var known = Known();
            // Something else each time, as long as there is.
            var fresh = known.FindAll(fish => !seen.Contains(fish.id));
            var from = fresh.Count > 0 ? fresh : known;
            var groups = Groups(Design.roundFishDraws[round.Cards.IndexOf(card)], from);
            var drawn = World.Dice.Pick(groups, group => group.Weight).Fish;
            return drawn[World.Dice.Below(drawn.Count)];
        }

        BonanzaRoundKept Asked(int id) =>
            Round is { } round && round.Id == id ? round : throw new RefusedException($"no round {id}");

        BonanzaCard Open(int id) => Asked(id).Next ?? throw new RefusedException("all cards are used");

        /// <summary>Turns the next card; one that is open already stays as it is.</summary>
        public BonanzaRoundFishRedrawState Turn(int id)
        {
            var card = Open(id);
            if (Round!.IsUntouched)
                Now?.Rounds += 1;
            if (card.Fish == "")
                card.Fish = Draw(Round, card).id;
            return Tell(card);
        }

        /// <summary>Another fish in place of the second one, for a price.</summary>
        public BonanzaRoundFishRedrawState Exchange(int id)
        {
            var card = Open(id);
            var price = card.Fish != "" && card.Chosen == "" ? PriceOf(card) : null;
            RefusedException.Unless(price != null, "this card stays");
            Player.Wallet.Take(price!.resource, price.price);
            card.Exchanges++;
            card.Other = Draw(Round!, card).id;
            return Tell(card);
        }

        SinglePriceModelProto? PriceOf(BonanzaCard card) =>
            Design.roundFishDraws[Round!.Cards.IndexOf(card)] is var draw && card.Exchanges < draw.redrawsNumber
                ? PriceOf(card, card.Exchanges)
                : null;

        /// <param name="exchange">From 0 on.</param>
        SinglePriceModelProto PriceOf(BonanzaCard card, int exchange)
        {
            var prices = Design.roundFishDraws[Round!.Cards.IndexOf(card)].redrawPrices;
            return prices[Math.Min(exchange, prices.Count - 1)];
        }

        BonanzaRoundFishRedrawState Tell(BonanzaCard card)
        {
            // A fish that got away is the one that is fished for again.
            if (card.Chosen != "")
                return new() { oldFishId = card.Chosen };
            var price = PriceOf(card);
            return new()
            {
                oldFishId = card.Fish,
                newFishId = card.Other,
                isVisible = true,
                isEnabled = price != null,
                priceId = price?.id,
                fishDrawIndex = Round!.Cards.IndexOf(card),
                redrawsLeft = Design.roundFishDraws[Round.Cards.IndexOf(card)].redrawsNumber - card.Exchanges,
            };
        }

        public void Choose(int id, string? fish)
        {
            var card = Open(id);
            RefusedException.Unless(
                !string.IsNullOrEmpty(fish)
                    && (card.Chosen == "" ? fish == card.Fish || fish == card.Other : fish == card.Chosen),
                $"no \"{fish}\" on this card"
            );
            card.Chosen = fish!;
        }

        public void GoFishing(int id)
        {
            RefusedException.Unless(Open(id).Chosen != "", "no fish was chosen");
            (Round!.IsFishing, Round.Lure) = (true, Player.Travels.Lure.id!);
        }

        public override Bite? Bite(FisheryProto water) =>
            Round is { IsFishing: true, Next: { } card }
            && Round.Lure == Player.Travels.Lure.id
            && World.Content.Fish.Find(card.Chosen) is { } fish
            && World.Content.FisheryOf(fish) == water
                ? Balance.Bite.Of(Player, fish) with
                {
                    By = Name,
                    MustBeFought = true,
                    Mode = StartFishingReply.MinigameMode.BONANZA,
                }
                : null;

        public override void Hear(Deed deed)
        {
            if (deed.In != Name || Round is not { } round)
                return;
            // Whoever has paid for one more try fishes for a card that is used already.
            var card = round.Cards.FindLast(each => each.Chosen == deed.Id && each.Points == 0);
            if (card == null)
                return;
            if (deed.Kind == DeedKind.FishCaught)
                (card.Points, card.IsUsed) = (Counted(World.Content.Fish[card.Chosen], deed.Points), true);
            else if (deed.Kind == DeedKind.FishLost)
                card.IsUsed = ++card.Tries >= Tries;
            else
                return;
            // One that is still there bites again.
            round.IsFishing = !card.IsUsed;
            Player.Send(new BonanzaRoundNotification { round = Describe(round) });
        }

        /// <summary>The player lets the chosen fish go: the card is used, for nothing.</summary>
        public void Skip(int id)
        {
            var card = Open(id);
            if (card.Chosen == "")
                return;
            (card.IsUsed, Round!.IsFishing) = (true, false);
            Player.Send(new BonanzaRoundNotification { round = Describe(Round) });
        }

        IEnumerable<PackElementProto> Reached(BonanzaRoundKept round) =>
            DifficultyOf(round)
                .thresholds.Take(round.Steps.Count(points => points <= round.Points))
                .SelectMany(step => step.rewards);

        void End(BonanzaRoundKept round)
        {
            Player.Did(new(DeedKind.BonanzaEnded, Design.id!, round.Points) { Points = round.Points });
            Round = null;
        }

        /// <summary>None when no step was reached.</summary>
        public ClaimableReward? Claim(int id)
        {
            var round = Asked(id);
            RefusedException.Unless(round.IsEnded, "there are cards left");
            var won = Reached(round).ToList();
            End(round);
            return won.Count > 0 ? Player.RewardBook.Make(won, Source) : null;
        }

        const string Source = "Bonanza";

        /// <summary>What was reached stays the player's. Before the first card it has cost nothing, and was none.</summary>
        public void GiveUp(int id)
        {
            var round = Asked(id);
            if (round.IsUntouched)
            {
                Player.Wallet[Wallet.Tokens] += BonanzaRules.Price;
                Round = null;
                return;
            }
            var won = Reached(round).ToList();
            End(round);
            if (won.Count > 0)
                Player.RewardBook.Grant(won, Source);
        }

        [Command("Lands the next fish of the round, with so many points")]
        public void Land(int points)
        {
            if (Round?.Next is not { } card)
                return;
            if (card.Fish == "")
                card.Fish = Draw(Round, card).id;
            (card.Chosen, card.Points, card.IsUsed) = (card.Fish, points, true);
            Player.Send(new BonanzaRoundNotification { round = Describe(Round) });
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Guests.Bonanza Bonanza => Part<Guests.Bonanza>();
    }
}
