using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Framework.Common;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play;

public sealed class MakersPanelTests : IDisposable
{
    readonly ConfigFile before = Config.File;
    readonly PlayedGame played;

    public MakersPanelTests()
    {
        Config.File = new("debugControlsEnabled = true\nserverName = local\nserverIndex = 0\nversionCode = 100");
        played = new(new Trial(20));
        played.ReachMainScreen();
    }

    KilnReporter Panel => played.Game.KilnReporter;

    public void Dispose()
    {
        played.Dispose();
        Config.File = before;
    }

    IEnumerable<string> Shown()
    {
        List<ReportCommandRow> rows = [];
        SceneTree.Top.All(rows);
        return rows.Select(row => row.title.Title);
    }

    [Fact]
    public void Three_letters_find_a_command_and_no_key_reaches_the_game_below()
    {
        played.Engine.Tap(KeyCode.F2);
        played.Until(() => Panel.IsShown);
        played.Engine.Type("bec");
        played.Until(() => Shown().FirstOrDefault() == "Maker.Become");
        // It needs a level, which can be typed at once.
        played.Engine.Tap(KeyCode.Return);
        played.Engine.Type("22");
        played.Engine.Tap(KeyCode.Return);
        played.Until(() => played.Game.PlayerManager.Player.Profile.Level == 22);

        played.Engine.Tap(KeyCode.Space);
        played.Engine.Tap(KeyCode.Escape);
        Assert.True(Panel.IsShown);
        played.Engine.Tap(KeyCode.Escape);
        Assert.False(Panel.IsShown);
        played.Engine.Run(30);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }

    [Fact]
    public void Whatever_features_bring_can_be_done_as_it_stands()
    {
        string[] ends =
        [
            "TEST RELOAD",
            "CLAIM ALL REWARDS",
            "TEST CRASH",
            "TEST ERROR",
            "Force ANR",
            "CLEAR CACHE",
            "RECORD INPUT",
        ];
        var rows = Cheats
            .Of(played.Game)
            .Select(cheat => cheat.Command)
            .Where(row => !ends.Contains(row.Title))
            .ToList();
        Assert.InRange(rows.Count, 70, 200);
        List<string> failed = [];
        foreach (var row in rows)
        {
            var done = row.Run(row);
            played.Engine.Await(done.ContinueWith(_ => { }, TaskScheduler.Default));
            // What is not on just now is refused, in words.
            if (done.Exception?.InnerException is { } e and not IForeseen)
                failed.Add($"{row.Title}: {e}");
            played.Engine.Run(5);
        }
        failed.AddRange(played.Refusals.Where(refusal => refusal.Contains("nobody answers")));
        if (failed.Count > 0)
            Assert.Fail(string.Join('\n', failed));
    }

    [Fact]
    public void A_fight_can_be_filled_in_on_a_page_and_is_fought_so()
    {
        played.Engine.Tap(KeyCode.F2);
        played.Until(() => Panel.IsShown);
        Do("SPEAK FOR THE SERVER", nameof(StartFishingReply));
        Fill("mainFish.fishHP", "77");
        List<ReportCommandRow> rows = [];
        SceneTree.Top.All(rows);
        rows.Single(row => row.title.Title == "ANSWER SO").title.button.Press();
        played.Engine.Tap(KeyCode.F2);
        played.ReachMainScreen();

        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        Assert.Equal(77, angler.Fight!.FishDamage.FishMaxHP);
    }

    static void Fill(string field, string text)
    {
        List<TextField> fields = [];
        SceneTree.Top.All(fields);
        fields.Single(each => each.Placeholder.StartsWith(field, StringComparison.Ordinal)).Text = text;
    }

    [Theory]
    [InlineData("0.25")]
    [InlineData("4")]
    public void Fights_obey_the_clock_and_the_server_believes_them(string speed)
    {
        Do("SET TIMESCALE", speed);
        var angler = new Angler(played);
        angler.Catch();
        Assert.Equal(MinigameResult.SUCCESS, angler.Fight!.MinigameResult);
    }

    [Fact]
    public void Touches_that_were_kept_press_the_same_again_and_one_sees_where()
    {
        var before = played.Window;
        Do("RECORD INPUT", "True");
        played.Engine.Tap(played.Find<PlayerProfileMsView>().playerAvatarView.button);
        played.Until(() => played.Window != before);
        played.Engine.Tap(KeyCode.F2);
        played.Engine.Tap(KeyCode.F2);
        played.ReachMainScreen();

        // Sooner it would be the second half of a double press.
        played.Engine.Run(60);
        Do("PLAY INPUT", "True");
        played.Until(() => SceneTree.Top.Find("Touch") is not null);
        played.Shoot("touch");
        played.Until(() => played.Window is not MainScreenWindowState);
    }

    [Fact]
    public void A_fight_that_was_kept_comes_again_without_the_server()
    {
        var angler = new Angler(played);
        Do("ANSWERS OF THE SERVER", "Record");
        angler.Catch();
        var kept = angler.Fight!.MainFish.Fish!.Id;
        // The catch is shown before the server has paid it.
        var last = System.IO.Path.Combine(Files.Notes, "FinishFishingReply.bytes");
        played.Until(() => System.IO.File.Exists(last));
        played.Engine.Run(30);

        Do("ANSWERS OF THE SERVER", "Reply");
        played.Refuse<StartFishingRequest>();
        for (int time = 0; time < 2; time++)
        {
            angler.CastAgain();
            Assert.Equal(kept, angler.Fight!.MainFish.Fish!.Id);
            angler.Land();
            angler.WaitFor<MinigameOutcomeState>();
        }
    }

    [Fact]
    public void A_kept_fight_can_be_watched_with_nobody_at_the_reel()
    {
        var angler = new Angler(played);
        Do("ANSWERS OF THE SERVER", "Record");
        angler.Catch();
        var last = System.IO.Path.Combine(Files.Notes, "FinishFishingReply.bytes");
        played.Until(() => System.IO.File.Exists(last));
        var fought = HandOf(angler.Fishing);
        angler.Fishing.DisposeMinigame();

        Do("WATCH THE KEPT FIGHT");
        played.Until(() => angler.Is(MinigameStatus.FIGHTING));
        angler.WaitFor<MinigameOutcomeState>();
        // What the hand did after the fish was in the net is not kept.
        var watched = HandOf(angler.Fishing);
        Assert.InRange(watched.Count, Math.Max(1, fought.Count - 2), fought.Count);
        Assert.Equal(fought.Take(watched.Count), watched);
    }

    static List<string> HandOf(FishingManager fishing) =>
        ((DefaultMinigameManager)fishing.CurrentManager!)
            .Recording.Orders.Where(each => each.Order is FightOrder.Reel)
            .Select(each => $"{each}")
            .ToList();

    void Do(string title, params string[] values)
    {
        var row = Cheats.Of(played.Game).First(cheat => cheat.Command.Title == title).Command;
        foreach (var (value, text) in row.Values.Zip(values))
            value.Text = text;
        played.Engine.Await(row.Run(row));
    }
}
