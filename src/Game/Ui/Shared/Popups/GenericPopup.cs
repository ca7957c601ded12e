/*
 * Puts a question to the player and answers Ok or Cancel. One class is both model and view model
 * here, so the controller hands the opener's object on to the view. The controller presets Cancel,
 * and the OK click alone changes that before it leaves the state. The no button raises the same
 * event as the corner button, so it needs no handler in the controller. PopupRows adds the centred
 * row in which the buttons stand.
 */
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A question that the player says yes to, or not.</summary>
public sealed class GenericPopupViewModel : UpdatableModel
{
    /// <summary>As it is shown.</summary>
    public string? Title { get; set; }

    /// <summary>A key.</summary>
    public string? Description { get; set; }
    /// <summary>
    /// A model that sets neither flag gets a corner button but no "no" button, so there is still a
    /// visible way to decline.
    /// </summary>
    public bool ShowCloseButton { get; set; } = true;
    public bool ShowNoButton { get; set; }
}

public enum GenericPopupResult
{
    /// <summary>
    /// The enum's default is the no, so a result that was never set cannot read as a yes.
    /// </summary>
    Cancel = 0,
    Ok = 1,
}

/// <summary>
/// <c>await Context.ChangeState&lt;GenericPopupState, GenericPopupViewModel&gt;(new() { … }).WaitForResult&lt;GenericPopupResult&gt;()</c>
/// </summary>
public sealed class GenericPopupState
    : BaseWindowState<
        GenericPopupState,
        GenericPopupController,
        GenericPopupView,
        GenericPopupViewModel,
        GenericPopupViewModel,
        BaseContext
    >,
        IPopup;

/// <summary>Whatever closes the popup but its OK means no.</summary>
public sealed class GenericPopupController
    : BaseMainController<GenericPopupView, GenericPopupViewModel, GenericPopupViewModel, BaseContext>
{
    /// <summary>
    /// Nothing is copied: both type arguments name the same class, and the view reads the model
    /// itself.
    /// </summary>
    protected override GenericPopupViewModel CreateViewModel() => Model;

    public override void Setup(GenericPopupViewModel model)
    {
        base.Setup(model);
        // Preset so that the corner and the no button need not set anything; they just close.
        Result = GenericPopupResult.Cancel;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OkClicked, OnOkClicked);
    }

    void OnOkClicked()
    {
        // Must come before the return to the previous state, or the popup would go with the preset
        // Cancel.
        Result = GenericPopupResult.Ok;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="GenericPopupViewModel"/>
public sealed class GenericPopupView : TkMainUpdatableView<GenericPopupViewModel>
{
    public required Label title;
    public required PhraselText description;
    public required TkButton okButton;
    public required TkButton noButton;

    public OrderedDelegate OkClicked { get; } = new();

    [Window(typeof(GenericPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<GenericPopupView> Window = new(
        "popups/generic",
        ui =>
        {
            ui.Place(Fill);
            var popup = ui.QuestionWindow(Centre(900, 440));
            var buttons = popup.ButtonRow(Bottom(92).Up(40));
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                description = popup.Phrase(Fill.Inset(60, 70, 60, 160), Skin.Text.Body.Sized(36)),
                noButton = buttons.Button(Centre(320, 92), Skin.Blue, "no"),
                okButton = buttons.Button(Centre(320, 92), Skin.Green, "ok"),
            };
        }
    )
    {
        // Shows the difference between the two texts: the title is translated before it is passed
        // in, the description goes in as a key.
        Example = view =>
            view.Setup(
                new()
                {
                    Title = Phrasel.GetPhrasel("goToShopSoftCurrencyTitle"),
                    Description = "goToShopSoftCurrencyDescription",
                    ShowNoButton = true,
                }
            ),
    };

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        // A null title becomes empty text, which also clears the one that stood there before.
        title.Text = Model.Title ?? "";
        description.Setup(Model.Description ?? "");
        CanClose = Model.ShowCloseButton;
        // A hidden button takes no room in the row, so OK then stands alone in the middle.
        noButton.Node.Active = Model.ShowNoButton;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, OkClicked.Invoke);
        // Saying no is the same as pressing the corner: the Result keeps its preset Cancel.
        Listen(noButton.OnClick, CloseButtonClicked.Invoke);
    }
}

/// <summary>Rows in popups.</summary>
public static class PopupRows
{
    extension(INode ui)
    {
        /// <summary>Buttons side by side in the middle; those that are hidden take no room.</summary>
        public Node ButtonRow(At at)
        {
            var row = ui.Child(at, "Buttons");
            // Centres the buttons as a group. Two of 320 with the gap of 36 take up 676; when one
            // is hidden, the other moves to the middle.
            row.Add(new HorizontalGroup { Spacing = 36, Align = new(.5f, .5f) });
            return row;
        }
    }
}
