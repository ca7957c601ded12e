using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A level of the player.</summary>
public sealed class LevelContentModel(LevelProto proto)
{
    public int ExpNeeded => proto.expNeeded;
    public int Index => proto.order;

    /// <summary>What reaching it brings; none for the first.</summary>
    public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId);
}

/// <summary>The players that something is for.</summary>
public sealed class LevelRangeContentModel(PlayerLevelRangeProto? proto)
{
    public int Min { get; } = proto?.min ?? 0;
    public int Max { get; } = proto?.max ?? 0;

    public bool ContainsLevel(int level) => Min <= level && level <= Max;
}

/// <summary>How stars fly into the bar when a player gains experience.</summary>
public sealed class ExpAnimationContentModel(ExpAnimationProto proto)
{
    /// <summary>The smallest gain that looks like this.</summary>
    public int MinExp => proto.expNeeded;
    public int StarsCount => proto.starsCount;
    public float StartMoveTime => proto.starMoveTime;
    public float TimeBetweenStars => proto.timeBetweenStars;
}
