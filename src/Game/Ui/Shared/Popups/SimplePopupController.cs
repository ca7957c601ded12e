using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>What a popup shows.</summary>
public class BasePopupViewModel : IModel
{
    public string? Title { get; set; }
    public string? Description { get; set; }
    public PopupType PopupType { get; set; }
    public bool ShowCloseButton { get; set; }
    public FooterModel FooterModel { get; set; } = new();
    public bool HasDynamicContent { get; set; }
    public Vector3 CustomScale { get; set; } = Vector3.One;
}

/// <inheritdoc/>
public sealed class SimpleMainPopupViewModel : BasePopupViewModel;

/// <inheritdoc/>
public sealed class SimpleCriticalPopupViewModel : BasePopupViewModel;

/// <summary>An element that a popup shows between its text and its buttons.</summary>
public interface IDynamicSimplePopupElement
{
    void SetupElement(IModel? model);
}

/// <summary>Builds the footer of a popup, and closes it with the clicked button as its result.</summary>
public abstract class SimpleBasePopupController<TView, TViewModel>
    : BaseMainController<TView, BasePopupModel, TViewModel, TarnhookContext>
    where TView : SimpleBasePopupView<TViewModel>
    where TViewModel : BasePopupViewModel, new()
{
    IDynamicSimplePopupElement? dynamicPopupElement;

    protected override TViewModel CreateViewModel()
    {
        var shown = base.CreateViewModel();
        if (Model is null)
            return shown;
        shown.Title = Model.Title;
        shown.Description = Model.Description;
        shown.PopupType = Model.Type;
        shown.FooterModel = new() { ButtonsAdapter = CreateButtonsAdapter(Model) };
        shown.ShowCloseButton = Model.ShowCloseButton;
        shown.HasDynamicContent = Model.DynamicContent is not null;
        shown.CustomScale = Model.CustomScale;
        dynamicPopupElement = null;
        if (Model.DynamicContent is { } entry)
            CreateDynamicContentElement(entry);
        return shown;
    }

    protected virtual ButtonAdapter? CreateButtonsAdapter(BasePopupModel model)
    {
        if (model.Buttons is null || View is null)
            return null;
        // The only way out is open to the keyboard, too.
        if (!model.ClosesOnBack && model.Buttons is [var only])
            only.IsMain = true;
        var templates = new Dictionary<int, ITemplate>();
        foreach (var button in model.Buttons)
            if (View.FooterView.ButtonPrefabForType((PopupButtonType)button.Id) is { } template)
                templates.TryAdd(button.Id, template);
            else
                Log.Error($"Prefab for button type {button.Id} not found");
        return new(templates, model.Buttons, OnButtonClick);
    }

    protected virtual void CreateDynamicContentElement(DynamicContentEntry entry)
    {
        if (View?.GetDynamicContentPrefab(entry.contentType) is not { } template)
            return;
        if (template.Make(View.GetDynamicContentRoot()) is IDynamicSimplePopupElement element)
        {
            dynamicPopupElement = element;
            element.SetupElement(entry.contentModel);
        }
        else
            Log.Error($"DynamicContentPrefab {entry.contentType} does not implement IDynamicSimplePopupElement");
    }

    protected virtual void OnButtonClick(int buttonId)
    {
        Result = (PopupButtonType)buttonId;
        if (Model.Buttons?.Find(b => b.Id == buttonId) is not { } button)
        {
            Log.Error($"Button with id {buttonId} not found in model");
            return;
        }
        if (button.BackToPreviousStateOnClick)
        {
            // A second finger cannot choose something else while the popup closes.
            View.StopButtons();
            Context.GoBackToPreviousState();
        }
        if (dynamicPopupElement is { } element)
            button.ClickActionWithDynamicElement?.Invoke(element, buttonId);
        if (button is PriceButtonModel { ClickAction: null } price)
            DefaultPriceButtonAction(price);
    }

    /// <summary>Pays, or leads to where the player can get what is missing.</summary>
    protected virtual void DefaultPriceButtonAction(PriceButtonModel button)
    {
        if (button.PriceContentModel is { } price)
            Game.Instance.ShopManager.CheckResourcesFromPopup(price, button.UseAlternativePrice);
    }
}

/// <inheritdoc/>
public sealed class SimpleMainPopupController
    : SimpleBasePopupController<SimpleMainPopupView, SimpleMainPopupViewModel>;

/// <inheritdoc/>
public sealed class SimpleCriticalPopupController
    : SimpleBasePopupController<SimpleCriticalPopupView, SimpleCriticalPopupViewModel>;
