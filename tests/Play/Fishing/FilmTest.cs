using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Localization;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>A fight in pictures, from the cast to the coins, as the player sees it: look at "out/film" after it has run.</summary>
[Trait("Speed", "Slow")]
public sealed class FilmTest : IDisposable
{
    static readonly string folder = Path.Combine(Root(), "out", "film");

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void From_the_cast_to_the_coins()
    {
        (string Name, Func<FightFrame, bool> When)[] scenes =
        [
            ("01-swing", f => f.Status == MinigameStatus.ROD_THROWING && f.TimeInStatus > .4f),
            ("02-flight", f => f.Status == MinigameStatus.ROD_THROWING && f.TimeInStatus > 1.1f),
            ("03-splash", f => f.Status == MinigameStatus.ROD_THROWING && f.TimeInStatus > 1.4f),
            // A server that answers late has no shadow come near.
            ("04-shadow", f => f.Status > MinigameStatus.WAIT_FOR_CATCH || f.StatusProgress > .9f),
            ("06-strike", f => f.Status == MinigameStatus.FIGHTING && f.TimeInStatus > .25f),
            ("07-fight", f => f.Status == MinigameStatus.FIGHTING && f.FishProgress > .45f),
            ("08-praise", f => f.Status == MinigameStatus.FIGHTING && f.FishProgress > .8f),
            ("09-boat", f => f.Status == MinigameStatus.PULL_IN && f.StatusProgress > .5f),
            ("10-lift", f => f.Status == MinigameStatus.PULL_OUT && f.StatusProgress > .2f),
        ];
        played.ReachMainScreen();
        played.Engine.Run(30);
        Shoot("00-main");
        var angler = new Angler(played);
        var next = 0;
        angler.EachFrame = () =>
        {
            if (next < scenes.Length && scenes[next].When(angler.Frame))
                Shoot(scenes[next++].Name);
        };
        angler.Cast();
        angler.WaitForBite();
        // A beginner's first bite waits until he has read what to do.
        played.Engine.Run(25);
        Shoot("05-bite");
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        played.Engine.Run(115);
        Shoot("11-weight");
        played.Engine.Run(440);
        Shoot("12-catch");
        foreach (var (width, height) in ((int, int)[])[(1280, 720), (2560, 1080), (1024, 768), (500, 700)])
        {
            played.Engine.Resize(width, height);
            played.Engine.Run(3);
            Shoot($"13-catch-{width}");
        }
        played.Engine.Resize(1920, 1080);
        var stars = played.Find<MinigameOutcomeWindow>().starMeterLine;
        // "Claim" takes only the fish: the first prize for stars says that it is there, too.
        Assert.Contains(played.Game.FisheryManager.CurrentFisheryModel!.StarMeter!.Thresholds, step => step.NeedClaim);
        Assert.Equal(Phrasel.GetPhrasel("stars.take"), stars.starsText.Text);
        Assert.Equal(scenes.Length, next);
    }

    [Theory]
    [InlineData("slack", false)]
    [InlineData("tight", true)]
    public void A_line_in_danger_and_the_fish_that_got_away(string name, bool hold)
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        var shot = false;
        angler.EachFrame = () =>
        {
            if (shot || angler.Frame.LineBreakProgress < .5f)
                return;
            shot = true;
            Shoot($"20-{name}");
        };
        angler.Lose(hold);
        played.Engine.Run(40);
        Shoot($"21-{name}-lost");
    }

    /// <summary>Something far larger than what usually bites.</summary>
    sealed class GiantProtocol(Game game) : MinigameProtocol(game)
    {
        public override Task<MinigameModel> CreateMinigame(MinigameInitModel init, bool release, bool effects) =>
            Task.FromResult(Minigame = new(Game.FishingManager.DefaultMinigame, init, release, effects));

        public override Task<FightTerms> OnStartFishing()
        {
            var terms = new FightTerms
            {
                FishHp = 1.4f * LiveContent.GetFish("pike")!.Hp,
                Damage = 12,
                LineBreakDuration = 9,
                Aggression =
                [
                    new(0, 0),
                    new(1, 0),
                    new(1.2f, -1),
                    new(3.4f, -1),
                    new(3.6f, 0),
                    new(5, 0),
                    new(5.1f, 1),
                    new(6, 1),
                    new(6.1f, 0),
                    new(30, 0),
                ],
            };
            Minigame.StartFishing(terms, new("pike", 19));
            return Task.FromResult(terms);
        }

        public override Task<bool> OnFinishFishing()
        {
            Minigame.FinishFishing(true);
            return Task.FromResult(true);
        }
    }

    [Fact]
    public void A_giant()
    {
        (string Name, Func<FightFrame, bool> When)[] scenes =
        [
            // On a busy machine the fish may bite before its shadow has been drawn.
            (
                "40-shadow",
                f =>
                    f.Status > MinigameStatus.WAIT_FOR_CATCH
                    || f.Status == MinigameStatus.WAIT_FOR_CATCH && f.StatusProgress > .5f
            ),
            ("41-dive", f => f.Move == Rules.Fight.FishMove.Dive && f.TimeInStatus > 2.4f),
            ("42-leap", f => f.Move == Rules.Fight.FishMove.Leap && f.TimeInStatus > 5.5f),
        ];
        played.ReachMainScreen();
        foreach (var lesson in LiveContent.AllFtueBlocks.Reverse())
            played.Game.FtueManager.Skip(lesson.Id);
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        played.Game.FishingManager.StartMinigame(
            MinigameInitModel.FromMainScreen(water),
            new GiantProtocol(played.Game)
        );
        var angler = new Angler(played);
        var next = 0;
        angler.EachFrame = () =>
        {
            if (next < scenes.Length && scenes[next].When(angler.Frame))
                Shoot(scenes[next++].Name);
        };
        angler.Until(() => angler.Fight is not null);
        angler.WaitForBite();
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        played.Engine.Run(70);
        Shoot("43-alone");
        played.Engine.Run(330);
        Shoot("44-catch");
        Assert.True(angler.Fight!.IsGreatCatch);
        Assert.Equal(scenes.Length, next);
    }

    [Fact]
    public void The_slider()
    {
        played.ReachMainScreen();
        played.Game.PlayerPreferencesManager.Preferences.MinigameMode = "orginal.linear";
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        played.Engine.Run(20);
        Shoot("30-slider-bite");
        var slider = played.Find<MinigameReelTensionLinePanel>();
        System.Numerics.Vector2 At(float high) => slider.track.ToScreen(new(slider.track.Rect.At(.5f, high), 0));
        played.Engine.Press(At(.2f));
        played.Engine.MoveTo(At(.6f));
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        Assert.Equal(.6f, slider.ReelTension.X, .01f);
        played.Engine.Run(60);
        Shoot("31-slider-fight");
        played.Engine.Release();
    }

    void Shoot(string name) => played.Engine.Png(Path.Combine(folder, name + ".png"));

    static string Root()
    {
        var at = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(at, "Tarnhook.slnx")))
            at = Path.GetDirectoryName(at)!;
        return at;
    }
}
