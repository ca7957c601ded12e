namespace Tarnhook.Features.Rewards;

/// <summary>
/// Hands out the reward that a window shows. The window stays below the packs until all are open, and closes then.
/// Should it go before, the reward is claimed without a word.
/// </summary>
sealed class RewardHandOver(RewardManager rewards, ClaimableRewardModel? reward, Action close)
{
    bool hasBegun;
    bool isOver;

    /// <param name="joy">Played first.</param>
    /// <param name="makeRoom">Called before the first pack comes.</param>
    public void Begin(Func<Task> joy, Action makeRoom)
    {
        if (hasBegun)
            return;
        hasBegun = true;
        MainThread.Forget(HandOut(joy, makeRoom));
    }

    /// <summary>The window has gone.</summary>
    public void End()
    {
        isOver = true;
        if (!hasBegun)
            rewards.SilentAutoClaim(reward);
        hasBegun = true;
    }

    async Task HandOut(Func<Task> joy, Action makeRoom)
    {
        try
        {
            await joy();
            if (!isOver)
                makeRoom();
            await rewards.ShowAndClaimAsync(reward);
        }
        finally
        {
            if (!isOver)
                close();
        }
    }
}
