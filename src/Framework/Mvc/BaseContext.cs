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

/// <summary>The services that every controller has.</summary>
public class BaseContext : IContext
{
    readonly Dictionary<Type, IContext> others = [];

    /// <summary>The window that it serves; none outside of windows.</summary>
    IState? window;
    IResolver? resolver;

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

    /// <summary>Closes the window that asks, and no other: see <see cref="IStateMachine.Close"/>.</summary>
    public void GoBackToPreviousState() =>
        StateMachine.Close(window ?? throw new InvalidOperationException("This context serves no window"));

    internal void Serve(IState window) => this.window = window;

    /// <summary>The context of a part that has one of its own kind: this one if it serves, else always the same other.</summary>
    public T Of<T>()
        where T : class, IContext, new()
    {
        if (this is T own)
            return own;
        if (others.TryGetValue(typeof(T), out var known))
            return (T)known;
        var made = new T();
        others[typeof(T)] = made;
        if (made is BaseContext part)
            part.window = window;
        if (resolver is not null)
            made.Resolve(resolver);
        return made;
    }

    public virtual void Resolve(IResolver resolver)
    {
        this.resolver = resolver;
        resolver.Resolve(this);
    }
}
