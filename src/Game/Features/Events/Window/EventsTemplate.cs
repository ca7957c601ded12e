using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>
/// A window about one event, of whatever kind: on the left what it is, until when it is on and how the player stands, on the
/// right its panels, a tab for each. A feature brings the panels, and what it has to say on the left:
/// <code>
/// sealed class HuntController : EventsTemplateMainController&lt;HuntView, HuntModel&gt;
/// {
///     protected override IEnumerable&lt;TabPage&gt; Panels => [TabPage.Of("map", "hunt.map", HuntMap.Page, new HuntMapController(), Model)];
/// }
/// </code>
/// </summary>
public abstract class EventsTemplateMainController<TView, TModel> : BaseMainController<TView, TModel, TarnhookContext>
    where TView : EventsTemplateMainView<TModel>
    where TModel : EventModel
{
    bool hasResumed,
        isExplained;

    /// <summary>In the order of their tabs. Each is made when it is first shown.</summary>
    protected abstract IEnumerable<TabPage> Panels { get; }

    /// <summary>The id of the panel that is shown at first; none for the first one.</summary>
    protected virtual string? FirstPanel => null;

    /// <summary>Tells the server that the player has looked into it.</summary>
    protected virtual void SendEventSeenNotification() { }

    /// <summary>What is on has changed: by itself all that the server knows is asked for.</summary>
    protected virtual void OnResumeRefresh() => MainThread.Forget(Context.Game.EventManager.Refresh());

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.header.Setup(Model);
        SetupChild(
            new LoyaltyClubButtonController(),
            View.header.loyaltyClub,
            LoyaltyClubButtonModel.For("loyaltyButtonInEventsEnabled")
        );
        ShowPanels();
    }

    void ShowPanels() => View.panels.Setup(this, [.. Panels], FirstPanel);

    /// <summary>There are others now, as after an event has opened. What the player reads stays before him.</summary>
    protected void RenewPanels()
    {
        List<TabPage> panels = [.. Panels];
        var read = View.panels.Selected.Value;
        View.panels.Setup(this, panels, panels.Exists(panel => panel.Id == read) ? read : FirstPanel);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.header.infoButton.OnClick, OpenInfoPopup);
    }

    void OpenInfoPopup()
    {
        if (Model.InfoPopupId is { } pages)
            Context.Game.InfoPopupManager.OpenInfoPopup(pages);
    }

    bool ExplainOnce()
    {
        bool isNew = Model.Status.State != EventState.Finished && EventIntroductions.Take(Model.InfoPopupId);
        if (isNew)
            OpenInfoPopup();
        return isNew;
    }

    public void MoveToPanel(string id) => View.panels.Selected.Value = id;

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (hasResumed)
        {
            // Where it can be read again.
            if (isExplained)
                View.header.infoPulse.Play();
            isExplained = false;
            OnResumeRefresh();
            return;
        }
        hasResumed = true;
        isExplained = ExplainOnce();
        if (Model.HasBeenSeen)
            return;
        SendEventSeenNotification();
        Model.HasBeenSeenInCurrentSession = true;
        Model.NotifyChanged();
    }
}

/// <summary>Events return, but only the first of a kind has to be explained.</summary>
public static class EventIntroductions
{
    [OfPlayer]
    const string Explained = "EventExplained_";

    /// <summary>Off where nobody reads them, as when windows are photographed.</summary>
    public static bool On { get; set; } = true;

    /// <summary>True when the player has not read these pages yet; from now on he has.</summary>
    public static bool Take(string? pages)
    {
        string key = Explained + pages;
        if (!On || pages is null || Prefs.Has(key))
            return false;
        Prefs.Set(key, 1);
        return true;
    }
}

/// <inheritdoc cref="EventsTemplateMainController{TView, TModel}"/>
public abstract class EventsTemplateMainView<TModel> : TkMainUpdatableView<TModel>
    where TModel : EventModel
{
    public required EventHeaderView header;
    public required TabPages panels;
}

/// <summary>What an event is, and until when it is on.</summary>
public sealed class EventHeaderView : BaseUpdatableView<EventModel>
{
    public required LoadableImage iconImage;
    public required Label titleText;
    public required Label descriptionText;
    public required TimerTextCanvas eventTimer;
    public required TkButton infoButton;
    public required LoyaltyClubButtonView loyaltyClub;
    public required EventSneakPeekUIElement sneakPeek;
    public required Sequence infoPulse;

    [States("Active", "Finished", "Approaching", "Infinite")]
    public required TarnhookStateSwitch eventStateSwitch;

    public override void OnModelUpdated()
    {
        iconImage.Setup(Model.Icon?.ToDefaultEntry());
        titleText.Text = Model.Title;
        descriptionText.Text = Model.Description;
        infoButton.Node.Active = Model.InfoPopupId is not null;
        sneakPeek.Setup(Model.SneakPeek);
        var status = Model.Status;
        eventStateSwitch.ChangeState(
            status.State switch
            {
                EventState.Finished => "Finished",
                EventState.Approaching => "Approaching",
                EventState.Active when !status.IsInfiniteEvent && !Model.HideTimers => "Active",
                _ => "Infinite",
            }
        );
        eventTimer.Setup(status.State == EventState.Approaching ? status.StartTime : status.EndTime);
    }

