using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>A flash event: what opens it, and then an hour with its goals, rewards and ranking.</summary>
public sealed class FlashEventWindowState
    : BaseWindowState<
        FlashEventWindowState,
        FlashEventWindowMainController,
        FlashEventWindowView,
        FlashEventModel,
        TarnhookContext
    >,
        IClearStackState
{
    public FlashEventModel Event => StateModel;
}

/// <inheritdoc cref="FlashEventWindowState"/>
public sealed class FlashEventWindowMainController : ShortEventController<FlashEventWindowView, FlashEventModel>
{
    /// <summary>Others once the last fish has opened it.</summary>
    protected override object? GoalsNow => Model.CurrentTargetsGroup;

    protected override bool HasRanking =>
        Model.ShowRanking && Model.Status.State is EventState.Active or EventState.Finished;

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            if (Model.CurrentTargetsGroup is { } group)
            {
                var goals = group.RefillableEventGoals is { } slots
                    ? TabPage.Of(
                        "goals",
                        group.Content.TitleKey,
                        FlashEventGoalsView.Page,
                        new FlashEventGoalsController(),
                        slots
                    )
                    : TabPage.Of(
                        "entrance",
                        group.Content.TitleKey,
                        EventGoalsView.Page,
                        new EventGoalsController(),
                        group
                    );
                // With whatever its title tells.
                goals.Text = group.GroupTitle;
                yield return goals;
            }
            yield return Rewards;
            if (HasRanking)
                yield return Ranking;
            else if (Model is { ShowRanking: false, HasCallToAction: true })
                yield return TabPage.Of(
                    "call",
                    "events.callToAction",
                    FlashEventCallView.Page,
                    new FlashEventCallController(),
                    Model
                );
        }
    }
}

/// <inheritdoc cref="FlashEventWindowState"/>
public sealed class FlashEventWindowView : EventsTemplateMainView<FlashEventModel>
{
    /// <summary>Seconds in which the clock is red.</summary>
    const float LastMinute = 60;

    public required EventStandingView standing;
    public required SwimmingFish fish;

    public required GroundFace water;

    /// <summary>What is left of the hour.</summary>
    public required Label clock;
    public required Node locked;

    /// <summary>Until then he can open it.</summary>
    public required TimerTextCanvas opensUntil;

    TimerTask? lastMinute;

    public override void OnModelUpdated()
    {
        bool isLocked = Model.Status.State == EventState.Locked;
        locked.Active = isLocked;
        opensUntil.Node.Active = !Model.HideTimers;
        opensUntil.Setup(Model.Status.EndTime);
        fish.Show(Model.Figure, isShape: isLocked);
        water.Show(Model);
        lastMinute ??= new(() => clock.Tint = Skin.Hot, this, "LastMinuteTimer", TimerTaskType.OnlyFuture);
        lastMinute.Cancel();
        var left = Model.Status.State == EventState.Active ? Model.Status.EndTime.TimeToEnd : 0;
        clock.Tint = left is > 0 and <= LastMinute ? Skin.Hot : Colour.White;
        if (left > LastMinute)
            lastMinute.Schedule(left - LastMinute);
        standing.Node.Active = !isLocked;
        if (!isLocked)
            standing.Setup(Model);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        lastMinute?.Dispose();
    }

    [Window(typeof(FlashEventWindowState))]
    public static readonly Template<FlashEventWindowView> Window = new(
        "events/flash",
        ui =>
        {
            var scene = ui.EventScene(isShort: true);
            var stage = scene.Frame.Stage;
            var locked = stage.Phrase(Top(60).Wide(900).Up(-136), Skin.Text.Heading.Edged(), "flash.opens").Node;
            return new()
            {
                closeButton = scene.Frame.Close,
                header = scene.Header,
                panels = scene.Panels,
                standing = scene.Standing,
                fish = scene.Fish,
                water = scene.Frame.Ground,
                clock = scene.Clock!.TextComponent!,
                locked = locked,
                opensUntil = locked.Put(Countdowns.Edged, Bottom(40).Wide(200).Up(-40)),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.Command("FlashEvent.BeginOne");
            // Past the fish that open it.
            game.Command("FlashEvent.FillGoal");
            MainThread.Forget(OpenWhenOn(game));
        }),
    };

    static async Task OpenWhenOn(Game game)
    {
        FlashEventModel? Flash() =>
            game
                .EventManager.AllEvents.OfType<FlashEventModel>()
                .FirstOrDefault(each => each.Status.State == EventState.Active);
        await Frames.Until(() => Flash() is not null);
        game.EventManager.OpenEventWindow(Flash()!);
    }
}

