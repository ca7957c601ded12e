namespace Tarnhook.Framework.Tests.Windows;

/// <summary>What a test wants a window to do, and what has happened to it.</summary>
sealed class Plan : UpdatableModel
{
    public string Name = "";
    public Dictionary<string, Action> Hooks { get; } = [];
    public List<string> Calls { get; } = [];
    public bool FailsToLoad;

    /// <summary>Seconds; infinity for a load that never ends.</summary>
    public float LoadsFor;

    /// <summary>What it needs can't be had.</summary>
    public bool IsRefused;

    public void Call(string hook)
    {
        Calls.Add(hook);
        if (Hooks.Remove(hook, out var action))
            action();
    }
}

sealed class PlanView : BaseMainView<Plan>
{
    protected override void OnModelChanged(Plan? oldModel, Plan newModel) => newModel.Call("view");
}

sealed class PlanController : BaseMainController<PlanView, Plan, BaseContext>
{
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Model.Call("first");
    }

    protected override void OnResumeState() => Model.Call("resume");

    protected override void OnPauseState() => Model.Call("pause");

    protected override void OnStopState() => Model.Call("stop");

    protected override void OnReleaseState() => Model?.Call("release");

    public Plan Plan => Model;
}

class PlanState : BaseWindowState<PlanState, PlanController, PlanView, Plan, BaseContext>
{
    public static readonly Template<PlanView> Template = new(
        "test/plan",
        ui =>
        {
            ui.Opens(Step.Fade(ui.Child().Add(new CanvasGroup()), 0, 0.1f));
            ui.Closes(Step.Wait(0.05f));
            return new PlanView();
        }
    );

    public Plan Plan => StateModel;
    public override string Name => StateModel?.Name ?? base.Name;

    public override bool LoadingRequired => StateModel is { LoadsFor: > 0 };

    public override PlanState Setup(Plan model)
    {
        base.Setup(model);
        if (LoadingRequired)
            LoadingState = LoadingState.WaitingForLoading;
        return this;
    }

    protected override void OverrideLoadingState()
    {
        if (StateModel.LoadsFor > 0)
            StateMachine.OverrideLoadingState<CurtainState>();
        else
            base.OverrideLoadingState();
    }

    protected override async Task<bool> LoadDependencies()
    {
        await Frames.Seconds(StateModel.LoadsFor);
        return !StateModel.IsRefused;
    }

    public void Answer(object result) => SetResultAndNotify(result);

    public void LeaveWith(object result) => SetResultAndPopState(result);

    public T Has<T>(T part)
        where T : WindowStatePart => RegisterPart(part);

    public override int GetWindowIndex() => StateModel.FailsToLoad ? 1 : 0;
}

sealed class CurtainView : BaseView<Plan>;

sealed class CurtainController : BaseController<CurtainView, Plan, BaseContext>;

/// <summary>Shown while something loads.</summary>
sealed class CurtainState
    : BaseWindowState<CurtainState, CurtainController, CurtainView, Plan, BaseContext>,
        ILoadingWindowState
{
    public static readonly Template<CurtainView> Template = new("test/curtain", ui => new CurtainView());

    public void HideState() => ReleaseState();
}

static class TestWindows
{
    static readonly Template<PlanView> broken = new(
        "test/broken",
        ui => throw new InvalidOperationException("planned: no window")
    );

    public static StatesContainer Container(WindowLifetime lifetime = WindowLifetime.ON_DEMAND)
    {
        var container = new StatesContainer();
        container.Add(PlanState.Template, new(typeof(PlanState)) { Lifetime = lifetime });
        container.Add(broken, new(typeof(PlanState)) { Variant = 1 });
        container.Add(
            CurtainState.Template,
            new(typeof(CurtainState)) { Layer = WindowLayer.LOADING, Lifetime = WindowLifetime.PRELOAD }
        );
        return container;
    }
}
