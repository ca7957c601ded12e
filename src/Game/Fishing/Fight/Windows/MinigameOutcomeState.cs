using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Switches;

namespace Tarnhook.Fishing.Fight;

/// <summary>The catch. It may be closed once the player has seen what it is worth; who is in a hurry sees it faster.</summary>
public sealed class MinigameOutcomeState
    : OutcomeWindowState<
        MinigameOutcomeState,
        MinigameOutcomeController,
        MinigameOutcomeWindow,
        MinigameModel,
        FightContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller.OnCloseButtonClicked();

    /// <summary>The space bar goes on, too, and so does Enter; not the one that is still held from the fight.</summary>
    protected override void OnUpdateState()
    {
        if (Keyboard.Down(KeyCode.Space) || Keyboard.Focus is null && Keyboard.Down(KeyCode.Return))
            Controller.OnSpace();
        Controller.OnArrows((Keyboard.Down(KeyCode.Right) ? 1 : 0) - (Keyboard.Down(KeyCode.Left) ? 1 : 0));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Keyboard.ArrowsMoveFocus = StateModel.OtherFish.Count == 0;
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Keyboard.ArrowsMoveFocus = true;
    }
}

/// <inheritdoc cref="MinigameOutcomeState"/>
public sealed class MinigameOutcomeController : BaseController<MinigameOutcomeWindow, MinigameModel, FightContext>
{
    bool allowClose;
    Action? wanted;
    bool leaving;
    bool isRewarded;
    bool hasCards;
    float toldAt;
    float shownAt;
    LastTaps taps = null!;

    /// <summary>Seconds for which the numbers stand before a key goes on: who still taps for the fight sees them, too.</summary>
    const float Standing = .6f;

    /// <summary>Who presses after so long has seen the fish and wants to hear the rest at once.</summary>
    const float Wondering = 2;

    public void OnCloseButtonClicked() => Leave(() => Context.GoBackToPreviousState());

    protected override void CreateDispatcher()
    {
        Dispatcher.RegisterEvent(View.CloseButtonClicked, OnCloseButtonClicked);
        Dispatcher.RegisterEvent(View.blendeClicked, View.SpeedUp);
        Dispatcher.RegisterEvent(View.animationFinished, OnAnimationFinished);
        Dispatcher.RegisterEvent(View.castAgainClicked, CastAgain);
        Dispatcher.RegisterEvent(View.fishTurned, degrees => Context.Game.FishingManager.Scene.TurnCatch(degrees));
        Dispatcher.RegisterEvent(View.fishTapped, OnFishTapped);
        Dispatcher.RegisterEvent(
            View.changeFish,
            fish => MainThread.Forget(Context.Game.FishingManager.Scene.ShowCatch(fish))
        );
        Dispatcher.RegisterEvent(View.howToGetBiggerFishClicked, ShowAdvice);
        Dispatcher.RegisterEvent(View.showBiggestFish, ShowRanking);
        Dispatcher.RegisterEvent(View.upgradeClicked, OpenUpgrade);
        Dispatcher.RegisterEvent(View.shareClicked, () => Context.Game.ScreenshotManager.Take(Share, View.BesideCatch));
        Dispatcher.RegisterEvent(View.starMeterLine.goToStarMeterWindow, OpenStars);
    }

    protected override void OnFirstResumeState()
    {
        shownAt = Clock.Now;
        taps = new(shownAt, isMatch: Model.IsPvP);
        if (Model.IsGreatCatch)
            Context.Game.FishingManager.Scene.Celebrate();
        // A greater fish than before has cards waiting there.
        if (View.starMeterLine.Node.Active)
            Context.Game.StarMeterManager.Refresh(Model.Fishery.Id, blockInput: false);
        View.Reveal();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // Whatever it was to be left for has not come.
        leaving = false;
        // It went on behind another window, where nobody hears of its end.
        if (View.IsRevealed && !allowClose)
            OnAnimationFinished();
        // Whoever still presses for what lay above has not seen that he is back.
        toldAt = Clock.Now;
        OfferUpgrade();
    }

    void OfferUpgrade()
    {
        var upgrade = FindUpgrade();
        View.OfferUpgrade(upgrade ?? Lures[0], canUpgrade: upgrade is not null);
    }

