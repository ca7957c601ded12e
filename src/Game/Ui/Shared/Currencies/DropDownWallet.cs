using Tarnhook.Features.Village;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>Resources of which one is seen, and the others when it is pressed.</summary>
public class DropDownModel(IReadOnlyCollection<ResourceModel> resources, string? defaultResourceId = null)
    : UpdatableModel
{
    public IReadOnlyCollection<ResourceModel> Resources => resources;
    public string? DefaultResourceId => defaultResourceId;

    public ResourceModel? GetDefaultResource() => resources.FirstOrDefault(r => r.Id == defaultResourceId);

    /// <summary>For a list that does more than show what is chosen.</summary>
    public virtual DropDownWalletController MakeController() => new();
}

public sealed class DropDownWalletViewModel : UpdatableModel
{
    public UpdatableModel<string> VisibleState { get; } = new(TarnhookStateSwitch.Off);
    public bool IsDropDownVisible { get; set; }
    public Adapter? Adapter { get; init; }
}

/// <inheritdoc cref="DropDownModel"/>
public sealed class DropDownWalletView : BaseUpdatableView<DropDownWalletViewModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch showDropDownStateSwitch;
    public required WalletElementView dropDownLabel;
    public required ViewContainer viewContainer;
    public required Template<WalletElementView> dropDownItemTemplate;

    /// <summary>Behind the open list, as large as the screen.</summary>
    public FullscreenBlendeElement? blendeButton;
    public required DropDownWalletAnimation animation;

    public OrderedDelegate BlendeClicked { get; } = new();

    /// <summary>What is won flies to the label, whichever resource that shows.</summary>
    public void Setup(IEnumerable<string> resourceIds) => dropDownLabel.AnimationTarget?.Ids.UnionWith(resourceIds);

    public void SetupAnimation(IEnumerable<ResourceModel> resources) =>
        animation.Setup(ModelObserver, resources, viewContainer);

    public void PlayResourceChangeAnimation(ResourceModel resource) => animation.PlayOrAppend(resource);

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        viewContainer.Setup(Model.Adapter);
        animation.Prepare();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(blendeButton.Live?.clicked, BlendeClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.VisibleState,
            state =>
            {
                showDropDownStateSwitch.ChangeState(state);
                if (state == TarnhookStateSwitch.On)
                    blendeButton.Live?.Show();
                else
                    blendeButton.Live?.Hide();
            }
        );
    }
}

/// <summary>Folds a closed list out for a moment, to show what there is more of.</summary>
public sealed class DropDownWalletAnimation : Component
{
    readonly Dictionary<string, int> cachedResourcesAmount = [];
    IObserver? observer;
    ViewContainer? viewContainer;
    float endTimestamp;
    bool animationIsRunning;
    int run;

    public required TarnhookStateSwitch stateSwitch;

    /// <summary>Seconds after the last gain.</summary>
    public float duration = 3;

    public void Prepare() => stateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Off);

    public void Setup(IObserver observer, IEnumerable<ResourceModel> resources, ViewContainer viewContainer)
    {
        (this.observer, this.viewContainer) = (observer, viewContainer);
        cachedResourcesAmount.Clear();
        foreach (var resource in resources)
            cachedResourcesAmount[resource.Id] = resource.Amount;
    }

    public void PlayOrAppend(ResourceModel resource)
    {
        var isKnown = cachedResourcesAmount.TryGetValue(resource.Id, out var before);
        cachedResourcesAmount[resource.Id] = resource.Amount;
        if (!isKnown || resource.Amount <= before || viewContainer.Live is null)
            return;
        // Whoever has opened the list sees it grow.
        if (!animationIsRunning && stateSwitch.CurrentState == TarnhookStateSwitch.On)
            return;
        endTimestamp = Clock.Now + duration;
        if (!animationIsRunning)
            MainThread.Forget(Play());
        Elements().FirstOrDefault(element => element.ResourceId == resource.Id)?.Node.Active = true;
    }

    /// <summary>The player opens the list, and sees all of it, or folds it.</summary>
    public void GiveWay(bool isOpened)
    {
        endTimestamp = Clock.Now;
        if (!isOpened || !animationIsRunning)
            return;
        run++;
        End();
    }

    IEnumerable<WalletElementView> Elements()
    {
        for (var i = 0; i < viewContainer!.ElementsCount; i++)
            if (viewContainer.TryGetCreateElement(i, out var made) && made.Element.Get<WalletElementView>() is { } view)
                yield return view;
    }

    async Task Play()
    {
        var mine = ++run;
        observer?.Detach();
        animationIsRunning = true;
        ShowAll(false);
        // More may come while it folds.
        do
        {
            stateSwitch.ChangeState(TarnhookStateSwitch.On);
            await Frames.Until(() => IsDestroyed || mine != run || Clock.Now >= endTimestamp);
            if (IsDestroyed || mine != run)
                return;
            stateSwitch.ChangeState(TarnhookStateSwitch.Off);
            await Frames.Seconds(.5f);
            if (IsDestroyed || mine != run)
                return;
        } while (Clock.Now < endTimestamp);
        End();
    }

    void End()
    {
        ShowAll(true);
        animationIsRunning = false;
        if (this.Running)
            observer?.Attach();
    }

    void ShowAll(bool shown)
    {
        foreach (var element in Elements())
            element.Node.Active = shown;
    }
}

