using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.BossHunt;

/// <summary>What a player knows of a boss that he has caught.</summary>
public sealed class CaughtBoss
{
    public float BestWeight { get; set; }
    public int BestScore { get; set; }
    public int Times { get; set; }
}

/// <summary>The album of bosses: a place for each, and rewards for full pages.</summary>
public sealed class BossAlbum : PlayerPart
{
    const string Source = "BossCollection";

    public Dictionary<string, CaughtBoss> Caught { get; set; } = [];

    /// <summary>Rewards that were taken.</summary>
    public List<string> Claimed { get; set; } = [];

    /// <summary>Collections that there were when the player last looked into one; what comes later is news to him.</summary>
    public List<string> Seen { get; set; } = [];

    /// <summary>Those with a boss that he has not looked at yet.</summary>
    public List<string> News { get; set; } = [];

    List<BossCollectionProto> Collections => World.Content.Root.bossCollectionTable;

    public BossCollectionProto? CollectionOf(string boss) =>
        Collections.Find(collection => collection.entries.Exists(entry => entry.id == boss));

    int CountOf(BossCollectionProto collection) =>
        collection.entries.Count(entry => Caught.GetValueOrDefault(entry.id!) is { Times: > 0 });

    /// <returns>Whether it is the first of its kind.</returns>
    public bool Add(string boss, float weight, int score)
    {
        bool isNew = !Caught.TryGetValue(boss, out var known);
        Caught[boss] = known ??= new();
        known.Times++;
        known.BestWeight = Math.Max(known.BestWeight, weight);
        known.BestScore = Math.Max(known.BestScore, score);
        if (isNew && CollectionOf(boss) is { id: { } collection } && !News.Contains(collection))
            News.Add(collection);
        return isNew;
    }

    public ClaimableReward Claim(string? collectionId, string? thresholdId)
    {
        var collection = Asked(collectionId);
        var threshold = collection.thresholds.Find(each => each.id == thresholdId);
        RefusedException.Unless(
            threshold != null && threshold.requiredEntriesNo <= CountOf(collection) && !Claimed.Contains(threshold.id!),
            $"nothing to claim for \"{thresholdId}\""
        );
        Claimed.Add(threshold!.id!);
        return Player.RewardBook.Make(threshold.rewardId, Source)
            ?? throw new RefusedException($"no pack \"{threshold.rewardId}\"");
    }

    public void See(string? collectionId)
    {
        News.Remove(Asked(collectionId).id!);
        Seen = [.. Collections.Select(collection => collection.id!)];
    }

    internal BossCollectionProto Asked(string? id) =>
        Collections.Find(collection => collection.id == id) ?? throw new RefusedException($"no collection \"{id}\"");

    /// <summary>Always whole: clients count only what is named.</summary>
    public override void Tell(PlayerInfo info)
    {
        var told = new BossCollectionsInfo { resourceId = World.Content.Root.bossCollectionsSettings?.resourceId };
        foreach (var collection in Collections.Where(each => each.enabled))
        {
            var page = new BossCollectionInfo
            {
                collectionId = collection.id,
                status = BossCollectionInfo.BossCollectionInfoStatus.ACTIVE,
                wasSeen = Seen.Count == 0 || Seen.Contains(collection.id!),
                hasNewEntry = News.Contains(collection.id!),
            };
            foreach (var entry in collection.entries)
            {
                var caught = Caught.GetValueOrDefault(entry.id!);
                page.entries.Add(
                    new()
                    {
                        entryId = entry.id,
                        bestWeight = caught?.BestWeight ?? 0,
                        bestFinalScore = (uint)(caught?.BestScore ?? 0),
                        totalCaught = (uint)(caught?.Times ?? 0),
                    }
                );
            }
            page.thresholds.AddRange(
                collection.thresholds.Select(each => new BossCollectionThresholdInfo
                {
                    thresholdId = each.id,
                    claimed = Claimed.Contains(each.id!),
                })
            );
            told.collections.Add(page);
        }
        info.bossCollectionsInfo = told;
    }
}
