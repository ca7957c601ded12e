/*
 * Binds buttons to models: colour, readiness, text or price come from the model, and clicks go
 * back to it. SetupButton checks the type of the model and hands it to Setup; OnModelChanged then
 * renews the look and the click listener, and SetupObserver follows the model's readiness. The two
 * sealed classes call the base first and add only their text or price.
 */
namespace Tarnhook.Ui.Shared;

/// <summary>A button that shows a model, whatever kind of button that is.</summary>
public interface IBaseButtonElement
{
    /// <summary>Tells the id of the model.</summary>
    OrderedDelegate<int> ButtonClick { get; }
    bool ButtonEnabled { get; set; }
    void SetInteractable(bool interactable);
    void SetupButton(IModel model);
}

/// <summary>Shows the colour of a button's model and passes its clicks on.</summary>
public abstract class BaseButtonElement<TModel> : BaseElement<TModel>, IBaseButtonElement
    where TModel : ButtonModel
{
    public required TkButton button;

    [States("Green", "Gray", "Red", "Blue", "Orange")]
    public StateSwitchPro? buttonColorStateSwitch;

    /// <summary>The colour stays as it is, whatever the model says.</summary>
    public bool ignoreAutoRecolorFromModel;

    public OrderedDelegate<int> ButtonClick { get; set; } = new();

    public TkButton Button => button;

    /// <summary>A disabled button is grey.</summary>
    public bool ButtonEnabled
    {
        get => button.Interactable;
        set
        {
            // The same value again does nothing, not even to the colour.
            if (button.Interactable == value)
                return;
            button.Interactable = value;
            UpdateButtonColor();
        }
    }

    /// <summary>
    /// What the layout said, noted at the first model, before button.IsMain is overwritten. If the
    /// layout says no, a main model makes the button main and the next plain one takes that back.
    /// </summary>
    bool? isMain;

    /// <summary>
    /// Unlike ButtonEnabled, this leaves the colour as it is.
    /// </summary>
    public void SetInteractable(bool interactable) => button.Interactable = interactable;

    public void SetupButton(IModel model)
    {
        // A model of another kind is only logged, and the element keeps the one it has.
        if (model is TModel fitting)
            Setup(fitting);
        else
            Log.Error($"Model is not of type {typeof(TModel).Name}");
    }

    public void ForceButtonColor(string color) => buttonColorStateSwitch.Live?.ChangeState(color);

    public void UpdateButtonColor() =>
        ForceButtonColor(
            ButtonModel.GetButtonColorString(
                button.Interactable && Model is not null ? Model.Color : ButtonColorType.Gray
            )
        );

    protected override void OnModelChanged(TModel? oldModel, TModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The listener is taken off before it is added again below; otherwise a button given three
        // models would answer one click three times.
        if (oldModel is not null)
            button.OnClick.RemoveListener(OnClick);
        if (!ignoreAutoRecolorFromModel)
            UpdateButtonColor();
        button.OnClick.AddListener(OnClick);
        // What the layout says holds for whatever the button shows.
        isMain ??= button.IsMain;
        button.IsMain = isMain.Value || newModel.IsMain;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Without IsReady the button stays as enabled as it was. With it, the change goes through
        // ButtonEnabled, so the colour follows.
        if (Model.IsReady is { } isReady)
            ModelObserver.Observe(isReady, ready => ButtonEnabled = ready);
    }

    void OnClick()
    {
        // A listener of ButtonClick may give this element another model. The action that runs
        // afterwards must still be that of the model clicked.
        var clicked = Model;
        ButtonClick.Invoke(clicked.Id);
        clicked.ClickAction?.Invoke();
    }
}

/// <summary>A button with a text.</summary>
public sealed class ButtonElement : BaseButtonElement<ButtonModel>
{
    public Label? text;

    protected override void OnModelChanged(ButtonModel? oldModel, ButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (text.Live is { } label)
            label.Text = newModel.Title ?? "";
    }
}

/// <summary>A button with a price.</summary>
public sealed class PriceButtonElement : BaseButtonElement<PriceButtonModel>
{
    public required GenericPriceElement priceElement;

    public GenericPriceElement PriceElement => priceElement;

    protected override void OnModelChanged(PriceButtonModel? oldModel, PriceButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Without a price the element is hidden, so the price of an earlier model does not stay in
        // sight.
        priceElement.Node.Active = newModel.PriceElementUpdatableModel is not null;
        if (newModel.PriceElementUpdatableModel is { } price)
            priceElement.Setup(price);
    }
}
