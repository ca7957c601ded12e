using System.Numerics;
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
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="SurvivalWindowState"/>
public sealed class SurvivalController : BaseController<SurvivalWindow, SurvivalModel, DuelsContext>
{
    /// <summary>The step that was reached is seen first.</summary>
    const float BeforeClaim = 1.3f;

    readonly PlayerAvatarController face = new();
    readonly RewardListController rewards = new(),
        kit = new();
    SurvivalThresholdModel? selected;

    /// <summary>Rewards are being handed over.</summary>
    bool isClaiming;

    SkirmishManager Skirmishes => Context.Game.SkirmishManager;
    SurvivalManager Survivals => Context.Game.SurvivalManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(face, View.boat.avatar, Context.Game.PlayerManager.Player.Profile);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
        Dispatcher.RegisterEvent(View.playButton.OnClick, OnPlay);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, OnPlay);
        Dispatcher.RegisterEvent(View.StepClicked, Select);
        Dispatcher.RegisterEvent(View.helpButton.OnClick, () => Context.Game.Explain(MatchHelp.Survival));
        Dispatcher.RegisterEvent(View.shareButton.OnClick, Share);
        Dispatcher.RegisterEvent(View.repeatButton.OnClick, AskToRepeat);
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
        int before = Model.PrepareThresholdsAnimation();
        Show();
        View.Sail(Model, before);
        bool hasWonIt = Model.IsFinished && before < Model.Wins;
        if ((Model.HasRewardsToClaim || hasWonIt) && !isClaiming)
            MainThread.Forget(Claim(hasWonIt));
    }

    void Show()
    {
        // Another run may have begun meanwhile.
        if (selected is null || !Model.Thresholds.Contains(selected))
            selected = Model.NextReward;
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
        await Context.Game.ShopManager.BuyBundle(
            Model.ShopBundle!,
            LiveContent.PaymentGlobalSettings.PurchaseSurvivalBundleDirectlyEnabled,
            ShopEnterModel.FromSurvival(Model.Id)
        );
        if (Status != Status.Destroyed)
            Show();
    }

    void Select(SurvivalThresholdModel? step)
    {
        selected = step;
        Show();
    }

    /// <param name="hasWonIt">The whole run, just now.</param>
    async Task Claim(bool hasWonIt)
    {
        isClaiming = true;
        // Whoever is led elsewhere meanwhile has won it, too.
        var run = Model;
        try
        {
            await Frames.Seconds(BeforeClaim);
            if (hasWonIt)
                await Context
                    .ChangeState<TriumphState, TriumphModel>(
                        new(
                            run.TranslationId,
                            "survival.finished",
                            Context.Game.FisheryManager.CurrentFisheryModel?.ContentItem,
                            [],
                            run.Wins
                        )
                    )
                    .WaitForClose();
            await Survivals.ClaimRewards();
        }
        finally
        {
            isClaiming = false;
        }
        if (Status != Status.Destroyed)
            Select(Model.NextReward);
    }

    public void Leave()
    {
        if (!isClaiming)
            Context.GoBackToPreviousState();
    }

    void OnPlay()
    {
        if (
            isClaiming
            || Model.IsFinished
            || !Model.Availability.IsAvailable
            || Context.Game.GameStateMachine.IsChanging
        )
            return;
        if (Model.LivesLeft > 0)
        {
            // Whatever he has looked at: now he fishes for this one.
            Select(Model.NextReward);
            MainThread.Forget(Skirmishes.Join(Model, Skirmishes.OpenMatching, View.ShowDuelsLockedTooltip));
        }
        else if (Model.CanBuyLife)
            Context.ChangeState<SurvivalBuyHeartsWindowState, SurvivalModel>(Model);
        else if (Model.AllowReset)
            AskToRepeat();
    }

    void AskToRepeat() => Context.ChangeState<SurvivalRepeatWindowState, SurvivalModel>(Model);

    /// <summary>Whoever has told his clan wants to see what it says.</summary>
    async Task Share()
    {
        if (!LiveContent.Settings.ClansEnabled)
            return;
        await Survivals.ShareResultToClanWall();
        if (!await IsBackOnTop())
            return;
        Context.GoBackToPreviousState();
        await Context.Game.ClanManager.Open();
    }
}

/// <inheritdoc cref="SurvivalWindowState"/>
public sealed class SurvivalWindow : TkMainView<SurvivalModel>
{
    const int MostSteps = 20,
        UsualHearts = 10;

