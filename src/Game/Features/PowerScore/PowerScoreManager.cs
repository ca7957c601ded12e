/*
 * Collects power score changes sent by the server, tells the player about them, and opens the
 * windows where he can see or raise his score. OnGameStarted hooks up the notification, the
 * events, the main screen action and the shortcut. Changes gather per factor in
 * pendingNotifications until TakePendingPoints hands out their sum or ShowPendingNotifications
 * makes a toast of them; both empty the same store, so a change is told by one of them only. Lure
 * upgrade values are a separate cache, filled per fishery and read synchronously.
 */
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.PowerScore;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public PowerScoreManager PowerScoreManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.PowerScore
{
    /// <summary>
    /// Tells how strong the player is, what made him stronger since he was last told, and where he can do more for it. The
    /// server alone reckons.
    /// </summary>
    public sealed class PowerScoreManager : AbstractRequestGameManager
    {
        /// <summary>
        /// Net change per factor since the last clearing. Values may be negative, fractional, or 0
        /// when a rise and a fall cancel out.
        /// </summary>
        readonly Dictionary<PowerScoreFactor, double> pendingNotifications = [];
        /// <summary>
        /// Holds the values of one fishery at a time. A lure that is not in it counts as 0, also
        /// before the first answer has come.
        /// </summary>
        readonly Dictionary<string, double> lureIdToPowerScore = [];
        /// <summary>
        /// The fishery asked for last. It decides which answer may fill the cache when several
        /// requests overlap.
        /// </summary>
        string? seenFishery;

        /// <summary>The player's score after the last change he was not told of.</summary>
        long? newScore;

        static PowerScoreGlobalSettingsContentModel globalSettings => LiveContent.PowerScoreGlobalSettings;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<PowerScoreChangeNotification>(change =>
            {
                // Overwritten, not summed, because each notification carries the whole score; the
                // factor values below are differences and do add up.
                newScore = change.newPowerScore;
                // Adds new minus old to what is already waiting. From 100 to 130 and then from 130
                // to 120 gives 30, then 20, so the player hears of +20 once.
                pendingNotifications[change.factor] =
                    pendingNotifications.GetValueOrDefault(change.factor)
                    + change.newFactorValue
                    - change.oldFactorValue;
            });
            Game.EventSink.Subscribe("Event_PowerScoreTapped", ShowPowerScoreWindow);
            Game.EventSink.Subscribe<PowerScoreFactor>("Event_PowerScoreGoToTapped", GoToSource);
            Game.MainScreenWindowManager.AddAction(() => ShowPendingNotifications());
            Game.ShortcutManager.AddOpener(
                ShortcutType.POWER_SCORE,
                _ =>
                {
                    // False tells the caller that nothing was opened.
                    if (!Game.PlayerManager.IsPowerScoreEnabled)
                        return false;
                    ShowPowerScoreWindow();
                    return true;
                }
            );
        }

        /// <summary>
        /// Makes a fresh model each time, so DetailsLoaded is false and the lists are empty until a
        /// reply is passed to its Update.
        /// </summary>
        public void ShowPowerScoreWindow() =>
            Game.GameStateMachine.ChangeState<PowerScoreWindowState, PowerScoreDetailsModel>(
                new(Game.PlayerManager.Player.Profile, globalSettings.PowerScoreSettings)
            );

        /// <summary>What has changed since the player was last told, for whoever tells it now.</summary>
        /// <returns>The sum, and what has changed most; 0 while there is nothing to tell.</returns>
        public PowerScoreNotificationModel TakePendingPoints()
        {
            // Signed sum over the factors: +50 and -50 cancel out, and then there is nothing to
            // tell.
            var points = pendingNotifications.Values.Sum();
            // Returning here leaves the changes waiting, so small ones can grow: 0.6 now and 0.6
            // later are reported together as 1.2. ShowPendingNotifications differs, as it forgets
            // them in any case.
            if (Math.Abs(points) < 1 || !globalSettings.ShowNotification || !Game.PlayerManager.IsPowerScoreEnabled)
                return default;
            // Compares signed values, so a rise wins over a larger fall: with XP +3 and RODS -10
            // the cause is XP while the sum is -7. The store cannot be empty here, since the sum
            // is at least 1 in size. It must be read before ForgetPending.
            var cause = pendingNotifications.MaxBy(each => each.Value).Key;
            ForgetPending();
            return new(cause, points);
        }

        void ForgetPending()
        {
            pendingNotifications.Clear();
            newScore = null;
        }

        /// <summary>One toast for all that has changed since the last. What nobody wants to see is forgotten.</summary>
        public bool ShowPendingNotifications()
        {
            // The limit of 1 applies to each factor by itself, not to the sum as in
            // TakePendingPoints. Two factors with 0.6 each give no toast here. The list is copied
            // out at once because the store is cleared below.
            List<PowerScoreNotificationModel> changes =
            [
                .. pendingNotifications
                    .Where(each => Math.Abs(each.Value) >= 1)
                    .Select(each => new PowerScoreNotificationModel(each.Key, each.Value)),
            ];
            var profile = Game.PlayerManager.Player.Profile;
            // Must be read before ForgetPending, which sets newScore to null. The profile's own
            // points serve only when no notification has brought a newer score.
            var score = newScore ?? profile.PowerScoreModel.Points;
            // Stands before the checks on purpose: changes that are too small or switched off are
            // dropped too, and do not turn up in a later toast.
            ForgetPending();
            if (changes.Count == 0 || !globalSettings.ShowNotification || !Game.PlayerManager.IsPowerScoreEnabled)
                return false;
            Game.ToastManager.ShowToast(
                PowerScoreToastElement.Toast,
                new PowerScoreToastModel(profile, changes, score)
            );
            return true;
        }

        public Task<PowerScoreGetMainWindowReply> GetPowerScoreDetails() =>
            AskUntilAnswered<PowerScoreGetMainWindowReply>(new PowerScoreGetMainWindowRequest());

        /// <summary>Learns what each better lure of a water would add; of other waters nothing is known then.</summary>
        public async Task RefreshLureUpgradePowerScoresForFishery(string fisheryId)
        {
            // Set before the request, so that a later call for another fishery makes this one's
            // answer stale.
            seenFishery = fisheryId;
            var reply = await AskUntilAnswered<GetPowerScoreFromLureUpgradesReply>(
                new GetPowerScoreFromLureUpgradesRequest { fisheryId = fisheryId }
            );
            // Meanwhile the player may look at another water.
            if (seenFishery != fisheryId)
                return;
            // The old fishery's values stay readable until the new answer is here; then they are
            // replaced as a whole.
            lureIdToPowerScore.Clear();
            foreach (var lure in reply.powerScores)
                lureIdToPowerScore[lure.lureId] = lure.powerScore;
        }

        /// <summary>0 for a lure that cannot be made better now.</summary>
        public double GetPowerScoreForLureUpgrade(LureModel lure) =>
            globalSettings is { Enabled: true, PowerScoreSettings.ExperienceEnabled: true }
            && lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
            && !lure.IsMysteriousLure
            && lure.NextUpgrade is { FusionExpReward: > 0 }
                ? lureIdToPowerScore.GetValueOrDefault(lure.Id)
                : 0;

        /// <summary>Asks only for what the model does not have yet.</summary>
        public async Task<PowerScoreRankingModel> GetRanking(
            PowerScoreRankingModel? ranking,
            PowerScoreRankingType type
        )
        {
            // Fills the given model in place and returns it, or a new one if there was none.
            // Callers should keep the result and pass it in again, or the lists are fetched anew.
            ranking ??= new();
            if (ranking.HasRanking(type))
                return ranking;
            // The null argument leaves the other ranking in the model as it was. Any type but
            // Global asks for the local one, in line with the model's indexer.
            if (type == PowerScoreRankingType.Global)
                ranking.Update(
                    await AskUntilAnswered<GetPowerScoreGlobalRankingReply>(new GetPowerScoreGlobalRankingRequest()),
                    null
                );
            else
                ranking.Update(
                    null,
                    await AskUntilAnswered<GetPowerScoreLocalRankingReply>(new GetPowerScoreLocalRankingRequest())
                );
            return ranking;
        }

        /// <summary>Leads to where the player can do something for this part of his strength.</summary>
        public void GoToSource(PowerScoreFactor factor)
        {
            var windows = Game.GameStateMachine;
            switch (factor)
            {
                // With the star meter switched off the guard fails, and STARS goes on to the next
                // case, the lures album.
                case PowerScoreFactor.STARS when LiveContent.StarMeterSettings.Enabled:
                    Game.StarMeterManager.OpenStarMeterWindow(StarMeterWindowEnterSource.MAINSCREEN_NOTIFICATION);
                    break;
                case PowerScoreFactor.XP or PowerScoreFactor.STARS:
                    windows.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(null, false));
                    break;
                case PowerScoreFactor.RODS:
                    OpenGear(GearPanelType.RODS);
                    break;
                case PowerScoreFactor.LICENSE:
                    OpenGear(GearPanelType.PERKS);
                    break;
                case PowerScoreFactor.SKILL_TREE:
                    OpenGear(GearPanelType.SKILL_TREE);
                    break;
                case PowerScoreFactor.VILLAGE:
                    // This method returns void and cannot await, so the task is handed to
                    // MainThread.Forget.
                    MainThread.Forget(Game.VillageManager.Open());
                    break;
                case PowerScoreFactor.CLAN_LEAGUES:
                    Game.ShortcutManager.Open(ShortcutContentModel.ToClanWindow());
                    break;
                case PowerScoreFactor.FISH_RANK:
                    Game.RanksManager.Open();
                    break;
                // Factors without a window of their own, such as ELO, end here: an entry in the
                // log, and the player stays where he is.
                default:
                    Log.Error($"No shortcut for sourceType {factor}", "PowerScore");
                    break;
            }

            void OpenGear(GearPanelType panel) => windows.ChangeState<GearWindowState, GearStateModel>(new(panel));
        }
    }
}
