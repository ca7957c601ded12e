using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What the buttons of goals do, in whichever window they are.</summary>
static class EventGoalRows
{
    public static TkUniformListAdapter<ShortEventGoalModel> List(Game game, IEnumerable<ShortEventGoalModel> goals) =>
        new TkUniformListAdapter<ShortEventGoalModel>(EventGoalElement.Row, goals).WithAction(element =>
        {
            var row = (EventGoalElement)element;
            row.GoClicked = () => Go(game, row);
            row.ClaimClicked = () => MainThread.Forget(Claim(game, row));
            row.SkipClicked = () => MainThread.Forget(game.ShortEventManager.SkipGoal(row.Model));
            row.DebugClicked = all => game.ShortEventManager.RequestCompleteGoalWithDebug(row.Model, all);
            row.RewardClicked = reward => game.RewardManager.OnRewardClick(reward, row.ControlAccess);
        });

    static void Go(Game game, EventGoalElement row) =>
        game.EventManager.OpenShortcut(row.Model, onFail: () => game.ToastManager.ShowTextToast("events.notThere"));

    /// <summary>A refusal leaves the button as it was.</summary>
    static async Task Claim(Game game, EventGoalElement row)
    {
        row.claimButton.Interactable = false;
        try
        {
            await game.ShortEventManager.ClaimGoalReward(row.Model);
        }
        finally
        {
            if (!row.IsDestroyed)
                row.claimButton.Interactable = true;
        }
    }
}

/// <summary>The goals of a day.</summary>
public sealed class EventGoalsController : BaseController<EventGoalsView, ShortEventTargetGroupModel, TarnhookContext>
{
    readonly PriceController unlockPrice = new();
    IReadOnlyList<ShortEventGoalModel> shown = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.PayToUnlockBundleModel?.Price?.DefaultPrice is { } price)
            SetupChild(unlockPrice, View.unlockPrice, new PriceModel(price));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.unlockButton.OnClick,
            () => Context.Game.ShortEventManager.CompleteTabForPrice(Model)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowGoals);
    }

    /// <summary>Rows follow their goals by themselves; only a new order needs a new list.</summary>
    void ShowGoals()
    {
        // Of what stands for each other the best is left once one of them is done.
        List<ShortEventGoalModel> next = [.. Model.Goals.Where(goal => !goal.IsReplaced || goal.IsBestCombinedGoal)];
        if (shown.SequenceEqual(next))
            return;
        shown = next;
        View.goals.Setup(EventGoalRows.List(Context.Game, shown));
    }
}

/// <inheritdoc cref="EventGoalsController"/>
public sealed class EventGoalsView : BaseUpdatableView<ShortEventTargetGroupModel>
{
    public required ViewContainer goals;
    public required Node locked;
    public required Label lockReason;
    public required TimerTextCanvas timer;

    /// <summary>Opens the day at once.</summary>
    public required TkButton unlockButton;
    public required PriceView unlockPrice;

    public override void OnModelUpdated()
    {
        locked.Active = Model.IsClosed;
        bool isBlocked = Model.BlockReasonTooltip.Length > 0;
        lockReason.Text = isBlocked ? Model.BlockReasonTooltip : Phrasel.GetPhrasel("events.opensIn");
        timer.Node.Active = !isBlocked;
        timer.Setup(Model.TimeToStart);
        unlockButton.Node.Active = Model.PayToUnlockBundleModel is not null;
        goals.Node.Above<ScrollArea>()?.Node.Place(Fill.Inset(0, Model.IsClosed ? 84 : 0, 0, 0));
    }

    public static readonly Template<EventGoalsView> Page = new(
        "events/goals",
        ui =>
        {
            ui.EventPage();
            var locked = ui.Panel(Top(72).Inset(0, 0, 30, 0), Skin.Well);
            locked.Icon(Left(44).High(44).Along(22), "lock");
            var unlock = locked.Button(Right(240).High(64).Along(-6), Skin.Green);
            return new()
            {
                goals = ui.List(Fill, Flow.Down(8)),
                locked = locked.Node,
                lockReason = locked.Text(Left(640).Along(84), Skin.Text.Value.Sized(32).ToLeft),
                timer = locked.Put(Countdowns.Text, Right(260).High(40).Along(-270)),
                unlockButton = unlock,
                unlockPrice = unlock.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 0)),
            };
        }
    );
}

