/*
 * Paints how a two-player match stands above a running fight. A change of match clears what the
 * last one left behind, a model update repaints both sides, and a pass in each frame moves the
 * clock, the rope, the calls, the other one's action and the chat bubbles. The sum, the clock and
 * the bubble each remember what they last showed and stir only on a difference. The controller
 * hands the match itself to the view and fills both avatars, and the fight panel takes the match
 * from the fight's contest.
 */
using System.Globalization;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>How a match stands: both sides with their fish, the time, what the other one does and what is said.</summary>
public sealed class DuelSharedPanel : BaseUpdatableView<MatchOfTwo>
{
    public const float Width = 1200,
        Height = 132;

    public required CanvasGroup group;
    public required DuelSideElement playerElement;
    public required DuelSideElement opponentElement;
    public required DuelTimerElement timer;
    public required OpponentActionPanel actionPanel;
    public required TugElement tug;
    public required MatchCallElement call;

    public static readonly Template<DuelSharedPanel> Element = new(
        "duels/shared-panel",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            // Its ends are behind the faces.
            var tug = TugElement.Build(ui, Centre(620, 20).Up(26));
            // The rope is built ahead of the sides, so that their faces cover its ends; built
            // after them it would lie on top.
            return new()
            {
                group = ui.Add(new CanvasGroup()),
                playerElement = DuelSideElement.Build(ui, isPlayer: true),
                opponentElement = DuelSideElement.Build(ui, isPlayer: false),
                tug = tug,
                timer = DuelTimerElement.BuildBare(ui, Centre(260, 90).Up(-46)),
                actionPanel = OpponentActionPanel.Build(ui, Spot(1, 0, 0, 0).Along(-20).Up(-64)),
                call = MatchCallElement.Build(ui, Spot(.5f, 0, 1100, 110).Up(-372), Spot(.5f, 0, 500, 44).Up(-78)),
            };
        }
    );

    protected override void OnModelChanged(MatchOfTwo? oldModel, MatchOfTwo newModel)
    {
        // The old match's sums are forgotten before anything of the new one is shown. Otherwise a
        // total of 300 after an old 200 would count up from 200 as if it had just been earned.
        foreach (var side in (DuelSideElement[])[playerElement, opponentElement])
            side.Begin();
        tug.Begin();
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated()
    {
        // Names, totals and thumbnails are painted only here, on a model update; what moves with
        // time is left to EachFrame.
        playerElement.Show(Model);
        opponentElement.Show(Model);
        // Its first picture is painted before the next frame, and would show how the match before this one ended.
        EachFrame();
    }

    protected override void EachFrame()
    {
        // Without a match, or while nobody is on the far side, the whole frame is skipped and the
        // panel keeps its last picture.
        if (Model is not { Far: not null } match)
            return;
        group.StepAside();
        timer.Show(match.SecondsLeft, match.Paused);
        tug.Show(match);
        // With no minigame running this is null, which fails both tests below and counts as not
        // fighting.
        var fight = Game.Instance.FishingManager.CurrentMinigame?.Status;
        // Written into the match before the call is shown, since the next line reads it back to
        // choose between the large words and the small ones below the clock.
        match.Calls.IsFighting = fight is MinigameStatus.FIGHTING or MinigameStatus.PULL_IN;
        call.Show(match.Calls.Now, match.Calls.IsFighting);
        actionPanel.Node.Active = DuelModel.Settings.ShowOpponentFish;
        // Lifting the fish counts here too, though not for the calls above, so the panel stays
        // small until the catch is over.
        actionPanel.Show(match, isFighting: match.Calls.IsFighting || fight is MinigameStatus.PULL_OUT);
        // With chat switched off both bubbles are given null, which also takes down one that is
        // already open.
        var talk = DuelModel.Settings.ChatEnabled ? match.Talk : null;
        playerElement.bubble.Show(talk?.SaidBy(match.Near.Profile.Id));
        opponentElement.bubble.Show(talk?.SaidBy(match.Far.Profile.Id));
    }
}

/// <summary>
/// Fades a whole panel by its alpha, a little in each frame, so a caller only has to repeat the
/// call and keeps no state of its own.
/// </summary>
static class CatchMoment
{
    const float FadeSeconds = .2f,
        SeenThrough = .3f;

    extension(CanvasGroup panel)
    {
        /// <summary>For each frame: the moment in which a fish is lifted belongs to the fish.</summary>
        /// <param name="isInTheWay">Something is behind it that the player has to see.</param>
        public void StepAside(bool isInTheWay = false)
        {
            // The lifted fish comes first: it hides the panel fully even when something else is in
            // the way.
            float to =
                Game.Instance.FishingManager.CurrentMinigame is { Status: MinigameStatus.PULL_OUT } ? 0
                : isInTheWay ? SeenThrough
                : 1;
            // The largest change for this frame, so a full fade takes .2 seconds at any frame
            // rate. With a delta of .02 it is .1, and going from 1 to 0 takes ten frames; the
            // clamp keeps the last one from overshooting.
            float step = Clock.Delta / FadeSeconds;
            panel.Alpha += Math.Clamp(to - panel.Alpha, -step, step);
        }
    }
}

