namespace Tarnhook.Features.MainScreen;

/// <summary>Builds the layout that is chosen, and sets its elements up.</summary>
public sealed class MainScreenController : BaseMainController<MainScreenMainView, MainScreenModel, MainScreenContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.MainScreenWindowManager.OnLayoutChanged, SetupElements);
        Dispatcher.RegisterEvent(Context.FisheryManager.FisherySceneChangedEvent, ShowFishery);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Context.MainView = View;
        SetupElements();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowFishery();
        if (Context.MainScreenWindowManager.WasLayoutChanged)
            SetupElements();
    }

    void ShowFishery()
    {
        if (Context.FisheryManager.CurrentFisheryModel is { } fishery)
            View.FisheryTitle.Setup(fishery);
    }

    void SetupElements()
    {
        ReleaseChildControllers();
        View.InstantiateLayout(Context.MainScreenWindowManager.GetCurrentLayout()).SetupElements(this, Model, Context);
        Context.MainScreenWindowManager.ResetLayoutChangeFlag();
    }
}
