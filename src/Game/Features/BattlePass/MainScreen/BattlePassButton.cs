using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>The pass on the main screen: how far the next reward is, or that one waits.</summary>
[MainScreenElement(ElementType.BattlePassButton, Lock = LockFeatureType.FISHING_PASS)]
sealed class BattlePassButtonFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        BattlePassMsButtonView,
        BattlePassMsButtonViewModel,
        BattlePassMsButtonController,
        MainScreenContext
    >
{
    protected override Template<BattlePassMsButtonView> Template => BattlePassMsButtonView.Element;
}

/// <summary>Where the bar leads: to the next step, to the next prize behind the last one, or nowhere any more.</summary>
public enum BattlePassMsProgressBarType
{
    Main = 0,
    Bonus = 1,
    None = 2,
}

/// <inheritdoc cref="BattlePassButtonFacadeBehaviour"/>
public sealed class BattlePassMsButtonViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>The end of the pass, while it is near.</summary>
    public float? Timestamp { get; set; }
    public string PointsText { get; set; } = "";

    /// <summary>The step that comes next.</summary>
    public string ThresholdNumberText { get; set; } = "";
    public ILoadEntry? BackgroundIcon { get; set; }
    public float ProgressValue { get; set; }
    public BattlePassMsProgressBarType ProgressBarType { get; set; }
    public AmountNotificationCounter NotificationAmount { get; } = new();
    public bool HasRewardToClaim { get; set; }
}

/// <inheritdoc cref="BattlePassButtonFacadeBehaviour"/>
public sealed class BattlePassMsButtonView : BaseDynamicWindowElementView<BattlePassMsButtonViewModel>
{
    /// <summary>Of the gift that wants to be taken, in seconds.</summary>
    const float AnimationFrameDuration = .09f;

    public required TkButton battlePassButton;
    public required LoadableImage backgroundIcon;
    public required Label pointsText;
    public required Label thresholdNumberText;
    public required TimerTextCanvas timer;
    public required Node timerContainer;
    public required Bar mainProgressBar;
    public required NotificationElement notificationElement;
    public required Sequence rewardAnimationSequence;

    [States("Main", "Bonus", "None")]
    public required TarnhookStateSwitch progressBarStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch hasRewardToClaimStateSwitch;

    public static readonly Template<BattlePassMsButtonView> Element = new(
        "main-screen/pass",
        ui =>
        {
            ui.Place(Centre(96, 130));
            var button = ui.RoundButton(Top(96), "ticket");
            var bar = ui.Bar(Bottom(30).Wide(112), Skin.Blue);
            var points = ui.Text(Bottom(30).Wide(116), Skin.Text.Small.Sized(21).Edged());
            var step = ui.Panel(Spot(0, 1, 38, 32).Inset(-6, 0, 0, 0), Skin.Small);
            var end = button.Panel(Bottom(28).Wide(94).Up(10), Skin.Label);
            var gift = button.Icon(Spot(1, 0, 50, 50).Along(10).Up(14), "gift");
            return new()
            {
                battlePassButton = button,
                backgroundIcon = button.Below<Picture>()!.Node.Add(new LoadableImage()),
                mainProgressBar = bar,
                pointsText = points,
                thresholdNumberText = step.Text(Fill, Skin.Text.Small),
                timerContainer = end.Node,
                timer = end.Text(Fill.Inset(6, 0, 6, 0), Skin.Text.Small)
                    .Node.Add(new TimerTextCanvas { includeSeconds = false }),
                notificationElement = button.Notification(Spot(1, 1, 34, 34).Up(4).Along(4)),
                rewardAnimationSequence = gift.Node.Sequence(Wiggle(gift.Node)),
                progressBarStateSwitch = ui.Switch("Main", "Bonus", "None")
                    .Show(bar, "Main", "Bonus")
                    .Show(step, "Main")
                    .Change(bar, b => b.Tone, (b, tone) => b.Tone = tone, null, Skin.Blue, ("Bonus", Skin.Gold)),
                hasRewardToClaimStateSwitch = ui.Switch("on", "off").Show(gift, "on"),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new()
                {
                    PointsText = "18/40",
                    ProgressValue = .45f,
                    ThresholdNumberText = "7",
                    HasRewardToClaim = true,
                }
            ),
    };

    public override void OnModelUpdated()
    {
        timerContainer.Active = Model.Timestamp is not null;
        if (Model.Timestamp is { } end)
            timer.Timestamp = end;
        if (Model.BackgroundIcon is { } icon)
            backgroundIcon.Setup(icon);
        notificationElement.Setup(Model.NotificationAmount);
        pointsText.Text = Model.PointsText;
        thresholdNumberText.Text = Model.ThresholdNumberText;
        mainProgressBar.Value = Model.ProgressValue;
        progressBarStateSwitch.ChangeState(Model.ProgressBarType.ToString());
        hasRewardToClaimStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.HasRewardToClaim));
        if (Model.HasRewardToClaim && !rewardAnimationSequence.IsPlaying)
            rewardAnimationSequence.Play();
        else if (!Model.HasRewardToClaim && rewardAnimationSequence.IsPlaying)
            rewardAnimationSequence.Rewind();
    }

    /// <summary>The bar fills from where the player has last seen it.</summary>
    public void AnimateNewProgress(float from) =>
        Sequence.Run(
            mainProgressBar,
            Step.Value(from, Model.ProgressValue, .8f, share => mainProgressBar.Value = share, Curve.EaseInOut),
            Step.Punch(battlePassButton, .12f, .3f)
        );

    /// <summary>Somebody shakes it to hear what is inside.</summary>
    static Step[] Wiggle(Node gift)
    {
        const float Frame = AnimationFrameDuration;
        Step High(float from, float to) => Step.Value(from, to, Frame, height => gift.Scale = new(1, height, 1));
        Step Lean(float degrees) => Step.Join(Step.Turn(gift, new(0, 0, degrees), Frame));
        return
        [
            Step.Wait(4 * Frame),
            High(1, .75f),
            High(.75f, 1.3f),
            Lean(3),
            High(1.3f, 1),
            Lean(7),
            High(1, .75f),
            Lean(-7),
            High(.75f, 1),
            Lean(0),
            // Nobody likes to be called all the time.
            Step.Wait(2),
        ];
    }
}

