/*
 * Shows the end of a won royale or survival run as a short scene that the player cannot leave
 * early. The controller gives the boats their faces, and on its first resume it calls Reveal on
 * the view. By then OnModelChanged must have chosen the visible boats and floats and the size of
 * the floats, since Reveal builds its animation from them. IsTold ties the parts together: it is
 * false while the scene runs, and its last steps set it, which brings the close button and lets
 * the native back button work.
 */
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Something long has been won: a battle royale, or a whole survival run.</summary>
/// <param name="Name">Key of what it was.</param>
/// <param name="Words">Key of what one calls out.</param>
/// <param name="Rivals">Those who row home; nobody where they came one after the other.</param>
/// <param name="Wins">Each of them is a float that lights up; none where one match was all.</param>
public sealed record TriumphModel(
    string Name,
    string Words,
    FisheryContentModel? Water,
    IReadOnlyList<PlayerProfileModel> Rivals,
    int Wins = 0
) : IModel;

/// <summary>The player's boat alone on the water, and the crown above him. What it brings comes afterwards.</summary>
public sealed class TriumphState
    : BaseWindowState<TriumphState, TriumphController, TriumphWindow, TriumphModel, DuelsContext>
{
    /// <summary>
    /// Follows the same flag as the close button, so the back button cannot cut the scene short
    /// either.
    /// </summary>
    protected override bool CloseOnNativeBackButtonClicked => Controller.IsTold;
}

/// <inheritdoc cref="TriumphState"/>
public sealed class TriumphController : BaseMainController<TriumphWindow, TriumphModel, DuelsContext>
{
    readonly List<PlayerAvatarController> faces = [];

    /// <inheritdoc cref="TriumphWindow.IsTold"/>
    public bool IsTold => View.IsTold;

    /// <summary>
    /// Pairs people with boats by position: the player is put first because boats[0] is the
    /// player's, and rival n gets boat n + 1, just as in OnModelChanged. Zip ends with the shorter
    /// list, so boats without a rival get no face.
    /// </summary>
    protected override void SetupControllers()
    {
        base.SetupControllers();
        var all = Model.Rivals.Prepend(Context.Game.PlayerManager.Player.Profile);
        foreach (var (who, boat) in all.Zip(View.boats))
        {
            var face = new PlayerAvatarController();
            faces.Add(face);
            boat.avatar.ignoreClick = true;
            SetupChild(face, boat.avatar, who);
        }
    }

    /// <summary>
    /// Tied to the first resume, so coming back to the window later does not play the scene again.
    /// </summary>
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Reveal();
    }
}

/// <inheritdoc cref="TriumphState"/>
public sealed class TriumphWindow : TkMainView<TriumphModel>
{
    /// <summary>
    /// The template builds this many floats in advance; a model only switches them on or off and
    /// places them.
    /// </summary>
    const int MostWins = 20;

    /// <summary>From one win to the next; those of a long run are smaller.</summary>
    const float Apart = 110,
        Room = 14 * Apart;

    static readonly RoyaleBoatElement.Mooring winner = new(0, -330, 1.5f);

    public required GroundFace water;
    public required Node shine;

    /// <summary>The player's own first.</summary>
    public required IReadOnlyList<RoyaleBoatElement> boats;
    public required PhraselText ribbon;
    public required PhraselText words;
    public required IReadOnlyList<Node> floats;
    public required Particles confetti;

    /// <summary>
    /// Set by OnModelChanged and read by Reveal, which lets each float grow to this size and not to
    /// 1.
    /// </summary>
    float floatSize = 1;

    /// <summary>The player has seen it.</summary>
    public bool IsTold { get; private set; }

    protected override void OnModelChanged(TriumphModel? oldModel, TriumphModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Who still taps for the last fish sees it, too.
        IsTold = closeButton.Node.Active = false;
        water.Show(newModel.Water?.SmallIcon);
        ribbon.Setup(newModel.Name);
        words.Setup(newModel.Words);
        boats[0].Show(Game.Instance.PlayerManager.Player.Profile, "", isMe: true, showsLevel: false);
        boats[0].Moor(winner);
        // Index counts after the skip, so index 0 is the first rival in the model and the second
        // boat. Boats beyond the number of rivals are switched off, and Reveal passes over them.
        foreach (var (index, boat) in boats.Skip(1).Index())
        {
            boat.Node.Active = index < newModel.Rivals.Count;
            if (boat.Node.Active)
                boat.Show(newModel.Rivals[index], "", isMe: false, showsLevel: false);
        }
        // Room / Apart is 14, so up to 14 wins keep full size; 20 wins give 14 / 20 = 0.7. Max
        // keeps a model without wins from dividing by zero.
        floatSize = Math.Min(1, Room / Apart / Math.Max(1, newModel.Wins));
        foreach (var (index, each) in floats.Index())
        {
            each.Active = index < newModel.Wins;
            // Centres the row on 0, with gaps that shrink along with the floats. Three wins stand
            // at -110, 0 and 110; with 20 the gap is 77 and the first stands at -731.5.
            each.AnchoredPosition = each.AnchoredPosition with
            {
                X = (index - (newModel.Wins - 1) / 2f) * Apart * floatSize,
            };
        }
    }

