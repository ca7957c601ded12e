using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Calendar;

/// <summary>For the calendar.</summary>
public sealed class RetentionCalendarContext : TarnhookContext;

/// <summary>The gifts of a calendar; today's can be taken.</summary>
public sealed class RetentionCalendarState
    : BaseWindowState<
        RetentionCalendarState,
        RetentionCalendarMainController,
        RetentionCalendarMainView,
        RetentionCalendarMainModel,
        RetentionCalendarContext
    >;

/// <inheritdoc cref="RetentionCalendarState"/>
public sealed class RetentionCalendarMainController
    : BaseMainController<RetentionCalendarMainView, RetentionCalendarMainModel, RetentionCalendarContext>
{
    readonly RetentionCalendarPickerController picker = new();
    bool isClaiming;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var all = Model.SortedAvailableCalendars;
        View.MakeRoomForPicker(all.Count > 1);
        if (all.Count > 1)
            SetupChild(picker, View.pickerView, new PickerModel<RetentionCalendarModel>(all, Model.SelectedModel!));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.SelectedModel,
            calendar =>
            {
                if (calendar is not null)
                    View.Show(calendar);
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, tile => MainThread.Forget(Claim(tile)));
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>The window makes room for what the gift holds.</summary>
    async Task Claim(RetentionCalendarRewardElementModel gift)
    {
        if (isClaiming || Model.SelectedModel.Value is not { } calendar)
            return;
        isClaiming = true;
        var game = Context.Game;
        try
        {
            // A refused gift can be taken again.
            if (await game.RetentionCalendarManager.ClaimItem(gift, calendar.CalendarId) is not { } reward)
                return;
            if (Status != Status.Destroyed)
                Context.GoBackToPreviousState();
            game.ClaimableRewardManager.ClaimReward(
                game.RewardManager.Create(reward),
                autoClaim: false,
                game.RetentionCalendarManager.OpenIfMoreWaits
            );
        }
        finally
        {
            isClaiming = false;
        }
    }
}

/// <summary>Chooses among calendars that run side by side.</summary>
public sealed class RetentionCalendarPickerController : BasePickerController<RetentionCalendarModel>
{
    protected override PickerElementModel Describe(
        RetentionCalendarModel calendar,
        UpdatableModel<RetentionCalendarModel> selected
    ) =>
        new(
            new TabButtonModel<RetentionCalendarModel>(calendar, selected, calendar.Name).WithNotification(
                new AmountNotificationCounter(calendar.AllRewards)
            ),
            calendar.FeaturedReward?.PackElement?.IconModel?.IconEntry
        );
}

/// <inheritdoc cref="RetentionCalendarState"/>
public sealed class RetentionCalendarMainView : TkMainView<RetentionCalendarMainModel>
{
    public required PickerView pickerView;
    public required Label titleText;
    public required PhraselText descriptionText;
    public required ViewContainer rewardsSingleWeekLayout;
    public required ViewContainer rewardsMultipleWeekLayout;
    public required RetentionCalendarRewardElement bonusReward;

    [States("one_week", "multiple_weeks")]
    public required TarnhookStateSwitch calendarLayoutStateSwitch;

    RetentionCalendarModel? calendar;

    public OrderedDelegate<RetentionCalendarRewardElementModel> ClaimClicked { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    /// <summary>What is said of the calendar stands beside it, or has the line to itself.</summary>
    public void MakeRoomForPicker(bool isThere)
    {
        pickerView.Node.Active = isThere;
        descriptionText.Node.Place(Top(84).Inset(isThere ? 500 : 60, 62, 60, 0));
    }

    public void Show(RetentionCalendarModel shown)
    {
        calendar = shown;
        titleText.Text = shown.Name;
        descriptionText.Setup(shown.Content.DescriptionTranslationId);
        calendarLayoutStateSwitch.ChangeState(shown.UseWeekUI ? "one_week" : "multiple_weeks");
        var (layout, tile) = shown.UseWeekUI
            ? (rewardsSingleWeekLayout, RetentionCalendarRewardElement.Small)
            : (rewardsMultipleWeekLayout, RetentionCalendarRewardElement.Tiny);
        layout.Setup(
            new TkUniformListAdapter<RetentionCalendarRewardElementModel>(tile, shown.RewardModels).WithAction(
                element => Connect((RetentionCalendarRewardElement)element)
            )
        );
        Connect(bonusReward);
        Feature(shown.FeaturedReward);
    }

    void Connect(RetentionCalendarRewardElement tile)
    {
        tile.ClaimClicked = ClaimClicked.Invoke;
        tile.RewardClicked = OnRewardClicked;
    }

    /// <summary>The small tiles of a month show what they hold in the large one.</summary>
    void OnRewardClicked(RetentionCalendarRewardElement tile, RewardData reward)
    {
        if (calendar is { UseWeekUI: false } && tile != bonusReward)
            Feature(tile.Model);
        else
            RewardClicked.Invoke(reward);
    }

    void Feature(RetentionCalendarRewardElementModel? reward)
    {
        bonusReward.Node.Active = reward is not null;
        if (reward is not null)
            bonusReward.Setup(reward);
        if (calendar is { UseWeekUI: false })
            foreach (var each in calendar.RewardModels)
                each.UpdateSelected(each == reward);
    }

    [Window(typeof(RetentionCalendarState), Size = WindowSize.POPUP)]
    public static readonly Template<RetentionCalendarMainView> Window = new(
        "calendar/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 880), "calendar.title");
            var week = popup.Child(Left(810).Inset(36, 156, 0, 22), "Week");
            var month = popup.Child(Left(810).Inset(36, 156, 0, 22), "Month");
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                descriptionText = popup.Phrase(Top(84).Inset(60, 62, 60, 0), Skin.Text.Body with { Wrap = true }),
                rewardsSingleWeekLayout = week.List(Fill, Flow.Grid(264, 340)),
                rewardsMultipleWeekLayout = month.List(Fill, Flow.Grid(114, 172)),
                bonusReward = popup.Put(RetentionCalendarRewardElement.Large, Right(350).High(680).Along(-36).Up(-56)),
                calendarLayoutStateSwitch = ui.Switch("one_week", "multiple_weeks")
                    .Show(week, "one_week")
                    .Show(month, "multiple_weeks"),
                // Above the tiles: its list folds out over them.
                pickerView = popup.Put(PickerView.Element, Spot(0, 1, 440, 84).Inset(40, 62, 0, 0)),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.Command("GiftCalendar.BeginNext");
            game.RetentionCalendarManager.SynchCalendarsAndOpen();
        }),
    };
}

