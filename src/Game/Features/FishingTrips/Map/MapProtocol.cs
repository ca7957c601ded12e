namespace Tarnhook.Features.FishingTrips;

/// <summary>All that an open map and its window say to each other. Fields are named with the border around the map.</summary>
public sealed class MapProtocol
{
    /// <summary>From, to: the boat sets off, or has been stopped on its way.</summary>
    public OrderedDelegate<FieldPosition, FieldPosition> PlayerMoved { get; } = new();

    /// <summary>A task or reward was tapped; whether the boat lies beside it, or will when it has arrived.</summary>
    public OrderedDelegate<FieldPosition, bool> ActionFieldClicked { get; } = new();
    public OrderedDelegate OtherFieldClicked { get; } = new();

    /// <summary>The boat has come to tasks that are done.</summary>
    public OrderedDelegate<IEnumerable<string>> CompletedTargetsSeen { get; } = new();
    public OrderedDelegate<bool> PlayerInRangeOfMainTarget { get; } = new();

    /// <summary>The boat may get to more than before.</summary>
    public OrderedDelegate ReachChanged { get; } = new();

    /// <summary>Has the map show how a reward is fetched; the action runs when it has.</summary>
    public OrderedDelegate<string, Action> ClaimReward { get; } = new();

    /// <summary>Has the map show that a task has begun.</summary>
    public OrderedDelegate<string> ActivateTarget { get; } = new();

    /// <summary>Sends the boat to a task.</summary>
    public OrderedDelegate<string> GoToTarget { get; } = new();

    /// <summary>By so many levels; less is nearer.</summary>
    public OrderedDelegate<int> ChangeZoom { get; } = new();
    public OrderedDelegate<int> OnZoomLevelChanged { get; } = new();

    /// <summary>For developers: the boat has jumped.</summary>
    public OrderedDelegate<FieldPosition> DebugPlayerMoved { get; } = new();

    public void Clear()
    {
        foreach (
            var each in (BaseOrderedDelegate[])
                [
                    PlayerMoved,
                    ActionFieldClicked,
                    OtherFieldClicked,
                    CompletedTargetsSeen,
                    PlayerInRangeOfMainTarget,
                    ReachChanged,
                    ClaimReward,
                    ActivateTarget,
                    GoToTarget,
                    ChangeZoom,
                    OnZoomLevelChanged,
                    DebugPlayerMoved,
                ]
        )
            each.ClearListeners();
    }
}
