/*
 * Shows a speaker who slides in over the current window, says one or more texts and leaves. A new
 * model makes OnModelChanged fill the queue of texts, show the first and start the entrance;
 * presses count only once that has ended. The full-screen button and the back button both end in
 * SwitchText, which shows the next text or, when the queue is empty, plays the exit. The last step
 * of the exit invokes Gone, and the controller answers that by going back to the previous state.
 * Movement is mirrored for right-to-left layouts.
 */
using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <param name="Character">Who speaks.</param>
/// <param name="Texts">The keys of what he says, one after the other.</param>
public sealed record TutorModel(AssetBundleEntryModel Character, IReadOnlyList<string> Texts) : IModel
{
    /// <summary>The key of what it is about, if that has a name.</summary>
    public string Title { get; init; } = "";

    /// <summary>At the corner of what he says.</summary>
    public ILoadEntry? Thing { get; init; }

    /// <summary>The same as large as he is, on the water beside him: a fish leaps out of it.</summary>
    public ILoadEntry? Beside { get; init; }
    /// <summary>
    /// Decides how the picture beside him behaves: a fish is tilted, comes with a splash and grows
    /// to full size, while anything else stays upright, rests further ahead and stops at .9.
    /// Without Beside it has no effect, because ShowBeside returns first.
    /// </summary>
    public bool IsFish { get; init; }
}

/// <summary>Somebody comes over the window below, says a few words and goes.</summary>
public sealed class TutorWindowState
    : BaseWindowState<TutorWindowState, TutorController, TutorWindow, TutorModel, TarnhookContext>,
        IPopup
{
    /// <summary>
    /// Back counts as a press on the screen: it moves on by one text and closes the window only
    /// after the last. During the entrance and the exit it does nothing, since SwitchText ignores
    /// it.
    /// </summary>
    public override void OnNativeBackButtonClicked() => Controller.GoOn();
}