/// <inheritdoc cref="DuelSharedPanel"/>
public sealed class DuelSharedPanelController : BaseController<DuelSharedPanel, MatchOfTwo, MatchOfTwo, DuelsContext>
{
    readonly PlayerAvatarController player = new(),
        opponent = new();

    /// <summary>
    /// View and controller work on the same match object, so nothing has to be copied between them.
    /// </summary>
    protected override MatchOfTwo CreateViewModel() => Model;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Nobody reads cards while the clock runs.
        View.playerElement.avatar.ignoreClick = View.opponentElement.avatar.ignoreClick = true;
        // Near is always the player and Far the opponent; both profiles have to be there by now.
        SetupChild(player, View.playerElement.avatar, Model.Near.Profile);
        SetupChild(opponent, View.opponentElement.avatar, Model.Far.Profile);
    }
}

/// <summary>The same while a fish is fought.</summary>
[FightPanel(FightPlace.Above)]
sealed class DuelFightPanel
    : FightPanel<DuelSharedPanel, MatchOfTwo, MatchOfTwo, DuelSharedPanelController, DuelsContext>
{
    protected override Template<DuelSharedPanel> Template => DuelSharedPanel.Element;

    /// <summary>
    /// Any other kind of contest, or none, gives null.
    /// </summary>
    protected override MatchOfTwo? ModelOf(MinigameModel fight) => fight.Contest as MatchOfTwo;
}

/// <summary>One side: who it is, his points, and his best of each fish.</summary>
public sealed class DuelSideElement : Component
{
    /// <summary>
    /// Thumbnails built for each side. A match with fewer lures hides the rest, and one with more
    /// would show only its first three.
    /// </summary>
    const int Fish = 3;

    public required bool isPlayer;
    public required PlayerAvatarView avatar;
    public required Label playerName;
    public required Label level;
    public required Label sumOfPointsText;
    public required IReadOnlyList<DuelFishThumbnailElement> fishThumbnailElements;
    public required ChatBubbleElement bubble;

    [States("BASIC", "WIN", "LOSE")]
    public required TarnhookStateSwitch winningSwitch;

    /// <summary>
    /// The total last painted, or -1 when nothing has been painted for this match.
    /// </summary>
    int shownSum = -1;

    /// <summary>Below him his best of each fish.</summary>
    public bool ShowsFish { get; set; } = true;

    public static DuelSideElement Build(INode ui, bool isPlayer)
    {
        const float Half = 480;
        // Both sides come from one layout: the edge is the anchor, and the sign turns every offset
        // towards the middle. The face is moved by 202 for the player and by -202 for the
        // opponent.
        float edge = isPlayer ? 0 : 1,
            inwards = isPlayer ? 1 : -1;
        var side = ui.Node.Child(Spot(edge, .5f, Half, DuelSharedPanel.Height), isPlayer ? "Player" : "Opponent");
        TextStyle Aside(TextStyle style) => isPlayer ? style.ToRight : style.ToLeft;
        var sum = side.Text(Spot(edge, 1, 190, 82).Up(4), Aside(Skin.Text.Title.Sized(70).Edged()));
        var avatar = side.Put(PlayerAvatarView.Element, Spot(edge, .5f, 132, 132).Along(inwards * 202));
        // The places given here are provisional, as the number of lures is not known yet; Show
        // sets them again.
        var fish = new DuelFishThumbnailElement[Fish];
        for (int i = 0; i < Fish; i++)
            fish[i] = DuelFishThumbnailElement.Build(side, PlaceOf(i, 2, isPlayer));
        return side.Add(
            new DuelSideElement
            {
                isPlayer = isPlayer,
                avatar = avatar,
                level = side.Level(Spot(edge, 0, 48, 52).Along(inwards * 290).Up(-4)),
                playerName = side.Text(Spot(edge, 0, 190, 38).Up(12), Aside(Skin.Text.Value.Sized(27).Edged())),
                sumOfPointsText = sum,
                fishThumbnailElements = fish,
                bubble = ChatBubbleElement.Build(side, Spot(edge, .5f, 116, 116).Along(inwards * -130)),
                winningSwitch = side.Switch("BASIC", "WIN", "LOSE").Tint(sum, Colour.White, ("WIN", Skin.Sun)),
            }
        );
    }

