using Tarnhook.Ui.Switches;

namespace Tarnhook.Fishing.Fight;

/// <summary>All that the window of such a fight knows itself; its pieces show the rest.</summary>
public sealed class BaseMinigameViewModel : UpdatableModel
{
    public UpdatableModel<string> Stage { get; } = new(MinigameStage.PREPARATION);
}

/// <summary>The window of a fight that is made of pieces. It has a look for each stage.</summary>
public class BaseMinigameView : BaseMainView<BaseMinigameViewModel>
{
    public required TarnhookStateSwitch minigameStage;

    /// <summary>Finds the views of the pieces below the window.</summary>
    public MinigameViewProvider ViewProvider => field ??= Gather();

    protected override void Initialize()
    {
        base.Initialize();
        minigameStage.ChangeState(MinigameStage.PREPARATION);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Stage, stage => minigameStage.ChangeState(stage));
    }

    MinigameViewProvider Gather()
    {
        var provider = new MinigameViewProvider();
        var views = new List<Component>();
        Node.All(views, inactive: true);
        foreach (var view in views.OfType<IMinigameModuleView>())
            provider.Add(view);
        return provider;
    }
}

/// <summary>Tells the window in which stage its fight is.</summary>
public abstract class BaseMinigameController<TView, TContext>
    : BaseMainController<TView, SimpleMinigameModel, BaseMinigameViewModel, TContext>
    where TView : BaseMinigameView
    where TContext : BaseContext
{
    public MinigameViewProvider ViewProvider => View!.ViewProvider;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowStage);
        ShowStage();
    }

    void ShowStage() => ViewModel.Stage.Value = Model.Stage;
}
