/*
 * Shows the toast that tells the player how his power score has changed. PowerScoreManager builds
 * a PowerScoreToastModel from the changes and the new score; the Toast template builds the element
 * and its animations. Setup must run before Show, because it stores the model and puts the old
 * score in place. Show then plays the changes one by one, then their sum, and lets sparks fly to
 * the score before the new number appears.
 */
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.PowerScore;

/// <summary>By how much one thing has made the player stronger, or weaker.</summary>
public readonly record struct PowerScoreNotificationModel(PowerScoreFactor Factor, double Points)
{
    /// <summary>
    /// Resolved from the factor on each read, so even a default value has a title.
    /// </summary>
    public string TitleId => PowerScoreUtils.SourceTypeToTitleId(Factor);
}

/// <summary>All that has changed since the player was last told.</summary>
/// <param name="score">Of the player, with all of them.</param>
public sealed class PowerScoreToastModel(
    PlayerProfileModel profile,
    IReadOnlyList<PowerScoreNotificationModel> points,
    long score
) : IToastModel
{
    public bool ForceShow => false;
    public bool IsNews => true;
    public PlayerProfileModel ProfileModel => profile;
    public IReadOnlyList<PowerScoreNotificationModel> Points => points;

    /// <summary>
    /// Summed once from the changes listed in this toast. Changes that were left out as too small
    /// are not in it.
    /// </summary>
    public double Gain { get; } = points.Sum(each => each.Points);
    public long Score => score;
}

/// <summary>What flies from the gain to the score.</summary>
public sealed class Spark : Component;

/// <summary>Tells one change after another, and then all of them together, which fly into the player's score.</summary>
public sealed class PowerScoreToastElement : Component, IToastElement<PowerScoreToastModel>
{
    static readonly Colour less = Colour.Hex("#FF8A70");

    /// <summary>
    /// The required parts are filled by the Toast template below, which is where a new one must be
    /// added as well.
    /// </summary>
    public required Label titleText;
    public required Label pointsText;
    public required PlayerAvatarView playerAvatar;
    public required Label powerScoreElement;
    public required Sequence showAnimation;
    public required Sequence hideAnimation;
    public required Sequence showPointsAnimation;
    public required ObjectTransitionElement pointsTransitionElement;

    readonly PlayerAvatarController playerAvatarController = new();
    PowerScoreToastModel model = null!;

    public void Setup(PowerScoreToastModel model)
    {
        this.model = model;
        // The avatar is wired up only on the first Setup. On an element set up again, the texts
        // change but the avatar keeps the profile it was given first.
        if (playerAvatarController.Status == Status.Invalid)
        {
            // The order matters: the context is resolved before the controller is initialized with
            // it, and the view is set before the state is resumed.
            var context = new PlayerProfileContext();
            context.Resolve(Game.Instance.Resolver);
            playerAvatarController.Initialize(context);
            playerAvatarController.Setup(playerAvatar, model.ProfileModel);
            playerAvatarController.ResumeState();
        }
        // Starts from the score before the changes. With a score of 31,520 and a gain of 120 it
        // shows 31,400, and Show ends on 31,520.
        ShowScore(model.Score - model.Gain);
        // Fills the line before the toast fades in, so that no text of an earlier toast is seen.
        // An empty list shows 0.
        Show(null, model.Points.Count > 0 ? model.Points[0].Points : 0, Skin.Green.Light);
    }

    public async Task Show()
    {
        await showAnimation.PlayAsync();
        // Each text is set before its animation is awaited, so the changes follow one another on
        // the same line. One round takes about a second: .2 to grow and .8 to wait.
        foreach (var change in model.Points)
        {
            Show(change.TitleId, change.Points, Skin.Cream);
            await showPointsAnimation.PlayAsync();
        }
        // A single one needs no sum.
        if (model.Points.Count > 1)
        {
            Show(null, model.Gain, Skin.Green.Light);
            await showPointsAnimation.PlayAsync();
        }
        // The sparks start at the gain and end at the score, which is why the new score is written
        // only once they have been awaited.
        await pointsTransitionElement.AnimateObjects();
        ShowScore(model.Score);
        await hideAnimation.PlayAsync();
    }

