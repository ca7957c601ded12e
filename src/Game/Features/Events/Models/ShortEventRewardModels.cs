using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>A reward along the bar of an event.</summary>
public sealed class EventThresholdModel(EventThresholdRewardContentModel content) : UpdatableModel
{
    bool isAchieved;

    public string Id => content.Id;
    public int GoalPoints => content.Goal;
    public IReadOnlyList<PackAmountElementContentModel> Reward => content.Reward;

    /// <summary>How its kind looks; none leaves that to the reward.</summary>
    public ThresholdSetThresholdContentModel? SetContentModel => content.SetContentModel;

    public ILoadEntry? Icon =>
        SetContentModel is { Icon.IsValid: true } set ? set.Icon.ToDefaultEntry()
        : Reward.FirstOrDefault() is { } first
            ? ModelHandlers.PackModelHandlerInstance.Convert(first).IconModel?.IconEntry
        : null;

    /// <summary>The one for which the event is fished.</summary>
    public bool IsMainReward { get; private set; }
    public bool IsAchieved => isAchieved;

    public void UpdateAchieved(bool value) => UpdateValue(ref isAchieved, value);

    public void SetAsMainReward() => IsMainReward = true;
}

/// <summary>What a range of places wins.</summary>
public sealed record ShortEventRankingRewardModel(int MinRange, int MaxRange, RewardContentModel Reward) : IModel
{
    /// <summary>Of the rows that win it; empty for the usual.</summary>
    public string Color { get; init; } = "";

    public bool IsInRange(int place) => place >= MinRange && place <= MaxRange;
}

/// <param name="Place">0 for nobody's.</param>
public sealed record ShortEventRankingEntryModel(PlayerProfileModel Profile, int Place, int Points) : IModel;

/// <summary>Everybody in an event, the best first, and the player's own row.</summary>
public sealed record ShortEventRankingModel(
    IReadOnlyList<ShortEventRankingEntryModel> Ranking,
    ShortEventRankingEntryModel Me
)
{
    public ShortEventRankingModel(PlayerProfileModel profile, GetEventRankingReply reply)
        : this(
            reply.ranking.ConvertAll(entry => new ShortEventRankingEntryModel(
                new(entry.playerInfo),
                entry.place,
                entry.points
            )),
            new(profile, reply.myPlace, reply.myScore)
        ) { }
}
