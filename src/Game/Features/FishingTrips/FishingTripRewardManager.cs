using System.Diagnostics.CodeAnalysis;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishingTripRewardManager FishingTripRewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.FishingTrips
{
    /// <summary>The rewards of trips. That one has been fetched the server tells.</summary>
    public sealed class FishingTripRewardManager : BaseRequestManager
    {
        readonly Dictionary<string, FishingTripRewardsModel> rewardsModels = [];

        public void CreateAndAdd(FishingTripDynamicModel record) =>
            rewardsModels.TryAdd(record.id ?? "", new(record.rewards));

        /// <summary>Those of trips that nobody knows are left out.</summary>
        public void UpdateModel(IEnumerable<FishingTripRewardsInfo> infos)
        {
            foreach (var info in infos)
                if (GetFishingTripRewardsModel(info.id ?? "", out var rewards))
                    rewards.UpdateModel(info);
        }

        public bool GetFishingTripRewardsModel(
            string fishingTripId,
            [NotNullWhen(true)] out FishingTripRewardsModel? rewards
        ) => rewardsModels.TryGetValue(fishingTripId, out rewards);

        /// <summary>The one that lies on this field. Ends when the player has it.</summary>
        public async Task ClaimReward(string fishingTripId, FieldPosition position)
        {
            var reply = await SendRequest<FishingTripClaimRewardReply>(
                new FishingTripClaimRewardRequest
                {
                    fishingTripId = fishingTripId,
                    x = position.X,
                    y = position.Y,
                }
            );
            // The map has shown what it is; only packs open now.
            await Claim(reply.reward, ClamRewardAdditionalFlags.ForceMainPartAutoClaim);
        }

        /// <summary>The one for all points: the end of a trip has a window of its own.</summary>
        public async Task ClaimMainReward(string fishingTripId)
        {
            var reply = await SendRequest<FishingTripClaimMainRewardReply>(
                new FishingTripClaimMainRewardRequest { fishingTripId = fishingTripId }
            );
            await Claim(reply.reward, ClamRewardAdditionalFlags.None);
        }

        Task Claim(ClaimableReward? reward, ClamRewardAdditionalFlags flags) =>
            reward is null
                ? Task.CompletedTask
                : Game.ClaimableRewardManager.ClaimRewardAsync(
                    Game.RewardManager.Create(reward),
                    autoClaim: false,
                    additionalFlags: flags
                );
    }
}
