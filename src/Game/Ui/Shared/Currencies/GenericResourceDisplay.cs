using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>A resource of the wallet with its picture.</summary>
public sealed class GenericResourceDisplayModel : UpdatableModel
{
    public GenericResourceDisplayModel() { }

    public GenericResourceDisplayModel(ResourceModel resource)
    {
        ResourceModel = resource;
        ResourceIcon = LiveContent.GetResourcePackElement(resource.Id)?.LargeIcon?.ToDefaultEntry();
    }

    public ILoadEntry? ResourceIcon { get; }
    public ResourceModel? ResourceModel { get; }
}

/// <summary>How much there is, on a button.</summary>
public sealed class GenericResourceDisplayView : BaseUpdatableView<GenericResourceDisplayModel>
{
    public required Label resourceAmountText;
    public required TkButton button;
    public required LoadableImage icon;

    public OrderedDelegate ButtonTapped { get; } = new();

    public override void OnModelUpdated() =>
        resourceAmountText.Text = (Model.ResourceModel?.Amount ?? 0).ToString(CultureInfo.CurrentCulture);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, ButtonTapped.Invoke);
    }

    protected override void OnModelChanged(GenericResourceDisplayModel? oldModel, GenericResourceDisplayModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.ResourceIcon);
    }
}
