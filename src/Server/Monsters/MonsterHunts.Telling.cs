/*
 * Tells clients about the hunts and their monsters. Greet pushes the times of one hunt for all
 * waters of the player, while the Describe methods and DescribeSets answer requests. Stars and
 * paid steps come from the hunt that is on or the last one; catches, unlocks and seen sets come
 * from Player.MonsterBook, so they outlast a hunt.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.Monsters;

// What clients hear of it.
public sealed partial class MonsterHunts
{
    /// <summary>Names all that there are: the client lets go of the others.</summary>
    public override void Greet()
    {
        var told = new MonstersNotification();
        // The hunt that is on goes first. Otherwise it is the first schedule, in their own order,
        // whose next run starts in less than a day; one that is 30 hours away is not announced.
        var run =
            Now?.Run
            ?? Schedules
                .Select(each => World.Days.Next(each, World.Now))
                .Where(next => next.Start - World.Now < ahead)
                .Select(next => (Run?)next)
                .FirstOrDefault();
        // For a day after its end the last hunt hides the next one. If it ended 5 hours ago, start
        // and end are told as 0 and the show time as 19 hours, even if another begins in 10.
        if (Now is null && Over is { } over && World.Now < over.Run.End + shown)
            run = over.Run;
        // No message goes out then, not even an empty one.
        if (run is not { } known)
            return;
        foreach (var haunt in Haunts)
            told.spots.Add(
                new()
                {
                    id = haunt.id,
                    secondsToActivation = Left(known.Start),
                    secondsEnd = Left(known.End),
                    secondsToEndShowTime = Left(known.End + shown),
                }
            );
        Player.Send(told);
    }

    /// <summary>
    /// A moment that has passed gives 0, never a negative number; so does the default date that
    /// ComesFrom returns for monsters that need no waiting.
    /// </summary>
    int Left(DateTimeOffset until) => until > World.Now ? Run.Seconds(until - World.Now) : 0;

    public MonsterSpotStateReply Describe(string? id)
    {
        var haunt = HauntOf(id);
        // Without a hunt in this water, Seen gives a blank spot that is not stored, so stars show
        // as 0.
        var (spot, book) = (Seen(haunt.id!), Player.MonsterBook);
        var reply = new MonsterSpotStateReply
        {
            id = haunt.id,
            voucherCashbackStatus = book.DescribeCashback(haunt),
            wasSpotSeen = book.Welcomed.Contains(haunt.id!),
            lastVoucherId = Wallet.Tickets,
            lastVoucherBet = book.LastBet,
        };
        // A water without an enabled meter leaves the star status unset.
        if (MeterOf(haunt.id!) is { } meter)
        {
            reply.starMeterStatus = new() { id = meter.id, currentProgress = spot.Stars };
            reply.starMeterStatus.claimedThresholdIds.AddRange(spot.Paid);
        }
        reply.availableVouchers.AddRange(haunt.vouchers.Select(voucher => voucher.id!));
        reply.monsters.AddRange(MonstersOf(haunt.id!).Select(Describe));
        return reply;
    }

    internal IEnumerable<MonsterProto> MonstersOf(string water) =>
        Design.monsterTable.Where(monster => monster.fisheryId == water);

    /// <summary>
    /// A monster never caught has no record: it shows 0 points and stars and counts as unseen.
    /// </summary>
    Monster Describe(MonsterProto monster)
    {
        var record = Player.MonsterBook.Caught.GetValueOrDefault(monster.id!);
        var told = new Monster
        {
            monsterId = monster.id,
            fisheryId = monster.fisheryId,
            maxPoints = record?.Points ?? 0,
            achievedStars = record?.Stars ?? 0,
            maxStars = Player.MonsterBook.MostStarsOf(monster),
            trophyId = Player.MonsterBook.TrophyOf(monster.id!),
            seen = record != null,
            secondsToActivation = Left(ComesFrom(monster)),
        };
        // Unlocking fills each lock: with 5 points required and 2 done, it shows 2 before and 5
        // after. The monster's own progress is left as it is.
        told.locks.AddRange(
            monster.locks.Select(each => new MonsterLock
            {
                translation = new() { isSet = true, translationId = each.translationId },
                requiredPoints = each.requiredPoints,
                currentProgress = Player.MonsterBook.Unlocked.Contains(monster.id!)
                    ? each.requiredPoints
                    : DoneFor(monster, each),
                shortcut = each.shortcut?.Tell(),
            })
        );
        return told;
    }

    /// <summary>Epic ones keep to the second day, so that there is something to come back for.</summary>
    internal DateTimeOffset ComesFrom(MonsterProto monster) =>
        monster.rarityId == "EPIC" && Now is { } hunt && !Player.MonsterBook.Unlocked.Contains(monster.id!)
            ? hunt.Run.Start.AddDays(1)
            : default;

    /// <summary>Of all waters that the player has reached.</summary>
    public MonsterContractStatusReply DescribeSets()
    {
        var reply = new MonsterContractStatusReply();
        if (!AreThere)
            return reply;
        foreach (var set in Design.monsterContractTable.Where(set => set.enabled))
        {
            var monsters = set.entries.Select(entry => Design.monsterTable.Find(each => each.id == entry.monsterId)!);
            // One closed water hides the whole set, even if its other monsters can be reached.
            if (monsters.Any(monster => !Player.Travels.IsOpen(monster.fisheryId!)))
                continue;
            var told = new MonsterContractStatus
            {
                id = set.id,
                isClaimed = Player.MonsterBook.PaidSets.Contains(set.id!),
                seen = Player.MonsterBook.SeenSets.Contains(set.id!),
            };
            told.monsters.AddRange(monsters.Select(Describe));
            reply.contracts.Add(told);
        }
        return reply;
    }
}