    /// <summary>The one on the line, then the one for this fish; the other way round once that has got cards.</summary>
    LureModel?[] Lures
    {
        get
        {
            var ofFish = Context.Game.PlayerManager.Player.Backpack.Lures.FirstOrDefault(lure =>
                lure.Fish?.Id == Model.MainFish.Fish?.Id
            );
            return hasCards && ofFish is not null ? [ofFish, Model.EquippedLure] : [Model.EquippedLure, ofFish];
        }
    }

    /// <summary>What the next press should be.</summary>
    LureModel? FindUpgrade() =>
        Model.Contest is not null
            ? null
            : Lures.FirstOrDefault(lure => lure is not null && Context.Game.LureManager.CanUpgrade(lure));

    void OpenUpgrade()
    {
        wanted = null;
        if (FindUpgrade() is { } lure)
            Context.Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
                new(lure, CheckFreeUpgrade: true)
            );
    }

    void OnAnimationFinished()
    {
        allowClose = true;
        toldAt = Clock.Now;
        // Now is when he wants to make its lure better, and he need not go ashore for its cards.
        Context.Game.MessagesManager.ClaimShown(() =>
        {
            // The window may have been left since.
            if (Status == Status.Destroyed)
                return;
            hasCards = Model.MainFish.WeightToBeat is null;
            OfferUpgrade();
        });
        if (wanted is not null)
            View.Linger(() =>
            {
                if (wanted is { } how)
                    Leave(how);
            });
    }

    /// <summary>Asked too early, it hurries, and leaves once the player has seen the result.</summary>
    void Leave(Action how)
    {
        if (leaving)
            return;
        if (!allowClose)
        {
            wanted = how;
            View.SpeedUp();
            return;
        }
        leaving = true;
        ClaimBossReward(() =>
        {
            // Whoever is led elsewhere by it stays there.
            if (Status != Status.Destroyed)
                how();
        });
    }

    /// <summary>Once, and then it goes on.</summary>
    void ClaimBossReward(Action how)
    {
        if (!isRewarded && Model.FinishedModel?.BossReward is { } reward)
        {
            isRewarded = true;
            Context.Game.RewardManager.ShowAndClaim([reward], how);
        }
        else
            how();
    }

    /// <summary>Who is led elsewhere, as by the stars, has it, too. When the game ends, it waits for the next login.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!Context.Game.GameStateMachine.IsReleased)
            ClaimBossReward(DoNothing);
    }

    /// <summary>A tap that is left over from the fight costs nobody the sight of his catch.</summary>
    public void OnSpace()
    {
        if (!allowClose && Clock.Now - shownAt > Wondering)
            View.SpeedUp();
        if (!taps.IsMeant(allowClose ? Clock.Now - toldAt : 0, Standing))
            return;
        if (Model.CanCastAgain)
            CastAgain();
        else
            OnCloseButtonClicked();
    }

    /// <summary>Through a catch of several fish.</summary>
    public void OnArrows(int by)
    {
        if (by != 0)
            View.multiFishingOutcomeElement.Turn(by);
    }

    void CastAgain() => Leave(() => Context.Game.FishingManager.StartMinigame(MinigameInitModel.CastAgain(Model)));

    /// <summary>What was asked before is forgotten: it would close the stars.</summary>
    void OpenStars()
    {
        wanted = null;
        Context.Game.StarMeterManager.OpenStarMeterWindow(
            StarMeterWindowEnterSource.MINIGAME_RESULT,
            takesPrizes: View.starMeterLine.claimStateSwitch.IsOn
        );
    }

    void Share(Art picture)
    {
        wanted = null;
        // Closed while the picture was taken, it is not shown on the main screen.
        if (leaving || Status == Status.Destroyed)
            picture.Dispose();
        else
            Context.Game.GameStateMachine.ChangeState<MinigameOutcomeShareState, MinigameOutcomeShareModel>(
                new(picture)
            );
    }

    void ShowAdvice()
    {
        wanted = null;
        Context.Game.GameStateMachine.ChangeState<HowToGetBiggerFishWindowState, HowToGetBiggerFishModel>(new());
    }

    void ShowRanking()
    {
        wanted = null;
        if (Model.MainFish.Fish is { } fish)
            Context.Game.FishRankingManager.OpenRanking(fish.Id);
    }

    void OnFishTapped()
    {
        Sound.PlaySoundEffect(SoundName.FISH_SPLASH);
        Context.Game.FishingManager.Scene.WiggleCatch();
    }
}
