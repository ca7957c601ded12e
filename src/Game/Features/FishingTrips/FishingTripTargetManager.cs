using System.Diagnostics.CodeAnalysis;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishingTripTargetManager FishingTripTargetManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.FishingTrips
{
    /// <summary>The tasks of trips, and what the player does with them.</summary>
    public sealed class FishingTripTargetManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, FishingTripTargetsModel> targetsModels = [];
        bool duringTimeLockedTargetsUpdate;

        public void CreateAndAdd(FishingTripDynamicModel record)
        {
            var id = record.id ?? "";
            if (!targetsModels.ContainsKey(id))
                targetsModels.Add(id, new(record.targets, () => MainThread.Forget(OpenTargets(id))));
        }

        /// <summary>Those of trips that nobody knows are left out.</summary>
        public void UpdateTargetModels(IEnumerable<FishingTripTargetsInfo> infos)
        {
            foreach (var info in infos)
                if (GetFishingTripTargetsModel(info.id ?? "", out var targets))
                {
                    targets.UpdateModel(info);
                    // A server may tell them only when it is asked.
                    if (info.timeLockedTargets.Count > 0)
                        targets.UpdateTimeLockedTarget(info.timeLockedTargets);
                }
        }

        public void UpdateTargetProgress(FishingTripTargetProgressNotification news)
        {
            if (GetFishingTripTargetsModel(news.fishingTripId ?? "", out var targets))
                targets.UpdateTargetProgress(news);
        }

        public bool GetFishingTripTargetsModel(
            string fishingTripId,
            [NotNullWhen(true)] out FishingTripTargetsModel? targets
        ) => targetsModels.TryGetValue(fishingTripId, out targets);

        /// <summary>The player begins a task, and pays for it. How it stands then the server tells.</summary>
        public Task ActivateTarget(string fishingTripId, FieldPosition position, CancellationToken cancellation) =>
            SendRequest<FishingTripActivateTargetReply>(
                new FishingTripActivateTargetRequest
                {
                    fishingTripId = fishingTripId,
                    x = position.X,
                    y = position.Y,
                },
                cancellation
            );

        /// <summary>The boat has come to tasks that are done: from now on it sails past them.</summary>
        public async Task SetTargetsSeen(string fishingTripId, IEnumerable<string> targetIds)
        {
            var request = new FishingTripSeenCompletedTargetsRequest { fishingTripId = fishingTripId };
            request.targets.AddRange(targetIds);
            if (GetFishingTripTargetsModel(fishingTripId, out var targets))
                targets.UpdateTargetsSeen(request.targets);
            await SendRequest<FishingTripSeenCompletedTargetsReply>(request, blockInput: false);
        }

        /// <summary>The time of a closed task is over. Nobody has pressed anything, so who gets no answer asks again.</summary>
        async Task OpenTargets(string fishingTripId)
        {
            bool IsOn() =>
                Game.FishingTripManager.AvailableTrips.TryGet(fishingTripId, out var trip)
                && trip.Status.State == EventState.Active;
            for (var pause = FirstPause; IsOn(); pause *= 2)
                try
                {
                    await UpdateTimeLockedTargets(fishingTripId);
                    return;
                }
                catch (UnansweredException) when (GameStarted && pause <= LongestPause)
                {
                    await Frames.Seconds(pause);
                }
        }

        /// <summary>Asks which tasks are still closed, once at a time.</summary>
        public async Task UpdateTimeLockedTargets(string fishingTripId)
        {
            await Frames.Until(() => !duringTimeLockedTargetsUpdate);
            duringTimeLockedTargetsUpdate = true;
            try
            {
                var reply = await SendRequest<FishingTripTimeLockedTargetsReply>(
                    new FishingTripTimeLockedTargetsRequest { fishingTripId = fishingTripId },
                    blockInput: false
                );
                if (GetFishingTripTargetsModel(fishingTripId, out var targets))
                    targets.UpdateTimeLockedTarget(reply.timeLockedTargets);
            }
            finally
            {
                duringTimeLockedTargetsUpdate = false;
            }
        }
    }
}
