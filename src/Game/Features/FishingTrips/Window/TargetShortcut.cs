/*
 * Gives a task a button that leads to where it can be done, or sends the boat to it once it is
 * completed. The view comes in two templates, a wide one with words and a round one with an icon
 * alone, and both follow the same target model: each update chooses the colour state, the words
 * and the icon anew. The controller handles the click and hands the view's tooltip to the shortcut
 * manager. Example builds the sample task that previews in this namespace share.
 */
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>
/// Of a task that is done it sends the boat there, of any other it leads to where it can be done. Its colour says which:
/// green, or orange for play against others, or blue.
/// </summary>
public sealed class FishingTripTargetShortcutView : BaseView<FishingTripTargetModel>
{
    public const string GREEN_SHORTCUT_STATE = "green";
    public const string ORANGE_SHORTCUT_STATE = "orange";
    public const string BLUE_SHORTCUT_STATE = "blue";

    public required TkButton shortcutButton;

    [States(GREEN_SHORTCUT_STATE, ORANGE_SHORTCUT_STATE, BLUE_SHORTCUT_STATE)]
    public required TarnhookStateSwitch shortcutButtonStateSwitch;

    /// <summary>Where the button has room for words.</summary>
    public PhraselText? word;
    public required LoadableImage icon;

    /// <summary>
    /// Completion is asked first, so a finished task against other players is green and no longer
    /// orange: the click now sails instead of opening the match.
    /// </summary>
    public static string StateOf(FishingTripTargetModel target) =>
        target.IsCompleted ? GREEN_SHORTCUT_STATE
        : ShortcutHelper.IsPvPShortcut(target.Shortcut) ? ORANGE_SHORTCUT_STATE
        : BLUE_SHORTCUT_STATE;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // The model object stays the same while its progress changes, so the look has to follow
        // its updates and not just its replacement.
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    void OnModelUpdated()
    {
        shortcutButtonStateSwitch.ChangeState(StateOf(Model));
        // This is asked after completion in both choices below, so words and icon agree: a
        // finished task shows "trip.go" with the boat even if its shortcut is MAINSCREEN.
        bool leadsToWater = Model.Shortcut.Type == ShortcutType.MAINSCREEN;
        // Round leaves word unset, and the assignment is skipped when Live gives null, so one
        // method serves both templates.
        word.Live?.TranslationId =
            Model.IsCompleted ? "trip.go"
            : leadsToWater ? "trip.fish"
            : "trip.way";
        // The icon knows one case more than the words: a task against others gets the duel icon,
        // yet shares "trip.way" with the remaining shortcuts.
        icon.Setup(
            LoadEntry.CreateFromResource(
                Model.IsCompleted ? "icons/boat"
                : leadsToWater ? "icons/cast"
                : ShortcutHelper.IsPvPShortcut(Model.Shortcut) ? "icons/duel"
                : "icons/right"
            )
        );
    }

    /// <summary>Says why the way is closed now.</summary>
    public void ShowTooltip()
    {
        // The helper returns finished text, so it must not be looked up as a phrase key again.
        var tooltip = TooltipModel.CreateWithText(
            shortcutButton,
            ShortcutHelper.GetTooltipTextOnGoalFail(Model.Shortcut),
            isPhraselText: false
        );
        ControlAccess?.Overlay?.ShowTooltip(tooltip, nonBlocking: true);
    }

