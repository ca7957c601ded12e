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
                await Context.Game.ClaimableRewardManager.ClaimRewardsAsync(rewards, autoClaim: false);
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
public sealed class ProgressiveBadgeLevelsWindow : TkMainUpdatableView<ProfileWindowProgressiveBadgeElementModel>
{
    public required PhraselText title;
    public required ViewContainer levels;
    public required PhraselText badgeNameText;
    public required Label badgeDescriptionText;
    public required Label percentStatisticText;

    ProgressiveBadgeLevelElementAndButtonModel? selected;

    public OrderedDelegate<RewardContentModel> RewardButtonClicked { get; } = new();

    public void Select(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        selected?.IsSelected = false;
        selected = level;
        level.IsSelected = true;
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

    /// <summary>Fills up the level and lets it jump.</summary>
    public async Task ShowReached(ProgressiveBadgeLevelElementAndButtonModel level)
    {
        Select(level);
        await Frames.Seconds(.3f);
        if (
            levels
                .CreatedElements.Select(each => each.Element.Get<ProgressiveBadgeLevelElement>())
                .FirstOrDefault(element => element?.Model == level) is
            { } shown
        )
            await shown.AnimateCompletion();
    }

    public override void OnModelUpdated()
    {
        title.Setup(Model.ProgressiveBadgeModel.ContentModel.NameTranslationId);
        if (selected is null || !Model.LevelElementAndButtonModels.Contains(selected))
        {
            levels.Setup(
                new TkUniformListAdapter<ProgressiveBadgeLevelElementAndButtonModel>(
                    ProgressiveBadgeLevelElement.Element,
                    Model.LevelElementAndButtonModels
                ).WithAction(row =>
                {
                    var element = (ProgressiveBadgeLevelElement)row;
                    element.LevelClicked = Select;
                    element.RewardClicked = RewardButtonClicked.Invoke;
                })
            );
            Select(Model.StartLevelElementAndButtonModel);
        }
        else
            Select(selected);
    }

    [Window(typeof(ProgressiveBadgeLevelsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ProgressiveBadgeLevelsWindow> Window = new(
        "badges/levels",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1560, 820));
            var about = popup.Panel(Bottom(200).Inset(50, 0, 50, 0).Up(46), Skin.Well);
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title.Node.Add(new PhraselText()),
                levels = popup.PlainList(Top(440).Wide(1440).Inset(0, 84, 0, 0), Flow.Right(12)),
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

/// <summary>One level among the others, with what it brings.</summary>
public sealed class ProgressiveBadgeLevelElement : BaseElement<ProgressiveBadgeLevelElementAndButtonModel>
{
    public required ProgressiveBadgeIcon badge;
    public required Label valueText;
    public required TkButton button;
    public required TkButton rewardButton;
    public required Sequence completion;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    [States("none", "waiting", "claimed")]
    public required TarnhookStateSwitch rewardStateSwitch;

    public Action<ProgressiveBadgeLevelElementAndButtonModel>? LevelClicked { get; set; }
    public Action<RewardContentModel>? RewardClicked { get; set; }

    public static readonly Template<ProgressiveBadgeLevelElement> Element = new(
        "badges/level",
        ui =>
        {
            ui.Place(Centre(230, 440));
            var tile = ui.Tile(Fill.Inset(4, 4, 4, 4), Skin.Tile);
            var badge = tile.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 1, 172, 206).Inset(0, 26, 0, 0));
            var reward = tile.RoundButton(Spot(.5f, 0, 84, 84).Up(24), "gift");
            var taken = reward.Icon(Spot(1, 0, 42, 42), "check");
            return new()
            {
                button = tile,
                badge = badge,
                valueText = tile.Text(Top(44).Inset(10, 244, 10, 0), Skin.Text.Value.Sized(30)),
                rewardButton = reward,
                completion = ui.Sequence(
                    Step.Scale(badge, 1.25f, .16f, Curve.EaseOut),
                    Step.Scale(badge, 1, .3f, Curve.OutBack)
                ),
                isSelectedStateSwitch = ui.Switch("on", "off")
                    .Change(
                        tile.Node.Get<TileFace>()!,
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
        Listen(button.OnClick, Select);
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
        isSelectedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsSelected));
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

    void Select() => LevelClicked?.Invoke(Model);

    void OnReward()
    {
        if (Model.Reward is { } reward)
            RewardClicked?.Invoke(reward);
    }
}
