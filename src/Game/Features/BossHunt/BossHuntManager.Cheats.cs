using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

// For makers: all hunts that are known.
public sealed partial class BossHuntManager
{
    [Cheat(CheatTab.DEBUG, 18, "ADD BOSS PASS")]
    public void AddBossPass() => Game.Command("BossHunts.GivePass");

    [Cheat(CheatTab.DEBUG, 19, "ADD BH TICKETS")]
    public void AddBHTickets(int amount = 30)
    {
        foreach (var ticket in AllEvents.Select(hunt => hunt.BossHuntModel.TicketResourceModel.Id).Distinct())
            Game.PlayerManager.SetEC(ticket, amount);
    }

    [Cheat(CheatTab.DEBUG, 20, "ADD BH POINTS")]
    public void AddBHPoints(int points = 30)
    {
        foreach (var hunt in AllEvents)
            SendNotification(new DebugBossHuntGivePoints { bossHuntId = hunt.Id, points = points });
    }
}
