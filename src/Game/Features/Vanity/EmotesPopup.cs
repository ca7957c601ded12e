/*
 * Offers emotes in a popup, pictures above and texts below, and returns the chosen one as the
 * window's result. The model splits the emotes by whether they have a graphic, and the view gives
 * each group its own list and fits the frame to them. A press travels from the element through the
 * view's Picked to the controller, which stores the result and closes the window.
 */
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

/// <summary>The emotes to choose from.</summary>
public sealed class EmotesPopupModel(IReadOnlyList<VanityItemModel> emotes) : IModel
{
    /// <summary>
    /// Together with GetTextEmotes this covers each emote exactly once. Pictures are sorted by
    /// Order, texts stay in the order given.
    /// </summary>
    public IEnumerable<VanityItemModel> GetIconEmotes() =>
        emotes.Where(emote => emote.Graphic is not null).OrderBy(emote => emote.Order);

    public IEnumerable<VanityItemModel> GetTextEmotes() => emotes.Where(emote => emote.Graphic is null);
}

/// <summary>Lets the player pick an emote: that is the window's result.</summary>
public sealed class EmotesPopupState
    : BaseWindowState<EmotesPopupState, EmotesPopupController, EmotesPopupView, EmotesPopupModel, TarnhookContext>,
        IPopup;

/// <inheritdoc cref="EmotesPopupState"/>
public sealed class EmotesPopupController : BaseMainController<EmotesPopupView, EmotesPopupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Picked, OnPicked);
    }

    void OnPicked(VanityItemModel emote)
    {
        // Set before going back, so that the result is there when the window closes.
        Result = emote;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="EmotesPopupState"/>
public sealed class EmotesPopupView : TkMainView<EmotesPopupModel>
{
    /// <summary>
    /// Row is both the side of a picture's cell and the height that a row adds to the frame.
    /// </summary>
    const float Width = 1000,
        Height = 760,
        Row = 152;

    /// <summary>
    /// The list is 1000 - 2 * 40 = 920 wide and six cells take 6 * 152 = 912. Change it together
    /// with Width, Row or the insets.
    /// </summary>
    const int InRow = 6;

    public required ViewContainer iconEmotesContainer;
    public required ViewContainer textEmotesContainer;
    public required Node frame;

    /// <summary>
    /// Joins the presses of both lists, so the controller listens in one place.
    /// </summary>
    public OrderedDelegate<VanityItemModel> Picked { get; } = new();

    protected override void OnModelChanged(EmotesPopupModel? oldModel, EmotesPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var icons = newModel.GetIconEmotes().ToList();
        iconEmotesContainer.Setup(List(IconEmoteElement.Element, icons));
        var words = newModel.GetTextEmotes().ToList();
        textEmotesContainer.Setup(List(TextEmoteElement.Element, words));
        // The text list begins 460 down, below the end of the shortened frame, so it is switched
        // off when empty.
        textEmotesContainer.Node.Active = words.Count > 0;
        // Without texts the frame shrinks to 150 + 152 = 302 for up to six pictures and to 150 +
        // 304 = 454 for more. It never counts more than two rows, so 13 pictures also give 454.
        frame.SetSize(Width, words.Count > 0 ? Height : 150 + (icons.Count > InRow ? 2 : 1) * Row);
    }

    /// <summary>
    /// Hands the view's Picked to each element. The cast demands that the template builds a
    /// BaseEmoteElement; any other element would throw.
    /// </summary>
    Adapter List(ITemplate template, IEnumerable<VanityItemModel> emotes) =>
        new TkUniformListAdapter<VanityItemModel>(template, emotes).WithAction(element =>
            ((BaseEmoteElement)element).Picked = Picked.Invoke
        );

    [Window(typeof(EmotesPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<EmotesPopupView> Window = new(
        "looks/emotes",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(Width, Height), "emotes.title", head: Ground.Deck, thing: "chat");
            return new()
            {
                closeButton = popup.Close,
                frame = popup.Node,
                iconEmotesContainer = popup.List(Top(330).Inset(40, 84, 40, 0), Flow.Grid(Row, Row)),
                textEmotesContainer = popup.List(Top(260).Inset(40, 460, 40, 0), Flow.Grid(306, 80)),
            };
        }
    )
    {
        Open = Examples.In(game => game.VanityItemManager.OpenEmotesPopup(game.VanityItemManager.OwnedGraphicalEmotes)),
    };
}

/// <summary>An emote that can be picked.</summary>
public abstract class BaseEmoteElement : BaseElement<VanityItemModel>
{
    public required TkButton button;

    /// <summary>
    /// Filled in by the list's adapter; until then a press does nothing.
    /// </summary>
    public Action<VanityItemModel>? Picked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Model and Picked are read at the press, so an element that has been given another emote
        // reports the new one.
        Listen(button.OnClick, () => Picked?.Invoke(Model));
    }
}

/// <summary>A picture that says it.</summary>
public sealed class IconEmoteElement : BaseEmoteElement
{
    public required IconElementCanvas iconElement;

    public static readonly Template<IconEmoteElement> Element = new(
        "looks/icon-emote",
        ui =>
        {
            // Leaves a gap of 12 in a cell of 152.
            ui.Place(Centre(140, 140));
            var tile = ui.Tile(Fill, Skin.Tile);
            return new() { button = tile, iconElement = tile.IconElement(Fill.Inset(12, 12, 12, 12)) };
        }
    );

    protected override void OnModelChanged(VanityItemModel? oldModel, VanityItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        iconElement.Setup(newModel.IconModel.Value);
    }
}

/// <summary>A few words.</summary>
public sealed class TextEmoteElement : BaseEmoteElement
{
    public required PhraselText text;

    public static readonly Template<TextEmoteElement> Element = new(
        "looks/text-emote",
        ui =>
        {
            // In a cell of 306 by 80 this leaves gaps of 8 and 12.
            ui.Place(Centre(298, 68));
            var tile = ui.Tile(Fill, Skin.Tile);
            return new() { button = tile, text = tile.Phrase(Fill.Inset(14, 0, 14, 0), Skin.Text.Value.Sized(28)) };
        }
    );

    protected override void OnModelChanged(VanityItemModel? oldModel, VanityItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        text.Setup(newModel.TranslationId ?? "");
    }
}
