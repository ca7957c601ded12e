using Tarnhook.Features.Guests;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Guests;

public sealed class SlotMachineTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(FeatureCommons.Status.ACTIVE, 1, false)]
    [InlineData(FeatureCommons.Status.APPROACHING, 0, true)]
    [InlineData(FeatureCommons.Status.FINISHED, 0, false)]
    public void Nobody_can_pull_before_a_machine_has_come_or_after_it_has_gone(
        FeatureCommons.Status status,
        int open,
        bool isExpected
    )
    {
        var machines = new AvailableSlotMachinesModel();
        var record = new SlotMachine
        {
            id = ShippedContent.Read().slotMachinesTable[0].id,
            status = status,
            timeToRefresh = 60,
        };
        machines.Update([record]);
        Assert.Equal((open, isExpected), (machines.SlotMachines.Count, machines.NextComes is not null));
        record.status = FeatureCommons.Status.ACTIVE;
        machines.Update([record]);
        Assert.Single(machines.SlotMachines);
    }
}
