using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>
/// A goal on a sheet of paper: what is to be done, how far it is, and what it brings. The sheet is pressed itself; only the
/// nearest goal wears a button.
/// </summary>
public sealed class EventGoalElement : BaseElement<ShortEventGoalModel>
{
    static readonly Colour gain = Colour.Hex("#8A5A08");

    /// <summary>Leads there, claims what it has brought, or says why neither can be done.</summary>
    public required TkButton sheet;
    public required LoadableImage icon;
    public required Label title;
    public required Label points;
    public required Bar bar;
    public required Label progress;
    public required TkButton progressButton;

    /// <summary>In place of the bar, where something has to succeed in a row.</summary>
    public required WinStreakElement streak;
    public required CompositeRewardElement reward;

    /// <summary>What it is called.</summary>
    public required Label rewardName;

    /// <summary>Those of the nearest goal: with the rod, or wherever else it leads.</summary>
    public required (TkButton Fish, TkButton Other) goButtons;
    public required TkButton claimButton;

    /// <summary>Has the rest done for a price.</summary>
    public required TkButton skipButton;
    public required LoadableImage skipResource;
    public required Label skipPrice;

    /// <summary>How it belongs to the goal before.</summary>
    public required TkButton joint;
    public required Label jointText;

    /// <summary>Do it once more, and to its end.</summary>
    public required (TkButton Once, TkButton All) debugButtons;

    [States("locked", "open", "fish", "go", "claim", "done")]
    public required TarnhookStateSwitch stateSwitch;

    /// <summary>It is done, and leaves its slot.</summary>
    public required Sequence completeAnimation;

    /// <summary>From now on it can be done.</summary>
    public required Sequence unlockAnimation;

    /// <summary>Of one among few: a design can teach what to do with it.</summary>
    ClickMeCanvasFtueElement? lesson;

    /// <summary>Beside a button the bar is shorter.</summary>
    public required Action<bool> makeRoom;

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

    /// <summary>One of many that lie side by side.</summary>
    public static readonly Template<EventGoalElement> Ticket = new("events/ticket", ui => Build(ui, isPinned: false));

    /// <summary>One of three.</summary>
    public static readonly Template<EventGoalElement> Note = new("events/note", ui => Build(ui, isPinned: true));

