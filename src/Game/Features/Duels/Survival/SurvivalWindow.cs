using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>The run between two matches: how far it has led, what comes next, and the hearts that are left.</summary>
public sealed class SurvivalWindowState
    : BaseWindowState<SurvivalWindowState, SurvivalController, SurvivalWindow, SurvivalModel, DuelsContext>
{
    protected override bool CloseOnNativeBackButtonClicked => !Controller.IsClaiming;
}

/// <inheritdoc cref="SurvivalWindowState"/>
public sealed class SurvivalController : BaseMainController<SurvivalWindow, SurvivalModel, DuelsContext>
{
    /// <summary>The step that was reached is seen first.</summary>
    const float BeforeClaim = 1.3f;

    readonly RewardListController rewards = new(),
        kit = new();
    SurvivalThresholdModel? selected;

    /// <summary>Rewards are being handed over.</summary>
    public bool IsClaiming { get; private set; }

    SkirmishManager Skirmishes => Context.Game.SkirmishManager;
    SurvivalManager Survivals => Context.Game.SurvivalManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.playButton.OnClick, OnPlay);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.onClicked((int)KeyCode.Space), OnPlay);
        Dispatcher.RegisterEvent(View.StepClicked, Select);
        Dispatcher.RegisterEvent(View.helpButton.OnClick, () => Context.Game.Explain(MatchHelp.Survival));
        Dispatcher.RegisterEvent(View.shareButton.OnClick, Share);
        Dispatcher.RegisterEvent(
            View.repeatButton.OnClick,
            () => Context.ChangeState<SurvivalRepeatWindowState, SurvivalModel>(Model)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Model.PrepareHeartsAnimation();
        Model.PrepareThresholdsAnimation();
        Show();
        if (Model.HasRewardsToClaim && !IsClaiming)
            MainThread.Forget(Claim());
    }

    void Show()
    {
        selected ??= Model.NextReward;
        View.Show(Model, selected);
        if (selected?.Content is { } step)
            SetupChild(rewards, View.rewards, RewardListModel.CreateFromRewardContentModel(step.Reward));
        View.bundle.Show(Model.IsFinished ? null : Model.ShopBundle, () => MainThread.Forget(BuyBundle()));
        if (View.bundle.Node.Active)
            SetupChild(
                kit,
                View.bundle.rewards,
                RewardListModel.CreateFromRewardContentModel(Model.ShopBundle!.Reward)
            );
    }

    async Task BuyBundle()
    {
        var game = Context.Game;
        if (
            await game.ShopManager.Buy(new ShopBundleShopItemModel(Model.ShopBundle!), PurchaseSourceType.SHOP_DIRECT)
            is not { } reward
        )
            return;
        await game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        if (Status != Status.Destroyed)
            Show();
    }

    void Select(SurvivalThresholdModel? step)
    {
        selected = step;
        Show();
    }

    async Task Claim()
    {
        IsClaiming = true;
        try
        {
            await Frames.Seconds(BeforeClaim);
            var game = Context.Game;
            await game.ClaimableRewardManager.ClaimRewardsAsync(
                Model.GetRewardsToClaimAndClear().Select(record => game.RewardManager.Create(record)),
                autoClaim: false
            );
        }
        finally
        {
            IsClaiming = false;
        }
        if (Status != Status.Destroyed)
            Select(Model.NextReward);
    }

    void OnPlay()
    {
        if (IsClaiming || Model.IsFinished || Context.Game.GameStateMachine.IsChanging)
            return;
        if (Model.LivesLeft > 0)
            MainThread.Forget(Skirmishes.Join(Model, Skirmishes.OpenMatching, View.ShowDuelsLockedTooltip));
        else if (Model.CanBuyLife)
            Context.ChangeState<SurvivalBuyHeartsWindowState, SurvivalModel>(Model);
    }

    async Task Share()
    {
        await Survivals.ShareResultToClanWall();
        Context.Game.ToastManager.ShowTextToast("survival.shared");
    }
}

/// <inheritdoc cref="SurvivalWindowState"/>
public sealed class SurvivalWindow : TkMainView<SurvivalModel>
{
    const int MostSteps = 8,
        MostHearts = 5;

    public required IReadOnlyList<SurvivalHeartElement> hearts;
    public required IReadOnlyList<SurvivalThresholdElement> steps;
    public required Bar progressBar;
    public required TimerTextCanvas timer;
    public required RewardListView rewards;
    public required Label rewardTitle;
    public required PhraselText about;
    public required TkButton playButton;
    public required PhraselText playText;
    public required TkButton repeatButton;
    public required TkButton shareButton;
    public required TkButton helpButton;
    public required SurvivalBundleElement bundle;

    public OrderedDelegate<SurvivalThresholdModel> StepClicked { get; } = new();

