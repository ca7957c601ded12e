using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.HappyHours;

/// <summary>What runs now and what it brings; of several the player chooses one to read about.</summary>
public sealed class HappyHoursHubState
    : BaseWindowState<HappyHoursHubState, HappyHoursHubController, HappyHoursHubView, HappyHoursModel, TarnhookContext>,
        IPopup;

/// <inheritdoc cref="HappyHoursHubState"/>
public sealed class HappyHoursHubController : BaseMainController<HappyHoursHubView, HappyHoursModel, TarnhookContext>
{
    readonly UpdatableModel<HappyHoursModel> selected = new(null!);
    readonly HappyHourHubPickerController pickerController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        selected.Value = Model;
        var running = Context.Game.HappyHoursManager.Model.Running;
        View.picker.Node.Active = running.Count > 1;
        if (running.Count > 1)
            SetupChild(pickerController, View.picker, new PickerModel<HappyHoursModel>(running, selected));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selected, OnSelectionChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.goButton.OnClick, OnGoButtonClicked);
    }

    void OnSelectionChanged(HappyHoursModel hours)
    {
        hours.ClearNewFlag();
        View.Show(hours);
    }

    void OnGoButtonClicked()
    {
        if (selected.Value.Popup.Shortcut is { } shortcut)
            Context.Game.ShortcutManager.Open(shortcut);
        else
            Context.GoBackToPreviousState();
    }
}

/// <summary>Chooses among those that run side by side.</summary>
public sealed class HappyHourHubPickerController : BasePickerController<HappyHoursModel>
{
    protected override PickerElementModel Describe(HappyHoursModel hours, UpdatableModel<HappyHoursModel> selected) =>
        new(
            new TabButtonModel<HappyHoursModel>(hours, selected, hours.Name).WithNotification(
                new AmountNotificationCounter(hours)
            ),
            hours.Popup.MainscreenButtonImage?.ToDefaultEntry(),
            new(hours.EndTime.TimeToEnd)
        );
}

/// <inheritdoc cref="HappyHoursHubState"/>
public sealed class HappyHoursHubView : TkMainView<HappyHoursModel>
{
    public required PickerView picker;
    public required PhraselText titleText;
    public required PhraselText subtitleText;
    public required PhraselText mainText;
    public required PhraselText secondaryText;
    public required PhraselText goButtonText;
    public required TimerTextCanvas timerText;
    public required LoadableImage backgroundImage;
    public required LoadableImage ornamentImage;
    public required TkButton goButton;

    public void Show(HappyHoursModel hours)
    {
        var popup = hours.Popup;
        titleText.Node.Active = !popup.IsTitleHidden;
        titleText.Setup(popup.TitleTextId);
        subtitleText.Setup(popup.SubtitleTextId);
        mainText.Setup(popup.MainTextId);
        secondaryText.Setup(popup.SecondaryTextId);
        goButtonText.Setup(popup.GoButtonTextId);
        timerText.Setup(hours.EndTime);
        backgroundImage.Node.Active = popup.BackgroundImage is not null;
        backgroundImage.Setup(popup.BackgroundImage?.ToDefaultEntry());
        ornamentImage.Setup((popup.OrnamentImage ?? popup.MainscreenButtonImage)?.ToDefaultEntry());
    }

    [Window(typeof(HappyHoursHubState), Size = WindowSize.POPUP)]
    public static readonly Template<HappyHoursHubView> Window = new(
        "happy-hours/hub",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1040, 700), "happyHours.title", thing: "timer");
            var background = popup.Image(Fill.Inset(14, 14, 14, 14), "Background");
            var sun = popup.Panel(Spot(0, 1, 330, 330).Inset(56, 196, 0, 0), Skin.Well);
            var about = popup.Child(Fill.Inset(430, 196, 56, 150), "About");
            var go = popup.FootButton(Skin.Red, "happyHours.go");
            return new()
            {
                closeButton = popup.Close,
                backgroundImage = background,
                ornamentImage = sun.Image(Centre(230, 230)),
                titleText = about.Phrase(Top(62), Skin.Text.Heading.Sized(48).ToLeft),
                subtitleText = about.Phrase(Top(40).Up(-60), Skin.Text.Label.ToLeft),
                mainText = about.Phrase(Top(100).Up(-76), Skin.Text.Body.ToLeft),
                secondaryText = about.Phrase(Top(100).Up(-186), Skin.Text.Value.Sized(36).ToLeft.In(Skin.Sun)),
                timerText = sun.Put(Countdowns.Text, Bottom(40).Up(14).Wide(220)),
                goButton = go,
                goButtonText = go.Below<PhraselText>()!,
                picker = popup.Put(PickerView.Element, Top(84).Wide(560).Up(-88)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Example(game))),
    };

    /// <summary>Begins all of them.</summary>
    static async Task Example(Game game)
    {
        foreach (var id in LiveContent.HappyHourIds)
            game.Command("HappyHours.Begin", ("id", id));
        await Frames.Until(() => game.HappyHoursManager.Model.Running.Count > 1);
        game.HappyHoursManager.OpenHappyHoursHub();
    }
}
