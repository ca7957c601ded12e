using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>What the player is on the way to: of all goals behind the doors, the one that ends first.</summary>
[MainScreenElement(ElementType.GoalPanel)]
sealed class GoalPanelFacade
    : DefaultElementFacadeBehaviour<GoalPanelView, GoalPanelViewModel, GoalPanelController, MainScreenContext>
{
    protected override Template<GoalPanelView> Template => GoalPanelView.Element;
}

public sealed class GoalPanelViewModel : BaseDynamicWindowElementViewModel
{
    public Plank? Plank { get; set; }
}

/// <inheritdoc cref="GoalPanelFacade"/>
public sealed class GoalPanelController
    : BaseDynamicWindowElementController<GoalPanelView, MainScreenModel, GoalPanelViewModel, MainScreenContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Planks, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, () => ViewModel.Plank?.Open());
    }

    void Refresh(IReadOnlyList<Plank> planks)
    {
        ViewModel.Plank = planks
            .Where(plank => plank is { Goal: not null, IsLocked: false })
            .MinBy(plank => plank.Until?.Timestamp ?? float.MaxValue);
        // Before the first catch there is nothing but to cast.
        SetActiveState(ViewModel.Plank is not null && Context.Game.PlayerManager.Player.Profile.CaughtFishAmount > 0);
        ViewModel.NotifyChanged();
    }
}

/// <inheritdoc cref="GoalPanelFacade"/>
public sealed class GoalPanelView : BaseDynamicWindowElementView<GoalPanelViewModel>
{
    static readonly LoadEntry gift = LoadEntry.CreateFromResource("icons/gift");

    public required TkButton button;
    public required LoadableImage icon;
    public required Label title;
    public required Bar bar;
    public required Label points;
    public required LoadableImage prize;

    Plank? shown;

    public override void OnModelUpdated()
    {
        if (Model.Plank is not { Goal: { } goal } plank)
            return;
        icon.Setup(plank.Thing);
        title.Text = plank.Name;
        points.Text = $"{goal.Points} / {goal.Of}";
        prize.Setup(goal.Prize ?? gift);
        var share = (float)goal.Points / Math.Max(1, goal.Of);
        // What was won meanwhile is seen to come.
        if (shown is { Goal: { } before } && shown.Name == plank.Name && before.Points < goal.Points)
            Sequence.Run(
                bar,
                Step.Value(before.Of == goal.Of ? bar.Value : 0, share, .8f, v => bar.Value = v, Curve.EaseInOut),
                Step.Punch(before.Of == goal.Of ? bar : prize, 1.15f, .5f)
            );
        else if (shown?.Goal != goal)
            bar.Value = share;
        shown = plank;
    }

    public static readonly Template<GoalPanelView> Element = new(
        "main-screen/goal",
        ui =>
        {
            ui.Place(Centre(394, 104));
            var pill = ui.Tile(Fill, Skin.Small);
            var bar = pill.Bar(Bottom(26).Inset(118, 0, 72, 0).Up(20), Skin.Gold);
            return new()
            {
                button = pill,
                icon = pill.Image(Left(100).High(100).Along(6).Up(2)),
                title = pill.Text(Top(40).Inset(116, 0, 66, 0).Up(-14), Skin.Text.Value.Sized(32).ToLeft),
                bar = bar,
                points = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                prize = pill.Image(Spot(1, 0, 66, 66).Along(-1).Up(1)),
            };
        }
    )
    {
        Example = view =>
            view.Setup(new() { Plank = new(Door.Events, "events.title", "trophy", () => { }) { Goal = new(27, 30) } }),
    };
}
