using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>What a round button shows.</summary>
public sealed class RoundButtonViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>Below the button: one short word, or a few figures.</summary>
    public string Text { get; set; } = "";

    /// <summary>Counts down in the place of the text, to this moment of the game clock.</summary>
    public float? Until { get; set; }
    public IAmountNotification? Notification { get; set; }

    /// <summary>Something can be taken here: the button asks for it.</summary>
    public bool IsReady { get; set; }

    /// <summary>The next go costs nothing.</summary>
    public bool IsFree { get; set; }

    /// <summary>The design may keep quiet about that in some places; without one the button always says it.</summary>
    public FreeLabelPlacement? FreeLabelPlacement { get; set; }

    public bool ShowsFree =>
        IsFree && (FreeLabelPlacement is not { } place || FreeLabelCanvasElement.CheckIfEnabledInLiveContent(place));

    /// <summary>Nobody has looked at it yet.</summary>
    public bool IsNew { get; set; }

    /// <summary>In place of the one that the button is made with.</summary>
    public ILoadEntry? Icon { get; set; }
}

/// <summary>
/// A round button at the edge of the main screen: icon, a text or a countdown below it, a badge. A feature that wants
/// one writes a <see cref="RoundButtonController"/> and a facade of one line, a <see cref="RoundButtonFacade{T}"/>.
/// </summary>
public sealed class RoundButtonView : BaseDynamicWindowElementView<RoundButtonViewModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required Label text;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;

    [States("None", "Free", "New")]
    public required TarnhookStateSwitch labelStateSwitch;

    /// <summary>Moves now and then while something can be taken.</summary>
    public required Sequence hop;

    static readonly MockAmountNotification none = new(0);
    ILockFeatureModel? featureLock;

    /// <summary>Until its feature opens the button tells the level for that, and nothing else.</summary>
    public void FollowLock(ILockFeatureModel model)
    {
        featureLock = model;
        model.Register(OnModelUpdated);
        Node.Lifetime.Register(() => model.Unregister(OnModelUpdated));
        OnModelUpdated();
    }

    public override void OnModelUpdated()
    {
        if (featureLock is { Locked: true })
        {
            (timer.Node.Active, text.Node.Active) = (false, true);
            text.Text = Phrasel.GetPhrasel("mainScreen.lockedUntil", featureLock.UnlockValue);
            notificationElement.Setup(none);
            return;
        }
        timer.Node.Active = Model.Until is not null;
        text.Node.Active = Model.Until is null;
        if (Model.Until is { } until)
            timer.Timestamp = until;
        else
            text.Text = Model.Text;
        if (Model.Icon is { } other)
            icon.Setup(other);
        notificationElement.Setup(Model.Notification ?? none);
        labelStateSwitch.ChangeState(
            Model.ShowsFree ? "Free"
            : Model.IsNew ? "New"
            : "None"
        );
        if (Model.IsReady && !hop.IsPlaying)
            hop.Play();
        else if (!Model.IsReady && hop.IsPlaying)
            hop.Rewind();
    }

    /// <summary>The template of a button with this icon.</summary>
    public static Template<RoundButtonView> With(string icon) =>
        new(
            "main-screen/button-" + icon,
            ui =>
            {
                ui.Place(Centre(96, 130));
                var button = ui.RoundButton(Top(96), icon);
                var below = Bottom(30).Wide(116).Up(-2);
                var timer = ui.Text(below, Skin.Text.Small.Edged());
                var plate = button.Panel(Bottom(32).Wide(88).Up(2), Skin.Label).Node;
                var label = plate.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Small);
                return new()
                {
                    button = button,
                    icon = button.Below<Picture>()!.Node.Add(new LoadableImage()),
                    text = ui.Text(below, Skin.Text.Small.Edged()),
                    timer = timer.Node.Add(new TimerTextCanvas { includeSeconds = false, isShort = true }),
                    notificationElement = button.Notification(Spot(1, 1, 34, 34).Up(4).Along(4)),
                    labelStateSwitch = ui.Switch("None", "Free", "New")
                        .Show(plate, "Free", "New")
                        .Change(
                            label,
                            t => t.TranslationId,
                            (t, key) => t.TranslationId = key,
                            null,
                            "",
                            ("Free", "forFree"),
                            ("New", "card.new")
                        ),
                    hop = button.Node.Sequence(
                        Step.Scale(button, 1.12f, .14f, Curve.EaseOut),
                        Step.Scale(button, 1, .22f, Curve.OutBack),
                        Step.Wait(4)
                    ),
                };
            }
        );
}

/// <summary>
/// The place of a round button:
/// <c>[MainScreenElement(ElementType.ShopButton, Lock = LockFeatureType.SHOP)] sealed class ShopButton() : RoundButtonFacade&lt;ShopButtonController&gt;("shop");</c>
/// </summary>
public abstract class RoundButtonFacade<TController>(string icon)
    : DefaultElementFacadeBehaviour<RoundButtonView, RoundButtonViewModel, TController, MainScreenContext>
    where TController : RoundButtonController, new()
{
    protected override Template<RoundButtonView> Template { get; } = RoundButtonView.With(icon);
}

/// <summary>Fills a round button whenever the main screen comes back, and acts on its click.</summary>
public abstract class RoundButtonController
    : BaseDynamicWindowElementController<RoundButtonView, MainScreenModel, RoundButtonViewModel, MainScreenContext>
{
    /// <summary>Says what the button shows; <c>SetActiveState</c> whether it is there at all.</summary>
    protected abstract void Fill(RoundButtonViewModel viewModel);

    protected abstract void OnClicked();

    /// <summary>For <c>ModelObserver.Observe(model, Refresh)</c>.</summary>
    protected void Refresh()
    {
        if (ViewModel is null)
            return;
        Fill(ViewModel);
        ViewModel.NotifyChanged();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, OnClicked);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
    }

    /// <summary>Explains the button where there is nothing to do.</summary>
    protected void Explain(string textKey) =>
        View.ControlAccess?.Overlay?.ToggleTooltip(
            TooltipModel.CreateWithText(View.button, textKey, true, TooltipPosition.Right),
            nonBlocking: true
        );
}

/// <summary>Parts that several elements of the main screen have.</summary>
static class MainScreenParts
{
    extension(INode ui)
    {
        /// <summary>A red badge with a number, gone while that is 0.</summary>
        public NotificationElement Notification(At at)
        {
            var label = ui.Badge(at);
            var badge = label.Node.Parent!;
            return ui.Node.Add(
                new NotificationElement
                {
                    notificationText = label,
                    graphicRoot = badge,
                    // Beyond that nobody counts: it only shouts.
                    maxValue = 9,
                }
            );
        }
    }
}
