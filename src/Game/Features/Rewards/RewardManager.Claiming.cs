using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

// Claims rewards without a window for their loose things: whoever asks has shown those already.
public partial class RewardManager
{
    RewardClaims claims = null!;
    PartClaims parts = null!;

    /// <summary>Granted before the player came. Each is there once.</summary>
    public List<ClaimableRewardModel> RewardsToClaimAfterLogin { get; } = [];

    /// <summary>Everything is claimed without a word, for trials that play by themselves.</summary>
    public bool SilentAutoClaimMode { get; set; }

    /// <summary>What features show when everything is claimed, such as points that have come with it.</summary>
    public List<Func<Task>> AfterClaims { get; } = [];

    internal RewardClaims Claims => claims;
    internal PartClaims Parts => parts;

    /// <summary>Opens the packs of a reward and claims all of it. The action runs once, however it ends.</summary>
    public void ShowAndClaim(ClaimableRewardModel? reward, Action? onFinish = null) =>
        MainThread.Forget(Then(ShowAndClaimAsync(reward), onFinish));

    public void ShowAndClaim(IEnumerable<ClaimableRewardModel?> rewards, Action? onFinish = null) =>
        MainThread.Forget(Then(ShowAndClaimAsync(rewards), onFinish));

    public void ShowAndClaim(ClaimableReward? record) => ShowAndClaim(Make(record));

    public void ShowAndClaim(IEnumerable<ClaimableReward> records, Action? onFinish = null) =>
        ShowAndClaim(records.Select(Make).ToArray(), onFinish);

    public Task ShowAndClaimAsync(ClaimableRewardModel? reward) => ShowAndClaimAsync([reward]);

    public Task ShowAndClaimAsync(IEnumerable<ClaimableRewardModel?> rewards) =>
        claims.Claim(rewards, SilentAutoClaimMode ? ClaimShows.Nothing : ClaimShows.Packs);

    /// <summary>Claims without any window; chance takes what there is to choose.</summary>
    public void SilentAutoClaim(IEnumerable<ClaimableRewardModel?> rewards, Action? onFinish = null) =>
        MainThread.Forget(Then(claims.Claim(rewards, ClaimShows.Nothing), onFinish));

    public void SilentAutoClaim(ClaimableRewardModel? reward) => SilentAutoClaim([reward]);

    public void SilentAutoClaim(ClaimableReward? record) => SilentAutoClaim(Make(record));

    public void SilentClaimAfterLoginRewards(Action? onFinish) =>
        SilentAutoClaim([.. RewardsToClaimAfterLogin], onFinish);

    /// <summary>A feature shows this reward itself.</summary>
    public void DeleteRewardToClaimAfterLogin(ClaimableRewardModel reward)
    {
        if (RewardsToClaimAfterLogin.RemoveAll(waiting => waiting.Id == reward.Id) > 0)
            NotifyRemoveRewardItemsToClaim(reward);
    }

    /// <summary>With one request, and a list of what the packs have brought.</summary>
    internal async Task ClaimAtOnce(IReadOnlyList<ClaimableRewardModel> rewards)
    {
        List<ClaimableRewardPartModel> open =
        [
            .. rewards.SelectMany(reward => reward.Parts).Where(part => !part.IsClaimed),
        ];
        await Game.ClaimableRewardManager.SilentClaim(rewards);
        await Game.ClaimableRewardManager.ShowBoosterSummary(open);
        await Game.ClaimableRewardManager.TellWhatWaits(open);
    }

    internal static async Task Then(Task claim, Action? onFinish)
    {
        try
        {
            await claim;
        }
        finally
        {
            onFinish?.Invoke();
        }
    }

    ClaimableRewardModel? Make(ClaimableReward? record) => record is null ? null : Create(record);

    /// <summary>The server may tell of them again, after a new connection for example.</summary>
    void OnAfterLoginClaimableRewards(AfterLoginClaimableRewards message)
    {
        foreach (var record in message.rewards)
            if (!RewardsToClaimAfterLogin.Exists(waiting => waiting.Id == record.id))
                Faults.Run(
                    this,
                    record,
                    static (manager, one) => manager.RewardsToClaimAfterLogin.Add(manager.Create(one))
                );
    }
}
