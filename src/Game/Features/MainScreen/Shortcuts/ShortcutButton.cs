/*
 * Shows a strip with a sentence, a picture and a button, and takes the player to a target when the
 * button is pressed. The design content is wrapped in a model, the controller turns that into
 * texts, an icon entry and an on or off state, and the view writes these into its widgets. A press
 * goes the other way, from the button through the view's delegate to the controller, which hands
 * the shortcut to the game's ShortcutManager. Without content the strip is off.
 */
using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The services of a window with a <see cref="ShortcutButtonView"/>.</summary>
public sealed class ShortcutContext : TarnhookContext;

/// <summary>A button that leads somewhere, as the design has it.</summary>
public sealed class ShortcutButtonContentModel(ShortcutButtonProto proto)
{
    public string PhraselId => proto.phraselId;
    public string ButtonPhraselId => proto.buttonPhraselId;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    /// <summary>
    /// Built once with the content, so each press opens the same instance. Whoever wants to add
    /// parameters has to take a copy, as SetParameter changes the shortcut itself.
    /// </summary>
    public ShortcutContentModel Shortcut { get; } = new(proto.shortcut);
}

/// <param name="ContentModel">None where there is no such button now.</param>
public sealed record ShortcutButtonModel(ShortcutButtonContentModel? ContentModel) : IModel
{
    public bool HasContent => ContentModel is not null;
}

public sealed record ShortcutButtonViewModel : IModel
{
    /// <summary>"on" or "off".</summary>
    public string VisibilityState { get; init; } = TarnhookStateSwitch.Get(false);
    public string Translation { get; init; } = "";
    public string ButtonTranslation { get; init; } = "";
    public ILoadEntry Icon { get; init; } = LoadEntry.EmptyLoadEntry;
}

/// <summary>
/// A sentence, a picture and a button that leads somewhere:
/// <c>SetupChild(new ShortcutButtonController(), View.shortcut, new ShortcutButtonModel(machine.Shortcut))</c>.
/// </summary>
public sealed class ShortcutButtonController
    : BaseViewModelController<ShortcutButtonView, ShortcutButtonModel, ShortcutButtonViewModel, ShortcutContext>
{
    /// <summary>
    /// Texts are looked up here, so the view handles no keys. Without content the defaults of the
    /// view model stand: off, no texts and the empty icon entry.
    /// </summary>
    protected override ShortcutButtonViewModel CreateViewModel() =>
        Model.ContentModel is { } content
            ? new()
            {
                VisibilityState = TarnhookStateSwitch.Get(true),
                Translation = Phrasel.GetPhrasel(content.PhraselId),
                ButtonTranslation = Phrasel.GetPhrasel(content.ButtonPhraselId),
                Icon = content.Icon.ToDefaultEntry(),
            }
            : new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ShortcutClicked, OnShortcutClicked);
    }

    /// <summary>
    /// The model is read at the moment of the press. Without content Open gets null and returns at
    /// once. No onFail is given, so a target that an opener refuses is explained in a toast.
    /// </summary>
    void OnShortcutClicked() => Context.Game.ShortcutManager.Open(Model.ContentModel?.Shortcut);
}

/// <inheritdoc cref="ShortcutButtonController"/>
public sealed class ShortcutButtonView : BaseView<ShortcutButtonViewModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch visibilityStateSwitch;
    public required Label text;
    public required Label buttonText;
    public required LoadableImage icon;
    public required TkButton button;

    public OrderedDelegate ShortcutClicked { get; } = new();

    protected override void OnModelChanged(ShortcutButtonViewModel? oldModel, ShortcutButtonViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Coming in is blended, going out is done at once: a model without content brings empty
        // texts and the empty icon entry, and during a fade the emptied strip would be seen.
        var isThere = newModel.VisibilityState == TarnhookStateSwitch.Get(true);
        if (isThere)
            visibilityStateSwitch.ChangeState(newModel.VisibilityState);
        else
            visibilityStateSwitch.ChangeStateImmediately(newModel.VisibilityState);
        text.Text = newModel.Translation;
        buttonText.Text = newModel.ButtonTranslation;
        icon.Setup(newModel.Icon);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, ShortcutClicked.Invoke);
    }

    /// <summary><c>popup.Put(ShortcutButtonView.Element, Bottom(96).Wide(640))</c></summary>
    public static readonly Template<ShortcutButtonView> Element = new(
        "shared/shortcut-button",
        ui =>
        {
            ui.Place(Centre(640, 96));
            var strip = ui.Panel(Fill, Skin.Small).Node;
            // Across the 640 of the strip the icon ends at 20 + 64 = 84 and the text starts at
            // 100; the button takes 220 + 14 = 234 from the right and the text stops at 250. That
            // leaves a gap of 16 on either side and 290 for the sentence, so a wider button needs
            // a larger inset, too.
            var button = strip.Button(Right(220).High(68).Along(-14), Skin.Blue);
            return new()
            {
                icon = strip.Image(Left(64).High(64).Along(20)),
                text = strip.Text(Fill.Inset(100, 8, 250, 8), Skin.Text.Value.Sized(30).ToLeft with { Wrap = true }),
                button = button,
                buttonText = button.Text(Fill.Inset(14, 0, 14, 5), Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)),
                visibilityStateSwitch = ui.Switch("on", "off").Show(strip, "on").Blend(.2f, Curve.EaseOut),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new()
                {
                    VisibilityState = TarnhookStateSwitch.Get(true),
                    Translation = Texts.Get("mainScreen.freePack.explained"),
                    ButtonTranslation = Texts.Get("mainScreen.cast"),
                    Icon = LoadEntry.CreateFromResource("icons/gift"),
                }
            ),
    };
}
