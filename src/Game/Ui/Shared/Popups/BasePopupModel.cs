using System.Numerics;
using Tarnhook.Content;

namespace Tarnhook.Ui.Shared;

/// <summary>What a popup is for; its title plate tells.</summary>
public enum PopupType
{
    Info = 0,
    Dialog = 1,
    Critical = 2,
}

/// <summary>The id of a popup's button, and so the popup's result.</summary>
[Flags]
public enum PopupButtonType
{
    /// <summary>Closed without a button.</summary>
    None = 0,
    Ok = 1,
    Cancel = 2,
    Price = 4,
    FirstOption = 8,
    SecondOption = 16,
}

/// <summary>What a popup can show between its text and its buttons.</summary>
[Flags]
public enum DynamicContentType
{
    None = 0,
    BingoJoker = 1,
    DeleteAccount = 2,
    DeleteAccountConfirm = 4,
    AccountAlert = 8,
    GoogleAccountLoginRefuseConfirm = 16,
    InAppPurchaseRestoreTransaction = 32,
    InGameMessage = 64,
    StandaloneAccountLink = 128,
    ExternalLinkAccount = 512,
    EndOfDuelSeason = 1024,
}

/// <summary>An element that a popup shows between its text and its buttons, with its model.</summary>
public sealed record DynamicContentEntry(DynamicContentType contentType, IModel? contentModel = null);

/// <summary>One popup: its texts are shown as they are. A feature adds its own kinds in a file of its own.</summary>
public partial class BasePopupModel : IModel
{
    public string? Title { get; set; }
    public string? Description { get; set; }
    public bool ShowCloseButton { get; set; }

    /// <summary>Escape says no, where a press on the corner or on a plain "Cancel" would.</summary>
    public bool ClosesOnBack =>
        ShowCloseButton
        || Buttons?.Exists(button => button is { Id: (int)PopupButtonType.Cancel, ClickAction: null }) == true;

    /// <summary>From left to right; null for a popup without a footer.</summary>
    public List<ButtonModel>? Buttons { get; set; }
    public PopupType Type { get; set; }
    public DynamicContentEntry? DynamicContent { get; set; }
    public Vector3 CustomScale { get; set; } = Vector3.One;

    /// <param name="showCloseButton">For a button that leads elsewhere: the player may not want to go there.</param>
    public static BasePopupModel CreateOkPopupModel(
        string title,
        string description,
        PopupType type,
        string buttonId,
        bool showCloseButton = false
    ) =>
        new()
        {
            Title = title,
            Description = description,
            Type = type,
            ShowCloseButton = showCloseButton,
            Buttons = [MainOk(buttonId)],
        };

    public static BasePopupModel CreateOkCancelPopupModel(
        string title,
        string description,
        Action? okAction = null,
        Action? cancelAction = null
    ) =>
        new()
        {
            Title = title,
            Description = description,
            Type = PopupType.Dialog,
            Buttons =
            [
                ButtonModel.GetBlueButton((int)PopupButtonType.Cancel, "cancel", cancelAction),
                // Escape must not say yes where a no has its consequences.
                cancelAction is null
                    ? MainOk("ok", okAction)
                    : ButtonModel.GetGreenButton((int)PopupButtonType.Ok, "ok", okAction),
            ],
        };

    /// <summary>
    /// For whatever the player would lose by a yes, which is red. The hand may be on the space bar, which casts: it says no, as
    /// Enter and Escape do.
    /// </summary>
    public static BasePopupModel CreateLossPopupModel(
        string title,
        string description,
        Action? onYes = null,
        string yesId = "ok",
        string noId = "cancel"
    ) =>
        new()
        {
            Title = title,
            Description = description,
            Type = PopupType.Dialog,
            Buttons = LossButtons(ButtonModel.GetRedButton((int)PopupButtonType.Ok, yesId, onYes), noId),
        };

    static List<ButtonModel> LossButtons(ButtonModel yes, string noId = "cancel")
    {
        var stay = ButtonModel.GetGreenButton((int)PopupButtonType.Cancel, noId);
        stay.IsMain = true;
        return [yes, stay];
    }

    public static BasePopupModel CreateSimplePricePopupModel(
        string title,
        string description,
        PriceContentModel price,
        bool useAlternativePrice,
        Action? onClickOverride = null
    ) =>
        new()
        {
            Title = title,
            Description = description,
            Type = PopupType.Dialog,
            ShowCloseButton = true,
            Buttons =
            [
                PriceButtonModel.GetPriceButton(
                    (int)PopupButtonType.Price,
                    price,
                    useAlternativePrice,
                    onClickOverride
                ),
            ],
        };

    static ButtonModel MainOk(string titleKey, Action? action = null)
    {
        var button = ButtonModel.GetGreenButton((int)PopupButtonType.Ok, titleKey, action);
        button.IsMain = true;
        return button;
    }
}
