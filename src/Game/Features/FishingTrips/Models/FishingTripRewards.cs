/*
 * Keeps the rewards of a trip and whether each is claimed. The records make the models once; later
 * UpdateModel marks by id what the server reports as claimed, and each model marked tells its own
 * listeners before the whole does.
 */
using System.Diagnostics.CodeAnalysis;
using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>A reward that lies on the sea.</summary>
public sealed class FishingTripRewardModel(FishingTripRewardDynamicModel record) : UpdatableModel
{
    public string Id { get; } = record.id ?? "";

    /// <summary>What is in it.</summary>
    public string PackId { get; } = record.packId ?? "";
    public AssetBundleEntryModel? Icon { get; set; } = AssetBundleEntryModel.Create(record.icon);
    public bool IsClaimed { get; private set; }

    public void SetClaimed()
    {
        IsClaimed = true;
        NotifyChanged();
    }
}

/// <summary>All rewards that lie on the sea of a trip.</summary>
public sealed class FishingTripRewardsModel : UpdatableModel
{
    readonly Dictionary<string, FishingTripRewardModel> rewardModels = [];

    public FishingTripRewardsModel(IEnumerable<FishingTripRewardDynamicModel> records)
    {
        // Of two with one id the last counts.
        foreach (var record in records)
            rewardModels[record.id ?? ""] = new(record);
    }

    public IReadOnlyCollection<FishingTripRewardModel> RewardModels => rewardModels.Values;

    public int GetNumberOfRewards() => rewardModels.Count;

    public bool TryGetModel(string rewardId, [NotNullWhen(true)] out FishingTripRewardModel? reward) =>
        rewardModels.TryGetValue(rewardId, out reward);

    /// <summary>
    /// Claims are only added: a reward that the list leaves out keeps its state, and an id that
    /// this trip does not have is passed over.
    /// </summary>
    public void UpdateModel(FishingTripRewardsInfo info)
    {
        foreach (var id in info.claimedRewardsIds)
            if (TryGetModel(id, out var reward))
                reward.SetClaimed();
        NotifyChanged();
    }
}
