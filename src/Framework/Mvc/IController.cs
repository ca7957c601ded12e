using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>The logic behind a view.</summary>
public interface IController
{
    Status Status { get; }
    void ResumeState();
    void PauseState();
    void StopState();
    void ReleaseState();
    void Lock();
    void Unlock();
    bool SetupChild<TV, TM, TVM, TC>(IController<TV, TM, TVM, TC> controller, TV view, TM model, TC context)
        where TV : class, IView<TVM>
        where TC : IContext;
    void RemoveChild(IController controller);

    /// <summary>The context for a part of this kind, with the same services.</summary>
    T ContextOf<T>()
        where T : class, IContext, new();
}

/// <inheritdoc/>
public interface IController<TView, TModel, TViewModel, TContext> : IController
{
    void Initialize(TContext context);
    void Setup(TView? view, TModel model);
    void Setup(TModel model);

    /// <summary>What whoever opened the window gets when it has closed.</summary>
    object? Result { get; set; }
}
