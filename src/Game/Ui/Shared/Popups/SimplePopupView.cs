namespace Tarnhook.Ui.Shared;

/// <summary>A window with a title and a close button.</summary>
public abstract class BaseMainPopupView<T>(Label titleText, TkButton closeButton) : BaseMainView<T>
    where T : BasePopupViewModel
{
    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }

    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Title is { } title)
            titleText.Text = title;
    }
}

/// <summary>The parts of a popup of the common kind.</summary>
public sealed record PopupParts(
    PopupPanel Panel,
    Label Description,
    Node Content,
    SimpleFooterView Footer,
    TarnhookStateSwitch Title,
    TarnhookStateSwitch HasContent,
    TarnhookStateSwitch HasButtons
);

/// <summary>A popup of the common kind: title, text, perhaps an element of its own, and a row of buttons.</summary>
public abstract class SimpleBasePopupView<T>(PopupParts parts)
    : BaseMainPopupView<T>(parts.Panel.Title, parts.Panel.Close)
    where T : BasePopupViewModel
{
    [States("Info", "Dialog", "Critical")]
    readonly TarnhookStateSwitch titleStateSwitch = parts.Title;

    [States("on", "off")]
    readonly TarnhookStateSwitch dynamicContentStateSwitch = parts.HasContent;

    [States("on", "off")]
    readonly TarnhookStateSwitch buttonsStateSwitch = parts.HasButtons;

    public SimpleFooterView FooterView => parts.Footer;

    /// <summary>The template that a feature has put at the address "popups/" and the name of the type.</summary>
    public ITemplate? GetDynamicContentPrefab(DynamicContentType type)
    {
        Templates.Collect(typeof(Game).Assembly);
        if (Templates.Find($"popups/{type}") is { } template)
            return template;
        Log.Error($"Dynamic content prefab for type {type} not found");
        return null;
    }

    public Node GetDynamicContentRoot() => parts.Content;

    public void StopButtons()
    {
        var buttons = new List<TkButton>();
        parts.Panel.All(buttons);
        buttons.ForEach(button => button.IsBusy = true);
    }

    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleStateSwitch.ChangeState(newModel.PopupType.ToString());
        dynamicContentStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.HasDynamicContent));
        parts.Description.Text = newModel.Description ?? "";
        // A content that says it all has the room to itself.
        parts.Description.Node.Active = !newModel.HasDynamicContent || parts.Description.Text.Length > 0;
        parts.Panel.Close.Node.Active = newModel.ShowCloseButton;
        parts.Footer.Setup(newModel.FooterModel);
        parts.Panel.Node.Scale = newModel.CustomScale;
        buttonsStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.FooterModel.ButtonsAdapter is not null));
    }
}

/// <inheritdoc/>
public sealed class SimpleMainPopupView(PopupParts parts) : SimpleBasePopupView<SimpleMainPopupViewModel>(parts);

/// <inheritdoc/>
public sealed class SimpleCriticalPopupView(PopupParts parts)
    : SimpleBasePopupView<SimpleCriticalPopupViewModel>(parts);
