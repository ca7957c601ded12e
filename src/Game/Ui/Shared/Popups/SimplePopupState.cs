namespace Tarnhook.Ui.Shared;

/// <summary>Marks popups, so that a window can tell that one is open already.</summary>
public interface IPopup;

/// <summary>Shows a popup of the common kind.</summary>
public class SimplePopupState
    : BaseWindowState<
        SimplePopupState,
        SimpleMainPopupController,
        SimpleMainPopupView,
        BasePopupModel,
        SimpleMainPopupViewModel,
        TarnhookContext
    >,
        IPopup
{
    protected override bool CloseOnNativeBackButtonClicked => StateModel?.ClosesOnBack == true;

    /// <summary>Tells the button, once, when the popup has closed.</summary>
    public virtual void WaitForResultAsync(Action<PopupButtonType>? onResult) =>
        MainThread.Forget(PopupResult.Tell(WaitForResult<PopupButtonType>(), onResult));
}

/// <summary>The same above everything else.</summary>
public class SimpleCriticalPopupState
    : BaseWindowState<
        SimpleCriticalPopupState,
        SimpleCriticalPopupController,
        SimpleCriticalPopupView,
        BasePopupModel,
        SimpleCriticalPopupViewModel,
        TarnhookContext
    >,
        IPopup
{
    protected override bool CloseOnNativeBackButtonClicked => StateModel?.ClosesOnBack == true;

    /// <inheritdoc cref="SimplePopupState.WaitForResultAsync"/>
    public virtual void WaitForResultAsync(Action<PopupButtonType>? onResult) =>
        MainThread.Forget(PopupResult.Tell(WaitForResult<PopupButtonType>(), onResult));
}

static class PopupResult
{
    public static async Task Tell(Task<PopupButtonType> result, Action<PopupButtonType>? onResult)
    {
        var button = await result;
        onResult?.Invoke(button);
    }
}
