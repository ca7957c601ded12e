namespace Tarnhook.Ui.Shared;

/// <summary>A view in a layout that brings its own controller, for lists whose owner has none.</summary>
public class ViewControllerProxy<TController, TView, TModel, TViewModel, TContext> : BaseElement<TModel>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class, IView<TViewModel>
    where TContext : BaseContext
{
    TController? controller;

    public TView? view;

    public void Init(TContext context, TView view)
    {
        this.view = view;
        controller ??= new();
        controller.Initialize(context);
    }

    public void SetupViewWithController(TContext context, TView view, TModel model)
    {
        Init(context, view);
        Setup(model);
    }

    public override void Setup(TModel model)
    {
        base.Setup(model);
        controller?.Setup(view, model);
        if (this.Running)
            controller?.ResumeState();
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        controller?.ResumeState();
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        controller?.PauseState();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        controller?.ReleaseState();
    }
}

/// <summary>A price that compares itself with the wallet.</summary>
public sealed class PriceViewControllerProxy
    : ViewControllerProxy<PriceController, PriceView, PriceModel, PriceViewModel, PriceContext>;

/// <summary>A model that is used again.</summary>
public interface IPoolModel
{
    /// <summary>Forget what it was about.</summary>
    void Return();
    void Dispose();
}

/// <summary>Models that are costly to make, and all those that are handed out.</summary>
public sealed class ModelPool<T>(Func<T> create)
    where T : class, IPoolModel
{
    const int MostKept = 10000;

    readonly List<T> activeModels = [];
    readonly Stack<T> pool = new();

    public T Get()
    {
        var model = pool.TryPop(out var free) ? free : create();
        activeModels.Add(model);
        return model;
    }

    /// <exception cref="InvalidOperationException">It is not handed out.</exception>
    public void Release(T model)
    {
        if (!activeModels.Remove(model))
            throw new InvalidOperationException(
                "Trying to release an object that has already been released to the pool."
            );
        model.Return();
        if (pool.Count < MostKept)
            pool.Push(model);
        else
            model.Dispose();
    }

    public void ReleaseAll()
    {
        for (var i = activeModels.Count - 1; i >= 0; i--)
            Release(activeModels[i]);
    }

    public void Dispose()
    {
        ReleaseAll();
        while (pool.TryPop(out var model))
            model.Dispose();
    }
}