    /// <summary>In a row below the face, three of them closer together.</summary>
    static At PlaceOf(int fish, int count, bool isPlayer)
    {
        // At 146 wide the three start 14, 166 and 318 from the edge; two at 158 start at 14 and
        // 178.
        float width = count > 2 ? 146 : 158;
        // The opponent's row is measured from the right, so its order is turned round: of three,
        // fish 0 gets place 2. Both rows then read the same from left to right.
        int place = isPlayer ? fish : count - 1 - fish;
        return Spot(isPlayer ? 0 : 1, 0, width, 46).Along((isPlayer ? 1 : -1) * (14 + place * (width + 6))).Up(-52);
    }

    /// <summary>Whatever comes next is no news.</summary>
    public void Begin() => shownSum = -1;

    public void Show(MatchOfTwo match)
    {
        var side = isPlayer ? match.Near : match.Far;
        playerName.Text = Label.Escape(side.Profile.Name);
        level.Text = $"{side.Profile.Level}";
        // The status is read from this side's own point of view: PLAYER_WINNING on the far side
        // lights up the far side's sum.
        winningSwitch.ChangeState(
            side.Status switch
            {
                DuelWinningStatus.PLAYER_WINNING => "WIN",
                DuelWinningStatus.OPPONENT_WINNING => "LOSE",
                _ => "BASIC",
            }
        );
        // Only a rise from a known total is counted up. After Begin, 0 is not -1 and is written at
        // once; going on to 150 runs the count, and a lower total is again written without one.
        if (shownSum >= 0 && side.Total > shownSum)
            Count(shownSum, side.Total);
        else if (side.Total != shownSum)
            sumOfPointsText.Text = Figures(side.Total);
        shownSum = side.Total;
        foreach (var (index, element) in fishThumbnailElements.Index())
        {
            // Past this check the index is inside MatchLures, which the thumbnail relies on when
            // it looks up its fish.
            element.Node.Active = ShowsFish && index < match.MatchLures.Count;
            if (!element.Node.Active)
                continue;
            element.Node.Place(PlaceOf(index, match.MatchLures.Count, isPlayer));
            element.Show(match, isPlayer, index);
        }
    }

    /// <summary>
    /// Runs the figures up within .6 seconds while the label gives a punch; the cast drops
    /// fractions, so whole points are shown on the way.
    /// </summary>
    void Count(int from, int to) =>
        Sequence.Run(
            sumOfPointsText,
            Step.Value(from, to, .6f, value => sumOfPointsText.Text = Figures((int)value)),
            Step.Join(Step.Punch(sumOfPointsText, .25f, .6f))
        );

    /// <summary>
    /// Groups the digits as the player's culture does, so 12500 reads 12,500 in American English.
    /// The panels for the other one's catch and for the verdict use it as well.
    /// </summary>
    internal static string Figures(int points) => points.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>A fish of a match, and the best catch of one side.</summary>
public sealed class DuelFishThumbnailElement : Component
{
    public required LoadableImage fishIcon;
    public required Label pointsText;
    public required Label lureLevelText;

    [States("BASIC", "BIGGER_FISH", "SMALLER_FISH")]
    public required TarnhookStateSwitch comparasionSwitch;

    static readonly PanelLook Water = new(Colour.Hex("#D8F3F6"), Colour.Hex("#8CCBD8"))
    {
        Radius = 19,
        Edge = 0,
        Shadow = 0,
        Nets = false,
    };

    public static DuelFishThumbnailElement Build(INode ui, At at)
    {
        var well = ui.Panel(at, Skin.Small with { Radius = 23, Shadow = 3 });
        // Most fish are as dark as the plate.
        well.Panel(Left(62).High(38).Along(4), Water);
        var points = well.Text(Fill.Inset(70, 0, 12, 2), Skin.Text.Small.Sized(26));
        return well.Node.Add(
            new DuelFishThumbnailElement
            {
                fishIcon = well.Image(Left(54).High(46).Along(8)),
                pointsText = points,
                lureLevelText = well.Panel(Spot(0, 0, 26, 26).Along(-4).Up(-6), Skin.Small)
                    .Text(Fill, Skin.Text.Small.Sized(19)),
                comparasionSwitch = well
                    .Node.Switch("BASIC", "BIGGER_FISH", "SMALLER_FISH")
                    .Tint(points, Colour.White, ("BIGGER_FISH", Skin.Sun), ("SMALLER_FISH", Skin.Quiet)),
            }
        );
    }

