using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rewards;

/// <summary>The meter for helpers, as another server tells of it.</summary>
public sealed class BuffMeterTests : IDisposable
{
    sealed class Clock : ITimerManager
    {
        public List<float> Alarms { get; } = [];
        public float CurrentTime { get; set; }

        public void SetTimeSource(Func<float> timeSource) { }

        public int AddTask(ITimerTask task)
        {
            Alarms.Add(task.Delay);
            return Alarms.Count;
        }

        public void RemoveTask(int id) => Alarms.Clear();
    }

    readonly Clock clock = new();
    readonly BuffMeterModel meter = new();

    public BuffMeterTests()
    {
        Timer.RegisterTimer(clock);
        LiveContent.Init(ShippedContent.Read());
    }

    public void Dispose()
    {
        meter.BuffMeterPreviewModel.Dispose();
        LiveContent.Reset();
        Timer.UnregisterTimer();
    }

    [Fact]
    public void It_is_over_only_when_the_server_has_said_when()
    {
        meter.Update(new() { buffMeterId = "helpers", endsInSeconds = 60 });
        Assert.Equal([62], clock.Alarms);
        meter.Update(new() { buffMeterId = "helpers" });
        Assert.Empty(clock.Alarms);
    }

    [Fact]
    public void An_offer_that_is_no_longer_sold_takes_no_reward_with_it()
    {
        meter.OnFinished(
            new()
            {
                buffMeterId = "helpers",
                claimedThresholds =
                {
                    new BuffMeterClaimedThresholdInfo { paidThresholdOfferId = "gone" },
                    new BuffMeterClaimedThresholdInfo { paidThresholdOfferId = "meter.helpers" },
                },
            }
        );
        Assert.Equal([false, true], meter.ThresholdsToClaim.Select(each => each.HasPaidReward));
        Assert.True(meter.IsFinished);
    }
}
