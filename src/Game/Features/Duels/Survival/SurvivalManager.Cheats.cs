using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

// For makers.
public partial class SurvivalManager
{
    [Cheat(CheatTab.DEBUG, 34, "SET SS LIVES")]
    public void SetSSLives(int lives = 100) => SendNotification(new SurvivalSetLivesRequest { lives = lives });

    [Cheat(CheatTab.DEBUG, 35, "ADD SS PROGRESS")]
    public void AddSSProgress(int progress = 1) =>
        SendNotification(new DebugAddSkirmishProgressRequest { survivalSkirmishId = Model.Id, progress = progress });
}
