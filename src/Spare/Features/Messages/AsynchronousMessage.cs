namespace Tarnhook.Features.Messages;

/// <inheritdoc cref="AsynchronousPopupMessage{TState, TModel}"/>
public abstract class AsynchronousPopupMessage<TState> : AsynchronousMessage<TState>
    where TState : class, IState, new()
{
    public override ChangeStateFlag ChangeStateFlag => ChangeStateFlag.Replace;
}

/// <summary>Hands its model to a popup that several features share.</summary>
public abstract class AsynchronousGenericPopupMessage<TModel>(TModel model) : AsynchronousMessage
{
    protected readonly TModel model = model;
}