/// <summary>An entry of the list: a press selects it.</summary>
public sealed class DropDownWalletItemController(
    UpdatableModel<ResourceModel?> selectedResource,
    Action<ResourceModel> selectResource,
    string elementTypeState
) : WalletElementController
{
    public DropDownWalletItemController()
        : this(new(null), static _ => { }, WalletElementViewModel.DROP_DOWN_ITEM) { }

    protected override WalletElementViewModel CreateViewModel() =>
        new() { ElementTypeState = { Value = elementTypeState } };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            selectedResource,
            selected => ViewModel.SelectedState.Value = TarnhookStateSwitch.Get(selected?.Id == Model.Id)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ElementClicked, () => selectResource(Model));
        Dispatcher.RegisterEvent(View.ActionClicked, OpenResourcePopup);
    }
}

/// <summary>The resource that is seen while the list is folded.</summary>
public sealed class DropDownWalletLabelController(Action toggleDropDown) : WalletElementController
{
    protected override WalletElementViewModel CreateViewModel() =>
        new() { ElementTypeState = { Value = WalletElementViewModel.DROP_DOWN_LABEL } };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ElementClicked, toggleDropDown);
    }
}

/// <inheritdoc cref="DropDownModel"/>
public class DropDownWalletController
    : BaseViewModelController<DropDownWalletView, DropDownModel, DropDownWalletViewModel, DynamicWalletContext>
{
    readonly UpdatableModel<ResourceModel?> selectedResource = new(null);
    DropDownWalletLabelController dropDownLabelController = null!;
    ResourceModel? forcedResource;

    protected ResourceModel? SelectedResource => selectedResource.Value;

    public override void Setup(DropDownModel model)
    {
        SetSelectedResource(model.GetDefaultResource() ?? model.Resources.FirstOrDefault(), clearForced: false);
        base.Setup(model);
        View?.Setup(model.Resources.Select(resource => resource.Id));
    }

    /// <summary>What the window is about is seen until the player chooses another one.</summary>
    public void SetupForcedResource(ResourceModel resource)
    {
        forcedResource = resource;
        SetSelectedResource(resource, clearForced: false);
    }

    public override void ResumeState()
    {
        View.SetupAnimation(Model.Resources);
        base.ResumeState();
    }

    protected virtual void SelectResource(ResourceModel resource)
    {
        SetSelectedResource(resource, clearForced: true);
        SetVisible(false);
    }

    protected void SetSelectedResource(ResourceModel? resource, bool clearForced)
    {
        if (clearForced)
            forcedResource = null;
        selectedResource.Value = forcedResource ?? resource;
    }

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        dropDownLabelController = new(() => SetVisible(!ViewModel.IsDropDownVisible));
    }

    protected override DropDownWalletViewModel CreateViewModel() =>
        Model is null || View is null
            ? new()
            : new()
            {
                Adapter = new CurrenciesAdapter(this, View.dropDownItemTemplate, Model.Resources)
                    .WithControllerGenerator(() =>
                        new DropDownWalletItemController(
                            selectedResource,
                            SelectResource,
                            WalletElementViewModel.DROP_DOWN_ITEM
                        )
                    )
                    .WithContext(Context),
            };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            selectedResource,
            resource =>
            {
                if (resource is not null)
                    SetupChild(dropDownLabelController, View.dropDownLabel, resource);
            }
        );
        foreach (var resource in Model.Resources)
            ModelObserver.Observe(resource, () => View.PlayResourceChangeAnimation(resource));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BlendeClicked, () => SetVisible(false));
    }

    void SetVisible(bool isVisible)
    {
        View.animation.GiveWay(isVisible);
        ViewModel.IsDropDownVisible = isVisible;
        ViewModel.VisibleState.Value = TarnhookStateSwitch.Get(isVisible);
    }
}