    /// <summary>
    /// Counterpart of ResumeState in Setup.
    /// </summary>
    protected override void WhenDestroyed() => playerAvatarController.ReleaseState();

    /// <summary>To the last digit, so that one sees the gain in it.</summary>
    void ShowScore(double score) =>
        powerScoreElement.Text = PowerScoreUtils.FormatPoints(score, PowerScoreFormat.SCORE, shorten: false);

    /// <param name="source">None for all of them together.</param>
    void Show(string? source, double points, Colour more)
    {
        var power = Phrasel.GetPhrasel("powerscore_power_name");
        titleText.Text = source is null ? power : $"{power} · {Phrasel.GetPhrasel(source)}";
        pointsText.Text = PowerScoreUtils.FormatPointsWithSign(points, PowerScoreFormat.SCORE, shorten: false);
        // A fall has the same tint everywhere; the caller's colour is used from 0 upwards.
        pointsText.Tint = points < 0 ? less : more;
    }

    /// <summary>
    /// Made by the transition element as its objectPrefab, not placed by the toast itself.
    /// </summary>
    static readonly Template<Spark> Sparks = new(
        "power/spark",
        ui =>
        {
            ui.Place(Centre(44, 44));
            ui.Icon(Fill, "energy");
            return new();
        }
    );

    public static readonly Template<PowerScoreToastElement> Toast = new(
        "power/toast",
        ui =>
        {
            ui.Place(Toasts.Place(860, 130));
            var plate = ui.Panel(Fill, Skin.Small);
            // Starts invisible, and only showAnimation raises the alpha. Pointer input is not
            // blocked, so the toast does not get in the way of what lies under it.
            var group = plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            var avatar = plate.Put(PlayerAvatarView.Element, Left(104).High(104).Along(16));
            var score = plate.Text(Right(170).High(60).Along(-34), Skin.Text.Value.Sized(44).ToRight.In(Skin.Sun));
            // A node of its own, so that title and gain scale together while avatar and score stay
            // still. The insets leave room for the avatar, which ends at 16 + 104 = 120, and for
            // the score, which takes 34 + 170 = 204.
            var line = plate.Child(Fill.Inset(136, 10, 220, 10), "Line");
            var gain = line.Text(Bottom(56), Skin.Text.Value.Sized(44).ToLeft);
            // The steps with time 0 set the start state first, so an animation can play again from
            // the beginning. showPointsAnimation relies on this, as it plays once per change.
            return new()
            {
                playerAvatar = avatar,
                powerScoreElement = score,
                titleText = line.Text(Top(48), Skin.Text.Value.Sized(30).ToLeft),
                pointsText = gain,
                showAnimation = ui.Sequence(
                    Step.Fade(group, 0, 0),
                    Step.Anchored(plate, new(0, 24), 0),
                    Step.Fade(group, 1, .15f),
                    Step.Join(Step.Anchored(plate, default, .25f, Curve.OutBack))
                ),
                hideAnimation = ui.Sequence(Step.Wait(.7f), Step.Fade(group, 0, .25f)),
                showPointsAnimation = ui.Sequence(
                    Step.Scale(line, .9f, 0),
                    Step.Scale(line, 1, .2f, Curve.OutBack),
                    Step.Wait(.8f)
                ),
                pointsTransitionElement = ui.Add(
                    new ObjectTransitionElement
                    {
                        objectPrefab = Sparks,
                        startTransform = gain,
                        endTransform = score,
                        count = 6,
                        time = .6f,
                        endScale = .5f,
                    }
                ),
            };
        }
    )
    {
        // No animation runs for the example, so the alpha has to be set to 1 by hand to make the
        // toast visible.
        Example = toast =>
        {
            toast.titleText.Text = Phrasel.GetPhrasel("powerscore_power_requirements_lures_header");
            toast.pointsText.Text = "+120";
            toast.powerScoreElement.Text = "31,520";
            toast.titleText.Above<CanvasGroup>()!.Alpha = 1;
        },
    };
}