    static EventGoalElement Build(Node ui, bool isPinned)
    {
        ui.Place(isPinned ? Centre(596, 436) : Centre(596, 256));
        var sheet = ui.Tile(isPinned ? Fill.Inset(8, 24, 8, 40) : Fill.Inset(6, 6, 6, 8), Skin.Sheet);
        if (isPinned)
            sheet.Held(By.Pin);
        var value = Skin.Text.Value.In(Skin.OnPaper);
        var claimable = sheet.Panel(Fill.Inset(8, 8, 8, 8), golden);
        claimable.CatchesPointer = false;
        var barAt = isPinned ? Bottom(38).Inset(26, 0, 26, 0).Up(114) : Bottom(38).Inset(22, 0, 22, 0).Up(22);
        var bar = sheet.Bar(barAt, Skin.Green, isOnPaper: true);
        var streak = sheet.Put(WinStreakElement.Element, barAt);
        streak.amount.Tint = Skin.OnPaper;
        var foot = isPinned ? Bottom(92).Wide(300).Up(-28) : Spot(1, 0, 232, 88).Inset(0, 0, 8, 4);
        var fish = sheet.Button(foot, Skin.Red, "events.fish", "cast").AsMain();
        var other = sheet.Button(foot, Skin.Red, "events.go");
        var claim = sheet.Button(foot, Skin.Gold, "events.claim");
        var done = sheet.Icon(isPinned ? Bottom(76).Wide(76).Up(10) : Spot(0, 1, 76, 76).Inset(172, 82, 0, 0), "check");
        var padlock = sheet.Icon(
            isPinned ? Spot(0, 1, 54, 54).Inset(14, 14, 0, 0) : Spot(1, 0, 50, 50).Inset(0, 0, 14, 18),
            "lock"
        );
        var opening = sheet.Icon(Centre(90, 90), "lock");
        opening.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
        var tick = sheet.Icon(Centre(130, 130), "check");
        tick.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
        // Whatever a goal gives hangs at the corner; one that gives nothing can be bought off there.
        var reward = sheet.Put(RewardElements.Bare, Spot(1, 1, 180, 200).Inset(0, -52, -44, 0));
        reward.Node.Scale = new(.5f, .5f, 1);
        var skip = sheet.Button(Spot(1, 1, 116, 88).Inset(0, 2, -2, 0), Skin.Green);
        skip.Phrase(Top(38).Inset(8, 6, 8, 0), Skin.Text.Button.Sized(26).Edged(Skin.Green.Deep), "events.skipThis");
        var joint = ui.Tile(
            isPinned ? Spot(0, .5f, 150, 40).Along(-70) : Spot(0, 1, 150, 40).Inset(20, 0, 0, 0),
            Skin.Small
        );
        return new()
        {
            sheet = sheet,
            icon = sheet.Image(isPinned ? Top(120).Wide(380).Up(-22) : Spot(0, 1, 232, 128).Inset(14, 14, 0, 0)),
            title = sheet.Text(
                isPinned ? Top(84).Inset(20, 0, 20, 0).Up(-130) : Top(94).Inset(260, 0, 132, 0).Up(-14),
                (isPinned ? value.Sized(32) : value.Sized(31).ToLeft) with
                {
                    Wrap = true,
                }
            ),
            points = sheet.Text(
                isPinned ? Bottom(36).Inset(26, 0, 26, 0).Up(72) : Bottom(34).Inset(260, 0, 24, 0).Up(96),
                (isPinned ? value : value.ToRight).Sized(28).In(gain)
            ),
            bar = bar,
            progressButton = bar.Button(Fill, Colour.White with { A = 0 }),
            progress = bar.Text(Fill, Skin.Text.Small.Sized(26).In(Skin.OnPaper)),
            streak = streak,
            reward = reward,
            rewardName = sheet.Text(
                Spot(1, 1, 124, 30).Inset(0, 82, 12, 0),
                Skin.Text.Small.Sized(24).ToRight.In(Skin.OnPaper)
            ),
            goButtons = (fish, other),
            claimButton = claim,
            skipButton = skip,
            skipResource = skip.Image(Spot(0, 0, 34, 34).Inset(20, 0, 0, 10)),
            skipPrice = skip.Text(Bottom(40).Inset(56, 0, 10, 8), Skin.Text.Value.Sized(30)),
            joint = joint,
            lesson = isPinned ? sheet.Guide("", "tutorial.goal", Top(130).Wide(470).Up(100)) : null,
            makeRoom = hasButton =>
            {
                var at = hasButton && !isPinned ? barAt.Inset(0, 0, 234, 0) : barAt;
                bar.Node.Place(at);
                streak.Node.Place(at);
            },
            completeAnimation = ui.Sequence(
                Step.Fade(tick, 1, .12f),
                Step.Join(Step.Punch(tick, .4f, .35f)),
                Step.Wait(.15f),
                Step.Scale(sheet, 0, .2f)
            ),
            unlockAnimation = ui.Sequence(
                Step.Fade(opening, 1, 0),
                Step.Punch(opening, .5f, .3f),
                Step.Fade(opening, 0, .2f),
                Step.Join(Step.Punch(sheet, .06f, .3f))
            ),
            debugButtons = (Debug("+1", 0), Debug("...", 56)),
            jointText = joint.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Small.Sized(24)),
            stateSwitch = ui.Switch("locked", "open", "fish", "go", "claim", "done")
                .Show(fish, "fish")
                .Show(other, "go")
                .Show(claim, "claim")
                .Show(claimable, "claim")
                .Show(done, "done")
                .Show(padlock, "locked"),
        };

