using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.Monsters;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// What is on for a time, in windows that stand in for the main screen: icon, countdown and badge. It hides itself while
/// its feature has nothing to show.
/// </summary>
public abstract class MainscreenPanel<T> : BaseUpdatableView<T>
    where T : class, IUpdatableModel
{
    public required MainscreenPanelFace face;

    public TkButton button => face.Button;
    public LoadableImage icon => face.Icon;
    public TimerTextCanvas timer => face.Timer;
    public NotificationElement notificationElement => face.Badge;

    public OrderedDelegate Clicked { get; } = new();

    /// <summary>For whoever has no model for it.</summary>
    public void Disable() => Node.Active = false;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Clicked.Invoke);
    }
}

/// <summary>What each of these panels is made of.</summary>
public sealed record MainscreenPanelFace(
    TkButton Button,
    LoadableImage Icon,
    TimerTextCanvas Timer,
    NotificationElement Badge
)
{
    /// <param name="pictureName">Until its feature has one of its own.</param>
    internal static MainscreenPanelFace Fill(Node panel, string pictureName)
    {
        panel.Place(Centre(96, 130));
        var button = panel.RoundButton(Top(96), pictureName);
        return new(
            button,
            button.Below<Picture>()!.Node.Add(new LoadableImage()),
            panel
                .Text(Bottom(30).Wide(116).Up(-2), Skin.Text.Small.Edged())
                .Node.Add(new TimerTextCanvas { includeSeconds = false, isShort = true }),
            button.Notification(Spot(1, 1, 34, 34).Up(4).Along(4))
        );
    }
}

/// <summary>The trip that is on.</summary>
public sealed class MainscreenFishingTripPanel : MainscreenPanel<FishingTripEventModel>
{
    public static readonly Template<MainscreenFishingTripPanel> Panel = new(
        "main-screen/trip-panel",
        ui => new() { face = MainscreenPanelFace.Fill(ui, "map") }
    )
    {
        Example = view =>
        {
            var trip = FishingTripEventModel.Example("example");
            trip.Notification = new MockAmountNotification(2);
            view.Setup(trip);
        },
    };

    public override void OnModelUpdated()
    {
        Node.Active = Model.Status.State == EventState.Active;
        if (Model.Notification is { } news)
            notificationElement.Setup(news);
        if (!Node.Active)
            return;
        timer.Timestamp = Model.Status.EndTime.Timestamp;
        if (Model.Icon is { IsValid: true } picture)
            icon.Setup(picture.ToDefaultEntry());
    }
}

/// <summary>The happy hour that ends first, and how many there are.</summary>
public sealed class MainscreenHappyHoursPanel : MainscreenPanel<AllHappyHoursModel>
{
    public required Node newLabel;
    public required Label counter;

    public static readonly Template<MainscreenHappyHoursPanel> Panel = new(
        "main-screen/happy-hours-panel",
        ui =>
        {
            var face = MainscreenPanelFace.Fill(ui, "timer");
            var plate = face.Button.Panel(Bottom(32).Wide(88).Up(2), Skin.Label).Node;
            plate.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Small, "card.new");
            return new()
            {
                face = face,
                newLabel = plate,
                counter = ui.Text(Spot(1, 1, 60, 30), Skin.Text.Small.Edged()),
            };
        }
    )
    {
        Example = view => view.Setup(new()),
    };

    public override void OnModelUpdated()
    {
        if (Model.HasAnyHappyHour)
            ShowHappyHourButton();
        else
            HideButton();
    }

    public void ShowHappyHourButton()
    {
        SetupNewLabel();
        Node.Active = true;
        SetupHappyHourButton();
        counter.Node.Active = Model.HappyHoursCount > 1;
        counter.Text = string.Create(CultureInfo.InvariantCulture, $"+ {Model.HappyHoursCount}");
    }

    public void HideButton() => Node.Active = false;

    public void SetupNewLabel() => newLabel.Active = Model.HasNewHappyHourNotification.GetAmountNotification() > 0;

    public void SetupHappyHourButton()
    {
        if (Model.GetModelWithHighestPriority() is not { } first)
            return;
        timer.Timestamp = first.EndTime.Timestamp;
        if (first.Popup.MainscreenButtonImage is { IsValid: true } picture)
            icon.Setup(picture.ToDefaultEntry());
    }
}

/// <summary>The monster of this water, until its time is over.</summary>
public sealed class MainscreenMonstersPanel : MainscreenPanel<MonsterSpotModel>
{
    public static readonly Template<MainscreenMonstersPanel> Panel = new(
        "main-screen/monsters-panel",
        ui => new() { face = MainscreenPanelFace.Fill(ui, "monster") }
    );

    public override void OnModelUpdated()
    {
        var spot = Model.AvailabilityModel;
        Node.Active = spot.Status.Value is MonsterSpotStatus.ACTIVE or MonsterSpotStatus.FINISHED;
        timer.Node.Active = spot.Status.Value == MonsterSpotStatus.ACTIVE;
        notificationElement.Setup(Model.Notifications);
        icon.Setup(LiveContent.MonsterSettings.MainscreenIcon.ToDefaultEntry());
        if (Node.Active && spot.CurrentTimer.Value is { } end)
            timer.Timestamp = end.Timestamp;
    }
}