    /// <summary>With words, 86 high.</summary>
    public static readonly Template<FishingTripTargetShortcutView> Wide = new(
        "trips/shortcut",
        ui =>
        {
            ui.Place(Centre(240, 86));
            var button = ui.Button(Fill, Skin.Blue);
            var row = button.Child(Fill.Inset(18, 0, 18, 4), "Caption");
            // The group sets the width and height of its children, which places icon and word side
            // by side and centred, however long the translated word is.
            row.Add(
                new HorizontalGroup
                {
                    Spacing = 8,
                    Align = new(.5f, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var icon = row.Image(Fill);
            // As the group decides the sizes, the icon has to state its own: 44 by 44 both as
            // minimum and as preference, so a long word cannot squeeze it.
            icon.Node.Add(new LayoutItem { Min = new(44, 44), Preferred = new(44, 44) });
            var word = row.Phrase(Fill, Skin.Text.Button.Edged(Skin.Blue.Deep));
            return new()
            {
                shortcutButton = button,
                icon = icon,
                word = word,
                shortcutButtonStateSwitch = ui.Switch(GREEN_SHORTCUT_STATE, ORANGE_SHORTCUT_STATE, BLUE_SHORTCUT_STATE)
                    .Change(
                        button.Get<ButtonFace>()!,
                        face => face.Tone,
                        (face, tone) => face.Tone = tone,
                        null,
                        Skin.Red,
                        (GREEN_SHORTCUT_STATE, Skin.Green),
                        (ORANGE_SHORTCUT_STATE, Skin.Gold)
                    ),
            };
        }
    )
    {
        Example = view => view.Setup(Example.Target()),
    };

    /// <summary>An icon alone, 70 × 70.</summary>
    public static readonly Template<FishingTripTargetShortcutView> Round = new(
        "trips/shortcut-round",
        ui =>
        {
            ui.Place(Centre(70, 70));
            var button = ui.Tile(Fill, Skin.Tile with { Radius = 999 });
            var face = button.Get<TileFace>()!;
            // Copies the tile's look and replaces just the two colours of its gradient, so radius
            // and the rest survive a change of state. The blue state is not named below and keeps
            // the tile's own look.
            PanelLook In(Tone tone) => face.Look with { Top = tone.Light, Bottom = tone.Body };
            return new()
            {
                shortcutButton = button,
                icon = button.Image(Fill.Inset(14, 14, 14, 14)),
                shortcutButtonStateSwitch = ui.Switch(GREEN_SHORTCUT_STATE, ORANGE_SHORTCUT_STATE, BLUE_SHORTCUT_STATE)
                    .Change(
                        face,
                        f => f.Look,
                        (f, look) => f.Look = look,
                        null,
                        face.Look,
                        (GREEN_SHORTCUT_STATE, In(Skin.Green)),
                        (ORANGE_SHORTCUT_STATE, In(Skin.Gold))
                    ),
            };
        }
    )
    {
        Example = view => view.Setup(Example.Target()),
    };
}

/// <inheritdoc cref="FishingTripTargetShortcutView"/>
public sealed class FishingTripTargetShortcutController
    : BaseController<FishingTripTargetShortcutView, FishingTripTargetModel, FishingTripContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.shortcutButton.OnClick, OnShortcutButtonClicked);
    }

    void OnShortcutButtonClicked()
    {
        // Completion decides first and returns, so the shortcut of a finished task is not opened,
        // and such a task needs none.
        if (Model.IsCompleted)
        {
            Context.Game.FishingTripMapManager.GoToTarget(Model.Id);
            return;
        }
        // Who joins a match from here tells the server for which task.
        var from = new Protocol.ShortcutContext { fishingTripId = Context.FishingTripId, targetId = Model.Id };
        // ShowTooltip is handed over as a callback and not called here: the manager decides
        // whether the way is closed.
        Context.Game.ShortcutManager.Open(new ShortcutContentModel(Model.Shortcut).WithContext(from), View.ShowTooltip);
    }
}

/// <summary>What the examples of the windows show.</summary>
static class Example
{
    /// <summary>
    /// With the defaults this is a main task at 6 of 10. Previews of the list pass done: 3 and
    /// isMain: false, which gives 3/10.
    /// </summary>
    public static FishingTripTargetModel Target(int done = 6, bool isMain = true)
    {
        // The "10" in the description is plain text and has to be kept equal to limit by hand, or
        // the sentence and the progress would disagree.
        var target = new FishingTripTargetModel(
            new()
            {
                id = "example",
                limit = 10,
                isMain = isMain,
                description = new()
                {
                    isSet = true,
                    translationId = "trip.task.fish",
                    parameters =
                    {
                        new() { key = "amount", value = "10" },
                    },
                },
                icon = new() { bundleName = "icons", assetName = "fish" },
                shortcut = new() { type = "MAINSCREEN" },
            }
        );
        // Progress is not part of the data handed to the constructor, so it is set afterwards.
        target.UpdateProgress(done, 0);
        return target;
    }
}
