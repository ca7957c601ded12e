namespace Tarnhook.Framework.Mvc;

/// <summary>Lets an element that has no controller of its own use one for a part of it.</summary>
public sealed class FacadeController<TController, TView, TModel, TViewModel, TContext>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TView : class
    where TContext : BaseContext
{
    TView? view;

    public TController? Controller { get; private set; }

    public void Init(TContext context)
    {
        Controller = new();
        Controller.Initialize(context);
    }

    public void Setup(TView view) => this.view = view;

    public void OnModelChanged(TModel newModel)
    {
        Controller?.Setup(view, newModel);
        Controller?.ResumeState();
    }
}