    public static readonly Template<EventHeaderView> Element = new(
        "events/header",
        ui =>
        {
            ui.Place(Centre(470, Height));
            var timer = ui.Put(Countdowns.Text, Top(40).Wide(180).Up(-288));
            var soon = ui.Phrase(Top(28).Inset(20, 0, 20, 0).Up(-262), Skin.Text.Small, "events.beginsIn");
            var over = ui.Phrase(Top(40).Inset(20, 0, 20, 0).Up(-282), Skin.Text.Value.Sized(30), "events.over");
            var info = ui.RoundButton(Spot(0, 1, 60, 60).Inset(18, 18, 0, 0), "info");
            return new()
            {
                infoButton = info,
                loyaltyClub = ui.Put(LoyaltyClubButtonView.Element, Spot(0, 1, 60, 60).Inset(18, 90, 0, 0)),
                sneakPeek = ui.Put(EventSneakPeekUIElement.Mark, Spot(1, 1, 130, 52).Inset(0, 18, 18, 0)),
                infoPulse = ui.Sequence(Step.Punch(info, .25f, .5f), Step.Punch(info, .25f, .5f)),
                iconImage = ui.Image(Top(120).Wide(120).Up(-24)),
                titleText = ui.Text(Top(56).Inset(24, 0, 24, 0).Up(-150), Skin.Text.Heading),
                descriptionText = ui.Text(Top(54).Inset(30, 0, 30, 0).Up(-206), Skin.Text.Label with { Wrap = true }),
                eventTimer = timer,
                eventStateSwitch = ui.Switch("Active", "Finished", "Approaching", "Infinite")
                    .Show(timer, "Active", "Approaching")
                    .Show(soon, "Approaching")
                    .Show(over, "Finished"),
            };
        }
    );

    /// <summary>Straight on the water, below the title: how long it is on, and what it is about.</summary>
    /// <param name="title">Says its name; none where the window itself says that, and what it is about.</param>
    /// <param name="clock">Where the time counts so much that it has a place of its own.</param>
    /// <param name="at">None for below the window's own title.</param>
    public static EventHeaderView OnWater(INode stage, Label? title, TimerTextCanvas? clock = null, At? at = null)
    {
        var ui = stage.Child(at ?? Spot(0, 1, 940, 60).Inset(134, BelowTitle, 0, 0), "Header");
        var info = ui.RoundButton(Left(60), "info");
        var time = Left(210).Along(76);
        var timer = clock ?? ui.Put(Countdowns.Edged, time.High(40));
        var about = clock is null ? Fill.Inset(282, 0, 0, 0) : Left(480).Along(76);
        var soon = clock is null
            ? ui.Phrase(time.High(30).Up(30), Skin.Text.Small.ToLeft.Edged(), "events.beginsIn")
            : clock.Phrase(Top(34).Up(26), Skin.Text.Value.Sized(30).Edged(), "events.beginsIn");
        var over = clock is null
            ? ui.Phrase(time, Skin.Text.Value.Sized(30).ToLeft.Edged(), "events.over")
            : stage.Phrase(Top(60).Wide(480).Up(-124), Skin.Text.Heading.Edged(), "events.over");
        var unseen = ui.Child(Fill, "Icon");
        unseen.Active = false;
        return ui.Add(
            new EventHeaderView
            {
                infoButton = info,
                infoPulse = ui.Sequence(Step.Punch(info, .25f, .5f), Step.Punch(info, .25f, .5f)),
                loyaltyClub = ui.Put(LoyaltyClubButtonView.Element, Left(60).Along(-70)),
                sneakPeek = ui.Put(EventSneakPeekUIElement.Mark, Spot(0, 0, 130, 44).Up(-50)),
                iconImage = unseen.Image(Fill),
                titleText = title ?? unseen.Text(Fill, Skin.Text.Small),
                descriptionText = (title is null ? unseen : ui).Text(
                    about,
                    Skin.Text.Value.Sized(28).ToLeft.Edged() with
                    {
                        Wrap = true,
                    }
                ),
                eventTimer = timer,
                eventStateSwitch = ui.Switch("Active", "Finished", "Approaching", "Infinite")
                    .Show(timer, "Active", "Approaching")
                    .Show(soon, "Approaching")
                    .Show(over, "Finished"),
            }
        );
    }

    /// <summary>From the upper edge of the window to this line.</summary>
    public const float BelowTitle = 116;

    /// <summary>What a feature has to say begins below.</summary>
    public const float Height = 328;
}

/// <summary>For the layout of such a window.</summary>
public static class EventFrames
{
    extension(INode ui)
    {
        /// <summary>Gives a page the size that such a window has for it.</summary>
        public void EventPage() => ui.Node.Place(Centre(1350, 830));
    }
}