/// <summary>A goal: what is to be done, how far it is, and the way there or the reward.</summary>
public sealed class EventGoalElement : BaseElement<ShortEventGoalModel>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label points;
    public required Bar bar;
    public required Label progress;

    /// <summary>In place of the bar, where something has to succeed in a row.</summary>
    public required WinStreakElement streak;
    public required CompositeRewardElement reward;
    public required TkButton goButton;

    /// <summary>In its place while it leads nowhere. It says why.</summary>
    public required TkButton lockedButton;
    public required TkButton claimButton;

    /// <summary>Has the rest done for a price.</summary>
    public required TkButton skipButton;
    public required Label skipPrice;

    /// <summary>How it belongs to the goal above.</summary>
    public required Node joint;
    public required PhraselText jointText;

    /// <summary>Do it once more, and to its end.</summary>
    public required (TkButton Once, TkButton All) debugButtons;

    [States("locked", "open", "claim", "done")]
    public required TarnhookStateSwitch stateSwitch;

    /// <summary>It is done, and leaves its slot.</summary>
    public required Sequence completeAnimation;

    /// <summary>From now on it can be done.</summary>
    public required Sequence unlockAnimation;

    public Task PlayCompleteAnimation() => completeAnimation.PlayAsync();

    /// <summary>Only for one that has come into its slot since the player last looked.</summary>
    public Task PlayUnlockAnimation() =>
        Model?.TargetGroupModel.RefillableEventGoals?.TryNotifySeen(Model.Id) == true
            ? unlockAnimation.PlayAsync()
            : Task.CompletedTask;

    public Action? GoClicked { get; set; }
    public Action? ClaimClicked { get; set; }
    public Action? SkipClicked { get; set; }
    public Action<bool>? DebugClicked { get; set; }
    public Action<RewardData>? RewardClicked { get; set; }

    public static readonly Template<EventGoalElement> Row = new(
        "events/goal",
        ui =>
        {
            ui.Place(Centre(1320, 130));
            var plate = ui.Panel(Fill.Inset(6, 4, 6, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var text = plate.Child(Fill.Inset(136, 14, 390, 14), "Text");
            var skip = plate.Button(Spot(1, 1, 104, 52).Inset(0, 4, 400, 0), Skin.Green);
            skip.Icon(Left(34).High(34).Along(14), "pearl");
            var joint = ui.Panel(Spot(0, 1, 110, 34).Inset(800, -20, 0, 0), Skin.Label);
            var bar = text.Bar(Bottom(34).Inset(0, 0, 190, 0).Up(4), Skin.Blue);
            var reward = plate.Put(RewardElements.Element, Right(180).High(200).Along(-226));
            reward.Node.Scale = new(.56f, .56f, 1);
            var go = plate.Button(Right(200).High(76).Along(-24), Skin.Blue, "events.go");
            var claim = plate.Button(Right(200).High(76).Along(-24), Skin.Gold, "events.claim");
            var done = plate.Icon(Right(70).High(70).Along(-88), "check");
            var padlock = plate.RoundButton(Right(84).High(84).Along(-82), "lock");
            var opening = plate.Icon(Right(54).High(54).Along(-96), "lock");
            opening.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            var tick = plate.Icon(Centre(90, 90), "check");
            tick.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            return new()
            {
                icon = plate.Image(Left(96).High(96).Along(20)),
                title = text.Text(Top(50), Skin.Text.Value.Sized(34).ToLeft),
                points = text.Text(Spot(1, 0, 176, 34).Up(4), Skin.Text.Label.ToRight),
                bar = bar,
                progress = bar.Text(Fill, Skin.Text.Small.Edged()),
                streak = text.Put(WinStreakElement.Element, Bottom(40).Inset(0, 0, 190, 0).Up(1)),
                reward = reward,
                goButton = go,
                lockedButton = padlock,
                claimButton = claim,
                skipButton = skip,
                skipPrice = skip.Text(Fill.Inset(50, 4, 10, 4), Skin.Text.Value.Sized(28)),
                joint = joint.Node,
                completeAnimation = ui.Sequence(
                    Step.Fade(tick, 1, .12f),
                    Step.Join(Step.Punch(tick, 1.4f, .35f)),
                    Step.Wait(.15f),
                    Step.Scale(plate, 0, .2f)
                ),
                unlockAnimation = ui.Sequence(
                    Step.Fade(opening, 1, 0),
                    Step.Punch(opening, 1.5f, .3f),
                    Step.Fade(opening, 0, .2f),
                    Step.Join(Step.Punch(go, 1.15f, .3f))
                ),
                debugButtons = (Debug("+1", 0), Debug("...", 56)),
                jointText = joint.Phrase(Fill, Skin.Text.Small.Sized(22), "events.or"),
                stateSwitch = ui.Switch("locked", "open", "claim", "done")
                    .Show(go, "open")
                    .Show(claim, "claim")
                    .Show(done, "done")
                    .Show(padlock, "locked"),
            };

            TkButton Debug(string label, float at)
            {
                var button = plate.Button(Spot(0, 1, 50, 34).Inset(4 + at, -8, 0, 0), Skin.Grey);
                button.Text(Fill, Skin.Text.Small.Sized(22)).Text = label;
                return button;
            }
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke());
        Listen(lockedButton.OnClick, ExplainLock);
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke());
        Listen(skipButton.OnClick, () => SkipClicked?.Invoke());
        Listen(reward.RewardClicked, () => RewardClicked?.Invoke(new(reward.Node, reward.Model)));
        Listen(debugButtons.Once.OnClick, () => DebugClicked?.Invoke(false));
        Listen(debugButtons.All.OnClick, () => DebugClicked?.Invoke(true));
    }

    void ExplainLock() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                lockedButton,
                Model.EventState switch
                {
                    EventState.Active => "events.goalLocked",
                    EventState.Approaching => "events.goalApproaching",
                    _ => "events.over",
                },
                isPhraselText: true
            ),
            true
        );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var content = Model.Content;
        icon.Setup(IconOf(content));
        title.Text = Model.Description;
        points.Text = Worth();
        (progress.Text, bar.Value) = Progress();
        streak.Setup(Model);
        bar.Node.Active = Model.StreaksCount == 0;
        debugButtons.Once.Node.Active = debugButtons.All.Node.Active =
            Config.DebugControlsEnabled && !Model.IsFinished && !Model.IsPreview;
        // What goals bring together stands at the first of them.
        reward.Show(
            (Model.Reward ?? (Model.Joined.First() == Model ? content.GoalGroupReward : null))?.FirstPackElement
        );
        // Whoever has begun may be tired of it.
        var skip = Model is { IsPreview: false, IsFinished: false, IsReplaced: false, Contributions: > 0 }
            ? content.SkipPrice?.DefaultPrice
            : null;
        skipButton.Node.Active = skip is not null;
        skipPrice.Text = $"{skip?.Price}";
        joint.Active = Model.Joined.First() != Model;
        jointText.Setup(content.IsAlternative ? "events.or" : "events.and");
        stateSwitch.ChangeState(
            Model.CanClaim ? "claim"
            : Model.IsFinished || Model.IsReplaced ? "done"
            : Model.IsPreview || Model.IsEventLocked ? "locked"
            : "open"
        );
    }

    /// <summary>Goals that count only when all of them are done tell together what they bring.</summary>
    string Worth()
    {
        var content = Model.Content;
        if (content.Points <= 0)
            return "";
        if (content.IsAlternative || Model.Joined.Count() == 1)
            return Phrasel.GetPhrasel("events.perTime", content.Points);
        return Model.Joined.First() == Model
            ? Phrasel.GetPhrasel(
                "events.forAll",
                Model.Joined.Sum(each => each.Content.Points * each.Content.ContributionLimit)
            )
            : "";
    }

    (string Text, float Share) Progress()
    {
        var content = Model.Content;
        if (content.TargetType == EventGoalType.CURRENT_ELO_GOAL && !Model.IsFinished)
            return ($"{Model.PlayerCurrentElo}", 0);
        return content.HasContributionLimit
            ? (
                $"{Model.Contributions} / {content.ContributionLimit}",
                (float)Model.Contributions / Math.Max(1, content.ContributionLimit)
            )
            : ($"{Math.Max(0, Model.Contributions)} / ∞", Model.Contributions > 0 ? 1 : 0);
    }

    /// <summary>The fish or monster that is asked for, or else something of its kind.</summary>
    static ILoadEntry? IconOf(ShortEventGoalContentModel goal) =>
        goal.GetIdFromCondition(EventConditionEnumProto.MONSTER_ID) is { } monster
            ? LiveContent.GetMonster(monster).Icon.ToDefaultEntry()
        : goal.GetIdFromCondition(EventConditionEnumProto.FISH_ID) is { } fish
        && LiveContent.GetFish(fish, canBeNull: true) is { } found
            ? found.SmallIcon?.ToDefaultEntry()
        : Assets
            .AssetBundleEntryModel.Create(
                "icons",
                goal.TargetType switch
                {
                    EventGoalType.GET_LURE_GOAL or EventGoalType.UPGRADE_LURE_GOAL or EventGoalType.DONATE_LURE_GOAL =>
                        "lure",
                    EventGoalType.PLAY_DUEL_GOAL
                    or EventGoalType.DUEL_WIN_STREAK_GOAL
                    or EventGoalType.DUEL_POINTS_GOAL => "duel",
                    EventGoalType.GET_ROD_GOAL or EventGoalType.EVOLVE_ROD_GOAL or EventGoalType.REDRAW_ROD_GOAL =>
                        "rod",
                    EventGoalType.HAVE_TROPHIES_GOAL or EventGoalType.CURRENT_ELO_GOAL => "trophy",
                    _ when goal.GetIdFromCondition(EventConditionEnumProto.FISHERY) is not null => "map",
                    _ => "fish",
                }
            )
            .ToDefaultEntry();
}
