using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>For developers: the server of everybody else refuses all of this.</summary>
public sealed partial class LureManager
{
    public async Task DebugAddLure(string lureId, int amount) =>
        await SendRequest<DebugAddLureReply>(new DebugAddLureRequest { lureId = lureId, amount = amount });

    public async Task DebugMaxLure(string fisheryId, string lureId) =>
        await SendRequest<DebugMaxLureReply>(new DebugMaxLureRequest { fisheryId = fisheryId, lureId = lureId });

    public async Task DebugMaxAllLures(string fisheryId) =>
        await SendRequest<DebugMaxAllLuresReply>(new DebugMaxAllLuresRequest { fisheryId = fisheryId });

    /// <summary>Each by one level, with the copies and the money for it.</summary>
    public void DebugUpgradeLuresForFree(IEnumerable<LureModel> lures)
    {
        foreach (var lure in lures)
            if (lure.NextUpgrade?.UpgradePrice.DefaultPrice is { } price)
            {
                MainThread.Forget(DebugAddLure(lure.Id, lure.NextUpgrade.FusionQuantity));
                Game.ConnectionManager.SendData(
                    new AddResourceRequest
                    {
                        resourceType = new() { id = price.ResourceType.ToString() },
                        amount = (uint)price.Price,
                    }
                );
                RequestUpgradeLure(lure, price, null, null);
            }
    }

    /// <summary>One of each that the player has not.</summary>
    [Cheat(CheatTab.DEBUG, 40, "ADD ALL LURES")]
    public void AddAllLures() => SendNotification(new AddAllLuresRequest());

    static IEnumerable<string> LureIds => LiveContent.AllLures.Select(lure => lure.Id).Order();

    /// <summary>It is there and can be used for so long.</summary>
    [Cheat(CheatTab.FEATURES, 67, "LURE FOR A TIME")]
    public void LimitLure([From(nameof(LureIds))] string lureId, int seconds = 300) =>
        Game.PlayerManager.Player.Backpack.Update([
            new TimeLimitedLureInfo
            {
                lureId = lureId,
                isVisible = true,
                isUsable = true,
                isReceivable = true,
                visibilityChangeIn = seconds,
                usabilityChangeIn = seconds,
                receivabilityChangeIn = seconds,
            },
        ]);
}
