using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>How duels go, as designed. Times are in seconds.</summary>
public sealed class DuelSettingsModel(DuelSettingsProto proto)
{
    public int NumberOfWaitingBoosters { get; } = proto.numberOfWaitingBoosters;
    public List<string> WaitingForOpponentTips { get; } = proto.waitingForOpponentTips;
    public int FishChooseTimeout { get; } = proto.fishChooseTimeout;
    public bool ChatEnabled { get; } = proto.duelChatEnabled;
    public float ChatShowTime { get; } = proto.duelChatShowTime;
    public bool ShowOpponentFish { get; } = proto.showOpponentFish;
    public float OpponentFishShowTime { get; } = proto.opponentFishShowTime;
    public float OpponentShowFishingFailTime { get; } = proto.opponentFishingFailShowTime;
    public float MinimalTimeBetweenChatMessages { get; } = proto.duelChatMinimalTimeBetweenMessages;
    public float TimeToShowLureHand { get; } = proto.timeToShowLureHand;
    public int MaxLevelToShowLureHand { get; } = proto.maxLevelToShowLureHand;

    /// <summary>Who has played fewer duels is shown how to choose a lure.</summary>
    public int MaxDuelNumberToShowLureHand { get; } = proto.maxDuelNumberToShowLureHand;
    public int MaxLevelToShowDuelButtonHint { get; } = proto.maxLevelToShowDuelButtonHint;
    public int TimeToShowDuelButtonHint { get; } = proto.timeToShowDuelButtonHint;

    /// <summary>With how much time left the duel can be given up; 0 for never.</summary>
    public int SecondsToDisplayButtonQuitDuel { get; } = proto.secondsToDisplayButtonQuitDuel;
    public bool AllowPrefferedFishery { get; } = proto.allowPrefferedFishery;

    /// <summary>One of the tips, whichever comes; empty where the design has none.</summary>
    public string GetWaitingForOpponentTip() =>
        WaitingForOpponentTips.Count > 0
            ? WaitingForOpponentTips[Random.Shared.Next(WaitingForOpponentTips.Count)]
            : "";
}
