using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Badges;

/// <summary>All levels of one of the player's badges. Those that he has just reached light up and pay.</summary>
public sealed class ProgressiveBadgeLevelsWindowState
    : BaseWindowState<
        ProgressiveBadgeLevelsWindowState,
        ProgressiveBadgeLevelsController,
        ProgressiveBadgeLevelsWindow,
        ProfileWindowProgressiveBadgeElementModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ProgressiveBadgeLevelsWindowState"/>
public sealed class ProgressiveBadgeLevelsController
    : BaseMainController<ProgressiveBadgeLevelsWindow, ProfileWindowProgressiveBadgeElementModel, TarnhookContext>
{
    ProgressiveBadgesManager Manager => Context.Game.ProgressiveBadgesManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.RewardButtonClicked, Manager.OpenProgressiveBadgeLevelRewardsPopup);
        Dispatcher.RegisterEvent(View.OnDebugIncrementPointsClicked, OnMorePoints);
        Dispatcher.RegisterEvent(View.OnDebugIncrementLevelClicked, OnNextLevel);
        Dispatcher.RegisterEvent(
            View.OnDebugSetPointsClicked,
            points => Manager.SetBadgeProgress(Model.ProgressiveBadgeModel.Type, points)
        );
        Dispatcher.RegisterEvent(View.OnDebugSetLevelClicked, level => Manager.SetBadgeLevel(IdOf(level)));
        Dispatcher.RegisterEvent(View.OnDebugClaimRewardsClicked, level => Manager.ClaimRewards(IdOf(level)));
    }

    /// <param name="level">From 1 on; beyond the ends it is the nearest.</param>
    string IdOf(int level)
    {
        var levels = Model.ProgressiveBadgeModel.LevelModels;
        return levels[Math.Clamp(level - 1, 0, levels.Count - 1)].Id;
    }

    /// <summary>What counts downwards grows by falling.</summary>
    void OnMorePoints()
    {
        var badge = Model.ProgressiveBadgeModel;
        var step = Model.VanityItemStatModel.ContentModel.Descending ? -1 : 1;
        Manager.SetBadgeProgress(badge.Type, (int)badge.Progress + step);
    }

    void OnNextLevel()
    {
        if (Model.ProgressiveBadgeModel.CurrentLevelModel is { } next)
            Manager.SetBadgeLevel(next.Id);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Model.HasPendingUpgradeOrReward())
            MainThread.Forget(Collect());
    }

    /// <summary>The server pays while the badge is seen to grow; what it paid is shown when both are done.</summary>
    async Task Collect()
    {
        var reached = Model.LevelElementAndButtonModels.Where(level => level.HasPendingUpgradeOrReward()).ToList();
        try
        {
            var claim = Manager.ClaimAllRewardsSilently(Model.ProgressiveBadgeModel.Id);
            foreach (var level in reached)
                if (Status != Status.Destroyed)
                    await View.ShowReached(level);
            var rewards = await claim;
            if (rewards.Count > 0)
                await Context.Game.ClaimableRewardManager.ShowRewardsAsync(rewards, autoClaim: false, groupUp: true);
        }
        finally
        {
            Manager.ResumeProgressiveBadgesNotificationUpdate();
            if (Status != Status.Destroyed)
                View.Select(Model.CurrentLevelElementAndButtonModel);
        }
    }
}

/// <inheritdoc cref="ProgressiveBadgeLevelsWindowState"/>
/// <remarks>The levels stand side by side, large; a row of their numbers below leads to each. Both choose the same one.</remarks>
public sealed class ProgressiveBadgeLevelsWindow : TkMainUpdatableView<ProfileWindowProgressiveBadgeElementModel>
{
    public required PhraselText title;
    public required VirtualElementScrollSelection<ProgressiveBadgeLevelElementAndButtonModel> levelElementSelection;
    public required VirtualElementScrollSelection<ProgressiveBadgeLevelElementAndButtonModel> levelButtonSelection;
    public required PhraselText badgeNameText;
    public required Label badgeDescriptionText;
    public required Label percentStatisticText;

    /// <summary>For makers.</summary>
    public required Node debugContainer;
    public required TkButton incrementPointsButton;
    public required TkButton incrementLevelButton;
    public required TextField inputFieldButton;
    public required TkButton setProgressButton;
    public required TkButton setLevelButton;
    public required TkButton claimRewardsButton;

    public OrderedDelegate OnDebugIncrementPointsClicked { get; } = new();
    public OrderedDelegate OnDebugIncrementLevelClicked { get; } = new();
    public OrderedDelegate<int> OnDebugSetPointsClicked { get; } = new();
    public OrderedDelegate<int> OnDebugSetLevelClicked { get; } = new();
    public OrderedDelegate<int> OnDebugClaimRewardsClicked { get; } = new();
    public OrderedDelegate<RewardContentModel> RewardButtonClicked { get; } = new();
    public ProgressiveBadgeLevelElementAndButtonModel? SelectedLevelModel { get; private set; }

