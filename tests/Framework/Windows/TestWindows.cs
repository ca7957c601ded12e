namespace Tarnhook.Framework.Tests.Windows;

/// <summary>What a test wants a window to do, and what has happened to it.</summary>
sealed class Plan : UpdatableModel
{
    public string Name = "";
    public Dictionary<string, Action> Hooks { get; } = [];
    public List<string> Calls { get; } = [];
    public bool FailsToLoad;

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
    public static readonly Template<PlanView> Template = new("test/plan", ui => new PlanView());

    public Plan Plan => StateModel;
    public override string Name => StateModel?.Name ?? base.Name;
    public override bool LoadingRequired => false;

    public override int GetWindowIndex() => StateModel.FailsToLoad ? 1 : 0;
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
        return container;
    }
}
