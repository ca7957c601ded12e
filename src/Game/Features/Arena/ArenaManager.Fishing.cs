using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

// The water: sonar and fights.
public sealed partial class ArenaManager
{
    /// <param name="picked">One that the sonar has shown; none for whatever bites.</param>
    public void OpenMinigame(ArenaSonarFishModel? picked = null)
    {
        MinigameMainModel.PickedFish = picked;
        Game.FishingManager.StartMinigame(
            MinigameInitModel.FromArena(Game.FisheryManager.CurrentFisheryModel!),
            new ArenaMinigameFlow(Game)
        );
    }

    /// <returns>Whether a fish is on the hook.</returns>
    public async Task<bool> StartMinigame()
    {
        TurnOffSonar();
        var request = new ArenaStartFishingRequest
        {
            arenaId = InfoModel.Id,
            fishingSpotId = FishingSpotModel.CurrentFishingSpotContent.Id,
        };
        if (MinigameMainModel.PickedFish is { } picked)
            request.pickedFish = new() { fishId = picked.Id, instanceId = picked.InstanceId };
        var reply = await SendRequest<ArenaStartFishingReply>(request);
        InfoModel.Update(reply);
        ValidateArenaStatus();
        if (reply.status != ArenaStartFishingReply.Status.SUCCESS)
            return false;
        MinigameMainModel.Update(reply);
        return true;
    }

    public async Task FinishMinigame(ArenaStats stats)
    {
        var request = new ArenaFinishFishingRequest
        {
            arenaId = InfoModel.Id,
            dmgDealt = stats.TotalDamage,
            lineBreak = stats.LineBreak,
            minigameTimeMillis = stats.Duration,
            timeInComboZoneMillis = stats.TimeInComboPerfectRange,
        };
        request.critStrikes.AddRange(stats.CriticalStrikes.Select(strike => (double)strike));
        var reply = await SendRequest<ArenaFinishFishingReply>(request, blockInput: false);
        InfoModel.Update(reply);
        ValidateArenaStatus();
        if (InfoModel.Status == ArenaStatus.Active)
            MinigameMainModel.Update(reply);
        // It counts for what opens the strongest fish.
        if (reply.caughtFish is not null)
            MainThread.Forget(RefreshDashboard());
    }

    /// <summary>Looks who is there, for its price. Whoever has too little is shown where to get more.</summary>
    public async Task UseSonar()
    {
        var price = FishingSpotModel.FishingPriceModel!;
        if (
            InfoModel.Status != ArenaStatus.Active
            || !SonarModel.SonarCooldown.IsFinished
            || !CheckPrice(price.SonarPrice)
        )
            return;
        var reply = await SendRequest<ArenaSonarUseReply>(
            new ArenaSonarUseRequest
            {
                arenaId = InfoModel.Id,
                resourceId = price.SonarPriceResourceId,
                fishingSpotId = FishingSpotModel.CurrentFishingSpotContent.Id,
            }
        );
        InfoModel.Update(reply);
        if (reply.status == ArenaSonarUseReply.Status.SUCCESS)
            SonarModel.Update(reply, InfoModel);
        else
            TurnOffSonar();
        ValidateArenaStatus();
        // The server may want the price of a cast, too.
        var missing = reply.status switch
        {
            ArenaSonarUseReply.Status.MISSING_SONAR_RESOURCE => price.SonarPrice,
            ArenaSonarUseReply.Status.MISSING_FISHING_RESOURCE => price.FishingPrice,
            _ => null,
        };
        if (missing is { IsValid: true })
            Game.ShopManager.OpenResourcePopup(missing.ResourceId!);
    }

    /// <param name="manual">The player does not want any of them; else he has taken too long.</param>
    public void CancelSonar(bool manual)
    {
        TurnOffSonar();
        SendNotification(new ArenaSonarCancelRequest { arenaId = InfoModel.Id, manual = manual });
    }

    /// <summary>It stays switched on while the player can pay for it.</summary>
    void TurnOffSonar()
    {
        SonarModel.IsSonarToggled.Value &= CanPay(FishingSpotModel.FishingPriceModel!.SonarPrice);
        SonarModel.TurnOff();
    }
}
