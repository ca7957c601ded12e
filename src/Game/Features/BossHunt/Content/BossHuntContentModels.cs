using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>One hunt, as the server tells it when it is first seen.</summary>
public sealed class BossHuntContentModel(BossHuntDynamicModel proto)
{
    public string Id => proto.id;

    /// <summary>Has a place for the name of a boss.</summary>
    public string TitleId => proto.titleId;
    public string DescriptionId => proto.descriptionId;
    public string TicketResourceId => proto.ticketResourceId;
    public IReadOnlyList<string> RareBossesIds { get; } = [.. proto.rareBossIds];
    public AssetBundleEntryModel? Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public AssetBundleEntryModel? Thumbnail { get; } = AssetBundleEntryModel.Create(proto.thumbnail);

    /// <summary>Its place among the events that are shown.</summary>
    public int Priority => proto.priority;
    public BossHuntSegmentContentModel Segment { get; } = new(proto.segment ?? new());
}

/// <summary>The hunt as it is made for players like this one.</summary>
public sealed class BossHuntSegmentContentModel(BossHuntSegmentDynamicModel proto)
{
    public string Id => proto.id;

    /// <summary>Empty where there is none.</summary>
    public string BossPassId => proto.bossPassId;
    public BossHuntIntroductionContentModel Introduction { get; } = new(proto.introduction ?? new());
    public IReadOnlyList<string> SectionIds => proto.sectionIds;
}

/// <summary>What the player reads before his first step.</summary>
public sealed class BossHuntIntroductionContentModel(BossHuntIntroductionDynamicModel proto)
{
    public string TitleId => proto.titleId;
    public string DescriptionId => proto.descriptionId;
    public string FeaturedBossId => proto.featuredBossId;

    /// <summary>For joining.</summary>
    public string RewardId => proto.rewardId;

    /// <summary>What the path brings.</summary>
    public string FeaturedRewardsId => proto.featuredRewardsId;
}

/// <summary>A stretch of the path, with a boss at its end.</summary>
public sealed class BossHuntSectionContentModel(BossHuntSectionDynamicModel proto)
{
    public string Id => proto.id;

    /// <summary>It begins anew each time when it is done, further up.</summary>
    public bool Repeatable => proto.repeatable;
    public string FeaturedBossId => proto.featuredBossId;

    /// <summary>How the water paints it there; empty for as it is.</summary>
    public string FeaturedBossMaterialId => proto.featuredBossMaterialId;
    public IReadOnlyList<string> Bosses => proto.bosses;
    public IReadOnlyList<BossHuntMilestoneContentModel> Milestones { get; } =
    [.. proto.milestones.Select(milestone => new BossHuntMilestoneContentModel(milestone))];

    /// <summary>From the smallest to the largest.</summary>
    public IReadOnlyList<BossHuntBetContentModel> Bets { get; } =
    [.. proto.bets.Select(bet => new BossHuntBetContentModel(bet))];
    public AssetBundleEntryModel? Background { get; } = AssetBundleEntryModel.Create(proto.background);
}

/// <summary>Something to reach on the way.</summary>
public sealed class BossHuntMilestoneContentModel(BossHuntSectionMilestoneDynamicModel proto)
{
    public string Id => proto.id;

    /// <summary>When the player comes along for the first time.</summary>
    public int Points => proto.points;
    public string FreeRewardId => proto.freeRewardId;
    public string BossPassRewardId => proto.bossPassRewardId;

    /// <summary>Along the stretch, from 0 to 1.</summary>
    public float DisplayPositionX => proto.displayPositionX;
}

/// <summary>More tickets for more points.</summary>
public sealed class BossHuntBetContentModel(BossHuntSectionBetDynamicModel proto)
{
    public string Id => proto.id;
    public string ResourceId => proto.resourceId;
    public int ResourceCost => proto.resourceCost;
    public float ScoreMultiplier => proto.scoreMultiplier;
}