    /// <summary>As many as the longest run yet had.</summary>
    public required List<SurvivalHeartElement> hearts;
    public required IReadOnlyList<SurvivalThresholdElement> steps;

    /// <summary>From each step to the one before it.</summary>
    public required IReadOnlyList<RopeFace> ropes;

    /// <summary>The player's, at the next match.</summary>
    public required RoyaleBoatElement boat;
    public required Node prize;
    public required Label title;
    public required LoadableImage icon;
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
        title.Text = Phrasel.GetPhrasel(newModel.TranslationId);
        icon.Setup(newModel.Content.Icon.ToDefaultEntry());
        Show(newModel, newModel.NextReward);
    }

    public void Show(SurvivalModel run, SurvivalThresholdModel? selected)
    {
        timer.Timestamp = run.TimeToEnd.Timestamp;
        int wins = InSight(run),
            first = run.FirstInSight(MostSteps);
        var before = PlaceOf(0, wins) - new Vector2(900 * Onwards, 60);
        foreach (var (index, step) in steps.Index())
        {
            step.Node.Active = ropes[index].Node.Active = index < wins;
            if (!step.Node.Active)
                continue;
            var place = step.Node.AnchoredPosition = PlaceOf(index, wins);
            step.FullSize = Math.Min(1, ApartOf(wins) / SurvivalThresholdElement.Room);
            step.Show(run.Thresholds[first + index], run.Thresholds[first + index] == selected);
            var (rope, way) = (ropes[index].Node, place - before);
            rope.AnchoredPosition = (before + place) / 2;
            rope.SetSize(way.Length(), null);
            rope.Euler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
            before = place;
        }
        while (hearts.Count < run.Hearts.Count)
            hearts.Add(SurvivalHeartElement.Build(hearts[0].Node.Parent!, Fill));
        float closer = Math.Min(1, (float)UsualHearts / Math.Max(1, run.Hearts.Count));
        foreach (var (index, heart) in hearts.Index())
        {
            heart.Node.Place(Spot(0, .5f, 100 * closer, 100 * closer).Along(116 * closer * index));
            heart.Node.Active = index < run.Hearts.Count;
            if (heart.Node.Active)
                heart.Show(run.Hearts[index]);
        }
        var who = Game.Instance.PlayerManager.Player.Profile;
        boat.Show(who, "", isMe: true, showsLevel: true);
        boat.Moor(MooringAt(run.Wins - first, wins));
        prize.Active = selected is not null;
        if (selected is not null)
        {
            // Beyond the last float in sight it hangs above that.
            var at = PlaceOf(Math.Clamp(selected.WinsRequired - 1 - first, 0, wins - 1), wins);
            prize.AnchoredPosition = BesideBoat(at with { Y = at.Y + (selected.IsLast ? 222 : 204) }, ApartOf(wins));
        }
        rewardTitle.Text =
            selected is null ? ""
            : selected.IsAchieved || selected.IsAchievedInPreviousSurvival ? Phrasel.GetPhrasel("survival.rewardTaken")
            : Phrasel.GetPhrasel("survival.reward", selected.WinsRequired);
        about.Setup(
            run.IsFinished ? "survival.finished"
            : !run.Availability.IsAvailable ? "events.over"
            : run.LivesLeft == 0 ? "survival.noHearts"
            : "survival.about"
        );
        bool goesOn = !run.IsFinished && run.Availability.IsAvailable;
        playButton.Node.Active = goesOn && (run.LivesLeft > 0 || run.CanBuyLife || run.AllowReset);
        playText.Setup(
            run.LivesLeft > 0 ? "survival-letsPlay"
            : run.CanBuyLife ? "survival-buyAllHearts"
            : "survival.repeat"
        );
        // Beside the hearts; else it is the only way on.
        repeatButton.Node.Active = goesOn && run is { AllowReset: true, CanBuyLife: true };
        shareButton.Node.Active = run.CanShareResultToClanWall;
    }

    /// <summary>
    /// Above the boat, where that lies at the same float. In a long run there are several floats below it: then beside it.
    /// </summary>
    Vector2 BesideBoat(Vector2 at, float apart)
    {
        const float Boat = 340,
            Edge = 640;
        float keel = boat.Node.AnchoredPosition.X;
        return MathF.Abs(at.X - keel) >= Boat ? at
            : apart >= Boat ? at with { Y = at.Y + 186 }
            : at with { X = keel + (keel * Onwards + Boat < Edge ? Boat : -Boat) * Onwards };
    }

    static int InSight(SurvivalModel run) => Math.Min(MostSteps, run.Thresholds.Count);

    /// <summary>The run goes the way that one reads.</summary>
    float Onwards => Node.IsMirrored ? -1 : 1;

    static float ApartOf(int count)
    {
        const float Widest = 350,
            Room = 1500;
        return Math.Min(Widest, Room / Math.Max(1, count - 1));
    }

    Vector2 PlaceOf(int step, int count)
    {
        const float Wave = 46;
        return new((step - (count - 1) / 2f) * ApartOf(count) * Onwards, -130 + step % 2 * Wave);
    }

    RoyaleBoatElement.Mooring MooringAt(int wins, int count)
    {
        var place = PlaceOf(Math.Min(wins, count - 1), count);
        return new(place.X, place.Y + 72, .86f);
    }

    /// <summary>From where it lay when the run was last seen.</summary>
    public void Sail(SurvivalModel run, int winsBefore)
    {
        if (winsBefore >= run.Wins || winsBefore >= run.Thresholds.Count - 1)
            return;
        var home = boat.Node.AnchoredPosition;
        var from = MooringAt(winsBefore - run.FirstInSight(MostSteps), InSight(run));
        Sequence.Run(
            boat,
            Step.Anchored(boat, new(from.X, from.Y), 0),
            Step.Wait(.9f),
            Step.Anchored(boat, home, .9f, Curve.EaseInOut)
        );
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
            var window = ui.FullWindow("", Ground.Water);
            var stage = window.Stage;
            window.Title.Node.Place(Spot(0, 1, 700, 80).Inset(214, 26, 0, 0));
            var ropes = Enumerable.Range(0, MostSteps).Select(_ => stage.Rope(Centre(300, 16))).ToList();
            var steps = Enumerable
                .Range(0, MostSteps)
                .Select(_ => SurvivalThresholdElement.Build(stage, Centre(156, 156)))
                .ToList();
            var hearts = stage.Child(Spot(0, 1, UsualHearts * 116, 100).Inset(48, 132, 0, 0), "Hearts");
            // Below the hearts: above the last floats hang their chests.
            var time = stage.Child(Spot(0, 1, 230, 60).Inset(54, 238, 0, 0), "Time");
            time.Icon(Left(40).High(40), "timer");
            var boat = RoyaleBoatElement.Build(stage, "lake");
            const float Small = .9f;
            var prize = stage.Child(Centre(620, 200), "Prize");
            prize.Rays(Centre(420, 420), Skin.Sun with { A = .3f });
            var rewards = prize.Put(RewardElements.List, Centre(620 / Small, 200));
            rewards.Node.Scale = new(Small, Small, 1);
            var play = stage.Button(Bottom(108).Wide(520).Up(30), Skin.Red, "survival-letsPlay", "duel");
            return new()
            {
                closeButton = window.Close,
                title = window.Title,
                icon = stage.Image(Spot(0, 1, 68, 68).Inset(132, 32, 0, 0)),
                ropes = ropes,
                boat = boat,
                prize = prize,
                helpButton = stage.RoundButton(Spot(1, 1, 76, 76).Inset(0, 126, 34, 0), "info"),
                bundle = SurvivalBundleElement.BuildFlat(stage, Spot(1, 0, 650, 116).Inset(0, 0, 30, 26)),
                steps = steps,
                hearts = [SurvivalHeartElement.Build(hearts, Fill)],
                timer = time.Text(Fill.Inset(50, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft.Edged())
                    .Node.Add(new TimerTextCanvas()),
                rewardTitle = prize.Text(Bottom(44).Up(-26), Skin.Text.Value.Sized(31).Edged()),
                rewards = rewards,
                about = stage.Phrase(Bottom(52).Inset(200, 0, 200, 0).Up(154), Skin.Text.Value.Sized(36).Edged()),
                playButton = play,
                playText = play.Node.Below<PhraselText>()!,
                repeatButton = stage.Button(Spot(0, 0, 330, 92).Inset(36, 0, 0, 36), Skin.Blue, "survival.repeat"),
                shareButton = stage.Button(Spot(0, 0, 330, 92).Inset(36, 0, 0, 36), Skin.Blue, "survival.share"),
            };
        }
    )
    {
        Open = Examples.Window<SurvivalWindowState, SurvivalModel>(MatchExamples.Survival),
    };
}
