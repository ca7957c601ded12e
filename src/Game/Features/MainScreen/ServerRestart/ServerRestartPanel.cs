using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Counts down to a restart that the server has announced.</summary>
[MainScreenElement(ElementType.ServerRestartPanel)]
sealed class ServerRestartFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        ServerRestartPanelView,
        ServerRestartPanelViewModel,
        ServerRestartPanelController,
        MainScreenContext
    >
{
    protected override Template<ServerRestartPanelView> Template => ServerRestartPanelView.Element;
}

public sealed class ServerRestartPanelViewModel : BaseDynamicWindowElementViewModel
{
    public bool IsAvailable { get; set; }

    /// <summary>On the game clock.</summary>
    public float Timestamp { get; set; }
}

public sealed class ServerRestartPanelView : BaseDynamicWindowElementView<ServerRestartPanelViewModel>
{
    public required TimerTextCanvas timer;

    public override void OnModelUpdated()
    {
        if (Model.IsAvailable)
            timer.Timestamp = Model.Timestamp;
    }

    public static readonly Template<ServerRestartPanelView> Element = new(
        "main-screen/server-restart",
        ui =>
        {
            ui.Place(Centre(480, 52));
            var plate = ui.Panel(Fill, Skin.Small).Node;
            plate.Icon(Left(36).High(36).Along(20), "refresh");
            var text = plate.Text(Fill.Inset(66, 0, 20, 0), Skin.Text.Small.Sized(26));
            var timer = text.Node.Add(new TimerTextCanvas());
            timer.prefix.normal = new() { phraselId = "mainScreen.serverRestart", appendixSpaces = 1 };
            return new() { timer = timer };
        }
    )
    {
        Example = view => view.Setup(new() { IsAvailable = true, Timestamp = Timer.TimeFromStart + 900 }),
    };
}

public sealed class ServerRestartPanelController
    : BaseDynamicWindowElementController<
        ServerRestartPanelView,
        MainScreenModel,
        ServerRestartPanelViewModel,
        MainScreenContext
    >
{
    protected override ServerRestartPanelViewModel CreateViewModel()
    {
        var viewModel = base.CreateViewModel();
        FillData(viewModel);
        return viewModel;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ServerRestartManager.onServerRestartInfoReceived, FillDataAndNotify);
        Dispatcher.RegisterEvent(View.timer.Finished, HideWhenOver);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        FillDataAndNotify();
    }

    /// <summary>The text also says so of the time before, as soon as it is seen again.</summary>
    void HideWhenOver()
    {
        if (Context.Game.ServerRestartManager.TimeToNextRestart is { TimeToEnd: < 1 })
            SetActiveState(false);
    }

    void FillDataAndNotify()
    {
        FillData(ViewModel);
        ViewModel.NotifyChanged();
    }

    void FillData(ServerRestartPanelViewModel viewModel)
    {
        var restart = Context.Game.ServerRestartManager.TimeToNextRestart;
        viewModel.IsAvailable = restart is { IsFinished: false };
        SetActiveState(viewModel.IsAvailable);
        if (viewModel.IsAvailable)
            viewModel.Timestamp = restart!.Timestamp;
    }
}