    protected override void OnModelChanged(SurvivalModel? oldModel, SurvivalModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var step in steps)
            step.Clicked = StepClicked.Invoke;
        Show(newModel, newModel.NextReward);
    }

    public void Show(SurvivalModel run, SurvivalThresholdModel? selected)
    {
        const float Apart = 250,
            HeartsApart = 116;
        timer.Timestamp = run.TimeToEnd.Timestamp;
        int wins = run.Thresholds.Count;
        foreach (var (index, step) in steps.Index())
        {
            step.Node.Active = index < wins;
            if (!step.Node.Active)
                continue;
            step.Node.AnchoredPosition = new((index - (wins - 1) / 2f) * Apart, 150);
            step.Show(run.Thresholds[index], run.Thresholds[index] == selected);
        }
        progressBar.Node.SetSize((wins - 1) * Apart, 26);
        progressBar.Value = Math.Clamp((run.Wins - 1f) / Math.Max(1, wins - 1), 0, 1);
        foreach (var (index, heart) in hearts.Index())
        {
            heart.Node.Active = index < run.Hearts.Count;
            if (!heart.Node.Active)
                continue;
            heart.Node.AnchoredPosition = new((index - (run.Hearts.Count - 1) / 2f) * HeartsApart, 366);
            heart.Show(run.Hearts[index]);
        }
        rewardTitle.Text =
            selected is null ? ""
            : selected.IsAchieved || selected.IsAchievedInPreviousSurvival ? Phrasel.GetPhrasel("survival.rewardTaken")
            : Phrasel.GetPhrasel("survival.reward", selected.WinsRequired);
        about.Setup(
            run.IsFinished ? "survival.finished"
            : run.LivesLeft == 0 ? "survival.noHearts"
            : "survival.about"
        );
        playButton.Node.Active = !run.IsFinished && (run.LivesLeft > 0 || run.CanBuyLife);
        playText.Setup(run.LivesLeft > 0 ? "survival-letsPlay" : "survival-buyAllHearts");
        repeatButton.Node.Active = run is { AllowReset: true, LivesLeft: 0, IsFinished: false };
        shareButton.Node.Active = run.CanShareResultToClanWall;
    }

    public void ShowDuelsLockedTooltip() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(playButton, "battleLockedDescription", true),
            nonBlocking: true
        );

    [Window(typeof(SurvivalWindowState))]
    public static readonly Template<SurvivalWindow> Window = new(
        "duels/survival",
        ui =>
        {
            var window = ui.FullWindow("survival.title", Ground.Water);
            var room = window.Room;
            var bar = room.Bar(Centre(800, 26).Up(150), Skin.Gold);
            var steps = new SurvivalThresholdElement[MostSteps];
            for (int i = 0; i < MostSteps; i++)
                steps[i] = SurvivalThresholdElement.Build(room, Centre(132, 132));
            var hearts = new SurvivalHeartElement[MostHearts];
            for (int i = 0; i < MostHearts; i++)
                hearts[i] = SurvivalHeartElement.Build(room, Centre(104, 104));
            var time = room.Panel(Spot(1, 1, 230, 60).Inset(0, 10, 10, 0), Skin.Small);
            time.Icon(Left(40).High(40).Along(14), "timer");
            var prize = room.Panel(Centre(1000, 282).Up(-122), Skin.Panel with { Nets = false });
            var play = room.Button(Bottom(108).Wide(520).Up(8), Skin.Red, "survival-letsPlay");
            return new()
            {
                closeButton = window.Close,
                progressBar = bar,
                helpButton = room.RoundButton(Spot(0, 1, 70, 70).Inset(10, 6, 0, 0), "info"),
                bundle = SurvivalBundleElement.Build(room, Centre(330, 282).Along(690).Up(-122)),
                steps = steps,
                hearts = hearts,
                timer = time.Text(Fill.Inset(62, 0, 14, 0), Skin.Text.Value).Node.Add(new TimerTextCanvas()),
                rewardTitle = prize.Text(Top(52).Inset(30, 12, 30, 0), Skin.Text.Value.Sized(32)),
                rewards = prize.Put(RewardElements.List, Bottom(200).Wide(940).Up(10)),
                about = room.Phrase(Bottom(52).Inset(200, 0, 200, 0).Up(130), Skin.Text.Body.Edged()),
                playButton = play,
                playText = play.Node.Below<PhraselText>()!,
                repeatButton = room.Button(Spot(0, 0, 330, 92).Inset(0, 0, 0, 16), Skin.Blue, "survival.repeat"),
                shareButton = room.Button(Spot(1, 0, 330, 92).Inset(0, 0, 0, 16), Skin.Blue, "survival.share"),
            };
        }
    )
    {
        Open = Examples.Window<SurvivalWindowState, SurvivalModel>(MatchExamples.Survival),
    };
}