    public void Select(ProgressiveBadgeLevelElementAndButtonModel level, bool animate = true)
    {
        levelElementSelection.SetSelection(level, animate);
        OnLevelSelected(level);
    }

    /// <summary>Fills up the level and lets it jump.</summary>
    public async Task ShowReached(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        Select(level);
        await Frames.Seconds(.5f);
        if (levelElementSelection.GetCreatedElement<ProgressiveBadgeLevelElement>(level) is { } shown)
            await shown.AnimateCompletion();
    }

    public override void OnModelUpdated()
    {
        title.Setup(Model.ProgressiveBadgeModel.ContentModel.NameTranslationId);
        var levels = Model.LevelElementAndButtonModels;
        if (SelectedLevelModel is null || !levels.Contains(SelectedLevelModel))
        {
            levelElementSelection.Container!.Setup(
                new TkUniformListAdapter<ProgressiveBadgeLevelElementAndButtonModel>(
                    ProgressiveBadgeLevelElement.Element,
                    levels
                ).WithAction(row => ((ProgressiveBadgeLevelElement)row).RewardClicked = RewardButtonClicked.Invoke)
            );
            levelButtonSelection.Container!.Setup(
                new TkUniformListAdapter<ProgressiveBadgeLevelElementAndButtonModel>(
                    ProgressiveBadgeLevelButton.Element,
                    levels
                )
            );
            Select(Model.StartLevelElementAndButtonModel, animate: false);
        }
        else
            ShowDetails(SelectedLevelModel);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        levelElementSelection.selectionChanged.Add(OnLevelSelected);
        levelButtonSelection.selectionChanged.Add(level => levelElementSelection.SetSelection(level));
        debugContainer.Active = Config.DebugControlsEnabled;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(incrementPointsButton.OnClick, OnDebugIncrementPointsClicked.Invoke);
        Listen(incrementLevelButton.OnClick, OnDebugIncrementLevelClicked.Invoke);
        Listen(setProgressButton.OnClick, () => WithNumber(OnDebugSetPointsClicked));
        Listen(setLevelButton.OnClick, () => WithNumber(OnDebugSetLevelClicked));
        Listen(claimRewardsButton.OnClick, () => WithNumber(OnDebugClaimRewardsClicked));
    }

    void WithNumber(OrderedDelegate<int> told)
    {
        if (int.TryParse(inputFieldButton.Text, out var number))
            told.Invoke(number);
    }

    void OnLevelSelected(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        SelectedLevelModel?.IsSelected = false;
        SelectedLevelModel = level;
        level.IsSelected = true;
        levelButtonSelection.SetSelectionSilent(level);
        ShowDetails(level);
    }

    void ShowDetails(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        badgeNameText.Setup(level.LevelNameTranslationId);
        var about = Phrasel.GetPhrasel(level.Badge.DescriptionTranslationId);
        badgeDescriptionText.Text =
            level.Threshold > 0
                ? about.Replace("{value}", level.Threshold.ToString("N0", CultureInfo.CurrentCulture))
                : Phrasel.GetPhrasel("badges.everybody");
        percentStatisticText.Text = Phrasel
            .GetPhrasel("progressive_badges_statistic_percentage")
            .Replace("{value}", $"{100 - level.ProgressiveBadgeLevelModel.Percentile}");
    }

    [Window(typeof(ProgressiveBadgeLevelsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ProgressiveBadgeLevelsWindow> Window = new(
        "badges/levels",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1300, 900), head: Ground.Wood, thing: "medal");
            var levels = popup.List(Top(460).Inset(40, 78, 40, 0), Flow.Right(16, new(470, 0, 470, 0)));
            levels.Snap(ScrollSnap.Grow(edge: .72f));
            var buttons = popup.List(Top(84).Wide(640).Inset(0, 548, 0, 0), Flow.Right(20).InMiddle());
            var debug = popup.Child(Spot(1, 0, 560, 70).Inset(0, 0, 60, 250), "Debug");
            var typed = debug.Panel(Left(170), Skin.Well).Child(Fill.Inset(16, 0, 16, 0), "Number");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value });
            var about = popup.Panel(Bottom(200).Inset(50, 0, 50, 0).Up(42), Skin.Well);
            return new()
            {
                closeButton = popup.Close,
                debugContainer = debug,
                inputFieldButton = typed.Add(new TextField { Kind = TypeKind.Number, Limit = 9 }),
                setProgressButton = debug.RoundButton(Left(66).High(66).Along(180), "edit"),
                setLevelButton = debug.RoundButton(Left(66).High(66).Along(256), "star"),
                claimRewardsButton = debug.RoundButton(Left(66).High(66).Along(332), "gift"),
                incrementPointsButton = debug.RoundButton(Left(66).High(66).Along(408), "plus"),
                incrementLevelButton = debug.RoundButton(Left(66).High(66).Along(484), "right"),
                title = popup.Title.Node.Add(new PhraselText()),
                levelElementSelection = levels.Selection<ProgressiveBadgeLevelElementAndButtonModel>(),
                levelButtonSelection = buttons.Selection<ProgressiveBadgeLevelElementAndButtonModel>(),
                badgeNameText = about.Phrase(Top(64).Inset(40, 14, 40, 0), Skin.Text.Heading.In(Skin.Sun)),
                badgeDescriptionText = about.Text(Top(50).Inset(40, 78, 40, 0), Skin.Text.Value.Sized(34)),
                percentStatisticText = about.Text(Top(44).Inset(40, 134, 40, 0), Skin.Text.Label),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(ProgressiveBadgesManager.ExampleOf(game))
        ),
    };
}

