using System.Diagnostics.CodeAnalysis;

namespace Tarnhook.Features.Tutorials;

/// <summary>Which tutorial of the design is which: code names them by what they are for.</summary>
public sealed class FtueData
{
    /// <summary>Those of our design; what it teaches in other ways is empty.</summary>
    public static FtueData Ours { get; } =
        new()
        {
            FishingTutorialBlockData =
            [
                new("first_fish", CastStepId: "cast", HookStepId: "wait", StrikeStepId: "strike"),
            ],
            AlbumIntroductionBlockData = new("first_upgrade", LureStepId: "album", UpgradeStepId: "card"),
            LureChangeTutorialBlockData = new("other_lures", LureStepId: "lures"),
            SetNameBlockData = new("name", ["type"]),
        };

    public FtueGameIntroductionData GameIntroductionBlockData { get; init; } = new();
    public FtueMessageData[] MessageBlockData { get; init; } = [];
    public FtueFishingTutorialData[] FishingTutorialBlockData { get; init; } = [];
    public FtueSoloFishSummaryData SoloFishSummaryBlockData { get; init; } = new();
    public FtueRetentionIntroductionData RetentionIntroductionBlockData { get; init; } = new();
    public FtueRetentionGuidanceData RetentionGuidanceBlockData { get; init; } = new();
    public FtueAlbumIntroductionData AlbumIntroductionBlockData { get; init; } = new();
    public FtueEventsData EventsIntroductionData { get; init; } = new();
    public FtueStarMeterData StarMeterData { get; init; } = new();
    public FtueDuelTutorialBoardData DuelTutorialBoardBlockData { get; init; } = new();
    public FtueDuelGuidanceData[] DuelGuidanceBlockData { get; init; } = [];
    public FtueDuelTutorialData DuelTutorialBlockData { get; init; } = new();
    public FtueLureChangeTutorialData LureChangeTutorialBlockData { get; init; } = new();
    public FtueDuelPackTutorialData DuelPackTutorialBlockData { get; init; } = new();
    public FtueDuelPackGuidanceData[] DuelPackGuidanceBlockData { get; init; } = [];
    public FtueDuelPackClaimingData[] DuelPackClaimingBlockData { get; init; } = [];
    public FtueBuffUnlockTutorialData BuffUnlockTutorialBlockData { get; init; } = new();
    public FtueBuffTutorialBoardData BuffTutorialBoardBlockData { get; init; } = new();
    public FtueDuelBuffTutorialData DuelBuffTutorialBlockData { get; init; } = new();
    public FtueHookPackIntroductionData HookPackIntroductionBlockData { get; init; } = new();
    public FtueEventsTutorialBoardData EventsTutorialBoardBlockData { get; init; } = new();
    public FtueSoloFishSummaryData DuelFishSummaryBlockData { get; init; } = new();
    public FtueDuelLostSummaryData DuelLostSummaryBlockData { get; init; } = new();
    public FtueEmptyBlockData TutorialFinishedBlockData { get; init; } = new();
    public FtueGenericData SetNameBlockData { get; init; } = new();

    /// <summary>The first one with this id.</summary>
    public static bool TryGetValidBlock<T>(string blockId, T[] blocks, [NotNullWhen(true)] out T? block)
        where T : FtueBlockData
    {
        block = Array.Find(blocks, each => each.BlockId == blockId);
        return block is not null;
    }

    public abstract record FtueBlockData(string BlockId);

    public sealed record FtueGameIntroductionData(
        string BlockId = "",
        string WelcomeStepId = "",
        string FisheryStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueMessageData(string BlockId = "") : FtueBlockData(BlockId);

    public sealed record FtueFishingTutorialData(
        string BlockId = "",
        string CastStepId = "",
        string HookStepId = "",
        string StrikeStepId = "",
        string LureId = "",
        string FishingTutorialTranslationId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueSoloFishSummaryData(
        string BlockId = "",
        string SummaryStepId = "",
        string ClaimFishStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueRetentionIntroductionData(
        string BlockId = "",
        string AnimationStepId = "",
        string PackStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueRetentionGuidanceData(string BlockId = "", string ClaimPackStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueAlbumIntroductionData(
        string BlockId = "",
        string LureCardStepId = "",
        string LureStepId = "",
        string EnterUpgradeStepId = "",
        string UpgradeStepId = "",
        string EquipFishStepId = "",
        string CloseUpgradeStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueEventsData(string BlockId = "", string ClickEventsStep = "", string ClickShortcutStep = "")
        : FtueBlockData(BlockId);

    public sealed record FtueStarMeterData(string BlockId = "", string OpenStep = "", string CloseStep = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelTutorialBoardData(string BlockId = "", string TutorialBoardStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelGuidanceData(string BlockId = "", string EnterDuelStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelTutorialData(string BlockId = "", string DuelIntroStepId = "", string CastStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueLureChangeTutorialData(string BlockId = "", string LureStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelPackTutorialData(string BlockId = "", string PackStepId = "") : FtueBlockData(BlockId);

    public sealed record FtueDuelPackGuidanceData(
        string BlockId = "",
        string PackStepId = "",
        string OpenPackStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueDuelPackClaimingData(string BlockId = "", string PackStepId = "") : FtueBlockData(BlockId);

    public sealed record FtueBuffUnlockTutorialData(
        string BlockId = "",
        string PowerUpsStepId = "",
        string CastStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueBuffTutorialBoardData(string BlockId = "", string TutorialBoardStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelBuffTutorialData(
        string BlockId = "",
        string PowerUpsStepId = "",
        string CastStepId = ""
    ) : FtueBlockData(BlockId);

    public sealed record FtueHookPackIntroductionData(string BlockId = "", string PackStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueEventsTutorialBoardData(string BlockId = "", string TutorialBoardStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueDuelLostSummaryData(string BlockId = "", string SummaryStepId = "")
        : FtueBlockData(BlockId);

    public sealed record FtueEmptyBlockData(string BlockId = "") : FtueBlockData(BlockId);

    public sealed record FtueGenericData(string BlockId = "", string[]? Steps = null) : FtueBlockData(BlockId);
}

public static class FtueDataSetup
{
    /// <summary>For a design that calls its tutorials otherwise.</summary>
    public static void SetupFtueData(this FtueStateMachine machine, FtueData data) =>
        machine.NameBlockId = data.SetNameBlockData.BlockId;
}
