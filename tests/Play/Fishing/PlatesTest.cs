using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

public sealed class PlatesTest
{
    /// <summary>Pass, trip, contest and clan have all something to say on a Friday.</summary>
    [Fact]
    public void On_a_busy_day_the_fish_stays_in_sight_and_what_has_made_him_stronger_is_told_ashore()
    {
        using var played = new PlayedGame(new Trial(Level: 60, Day: DayOfWeek.Friday));
        played.ReachMainScreen();
        var game = played.Game;
        game.Command("Membership.Join", ("clan", 3));
        played.Until(() => game.ClanEventManager.MainEventModel is { MyProgress: not null });
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        played.Server.Tell(new PowerScoreChangeNotification { newPowerScore = 9_999_999, newFactorValue = 500 });
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        played.Until(() => played.Find<MinigameOutcomeWindow>().IsRevealed);
        played.Engine.Run(30);
        played.Shoot("catch-plates");
        List<FightPanel> plates = [];
        played.Find<MinigameOutcomeWindow>().Node.All(plates);
        Assert.Equal(3, plates.Count(plate => plate.Node.ActiveInTree));
        Assert.True(game.PowerScoreManager.TakePendingPoints().Points >= 500);
    }

    [Fact]
    public void The_days_tickets_are_told_beside_the_fish_that_brings_them_and_stop_nobody_ashore()
    {
        // From the next level on it may bring a skill token by itself.
        using var played = new PlayedGame(new Trial(Level: 18));
        played.ReachMainScreen();
        var game = played.Game;
        int had = game.PlayerManager.Player.Resources.GetOrCreateResource(Wallet.Tickets).Amount;
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        // He may find something else with the same fish.
        foreach (string source in (string[])["Tickets", "SkillToken"])
            game.Command("RewardBook.Grant", ("pack", "monsters.welcome"), ("source", source));
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        var window = played.Find<MinigameOutcomeWindow>();
        List<CatchNewsView> news = [];
        window.Node.All(news);
        Assert.Equal(2, news.Count(each => each.Node.ActiveInTree && each.gain.Text == "+3"));
        played.Until(() => window.IsRevealed);
        played.Engine.Run(30);
        played.Shoot("catch-tickets");
        played.Engine.Tap(window.claimButton);
        played.Until(() =>
        {
            Assert.IsNotType<SingleRewardWindowState>(played.Window);
            return played.Window is MainScreenWindowState { IsActive: true }
                && game.PlayerManager.Player.Resources.GetOrCreateResource(Wallet.Tickets).Amount == had + 6;
        });
        Assert.False(game.MessagesManager.HasMessage(AsynchronousMessageType.FISH_REWARD));
    }
}
