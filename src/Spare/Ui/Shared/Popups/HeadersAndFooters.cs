using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>The two lines at the head of a window.</summary>
public readonly partial record struct HeaderModel(TextParams Title, TextParams Subtitle) : IModel;

/// <summary>A title, a line below it and a close button.</summary>
public sealed class HeaderView : BaseView<HeaderModel>
{
    public required Label titleText;
    public required Label subtitleText;
    public required TkButton closeButton;

    public OrderedDelegate CloseButtonClicked { get; } = new();

    public static void UpdateText(Label text, TextParams shown) => text.SetupWithTextParams(shown);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }

    protected override void OnModelChanged(HeaderModel oldModel, HeaderModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        UpdateText(titleText, newModel.Title);
        UpdateText(subtitleText, newModel.Subtitle);
    }
}
