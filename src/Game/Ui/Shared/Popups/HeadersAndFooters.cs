namespace Tarnhook.Ui.Shared;

/// <summary>A text with its colour, or none.</summary>
public readonly record struct TextParams(string Text, Colour Color, bool Enabled)
{
    public TextParams(string text)
        : this(text, Colour.White, true) { }
}

/// <summary>The buttons at the foot of a window.</summary>
public class FooterModel : IModel
{
    public Adapter? ButtonsAdapter { get; set; }
}

/// <summary>A row of buttons, with a template for each type of button.</summary>
public abstract class BaseFooterView<TModel> : BaseView<TModel>
    where TModel : FooterModel
{
    /// <summary>One entry can serve several types.</summary>
    public IReadOnlyList<(PopupButtonType Id, ITemplate Template)> buttonTemplates = [];
    public required ViewContainer buttonsContainer;

    public ITemplate? ButtonPrefabForType(PopupButtonType type)
    {
        foreach (var (id, template) in buttonTemplates)
            if ((id & type) != 0)
                return template;
        Log.Error($"Button prefab for type {(int)type} not found");
        return null;
    }

    protected override void OnModelChanged(TModel? oldModel, TModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        buttonsContainer.Setup(newModel.ButtonsAdapter);
    }
}

/// <inheritdoc/>
public sealed class SimpleFooterView : BaseFooterView<FooterModel>;

/// <summary>Buttons, each made from the template of its id.</summary>
public class ButtonAdapter : BaseAdapter
{
    readonly IReadOnlyDictionary<int, ITemplate> templates;
    readonly List<ButtonModel> models;
    readonly Action<int>? onButtonClickAction;

    public ButtonAdapter(
        IReadOnlyDictionary<int, ITemplate> templates,
        IEnumerable<ButtonModel> models,
        Action<int>? onButtonClickAction
    )
    {
        this.templates = templates;
        // One whose template is missing is left out; the others still work.
        this.models = [.. models.Where(m => templates.ContainsKey(m.Id))];
        this.onButtonClickAction = onButtonClickAction;
    }

    /// <summary>One template for buttons that all have the id 0.</summary>
    public ButtonAdapter(
        Template<ButtonElement> template,
        IEnumerable<ButtonModel> models,
        Action<int>? onButtonClickAction = null
    )
        : this(new Dictionary<int, ITemplate> { [0] = template }, models, onButtonClickAction) { }

    public override int Count => models.Count;

    public override int GetType(int position) => models[position].Id;

    public override ITemplate GetPrefabForType(int type) => templates[type];

    public override void Setup(Node element, int position)
    {
        base.Setup(element, position);
        var button = element.Get<IBaseButtonElement>()!;
        button.ButtonClick.Add(OnClick);
        button.SetupButton(models[position]);
    }

    public override void Release(Node element, int position)
    {
        base.Release(element, position);
        element.Get<IBaseButtonElement>()!.ButtonClick.Remove(OnClick);
    }

    void OnClick(int id) => onButtonClickAction?.Invoke(id);
}
