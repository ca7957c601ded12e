using System.Diagnostics;
using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Plays through the real windows: fishes, takes what is offered, and makes better what he can.</summary>
sealed class Newcomer(PlayedGame played)
{
    readonly Angler angler = new(played, isNew: true);
    readonly HashSet<string> met = [];

    /// <summary>Called at the first sight of each window, but for the main screen.</summary>
    public Action<IState>? Meets { get; init; }

    /// <summary>Goes to a new water as soon as it opens.</summary>
    public bool IsCurious { get; init; }

    /// <summary>Closes what he does not know.</summary>
    public bool IsHasty { get; init; }

    /// <summary>One cast, and everything that comes of it.</summary>
    public void Fish()
    {
        angler.Cast();
        angler.WaitForBite();
        angler.Land();
        TakeAll();
    }

    /// <summary>Takes whatever is offered until nothing more comes.</summary>
    public void TakeAll()
    {
        var calm = 0;
        var since = Stopwatch.StartNew();
        played.Until(() =>
        {
            Press();
            calm = played.Window is MainScreenWindowState { IsActive: true } ? calm + 1 : 0;
            if (calm == 0)
                since.Restart();
            // Frames go by faster than the server answers.
            return calm > 30 && since.ElapsedMilliseconds > 150;
        });
    }

    /// <summary>Stars, gifts and free packs, where the doors say that something is ready.</summary>
    public void TakeWhatIsReady()
    {
        string[] gifts = ["starmeter_tab", "wonPacks.title", "achievements.title", "calendar.title"];
        foreach (
            var plank in played
                .Game.MainScreenWindowManager.GetPlanks()
                .Where(plank => plank is { Badge: > 0 } && gifts.Contains(plank.Key))
        )
        {
            played.Choose(plank.Key);
            // What it leads to may have to be asked for first.
            played.Until(() => played.Window is not MainScreenWindowState);
            TakeAll();
        }
    }

    /// <summary>Makes every lure better for which there are cards and coins.</summary>
    public void Upgrade()
    {
        foreach (
            var lure in played.Game.PlayerManager.Player.Backpack.Lures.Where(lure =>
                lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
            )
        )
            if (lure.NextUpgrade!.UpgradePrice.DefaultPrice is { } price && played.Game.ShopManager.HasResources(price))
            {
                var isDone = false;
                played.Game.LureManager.UpgradeLure(lure, () => isDone = true, () => isDone = true);
                played.Until(() => isDone);
            }
    }

    void Press()
    {
        if (played.Window is not { IsActive: true } window || played.Game.GameStateMachine.IsChanging)
            return;
        if (window is not MainScreenWindowState && met.Add(window.Name))
            Meets?.Invoke(window);
        switch (window)
        {
            case MinigameOutcomeState:
                played.Engine.Tap(played.Find<MinigameOutcomeWindow>().claimButton);
                break;
            case MinigameOutcomeFailedState:
                played.Engine.Tap(KeyCode.Escape);
                break;
            case SingleRewardWindowState:
                played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
                break;
            case RewardsWindowState:
                played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
                break;
            case LevelUpWindowState:
                played.Engine.Tap(KeyCode.Escape);
                break;
            case FisheryUnlockedPopupState:
                var popup = played.Find<FisheryUnlockedPopupView>();
                played.Engine.Tap(IsCurious ? popup.goToFisheryButton : popup.closeAndClaimButton);
                break;
            case SetPlayerNameState:
                played.Engine.Tap(played.Find<SetPlayerNameWindowMainView>().confirmButton);
                break;
            case BoosterCardsState:
                played.Engine.Tap(KeyCode.Space);
                break;
            case BoosterSummaryState:
                played.Engine.Tap(played.Find<BoosterSummaryMainView>().claimAllButton);
                break;
            case ClanSeasonEndedNotificationWindowState:
                var reward = played.Find<ClanSeasonEndedNotificationWindow>().rewardsButton;
                if (reward.Node.ActiveInTree)
                    played.Engine.Tap(reward);
                break;
            case ClanSeasonStartedNotificationWindowState
            or ClanGamesRegularSeasonEndedPopupState
            or ClanGamesChampionsNotificationPopupState
            or StarMeterTutorialWindowState
            or AchievementsWindowState
            or FlashEventRankRewardsWindowState
            or InfoPopupState:
                played.Engine.Tap(KeyCode.Escape);
                break;
            case StarMeterWindowState:
                var all = played.Find<StarMeterWindow>().claimAllButton;
                if (all.Node.ActiveInTree)
                    played.Engine.Tap(all);
                else
                    played.Engine.Tap(KeyCode.Escape);
                break;
            case not MainScreenWindowState when IsHasty:
                played.Engine.Tap(KeyCode.Escape);
                break;
        }
    }
}
