/*
 * Lets a maker add progress to one of the packs in the panel; it only sends a request and changes
 * no model here.
 */
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

// For makers.
public sealed partial class ClanPacksManager
{
    IEnumerable<string> PackIds => ClanPacksPanelModel.SlotModels.Select(pack => pack.ContentModel.PackId);

    [Cheat(CheatTab.DEBUG, 16, "ADD CP PROGRESS")]
    public void AddClanPackProgress([From(nameof(PackIds))] string packId, int amount = 10)
    {
        // Stops an empty id before a request goes out.
        if (packId.Length == 0)
            throw new CheatException("The clan fills no pack just now");
        SendNotification(new DebugContributeToClanPackRequest { packId = packId, amountToAdd = amount });
    }
}
