/*
 * Plays the bingo cards that a visiting guest brings. A request names an instance, which Find
 * turns into a bingo of the current visit; Draw checks and takes the price, the private Mark
 * chooses fields, and Pay marks them and makes the rewards for fields, new lines and a full card.
 * GoOn then turns to the next card, and Tell sends the whole list. Progress lives in All and
 * outlasts the visits: Of only reads it, while Change must be used by whatever writes.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests
{
    /// <summary>How far a player is with a bingo, on all its visits.</summary>
    public sealed class PlayedBingo
    {
        /// <summary>From 0 on. After the last card the first one comes again.</summary>
        public int Card { get; set; }

        /// <summary>The fields that are marked on this card.</summary>
        public HashSet<string> Marked { get; set; } = [];
    }

    /// <summary>
    /// The bingos. Each draw marks a field that was open and pays it, as it does each line that becomes full, and the whole
    /// card. A card stays as it is until the guest comes again.
    /// </summary>
    public sealed class Bingos : RunPart<Bingos.Visit>
    {
        /// <summary>
        /// Has no state of its own: progress is kept in All, so that it doesn't end with the visit.
        /// </summary>
        public sealed class Visit : RunState;

        public const string Name = "bingo";
        const string Source = "Bingo";

        /// <summary>By the id of the bingo.</summary>
        public Dictionary<string, PlayedBingo> All { get; set; } = [];

        protected override IEnumerable<Schedule> Schedules => Player.Welcome.VisitsOf(Name);

        /// <summary>
        /// Null while no guest is there. Instances is then empty, so no draw finds a bingo, and
        /// Tell sends an empty list.
        /// </summary>
        Visit? Now => Runs.Keys.Select(Current).FirstOrDefault(visit => visit != null);

        /// <summary>
        /// For a bingo never played this is a fresh record that isn't stored, so anything written
        /// to it would be lost.
        /// </summary>
        PlayedBingo Of(BingoProto bingo) => All.GetValueOrDefault(bingo.id) ?? new();

        /// <summary>
        /// Stores the new record, so marks made on it stay.
        /// </summary>
        PlayedBingo Change(BingoProto bingo) =>
            All.TryGetValue(bingo.id, out var known) ? known : All[bingo.id] = new();

        /// <summary>
        /// Card is an index into the bingo's list of card ids, not an id itself, and each of those
        /// ids must be in the card table.
        /// </summary>
        BingoCardProto CardOf(BingoProto bingo) =>
            World.Content.Root.bingoCardTable.Find(card => card.id == bingo.cards[Of(bingo).Card])!;

        /// <summary>
        /// Ties a bingo to one visit, so that a number from an earlier visit no longer matches. A
        /// start at second 1000 and index 2 give 16002. The index must stay below 16: index 16
        /// would give 16016, the same as index 0 of a visit starting one second later.
        /// </summary>
        static ulong Instance(Visit visit, int index) => (ulong)(visit.Run.Start.ToUnixTimeSeconds() * 16 + index);

        /// <summary>The numbers of those that can be played now.</summary>
        public IEnumerable<ulong> Instances =>
            Now is { } visit ? World.Content.Root.bingoTable.Select((_, index) => Instance(visit, index)) : [];

        public override void Greet() => Tell();

        public void Tell()
        {
            var list = new BingoListNotification();
            // The index is taken before the disabled ones are left out. It has to be the position
            // in the whole table, as in Instances, or the client would get numbers that Find
            // assigns to another bingo.
            if (Now is { } visit)
                list.bingoList.AddRange(
                    from each in World.Content.Root.bingoTable.Index()
                    where each.Item.enabled
                    select Describe(visit, each.Item, each.Index)
                );
            Player.Send(list);
        }

        Bingo Describe(Visit visit, BingoProto bingo, int index) =>
            new()
            {
                id = bingo.id,
                instanceId = Instance(visit, index),
                status = FeatureCommons.Status.ACTIVE,
                timeToRefresh = Run.Seconds(visit.Run.End - World.Now),
                maxCardNumber = bingo.cards.Count,
                currentCard = Describe(CardOf(bingo), Of(bingo)),
                phrasels = new() { bingoNameId = bingo.phrasels?.bingoNameId, tooltipId = bingo.phrasels?.tooltipId },
                assets = new()
                {
                    icon = Describe(bingo.bingoAssets!.icon!),
                    background = bingo.bingoAssets.background is { } place ? Describe(place) : null,
                },
            };

        static AssetBundle Describe(AssetBundleEntryProto asset) =>
            new() { bundleName = asset.bundleName, assetName = asset.assetName };

        /// <summary>
        /// Prices are worked out for the marks as they are now, so the card has to be told again
        /// after each draw.
        /// </summary>
        static BingoCard Describe(BingoCardProto card, PlayedBingo played)
        {
            // The client counts cards from 1, Card from 0.
            var told = new BingoCard
            {
                number = played.Card + 1,
                bingoCardId = card.id,
                mainRewardId = card.mainReward,
                singleDrawPrice = card.singleDrawPrice is { } one
                    ? new()
                    {
                        id = one.id,
                        price = Price(one.thresholds, played),
                        resource = new() { id = one.resource },
                    }
                    : null,
                multiDrawPrice = card.multiDrawPrice is { } many
                    ? new()
                    {
                        id = many.id,
                        multiplier = many.multiplier,
                        price = Price(many.thresholds, played),
                        resource = new() { id = many.resource },
                    }
                    : null,
                jokerSingleDrawPrice = card.jokerSingleDrawPrice is { } joker
                    ? new()
                    {
                        id = joker.id,
                        price = joker.price,
                        resource = new() { id = joker.resource },
                    }
                    : null,
                disableMultiSpinWhenNotEnoughFields = card.disableMultiSpinWhenNotEnoughFields,
            };
            told.matrixFields.AddRange(
                card.fields.Select(field => new BingoCardField
                {
                    fieldId = field.id,
                    rewardId = field.reward,
                    rewardGiven = played.Marked.Contains(field.id),
                })
            );
            // Lines are looked up by the reward entries of the card. BingoLines.Of must therefore
            // give one for each row, each column and both diagonals, or the lookup throws.
            var lines = BingoLines.Of(card).ToDictionary(line => line.Reward, line => Describe(line, played));
            told.rowRewardFields.AddRange(card.rowRewards.Select(row => lines[row]));
            told.columnRewardFields.AddRange(card.columnRewards.Select(column => lines[column]));
            told.ascendingDiagonalRewardField = lines[card.ascendingDiagonalReward!];
            told.descendingDiagonalRewardField = lines[card.descendingDiagonalReward!];
            return told;
        }

        static BingoCardField Describe(BingoLine line, PlayedBingo played) =>
            new()
            {
                fieldId = line.Reward.id,
                rewardId = line.Reward.reward,
                rewardGiven = line.IsFull(played.Marked),
            };

        /// <summary>
        /// Takes the last step whose count has been reached. With steps at 0 for 10 and at 5 for
        /// 20, the price is 10 up to 4 marked fields and 20 from the fifth on. Steps must be in
        /// rising order and begin at 0, or an empty card would have no price.
        /// </summary>
        static int Price(List<PriceThresholdProto> steps, PlayedBingo played) =>
            steps.FindLast(step => step.count <= played.Marked.Count)!.price;

        /// <summary>Marks a field, or several, and makes what that brings.</summary>
        /// <exception cref="RefusedException">There are too few tokens, or open fields.</exception>
        public BingoDrawReply Draw(ulong instance, bool isMulti, bool isJoker)
        {
            var reply = new BingoDrawReply { bingoInstanceId = instance };
            // A number that fits no bingo of this visit isn't refused: the reply goes back without
            // success, and nothing is taken.
            if (Find(instance) is not { } bingo)
                return reply;
            var card = CardOf(bingo);
            var played = Change(bingo);
            var (one, many) = (card.singleDrawPrice, card.multiDrawPrice);
            RefusedException.Unless(isJoker || (isMulti ? many != null : one != null), "no such draw");
            // A draw of several marks as many fields as its multiplier says, any other draw one.
            int count = isMulti && many != null ? many.multiplier : 1;
            // Makes sure that the loop in Mark can't run out of open fields. With 25 fields and 22
            // marked, a draw of 5 is refused.
            RefusedException.Unless(card.fields.Count - played.Marked.Count >= count, $"{count} fields are not open");
            if (isJoker)
            {
                // There is a price for one of them, and none for several.
                var joker = isMulti ? null : card.jokerSingleDrawPrice;
                RefusedException.Unless(joker != null, "no such joker");
                // A joker has one fixed price, whatever is marked. The other draws go by
                // thresholds, and the price of a multiple draw is for the whole draw, not for each
                // field.
                Player.Wallet.Take(joker!.resource, joker.price);
            }
            else if (isMulti)
                Player.Wallet.Take(many!.resource, Price(many.thresholds, played));
            else
                Player.Wallet.Take(one!.resource, Price(one.thresholds, played));
            // Marking comes after payment: the price depends on the number of marks, and if the
            // wallet refuses, the card stays as it was.
            Mark(reply, bingo, card, count, isJoker);
            return reply;
        }

        /// <summary>For makers: these fields, for nothing.</summary>
        public BingoDrawReply Mark(ulong instance, IReadOnlyCollection<string> fields)
        {
            var reply = new BingoDrawReply { bingoInstanceId = instance };
            // Ids that aren't on the card are ignored, and Pay leaves out fields that are marked
            // already.
            if (Find(instance) is { } bingo)
                Pay(reply, bingo, CardOf(bingo), CardOf(bingo).fields.FindAll(field => fields.Contains(field.id)));
            return reply;
        }

        /// <summary>
        /// Table and Instances are paired by position, so disabled bingos keep their place and are
        /// only then passed over. With no match the default pair comes back, whose first half is
        /// null.
        /// </summary>
        BingoProto? Find(ulong instance) =>
            World
                .Content.Root.bingoTable.Zip(Instances)
                .FirstOrDefault(each => each.First.enabled && each.Second == instance)
                .First;

        void Mark(BingoDrawReply reply, BingoProto bingo, BingoCardProto card, int count, bool isJoker)
        {
            // Not changed before Pay, so all picks of one draw are weighted by the same number of
            // marks.
            var marked = Of(bingo).Marked;
            // A list of its own, so taking fields out doesn't touch the card of the content.
            var open = card.fields.FindAll(field => !marked.Contains(field.id));
            var drawn = new List<BingoCardMatrixFieldProto>();
            while (drawn.Count < count)
            {
                // A joker takes the field that BingoLines.Best names, with no dice; otherwise
                // chance decides by weight.
                var field = isJoker
                    ? BingoLines.Best(card, marked, open)
                    : World.Dice.Pick(open, each => Odds.Weight(each, marked.Count))!;
                // Keeps a field from being drawn twice in the same draw.
                open.Remove(field);
                drawn.Add(field);
            }
            Pay(reply, bingo, card, drawn);
        }

        void Pay(BingoDrawReply reply, BingoProto bingo, BingoCardProto card, List<BingoCardMatrixFieldProto> drawn)
        {
            var played = Change(bingo);
            // The lines full so far must be listed before anything is marked. Without ToList the
            // query would run only later, see the new marks, and no line would ever count as new.
            var before = BingoLines
                .Of(card)
                .Where(line => line.IsFull(played.Marked))
                .Select(line => line.Reward)
                .ToList();
            // Marks and filters in one step: Add gives false for a field that was marked before,
            // and that one is dropped and not paid again.
            drawn.RemoveAll(field => !played.Marked.Add(field.id));
            // Only lines that this draw has filled, so each is paid once. One field can fill
            // several, such as a row and a diagonal.
            var full = BingoLines
                .Of(card)
                .Where(line => line.IsFull(played.Marked) && !before.Contains(line.Reward))
                .Select(line => line.Reward)
                .ToList();
            reply.success = true;
            reply.drawnMatrixFields.AddRange(drawn.Select(field => field.id));
            reply.gainedSpecialRewardFields.AddRange(full.Select(line => line.id));
            reply.matrixFieldsReward = Make(drawn.Select(field => field.reward));
            reply.specialFieldsReward = full.Count > 0 ? Make(full.Select(line => line.reward)) : null;
            Player.Did(new(DeedKind.BingoDrawn, bingo.id, drawn.Count));
            // Marks are unique, so equal counts mean a full card. The rewards above are made by
            // now, so GoOn may clear the marks.
            if (played.Marked.Count == card.fields.Count)
            {
                reply.mainReward = Make([card.mainReward]);
                GoOn(bingo, played);
            }
            // Last, so that the list already shows the new marks, prices and, after a full card,
            // the next one.
            Tell();
        }

        ClaimableReward Make(IEnumerable<string> packs) =>
            Player.RewardBook.Make(packs.SelectMany(pack => World.Content.Packs.Find(pack)!.packElements), Source);

        /// <summary>A card with a look that the player has won already is left out.</summary>
        void GoOn(BingoProto bingo, PlayedBingo played)
        {
            // Tries each card once at most. From the last of 3, index 2, it goes on to 0. If all
            // their prizes are owned, it ends on the card it started from, now empty.
            played.Marked.Clear();
            for (int i = 0; i < bingo.cards.Count; i++)
            {
                // CardOf reads this same stored record, so the card must be advanced before the
                // check below.
                played.Card = (played.Card + 1) % bingo.cards.Count;
                // Only avatar frames count as owned, also those among pending rewards; a card with
                // any other main prize can come again and again.
                if (!World.Content.Packs.Find(CardOf(bingo).mainReward)!.packElements.Exists(IsOwned))
                    return;
            }
        }

        /// <summary>Also when it waits to be claimed.</summary>
        bool IsOwned(PackElementProto element) =>
            element.packElementType == PackElementTypeEnumProto.VANITY_AVATAR_FRAME_PE
            && (
                Player.Looks.Has(VanityItemType.AVATAR_FRAME, element.id)
                || Player.RewardBook.Pending.Exists(each =>
                    each.Parts.Exists(part => part.Gifts.Exists(gift => gift.Id == element.id))
                )
            );

        [Command("Marks all fields of the bingo but one")]
        public void AlmostBingo()
        {
            // Replaces the marks and pays nothing. Lines that become full here count as full
            // before the next draw, so they aren't paid then either; the first field is the one
            // left open.
            foreach (var bingo in World.Content.Root.bingoTable)
                Change(bingo).Marked = [.. CardOf(bingo).fields.Skip(1).Select(field => field.id)];
            Tell();
        }
    }

    /// <summary>The bingos: draws, and what stands on the cards.</summary>
    public sealed class BingosHandler : Handler
    {
        public void Refresh(Player player, RefreshBingoListNotification _) => player.Bingos.Tell();

        [ForDevelopers]
        public BingoDrawReply Mark(Player player, BingoDebugDrawRequest request) =>
            player.Bingos.Mark(request.bingoInstanceId, request.fieldIds);

        /// <summary>
        /// Any draw type but MULTI is taken as a single draw.
        /// </summary>
        public BingoDrawReply Draw(Player player, BingoDrawRequest request) =>
            player.Bingos.Draw(
                request.bingoInstanceId,
                request.drawType == BingoDrawRequest.DrawType.MULTI,
                request.jokerDraw
            );
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Guests.Bingos Bingos => Part<Guests.Bingos>();
    }
}
