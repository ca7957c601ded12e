using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Monsters;

// A monster that is looked for by itself, on any day. The tickets say how likely it is that one which comes.
public sealed partial class MonsterBook
{
    /// <summary>Those of the player's waters.</summary>
    IEnumerable<MonsterStandaloneMinigameProto> Searches =>
        Design
            .standaloneMinigameTable.Where(place =>
                Player.MonsterHunts.AreThere && Player.Travels.IsOpen(place.fisheryId!)
            )
            .Select(place => Design.monsterStandaloneMinigameTable.Find(search => search.id == place.id))
            .OfType<MonsterStandaloneMinigameProto>();

    /// <summary>The one that is looked for in the player's last water; none for whoever has not come to any.</summary>
    internal string? Wanted => Searches.LastOrDefault()?.targetMonsterId;

    public MonsterStandaloneMinigameStartReply StartSearch(string? id, int tickets)
    {
        var search = Searches.FirstOrDefault(each => each.id == id);
        var bet = search?.bets.Find(each => each.voucherAmount == tickets);
        RefusedException.Unless(bet != null, $"no bet of {tickets} in \"{id}\"");
        BreakOff();
        Player.Wallet.Take(search!.voucherResource!, tickets);
        var others = search.monsterPool.FindAll(each => each != search.targetMonsterId);
        var monster = Meet(
            new()
            {
                Tickets = tickets,
                Voucher = search.voucherResource!,
                Alone = id,
            },
            () =>
                Find(
                    others.Count == 0 || World.Dice.Chance(bet!.drawChance)
                        ? search.targetMonsterId
                        : others[World.Dice.Below(others.Count)]
                )!
        );
        // Also where nobody hunts now.
        var haunt = Design.monsterSpotTable.Find(each => each.id == monster.fisheryId);
        var damage = DamageIn(haunt ?? throw new RefusedException($"no monsters in \"{monster.fisheryId}\""), monster);
        Begin(monster, damage, search.critChargeLoadDuration);
        var reply = new MonsterStandaloneMinigameStartReply
        {
            monsterId = monster.id,
            dps = damage.dps,
            initialDamage = FirstStrike,
            critStrikeDmg = damage.critStrikeDmg,
        };
        reply.critCharges.AddRange(Charges(damage));
        return reply;
    }

    /// <summary>Nobody counts how well it was followed: it brings what the weakest hand gets.</summary>
    public MonsterStandaloneMinigameFinishReply FinishSearch(MonsterStandaloneMinigameFinishRequest request)
    {
        RefusedException.Unless(Open?.Alone is { } id && id == request.minigameId, "there is no such fight");
        var monster = Find(Open!.Monster)!;
        Open = null;
        if (!Player.Fight.End(By, monster.id!, !request.lineBreak))
            return new() { status = MonsterStandaloneMinigameFinishReply.Status.FISH_ESCAPED };
        var (points, stars) = Judge(monster, share: 0);
        Keep(monster, points, stars);
        return new()
        {
            status = MonsterStandaloneMinigameFinishReply.Status.SUCCESS,
            points = points,
            stars = stars,
        };
    }
}
