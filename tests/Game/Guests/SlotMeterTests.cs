using Tarnhook.Features.Guests;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Guests;

/// <summary>How the meter of a slot machine goes from mark to mark.</summary>
public sealed class SlotMeterTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    /// <param name="marks">Their points, group after group.</param>
    /// <param name="shown">Where it stands each time a mark is reached, and in the end.</param>
    [Theory]
    [InlineData("10 20/30", false, 70, "10/10 20/20 30/30 10/0")]
    [InlineData("10 20/30", true, 70, "10/10 20/20 30/30 10/30")]
    [InlineData("10 20/30", false, 25, "10/10 15/20")]
    [InlineData("", false, 25, "25/0")]
    public void What_is_over_at_a_mark_counts_for_the_next(string marks, bool repeats, int points, string shown)
    {
        var record = new SlotMachineProto { id = "machine", repeatLastScoreRewardGroup = repeats };
        foreach (var group in marks.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            record.scoreRewardGroups.Add(new());
            foreach (var mark in group.Split(' '))
                record.scoreRewardGroups[^1].scoreRewards.Add(new() { points = int.Parse(mark) });
        }
        var meter = new SlotMachineModel(new("machine", 1), new(record), () => { }).Meter;
        List<string> seen = [];
        while (true)
        {
            meter = meter.Fill(points, out points);
            seen.Add($"{meter.Points}/{meter.Required}");
            if (meter.Next is null || meter.Points < meter.Required)
                break;
            meter = meter.GoOn();
        }
        Assert.Equal(shown, string.Join(' ', seen));
    }
}
