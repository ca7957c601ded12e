using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ClanSeasonNotificationManager ClanSeasonNotificationManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>
    /// What happens in the league: a season begins or ends, five rounds are over, champions are chosen. It waits until the
    /// player is back on the main screen, unless he is looking at his league; of each kind only the latest.
    /// </summary>
    public sealed class ClanSeasonNotificationManager : AbstractRequestGameManager
    {
        ClanSeasonStartedNotificationModel? started;
        ClanSeasonEndedNotificationModel? ended;
        bool hasRegularSeasonEnded,
            areChampionsSelected;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ClanSeasonStartedNotification>(OnStarted);
            Register<ClanSeasonEndedNotification>(OnEnded);
            Register<DynamicLeagueRoundEndedNotification>(_ => MainThread.Forget(UpdateClanGamesDashboardModel()));
            Register<DynamicLeagueRoundStartedNotification>(_ => MainThread.Forget(UpdateClanGamesDashboardModel()));
            Register<DynamicLeagueRegularSeasonEndedNotification>(_ =>
                Tell(ref hasRegularSeasonEnded, ShowRegularSeasonEndedPopup)
            );
            Register<ClanSeasonLeagueChampionsSelectedNotification>(_ =>
                Tell(ref areChampionsSelected, ShowChampionsNotificationPopup)
            );
            // What he has missed of a clan is no news of the next one.
            Game.ClanManager.MyClanChanged.Add(clan =>
            {
                if (clan is null)
                    hasRegularSeasonEnded = areChampionsSelected = false;
            });
            var checks = Game.MainScreenWindowManager;
            checks.AddCheck(MainScreenCheck.ClanSeasonEnded, ShowEnded);
            checks.AddCheck(
                MainScreenCheck.RegularRoundsEnded,
                () =>
                    Take(ref hasRegularSeasonEnded) && Seasons.ClanSeasonModel.ShowSeason
                        ? ShowRegularSeasonEndedPopup()
                        : null
            );
            checks.AddCheck(
                MainScreenCheck.ChampionsSelected,
                () =>
                    Take(ref areChampionsSelected) && Seasons.ClanSeasonModel.ShowSeason
                        ? ShowChampionsNotificationPopup()
                        : null
            );
            checks.AddCheck(MainScreenCheck.ClanSeasonStarted, ShowStarted);
        }

        bool IsLeagueOpen => Game.StateMachine.CurrentState is ClanGamesWindowState;

        /// <summary>Whoever looks at his league sees it there at once.</summary>
        void Tell(ref bool waits, Func<Task> show)
        {
            if (IsLeagueOpen)
                MainThread.Forget(show());
            else
                waits = true;
        }

        void OnStarted(ClanSeasonStartedNotification notification)
        {
            if (!LiveContent.ClanSeasonLeaguesSettings.Enabled)
                return;
            var season = new ClanSeasonModel();
            season.Update(notification.season);
            if (season.PlayerLeague is { } league)
                started = new(
                    season,
                    ClanSeasonLeagueClanRowModel.FromProto(notification.playerClan!, true, league.ClanFrame)
                );
        }

        void OnEnded(ClanSeasonEndedNotification notification)
        {
            var reward = notification.reward is { } given ? Game.RewardManager.Create(given) : null;
            if (
                !LiveContent.ClanSeasonLeaguesSettings.Enabled
                || ClanSeasonModel.CreateModelForEndedSeason(
                    notification.endedSeasonId,
                    notification.endedSeasonLeagueId
                )
                    is not { } season
            )
                return;
            // It would be offered a second time.
            if (reward is not null)
                Game.RewardManager.DeleteRewardToClaimAfterLogin(reward);
            ended = new(
                season,
                ClanSeasonLeagueClanRowModel.FromProto(
                    notification.endedSeasonBucketClan!,
                    true,
                    season.PlayerLeague!.ClanFrame
                ),
                reward is { FullClaimed: false } ? reward : null
            );
        }

        /// <returns>Whether there was something to show or to give: a season has ended that the player has not heard of.</returns>
        public bool ShowEnded() => Show(ref ended, OpenEnded);

        /// <summary>The same for who tells of it among other things.</summary>
        public ClanSeasonEndedNotificationModel? TakeEnded()
        {
            var over = ended;
            if (over is not null)
                (started, ended) = (null, null);
            return over;
        }

        static bool Show<T>(ref T? waiting, Func<T, bool> open)
            where T : class
        {
            if (waiting is not { } model)
                return false;
            waiting = null;
            return open(model);
        }

        /// <summary>
        /// A reward is the player's, also when he has left the clan since. It says where the clan plays from now on, so
        /// nobody has to be told that a new season has begun.
        /// </summary>
        bool OpenEnded(ClanSeasonEndedNotificationModel model)
        {
            started = null;
            if (Game.ClanManager.HasClan)
                Game.GameStateMachine.ChangeState<
                    ClanSeasonEndedNotificationWindowState,
                    ClanSeasonEndedNotificationModel
                >(model, ChangeStateFlag.Add);
            else if (model.Reward is not null)
                Game.ClaimableRewardManager.ClaimReward(model.Reward);
            else
                return false;
            return true;
        }

        bool OpenStarted(ClanSeasonStartedNotificationModel model)
        {
            Game.GameStateMachine.ChangeState<
                ClanSeasonStartedNotificationWindowState,
                ClanSeasonStartedNotificationModel
            >(model, ChangeStateFlag.Add);
            return true;
        }

        /// <summary>Whoever has left his clan since has no league.</summary>
        bool ShowStarted()
        {
            if (!Game.ClanManager.HasClan)
                started = null;
            return Show(ref started, OpenStarted);
        }

        /// <summary>It waits for a clan as well: the server speaks of it before the player's clan is known.</summary>
        bool Take(ref bool waits)
        {
            if (!waits || !Game.ClanManager.HasClan)
                return false;
            waits = false;
            return true;
        }

        ClanSeasonManager Seasons => Game.ClanSeasonManager;

        public async Task ShowRegularSeasonEndedPopup()
        {
            await Seasons.RequestUpdatedClanGamesDashboardModel(false);
            await Seasons.RequestUpdatedClanRankingModel(false);
            if (Seasons.CurrentLeagueClanGamesModel is { } league)
                Game.GameStateMachine.ChangeState<ClanGamesRegularSeasonEndedPopupState, ClanGamesModel>(
                    league,
                    ChangeStateFlag.Add
                );
        }

        public async Task ShowChampionsNotificationPopup()
        {
            await Seasons.RequestUpdatedClanGamesDashboardModel(false);
            await Seasons.RequestUpdatedClanMateRankingModel(false);
            if (Seasons.CurrentLeagueClanGamesModel is { } league)
                Game.GameStateMachine.ChangeState<
                    ClanGamesChampionsNotificationPopupState,
                    ClanGamesChampionsRankingModel
                >(league.ClanGamesChampionsRankingModel, ChangeStateFlag.Add);
        }

        /// <summary>While the player looks at his league, it is kept up to date.</summary>
        async Task UpdateClanGamesDashboardModel()
        {
            if (!IsLeagueOpen)
                return;
            await Seasons.RequestUpdatedClanGamesDashboardModel(false, blockInput: false);
            await Seasons.RequestUpdatedClanRankingModel(false);
            await Seasons.RequestUpdatedClanMateRankingModel(false);
        }
    }
}
