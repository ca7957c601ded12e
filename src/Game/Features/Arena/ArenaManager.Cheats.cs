using Tarnhook.Debug;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Arena;

// For makers.
public sealed partial class ArenaManager
{
    bool isCaughtInstantly;

    IEnumerable<string> FishIds => InfoModel.Fish.Select(fish => fish.Id);

    [Cheat(CheatTab.FEATURES, 44, "ADD SONAR CURR")]
    public void SetArenaSonar(int amount = 550) => Add(Prices.SonarPrice, amount);

    [Cheat(CheatTab.FEATURES, 45, "ADD SPINNER CURR")]
    public void SetArenaSpinner(int amount = 1000) => Add(Prices.FishingPrice, amount);

    [Cheat(CheatTab.FEATURES, 46, "ADD ROD CURR")]
    public void SetArenaRodCurrency(int amount = 1000) => Add(RodModel.UpgradePrice, amount);

    [Cheat(CheatTab.FEATURES, 47, "SHOW TUTORIAL ON NEXT ENTRY")]
    public void ShowArenaTutorialOnNextEntry() => Prefs.Set("arenaOpenedTutorialOnFirstEnter", 0);

    [Cheat(CheatTab.FEATURES, 48, "RESET ROD")]
    public async Task ArenaResetRod()
    {
        Need();
        await ResetRod();
    }

    /// <summary>It bites next.</summary>
    [Cheat(CheatTab.FEATURES, 50, "SET FISH")]
    public async Task SetArenaFish([From(nameof(FishIds))] string fishId)
    {
        Need();
        await SendRequest<ArenaCatchFishDebugReply>(new ArenaCatchFishDebugRequest { fishId = fishId });
    }

    [Cheat(CheatTab.FEATURES, 51, "ARENA INTA CATCH")]
    public bool ToggleArenaInstantCatch()
    {
        SetInstantKill(!isCaughtInstantly);
        return isCaughtInstantly = !isCaughtInstantly;
    }

    /// <summary>Fishes once without a fight; whether fish are caught at once stays as it was.</summary>
    [Cheat(CheatTab.FEATURES, 52, "VEDIV SELECTED FISH")]
    public async Task InstantCatchArenaFish()
    {
        Need();
        SetArenaSpinner(1);
        SetInstantKill(true);
        try
        {
            var start = await SendRequest<ArenaStartFishingReply>(
                new ArenaStartFishingRequest
                {
                    arenaId = InfoModel.Id,
                    fishingSpotId = FishingSpotModel.CurrentFishingSpotContent.Id,
                }
            );
            if (start.status != ArenaStartFishingReply.Status.SUCCESS)
                throw new CheatException($"No fish: {start.status}");
            var finish = await SendRequest<ArenaFinishFishingReply>(
                new ArenaFinishFishingRequest { arenaId = InfoModel.Id, minigameTimeMillis = 0 }
            );
            InfoModel.Update(finish);
            MinigameMainModel.Update(finish);
        }
        finally
        {
            SetInstantKill(isCaughtInstantly);
        }
    }

    ArenaFishingPriceModel Prices
    {
        get
        {
            Need();
            return FishingSpotModel.FishingPriceModel!;
        }
    }

    void Need()
    {
        if (InfoModel.Id is not { Length: > 0 } || FishingSpotModel.FishingPriceModel is null)
            throw new CheatException("Open the arena first; Arenas.Call begins one");
    }

    void Add(PriceModel? price, int amount) =>
        Game.PlayerManager.SetEC(price?.ResourceId ?? throw new CheatException("That has no price now"), amount);

    void SetInstantKill(bool isOn)
    {
        if (isOn)
            SendNotification(new ArenaInstantKillDebugNotification());
        else
            SendNotification(new ArenaDisableInstantKillDebugNotification());
    }
}