/// <summary>The number of a level, in the row that leads to them.</summary>
public sealed class ProgressiveBadgeLevelButton : BaseElement<ProgressiveBadgeLevelElementAndButtonModel>
{
    public required Label levelText;

    [States("locked", "reached", "selected")]
    public required TarnhookStateSwitch progressiveBadgeStateSwitch;

    public static readonly Template<ProgressiveBadgeLevelButton> Element = new(
        "badges/number",
        ui =>
        {
            ui.Place(Centre(76, 76));
            var round = Skin.Tile with { Radius = 999 };
            var plate = ui.Panel(Fill.Inset(4, 4, 4, 4), round);
            PanelLook In(Tone tone) => round with { Top = tone.Light, Bottom = tone.Body };
            return new()
            {
                levelText = plate.Text(Fill, Skin.Text.Value.Sized(32)),
                progressiveBadgeStateSwitch = ui.Switch("locked", "reached", "selected")
                    .Change(
                        plate,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        round,
                        ("reached", In(Skin.Blue)),
                        ("selected", In(Skin.Gold))
                    ),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                levelText.Text = Model.ElementModel.Level.ToString(CultureInfo.CurrentCulture);
                progressiveBadgeStateSwitch.ChangeState(
                    Model.IsSelected ? "selected"
                    : Model.ElementModel.IsAchieved ? "reached"
                    : "locked"
                );
            }
        );
    }
}

/// <summary>One level among the others, with what it brings.</summary>
public sealed class ProgressiveBadgeLevelElement : BaseElement<ProgressiveBadgeLevelElementAndButtonModel>
{
    public required ProgressiveBadgeIcon badge;
    public required Label valueText;
    public required TkButton rewardButton;
    public required Sequence completion;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    [States("none", "waiting", "claimed")]
    public required TarnhookStateSwitch rewardStateSwitch;

    public Action<RewardContentModel>? RewardClicked { get; set; }

    public static readonly Template<ProgressiveBadgeLevelElement> Element = new(
        "badges/level",
        ui =>
        {
            ui.Place(Centre(280, 450));
            var tile = ui.Panel(Fill.Inset(4, 4, 4, 4), Skin.Tile);
            var badge = tile.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 1, 190, 228).Inset(0, 24, 0, 0));
            var reward = tile.RoundButton(Spot(.5f, 0, 84, 84).Up(24), "gift");
            var taken = reward.Icon(Spot(1, 0, 42, 42), "check");
            return new()
            {
                badge = badge,
                valueText = tile.Text(Top(44).Inset(10, 262, 10, 0), Skin.Text.Value.Sized(34)),
                rewardButton = reward,
                completion = ui.Sequence(
                    Step.Scale(badge, 1.25f, .16f, Curve.EaseOut),
                    Step.Scale(badge, 1, .3f, Curve.OutBack)
                ),
                isSelectedStateSwitch = ui.Switch("on", "off")
                    .Change(
                        tile,
                        f => f.Look,
                        (f, look) => f.Look = look,
                        null,
                        Skin.Tile,
                        ("on", Skin.Tile with { Rim = Skin.Sun, RimBelow = Skin.Sun })
                    ),
                rewardStateSwitch = ui.Child(Fill, "Reward")
                    .Switch("none", "waiting", "claimed")
                    .Show(reward, "waiting", "claimed")
                    .Show(taken, "claimed"),
            };
        }
    );

    public async Task AnimateCompletion()
    {
        await badge.AnimateProgressLevelRatio();
        await completion.PlayAsync();
        await Frames.Seconds(.3f);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rewardButton.OnClick, OnReward);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        badge.Setup(Model.ElementModel);
        isSelectedStateSwitch.Show(Model.IsSelected);
        rewardStateSwitch.ChangeState(
            !Model.HasReward ? "none"
            : Model.ProgressiveBadgeLevelModel.RewardsClaimed ? "claimed"
            : "waiting"
        );
        var value = Model.Value.ToString("N0", CultureInfo.CurrentCulture);
        var threshold = Model.Threshold.ToString("N0", CultureInfo.CurrentCulture);
        valueText.Text = Model.ElementModel.IsAchieved
            ? Model.IsLastElement
                ? value
                : threshold
            : Model.ProgressiveBadgeLevelModel.HideLevelThreshold
                ? value
                : $"{value} / {threshold}";
    }

    void OnReward()
    {
        if (Model.Reward is { } reward)
            RewardClicked?.Invoke(reward);
    }
}
