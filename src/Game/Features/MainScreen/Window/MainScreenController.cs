using Tarnhook.Features.LuresAlbum;

namespace Tarnhook.Features.MainScreen;

/// <summary>Builds the layout that is chosen, and sets its elements up.</summary>
public sealed class MainScreenController : BaseMainController<MainScreenMainView, MainScreenModel, MainScreenContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.MainScreenWindowManager.OnLayoutChanged, SetupElements);
        Dispatcher.RegisterEvent(Context.FisheryManager.FisherySceneChangedEvent, ShowFishery);
        Dispatcher.RegisterEvent(
            View.FisheryTitle.button.OnClick,
            () => Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false))
        );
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
        View.FisheryTitle.ShowWayOut(Context.FisheryManager.AllFisheries.Count(water => water.IsUnlocked) > 1);
    }

    void SetupElements()
    {
        ReleaseChildControllers();
        View.InstantiateLayout(Context.MainScreenWindowManager.GetCurrentLayout()).SetupElements(this, Model, Context);
        Context.MainScreenWindowManager.ResetLayoutChangeFlag();
    }
}
