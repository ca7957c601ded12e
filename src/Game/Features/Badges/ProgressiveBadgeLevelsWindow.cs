using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Events;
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
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Collect);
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

    /// <summary>What they pay comes at once; then all levels that he has reached jump side by side.</summary>
    async Task Collect()
    {
        var reached = Model.LevelElementAndButtonModels.Where(level => level.HasPendingUpgradeOrReward()).ToList();
        try
        {
            var rewards = await Manager.ClaimAllRewardsSilently(Model.ProgressiveBadgeModel.Id);
            if (Status == Status.Destroyed)
                Manager.ShowLater(rewards);
            else if (rewards.Count > 0)
                await Context.Game.ClaimableRewardManager.ShowRewardsAsync(rewards, autoClaim: false, groupUp: true);
        }
        finally
        {
            Manager.ResumeProgressiveBadgesNotificationUpdate();
            if (Status != Status.Destroyed)
            {
                View.Select(Model.CurrentLevelElementAndButtonModel);
                View.Celebrate(reached);
            }
        }
    }
}

/// <inheritdoc cref="ProgressiveBadgeLevelsWindowState"/>
/// <remarks>All levels stand on a shelf. The chosen one is large, with its story below.</remarks>
public sealed class ProgressiveBadgeLevelsWindow : TkMainUpdatableView<ProfileWindowProgressiveBadgeElementModel>
{
    const float Room = 214,
        ChosenRoom = 430,
        Shelf = 1720,
        WayToNext = 630;

    public required PhraselText title;
    public required Node shelf;

    /// <summary>The story of the chosen one, with the button for its gift.</summary>
    public required Node about;
    public required PhraselText badgeNameText;
    public required Label badgeDescriptionText;
    public required Label percentStatisticText;
    public required Bar wayToNext;
    public required Label wayToNextText;

    /// <summary>For all levels that have been reached.</summary>
    public required TkButton claimButton;

    /// <summary>For makers.</summary>
    public required Node debugContainer;
    public required TkButton incrementPointsButton;
    public required TkButton incrementLevelButton;
    public required TextField inputFieldButton;
    public required TkButton setProgressButton;
    public required TkButton setLevelButton;
    public required TkButton claimRewardsButton;

    readonly List<ProgressiveBadgeLevelElement> levels = [];

    public OrderedDelegate OnDebugIncrementPointsClicked { get; } = new();
    public OrderedDelegate OnDebugIncrementLevelClicked { get; } = new();
    public OrderedDelegate<int> OnDebugSetPointsClicked { get; } = new();
    public OrderedDelegate<int> OnDebugSetLevelClicked { get; } = new();
    public OrderedDelegate<int> OnDebugClaimRewardsClicked { get; } = new();
    public OrderedDelegate<RewardContentModel> RewardButtonClicked { get; } = new();
    public ProgressiveBadgeLevelElementAndButtonModel? SelectedLevelModel { get; private set; }

    public void Select(ProgressiveBadgeLevelElementAndButtonModel level, bool animate = true)
    {
        SelectedLevelModel = level;
        // They live longer than this window, with what was chosen in it before.
        foreach (var each in Model.LevelElementAndButtonModels)
            each.IsSelected = each == level;
        ShowDetails(level);
        // The others make room. Of more than the shelf holds, those around it are seen.
        var all = Room * (levels.Count - 1) + ChosenRoom;
        var before = Room * levels.FindIndex(each => each.Model == level) + ChosenRoom / 2;
        var at = all <= Shelf ? -all / 2 : Math.Clamp(-before, Shelf / 2 - all, -Shelf / 2);
        foreach (var each in levels)
        {
            var room = each.Model == level ? ChosenRoom : Room;
            each.Node.Active = at > -Shelf / 2 - 1 && at + room < Shelf / 2 + 1;
            each.Stand(at + room / 2, animate);
            if (each.Model == level)
                about.Onward = at + room / 2;
            at += room;
        }
        // Whichever side leaves room for the button.
        wayToNext.Node.Onward = about.Onward > Room ? -WayToNext : WayToNext;
    }

