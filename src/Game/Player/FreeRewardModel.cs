using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>How many packs wait for the player for nothing, and when the next one comes.</summary>
public sealed class FreeRewardModel(FreeRewardContentModel content)
    : TranslatableContentItemModel<FreeRewardContentModel>(content)
{
    float nextRewardTimestamp;

    /// <summary>On the game clock.</summary>
    public float NextRewardTimestamp
    {
        get => nextRewardTimestamp;
        set => UpdateValue(ref nextRewardTimestamp, value);
    }

    /// <summary>No more than so many pile up.</summary>
    public int MaxAmount => ContentItem.MaxAmount;
    public float TimeToDeliver => nextRewardTimestamp - Timer.TimeFromStart;
    public bool IsWaitingForDelivery => TimeToDeliver > 0;

    public void Update(FreeReward record)
    {
        Lock();
        Amount = record.availableNumber;
        NextRewardTimestamp = Timer.TimeFromStart + record.timeToNextReward;
        Unlock();
    }
}