/// <inheritdoc cref="BattlePassButtonFacadeBehaviour"/>
public sealed class BattlePassMsButtonController
    : BaseDynamicWindowElementController<
        BattlePassMsButtonView,
        MainScreenModel,
        BattlePassMsButtonViewModel,
        MainScreenContext
    >
{
    /// <summary>Before that there is nothing to hurry for.</summary>
    const float NearEnd = 3 * 24 * 3600;

    readonly ILockFeatureModel lockFeatureModel = LockFeature.GetLockModel(LockFeatureType.FISHING_PASS);
    BattlePassModel? followed;

    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.battlePassButton.OnClick, () => Passes.Open());
        Dispatcher.RegisterEvent(Passes.CurrentBattlePassChanged, Refresh);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(lockFeatureModel, Refresh);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
        if (followed is not { NewProgressDetected: true } pass)
            return;
        pass.MarkNewProgressSeen();
        if (!pass.HasRewardToClaim && pass.LocalTargetEnergy > 0)
            View.AnimateNewProgress(
                Math.Max(0, (float)(pass.LocalEnergyAmount - pass.LastGain) / pass.LocalTargetEnergy)
            );
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        followed?.Unregister(Refresh);
    }

    void Refresh()
    {
        var pass = Passes.CurrentBattlePass;
        // Missions are done while the main screen is open, too.
        if (pass != followed)
        {
            followed?.Unregister(Refresh);
            followed = pass;
            pass?.Register(Refresh);
        }
        SetActiveState(pass is not null);
        if (pass is null)
            return;
        if (lockFeatureModel.Locked)
            ShowLocked();
        else
            Show(pass);
        ViewModel.NotifyChanged();
    }

    void ShowLocked()
    {
        ViewModel.ProgressBarType = BattlePassMsProgressBarType.None;
        ViewModel.PointsText = Phrasel.GetPhrasel("mainScreen.lockedUntil", lockFeatureModel.UnlockValue);
    }

    void Show(BattlePassModel pass)
    {
        ViewModel.BackgroundIcon = (
            pass.IsPremiumUnlocked ? pass.Content.GoldPassIcon : pass.Content.MainscreenIcon
        )?.ToDefaultEntry();
        ViewModel.NotificationAmount.Set(pass.UnclaimedThresholdsNotificationFromAllBattlePasses());
        ViewModel.HasRewardToClaim = pass.HasRewardToClaim;
        ViewModel.ThresholdNumberText = $"{pass.LocalTargetThresholdNo}";
        ViewModel.Timestamp = pass.EndTime is { TimeToEnd: < NearEnd } end ? end.Timestamp : null;
        ViewModel.ProgressBarType =
            pass.IsInfiniteAndLastThresholdReached ? BattlePassMsProgressBarType.None
            : pass.IsInBonusPrize ? BattlePassMsProgressBarType.Bonus
            : BattlePassMsProgressBarType.Main;
        // Whoever has something to take sees how far that step went, and no beginning of the next one.
        var waiting = pass.ThresholdGroups.FirstOrDefault(step => step.NeedClaim)?.LocalRequiredPoints;
        var target = waiting ?? pass.LocalTargetEnergy;
        var points = waiting ?? pass.LocalEnergyAmount;
        ViewModel.PointsText = target > 0 ? $"{points}/{target}" : Phrasel.GetPhrasel("pass.button");
        ViewModel.ProgressValue = pass.HasRewardToClaim || target == 0 ? 1 : (float)points / target;
    }
}
