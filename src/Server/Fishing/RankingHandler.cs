using Tarnhook.Protocol;
using Tarnhook.Server.Duels;
using Tarnhook.Server.People;
using Tarnhook.Server.PowerScore;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>The best catches of each species, among people of the player's stage.</summary>
public sealed class RankingHandler : Handler
{
    const int Others = 49;

    /// <summary>Asked for no fish in particular: those in which somebody has beaten him while he was away.</summary>
    public WorldFishRecordReply TellRecords(Player player, WorldFishRecordRequest request)
    {
        var reply = new WorldFishRecordReply();
        if (request.fishIds.Count == 0)
        {
            reply.entries.AddRange(player.Part<Homecoming.Absence>().Describe());
            return reply;
        }
        var others = Near(player);
        foreach (string id in request.fishIds.Distinct())
            if (World.Content.Fish.Find(id) is { } fish && Rank(player, fish, others).FirstOrDefault() is { } best)
                reply.entries.Add(
                    new()
                    {
                        fishId = id,
                        worldRecord = new()
                        {
                            player = best.Who,
                            fish = new() { fishId = id, stats = BestOf(player, best, fish) },
                        },
                    }
                );
        return reply;
    }

    /// <summary>Who has never caught it sees the others, and has no place.</summary>
    public WorldFishRankingReply TellRanking(Player player, WorldFishRankingRequest request)
    {
        var fish = Find(request.fishId);
        var reply = new WorldFishRankingReply
        {
            myRecord = player.Catches.Record(fish.id!)?.stats ?? new() { fishSizeId = "" },
        };
        foreach (var each in Rank(player, fish, Near(player)))
        {
            if (each.IsPlayer)
                reply.place = each.Place;
            reply.entries.Add(
                new()
                {
                    fish = BestOf(player, each, fish),
                    place = each.Place,
                    powerScoreForRanking = player.Part<FishRanks>().WorthOf(fish.id!, each.Place),
                    playerInfo = each.Who,
                    rodInfo = GearOf(player, each.Who.playerId, fish).rod ?? new(),
                }
            );
        }
        return reply;
    }

    public WorldFishRankingUsedGearReply TellGear(Player player, WorldFishRankingUsedGearRequest request) =>
        new()
        {
            gearInfo = GearOf(
                player,
                int.TryParse(request.playerId, out int number) ? number : 0,
                Find(request.fishId)
            ),
        };

    FishProto Find(string? id) => World.Content.Fish.Find(id) ?? throw new RefusedException($"no fish \"{id}\"");

    /// <summary>The same people for all species: whoever is good at one is met at the others.</summary>
    internal static List<int> Near(Player player) => player.Part<Acquaintances>().Near("fish", Others);

    IEnumerable<Standing> Rank(Player player, FishProto fish, IEnumerable<int> others) =>
        World
            .Crowd.Rank(
                player,
                player.Catches.Best(fish.id!)?.Points ?? 0,
                others,
                other => OthersBest.Of(World, other, fish)?.points ?? 0
            )
            .Where(each => each.Points > 0);

    CaughtFishStats BestOf(Player player, Standing each, FishProto fish) =>
        each.IsPlayer
            ? player.Catches.Record(fish.id!)!.stats!
            : OthersBest.Of(World, World.Crowd.Find(each.Who.playerId)!, fish)!;

    ExtendedGearSimpleInfo GearOf(Player player, int number, FishProto fish)
    {
        var water = World.Content.FisheryOf(fish);
        if (World.Crowd.Find(number) is { } angler)
            return Rival.DescribeGear(World, angler, water);
        RefusedException.Unless(number == player.Profile.Number, $"nobody has the number {number}");
        return Rival.DescribeGear(player, water, World.Content.LureOf(fish));
    }
}
