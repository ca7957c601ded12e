/*
 * Shows the main screen button of the survival run and opens the run on a click. The controller
 * observes the run's model and fills the button from it: title, end time, icon and the number of
 * hearts left.
 */
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;

namespace Tarnhook.Features.Duels;

/// <summary>There while a survival is on.</summary>
[MainScreenElement(ElementType.SurvivalButton)]
sealed class SurvivalButtonFacadeBehaviour() : RoundButtonFacade<SurvivalButtonController>("heart");

/// <inheritdoc cref="SurvivalButtonFacadeBehaviour"/>
public sealed class SurvivalButtonController : RoundButtonController
{
    SurvivalManager Survivals => Context.Game.SurvivalManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Survivals.Model, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var run = Survivals.Model;
        // An unavailable run hides the button and ends here, before its content and end time are
        // read.
        SetActiveState(run.Availability.IsAvailable);
        if (!run.Availability.IsAvailable)
            return;
        viewModel.Text = Phrasel.GetPhrasel("survival.title");
        viewModel.Until = run.TimeToEnd.Timestamp;
        viewModel.Icon = run.Availability.Content.Icon.ToDefaultEntry();
        // Whoever has hearts left has something to do there.
        viewModel.IsReady = run is { IsFinished: false, LivesLeft: > 0 };
        // A finished run counts as 0 even with hearts left: 2 hearts show 2 while it is on, and 0
        // afterwards.
        viewModel.Notification = new MockAmountNotification(run.IsFinished ? 0 : run.LivesLeft);
    }

    protected override void OnClicked() => MainThread.Forget(Survivals.Open());
}
