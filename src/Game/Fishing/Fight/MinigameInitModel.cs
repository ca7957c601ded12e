using Tarnhook.Content;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

public enum MinigameType
{
    NORMAL = 0,

    /// <summary>Another try after a lost fish, free or paid.</summary>
    RESTART = 1,
    BOSS = 2,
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

    public static MinigameInitModel FromMainScreen(FisheryModel fishery, MinigameContentModel? minigame = null) =>
        new(fishery, minigame);

    public static MinigameInitModel FromRestart(MinigameModel minigame, SinglePriceContentModel? price) =>
        new(minigame.Fishery, minigame.Content) { Type = MinigameType.RESTART, StartPrice = price };
}
