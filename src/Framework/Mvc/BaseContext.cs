using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The services of a controller.</summary>
public interface IContext : IResolvable
{
    TState ChangeState<TState, TModel>(
        TModel model,
        ChangeStateFlag changeFlag = ChangeStateFlag.Add,
        Action<TState>? onCreate = null
    )
        where TState : class, IWindowState<TState, TModel>, new();
    void GoBackToPreviousState();
    void Resolve(IResolver resolver);
}

/// <summary>The services that every controller has. A feature adds its managers as properties marked with Inject.</summary>
public class BaseContext : IContext
{
    [Inject]
    public IStateMachine StateMachine { get; set; } = null!;

    [Inject]
    public ILoader Loader { get; private set; } = null!;

    [Inject]
    public IPhrasel Phrasel { get; private set; } = null!;

    [Inject]
    public IFtueControl? FtueControl { get; private set; }

    /// <summary>Opens a window with its model.</summary>
    public T ChangeState<T, M>(M model, ChangeStateFlag changeFlag = ChangeStateFlag.Add, Action<T>? onCreate = null)
        where T : class, IWindowState<T, M>, new() => StateMachine.ChangeState(model, changeFlag, null, null, onCreate);

    public T ChangeState<T>(ChangeStateFlag changeFlag = ChangeStateFlag.Add)
        where T : class, IState, new() => StateMachine.ChangeState<T>(changeFlag);

    public T ChangeStateAndRemoveMeFromHistory<T>(string? oldStateAnimation = null, string? newStateAnimation = null)
        where T : class, IState, new() => StateMachine.PopAndAddState<T>(oldStateAnimation, newStateAnimation);

    public void PopManyStates(Func<IState, bool> stopCondition) => StateMachine.PopManyStates(stopCondition);

    public void GoBackToPreviousState() => StateMachine.RemoveLastState();

    /// <summary>A context with contexts inside resolves those too.</summary>
    public virtual void Resolve(IResolver resolver) => resolver.Resolve(this);
}
