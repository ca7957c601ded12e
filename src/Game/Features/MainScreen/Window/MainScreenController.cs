using Tarnhook.Features.LuresAlbum;

namespace Tarnhook.Features.MainScreen;

/// <summary>Builds the layout that is chosen, and sets its elements up.</summary>
public sealed class MainScreenController : BaseMainController<MainScreenMainView, MainScreenModel, MainScreenContext>
{
    TimerTask? look;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.MainScreenWindowManager.OnLayoutChanged, SetupElements);
        Dispatcher.RegisterEvent(Context.Game.FisheryManager.FisherySceneChangedEvent, ShowFishery);
        // A lesson begins a moment after he is back: until then a tip would flash up.
        Dispatcher.RegisterEvent(Context.Game.FtueStateMachine.PointingChanged, LookForPlanks);
        Dispatcher.RegisterEvent(
            View.FisheryTitle.button.OnClick,
            () => Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false))
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Context.MainView = View;
        SetupElements();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowFishery();
        if (Context.Game.MainScreenWindowManager.WasLayoutChanged)
            SetupElements();
        View.CurrentLayout.Live?.Refresh();
        LookForPlanks();
        look ??= TimerTask.Create(LookForPlanks, "MainScreenPlanks", this);
        look.Schedule(1, isRepeating: true);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        look?.Cancel();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        look?.Dispose();
    }

    void LookForPlanks()
    {
        Context.Planks.Value = Context.Game.MainScreenWindowManager.GetPlanks();
        // A lesson that points somewhere is enough.
        Context.Tip.Value = Context.Game.FtueStateMachine.IsPointing
            ? null
            : Context.Game.MainScreenWindowManager.GetTip();
    }

    void ShowFishery()
    {
        if (Context.Game.FisheryManager.CurrentFisheryModel is { } fishery)
            View.FisheryTitle.Setup(fishery);
        View.FisheryTitle.ShowWayOut(Context.Game.FisheryManager.AllFisheries.Count(water => water.IsUnlocked) > 1);
    }

    void SetupElements()
    {
        ReleaseChildControllers();
        View.InstantiateLayout(Context.Game.MainScreenWindowManager.GetCurrentLayout())
            .SetupElements(this, Model, Context);
        Context.Game.MainScreenWindowManager.ResetLayoutChangeFlag();
    }
}
