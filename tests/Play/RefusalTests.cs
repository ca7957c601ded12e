using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What the server refuses once must not be missing for the rest of the evening.</summary>
public sealed class RefusalTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(30));

    public RefusalTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_refused_sale_fails_and_the_player_hears_of_it()
    {
        played.Refuse<SellLuresRequest>();
        var lure = played.Game.PlayerManager.Player.Backpack.Lures.First(each => each.IsAvailable);
        var sale = played.Game.LureManager.SellLure(lure, 1);
        MainThread.Forget(sale);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        played.Engine.Run(30);
        played.Shoot("refused");
        Assert.True(sale.IsFaulted);
    }

    sealed class Refuser : StubRequestProcessor
    {
        public Refuser()
        {
            Answer<BuyRequest>(_ => [new BuyReply { result = false }]);
            Answer<UpgradeLureRequest>(_ => [new UpgradeLureReply { result = false }]);
            Answer<ClaimAchievementRequest>(_ => [new ClaimAchievementReply { result = false }]);
            Answer<ChainOfferClaimProgressPointsRewardRequest>(_ => [new ChainOfferClaimProgressPointsRewardReply()]);
        }
    }

    [Fact]
    public void A_server_that_answers_with_a_no_or_with_nothing_has_refused_too()
    {
        var game = played.Game;
        game.ConnectionManager.Add(new Refuser());
        var item = game.ShopManager.OnSale.First(each => each.ShopItemType == ShopItemType.BUFF);
        Task[] asked =
        [
            game.ShopManager.BuyWithoutCheckAsync(item),
            game.AchievementManager.ClaimAchievement("any"),
            game.ChainOfferManager.ClaimProgressBarReward("any", "any"),
        ];
        played.Until(() => Array.TrueForAll(asked, each => each.IsCompleted));
        Assert.All(asked, each => Assert.IsType<UnansweredException>(each.Exception?.InnerException));
    }

    [Fact]
    public void A_no_is_told_also_to_who_is_called_back()
    {
        var game = played.Game;
        game.ConnectionManager.Add(new Refuser());
        var lure = game.PlayerManager.Player.Backpack.Lures.First(each =>
            each is { Amount: > 0, HasNextUpgrade: true }
        );
        var hasFailed = false;
        game.LureManager.UpgradeLureForFree(lure, null, () => hasFailed = true);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        Assert.True(hasFailed);
    }

    [Fact]
    public void Scores_of_lures_are_asked_for_again()
    {
        var scores = played.Game.FishScoreManager;
        var water = played.Game.FisheryManager.CurrentFisheryModel!;
        played.Refuse<FishingGearManagerFisheryDataRequest>();
        scores.OnFisherySelected(water);
        played.Until(() => !played.Refusals.IsEmpty);
        played.Server.Trouble = null;
        FishScoreUIData? told = null;
        scores.GetFishScoreData(
            water.PlayerLures.First(lure => lure is { IsFishery: false, IsAvailable: true }),
            FishScoreTargetWindow.LureUpgrade,
            data => told = data
        );
        played.Until(() => told is not null);
    }

    [Fact]
    public void Who_is_strong_and_what_others_have_caught_comes_a_little_later()
    {
        played.RefuseOnce<PowerScoreGetMainWindowRequest>();
        played.Game.PowerScoreManager.ShowPowerScoreWindow();
        played.UntilOpen<PowerScoreWindowState>();
        played.Until(() => played.Find<PowerScoreWindow>().Model.PowerScoreSources.Any());
        played.RefuseOnce<WorldFishRecordRequest>();
        played.Game.RanksManager.Open();
        played.UntilOpen<RankWindowState>();
        played.Until(() => SceneTree.Top.Below<FishRecordElement>() is not null);
    }

    [Fact]
    public void A_reward_of_the_meter_that_is_refused_opens_no_empty_window()
    {
        var meter = played.Game.BuffMeterManager;
        played.Game.Command("BuffMeter.Start");
        played.Until(() => meter.Model.IsAvailable);
        played.Game.Command("BuffMeter.Fill", ("points", 90));
        played.Until(() => meter.Model.HasThresholdToClaim);
        played.Refuse<BuffMeterClaimThresholdRequest>();
        var opening = meter.Open();
        played.Until(() => opening.IsCompleted && !played.Game.GameStateMachine.IsChanging);
        Assert.IsType<MainScreenWindowState>(played.Window);
        played.Server.Trouble = null;
        played.Until(() => meter.Model.HasThresholdToClaim);
        MainThread.Forget(meter.Open());
        played.UntilOpen<BuffMeterClaimRewardState>();
    }

    [Fact]
    public void A_match_finds_its_rival_and_its_end_though_each_question_is_refused_once()
    {
        HashSet<Type> refused = [];
        played.Server.Trouble = request =>
            RefusedException.Unless(
                request is not (SkirmishMatchingStatusRequest or SkirmishStatusRequest or SkirmishFinishRequest)
                    || !refused.Add(request.GetType()),
                "not now"
            );
        MainThread.Forget(played.Game.SkirmishManager.Meet("ferryman", null));
        played.UntilOpen<SkirmishEncounterMatchingWindowState>();
        played.UntilOpen<SkirmishMainscreenWindowState>();
        played.Game.SkirmishManager.EndSkirmishInstantly();
        played.UntilOpen<SkirmishEncounterSummaryWindowState>();
        Assert.Equal(3, refused.Count);
    }
}