/// <summary>The goals in their slots, and how the next one comes.</summary>
public sealed class FlashEventGoalsController
    : BaseController<FlashEventGoalsView, RefillableEventGoalsModel, TarnhookContext>
{
    /// <summary>Seconds before a goal that comes by itself, in which nobody pays for it.</summary>
    const float SAFE_TIME_OFFSET = 2;

    /// <summary>Seconds in which the player sees how it was.</summary>
    const float InitialDelay = .3f;

    readonly PriceController refillPrice = new();
    TimerTask? refill;
    TkUniformListAdapter<ShortEventGoalModel>? slots;

    ShortEventManager Events => Context.Game.ShortEventManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        refill ??= new(OnAutoRefill, this, "AutoRefillTimer", TimerTaskType.OnlyFuture);
        if (Model.RefillPrice.DefaultPrice is { } price)
            SetupChild(refillPrice, View.refillPrice, new PriceModel(price));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
        // Once the hour is over nothing comes any more.
        ModelObserver.Observe(Model.Context.Context, ShowRefill);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.refillButton.OnClick, OnRefillClicked);
    }

    void OnModelUpdated()
    {
        ShowGoals();
        ShowRefill();
    }

    void ShowRefill()
    {
        bool isWaiting = Model.HasAnyLockedSlot && Model.Context.Context.Status.State == EventState.Active;
        View.refill.Active = isWaiting;
        refill?.Cancel();
        if (!isWaiting)
            return;
        var next = Model.TimeToNextRefill ?? TimeModel.FromSecondsFromNow(0);
        View.refillTimer.Setup(next);
        refill?.Schedule(next.TimeToEnd);
    }

    /// <summary>At first what the player saw here last, so that he can see what has changed since.</summary>
    void ShowGoals()
    {
        if (slots is not null)
        {
            ReorderGoals();
            return;
        }
        slots = EventGoalRows.List(Context.Game, EventGoalElement.Note, Model.GetCurrentGoals(isReorder: false));
        View.goals.Setup(slots);
        MainThread.Forget(ReorderAfterInitialDelay());
    }

    async Task ReorderAfterInitialDelay()
    {
        await Frames.Seconds(InitialDelay);
        if (Status != Status.Destroyed && !View.IsDestroyed)
            ReorderGoals();
    }

    void ReorderGoals()
    {
        var next = Model.GetCurrentGoals(isReorder: true).ToList();
        if (Model.HasUnseenGoals || !slots!.Models.SequenceEqual(next))
            slots!.Reorder(next);
        Events.SendEventGoalsDiffSeenNotification(Model);
    }

    void OnAutoRefill() => MainThread.Forget(Context.Game.EventManager.Refresh());

    void OnRefillClicked()
    {
        if (Model.TimeToNextRefill is { TimeToEnd: < SAFE_TIME_OFFSET })
            return;
        Context.Game.ShopManager.CheckResources(
            Model.RefillPrice,
            _ => MainThread.Forget(Events.RequestSlotRefill(Model, slots: 1)),
            ShopEnterModel.FromFlashEvent()
        );
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        refill?.Dispose();
        refill = null;
    }
}

/// <inheritdoc cref="FlashEventGoalsController"/>
public sealed class FlashEventGoalsView : BaseView<RefillableEventGoalsModel>
{
    public required ViewContainer goals;

    /// <summary>There while a goal waits for a slot.</summary>
    public required Node refill;
    public required TimerTextCanvas refillTimer;
    public required TkButton refillButton;
    public required PriceView refillPrice;

    public static readonly Template<FlashEventGoalsView> Page = new(
        "events/flash-goals",
        ui =>
        {
            ui.Place(Centre(1848, 570));
            var list = ui.List(Bottom(440).Up(16), Flow.Right(10).InMiddle());
            (list.Animations.Show, list.Animations.Reorder) = (
                ViewContainerPerElementAnimation.Grow(),
                new FlashEventGoalsReorderAnimation()
            );
            var refill = ui.Panel(Top(84).Wide(1120).Up(22), Skin.Small);
            refill.Phrase(Left(360).Along(34), Skin.Text.Value.Sized(30).ToLeft, "flash.next");
            refill.Phrase(Right(220).Along(-290), Skin.Text.Label.ToRight, "flash.now");
            var button = refill.Button(Right(250).High(72).Along(-10), Skin.Green);
            return new()
            {
                goals = list,
                refill = refill.Node,
                refillTimer = refill.Put(Countdowns.Text, Left(200).High(40).Along(404)),
                refillButton = button,
                refillPrice = button.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 0)),
            };
        }
    );
}

/// <summary>Stands in place of a ranking that nobody is to see.</summary>
public sealed class FlashEventCallController : BaseController<FlashEventCallView, FlashEventModel, TarnhookContext>;

/// <inheritdoc cref="FlashEventCallController"/>
public sealed class FlashEventCallView : BaseView<FlashEventModel>
{
    public required LoadableImage callToActionImage;
    public required Label callToActionText;

    public static readonly Template<FlashEventCallView> Page = new(
        "events/flash-call",
        ui =>
        {
            ui.Place(Centre(1848, 570));
            var sheet = ui.Panel(Centre(1000, 440), Skin.Sheet);
            sheet.Held(By.Pin, -1);
            return new()
            {
                callToActionImage = sheet.Image(Left(340).High(340).Along(50)),
                callToActionText = sheet.Text(
                    Fill.Inset(430, 40, 50, 40),
                    Skin.Text.Heading.ToLeft.In(Skin.OnPaper) with
                    {
                        Wrap = true,
                    }
                ),
            };
        }
    );

    protected override void OnModelChanged(FlashEventModel? oldModel, FlashEventModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var content = newModel.Content;
        callToActionImage.Setup(content.Assets.CallToAction?.ToDefaultEntry());
        callToActionText.Text = content.CallToActionPhraselId is { Length: > 0 } key ? Phrasel.GetPhrasel(key) : "";
    }
}
