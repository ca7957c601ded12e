using Tarnhook.Ui.Shared;

namespace Tarnhook.Net;

/// <summary>Somebody else plays with this account now. The only way on is to start again, which takes it back.</summary>
public sealed class SessionSupersededWindowState
    : BaseWindowState<
        SessionSupersededWindowState,
        SessionSupersededController,
        SessionSupersededMainView,
        SessionSupersededModel,
        BaseContext
    >,
        ILastState
{
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <summary>There is nothing to know about it.</summary>
public sealed class SessionSupersededModel : UpdatableModel;

/// <summary>The text and its one button.</summary>
public sealed class SessionSupersededMainView : BaseMainView<SessionSupersededModel>
{
    public required TkButton restartButton;

    public OrderedDelegate OnRestartButtonClicked { get; } = new();

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        restartButton.OnClick.AddListener(OnRestartButtonClicked.Invoke);
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        restartButton.OnClick.RemoveListener(OnRestartButtonClicked.Invoke);
    }
}

/// <summary>Starts the game again.</summary>
public sealed class SessionSupersededController
    : BaseController<SessionSupersededMainView, SessionSupersededModel, BaseContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnRestartButtonClicked, () => Game.Instance.Restart("Session superseded"));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // Somebody may have started the game twice.
        Game.Instance.SplashScreenManager.RemoveSplashScreen();
    }
}
