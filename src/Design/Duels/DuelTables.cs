using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Duels;

/// <summary>Writes how duels are found, fought and paid.</summary>
sealed class DuelTables : IContentPart
{
    /// <summary>A pack each day for who has fished four or five duels.</summary>
    const int HooksForPack = 12;

    static readonly string[] tips =
    [
        "A heavy fish and a good combo win, not numbers.",
        "A fish on the hook when time is up still counts.",
        "Your opponent fishes for two species as well: keep an eye on both.",
        "A quick hello never hurt anybody.",
    ];

    public void Write(ContentDraft draft)
    {
        draft.Root.duelSettings = new()
        {
            numberOfWaitingBoosters = 1,
            fishChooseTimeout = 10,
            duelChatEnabled = true,
            duelChatShowTime = 3,
            duelChatMinimalTimeBetweenMessages = 4,
            showOpponentFish = true,
            opponentFishShowTime = 3,
            opponentFishingFailShowTime = 2,
            maxDuelNumberToShowLureHand = 2,
            // Counted from the end: the first seconds belong to the first cast.
            secondsToDisplayButtonQuitDuel = 100,
            allowPrefferedFishery = true,
            duelMatchOnActiveFishery = true,
            limitPointsLossToLeague = true,
            eloDivisior = 400,
            pointsGainRange = Range(10, 40),
            pointsLossRange = Range(5, 30),
            duelRankingTopSize = 50,
            // From the search to the last fish.
            endLeagueLockTime = 240,
            duelRewardOrder = "packs",
            // Then a beginner comes, and soon.
            loseStreakMatching = new()
            {
                enabled = true,
                loseStreak = 5,
                matchingTime = 2,
            },
        };
        // Royales and skirmishes have a pace of their own; for now it is the same.
        draft.Root.chatSettings = new()
        {
            showBubbleTime = draft.Root.duelSettings.duelChatShowTime,
            minimalTimeBetweenChatMessages = draft.Root.duelSettings.duelChatMinimalTimeBetweenMessages,
            helpMessage = new(),
        };
        // Whoever loses may see why: the other one's lure was better.
        draft.Root.abOptions.Add(new() { id = "duelShowLureLevel", value = "true" });
        draft.Root.abOptions.Add(new() { id = "duelShowBonusesInfo", value = "true" });
        draft.Root.abOptions.Add(new() { id = "duelHookAmountNewCalculationEnabled", value = "true" });
        draft.Root.settings!.duelBoosterRequiredAnchors = HooksForPack;
        draft.Pack("duel.hooks", Reward(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1));
        draft.Pack("duel.coins", Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 1));
        foreach (var (index, tip) in tips.Index())
            draft.Root.duelSettings.waitingForOpponentTips.Add(draft.Text($"duels.tip.{index + 1}", tip));
    }
}
