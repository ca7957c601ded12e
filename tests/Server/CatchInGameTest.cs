using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Root;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

/// <summary>The whole road of a fish: game, connection and server as they are played, only without a picture.</summary>
public sealed class CatchInGameTest : IDisposable
{
    readonly PlayedServer played = new();
    readonly Headless engine = new();
    readonly Game game;

    public CatchInGameTest()
    {
        ConfigManager.StartLocalServer = () => played.Server.Port;
        LiveContent.Init(
            ProtoMessage.Parse<GameModelProto>(
                File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
            )
        );
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        game = Game.Instance;
        game.ConfigManager.ChooseConfig(game.ConfigManager.LoadConfig()!, null);
        game.OnConfigConfirmed();
        game.OnContentModelAvailable();
    }

    public void Dispose()
    {
        engine.Dispose();
        played.Dispose();
        LiveContent.Reset();
    }

    [Fact]
    public void A_fish_is_caught_and_paid_for()
    {
        game.LogInNewPlayer(Until);
        var fishery = game.FisheryManager.CurrentFisheryModel!;
        Assert.Equal("lake", fishery.Id);
        Assert.Empty(fishery.CaughtFish);
        var coins = game.PlayerManager.Player.Resources.SoftCurrency.Amount;

        MinigameModel? judged = null;
        game.FishingManager.MinigameFinished.Add(fight => judged = fight);
        game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(fishery));
        Until(() => game.FishingManager.CurrentMinigame?.Status == MinigameStatus.WAIT_FOR_ACTION);
        game.FishingManager.TensionChanged(Vector2.UnitX);
        var pressed = true;
        Until(() =>
        {
            if (game.FishingManager.CurrentMinigame is not { } fight)
                return true;
            var pull = fight.Combo.LineTensionOnScreen < 0.5f;
            if (pull != pressed)
                game.FishingManager.TensionChanged(new(pull ? 1 : 0, 0));
            pressed = pull;
            return judged is not null;
        });

        var reward = judged!.FinishedModel!.SoftCurrencyReward;
        Assert.True(judged.IsSuccess && reward > 0);
        Assert.Contains(FishBadge.NEW_FISH, judged.MainFish.FishBadges);
        Assert.Equal(coins + reward, game.PlayerManager.Player.Resources.SoftCurrency.Amount);
        Assert.Equal([judged.MainFish.Fish!.Id], fishery.CaughtFish);

        game.FishingManager.OutcomeWindowClosed();
        Until(() => game.FishingManager.CurrentMinigame is null);

        var stars = game.StarMeterManager.GetStarMeter("lake")!;
        Assert.InRange(stars.Points, 1, stars.MaxPoints);
        var refreshed = false;
        game.StarMeterManager.Refresh("lake", meter => refreshed = meter == stars);
        Until(() => refreshed);
        Assert.Equal(
            judged.MainFish.FishSizeCategoryId,
            Assert.Single(stars.Fish, fish => fish.StarsCount > 0).SizeCategory!.Id
        );
    }

    [Fact]
    public void A_refused_journey_leaves_the_player_where_he_is()
    {
        game.LogInNewPlayer(Until);
        Assert.True(game.FisheryManager.IsFisheryLocked("reef"));
        var ended = "";
        game.FisheryManager.ChangeFisheryAndDownloadAssets("reef", () => ended = "there", () => ended = "refused");
        Until(() => ended != "" && !game.LegacyWindowManager.IsBlocking);
        Assert.Equal(("refused", "lake"), (ended, game.FisheryManager.CurrentFisheryModel!.Id));
    }

    [Fact]
    public void Of_two_journeys_the_first_has_failed_and_the_second_arrives()
    {
        game.LogInNewPlayer(Until);
        List<string> told = [];
        game.FisheryManager.ChangeFisheryAndDownloadAssets("reef", () => told.Add("reef"), () => told.Add("not reef"));
        game.FisheryManager.ChangeFisheryAndDownloadAssets("lake", () => told.Add("lake"), () => told.Add("not lake"));
        Until(() => told.Count == 2 && !game.LegacyWindowManager.IsBlocking);
        Assert.Equal(["not reef", "lake"], told);
        Assert.Equal("lake", game.FisheryManager.CurrentFisheryModel!.Id);
    }

    /// <summary>Game and server live in the same time, which runs fast while the player fights and slowly while messages travel.</summary>
    void Until(Func<bool> condition)
    {
        for (var frame = 0; frame < 6000 && !condition(); frame++)
        {
            engine.Run(1);
            played.Clock.Advance(1 / 60.0);
            if (
                game.FishingManager.CurrentMinigame is not { FishingStarted: true, MinigameResult: MinigameResult.NONE }
            )
                Thread.Sleep(4);
        }
        Assert.True(condition());
    }
}
