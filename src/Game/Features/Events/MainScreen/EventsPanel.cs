using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What is on now, with the next reward in sight.</summary>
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
}

/// <inheritdoc cref="EventsPanelFacadeBehaviour"/>
public sealed class EventsMsPanelController
    : BaseDynamicWindowElementController<EventsMsPanelView, MainScreenModel, EventsMsPanelViewModel, MainScreenContext>
{
    /// <summary>Further ones are in the hub.</summary>
    public const int EventsToShow = 1;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.EventManager.EventListChanged, Refresh);
        Dispatcher.RegisterEvent(View.button.OnClick, Open);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
    }

    void Refresh()
    {
        var featured = Context.Game.EventManager.EventsOnMainscreen.FirstOrDefault();
        SetActiveState(featured is not null);
        if (featured != ViewModel.Featured)
        {
            // Its points change while the main screen is open, and it may end.
            ViewModel.Featured?.Unregister(Refresh);
            featured?.Register(Refresh);
            ViewModel.Featured = featured;
        }
        ViewModel.NotifyChanged();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        ViewModel?.Featured?.Unregister(Refresh);
    }

    void Open()
    {
        if (ViewModel.Featured is { } featured)
            Context.Game.EventManager.OpenEventWindow(featured);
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
    public required NotificationElement notificationElement;

    public override void OnModelUpdated()
    {
        if (Model.Featured is not { } featured)
            return;
        icon.Setup(featured.Icon?.ToDefaultEntry());
        title.Text = featured.Title;
        var isAhead = featured.Status.State == EventState.Approaching;
        timer.Setup(isAhead ? featured.Status.StartTime : featured.Status.EndTime);
        notificationElement.Setup(featured);
        var shortEvent = featured as ShortEventModel;
        bar.Node.Active = place.Node.Active = shortEvent is not null;
        if (shortEvent is null)
            return;
        bar.Value = shortEvent.ShareOfNextThreshold;
        points.Text = shortEvent.NextThreshold is { } next
            ? $"{shortEvent.Progress} / {next.GoalPoints}"
            : $"{shortEvent.Progress}";
        bar.Node.Active = !isAhead;
        place.Text = isAhead
            ? Phrasel.GetPhrasel("events.soon")
            : Phrasel.GetPhrasel("events.place", shortEvent.MyPlace);
    }

    public static readonly Template<EventsMsPanelView> Element = new(
        "events/main-screen",
        ui =>
        {
            ui.Place(Centre(410, 152));
            var button = ui.Tile(Fill.Inset(0, 4, 0, 4), Skin.Small);
            var bar = button.Bar(Bottom(30).Inset(116, 0, 20, 0).Up(16), Skin.Gold);
            return new()
            {
                button = button,
                icon = button.Image(Left(84).High(84).Along(18)),
                title = button.Text(Top(40).Inset(116, 0, 20, 0).Up(-12), Skin.Text.Value.Sized(30).ToLeft),
                timer = button.Put(Countdowns.Text, Spot(0, 1, 170, 32).Inset(112, 56, 0, 0)),
                place = button.Text(Spot(1, 1, 120, 32).Inset(0, 56, 20, 0), Skin.Text.Small.ToRight),
                bar = bar,
                points = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                notificationElement = button.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Up(8).Along(8)),
            };
        }
    );
}
