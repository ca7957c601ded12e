namespace Tarnhook.Features.Rewards;

/// <summary>
/// Hands out the rewards that a window shows. The window stays below the packs until all are open, and closes then.
/// Should it go before, because the player is led elsewhere, they open there.
/// </summary>
sealed class RewardHandOver(RewardManager manager, IReadOnlyList<ClaimableRewardModel> rewards, Action close)
{
    bool hasBegun;
    bool isOver;

    public RewardHandOver(RewardManager manager, ClaimableRewardModel? reward, Action close)
        : this(manager, reward is null ? [] : [reward], close) { }

    /// <summary>Only once, however often it is asked for.</summary>
    /// <param name="joy">Played first.</param>
    /// <param name="makeRoom">Called before the first pack comes.</param>
    public void Begin(Func<Task> joy, Action makeRoom, bool showPacks = true)
    {
        if (hasBegun)
            return;
        hasBegun = true;
        MainThread.Forget(HandOut(joy, makeRoom, showPacks));
    }

    /// <summary>The window has gone.</summary>
    public void End()
    {
        isOver = true;
        if (!hasBegun)
            manager.ShowAndClaim(rewards);
        hasBegun = true;
    }

    async Task HandOut(Func<Task> joy, Action makeRoom, bool showPacks)
    {
        try
        {
            await joy();
            if (!isOver)
                makeRoom();
            if (showPacks)
            {
                await manager.Claims.ClaimMainParts(rewards);
                await manager.Claims.Claim(rewards, ClaimShows.Packs);
            }
            else
                await manager.ClaimAtOnce(rewards);
        }
        finally
        {
            if (!isOver)
                close();
        }
    }
}