        TkButton Debug(string label, float at)
        {
            var button = sheet.Button(Spot(0, 0, 50, 34).Inset(4 + at, 0, 0, -16), Skin.Grey);
            button.Text(Fill, Skin.Text.Small.Sized(22)).Text = label;
            return button;
        }
    }

    static readonly PanelLook golden = Skin.Sheet with
    {
        Top = Colour.Hex("#FFE9A0"),
        Bottom = Colour.Hex("#F8C64A"),
        Edge = 0,
        Shadow = 0,
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var button in new[] { sheet, goButtons.Fish, goButtons.Other, claimButton })
            Listen(button.OnClick, Press);
        Listen(skipButton.OnClick, () => SkipClicked?.Invoke());
        Listen(
            joint.OnClick,
            () => Explain(Phrasel.GetPhrasel(Model.Content.IsAlternative ? "events.orHint" : "events.andHint"))
        );
        Listen(
            progressButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(progressButton, "playerEventLimit", isPhraselText: true),
                    true
                )
        );
        Listen(reward.RewardClicked, () => RewardClicked?.Invoke(new(reward.Node, reward.Model)));
        Listen(debugButtons.Once.OnClick, () => DebugClicked?.Invoke(false));
        Listen(debugButtons.All.OnClick, () => DebugClicked?.Invoke(true));
    }

    void Press()
    {
        if (Model.CanClaim)
            ClaimClicked?.Invoke();
        else if (IsClosed)
            Explain(
                Phrasel.GetPhrasel(
                    Model.EventState switch
                    {
                        EventState.Active => "events.goalLocked",
                        EventState.Approaching => "events.goalApproaching",
                        _ => "events.over",
                    }
                )
            );
        else if (!IsOver && Model.Content.HasWay)
            GoClicked?.Invoke();
    }

    /// <summary>Why it leads nowhere right now.</summary>
    public void ExplainFailure() => Explain(ShortcutHelper.GetTooltipTextOnGoalFail(Model.Content.Shortcut));

    void Explain(string why) =>
        ControlAccess?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(sheet, why, isPhraselText: false), true);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
        // Which goal is the nearest changes with the others.
        ModelObserver.Observe(Model.TargetGroupModel, UpdateState);
    }

    bool IsOver => Model.IsFinished || Model.IsReplaced;

    /// <summary>It can be read, but neither done nor claimed.</summary>
    bool IsClosed =>
        !IsOver && (Model.IsPreview || Model.IsEventLocked || Model.TargetGroupModel.Context.SneakPeek.IsSneakPeek);

    void UpdateElement()
    {
        var content = Model.Content;
        lesson?.StepId = $"rpi_flash_event_goal_{content.TargetIndex}_step";
        icon.Setup(IconOf(content));
        title.Text = Model.Description;
        (progress.Text, bar.Value) = Progress();
        streak.Setup(Model);
        bar.Node.Active = Model.StreaksCount == 0;
        // What has no end has nothing to explain.
        progressButton.Node.Active = content.HasContributionLimit;
        debugButtons.Once.Node.Active = debugButtons.All.Node.Active = Config.DebugButtonsShown && !Model.IsFinished;
        // What goals bring together stands at the first of them.
        reward.Show(
            (Model.Reward ?? (Model.Joined.First() == Model ? content.GoalGroupReward : null))?.FirstPackElement
        );
        // So small, its number can't be read below it, but beside its name.
        reward.amountText?.Node.Active = false;
        rewardName.Text = reward.Node.Active
            ? $"{Phrasel.GetPhrasel(reward.Model.TranslationId ?? "")} {reward.amountText?.Text}".Trim()
            : "";
        jointText.Text = Phrasel.GetPhrasel(content.IsAlternative ? "events.or" : "events.and");
        // Those who laid them there did not measure.
        sheet.Node.Euler = new(0, 0, (content.TargetIndex % 3 - 1f) * .7f);
        UpdateState();
    }

    void UpdateState()
    {
        ShowSkip();
        points.Text = Worth();
        joint.Node.Active = Model.Joined.FirstOrDefault(each => !each.IsOutdone) != Model;
        var state =
            Model.CanClaim ? "claim"
            : IsOver ? "done"
            : IsClosed ? "locked"
            : Model.TargetGroupModel.Context.NextGoal != Model
            || !Model.Content.HasWay
            || !LiveContent.Settings.GoGoButtonEnabled
                ? "open"
            : Model.Content.IsFishing ? "fish"
            : "go";
        makeRoom(state is "claim" or "fish" or "go");
        stateSwitch.ChangeState(state);
    }

    /// <summary>Nobody skips what he wants to win, and nobody can once the event is over.</summary>
    void ShowSkip()
    {
        var skip =
            Model is { Reward: null, IsPreview: false, EventState: EventState.Active }
            && Model.Content.GoalGroupReward is null
            && !IsOver
                ? Model.Content.SkipPrice?.DefaultPrice
                : null;
        skipButton.Node.Active = skip is not null;
        skipResource.Setup(
            skip is { ResourceType.Id: var paid }
                ? LiveContent.GetResourcePackElement(paid)?.LargeIcon?.ToDefaultEntry()
                : null
        );
        skipPrice.Text = $"{skip?.Price}";
    }

    /// <summary>Each of those that count only when all of them are done tells what they bring together.</summary>
    string Worth()
    {
        var content = Model.Content;
        if (content.Points <= 0)
            return "";
        if (content.IsAlternative || Model.Joined.Count() == 1)
            return Phrasel.GetPhrasel(
                // Of those that stand for each other only one counts.
                Model.Score > 0
                && (!content.IsAlternative || Model.IsBestCombinedGoal)
                    ? "events.perTimeSoFar"
                    : "events.perTime",
                content.Points,
                Model.Score
            );
        return Phrasel.GetPhrasel(
            "events.forAll",
            Model.Joined.Sum(each => each.Content.Points * each.Content.ContributionLimit)
        );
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
            : (Phrasel.GetPhrasel("events.soFar", Math.Max(0, Model.Contributions)), Model.Contributions > 0 ? 1 : 0);
    }

    /// <summary>Where any fish counts, one that lives there.</summary>
    static FishContentModel? OneOfMany(ShortEventGoalContentModel goal)
    {
        if (!goal.IsFishing)
            return null;
        var waters = Game.Instance.FisheryManager;
        var there = goal.GetIdFromCondition(EventConditionEnumProto.FISHERY);
        var water = there is null
            ? waters.CurrentFisheryModel
            : waters.AllFisheries.FirstOrDefault(each => each.Id == there);
        return water?.ContentItem.Fish is { Count: > 0 } fish ? fish[(int)goal.TargetIndex % fish.Count] : null;
    }

    /// <summary>The fish or monster that is asked for, or else something of its kind.</summary>
    static ILoadEntry? IconOf(ShortEventGoalContentModel goal) =>
        goal.GetIdFromCondition(EventConditionEnumProto.MONSTER_ID) is { } id
        && LiveContent.GetMonster(id, allowNoExisting: true) is { } monster
            ? monster.Icon.ToDefaultEntry()
        : (goal.Fish ?? OneOfMany(goal)) is { } fish ? fish.AssetModel?.ToDefaultEntry()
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
