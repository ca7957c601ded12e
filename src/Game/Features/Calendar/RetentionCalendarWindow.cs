using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Calendar;

/// <summary>For the calendar.</summary>
public sealed class RetentionCalendarContext : TarnhookContext;

/// <summary>The gifts of the week; today's can be taken.</summary>
public sealed class RetentionCalendarState
    : BaseWindowState<
        RetentionCalendarState,
        RetentionCalendarController,
        RetentionCalendarView,
        RetentionCalendarModel,
        RetentionCalendarContext
    >;

/// <inheritdoc cref="RetentionCalendarState"/>
public sealed class RetentionCalendarController
    : BaseMainController<RetentionCalendarView, RetentionCalendarModel, RetentionCalendarContext>
{
    bool isClaiming;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, tile => MainThread.Forget(Claim(tile)));
    }

    /// <summary>The window makes room for what the gift holds.</summary>
    async Task Claim(RetentionCalendarRewardElement tile)
    {
        if (isClaiming)
            return;
        isClaiming = true;
        var game = Context.Game;
        try
        {
            var reward = await game.RetentionCalendarManager.ClaimItem(tile.Model, Model.CalendarId);
            if (Status != Status.Destroyed)
                Context.GoBackToPreviousState();
            if (reward is not null)
                game.ClaimableRewardManager.ClaimReward(game.RewardManager.Create(reward));
        }
        finally
        {
            isClaiming = false;
        }
    }
}

/// <inheritdoc cref="RetentionCalendarState"/>
public sealed class RetentionCalendarView : TkMainView<RetentionCalendarModel>
{
    public required PhraselText titleText;
    public required PhraselText descriptionText;
    public required ViewContainer rewardsLayout;
    public required RetentionCalendarRewardElement bonusReward;

    public OrderedDelegate<RetentionCalendarRewardElement> ClaimClicked { get; } = new();

    protected override void OnModelChanged(RetentionCalendarModel? oldModel, RetentionCalendarModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Setup(newModel.Content.NameTranslationId);
        descriptionText.Setup(newModel.Content.DescriptionTranslationId);
        rewardsLayout.Setup(
            new TkUniformListAdapter<RetentionCalendarRewardElementModel>(
                RetentionCalendarRewardElement.Small,
                newModel.RewardModels
            ).WithAction(tile => ((RetentionCalendarRewardElement)tile).ClaimClicked = ClaimClicked.Invoke)
        );
        bonusReward.Node.Active = newModel.BonusReward is not null;
        bonusReward.ClaimClicked = ClaimClicked.Invoke;
        if (newModel.BonusReward is { } bonus)
            bonusReward.Setup(bonus);
    }

    [Window(typeof(RetentionCalendarState), Size = WindowSize.POPUP)]
    public static readonly Template<RetentionCalendarView> Window = new(
        "calendar/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 850), "calendar.title");
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title.Node.Get<PhraselText>() ?? popup.Title.Node.Add(new PhraselText()),
                descriptionText = popup.Phrase(Top(50).Inset(60, 66, 60, 0), Skin.Text.Body),
                rewardsLayout = popup.List(Left(810).Inset(36, 124, 0, 24), Flow.Grid(264, 340)),
                bonusReward = popup.Put(RetentionCalendarRewardElement.Large, Right(350).High(680).Along(-36).Up(-38)),
            };
        }
    )
    {
        Open = Examples.In(game => game.RetentionCalendarManager.SynchCalendarsAndOpen()),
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

    public Action<RetentionCalendarRewardElement>? ClaimClicked { get; set; }

    public static readonly Template<RetentionCalendarRewardElement> Small = new(
        "calendar/day",
        ui => Build(ui, 264, 340, .9f)
    );

    /// <summary>For the last one of the week.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Large = new(
        "calendar/last-day",
        ui => Build(ui, 350, 680, 1.5f)
    );

    static RetentionCalendarRewardElement Build(Node ui, float width, float height, float scale)
    {
        ui.Place(Centre(width, height));
        var plate = ui.Panel(Fill.Inset(8, 8, 8, 8), Skin.Panel with { Nets = false, Shadow = 4 });
        var reward = plate.Put(RewardElements.Element, Spot(.5f, .5f, 180, 200).Up(6));
        reward.Node.Scale = new(scale, scale, 1);
        var below = Bottom(60).Inset(22, 0, 22, 0).Up(12);
        var claim = plate.Button(below, Skin.Gold, "calendar.claim");
        var timer = plate.Text(below, Skin.Text.Label);
        var done = plate.Icon(Bottom(54).Wide(54).Up(14), "check");
        var closed = plate.Icon(Bottom(44).Wide(44).Up(18), "lock");
        return new()
        {
            slotLabel = plate.Text(Top(44).Inset(10, 10, 10, 0), Skin.Text.Value),
            reward = reward,
            claimButton = claim,
            timerText = timer.Node.Add(new TimerTextCanvas { includeSeconds = false }),
            rewardStatusStateSwitch = ui.Switch("Claimed", "Active", "TimedLock", "Lock", "Lost")
                .Show(claim, "Active")
                .Show(timer, "TimedLock")
                .Show(done, "Claimed")
                .Show(closed, "Lock", "Lost"),
        };
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(this));
    }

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
        rewardStatusStateSwitch.ChangeState(
            Model.Claimed ? "Claimed"
            : Model.Lost ? "Lost"
            : Model.Unlocked ? "Active"
            : Model.TimeToUnlock is { IsFinished: false } ? "TimedLock"
            : "Lock"
        );
    }
}
