using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Features.BossHunt;

/// <summary>How a fight with a boss has ended.</summary>
public sealed record BossHuntMinigameOutcomeModel(
    bool Success,
    float BetMultiplier,
    float BossPassMultiplier,
    uint TotalScore,
    uint ProgressionScore,
    BossHuntBossContentModel Boss,
    IReadOnlyList<BossHuntMinigameMedalModel> Medals,
    BossCollectionModel? Collection,
    bool IsNewBoss,
    BossHuntNewBossMedalModel NewBossMedalModel
) : IModel
{
    /// <summary>Of the fish as it hung there, in kilograms.</summary>
    public float Weight { get; init; }

    /// <summary>Why it got away; empty for a catch.</summary>
    public string Reason { get; init; } = "";
}

/// <summary>An honour that the fight has won.</summary>
public sealed class BossHuntMinigameMedalModel(BossHuntBossMedalContentModel content) : IModel
{
    public string TitleId => content.TitleId;
    public string SubtitleId => content.SubtitleId;
    public Colour TextColor => content.TextColor;
    public Colour TextGradientColor => content.TextGradientColor;
    public Colour ShadowColor => content.ShadowColor;
    public AssetBundleEntryModel Icon => content.Icon;
}

/// <summary>For a boss that was never caught before.</summary>
public sealed record BossHuntNewBossMedalModel(string RibbonTextId, string MainTextId, AssetBundleEntryModel TrophyIcon)
    : IModel;

/// <summary>What a hunt is about, and what it brings.</summary>
public sealed class BossHuntIntroductionModel(
    BossHuntModel hunt,
    RewardContentModel? featuredReward,
    PackAmountElementContentModel? joinReward,
    TimeModel? endTime
) : IModel
{
    public BossHuntModel BossHuntModel => hunt;
    public BossHuntIntroductionContentModel IntroductionContent => hunt.SegmentContentModel.Introduction;
    public RewardContentModel? FeaturedReward => featuredReward;

    /// <summary>For joining.</summary>
    public PackAmountElementContentModel? JoinReward => joinReward;
    public TimeModel? EndTime { get; set; } = endTime;
}