/// <summary>The gift of one day.</summary>
public sealed class RetentionCalendarRewardElement : BaseElement<RetentionCalendarRewardElementModel>
{
    public required Label slotLabel;
    public required CompositeRewardElement reward;
    public required TimerTextCanvas timerText;
    public required TkButton claimButton;

    [States("Claimed", "Active", "TimedLock", "Lock", "Lost")]
    public required TarnhookStateSwitch rewardStatusStateSwitch;

    static readonly PanelLook Chosen = Skin.Tile with { Top = Skin.Gold.Body, Bottom = Skin.Gold.Deep };

    /// <summary>What is in the large tile now.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch rewardSelectedStateSwitch;

    public Action<RetentionCalendarRewardElementModel>? ClaimClicked { get; set; }
    public Action<RetentionCalendarRewardElement, RewardData>? RewardClicked { get; set; }

    public static readonly Template<RetentionCalendarRewardElement> Small = new(
        "calendar/day",
        ui => Build(ui, 264, 340, .9f)
    );

    /// <summary>One of a month. The large tile has the button for it.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Tiny = new(
        "calendar/day-of-month",
        ui => Build(ui, 114, 172, .52f)
    );

    /// <summary>For the last one of the week.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Large = new(
        "calendar/last-day",
        ui => Build(ui, 350, 680, 1.5f)
    );

    static RetentionCalendarRewardElement Build(Node ui, float width, float height, float scale)
    {
        ui.Place(Centre(width, height));
        bool isTiny = width < 200;
        var edge = isTiny ? 4 : 8;
        var plate = ui.Panel(Fill.Inset(edge, edge, edge, edge), Skin.Panel with { Nets = false, Shadow = 4 });
        var selected = ui.Switch("on", "off");
        if (isTiny)
            selected.Show(plate.Panel(Fill.Inset(3, 3, 3, 3), Chosen), "on");
        var reward = plate.Put(RewardElements.Element, Spot(.5f, .5f, 180, 200).Up(isTiny ? 0 : 6));
        reward.Node.Scale = new(scale, scale, 1);
        var below = Bottom(60).Inset(22, 0, 22, 0).Up(12);
        // Where there is no room for it, the large tile has the button.
        var claim = plate.Button(below, Skin.Gold, "calendar.claim");
        var ready = plate.Icon(Bottom(32).Wide(32).Up(5), "gift");
        var timer = plate.Text(isTiny ? Bottom(32).Up(4) : below, Skin.Text.Label.Sized(isTiny ? 20 : 28));
        var (size, up) = isTiny ? (32, 5) : (54, 14);
        var done = plate.Icon(Bottom(size).Wide(size).Up(up), "check");
        (size, up) = isTiny ? (26, 8) : (44, 18);
        var closed = plate.Icon(Bottom(size).Wide(size).Up(up), "lock");
        ready.Node.Active = claim.Node.Active = false;
        return new()
        {
            slotLabel = isTiny
                ? plate.Text(Top(28).Inset(4, 6, 4, 0), Skin.Text.Small.Sized(22))
                : plate.Text(Top(44).Inset(10, 10, 10, 0), Skin.Text.Value),
            reward = reward,
            claimButton = claim,
            timerText = timer.Node.Add(new TimerTextCanvas { includeSeconds = false }),
            rewardSelectedStateSwitch = selected,
            rewardStatusStateSwitch = ui.Switch("Claimed", "Active", "TimedLock", "Lock", "Lost")
                .Show(isTiny ? ready.Node : claim.Node, "Active")
                .Show(timer, "TimedLock")
                .Show(done, "Claimed")
                .Show(closed, "Lock", "Lost"),
        };
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(Model));
        reward.RewardClicked.Add(OnRewardClicked);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        reward.RewardClicked.Remove(OnRewardClicked);
    }

    void OnRewardClicked(RewardData data) => RewardClicked?.Invoke(this, data);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        slotLabel.Text = Phrasel
            .GetPhrasel(Model.RewardSlotName)
            .Replace("{day_number}", Model.DayNumber.ToString(CultureInfo.CurrentCulture));
        if (Model.PackElement is { } gift)
            reward.Setup(gift);
        if (Model.TimeToUnlock is { } opens)
            timerText.Timestamp = opens.Timestamp;
        rewardSelectedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.Selected));
        rewardStatusStateSwitch.ChangeState(
            Model.Claimed ? "Claimed"
            : Model.Lost ? "Lost"
            : Model.Unlocked ? "Active"
            : Model.TimeToUnlock is { IsFinished: false } ? "TimedLock"
            : "Lock"
        );
    }
}
