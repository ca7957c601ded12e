using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Stars;

/// <summary>
/// Stars for the sizes that a player has caught. Each new size of a species brings cards, and the stars of a fishery
/// together bring more.
/// </summary>
public sealed class StarBook : PlayerPart
{
    /// <summary>Steps whose reward has been taken, for each fishery.</summary>
    public Dictionary<string, List<string>> ClaimedSteps { get; set; } = [];
    public bool WasSeen { get; set; }

    /// <summary>A client that does not hear of it shows the introduction again.</summary>
    public override bool IsAlwaysTold => true;

    /// <summary>The stars of the sizes above the first one up to the second.</summary>
    public int Between(FishProto fish, int from, int to)
    {
        var sizes = CatchValue.Sizes(World.Content, fish);
        int stars = 0;
        for (int size = from + 1; size <= to; size++)
            stars += World.Content.Root.fishSizeCategoriesTable.Find(each => each.id == sizes[size].id)?.stars ?? 0;
        return stars;
    }

    int StarsIn(FisheryProto fishery) =>
        World.Content.FishIn(fishery).Sum(fish => Between(fish, -1, Player.Catches.Best(fish.id!)?.Size ?? -1));

    int MostStarsIn(FisheryProto fishery) =>
        World.Content.FishIn(fishery).Sum(fish => Between(fish, -1, CatchValue.Sizes(World.Content, fish).Count - 1));

    List<StarMeterThresholdProto> OpenSteps(FisheryProto fishery)
    {
        int stars = StarsIn(fishery);
        var claimed = ClaimedSteps.GetValueOrDefault(fishery.id!) ?? [];
        return World
                .Content.StarMeters.Find(fishery.starMeterId)
                ?.thresholds.FindAll(step => step.starsRequired <= stars && !claimed.Contains(step.id!))
            ?? [];
    }

    /// <summary>What the step with this id brings, or the first one that is open; each once.</summary>
    public ClaimableReward? TakeStep(FisheryProto fishery, string? id)
    {
        if (OpenSteps(fishery).Find(each => id == null || each.id == id) is not { } step)
            return null;
        if (!ClaimedSteps.TryGetValue(fishery.id!, out var claimed))
            ClaimedSteps[fishery.id!] = claimed = [];
        claimed.Add(step.id!);
        return Player.RewardBook.Make(step.packElements, "StarMeterThreshold");
    }

    /// <summary>The next size of this species with a reward to take; none when there is none.</summary>
    public string? NextSize(FishProto fish) =>
        Player.Catches.Best(fish.id!) is { } best && best.ClaimedSizes <= best.Size
            ? CatchValue.Sizes(World.Content, fish)[best.ClaimedSizes].id
            : null;

    /// <summary>Takes the reward of the next size.</summary>
    public ClaimableReward? TakeSize(FishProto fish)
    {
        if (NextSize(fish) is not { } size)
            return null;
        Player.Catches.Best(fish.id!)!.ClaimedSizes++;
        return RewardOf(fish, size) is { } element ? Player.RewardBook.Make([element], "StarMeterFish") : null;
    }

    /// <summary>Takes the rewards of all sizes up to the best one, as what they are made of.</summary>
    public List<PackElementProto> TakeSizeRewards(FishProto fish)
    {
        var rewards = new List<PackElementProto>();
        while (NextSize(fish) is { } size)
        {
            Player.Catches.Best(fish.id!)!.ClaimedSizes++;
            if (RewardOf(fish, size) is { } element)
                rewards.Add(element);
        }
        return rewards;
    }

    PackElementProto? RewardOf(FishProto fish, string size)
    {
        var fishery = World.Content.FisheryOf(fish);
        var table =
            fishery.starMeterForcedFishRewards.Find(each => each.fishId == fish.id)?.sizeRewardsId
            ?? fishery.starMeterFishRewards.Find(each => each.fishRank == fish.rank)?.sizeRewardsId;
        return World.Content.SizeRewards.Find(table)?.rewards.Find(each => each.sizeId == size)?.packElement;
    }

    public StarMeterFisheryInfo Describe(FisheryProto fishery) =>
        new()
        {
            fisheryId = fishery.id,
            starPoints = StarsIn(fishery),
            maxStarPoints = MostStarsIn(fishery),
            unclaimedRewardsCount = OpenSteps(fishery).Count,
            unclaimedFishRewardCount = World.Content.FishIn(fishery).Count(fish => NextSize(fish) != null),
        };

    public StarMeterFisheryDetails DescribeDetails(FisheryProto fishery)
    {
        var details = new StarMeterFisheryDetails { fisheryInfo = Describe(fishery) };
        var open = OpenSteps(fishery);
        foreach (var step in World.Content.StarMeters.Find(fishery.starMeterId)?.thresholds ?? [])
            details.visibleThresholds.Add(new() { thresholdId = step.id, rewardToClaim = open.Contains(step) });
        foreach (var fish in World.Content.FishIn(fishery))
            if (Player.Catches.Best(fish.id!) is { } best)
                details.fishRecords.Add(
                    new()
                    {
                        fishId = fish.id,
                        bestSizeId = CatchValue.Sizes(World.Content, fish)[best.Size].id,
                        firstSizeIdToClaimReward = NextSize(fish),
                    }
                );
        return details;
    }

    public override void Tell(PlayerInfo info)
    {
        info.wasStarMeterWindowSeen = WasSeen;
        foreach (var id in Player.Travels.Fisheries.Keys)
            info.starMeterFisheryInfos.Add(Describe(World.Content.Fisheries[id]));
    }
}
