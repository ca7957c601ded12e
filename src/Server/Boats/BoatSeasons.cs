using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Boats;

/// <summary>Who is the strongest in each water. Every four weeks, together with the leagues of the duels, the first ones win something.</summary>
public sealed class BoatSeasons : RunPart<BoatSeasons.Season>
{
    public sealed class Season : RunState;

    const string Name = "duels";

    protected override IEnumerable<Schedule> Schedules => Player.Boats.IsOpen ? Calendar.For(Player, Name) : [];

    protected override void Close(Season season)
    {
        var prizes = new List<PackElementProto>();
        foreach (var water in Player.Boats.Fleet.Keys.Where(Player.Travels.IsOpen))
        {
            // A new design may have no boat there.
            if (Player.Boats.SettingsOf(water) is not { } settings)
                continue;
            int place = Rank(water).First(each => each.IsPlayer).Place;
            if (settings.rankingRewards.Find(each => place <= each.rangeMax) is { } prize)
                prizes.AddRange(World.Content.Packs[prize.rewardId!].packElements);
        }
        if (prizes.Count > 0)
            Player.RewardBook.Grant(prizes, "BoatSeason");
    }

    IReadOnlyList<Standing> Rank(string water) =>
        World.Crowd.Rank(
            Player,
            (int)Player.Boats.Fleet[water].Points.Values.Sum(),
            Player
                .Part<Acquaintances>()
                .Near("boats", Player.Boats.SettingsOf(water)!.rankingTopSize)
                .Where(number => World.Crowd.Find(number) is { } rival && BoatShow.Fishes(World, rival, water)),
            rival => BoatShow.PointsOf(rival, water)
        );

    public FisheryPowerRankingReply Describe(string water)
    {
        var all = Rank(water);
        var own = all.First(each => each.IsPlayer);
        var reply = new FisheryPowerRankingReply
        {
            myPlace = own.Place,
            myScore = own.Points,
            timeToEnd = Current(Name) is { } season ? Run.Seconds(season.Run.End - World.Now) : 0,
        };
        reply.ranking.AddRange(
            all.Select(each => new FisheryPowerRankingEntry
            {
                place = each.Place,
                points = each.Points,
                playerInfo = new()
                {
                    generalInfo = each.Who,
                    boatInfo = each.IsPlayer
                        ? Player.Boats.Describe(water)
                        : BoatShow.Of(World, World.Crowd.Find((int)each.Who.playerId)!, water),
                },
            })
        );
        return reply;
    }
}
