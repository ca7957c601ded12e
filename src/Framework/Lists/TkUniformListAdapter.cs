using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Lists;

/// <summary>A model that wants to know while it is shown.</summary>
public interface IModelListener
{
    void Register();
    void Unregister();
}

/// <summary>A list of models, each shown by an element of its own.</summary>
public class TkUniformListAdapter<T> : UniformListAdapter<T>
{
    readonly Dictionary<Node, IModelListener> listening = [];
    Action<ISetupableElement<T>>? onPreSetup;
    Action<ISetupableElement<T>>? onSetup;
    Action<ISetupableElement<T>>? onRelease;
    Func<int, Vector2>? elementSizeSource;

    /// <param name="prefab">Makes elements that show a T.</param>
    public TkUniformListAdapter(
        ITemplate prefab,
        IEnumerable<T>? models,
        SizeCacheType sizeCacheType = SizeCacheType.PerType
    )
        : base(prefab, models, sizeCacheType) { }

    /// <summary>Calls after each set-up, and when the element goes.</summary>
    public TkUniformListAdapter<T> WithAction(
        Action<ISetupableElement<T>>? onSetup,
        Action<ISetupableElement<T>>? onRelease = null
    )
    {
        this.onSetup = onSetup;
        this.onRelease = onRelease;
        return this;
    }

    public TkUniformListAdapter<T> WithPreSetupAction(Action<ISetupableElement<T>>? onPreSetup)
    {
        this.onPreSetup = onPreSetup;
        return this;
    }

    /// <summary>For lists whose size cache is Custom.</summary>
    public TkUniformListAdapter<T> WithElementSizeSource(Func<int, Vector2> source)
    {
        elementSizeSource = source;
        return this;
    }

    /// <summary>Uses this list itself; whoever changes it has the container rebuilt.</summary>
    public virtual void WithModels(List<T> models) => Models = models;

    public override void Setup(Node element, int position)
    {
        var view = element.Get<ISetupableElement<T>>()!;
        var model = Models[position];
        onPreSetup?.Invoke(view);
        view.Setup(model);
        if (model is IModelListener listener)
        {
            // A second view of it may be there for a moment, to be measured.
            if (!listening.ContainsValue(listener))
                listener.Register();
            listening[element] = listener;
        }
        onSetup?.Invoke(view);
    }

    public override void Release(Node element, int position)
    {
        base.Release(element, position);
        // What the element has shown: the models may have moved since.
        if (listening.Remove(element, out var listener) && !listening.ContainsValue(listener))
            listener.Unregister();
        onRelease?.Invoke(element.Get<ISetupableElement<T>>()!);
    }

    public override Vector2 GetCustomElementSize(int position) =>
        elementSizeSource?.Invoke(position) ?? base.GetCustomElementSize(position);
}

/// <summary>A list whose elements have a controller each. It stays with its view, whatever model that shows.</summary>
public class TkUniformListAdapter<TController, TView, TModel, TViewModel, TContext> : UniformListAdapter<TModel>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class, IView<TViewModel>
    where TContext : class, IContext, new()
{
    readonly IController baseController;
    readonly Dictionary<TView, TController> controllers = [];
    Func<TController>? controllerGenerator;
    Func<int, Vector2>? elementSizeSource;
    TContext? context;

    /// <param name="baseController">The controller of the window, which takes the others as its children.</param>
    public TkUniformListAdapter(
        IController baseController,
        ITemplate prefab,
        IEnumerable<TModel>? models,
        SizeCacheType sizeCacheType = SizeCacheType.PerType
    )
        : base(prefab, models, sizeCacheType) => this.baseController = baseController;

    public TkUniformListAdapter<TController, TView, TModel, TViewModel, TContext> WithControllerGenerator(
        Func<TController> generator
    )
    {
        controllerGenerator = generator;
        return this;
    }

    public TkUniformListAdapter<TController, TView, TModel, TViewModel, TContext> WithContext(TContext context)
    {
        this.context = context;
        return this;
    }

    public TkUniformListAdapter<TController, TView, TModel, TViewModel, TContext> WithElementSizeSource(
        Func<int, Vector2> source
    )
    {
        elementSizeSource = source;
        return this;
    }

    public override void Setup(Node element, int position)
    {
        var model = Models[position];
        var view = element.Get<TView>()!;
        var controller = GetOrCreateController(view, model, out var wasCreated);
        if (wasCreated)
        {
            baseController.SetupChild(controller, view, model, GetContext());
            return;
        }
        controller.Setup(model);
        controller.Unlock();
        controller.ResumeState();
    }

    public override void Release(Node element, int position)
    {
        base.Release(element, position);
        var controller = GetController(element.Get<TView>()!);
        controller.PauseState();
        controller.Lock();
    }

    public override Vector2 GetCustomElementSize(int position) =>
        elementSizeSource?.Invoke(position) ?? base.GetCustomElementSize(position);

    public override void Forget(Node element)
    {
        if (controllers.Remove(element.Get<TView>()!, out var controller))
            baseController.RemoveChild(controller);
    }

    public TController GetController(TView view) => controllers[view];

    public TController GetOrCreateController(TView view, TModel model, out bool wasCreated)
    {
        wasCreated = !controllers.TryGetValue(view, out var controller);
        return controller ?? (controllers[view] = CreateController(model));
    }

    protected virtual TController CreateController(TModel model) => controllerGenerator?.Invoke() ?? new();

    TContext GetContext() => context ??= baseController.ContextOf<TContext>();
}

/// <summary>The same for elements that show the model itself.</summary>
public class TkUniformListAdapter<TController, TView, TModel, TContext>(
    IController baseController,
    ITemplate prefab,
    IEnumerable<TModel>? models,
    SizeCacheType sizeCacheType = SizeCacheType.PerType
) : TkUniformListAdapter<TController, TView, TModel, TModel, TContext>(baseController, prefab, models, sizeCacheType)
    where TController : class, IController<TView, TModel, TModel, TContext>, new()
    where TView : class, IView<TModel>
    where TContext : class, IContext, new();
