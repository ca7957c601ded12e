using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What is on now, with the next reward in sight, and up to three more as icons.</summary>
[MainScreenElement(ElementType.EventsPanel)]
sealed class EventsPanelFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        EventsMsPanelView,
        EventsMsPanelViewModel,
        EventsMsPanelController,
        MainScreenContext
    >
{
    protected override Template<EventsMsPanelView> Template => EventsMsPanelView.Element;
}

public sealed class EventsMsPanelViewModel : BaseDynamicWindowElementViewModel
{
    public EventModel? Featured { get; set; }
    public IReadOnlyList<EventModel> Icons { get; set; } = [];
}

/// <inheritdoc cref="EventsPanelFacadeBehaviour"/>
public class EventsMsPanelController
    : BaseDynamicWindowElementController<EventsMsPanelView, MainScreenModel, EventsMsPanelViewModel, MainScreenContext>
{
    /// <summary>Seconds that the main screen has to come up before something moves on it.</summary>
    const float BeforeNews = .1f;

    protected EventManager Events => Context.Game.EventManager;

    /// <summary>The first is featured. Without any the panel goes.</summary>
    protected virtual IEnumerable<EventModel> Shown => Events.EventsOnMainscreen;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Events.EventListChanged, Refresh);
        Dispatcher.RegisterEvent(View.EventClicked, Events.OpenEventWindow);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
        if (Events.AnyEventChanged)
            MainThread.Forget(ShowProgress());
    }

    /// <summary>Points that were won meanwhile jump once.</summary>
    async Task ShowProgress()
    {
        await Frames.Seconds(BeforeNews);
        if (Status == Status.Destroyed)
            return;
        if (ViewModel.Featured is ShortEventModel { ProgressChange: not ShortEventProgressChange.None } changed)
            View.ShowProgress(changed);
        Events.ClearProgressChangedDetails();
    }

    void Refresh()
    {
        var shown = Shown.Take(MainScreenDataContainer.MaxEventsVisibleOnEventsPanel).ToList();
        var featured = shown.FirstOrDefault();
        SetActiveState(featured is not null);
        if (featured != ViewModel.Featured)
        {
            // Its points change while the main screen is open, and it may end.
            ViewModel.Featured?.Unregister(Refresh);
            featured?.Register(Refresh);
            ViewModel.Featured = featured;
        }
        if (!ViewModel.Icons.SequenceEqual(shown.Skip(1)))
            ViewModel.Icons = [.. shown.Skip(1)];
        ViewModel.NotifyChanged();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        ViewModel?.Featured?.Unregister(Refresh);
    }
}

