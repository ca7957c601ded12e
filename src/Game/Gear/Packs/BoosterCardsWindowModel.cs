using Tarnhook.Features.Rewards;

namespace Tarnhook.Gear.Packs;

/// <summary>The pack that the window opens.</summary>
public sealed class BoosterCardsWindowModel(ClaimableRewardPartModel part) : UpdatableModel
{
    public ClaimableRewardPartModel RewardPartModel => part;
    public PackDeal Deal { get; } = new(part);

    /// <summary>Lures can be made better from the list of what the pack has brought.</summary>
    public bool UpgradeButtonEnabled { get; } =
        part.BoosterInfo.Booster?.DefaultParams is not { } settings || settings.UpgradeOnSummaryWindowEnabled;
}