    public void Celebrate(IReadOnlyCollection<ProgressiveBadgeLevelElementAndButtonModel> reached)
    {
        foreach (var level in levels.Where(each => reached.Contains(each.Model)))
            level.completion.Play();
    }

    public override void OnModelUpdated()
    {
        title.Setup(Model.ProgressiveBadgeModel.ContentModel.NameTranslationId);
        var models = Model.LevelElementAndButtonModels;
        claimButton.Node.Active = Model.HasPendingUpgradeOrReward();
        ShowWayToNext();
        if (SelectedLevelModel is { } selected && models.Contains(selected))
        {
            ShowDetails(selected);
            return;
        }
        levels.ForEach(level => level.Node.Destroy());
        levels.Clear();
        foreach (var model in models)
            levels.Add(
                ProgressiveBadgeLevelElement.Element.Make(
                    shelf,
                    level =>
                    {
                        level.Node.Place(Spot(.5f, 0, Room, 500).Turn(.5f, 0));
                        (level.RewardClicked, level.Clicked) = (RewardButtonClicked.Invoke, chosen => Select(chosen));
                        level.Setup(model);
                    }
                )
            );
        Select(Model.StartLevelElementAndButtonModel, animate: false);
    }

    /// <summary>Whoever has all levels still sees how much he has done.</summary>
    void ShowWayToNext()
    {
        var next = Model.CurrentLevelElementAndButtonModel;
        wayToNext.Value = next.ElementModel.ProgressLevelRatio;
        wayToNextText.Text =
            next is { IsLastElement: true, ElementModel.IsAchieved: true }
                ? Phrasel.GetPhrasel("medals_new_level_maxed", next.Value)
            : next.ProgressiveBadgeLevelModel.HideLevelThreshold ? next.Value.ToString("N0", CultureInfo.CurrentCulture)
            : next.ElementModel.IsDescending
                ? Phrasel.GetPhrasel(
                    "badges.down",
                    Model.ProgressiveBadgeModel.HasProgress ? next.Value : "–",
                    next.Threshold
                )
            : Phrasel.GetPhrasel("badges.way", next.Value, next.Threshold);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        debugContainer.Active = Config.DebugButtonsShown;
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

    void ShowDetails(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        badgeNameText.Setup(level.LevelNameTranslationId);
        var about = Phrasel.GetPhrasel(level.Badge.DescriptionTranslationId);
        badgeDescriptionText.Text = level.HasThreshold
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
            var popup = ui.PopupWindow(Centre(1780, 900), face: Ground.Wood);
            var board = popup.Panel(Top(24).Inset(44, 588, 44, 0), Skin.Timber with { Radius = 10 });
            board.CatchesPointer = false;
            var about = popup.Child(Top(280).Wide(560).Inset(0, 622, 0, 0), "About");
            var way = popup.Bar(Bottom(42).Wide(380).Up(70), Skin.Gold);
            var debug = popup.Child(Spot(0, 0, 560, 70).Inset(30, 0, 0, 20), "Debug");
            var typed = debug.Panel(Left(170), Skin.Well).Child(Fill.Inset(16, 0, 16, 0), "Number");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value });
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
                about = about,
                shelf = popup.Child(Fill.Inset(0, 0, 0, 294), "Levels"),
                badgeNameText = about.Phrase(Top(70), Skin.Text.Title.Sized(54).In(Skin.Sun).Edged()),
                badgeDescriptionText = about.Text(Top(52).Inset(25, 70, 25, 0), Skin.Text.Value.Sized(36).Edged()),
                percentStatisticText = about.Text(Top(42).Inset(0, 122, 0, 0), Skin.Text.Label.Sized(29)),
                wayToNext = way,
                wayToNextText = way.Text(Fill, Skin.Text.Small.Sized(27).Edged()),
                claimButton = about.Button(Bottom(92).Wide(400).Up(-2), Skin.Gold, "achievements.claim").AsMain(),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(ProgressiveBadgesManager.ExampleOf(game))
        ),
    };
}

