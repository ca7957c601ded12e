using Tarnhook.Features.MainScreen;

namespace Tarnhook.Features.Guests;

/// <summary>The button of a guest: there as long as he is, with the time that he stays.</summary>
abstract class GuestButtonController : RoundButtonController
{
    protected abstract GuestVisit Visit { get; }
    protected virtual bool IsNew => false;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Visit, Refresh);
        ModelObserver.Observe(Visit.Status, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        SetActiveState(Visit.IsOn);
        viewModel.Until = Visit.End.Timestamp;
        viewModel.IsNew = IsNew;
    }
}
