using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Account;

// For makers. From the first row on it is no server that answers.
public sealed partial class EmailAcquisitionManager
{
    GetPlayerEmailStubProcessor? answers;

    [Cheat(CheatTab.FEATURES, 63, "Show Get Email Window")]
    public string ShowGetEmailWindow() => Pretend(new ShowGetEmailWindowMessage());

    [Cheat(CheatTab.FEATURES, 64, "Show Verify Window")]
    public string ShowVerifyWindow(bool withProfile = false, bool withButton = false)
    {
        var told = Pretend(new ShowVerifyWindowRequest());
        (answers!.AsksWithProfile, answers.AsksWithButton) = (withProfile, withButton);
        return told;
    }

    string Pretend(ProtoMessage message)
    {
        if (answers is null)
            Game.ConnectionManager.Add(answers = new(() => Game.Reward()));
        Game.KilnReporter.Pretend(message);
        return $"The address is {GetPlayerEmailStubProcessor.Address}, the code {GetPlayerEmailStubProcessor.Code}, "
            + $"or {GetPlayerEmailStubProcessor.CodeWithReward} with a reward";
    }
}
