using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

// For makers.
public sealed partial class SlotMachineManager
{
    IEnumerable<string> Currencies =>
        AvailableMachines
            .SlotMachines.SelectMany(machine => machine.TopBarResources)
            .Distinct()
            .Except(["HARD_CURRENCY", "SOFT_CURRENCY"])
            .Select(Player.PlayerManager.NameOfCurrency);

    [Cheat(CheatTab.DEBUG, 46, "ADD SLOT MACHINE CURRENCY")]
    public void AddCurrency([From(nameof(Currencies))] string currency, int amount = 1000) =>
        Game.PlayerManager.SetEC(currency, amount);

    IEnumerable<string> MachineIds => AvailableMachines.SlotMachines.Select(machine => machine.Id.Id);

    [Cheat(CheatTab.FEATURES, 14, "CLAIM ALL THRESHOLDS")]
    public async Task ClaimAllSlotThresholdsRewards([From(nameof(MachineIds))] string machineId)
    {
        var machine =
            AvailableMachines.SlotMachines.Find(each => each.Id.Id == machineId)
            ?? throw new CheatException("No slot machine is here just now");
        var reply = await SendRequest<DebugClaimAllThresholdsReply>(
            new DebugClaimAllThresholdsRequest { instanceId = machine.Id.InstanceId }
        );
        Game.KilnReporter.Show(false);
        Game.RewardManager.ShowAndClaim(reply.scoreRewards);
        await Refresh();
    }
}
