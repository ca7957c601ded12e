using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Fishing;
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

    List<FishSizeCategoryProto> Sizes => World.Content.Root.fishSizeCategoriesTable;

    /// <summary>Of all waters.</summary>
    public int Stars => World.Content.Fisheries.Sum(StarsIn);

    /// <summary>What each star counts: more only for makers.</summary>
    int worth = 1;

    [Command("Lets each star count so much")]
    public void Value(int points) => worth = Math.Clamp(points, 1, 1000);

    public int StarsIn(FisheryProto fishery) =>
        worth
        * World
            .Content.FishIn(fishery)
            .Sum(fish =>
                Player.Catches.Best(fish.id!) is { } best
                    ? NewSizes.Stars(World.Content, NewSizes.None, best.Size) + StarsForColours(fish, best)
                    : 0
            );

    int MostStarsIn(FisheryProto fishery) =>
        MostStarsForSizesIn(fishery) + worth * World.Content.FishIn(fishery).Sum(fish => StarsForColours(fish));

    int MostStarsForSizesIn(FisheryProto fishery) =>
        worth * World.Content.FishIn(fishery).Count() * NewSizes.Stars(World.Content, NewSizes.None, Sizes.Count - 1);

    /// <summary>Other colours bring some of their own, once for each species. Every cast asks for them, so it must be quick.</summary>
    /// <param name="best">Of the player; without it all that can be had count.</param>
    static int StarsForColours(FishProto fish, CaughtBest? best = null)
    {
        int stars = 0;
        if (best is not { Variants.Count: 0 })
            foreach (var colours in fish.fishVariants)
                if (colours.starsBonus != 0 && (best?.Variants.ContainsKey(colours.id!) ?? colours.enabled))
                    stars += colours.starsBonus;
        return stars;
    }

    List<StarMeterThresholdProto> OpenSteps(FisheryProto fishery)
    {
        int stars = StarsIn(fishery);
        var claimed = ClaimedSteps.GetValueOrDefault(fishery.id!) ?? [];
        return World
                .Content.StarMeters.Find(fishery.starMeterId)
                ?.thresholds.FindAll(step => step.starsRequired <= stars && !claimed.Contains(step.id!))
            ?? [];
    }

    /// <summary>Nothing more is to come for the stars of this water.</summary>
    internal bool HasTakenAll(string water) =>
        World.Content.StarMeters.Find(World.Content.Fisheries[water].starMeterId) is not { } meter
        || ClaimedSteps.GetValueOrDefault(water) is { } claimed
            && meter.thresholds.TrueForAll(step => claimed.Contains(step.id!));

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
            ? Sizes[best.ClaimedSizes].id
            : null;

    /// <summary>Takes the reward of the next size.</summary>
    public ClaimableReward? TakeSize(FishProto fish)
    {
        if (NextSize(fish) == null)
            return null;
        var best = Player.Catches.Best(fish.id!)!;
        return Reward(TakeSizes(fish, best.ClaimedSizes));
    }

    /// <summary>Takes the rewards of all sizes up to the best one.</summary>
    public ClaimableReward? TakeAllSizes(FishProto fish) =>
        NextSize(fish) == null ? null : Reward(TakeSizes(fish, Player.Catches.Best(fish.id!)!.Size));

    ClaimableReward? Reward(List<PackElementProto> cards) =>
        cards.Count > 0 ? Player.RewardBook.Make(cards, "StarMeterFish") : null;

    /// <summary>What the sizes bring that have not been paid yet, up to this one.</summary>
    public List<PackElementProto> TakeSizes(FishProto fish, int upTo)
    {
        var best = Player.Catches.Best(fish.id!)!;
        List<PackElementProto> rewards =
        [
            .. NewSizes.Rewards(World.Content, fish, best.ClaimedSizes - 1, upTo).Select(reward => reward.packElement!),
        ];
        best.ClaimedSizes = upTo + 1;
        return rewards;
    }

    /// <summary>One size after the other, the same for all species, as if the player had caught them just so.</summary>
    [Command("Adds so many stars to those of a water; below 0 it takes some away")]
    public void Add(string water, int stars)
    {
        var fishery = World.Content.Fisheries.Find(water) ?? throw new RefusedException($"no water \"{water}\"");
        var fish = World.Content.FishIn(fishery).ToList();
        int wanted = Math.Clamp(StarsIn(fishery) + stars, 0, MostStarsForSizesIn(fishery));
        while (StarsIn(fishery) < wanted)
            Player.Catches.Resize(fish.MinBy(SizeOf)!, more: true);
        while (StarsIn(fishery) > wanted)
            Player.Catches.Resize(fish.MaxBy(SizeOf)!, more: false);

        int SizeOf(FishProto each) => Player.Catches.Best(each.id!)?.Size ?? NewSizes.None;
    }

    [Command("Has the player shown what stars are for")]
    public void Explain() => Player.Send(new ShowStarMeterTutorialWindow());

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
        // Also of those that are still to be caught: the player sees what he is after.
        foreach (var fish in World.Content.FishIn(fishery))
        {
            var record = new StarMeterFishRecord { fishId = fish.id, firstSizeIdToClaimReward = NextSize(fish) };
            if (Player.Catches.Best(fish.id!) is { } best)
                record.bestSizeId = Sizes[best.Size].id;
            details.fishRecords.Add(record);
        }
        return details;
    }

    public override void Tell(PlayerInfo info)
    {
        info.wasStarMeterWindowSeen = WasSeen;
        // Also where a season is over: what was won there waits.
        foreach (var fishery in World.Content.Fisheries)
            if (Player.Travels.VisitedOf(fishery.id!) is not null)
                info.starMeterFisheryInfos.Add(Describe(fishery));
    }
}
