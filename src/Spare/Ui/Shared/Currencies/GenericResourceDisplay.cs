using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>A tap leads to where more of the resource can be had.</summary>
public sealed class GenericResourceDisplayController
    : BaseViewModelController<
        GenericResourceDisplayView,
        ResourceModel,
        GenericResourceDisplayModel,
        GenericPriceButtonContext
    >
{
    protected override GenericResourceDisplayModel CreateViewModel() => Model is null ? new() : new(Model);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ViewModel.NotifyChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ButtonTapped, () => Context.Game.ShopManager.OpenResourcePopup(Model.Id));
    }
}
