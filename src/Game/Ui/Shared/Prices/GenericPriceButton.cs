using Tarnhook.Content;

namespace Tarnhook.Ui.Shared;

/// <summary>A button with a price on it.</summary>
public sealed class GenericPriceButtonView : BaseView<PriceElementUpdatableModel>
{
    public required GenericPriceElement priceElement;
    public required TkButton button;

    public OrderedDelegate OnButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnButtonClicked.Invoke);
    }

    protected override void OnModelChanged(PriceElementUpdatableModel? oldModel, PriceElementUpdatableModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        priceElement.Setup(newModel);
    }
}
