using Tarnhook.Content;
using Tarnhook.Features.Shop;

namespace Tarnhook.Ui.Shared;

/// <summary>What is bought, and what happens when the player can or cannot pay.</summary>
public sealed class GenericPriceButtonModel : IModel
{
    public required PriceElementUpdatableModel PriceElementUpdatableModel { get; init; }

    /// <summary>Gets the price that is to be paid.</summary>
    public Action<SinglePriceContentModel>? OnResourceCheckOK { get; init; }
    public Action? OnResourceCheckFail { get; init; }
    public ShopEnterModel? ShopEnterModel { get; init; }
}

/// <summary>Gives a price button the shop that looks into the wallet.</summary>
public sealed class GenericPriceButtonContext : TarnhookContext;

/// <summary>A click looks whether the player can pay, before anything is bought.</summary>
public sealed class GenericPriceButtonController
    : BaseViewModelController<
        GenericPriceButtonView,
        GenericPriceButtonModel,
        PriceElementUpdatableModel,
        GenericPriceButtonContext
    >
{
    protected override PriceElementUpdatableModel CreateViewModel() => Model?.PriceElementUpdatableModel ?? new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnButtonClicked, OnButtonClicked);
    }

    void OnButtonClicked()
    {
        if (ViewModel.SinglePriceContentModel is { } price)
            Context.Game.ShopManager.CheckResources(
                new PriceContentModel(price),
                Model.OnResourceCheckOK,
                Model.OnResourceCheckFail,
                Model.ShopEnterModel
            );
    }
}
