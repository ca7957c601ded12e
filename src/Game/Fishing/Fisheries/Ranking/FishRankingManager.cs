using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishRankingManager FishRankingManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>Asks the server for the world's best catches, and remembers those of a fishery.</summary>
    public sealed class FishRankingManager : AbstractRequestGameManager
    {
        FishRankingModel? known;

        /// <summary>At once when the fishery's records are known.</summary>
        public void GetRecords(string fisheryId, Action<FishRankingModel>? callback)
        {
            if (known?.IsFisheryPopulated(fisheryId) == true)
                callback?.Invoke(known);
            else
                Request(LiveContent.GetFishery(fisheryId)!.Fish.Select(fish => fish.Id), fisheryId, callback);
        }

        public void GetNewRecords(string fisheryId, Action<FishRankingModel>? callback)
        {
            known = null;
            GetRecords(fisheryId, callback);
        }

        public void GetSpecialFishRecords(IEnumerable<string> fishIds, Action<FishRankingModel>? callback)
        {
            if (known?.IsSpecialFishPopulated == true)
                callback?.Invoke(known);
            else
                Request(fishIds, null, callback);
        }

        public void GetRecordsForSingleFish(string fishId, Action<SingleFishRankingModel>? callback) =>
            Ask<WorldFishRankingReply>(
                new WorldFishRankingRequest { fishId = fishId },
                reply => callback?.Invoke(new(reply, fishId, Game.PlayerManager.Player.Profile))
            );

        /// <summary>Shows everybody who has caught it.</summary>
        public void OpenRanking(string fishId) =>
            SendGeneralRequestAndHandleReply<WorldFishRankingRequest, WorldFishRankingReply>(
                new() { fishId = fishId },
                reply =>
                    Game.GameStateMachine.ChangeState<FishDetailedRankWindowState, FishDetailedRankModel>(
                        new(LiveContent.GetFish(fishId)!, new(reply, fishId, Game.PlayerManager.Player.Profile))
                    )
            );

        /// <summary>What a player of the ranking has caught his fish with.</summary>
        public void GetExtendedGearSimpleInfo(
            string fishId,
            PlayerProfileModel player,
            Action<ExtendedGearSimpleInfo>? callback
        ) =>
            SendGeneralRequestAndHandleReply<WorldFishRankingUsedGearRequest, WorldFishRankingUsedGearReply>(
                new() { fishId = fishId, playerId = player.Id },
                reply =>
                {
                    if (reply.gearInfo is { } gear)
                        callback?.Invoke(gear);
                }
            );

        void Request(IEnumerable<string> fishIds, string? fisheryId, Action<FishRankingModel>? callback)
        {
            var request = new WorldFishRecordRequest();
            request.fishIds.AddRange(fishIds.Where(Game.FisheryManager.VisibleFish.IsFishActive));
            Ask<WorldFishRecordReply>(request, reply => callback?.Invoke(Take(reply, fisheryId)));
        }

        /// <summary>For a page that stands there already, and would stay empty.</summary>
        void Ask<T>(ProtoMessage question, Action<T> show)
            where T : ProtoMessage
        {
            MainThread.Forget(Show());

            async Task Show() => show(await AskUntilAnswered<T>(question));
        }

        FishRankingModel Take(WorldFishRecordReply reply, string? fisheryId)
        {
            var all = Game.FisheryManager.AllFisheries;
            if (known is null)
                (known = new(Game.FisheryManager.CurrentFisheryModel)).Update(reply, fisheryId, all);
            else if (fisheryId is null)
                known.Update(reply, null, []);
            else if (!known.IsFisheryPopulated(fisheryId))
                known.Update(reply, fisheryId, all);
            return known;
        }
    }
}
