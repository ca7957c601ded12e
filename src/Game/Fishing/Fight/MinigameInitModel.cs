using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

public enum MinigameType
{
    NORMAL = 0,

    /// <summary>Another try after a lost fish, free or paid.</summary>
    RESTART = 1,
    BOSS = 2,
}

/// <summary>What a fight counts for besides itself: a duel, a round, a hunt.</summary>
public interface IFightContest : IModel
{
    /// <summary>Against other players.</summary>
    bool IsPvP { get; }

    /// <summary>The outcome may lead straight to the next cast; else it leads back to where the fight began.</summary>
    bool CanCastAgain => false;

    /// <summary>Nobody casts any more; what is on a hook still counts.</summary>
    bool IsTimeOver => false;

    /// <summary>Where only the player's best catch of a species counts: its points. Mostly each counts.</summary>
    int BestOf(FishContentModel species) => 0;

    /// <summary>For who has just lost a fish: why that is not the end of it. Mostly there is nothing to say.</summary>
    string Comfort => "";
}

/// <summary>What a screen hands over to start a fight.</summary>
public sealed class MinigameInitModel
{
    MinigameInitModel(FisheryModel fishery, MinigameContentModel? minigame) =>
        (Fishery, Minigame, InstantCatch) = (
            fishery,
            minigame,
            fishery.Player.GetInstantCatch(fishery.Id) ?? new InstantCatchModel()
        );

    /// <summary>None for the one that the player has chosen.</summary>
    public MinigameContentModel? Minigame { get; }
    public MinigameType Type { get; private init; }
    public FisheryModel Fishery { get; }
    public InstantCatchModel InstantCatch { get; }
    public SinglePriceContentModel? StartPrice { get; private init; }
    public IFightContest? Contest { get; private init; }

    /// <summary>Said before the fish bites, as before a boss; mostly nothing.</summary>
    public string? EntranceTextId { get; init; }

    /// <summary>A fight of the arena counts for itself alone.</summary>
    public static MinigameInitModel FromArena(FisheryModel fishery, MinigameContentModel? minigame = null) =>
        new(fishery, minigame);

    public static MinigameInitModel FromBossHunt(
        FisheryModel fishery,
        string? entranceTextId = null,
        MinigameContentModel? minigame = null
    ) => new(fishery, minigame) { EntranceTextId = entranceTextId };

    public static MinigameInitModel FromMainScreen(FisheryModel fishery, MinigameContentModel? minigame = null) =>
        new(fishery, minigame);

    /// <summary>From the screen of a match, a round or a hunt.</summary>
    public static MinigameInitModel FromContest(
        FisheryModel fishery,
        IFightContest contest,
        MinigameContentModel? minigame = null
    ) => new(fishery, minigame) { Contest = contest };

    /// <summary>The next cast, for the same contest.</summary>
    public static MinigameInitModel CastAgain(MinigameModel minigame) =>
        new(WaterAfter(minigame), null) { Contest = minigame.Contest };

    /// <summary>The one of the last fight may have closed meanwhile.</summary>
    static FisheryModel WaterAfter(MinigameModel minigame) =>
        Game.Instance?.FisheryManager.CurrentFisheryModel ?? minigame.Fishery;

    /// <summary>The same fish once more.</summary>
    public static MinigameInitModel FromRestart(MinigameModel minigame, SinglePriceContentModel? price) =>
        new(WaterAfter(minigame), minigame.Content)
        {
            Type = MinigameType.RESTART,
            StartPrice = price,
            Contest = minigame.Contest,
        };
}
