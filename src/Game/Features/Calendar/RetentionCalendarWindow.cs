using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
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
    List<RetentionCalendarModel> listed = [];

    /// <summary>Whoever has his gift leaves anyway.</summary>
    bool isClaiming;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ListCalendars();
    }

    void ListCalendars()
    {
        listed = Model.SortedAvailableCalendars;
        View.pickerView.Node.Active = listed.Count > 1;
        if (listed.Count > 1)
            SetupChild(picker, View.pickerView, new PickerModel<RetentionCalendarModel>(listed, Model.SelectedModel!));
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
        ModelObserver.Observe(Model, OnCalendarsChanged);
    }

    void OnCalendarsChanged()
    {
        if (!isClaiming && listed.Exists(each => each.ForceHideCalendar))
            ShowThoseLeft();
        View.ShowNewDay();
    }

    /// <summary>One that is over gives way to the next; with the last one the window goes, too.</summary>
    void ShowThoseLeft()
    {
        ListCalendars();
        if (listed.Count == 0)
            Context.GoBackToPreviousState();
        else if (Model.SelectedModel.Value is { ForceHideCalendar: true })
            Model.SelectedModel.Value = listed[0];
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, Claim);
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>The window makes room for what the gift holds.</summary>
    async Task Claim(RetentionCalendarRewardElementModel gift)
    {
        if (Model.SelectedModel.Value is not { } calendar)
            return;
        var game = Context.Game;
        var place = View.PlaceOf(gift);
        ClaimableReward? reward = null;
        isClaiming = true;
        try
        {
            reward = await game.RetentionCalendarManager.ClaimItem(gift, calendar.CalendarId);
        }
        finally
        {
            // A refused gift can be taken again.
            isClaiming = reward is not null;
        }
        if (reward is null)
            return;
        Context.GoBackToPreviousState();
        MainThread.Forget(
            RewardManager.Then(
                game.ClaimableRewardManager.ClaimSeen(game.RewardManager.Create(reward), place),
                game.RetentionCalendarManager.OpenIfMoreWaits
            )
        );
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

    /// <summary>Where the player is, on the head of the sheet.</summary>
    public required LoadableImage view;
    public required TimerTextCanvas endTimer;

    /// <summary>The pack that the next days lead to.</summary>
    public required Node nextGreat;
    public required IconElementCanvas nextGreatIcon;
    public required Label nextGreatText;
    public required ViewContainer rewardsSingleWeekLayout;
    public required ViewContainer rewardsMultipleWeekLayout;
    public required Node month;
    public required RetentionCalendarRewardElement bonusReward;

    [States("one_week", "multiple_weeks")]
    public required TarnhookStateSwitch calendarLayoutStateSwitch;

    const float LastDays = 7 * Timer.DAY;
    const float Sheet = 1212;
    const float Head = 250;

    /// <summary>Of the days of a month. Where a row has fewer of them they are larger.</summary>
    const int DaysInRow = 7;

    RetentionCalendarModel? calendar;
    int day;

    public OrderedDelegate<RetentionCalendarRewardElementModel> ClaimClicked { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    public void Show(RetentionCalendarModel shown)
    {
        (calendar, day) = (shown, shown.LastRewardIndex);
        titleText.Text = shown.HasBegun ? shown.Name : Phrasel.GetPhrasel("calendar.first");
        view.Setup(
            (shown.Content.Background ?? Game.Instance.FisheryManager.CurrentFisheryModel?.SmallIcon)?.ToDefaultEntry()
        );
        descriptionText.Setup(shown.Content.DescriptionTranslationId);
        // In its last week it says how long it is still there.
        var isEnding = shown.EndTime is { TimeToEnd: < LastDays };
        endTimer.Node.Active = isEnding;
        descriptionText.Node.Active = !isEnding;
        if (isEnding)
            endTimer.Setup(shown.EndTime!);
        var next = shown.NextGreatGift;
        nextGreat.Active = next is not null;
        if (next is var (great, days))
        {
            nextGreatIcon.Setup(great.PackElement!.IconModel);
            // In a week it is what stands above, but for the day before it begins.
            nextGreatIcon.Node.Parent!.Active = !shown.UseWeekUI || !shown.HasBegun;
            nextGreatText.Text = Phrasel.GetPhrasel("calendar.next", days);
        }
        calendarLayoutStateSwitch.ChangeState(shown.UseWeekUI ? "one_week" : "multiple_weeks");
        var size = DaysInRow / (float)Math.Clamp(shown.Content.CycleLength, 3, 10);
        month.Scale = new(size);
        month.Place(Spot(0, 1, (Sheet - 12) / size, month.Parent!.Size.Y / size).Turn(0, 1));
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
        CrossOut(layout, shown.RewardModels.FindLastIndex(reward => reward.Claimed));
    }

    /// <summary>Where a gift lies on the sheet, or beside it.</summary>
    public Vector3 PlaceOf(RetentionCalendarRewardElementModel gift)
    {
        List<RetentionCalendarRewardElement> days = [];
        this.All(days);
        return (days.Find(day => day.Model == gift)?.reward.Node ?? Node).WorldPosition;
    }

    /// <summary>It may come while one looks.</summary>
    public void ShowNewDay()
    {
        if (calendar is not null && calendar.LastRewardIndex != day)
            Show(calendar);
    }

    /// <summary>The day that went last, while one looks.</summary>
    static void CrossOut(ViewContainer days, int last)
    {
        days.FlushChanges();
        if (last >= 0 && days.TryGetCreateElement(last, out var day))
            day.Element.Get<RetentionCalendarRewardElement>()!.CrossOut();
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
            var popup = ui.PopupWindow(Centre(1780, 980), face: Ground.Wood);
            var sheet = popup.Panel(Left(Sheet).Inset(34, 58, 0, 24), Skin.Sheet);
            sheet.Held(By.Wire, .6f);
            var view = sheet.FramedPicture(Top(Head).Inset(8, 8, 8, 0), .1f, radius: 4, hasRim: false);
            var week = sheet.Child(Fill.Inset(6, Head + 8, 6, 6), "Week");
            var months = sheet.Child(Fill.Inset(6, Head + 8, 6, 6), "Months");
            var month = months.Child(Fill, "Month");
            var next = popup.Child(Spot(1, 0, 500, 80).Inset(0, 0, 16, 44), "Next");
            next.Add(
                new HorizontalGroup
                {
                    Spacing = 16,
                    Align = new(.5f, .5f),
                    ControlWidth = true,
                }
            );
            var nextIcon = next.Child(Centre(76, 76), "Icon");
            nextIcon.Add(new LayoutItem { Min = new(76, 76), Preferred = new(76, 76) });
            return new()
            {
                closeButton = popup.Close,
                endTimer = sheet.Put(Countdowns.Edged, Spot(1, 1, 220, 40).Inset(0, Head - 62, 34, 0)),
                nextGreat = next,
                nextGreatIcon = nextIcon.IconElement(Fill),
                nextGreatText = next.Text(Fill, Skin.Text.Value.Sized(32).Edged()),
                view = view,
                titleText = sheet.Text(Top(80).Inset(40, Head - 90, 420, 0), Skin.Text.Title.ToLeft.Edged()),
                descriptionText = sheet.Phrase(
                    Spot(1, 1, 380, 70).Inset(0, Head - 84, 34, 0),
                    Skin.Text.Value.Sized(28).ToRight.Edged() with
                    {
                        Wrap = true,
                    }
                ),
                rewardsSingleWeekLayout = week.List(Fill, Flow.Grid((Sheet - 12) / 3, 316)),
                rewardsMultipleWeekLayout = month.List(Fill, Flow.Grid((Sheet - 12) / DaysInRow, 158)),
                month = month,
                bonusReward = popup.Put(RetentionCalendarRewardElement.Large, Right(500).Inset(0, 60, 16, 40)),
                calendarLayoutStateSwitch = ui.Switch("one_week", "multiple_weeks")
                    .Show(week, "one_week")
                    .Show(months, "multiple_weeks"),
                // Above the sheet: its list folds out over it.
                pickerView = popup.Put(PickerView.Element, Spot(0, 1, 440, 84).Inset(70, 90, 0, 0)),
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