    public void Show(MatchOfTwo match, bool isNear, int index)
    {
        // The index must lie within MatchLures, and that lure must have a fish.
        var fish = match.MatchLures[index].Fish!;
        int points = (isNear ? match.Near : match.Far).PointsFor(index);
        fishIcon.Setup(fish.SmallIcon?.ToDefaultEntry());
        // What is still to be caught is pale.
        fishIcon.Color = points > 0 ? Colour.White : Colour.White with { A = .5f };
        pointsText.Text = points > 0 ? DuelSideElement.Figures(points) : "–";
        int level = match.LureLevel(index, isNear);
        // The number sits on a small plate of its own, so the plate is switched; hiding the label
        // alone would leave it empty. Level 0 shows neither.
        lureLevelText.Node.Parent!.Active = level > 0;
        lureLevelText.Text = $"{level}";
        // Compares this one fish between both sides, seen from the side shown, and colours only
        // the points.
        comparasionSwitch.ChangeState(
            match.StatusFor(index, isNear) switch
            {
                DuelWinningStatus.PLAYER_WINNING => "BIGGER_FISH",
                DuelWinningStatus.OPPONENT_WINNING => "SMALLER_FISH",
                _ => "BASIC",
            }
        );
    }
}

/// <summary>The time that is left; it warns before the end.</summary>
public sealed class DuelTimerElement : Component
{
    const float TimeToWarning = 10;

    public required Label text;
    public required Sequence pulse;

    int shown = -1;

    public static DuelTimerElement Build(INode ui, At at)
    {
        var plate = ui.Panel(at, Skin.Small with { Radius = 30 });
        var text = plate.Text(Fill.Inset(8, 4, 8, 4), Skin.Text.Heading.Sized(46));
        return plate.Node.Add(
            new DuelTimerElement
            {
                text = text,
                pulse = text.Node.Sequence(
                    Step.Scale(text, 1.3f, .12f, Curve.EaseOut),
                    Step.Scale(text, 1, .3f, Curve.EaseIn)
                ),
            }
        );
    }

    /// <summary>Straight on the sky.</summary>
    public static DuelTimerElement BuildBare(INode ui, At at)
    {
        var text = ui.Text(at, Skin.Text.Title.Sized(78).Edged());
        return text.Node.Add(
            new DuelTimerElement
            {
                text = text,
                pulse = text.Node.Sequence(
                    Step.Scale(text, 1.3f, .12f, Curve.EaseOut),
                    Step.Scale(text, 1, .3f, Curve.EaseIn)
                ),
            }
        );
    }

    /// <summary>
    /// May be called in each frame: it does nothing until the whole second changes. A pause that
    /// begins within a second is therefore noticed at the next one.
    /// </summary>
    public void Show(float left, bool isPaused = false)
    {
        // Rounded up, so 65.2 reads 1:06 and 0:00 appears only once no time is left.
        int seconds = (int)MathF.Ceiling(left);
        if (seconds == shown)
            return;
        shown = seconds;
        // As 10.3 still reads 0:11, the warning colour comes in together with 0:10.
        bool warns = left <= TimeToWarning;
        text.Text = $"{seconds / 60}:{seconds % 60:00}";
        text.Tint = warns ? Skin.Hot : Colour.White;
        // At zero the colour stays hot but the beat stops, and a paused clock does not beat
        // either.
        if (warns && seconds > 0 && !isPaused)
            pulse.Play();
    }
}

/// <summary>What somebody has just said.</summary>
public sealed class ChatBubbleElement : Component
{
    public required IconElementCanvas icon;
    public required PhraselText text;

    Vanity.VanityItemModel? shown;

    public static ChatBubbleElement Build(INode ui, At at)
    {
        // The root stays: who is not there is not asked what to show.
        var root = ui.Child(at, "Bubble");
        var paper = root.Panel(Fill, Skin.Paper with { Radius = 34 });
        var bubble = new ChatBubbleElement
        {
            icon = paper.IconElement(Fill.Inset(10, 10, 10, 10)),
            text = paper.Phrase(Fill.Inset(8, 8, 8, 8), Skin.Text.OnPaper.Sized(24)),
        };
        paper.Node.Active = false;
        return root.Add(bubble);
    }

    public void Show(Vanity.VanityItemModel? said)
    {
        // Called in each frame, so the sound and the pop must run only when the remark changes.
        if (said == shown)
            return;
        shown = said;
        // The paper is switched and not the root, which has to stay active.
        var paper = icon.Node.Parent!;
        paper.Active = said is not null;
        if (said is null)
            return;
        Sound.PlaySmall("emote");
        (icon.Node.Active, text.Node.Active) = (said.Graphic is not null, said.Graphic is null);
        // Both are set up each time, but only one is visible: the icon if there is a graphic, the
        // phrase if not.
        icon.Setup(said.IconModel.Value);
        text.Setup(said.TranslationId ?? "");
        // Set to .3 in no time, then grown to full size with a slight overshoot.
        Sequence.Run(paper, Step.Scale(paper, .3f, 0), Step.Scale(paper, 1, .3f, Curve.OutBack));
    }
}
