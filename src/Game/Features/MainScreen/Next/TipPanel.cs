using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>One line that says what to do next, and why; a press leads there.</summary>
[MainScreenElement(ElementType.TipPanel)]
sealed class TipPanelFacade
    : DefaultElementFacadeBehaviour<TipPanelView, TipPanelViewModel, TipPanelController, MainScreenContext>
{
    protected override Template<TipPanelView> Template => TipPanelView.Element;
}

public sealed class TipPanelViewModel : BaseDynamicWindowElementViewModel
{
    public Tip? Tip { get; set; }
}

/// <inheritdoc cref="TipPanelFacade"/>
public sealed class TipPanelController
    : BaseDynamicWindowElementController<TipPanelView, MainScreenModel, TipPanelViewModel, MainScreenContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Tip, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.button.OnClick,
            () =>
            {
                if (ViewModel.Tip is { } tip)
                    Context.Game.MainScreenWindowManager.Follow(tip);
            }
        );
    }

    void Refresh(Tip? tip)
    {
        ViewModel.Tip = tip;
        // Before the first catch there is nothing but to cast.
        SetActiveState(tip is not null && Context.Game.PlayerManager.Player.Profile.CaughtFishAmount > 0);
        ViewModel.NotifyChanged();
    }
}

/// <inheritdoc cref="TipPanelFacade"/>
public sealed class TipPanelView : BaseDynamicWindowElementView<TipPanelViewModel>
{
    static readonly LoadEntry gift = LoadEntry.CreateFromResource("icons/gift"),
        onwards = LoadEntry.CreateFromResource("icons/right");

    public required TkButton button;
    public required LoadableImage icon;
    public required Label whatText;
    public required Label whyText;
    public required Bar bar;

    /// <summary>How far he is, and in the last hour how long he has left.</summary>
    public required TimerTextCanvas points;

    /// <summary>The prize, or a sign that a press leads on.</summary>
    public required LoadableImage end;

    Tip? shown;

    public override void OnModelUpdated()
    {
        if (Model.Tip is not { } tip)
            return;
        // Some are taken with a press, and the next one is there at once.
        if (shown is not null && shown.Icon != tip.Icon)
            button.BeginAnew();
        icon.Setup(tip.Thing);
        whatText.Text = tip.What;
        whyText.Text = tip.Why;
        bar.Node.Active = tip.Goal is not null;
        end.Setup(tip.Goal is null ? onwards : tip.Goal.Prize ?? gift);
        end.Node.Scale = tip.Goal is null ? new(Node.IsMirrored ? -.6f : .6f, .6f, 1) : new(1);
        if (tip.Goal is { } goal)
            Show(goal);
        if (shown is not null && shown.Icon != tip.Icon)
            Sequence.Run(icon, Step.Punch(icon, .15f, .5f));
        shown = tip;
    }

    void Show(Goal goal)
    {
        string count = $"{goal.Points:N0} / {goal.Of:N0}";
        if (Model.Tip!.Until is { IsFinished: false, TimeToEnd: <= Timer.HOUR } over)
            (points.Prefix, points.Timestamp) = ($"{count}  ·  ", over.Timestamp);
        else
            points.Text = count;
        var share = (float)goal.Points / Math.Max(1, goal.Of);
        // What was won meanwhile is seen to come.
        if (shown is { Goal: { } before } && shown.What == Model.Tip!.What && before.Points < goal.Points)
            Sequence.Run(
                bar,
                Step.Value(before.Of == goal.Of ? bar.Value : 0, share, .8f, v => bar.Value = v, Curve.EaseInOut),
                Step.Punch(before.Of == goal.Of ? bar : end, .15f, .5f)
            );
        else if (shown?.Goal != goal)
            bar.Value = share;
    }

    public static readonly Template<TipPanelView> Element = new(
        "main-screen/tip",
        ui =>
        {
            ui.Place(Centre(520, 112));
            var pill = ui.Tile(Fill, Skin.Small);
            var bar = pill.Bar(Bottom(26).Inset(122, 0, 84, 0).Up(22), Skin.Gold);
            return new()
            {
                button = pill,
                icon = pill.Image(Left(100).High(100).Along(8).Up(2)),
                whatText = pill.Text(Top(42).Inset(122, 0, 76, 0).Up(-15), Skin.Text.Value.Sized(32).ToLeft),
                whyText = pill.Text(
                    Bottom(38).Inset(122, 0, 76, 0).Up(16),
                    Skin.Text.Value.Sized(27).ToLeft.In(Skin.Quiet)
                ),
                bar = bar,
                points = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged())
                    .Node.Add(new TimerTextCanvas { isClock = true }),
                end = pill.Image(Right(66).High(66).Along(-8)),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new()
                {
                    Tip = new(Pull.Ready, "bait", "Your worms are ready", "A golden tench bites on them", () => { }),
                }
            ),
    };
}