/// <inheritdoc cref="TutorWindowState"/>
public sealed class TutorController : BaseMainController<TutorWindow, TutorModel, TarnhookContext>
{
    public void GoOn() => View.SwitchText();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Also when something has opened over him just then.
        LifeTimeDispatcher.RegisterEvent(View.Gone, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="TutorWindowState"/>
public sealed class TutorWindow : BaseMainView<TutorModel>
{
    /// <summary>
    /// The width is also the distance that Hidden moves him, so a wider figure travels further.
    /// </summary>
    const float FigureWidth = 620,
        FigureHeight = 590;

    public required PhraselText tutorText;
    public required PhraselText title;
    public required LoadableImage characterSprite;
    public required LoadableImage thing;
    public required LoadableImage beside;
    public required SplashView Splash { get; init; }

    /// <summary>The whole screen.</summary>
    public required TkButton blendeButton;
    public required Node Figure { get; init; }
    public required Node Bubble { get; init; }

    /// <summary>
    /// Only the texts still to come; the one on show has already been taken out.
    /// </summary>
    readonly Queue<string> texts = [];
    /// <summary>
    /// Where the picture stands in the layout, kept from the first time it is shown. It is null
    /// until then.
    /// </summary>
    Vector2? besidePlace;

    /// <summary>Nobody is interrupted before he has begun, or answered twice.</summary>
    bool isListening;

    /// <summary>
    /// Invoked by the last step of the exit, so the state changes only when he is out of view.
    /// </summary>
    public OrderedDelegate Gone { get; } = new();

    /// <summary>The next text; after the last one he goes.</summary>
    public void SwitchText()
    {
        // Presses during the entrance or the exit are dropped, not saved up for later.
        if (!isListening)
            return;
        // With two texts, the first is already on show and one is queued: the first press shows
        // the second, the next finds the queue empty and starts the exit.
        if (texts.TryDequeue(out var next))
        {
            tutorText.Setup(next);
            // The bubble drops to .92 at once and springs back, so that a new text is noticed even
            // if it looks much like the last.
            Sequence.Run(Bubble, Step.Scale(Bubble, .92f, 0), Step.Scale(Bubble, 1, .22f, Curve.OutBack));
            return;
        }
        // Must come before the exit starts: another press during it would run the sequence again,
        // and with it Gone.
        isListening = false;
        // The bubble is a sibling of the figure and does not move with it, so it is shrunk first
        // and the figure slides out after it.
        Sequence.Run(
            Figure,
            Step.Scale(Bubble, .001f, .12f, Curve.EaseIn),
            Step.Anchored(Figure, Hidden, .22f, Curve.EaseIn),
            Step.Call(Gone.Invoke)
        );
    }

    /// <summary>
    /// The way out of view: (-620, 0) when reading left to right, (620, 0) otherwise.
    /// </summary>
    static Vector2 Hidden => new(Layouts.RightToLeft ? FigureWidth : -FigureWidth, 0);

    protected override void OnModelChanged(TutorModel? oldModel, TutorModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        characterSprite.Setup(newModel.Character.ToDefaultEntry());
        title.Setup(newModel.Title);
        thing.Node.Active = newModel.Thing is not null;
        thing.Setup(newModel.Thing);
        ShowBeside(newModel);
        // The queue outlives a model, so texts left from an earlier one have to go first.
        texts.Clear();
        foreach (var text in newModel.Texts)
            texts.Enqueue(text);
        // Without any texts the bubble is empty, and the first press sends him away.
        tutorText.Setup(texts.TryDequeue(out var first) ? first : "");
        isListening = false;
        // Read before the sequence moves the figure, because both the start and the end of the
        // entrance are reckoned from it.
        var place = Figure.AnchoredPosition;
        // The steps of length 0 put everything in its starting place. The slide takes .34 and the
        // bubble .24, so presses count after .58.
        Sequence.Run(
            Figure,
            Step.Scale(Bubble, .001f, 0),
            Step.Anchored(Figure, place + Hidden, 0),
            Step.Anchored(Figure, place, .34f, Curve.OutBack),
            Step.Scale(Bubble, 1, .24f, Curve.OutBack),
            Step.Call(() => isListening = true)
        );
    }

    void ShowBeside(TutorModel model)
    {
        const float Tilt = 17;
        var shown = beside.Node;
        // The same view can get another model, so a picture from before is hidden when the new one
        // has none.
        shown.Active = model.Beside is not null;
        if (!shown.Active)
            return;
        beside.Setup(model.Beside);
        float ahead = Layouts.RightToLeft ? -1 : 1;
        // Set for both kinds, or an upright picture would keep the tilt of a fish shown before it.
        // A fish gets 17 degrees, or -17 from right to left.
        shown.Euler = new(0, 0, model.IsFish ? ahead * Tilt : 0);
        // Kept only once: on a later call the node may still be on its way, and its position would
        // no longer be that of the layout.
        besidePlace ??= shown.AnchoredPosition;
        // What doesn't leap keeps off the words.
        var place = besidePlace.Value + new Vector2(model.IsFish ? 0 : ahead * 70, 0);
        // From left to right a fish starts at (160, -260) from its place and ends on it; another
        // picture starts at (230, -260) and ends at (70, 0). It is all but invisible during the
        // wait of .3, then appears at half size.
        Sequence.Run(
            beside,
            Step.Anchored(shown, place + new Vector2(ahead * 160, -260), 0),
            Step.Scale(shown, .001f, 0),
            Step.Wait(.3f),
            Step.Scale(shown, .5f, 0),
            Step.Call(() =>
            {
                // Also set for what is no fish, so that the loop of an earlier one is not carried
                // over.
                Splash.Loop = model.IsFish;
                if (model.IsFish)
                    Splash.Play();
                // A sequence of its own under another owner, so that the growing runs alongside
                // the move below, both for .45, and not before it.
                Sequence.Run(shown, Step.Scale(shown, model.IsFish ? 1 : .9f, .45f, Curve.OutBack));
            }),
            Step.Anchored(shown, place, .45f, Curve.OutBack)
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(blendeButton.OnClick, SwitchText);
    }

    /// <summary>
    /// Only the look of the label at the bubble's corner; the press itself is taken by the button
    /// behind it.
    /// </summary>
    static readonly PanelLook GoOn = new(Skin.Blue.Light, Skin.Blue.Body)
    {
        Radius = 22,
        Edge = 3.5f,
        EdgeColour = Skin.Ink,
        Rim = Colour.White with { A = .75f },
        Shadow = 8,
        Nets = false,
    };

    [Window(typeof(TutorWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<TutorWindow> Window = new(
        "tutorials/speaker",
        ui =>
        {
            ui.Place(Fill);
            ui.Child(Fill, "Water").Add(new GroundFace(Ground.Water));
            var press = ui.Button(Fill, Skin.Ink with { A = .2f }).AsMain();
            press.ClickSound = null;
            var stage = ui.Stage();
            var splash = stage.Child(Spot(1, 0, 760, 570).Inset(0, 0, 160, 150), "Splash").Add(new SplashView());
            var beside = stage.Image(Spot(1, 0, 1040, 560).Inset(0, 0, 60, 210));
            beside.LooksAhead();
            var figure = stage.Child(Spot(0, 0, FigureWidth, FigureHeight).Inset(20, 0, 0, 0), "Figure");
            var face = figure.Image(Fill);
            face.LooksAhead();
            var bubble = stage.Tooltip(Spot(0, 0, 760, 330).Inset(430, 0, 0, 560));
            bubble.Point(ArrowSide.Bottom, .16f);
            var go = bubble.Panel(Spot(1, 0, 250, 84).Inset(0, 0, -26, -40), GoOn);
            go.Says(Fill.Inset(14, 0, 14, 4), Skin.Text.Button.Edged(Skin.Blue.Deep), "tutor.goOn");
            // Whatever is pressed, the whole screen is the button.
            foreach (var part in new Visual[] { bubble, go })
                part.CatchesPointer = false;
            return new()
            {
                blendeButton = press,
                Splash = splash,
                beside = beside,
                Figure = figure,
                Bubble = bubble.Node,
                characterSprite = face,
                title = bubble.Phrase(Top(74).Inset(46, 24, 150, 0), Skin.Text.Title.ToLeft.In(Skin.OnPaper)),
                tutorText = bubble.Phrase(
                    Fill.Inset(46, 104, 46, 50),
                    Skin.Text.OnPaper.Sized(40) with
                    {
                        Align = new(0, 1),
                    }
                ),
                thing = bubble.Image(Spot(1, 1, 150, 150).Inset(0, -62, -16, 0)),
            };
        }
    )
    {
        // With a single text the queue is empty from the start, so one press closes this example.
        Open = Examples.Window<TutorWindowState, TutorModel>(_ =>
            new(AssetBundleEntryModel.Create("ui", "captain"), ["intro.arena"])
            {
                Title = "arena.title",
                Thing = LoadEntry.CreateFromResource("icons/damage"),
                Beside = LoadEntry.CreateFromResource("fish/blue-sail"),
                IsFish = true,
            }
        ),
    };
}
