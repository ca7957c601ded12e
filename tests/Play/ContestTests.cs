using Tarnhook.Engine;
using Tarnhook.Features.Contests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A championship that is joined on its last evening, won, and settled while the player is away.</summary>
public sealed class ContestTests
{
    [Fact]
    public void One_evening_wins_a_championship_and_the_prize_waits()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Tuesday));
        played.ReachMainScreen();
        var championships = played.Game.ChampionshipManager;
        played.Until(() => championships.CurrentChampionship is not null);
        var championship = championships.CurrentChampionship!;
        played.Game.EventManager.OpenEventWindow(championship);
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        played.Shoot("championship-before");
        var angler = new Newcomer(played) { Meets = window => played.Shoot($"championship-{window.GetType().Name}") };
        // One press, and he stands at the water with the right lure.
        played.Engine.Tap(played.Find<ContestFishElement>().press);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(championship.Fish[0].Fish.Lure!.Id, played.Game.PlayerManager.Player.Equipment.LureModel!.Id);

        FishFor(championship, played, angler);
        Assert.InRange(championship.MyPlace, 1, 50);
        Assert.Contains(championship.Fish, fish => fish.WasCatch);

        played.Game.Command("Championship.Shine");
        played.Until(() => championship.MyPlace == 1);
        angler.TakeAll();
        played.Game.Command("Maker.Wait", ("hours", "72"));
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);
        played.Shoot("championship-won");
    }

    [Fact]
    public void Whoever_looks_at_a_rival_finds_the_ranking_as_he_left_it()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Tuesday));
        played.ReachMainScreen();
        var championships = played.Game.ChampionshipManager;
        played.Until(() => championships.CurrentChampionship is not null);
        var championship = championships.CurrentChampionship!;
        played.Game.Command("Championship.Shine", ("share", ".5"));
        played.Until(() => championship.MyPlace > 10 && championship.Ranking.Count > 30);
        played.Game.EventManager.OpenEventWindow(championship);
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        var scroll = played.Find<PaperRankList>().Lines.Above<ScrollArea>()!;
        // The rod of the one behind him.
        var behind = played
            .Find<PaperRankList>()
            .Lines.CreatedElements.Select(each => each.Element.Get<RankingRowView>()!)
            .First(row => row.Model.Place == championship.MyPlace + 1);
        played.Engine.Tap(behind.rod);
        played.UntilOpen<RodInfoWindowState>();
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<ContestWindowState>();
        float opened = scroll.Content.AnchoredPosition.Y;
        scroll.Normalized = new(0, .1f);
        played.Engine.Run(10);
        float read = scroll.Content.AnchoredPosition.Y;
        Assert.NotEqual(opened, read, 50f);

        played.Game.PlayerManager.OpenPlayerCard(championship.Ranking[^1].Player);
        played.Until(() => played.Window is not ContestWindowState);
        played.Engine.Run(60);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(90);

        Assert.Equal(read, scroll.Content.AnchoredPosition.Y, 1f);
    }

    [Fact]
    public void A_catch_counts_at_once_even_while_the_ranking_is_on_its_way()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Tuesday));
        played.ReachMainScreen();
        var championships = played.Game.ChampionshipManager;
        played.Until(() => championships.CurrentChampionship is not null);
        played.Engine.Run(60);
        var championship = championships.CurrentChampionship!;

        var asked = championships.GetRanking();
        played.Game.Command("Championship.Shine");
        played.Until(() => asked.IsCompleted);
        played.Engine.Run(120);

        Assert.Equal(1, championship.MyPlace);
        Assert.Contains(championship.Fish, fish => fish.WasCatch);
    }

    [Fact]
    public void Once_a_challenge_is_over_its_window_closes()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Friday));
        played.ReachMainScreen();
        var challenges = played.Game.ChallengesManager;
        played.Until(() => challenges.GetCurrent(ChallengeType.NORMAL) is not null);
        new Newcomer(played).TakeAll();
        played.Game.EventManager.OpenEventWindow(challenges.GetCurrent(ChallengeType.NORMAL)!);
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        played.Game.Command("Maker.Wait", ("hours", "72"));
        played.Until(() => !played.Game.GameStateMachine.HasState<ContestWindowState>());
    }

    [Fact]
    public void The_best_of_a_clan_meets_those_of_the_others()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Monday));
        played.ReachMainScreen();
        var angler = new Newcomer(played);
        // Nobody does more for the clan in its league, and in the next week he stands for it.
        played.Game.Command("Membership.Join", ("clan", "3"));
        played.Game.Command("ClanMatch.Work", ("times", "100"));
        played.Game.Command("Maker.GoTo", ("day", "sunday"));
        played.Game.Command("Maker.GoTo", ("day", "friday"));
        var challenges = played.Game.ChallengesManager;
        played.Until(() => challenges.GetCurrent(ChallengeType.GRAND_CHALLENGE) is not null);
        var challenge = challenges.GetCurrent(ChallengeType.GRAND_CHALLENGE)!;
        Assert.False(challenge.IsViewer);
        angler.TakeAll();
        played.Game.EventManager.OpenEventWindow(challenge);
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        played.Shoot("clan-challenge-before");
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();

        FishFor(challenge, played, angler);
        Assert.InRange(challenge.MyPlace, 1, 24);
        played.Game.EventManager.OpenEventWindow(challenge);
        played.UntilOpen<ContestWindowState>();
        played.Until(() => challenge.Ranking.Any(each => each.IsMe));
        played.Engine.Run(60);
        played.Shoot("clan-challenge-after");
    }

    [Fact]
    public void Whoever_goes_for_golden_fish_has_the_bait_for_them_on_his_hook()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Friday));
        played.Server.Accent = message =>
        {
            if (message is ChallengeContentNotification told)
                (told.fish, told.fishVariant, told.fishery, told.rarity) = ("perch", "variant_1", null, null);
            return message;
        };
        played.ReachMainScreen();
        var challenges = played.Game.ChallengesManager;
        played.Until(() => challenges.Current.Count > 0);
        played.Game.EventManager.OpenEventWindow(challenges.Current[0]);
        played.UntilOpen<ContestWindowState>();
        played.Engine.Run(60);
        var perch = played.Find<ContestFishElement>();
        Assert.True(perch.variant.Node.ActiveInTree);
        played.Engine.Tap(perch.press);
        played.UntilOpen<MainScreenWindowState>();
        played.Until(() => played.Game.BaitManager.Model.ActiveBait?.Level == 3);
        Assert.Equal("perch", played.Game.PlayerManager.Player.Equipment.LureModel!.Fish!.Id);
    }

    /// <summary>With the lure for one of its fish. Others bite, too, and a great one may get away.</summary>
    static void FishFor(ContestModel contest, PlayedGame played, Newcomer angler)
    {
        bool isThere = false;
        var lure = played.Game.PlayerManager.Player.Backpack.GetLure(contest.Fish[0].Fish.Lure!.Id);
        played.Game.LureManager.EquipLureAndChangeFishery(lure, () => isThere = true);
        played.Until(() => isThere);
        angler.TakeAll();
        for (int cast = 0; cast < 20 && contest.Score == 0; cast++)
            angler.Fish();
    }
}
