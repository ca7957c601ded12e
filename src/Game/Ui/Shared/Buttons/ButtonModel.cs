using Tarnhook.Content;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>The colours that a button can be told to have. Their names are the looks of its colour switch.</summary>
public enum ButtonColorType
{
    Green = 0,
    Gray = 1,
    Red = 2,
    Blue = 3,
    Orange = 4,
}

/// <summary>One button of a popup: what it says, and what a click does.</summary>
public class ButtonModel : IModel
{
    /// <summary>Told with every click.</summary>
    public int Id { get; set; }

    /// <summary>As it is shown, not a key.</summary>
    public string? Title { get; set; }
    public ButtonColorType Color { get; set; }
    public Action? ClickAction { get; set; }

    /// <summary>Gets what the popup shows between its text and its buttons, and the button's id.</summary>
    public Action<IDynamicSimplePopupElement, int>? ClickActionWithDynamicElement { get; set; }

    /// <inheritdoc cref="TkButton.IsMain"/>
    public bool IsMain { get; set; }

    /// <summary>The button is grey while it is false; none for one that can always be pressed.</summary>
    public UpdatableModel<bool>? IsReady { get; set; }

    /// <summary>A click closes the popup.</summary>
    public bool BackToPreviousStateOnClick { get; set; } = true;

    public static ButtonModel GetGreenButton(int id, string titleKey, Action? clickAction = null) =>
        Make(id, titleKey, ButtonColorType.Green, clickAction);

    public static ButtonModel GetRedButton(int id, string titleKey, Action? clickAction = null) =>
        Make(id, titleKey, ButtonColorType.Red, clickAction);

    public static ButtonModel GetBlueButton(int id, string titleKey, Action? clickAction = null) =>
        Make(id, titleKey, ButtonColorType.Blue, clickAction);

    public static ButtonModel GetClaimButton(bool hasRewards, Action? clickAction) =>
        hasRewards ? GetGreenButton(0, "claim", clickAction) : GetBlueButton(0, "ok", clickAction);

    public static string GetButtonColorString(ButtonColorType color) =>
        Enum.IsDefined(color) ? color.ToString() : throw new ArgumentOutOfRangeException(nameof(color));

    static ButtonModel Make(int id, string titleKey, ButtonColorType color, Action? clickAction) =>
        new()
        {
            Id = id,
            Title = Phrasel.GetPhrasel(titleKey),
            Color = color,
            ClickAction = clickAction,
        };
}

/// <summary>A button that shows a price. It leaves its popup open: whoever takes the money closes it.</summary>
public class PriceButtonModel : ButtonModel
{
    public bool UseAlternativePrice { get; set; }
    public PriceContentModel? PriceContentModel { get; set; }
    public PriceElementUpdatableModel? PriceElementUpdatableModel { get; set; }

    public static PriceButtonModel GetPriceButton(PriceContentModel? price, Action? clickAction) =>
        GetPriceButton(0, price, false, clickAction);

    public static PriceButtonModel GetPriceButton(PriceElementUpdatableModel price, Action? clickAction) =>
        new()
        {
            Title = "",
            BackToPreviousStateOnClick = false,
            ClickAction = clickAction,
            PriceElementUpdatableModel = price,
        };

    public static PriceButtonModel GetPriceButton(
        int id,
        PriceContentModel? price,
        bool useAlternativePrice,
        Action? clickAction
    ) =>
        new()
        {
            Id = id,
            Title = "",
            BackToPreviousStateOnClick = false,
            ClickAction = clickAction,
            UseAlternativePrice = useAlternativePrice,
            PriceContentModel = price,
            PriceElementUpdatableModel = (useAlternativePrice ? price?.AlternativePrice : price?.DefaultPrice)
                is { } one
                ? new(one)
                : null,
        };
}
