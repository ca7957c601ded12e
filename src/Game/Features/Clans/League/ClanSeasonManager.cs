using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ClanSeasonManager ClanSeasonManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Clans
{
    /// <summary>The season of the player's clan, and the leagues that he looks at.</summary>
    public sealed partial class ClanSeasonManager : AbstractRequestGameManager
    {
        TimerTask? refreshTimer;
        ClanGamesModel? highestLeagueClanGamesModel;
        bool removeClanGamesData;

        public OrderedDelegate<ClanSeasonModel> ClanSeasonModelCreatedOrUpdated { get; } = new();

        /// <summary>Always the same one; without a season it is empty.</summary>
        public ClanSeasonModel ClanSeasonModel { get; private set; } = new();
        public ClanGamesModel? CurrentLeagueClanGamesModel { get; private set; }

        /// <summary>For a clan that plays there it is its own one.</summary>
        public ClanGamesModel? HighestLeagueClanGamesModel
        {
            get => ClanSeasonModel.IsHighestLeague ? CurrentLeagueClanGamesModel : highestLeagueClanGamesModel;
            private set
            {
                if (ClanSeasonModel.IsHighestLeague)
                    CurrentLeagueClanGamesModel = value;
                else
                    highestLeagueClanGamesModel = value;
            }
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            ClanSeasonModel = new();
            refreshTimer = new(
                () => SendNotification(new RefreshClanSeasonNotification()),
                this,
                "ClanSeasonRefreshTimer",
                TimerTaskType.OnlyFuture
            );
            Register<ClanSeasonNotification>(OnClanSeasonNotification);
            Game.ClanManager.MyClanChanged.Add(_ => Forget());
            Game.MainScreenWindowManager.AddAction(() => TryRemoveClanGamesData());
            Game.MainScreenWindowManager.AddPlank(() =>
                ClanSeasonModel is { SeasonOngoing: true, PlayerLeague: { } league }
                    ? new(Door.Clan, "league.title", "trophy", () => MainThread.Forget(OpenLeague()))
                    {
                        Line = Phrasel.GetPhrasel(league.LeagueNameId),
                        Until = ClanSeasonModel.SeasonEnd,
                        Picture = league.LeagueBadgeEntry,
                    }
                    : null
            );
        }

        public override void OnGameStopped()
        {
            refreshTimer?.Cancel();
            base.OnGameStopped();
        }

        void OnClanSeasonNotification(ClanSeasonNotification notification)
        {
            if (!LiveContent.ClanSeasonLeaguesSettings.Enabled)
                return;
            var (season, league) = (ClanSeasonModel.SeasonId, ClanSeasonModel.PlayerLeague?.LeagueId);
            ClanSeasonModel.Update(notification.season);
            // Other clans meet in another season, and in another league.
            if (season != ClanSeasonModel.SeasonId || league != ClanSeasonModel.PlayerLeague?.LeagueId)
                Forget();
            refreshTimer?.Cancel();
            if (ClanSeasonModel.SeasonOngoing)
                StartRefreshTimer(ClanSeasonModel.SeasonTimeToEnd);
            else if (ClanSeasonModel.ShowSeasonAfterEnd)
                StartRefreshTimer(ClanSeasonModel.SeasonTimeToShowAfterEnd);
            else
                RemoveClanGamesData();
            ClanSeasonModelCreatedOrUpdated.Invoke(ClanSeasonModel);
        }

        void StartRefreshTimer(int seconds) => refreshTimer?.Schedule(seconds, autoStart: true, isRepeating: false);

        void Forget() => CurrentLeagueClanGamesModel = highestLeagueClanGamesModel = null;

        /// <summary>Windows that show it keep it until they are closed.</summary>
        void RemoveClanGamesData()
        {
            if (Game.StateMachine.CurrentState is MainScreenWindowState)
                Forget();
            else
                removeClanGamesData = true;
        }

        public bool TryRemoveClanGamesData()
        {
            if (!removeClanGamesData)
                return false;
            removeClanGamesData = false;
            Forget();
            return true;
        }

        public async Task RequestUpdatedClanGamesDashboardModel(bool getHighestLeague, bool blockInput = true)
        {
            if (!LiveContent.ClanSeasonLeaguesSettings.Enabled || !ClanSeasonModel.ShowSeason)
            {
                RemoveClanGamesData();
                return;
            }
            var reply = await SendRequest<DynamicLeagueDashboardReply>(
                new DynamicLeagueDashboardRequest
                {
                    seasonId = ClanSeasonModel.SeasonId,
                    highestLeague = getHighestLeague,
                },
                blockInput
            );
            var model = ModelOf(getHighestLeague);
            if (model is null)
            {
                model = new(new(ClanSeasonModel, Game.ClanManager.MyClanId, getHighestLeague), getHighestLeague);
                if (getHighestLeague)
                    HighestLeagueClanGamesModel = model;
                else
                    CurrentLeagueClanGamesModel = model;
            }
            model.ClanGamesDashboardModel.Update(reply);
        }

        ClanGamesModel? ModelOf(bool highestLeague) =>
            highestLeague ? HighestLeagueClanGamesModel : CurrentLeagueClanGamesModel;

        public async Task RequestUpdatedClanRankingModel(bool getHighestLeague)
        {
            if (!ClanSeasonModel.ShowSeason)
                return;
            var reply = await AskUntilAnswered<DynamicLeagueClanRankingReply>(
                new DynamicLeagueClanRankingRequest
                {
                    seasonId = ClanSeasonModel.SeasonId,
                    highestLeague = getHighestLeague,
                }
            );
            if (ModelOf(getHighestLeague) is { } model)
                model.ClanGamesClanRankingModel.Update(reply, model.ClanGamesDashboardModel);
        }

        public async Task RequestUpdatedClanMateRankingModel(bool getHighestLeague)
        {
            if (!ClanSeasonModel.ShowSeason)
                return;
            var reply = await AskUntilAnswered<ClanSeasonLeaguePlayerRankingReply>(
                new ClanSeasonLeaguePlayerRankingRequest
                {
                    seasonId = ClanSeasonModel.SeasonId,
                    highestLeague = getHighestLeague,
                }
            );
            ModelOf(getHighestLeague)?.ClanGamesChampionsRankingModel.Update(reply);
        }

        /// <summary>For weeks in which all clans of a league play for a table.</summary>
        public async Task<ClanSeasonDashboardModel?> GetDashboardModel()
        {
            if (!LiveContent.ClanSeasonLeaguesSettings.Enabled || !ClanSeasonModel.ShowSeason)
                return null;
            var reply = await SendRequest<ClanSeasonLeagueDashboardReply>(
                new ClanSeasonLeagueDashboardRequest { seasonId = ClanSeasonModel.SeasonId }
            );
            return new(
                ClanSeasonModel,
                [
                    .. reply
                        .bucket.Select(row =>
                            ClanSeasonLeagueClanRowModel.FromProto(
                                row,
                                row.clanId == Game.ClanManager.MyClanId,
                                ClanSeasonModel.PlayerLeague?.ClanFrame
                            )
                        )
                        .OrderBy(row => row.Rank),
                ]
            );
        }

        /// <summary>The window of a league, as it stands now. Where it lies below already, it is gone back to.</summary>
        public async Task OpenLeague(bool isHighestLeague = false)
        {
            if (!Game.ClanManager.IsInClan)
                await Game.ClanManager.Refresh();
            if (ClanSeasonModel.MatchmakingType == ClanSeasonMatchmakingType.CLASSIC && !isHighestLeague)
            {
                if (await GetDashboardModel() is { } table)
                    Game.GameStateMachine.ChangeState<ClanSeasonDashboardWindowState, ClanSeasonDashboardModel>(table);
                return;
            }
            await RequestUpdatedClanGamesDashboardModel(isHighestLeague);
            if (ModelOf(isHighestLeague) is not { } model)
                return;
            if (isHighestLeague)
                Game.GameStateMachine.ChangeState<ClanGamesHighestLeagueWindowState, ClanGamesModel>(model);
            else
                Game.GameStateMachine.ChangeState<ClanGamesWindowState, ClanGamesModel>(model);
        }

        /// <summary>The window of the player's league is followed by that of the new week, which may be played otherwise.</summary>
        /// <param name="isOpen">Asked when the new week is known.</param>
        public async Task GoOn(Func<bool> isOpen)
        {
            if (ClanSeasonModel.MatchmakingType == ClanSeasonMatchmakingType.CLASSIC)
            {
                if (await GetDashboardModel() is { } table && isOpen())
                    Game.GameStateMachine.ChangeState<ClanSeasonDashboardWindowState, ClanSeasonDashboardModel>(
                        table,
                        ChangeStateFlag.Replace
                    );
                return;
            }
            await RequestUpdatedClanGamesDashboardModel(getHighestLeague: false, blockInput: false);
            if (CurrentLeagueClanGamesModel is { } league && isOpen())
                Game.GameStateMachine.ChangeState<ClanGamesWindowState, ClanGamesModel>(
                    league,
                    ChangeStateFlag.Replace
                );
        }

        public void OpenSeasonRewards(bool isHighestLeague)
        {
            if (ClanSeasonModel.ShowSeason)
                OpenRewards(LeagueRewardsModel.CreateForSeason(ClanSeasonModel, isHighestLeague));
        }

        /// <summary>What a match brings in each league.</summary>
        public void OpenMatchRewards(ClanEventModel match)
        {
            if (ClanSeasonModel.ShowSeason)
                OpenRewards(
                    LeagueRewardsModel.CreateForClanEvent(ClanSeasonModel, match) with
                    {
                        Description = "match.rewards.places",
                    }
                );
        }

        public async Task OpenChampionsRewardsWindow(bool isHighestLeague)
        {
            var reply = await SendRequest<ClanSeasonLeagueChampionRewardsReply>(
                new ClanSeasonLeagueChampionRewardsRequest { seasonId = ClanSeasonModel.SeasonId }
            );
            var rewards = LeagueRewardsModel.CreateForChampions(ClanSeasonModel, reply, isHighestLeague);
            if (rewards.RewardGroups.Count == 0)
                return;
            bool isAtEnd = ClanSeasonModel.ChampionsRewardsPlacement == ChampionsRewardsPlacementEnum.AFTER_SEASON_END;
            OpenRewards(
                rewards with
                {
                    Description = isAtEnd
                        ? "new_tournament_system_champions_reward_desc_season_ends"
                        : "new_tournament_system_champions_reward_desc_ranking_ends",
                    GivenIn = isAtEnd
                        ? ClanSeasonModel.SeasonEnd
                        : ModelOf(isHighestLeague)?.ClanGamesDashboardModel.MasterPlayoffs?.SemiFinalRound.TimeToStart,
                }
            );
        }

        void OpenRewards(LeagueRewardsModel rewards) =>
            Game.GameStateMachine.ChangeState<ClanSeasonRewardsWindowState, LeagueRewardsModel>(
                rewards,
                ChangeStateFlag.Add
            );

        /// <summary>Lets the server look whether a round has ended.</summary>
        public void RefreshDynamicLeagueRoundsNotification() =>
            SendNotification(new RefreshDynamicLeagueRoundsNotification());
    }
}
