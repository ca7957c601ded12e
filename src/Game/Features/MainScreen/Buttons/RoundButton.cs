using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>What stands below a round button, and what waits behind it.</summary>
public sealed class RoundButtonViewModel : BaseDynamicWindowElementViewModel
{
    public string Text { get; set; } = "";

    /// <summary>Counts down in the place of the text, to this moment of the game clock.</summary>
    public float? Until { get; set; }
    public IAmountNotification? Notification { get; set; }

    /// <summary>Something can be taken here: the button asks for it.</summary>
    public bool IsReady { get; set; }
}

/// <summary>
/// A round button at the edge of the main screen: icon, a text or a countdown below it, a badge. A feature that wants
/// one writes a <see cref="RoundButtonController"/> and a facade.
/// </summary>
public sealed class RoundButtonView : BaseDynamicWindowElementView<RoundButtonViewModel>
{
    public required TkButton button;
    public required Label text;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;

    /// <summary>Moves now and then while something can be taken.</summary>
    public required Sequence hop;

    public override void OnModelUpdated()
    {
        timer.Node.Active = Model.Until is not null;
        text.Node.Active = Model.Until is null;
        if (Model.Until is { } until)
            timer.Timestamp = until;
        else
            text.Text = Model.Text;
        notificationElement.Setup(Model.Notification ?? none);
        if (Model.IsReady && !hop.IsPlaying)
            hop.Play();
        else if (!Model.IsReady && hop.IsPlaying)
            hop.Rewind();
    }

    static readonly MockAmountNotification none = new(0);

    /// <summary>The template of a button with this icon.</summary>
    public static Template<RoundButtonView> With(string icon) =>
        new(
            "main-screen/button-" + icon,
            ui =>
            {
                ui.Place(Centre(96, 130));
                var button = ui.RoundButton(Top(96), icon);
                var below = Bottom(30).Wide(190).Up(-2);
                var timer = ui.Text(below, Skin.Text.Small.Edged());
                return new()
                {
                    button = button,
                    text = ui.Text(below, Skin.Text.Small.Edged()),
                    timer = timer.Node.Add(new TimerTextCanvas { includeSeconds = false }),
                    notificationElement = button.Notification(Spot(1, 1, 34, 34).Up(4).Along(4)),
                    hop = button.Node.Sequence(
                        Step.Scale(button, 1.12f, .14f, Curve.EaseOut),
                        Step.Scale(button, 1, .22f, Curve.OutBack),
                        Step.Wait(4)
                    ),
                };
            }
        );
}

/// <summary>Fills a round button whenever the main screen comes back, and acts on its click.</summary>
public abstract class RoundButtonController
    : BaseDynamicWindowElementController<RoundButtonView, MainScreenModel, RoundButtonViewModel, MainScreenContext>
{
    protected abstract void Fill(RoundButtonViewModel viewModel);

    protected abstract void OnClicked();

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
                    maxValue = 99,
                }
            );
        }
    }
}
