using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

// For makers.
public sealed partial class FishingManager
{
    static IEnumerable<string> FishIds => LiveContent.AllFish.Select(fish => fish.Id).Order();

    [Cheat(CheatTab.DEBUG, 9, "ADD INST. CATCH")]
    public void AddInstantCatch(int amount = 10) => SendNotification(new AddInstantCatchRequest { amount = amount });

    /// <summary>Every bite is this fish, until it is cleared.</summary>
    /// <param name="points">0 for those of its weight.</param>
    [Cheat(CheatTab.DEBUG, 24, "SET NEXT FISH")]
    public void SetNextFish([From(nameof(FishIds))] string fishId, float weight = 5, int points = 0)
    {
        var fish = new ForcedFishData { fishId = fishId, weight = weight };
        if (points != 0)
            fish.score = points;
        SendNotification(new SetForcedFish { forcedFishData = fish });
    }

    [Cheat(CheatTab.DEBUG, 25, "CLEAR NEXT FISH")]
    public void ClearNextFish() => SendNotification(new ClearForcedFish());

    [Cheat(CheatTab.MINIGAME, 1, "START")]
    public void StartNewMinigame()
    {
        if (Game.FisheryManager.CurrentFisheryModel is not { } fishery)
            throw new CheatException("The player is at no water yet");
        Game.KilnReporter.Show(false);
        StartMinigame(MinigameInitModel.FromMainScreen(fishery));
    }
}
