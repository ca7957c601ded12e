/*
 * Checks two ways in which a design steers the game: how it loads, and what it withholds from new
 * players. Both tests change the loaded design first and then hand it to ContentManager and
 * PlayedGame, because the settings are read from there. The first restarts the game to watch a
 * whole start, the second raises the number of caught fish and then casts.
 */
using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play;

/// <summary>A design that wants the game to start otherwise, and new players to see less.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherStartTest : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test, so each one loads the design again before
    /// changing it.
    /// </summary>
    readonly GameContent design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));

    /// <summary>
    /// The priority is static and outlives the game, so it is put back for the tests that follow.
    /// </summary>
    public void Dispose() => Art.Priority = ThreadPriority.Normal;

    [Fact]
    public void Slow_steps_are_told_of_and_pictures_leave_the_processor_to_the_game()
    {
        design.Root.optimizationSettings = new()
        {
            useBackgroundPreloadingForInitWindows = true,
            useTransactionForLoading = true,
            useTransactionForRequest = true,
            requestsTransactionsSampleRate = 1,
            useAsyncLoadingSettings = true,
        };
        ContentManager.PrepareAhead(Task.FromResult(design));
        using var played = new PlayedGame(new Trial(Level: 5), design: design);
        played.ReachMainScreen();
        // Allowed only after the first start, so that the restart is the one written down.
        Diary.HasAgreed = true;
        // What the start needs before there is a design comes from the run before.
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        // Pictures go first while the game is loading and step back once the main screen is
        // reached, as the second check shows.
        Assert.Equal(ThreadPriority.AboveNormal, Art.Priority);
        // Long enough to be noticed.
        Thread.Sleep(600);
        played.ReachMainScreen();
        Assert.Equal(ThreadPriority.BelowNormal, Art.Priority);
        Diary.HasAgreed = false;
        // Looks through all pages in the folder, because the test does not know which one the
        // entry went to.
        Assert.Contains(Directory.GetFiles(Diary.Folder), page => File.ReadAllText(page).Contains("\"LOAD_GAME\""));
    }

    [Fact]
    public void What_newcomers_do_not_need_comes_when_they_have_caught_enough()
    {
        var caught = 3;
        // Elements are named by their enum member, and the limit itself is enough: with 2 fish the
        // bucket is hidden, with 3 it is shown.
        design.Root.disable.Add(new() { id = nameof(ElementType.Bucket), minFishCaught = caught });
        design.Root.abOptions.RemoveAll(each => each.id == "minigameUseNewEffectPanel");
        ContentManager.PrepareAhead(Task.FromResult(design));
        using var played = new PlayedGame(new Trial(Level: 5), design: design);
        played.ReachMainScreen();
        var profile = played.Game.PlayerManager.Player.Profile;
        var bucket = played.Find<MainScreenElementsContainer>().GetElementByType(ElementType.Bucket)!;
        foreach (var (fish, isSeen) in new[] { (caught - 1, false), (caught, true) })
        {
            profile.Update(new PlayerInfo { caughtFishAmount = fish });
            // The check follows at once without running the engine, so the bucket has to be
            // refreshed by hand.
            bucket.Refresh();
            Assert.Equal(isSeen, bucket.Node.Active);
        }
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        Assert.True(angler.Fight!.EffectPanelActive);
        // The fight has its effect panel active, yet with the option removed this kind of panel
        // must not be in the tree.
        Assert.Null(SceneTree.Top.Below<MinigameUseEffectPanel>());
    }
}
