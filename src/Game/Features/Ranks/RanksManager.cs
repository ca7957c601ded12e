using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Ranks;

namespace Tarnhook
{
    public partial class Game
    {
        public RanksManager RanksManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Ranks
{
    /// <summary>The ways to the rankings, and to the list of leagues.</summary>
    public sealed class RanksManager : AbstractGameManager
    {
        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddMenuRow(
                new(SlidingMenuButtonType.Ranks, "ranks.title", "crown", _ => Open())
                {
                    LockFeatureType = LockFeatureType.RANKING,
                    NotificationsAmount = Game.DuelsManager.RankingCounter,
                }
            );
            Game.TapAnswers.Add<LeagueContentModel>("Event_LeagueTaped", _ => OpenLeagues());
        }

        public void Open(RankWindowTabType tab = RankWindowTabType.Ranking) =>
            Game.GameStateMachine.ChangeState<RankWindowState, RankWindowModel>(new(tab));

        public void OpenLeagues() =>
            Game.GameStateMachine.ChangeState<RankInfoWindowState, RankInfoWindowModel>(
                new([
                    .. LiveContent.Leagues.Select(league => new RankInfoEntryModel(
                        league,
                        league.Id == Game.PlayerManager.Player.Profile.LeagueId
                    )),
                ])
            );
    }
}