    /// <summary>The others row home, the wins are counted, and then the crown comes down.</summary>
    public void Reveal()
    {
        const float Home = 1500;
        // The ribbon's text sits on a child node, so its parent is scaled to move ribbon and text
        // as one.
        var (own, crown, plate) = (boats[0], boats[0].crown, ribbon.Node.Parent!);
        crown.Active = true;
        // Index comes after the filter, so the delays count only visible rivals: .3, .38, .46
        // seconds and so on.
        foreach (var (index, boat) in boats.Skip(1).Where(each => each.Node.Active).Index())
        {
            // Each boat leaves towards the side where it lies; one exactly in the middle goes
            // right.
            var away = boat.Node.AnchoredPosition.X < 0 ? -Home : Home;
            Sequence.Run(boat, Step.Wait(.3f + .08f * index), Step.By(boat.Node, new(away, 0), 1.6f, Curve.EaseIn));
        }
        // The steps without duration shrink everything that appears later before the first wait.
        // The wait is longer with rivals, so that most of the first boat's way, which ends at 1.9
        // seconds, is over before the counting starts.
        List<Step> steps =
        [
            Step.Scale(plate, .001f, 0),
            Step.Scale(words, .001f, 0),
            Step.Scale(crown, .001f, 0),
            Step.Scale(shine, .001f, 0),
            Step.Wait(Model.Rivals.Count > 0 ? 1.7f : .5f),
        ];
        // Each win adds .22 + .08 = .3 seconds, so ten wins hold back the crown for three seconds.
        // The floats are shrunk at once, not as a step, and so are hidden from the start.
        foreach (var each in floats.Where(each => each.Active))
        {
            each.Scale = new(.001f);
            steps.AddRange(
                Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                Step.Scale(each, floatSize, .22f, Curve.OutBack),
                Step.Wait(.08f)
            );
        }
        steps.AddRange(
            Step.Call(() =>
            {
                Sound.PlaySoundEffect(SoundName.PVP_WIN_DONG);
                Sound.PlaySoundEffect(SoundName.PVP_WIN_SPLASH);
                confetti.Play();
            }),
            Step.Scale(shine, 1, .5f, Curve.EaseOut),
            Step.Join(Step.Scale(crown, 1.25f, .45f, Curve.OutBack)),
            Step.Join(Step.Scale(words, 1, .45f, Curve.OutBack)),
            Step.Scale(plate, 1, .3f, Curve.OutBack),
            Step.Call(() =>
            {
                // Flag and button change in one assignment, so both ways out open at the same
                // moment.
                IsTold = closeButton.Node.Active = true;
                confetti.Play();
                Sound.PlaySmall("achievement-complete");
            }),
            Step.Punch(own.boat, .06f, .5f)
        );
        Sequence.Run(this, [.. steps]);
    }

    [Window(typeof(TriumphState), Toasts = ToastMode.BLOCK)]
    public static readonly Template<TriumphWindow> Window = new(
        "duels/triumph",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.Water);
            water.Line = .34f;
            var stage = ui.Stage();
            var shine = stage.Rays(Centre(1700, 1700).Up(40), Skin.Sun with { A = .32f });
            // Far boats lie behind near ones.
            var boats = RoyaleBoatElement.BuildAll(stage);
            // The last sibling is drawn on top, so the player's boat lies in front of the rivals.
            boats[0].Node.SiblingIndex = boats[0].Node.Parent!.Children.Count - 1;
            var words = stage.Phrase(Top(170).Inset(120, 134, 120, 0), Skin.Text.Praise.Sized(138));
            return new()
            {
                water = water,
                shine = shine.Node,
                boats = boats,
                ribbon = stage.Ribbon(Top(88).Wide(640).Up(-36)).Node.Add(new PhraselText()),
                words = words,
                floats =
                [
                    .. Enumerable
                        .Range(0, MostWins)
                        .Select(_ => stage.Picture(Top(104).Wide(104).Up(-316), "ui/step-float-reached").Node),
                ],
                confetti = stage.Child(Top(10).Wide(10)).Add(Confetti.Burst()),
                closeButton = stage.Button(Spot(1, 0, 400, 104).Along(-60).Up(48), Skin.Gold, "duel.continue").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<TriumphState, TriumphModel>(MatchExamples.Triumph),
    };
}