/// <inheritdoc cref="EventsPanelFacadeBehaviour"/>
public sealed class EventsMsPanelView : BaseDynamicWindowElementView<EventsMsPanelViewModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required Label title;
    public required TimerTextCanvas timer;
    public required Bar bar;
    public required Label points;
    public required Label place;
    public required PhraselText soon;

    /// <summary>Leads there whoever has never looked into an event.</summary>
    public required Node arrow;
    public required NotificationElement notificationElement;
    public required ViewContainer simpleIconEventsContainer;
    public required Sequence progressAnimation;

    /// <summary>What has been won last, for a moment.</summary>
    public required LoadableImage thresholdIcon;
    public required Sequence thresholdAnimation;

    IReadOnlyList<EventModel>? icons;

    public OrderedDelegate<EventModel> EventClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                if (Model.Featured is { } featured)
                    EventClicked.Invoke(featured);
            }
        );
    }

    public override void OnModelUpdated()
    {
        if (Model.Featured is not { } featured)
            return;
        ShowIcons();
        icon.Setup(featured.Icon?.ToDefaultEntry());
        title.Text = featured.Title;
        var isAhead = featured.Status.State == EventState.Approaching;
        timer.Setup(isAhead ? featured.Status.StartTime : featured.Status.EndTime);
        notificationElement.Setup(featured);
        var shortEvent = featured as ShortEventModel;
        soon.Node.Active = isAhead;
        bar.Node.Active = !isAhead && shortEvent is not null;
        arrow.Active = !isAhead && featured.ShouldShowEventArrow;
        place.Text = !isAhead && featured.MyPlace > 0 ? Phrasel.GetPhrasel("events.place", featured.MyPlace) : "";
        if (shortEvent is null)
            return;
        bar.Value = shortEvent.ShareOfNextThreshold;
        points.Text = shortEvent.NextThreshold is { } next
            ? $"{shortEvent.Progress} / {next.GoalPoints}"
            : $"{shortEvent.Progress}";
    }

    public void ShowProgress(ShortEventModel changed)
    {
        progressAnimation.Play();
        if (changed is not { ProgressChange: ShortEventProgressChange.ThresholdGain, LastChangedThreshold: { } won })
            return;
        thresholdIcon.Setup(won.Icon);
        thresholdAnimation.Play();
    }

    void ShowIcons()
    {
        if (icons == Model.Icons)
            return;
        icons = Model.Icons;
        simpleIconEventsContainer.Setup(
            new TkUniformListAdapter<EventModel>(SimpleIconMsEventElement.Element, icons).WithAction(element =>
                ((SimpleIconMsEventElement)element).Clicked = EventClicked.Invoke
            )
        );
    }

    public static readonly Template<EventsMsPanelView> Element = new(
        "events/main-screen",
        ui =>
        {
            ui.Place(Centre(410, 196));
            var button = ui.Tile(Top(128).Up(-4), Skin.Small);
            var bar = button.Bar(Bottom(30).Inset(116, 0, 20, 0).Up(12), Skin.Gold);
            // From the side: above it stand the names of other buttons.
            var arrow = button.Child(Right(60).High(60).Along(62), "Arrow");
            arrow.Euler = new(0, 0, -90);
            arrow.HintArrow("events-panel", Fill);
            var won = button.Image(Spot(1, .5f, 84, 84).Along(34));
            won.Node.Scale = default;
            return new()
            {
                button = button,
                icon = button.Image(Left(84).High(84).Along(18)),
                title = button.Text(Top(36).Inset(116, 0, 46, 0).Up(-10), Skin.Text.Value.Sized(30).ToLeft),
                timer = button.Put(Countdowns.Text, Spot(0, 1, 170, 30).Inset(112, 48, 0, 0)),
                place = button.Text(Spot(1, 1, 120, 30).Inset(0, 48, 20, 0), Skin.Text.Small.ToRight),
                soon = button.Phrase(Bottom(34).Inset(116, 0, 20, 0).Up(8), Skin.Text.Small.ToLeft, "events.soon"),
                arrow = arrow,
                bar = bar,
                points = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(8).Along(8)),
                simpleIconEventsContainer = ui.List(Bottom(60), Flow.Right(5)),
                progressAnimation = ui.Sequence(Step.Punch(bar, 1.12f, .5f)),
                thresholdIcon = won,
                thresholdAnimation = ui.Sequence(
                    Step.Scale(won, 1, .4f, Curve.OutBack),
                    Step.Wait(1.2f),
                    Step.Scale(won, 0, .25f)
                ),
            };
        }
    );
}

/// <summary>One of the events below the large one: its picture, and how long it is on.</summary>
public sealed class SimpleIconMsEventElement : BaseElement<EventModel>
{
    public required TkButton eventButton;
    public required LoadableImage iconImage;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;

    public Action<EventModel>? Clicked { get; set; }

    public static readonly Template<SimpleIconMsEventElement> Element = new(
        "events/main-screen-icon",
        ui =>
        {
            ui.Place(Centre(133, 60));
            // The list would cut a shadow off.
            var button = ui.Tile(Fill.Inset(0, 4, 0, 0), Skin.Small with { Shadow = 0 });
            return new()
            {
                eventButton = button,
                iconImage = button.Image(Left(42).High(42).Along(8)),
                timer = button.Node.Add(
                    new TimerTextCanvas
                    {
                        TextComponent = button.Text(Fill.Inset(52, 0, 8, 0), Skin.Text.Small.Sized(22).ToLeft),
                        isShort = true,
                    }
                ),
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 28, 28).Up(4).Along(4)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(eventButton.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        iconImage.Setup(Model.Icon?.ToDefaultEntry());
        timer.Setup(Model.Status.State == EventState.Approaching ? Model.Status.StartTime : Model.Status.EndTime);
        notificationElement.Setup(Model);
    }
}
