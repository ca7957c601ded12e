using Tarnhook.Features.Rewards;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>The pack that the window opens.</summary>
/// <param name="wallet">Which prices the player can pay.</param>
/// <param name="spare">What it has given too much; of several packs, where they are seen one by one.</param>
public sealed class BoosterCardsWindowModel(
    ClaimableRewardPartModel part,
    ResourcesModel? wallet = null,
    BoosterSummarySellAllViewModel? spare = null
) : UpdatableModel
{
    /// <summary>Read once the player has chosen his cards.</summary>
    public BoosterSummarySellAllViewModel Spare => field ??= spare ?? new([part]);
    public ResourcesModel? Wallet => wallet;
    public ClaimableRewardPartModel RewardPartModel => part;
    public PackDeal Deal { get; } = new(part);

    /// <summary>Lures can be made better from the list of what the pack has brought.</summary>
    public bool UpgradeButtonEnabled { get; } =
        part.BoosterInfo.Booster?.DefaultParams is not { } settings || settings.UpgradeOnSummaryWindowEnabled;
}
