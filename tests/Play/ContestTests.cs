using Tarnhook.Engine;
using Tarnhook.Features.Contests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;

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
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();

        // With the lure for one of its fish.
        bool isThere = false;
        var lure = played.Game.PlayerManager.Player.Backpack.GetLure(championship.Fish[0].Fish.Lure!.Id);
        played.Game.LureManager.EquipLureAndChangeFishery(lure!, () => isThere = true);
        played.Until(() => isThere);
        angler.TakeAll();
        // Others bite, too, and a great one may get away.
        for (int cast = 0; cast < 20 && championship.Score == 0; cast++)
            angler.Fish();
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
}
