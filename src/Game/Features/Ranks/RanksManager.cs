using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Ranks;
using Tarnhook.Localization;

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
            Game.MainScreenWindowManager.AddPlank(() =>
                new(Door.Contests, "ranks.title", "trophy", () => Open())
                {
                    Line = Phrasel.GetPhrasel("ranks.about"),
                    Lock = LockFeatureType.RANKING,
                }
            );
            // Of another design: a league that is fished elsewhere.
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings is { MajorLeagueFishingButtonEnabled: true, MajorLeagueFishingLink: var page }
                && Helper.CheckURLValid(page)
                    ? new(Door.Contests, "ranks.page", "share", () => Helper.OpenURL(page))
                    : null
            );
            Game.TapAnswers.Add<LeagueContentModel>("Event_LeagueTaped", _ => OpenLeagues());
        }

        public void Open(RankWindowTabType tab = RankWindowTabType.Ranking) =>
            Game.GameStateMachine.ChangeState<RankWindowState, RankWindowModel>(new(tab));

        /// <summary>Leagues that ask for a water which is not to be had here are none.</summary>
        public void OpenLeagues()
        {
            var own = Game.PlayerManager.Player.Profile;
            Game.GameStateMachine.ChangeState<RankInfoWindowState, RankInfoWindowModel>(
                new([
                    .. from league in LiveContent.Leagues
                    let water = league.MinimalFishery is { } asked ? Game.FisheryManager.GetFishery(asked.Id) : null
                    where water is not { FisheryLock.HasChinaLock: true }
                    select new RankInfoEntryModel(
                        league,
                        water,
                        league.Id == (own.League ?? LiveContent.Leagues.First()).Id ? own.Avatar : null,
                        own.Trophies
                    ),
                ])
            );
        }
    }
}