/// <summary>One level on the shelf, with what it brings. Pressed, it becomes large.</summary>
public sealed class ProgressiveBadgeLevelElement : BaseElement<ProgressiveBadgeLevelElementAndButtonModel>
{
    const float BadgeScale = 1.36f,
        Large = 1.72f,
        Seconds = .2f;

    public required ProgressiveBadgeIcon badge;
    public required PhraselText nameText;
    public required Label valueText;
    public required TkButton chooseButton;
    public required CompositeRewardElement reward;
    public required TkButton rewardButton;
    public required Node stand;
    public required Node caption;
    public required Sequence completion;

    /// <summary>It can be taken.</summary>
    public required Node rays;
    public required Node check;

    public Action<RewardContentModel>? RewardClicked { get; set; }
    public Action<ProgressiveBadgeLevelElementAndButtonModel>? Clicked { get; set; }

    public static readonly Template<ProgressiveBadgeLevelElement> Element = new(
        "badges/level",
        ui =>
        {
            ui.Place(Centre(214, 500));
            var stand = ui.Child(Spot(.5f, 0, 190, 230).Turn(.5f, 0).Up(-8), "Stand");
            var rays = stand.Rays(Centre(420, 420).Up(10));
            var button = stand.Button(Fill, Colour.White with { A = 0 });
            var badge = button.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 0, 132, 160).Turn(.5f, 0));
            badge.HidesProgress = true;
            badge.Node.Scale = new(BadgeScale);
            var press = stand.Button(Spot(1, 0, 90, 100).Along(34).Up(16), Colour.White with { A = 0 });
            var reward = press.Put(RewardElements.Bare, Centre(180, 200));
            reward.Node.Scale = new(.5f);
            // Below the shelf.
            var caption = ui.Child(Bottom(90).Up(-134), "Caption");
            return new()
            {
                stand = stand,
                badge = badge,
                chooseButton = button,
                rays = rays.Node,
                check = stand.Icon(Spot(1, 1, 56, 56).Inset(0, 14, 0, 0), "check").Node,
                reward = reward,
                rewardButton = press,
                caption = caption,
                nameText = caption.Phrase(Top(46), Skin.Text.Value.Sized(32).Edged()),
                valueText = caption.Text(Bottom(40), Skin.Text.Label),
                completion = ui.Sequence(
                    Step.Scale(badge, BadgeScale * 1.2f, .16f, Curve.EaseOut),
                    Step.Scale(badge, BadgeScale, .3f, Curve.OutBack)
                ),
            };
        }
    );

    /// <summary>At its new place, as large as it is to be.</summary>
    /// <param name="at">From the middle, onward as one reads.</param>
    internal void Stand(float at, bool animate)
    {
        var place = Node.AnchoredPosition with { X = Node.IsMirrored ? -at : at };
        var scale = Model.IsSelected ? Large : 1;
        caption.Active = !Model.IsSelected;
        Sequence.Run(
            Node,
            Step.Anchored(Node, place, animate ? Seconds : 0, Curve.EaseOut),
            Step.Join(Step.Scale(stand, scale, animate ? Seconds : 0, Curve.EaseOut))
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(chooseButton.OnClick, () => Clicked?.Invoke(Model));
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
        nameText.Setup(Model.LevelNameTranslationId);
        valueText.Text = Model is { HasThreshold: true, ProgressiveBadgeLevelModel.HideLevelThreshold: false }
            ? Model.Threshold.ToString("N0", CultureInfo.CurrentCulture)
            : "";
        var isTaken = Model.ProgressiveBadgeLevelModel.RewardsClaimed && Model.ElementModel.IsAchieved;
        rays.Active = Model.HasPendingUpgradeOrReward();
        check.Active = isTaken && Model.HasReward;
        rewardButton.Node.Active = !isTaken && Model.HasReward;
        reward.Show(Model.Reward?.UnsortedPackElementModels.FirstOrDefault());
    }

    void OnReward()
    {
        if (Model.Reward is { } brings)
            RewardClicked?.Invoke(brings);
    }
}
