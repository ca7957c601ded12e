using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.Village;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>Sums that the whole village shares.</summary>
public static class VillageHelper
{
    public static int CalculateValueWithLinearDropoff(
        float fullValue,
        float fullDuration,
        float secondsLeft,
        int updateEverySeconds
    ) => SpeedUp.Price(fullValue, fullDuration, secondsLeft, updateEverySeconds);

    /// <summary>The entry of the level to be reached next; at the end the last one.</summary>
    public static int GetNextStatsIndex(int level, int count) => Math.Min(Math.Max(level, 0), count - 1);

    public static float GetSafeProgress(float value, float maxValue) => maxValue == 0 ? 0 : value / maxValue;
}

/// <summary>Lets the price for ending a job at once fall while the job goes on, a step at a time.</summary>
public sealed class PriceUpdater : UpdatableModel
{
    readonly PriceModel price;
    readonly TimeCounterModel timer;
    readonly int updateEverySeconds;
    readonly TimerTask updatePriceTask;
    float fullPrice;
    float duration;

    public PriceUpdater(PriceModel price, TimeCounterModel timer, int updateEverySeconds)
    {
        (this.price, this.timer, this.updateEverySeconds) = (price, timer, updateEverySeconds);
        updatePriceTask = TimerTask.Create(Step, "PriceUpdaterTimer", this);
    }

    /// <summary>A new job: until the next step the server's price is shown, or that of the design where it names none.</summary>
    public void Update(SinglePrice? told, SinglePriceContentModel full, float duration)
    {
        if (told is null && timer.IsAchieved)
            return;
        (fullPrice, this.duration) = (full.Price, duration);
        if (told is not null)
            price.Update(told);
        else
            price.Update(PriceNow, full.ResourceType.Id);
        SetPriceUpdateTimer();
    }

    int PriceNow =>
        timer.IsAchieved
            ? 0
            : VillageHelper.CalculateValueWithLinearDropoff(fullPrice, duration, timer.SecondsLeft, updateEverySeconds);

    void SetPriceUpdateTimer()
    {
        updatePriceTask.Cancel();
        // Without steps the server's price stays.
        if (!timer.IsAchieved && updateEverySeconds > 0)
            // A job mostly begins with whole steps before it, and a timer without time would never ring.
            updatePriceTask.Schedule(
                timer.SecondsLeft % updateEverySeconds is > 0 and var rest ? rest : updateEverySeconds
            );
    }

    void Step()
    {
        price.Update(PriceNow);
        SetPriceUpdateTimer();
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        updatePriceTask.Dispose();
    }
}
