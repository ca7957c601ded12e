/*
 * Tracks the instant catches of each fishery and whether one can be used right now.
 * InstantCatcheshModel creates a model when the server first names a fishery and updates it after
 * that. Within a model the amounts come from the server, while the flags follow a single fight:
 * Reset clears them, the Update with three flags opens the fight, and the other calls report what
 * happens in it.
 */
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>How many fish of a fishery the player can land without a fight.</summary>
public sealed class InstantCatchModel : UpdatableModel
{
    bool fightingStarted;
    /// <summary>
    /// Starts as false, so IsAvailable stays false until a fight begins without the animation or
    /// the animation ends.
    /// </summary>
    bool dreamFishingAnimationFinished;
    bool enabled = true;

    public int Amount { get; set; }
    public int MaxAmount { get; set; }

    /// <summary>The last catch has brought one more, which the screen has not shown yet.</summary>
    public bool AnimateGained { get; set; }
    public bool Used { get; set; }
    public bool IsAvailable => IsActive && !Used && !fightingStarted && dreamFishingAnimationFinished;
    public bool IsActive => enabled && Amount >= 1;
    public bool IsFull => Amount >= MaxAmount;

    public void Update(InstantCatchInfo info)
    {
        Amount = info.amount;
        MaxAmount = info.maxAmount;
        NotifyChanged();
    }

    /// <summary>A new fight begins.</summary>
    public void Update(bool instantCatchGained, bool instantCatchBlocked, bool dreamFishingTriggered)
    {
        AnimateGained = instantCatchGained;
        enabled = !instantCatchBlocked;
        // With no animation to wait for, it counts as finished at once.
        dreamFishingAnimationFinished = !dreamFishingTriggered;
        NotifyChanged();
    }

    public void MarkGainedAnimated() => AnimateGained = false;

    public void MarkInstantCatchUsed()
    {
        Used = true;
        NotifyChanged();
    }

    public void OnDreamFishingAnimationFinished()
    {
        dreamFishingAnimationFinished = true;
        NotifyChanged();
    }

    public void NotifyMinigameStatusChanged(MinigameStatus status)
    {
        // Other states change nothing, so once the fight has started the catch stays unavailable
        // until Reset.
        if (status != MinigameStatus.FIGHTING)
            return;
        fightingStarted = true;
        NotifyChanged();
    }

    /// <summary>
    /// Belongs before the Update that opens the next fight: called after it, it would clear the
    /// finished animation again and block the catch. Amounts and the enabled flag stay, and nobody
    /// is notified.
    /// </summary>
    public void Reset()
    {
        AnimateGained = false;
        Used = false;
        fightingStarted = false;
        dreamFishingAnimationFinished = false;
    }
}

/// <summary>The instant catches of each fishery.</summary>
public sealed class InstantCatcheshModel : IDisposable
{
    readonly Dictionary<string, InstantCatchModel> instantCatches = [];

    /// <summary>None for a fishery that the server has not spoken of.</summary>
    public InstantCatchModel? GetInstantCatch(string fisheryId) => instantCatches.GetValueOrDefault(fisheryId);

    public void Update(PlayerInfo info)
    {
        foreach (var entry in info.instantCatches)
        {
            // A known fishery keeps its model, so references and listeners handed out earlier stay
            // good.
            if (!instantCatches.TryGetValue(entry.fisheryId, out var model))
                model = instantCatches[entry.fisheryId] = new();
            model.Update(entry);
        }
    }

    public void Dispose()
    {
        foreach (var model in instantCatches.Values)
            model.Dispose();
    }
}
