using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishScoreManager FishScoreManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>
    /// Asks the server what points the fish of a lure may bring. It knows one fishery at a time; whatever makes gear
    /// better or worse makes that old.
    /// </summary>
    public sealed class FishScoreManager : AbstractRequestGameManager
    {
        const int SimulatedResults = 10;
        const int CalculatedResults = 1;

        enum DataStatus
        {
            NeedsUpdate,
            WaitingForUpdate,
            UpToDate,
        }

        sealed record Question(
            string LureId,
            bool IsSimulated,
            WeightBonusesInfoModel? Bonuses,
            FishScoreTargetWindow Window,
            Action<FishScoreUIData?> Callback
        );

        readonly List<Question> questions = [];
        readonly Dictionary<string, FishingGearManagerFishInfo> scores = [];
        string fisheryId = "";
        DataStatus status;
        readonly CancellationTokenSource running = new();

        static GearManagerSettingsContentModel Settings => LiveContent.GearManagerSettings;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Outdate<RedrawRodPropertyReply>();
            Outdate<DebugMaxOutRodPropertyValueReply>();
            Outdate<ForceAssignLureToRodReply>();
            Outdate<UnassignForcedLureFromRodReply>();
            Outdate<EvolveRodReply>();
            Outdate<MassAutoUpgradeReply>();
            Outdate<UpgradeExtendedGearToPremiumReply>();
            Outdate<SkillUpgradeReply>();
            Outdate<DebugSkillTreeFillAllSkillsReply>();
            Outdate<UpgradeLureReply>();
            Outdate<LureMultiUpgradeReply>();
            Outdate<SellLuresReply>();
            Outdate<UncoverMysteriousLureReply>();
            Outdate<EquipBuffReply>();
            Outdate<UnequipBuffReply>();
            Register<FishingGearManagerFisheryDataNotification>(OnFisheryData);
            Register<FishingGearManagerPossibleScoreNotification>(OnPossibleScore);

            void Outdate<T>()
                where T : ProtoMessage => Register<T>(_ => status = DataStatus.NeedsUpdate);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            running.Cancel();
            questions.Clear();
        }

        public void OnExtendedGearPerkChanged() => status = DataStatus.NeedsUpdate;

        /// <summary>The album shows this fishery: its scores are fetched ahead, if any are to be shown.</summary>
        public void OnFisherySelected(FisheryModel? fishery)
        {
            if (
                fishery is not { IsUnlocked: true }
                || !Settings.FishAlbumScoreEnabled && !Settings.WeightBonusSettingsEnabled
                || fishery.Id == fisheryId && status != DataStatus.NeedsUpdate
            )
                return;
            status = DataStatus.NeedsUpdate;
            RequestDataForFishery(fishery.Id);
        }

        /// <summary>None for a lure that has no score, and where the design shows none.</summary>
        public void GetFishScoreData(LureModel? lure, FishScoreTargetWindow window, Action<FishScoreUIData?> callback)
        {
            if (lure is null)
                return;
            if (
                lure.IsFishery
                || !lure.IsAvailable
                || !lure.IsUncovered
                || !Settings.ScoreEnabledForWindow(window) && !Settings.WeightBonusSettingsEnabled
            )
                callback(null);
            else
                MainThread.Forget(Answer(lure, window, callback));
        }

        /// <summary>Whoever closes does not want his answers any more.</summary>
        public void DisconnectFromFishScoreEvent(Action<FishScoreUIData?> callback) =>
            questions.RemoveAll(question => question.Callback == callback);

        void RequestDataForFishery(string id)
        {
            if (status != DataStatus.NeedsUpdate || id.Length == 0)
                return;
            (fisheryId, status) = (id, DataStatus.WaitingForUpdate);
            MainThread.Forget(AskForData());

            async Task AskForData()
            {
                try
                {
                    await AskUntilAnswered<FishingGearManagerFisheryDataNotification>(
                        new FishingGearManagerFisheryDataRequest { fisheryId = id },
                        running.Token,
                        told => told.fisheryId == id
                    );
                }
                catch (UnansweredException)
                {
                    // Whoever waits goes on without it.
                    if (fisheryId == id)
                        status = DataStatus.NeedsUpdate;
                    throw;
                }
            }
        }

        /// <summary>The answer is heard like what the server tells by itself.</summary>
        void Ask<T>(ProtoMessage question, Func<T, bool> isAnswer)
            where T : ProtoMessage => MainThread.Forget(AskUntilAnswered(question, running.Token, isAnswer));

        async Task Answer(LureModel lure, FishScoreTargetWindow window, Action<FishScoreUIData?> callback)
        {
            var ended = running.Token;
            RequestDataForFishery(fisheryId);
            if (status == DataStatus.WaitingForUpdate)
                await Frames.Until(() => status != DataStatus.WaitingForUpdate || ended.IsCancellationRequested);
            if (ended.IsCancellationRequested)
                return;
            var known = scores.GetValueOrDefault(lure.Id);
            var bonuses = known?.weightBonusesInfo is { } info ? new WeightBonusesInfoModel(info) : null;
            bool simulated = Settings.GetSettings(window).ScoreType == GearManagerScoreType.Simulated;
            var score =
                window == FishScoreTargetWindow.FishAlbum
                    ? known?.albumPossibleScore
                    : known?.upgradeWindowPossibleScore;
            if (score is not null && !simulated)
            {
                callback(new(lure.Id, false, [new(score)], bonuses, window, Settings));
                return;
            }
            questions.Add(new(lure.Id, simulated, bonuses, window, callback));
            Ask<FishingGearManagerPossibleScoreNotification>(
                new FishingGearManagerPossibleScoreRequest
                {
                    lureId = lure.Id,
                    requestedScores = simulated ? SimulatedResults : CalculatedResults,
                    targetWindow = (PossibleFishScoreTargetWindow)window,
                },
                told => told.lureId == lure.Id
            );
        }

        void OnFisheryData(FishingGearManagerFisheryDataNotification message)
        {
            // The answer for a water that the player has left already.
            if (fisheryId.Length > 0 && message.fisheryId != fisheryId)
                return;
            fisheryId = message.fisheryId ?? "";
            scores.Clear();
            foreach (var info in message.fishInfo)
                scores.TryAdd(info.lureId ?? "", info);
            status = DataStatus.UpToDate;
        }

        /// <summary>One message answers everybody who waits for this lure; an answer may lead to a new question.</summary>
        void OnPossibleScore(FishingGearManagerPossibleScoreNotification message)
        {
            var answered = questions.FindAll(question => question.LureId == message.lureId);
            foreach (var each in answered)
                if (questions.Remove(each))
                    each.Callback(
                        new(
                            each.LureId,
                            each.IsSimulated,
                            message.possibleScores.Select(score => new PossibleFishScoreModel(score)),
                            each.Bonuses,
                            each.Window,
                            Settings
                        )
                    );
        }
    }
}
