using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>
/// Everybody in a battle royale, one above the other, and between them the line below which one is out. Whoever lands a
/// fish climbs before one's eyes.
/// </summary>
public sealed class BattleRoyalePlayerListElement : BaseUpdatableView<BattleRoyaleModel>
{
    /// <summary>All of it stands above the combo of a fight.</summary>
    public const float Width = 330,
        Row = 75,
        Line = 48;

    /// <summary>Players; more of them stand closer together, and smaller.</summary>
    const int Usual = 8,
        Most = 24;

    public required IReadOnlyList<BattleRoyalePlayerElement> players;
    public required BattleRoyaleDropZoneElement dropZone;
    public required CanvasGroup group;

    /// <summary>Half of the numbers that fly off a fish.</summary>
    const float RoomForFish = 140;

    readonly Dictionary<int, BattleRoyalePlayerElement> byPlayer = [];

    public static readonly Template<BattleRoyalePlayerListElement> Element = new(
        "duels/royale-ladder",
        ui =>
        {
            ui.Place(Centre(Width, 8 * Row + Line));
            var line = BattleRoyaleDropZoneElement.Build(ui, Top(Line));
            var players = new BattleRoyalePlayerElement[Most];
            for (int i = 0; i < Most; i++)
                players[i] = BattleRoyalePlayerElement.Build(ui, Top(Row - 6));
            return new()
            {
                players = players,
                dropZone = line,
                group = ui.Add(new CanvasGroup()),
            };
        }
    );

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        byPlayer.Clear();
        foreach (var (element, player) in players.Zip(newModel.Players))
            byPlayer[player.PlayerId] = element;
        foreach (var (index, element) in players.Index())
        {
            element.Node.Active = index < newModel.Players.Count;
            element.Begin();
        }
        base.OnModelChanged(oldModel, newModel);
    }

    /// <summary>The element of somebody, for his face.</summary>
    public BattleRoyalePlayerElement? ElementOf(BattleRoyalePlayerModel player) =>
        byPlayer.GetValueOrDefault(player.PlayerId);

    public override void OnModelUpdated()
    {
        float down = 0,
            size = Math.Min(1, (float)Usual / Math.Max(1, Model.Players.Count));
        foreach (var player in Model.NonDropZonePlayers)
            Put(player, size, ref down);
        dropZone.MoveTo(down, Model);
        down += Line;
        foreach (var player in Model.DropZonePlayers.Concat(Model.DeadPlayers))
            Put(player, size, ref down);
    }

    /// <summary>What the fish does, and what it loses, can be read wherever it swims.</summary>
    bool IsFishBehind =>
        Game.Instance.FishingManager is { CurrentMinigame.Status: MinigameStatus.FIGHTING, Scene.FishOnWater: { } fish }
        && Math.Abs(Node.FromScreen(fish).X - Node.Rect.At(.5f, .5f).X) < Width / 2 + RoomForFish;

    void Put(BattleRoyalePlayerModel player, float size, ref float down)
    {
        ElementOf(player)?.Show(player, down, size);
        down += Row * size;
    }

    protected override void EachFrame()
    {
        if (Model is not { CurrentRound: { } round })
            return;
        group.StepAside(IsFishBehind);
        bool isClose = !Model.IsTimeOver && round.SecondsLeft <= RoyaleTimerElement.Warning;
        dropZone.Glow(isClose);
        foreach (var player in Model.Players)
            ElementOf(player)?.Talk(Model.Talk.SaidBy(player.Card.Profile!.Id));
    }
}

/// <summary>Somebody in the list: his face, his points, and whether he would be out.</summary>
public sealed class BattleRoyalePlayerElement : Component
{
    const float Climb = .45f,
        Own = 1.1f;

    /// <summary>Of whoever would be out.</summary>
    static readonly Colour Danger = Colour.Hex("#FF9A80");

    public required PlayerAvatarView avatar;
    public required Label playerName;
    public required Label pointsText;
    public required Label gained;
    public required ChatBubbleElement bubble;

    [States("BASIC", "PLAYER", "CONTESTANT", "PLAYER_DROP_ZONE", "CONTESTANT_DROP_ZONE", "DEAD")]
    public required TarnhookStateSwitch battleRoyaleStateSwitch;

    int shownPoints = -1;
    bool wasAlive = true;
    float shownDown = -1;

    public static BattleRoyalePlayerElement Build(INode ui, At at)
    {
        const float Face = 70;
        var row = ui.Child(at, "Player");
        row.Add(new CanvasGroup());
        var points = row.Text(Top(42).Inset(Face + 16, 0, 0, 0), Skin.Text.Heading.Sized(40).ToLeft.Edged());
        return row.Add(
            new BattleRoyalePlayerElement
            {
                avatar = row.Put(PlayerAvatarView.Element, Left(Face).High(Face)),
                playerName = row.Text(Bottom(27).Inset(Face + 16, 0, 0, 0), Skin.Text.Small.Sized(24).ToLeft.Edged()),
                pointsText = points,
                gained = row.Text(
                    Spot(1, .5f, 170, 50).Along(96),
                    Skin.Text.Value.Sized(38).ToLeft.Edged().In(Skin.Sun)
                ),
                bubble = ChatBubbleElement.Build(row, Spot(1, .5f, 84, 84)),
                battleRoyaleStateSwitch = row.Switch(
                        "BASIC",
                        "PLAYER",
                        "CONTESTANT",
                        "PLAYER_DROP_ZONE",
                        "CONTESTANT_DROP_ZONE",
                        "DEAD"
                    )
                    .Tint(
                        points,
                        Colour.White,
                        ("PLAYER", Skin.Sun),
                        ("PLAYER_DROP_ZONE", Danger),
                        ("CONTESTANT_DROP_ZONE", Danger),
                        ("DEAD", Skin.Quiet)
                    ),
            }
        );
    }

    /// <summary>Whatever comes next is no news.</summary>
    public void Begin()
    {
        (shownPoints, shownDown, wasAlive) = (-1, -1, true);
        gained.Text = "";
        bubble.Show(null);
    }

    /// <param name="size">Less than 1 where there are many.</param>
    public void Show(BattleRoyalePlayerModel player, float down, float size)
    {
        playerName.Text = Label.Escape(player.Card.Profile!.Name);
        Node.Scale = new(player.IsMe ? Own * size : size);
        battleRoyaleStateSwitch.ChangeState(
            (player.IsAlive, player.IsMe, player.IsInDropZone) switch
            {
                (false, _, _) => "DEAD",
                (_, true, false) => "PLAYER",
                (_, true, true) => "PLAYER_DROP_ZONE",
                (_, false, false) => "CONTESTANT",
                _ => "CONTESTANT_DROP_ZONE",
            }
        );
        Node.Get<CanvasGroup>()!.Alpha = player.IsAlive ? 1 : .6f;
        pointsText.Text = player.IsAlive ? DuelSideElement.Figures(player.Points) : Phrasel.GetPhrasel("royale.out");
        if (shownPoints >= 0 && player.Points > shownPoints)
            ShowGain(player.Points - shownPoints, player.IsMe);
        if (shownDown >= 0 && wasAlive && !player.IsAlive)
            Sequence.Run(avatar, Step.Punch(avatar, .2f, .5f));
        (shownPoints, wasAlive) = (player.Points, player.IsAlive);
        Move(down, size);
    }

    void ShowGain(int points, bool isMe)
    {
        gained.Text = $"+{DuelSideElement.Figures(points)}";
        if (!isMe)
            Sound.PlaySoundEffect(SoundName.FISH_SPLASH);
        Sequence.Run(
            gained,
            Step.Fade(gained.Node, 1, 0),
            Step.Scale(gained, .3f, 0),
            Step.Scale(gained, 1, .3f, Curve.OutBack),
            Step.Wait(1.2f),
            Step.Fade(gained.Node, 0, .4f)
        );
    }

    void Move(float down, float size)
    {
        if (down == shownDown)
            return;
        var isFirst = shownDown < 0;
        if (down < shownDown)
            Node.SiblingIndex = int.MaxValue;
        shownDown = down;
        // What is larger grows away from the edge.
        var aside = (Node.Scale.X - 1) * Node.Size.X / 2;
        var to = new Vector2(Node.IsMirrored ? -aside : aside, -down - Node.Size.Y * size / 2);
        if (isFirst)
            Node.AnchoredPosition = to;
        else
            Sequence.Run(this, Step.Anchored(this, to, Climb, Curve.EaseInOut));
    }

    public void Talk(Vanity.VanityItemModel? said) => bubble.Show(said);
}

/// <summary>Whoever is below it when the round ends is out.</summary>
public sealed class BattleRoyaleDropZoneElement : Component
{
    public required Label text;
    public required Sequence pulse;

    public static BattleRoyaleDropZoneElement Build(INode ui, At at)
    {
        var root = ui.Child(at, "Line");
        root.Rope(Left(92).High(14));
        var text = root.Text(Left(220).Along(106).Up(5), Skin.Text.Value.Sized(34).ToLeft.Edged().In(Skin.Hot));
        return root.Add(
            new BattleRoyaleDropZoneElement
            {
                text = text,
                pulse = text.Node.Add(
                    new Sequence(Step.Scale(text, 1.2f, .18f, Curve.EaseOut), Step.Scale(text, 1, .3f, Curve.EaseIn))
                    {
                        Loops = -1,
                    }
                ),
            }
        );
    }

    public void MoveTo(float down, BattleRoyaleModel match)
    {
        text.Text = Phrasel.GetPhrasel("royale.line", match.CurrentRound?.LastPromotedPlace ?? 1);
        var to = new Vector2(0, -down - Node.Size.Y / 2);
        if (Node.AnchoredPosition != to)
            Sequence.Run(this, Step.Anchored(this, to, .45f, Curve.EaseInOut));
    }

    /// <summary>The last seconds.</summary>
    public void Glow(bool isOn)
    {
        if (isOn && !pulse.IsPlaying)
            pulse.Play();
        else if (!isOn && pulse.IsPlaying)
            pulse.Rewind();
    }
}

/// <summary>The clock of a round, and how near the line is: the two things that one looks at.</summary>
public sealed class RoyaleTimerElement : Component
{
    public const float Warning = 10;

    public required DuelTimerElement timer;
    public required Label status;
    public required Label round;

    string shown = "";

    public static RoyaleTimerElement Build(INode ui, At at)
    {
        var sky = ui.Node.Child(at, "Stand");
        return sky.Add(
            new RoyaleTimerElement
            {
                timer = DuelTimerElement.BuildBare(sky, Left(200).High(92).Along(10)),
                round = sky.Text(Top(40).Inset(226, 10, 0, 0), Skin.Text.Small.Sized(28).ToLeft.Edged()),
                status = sky.Text(Bottom(62).Inset(226, 0, 0, 8), Skin.Text.Heading.Sized(50).ToLeft.Edged()),
            }
        );
    }

    /// <param name="canStillCatch">A fish on the hook still counts when the time is over.</param>
    public void Show(BattleRoyaleModel match, bool canStillCatch)
    {
        if (match is not { CurrentRound: { } now, Me: { } me })
            return;
        timer.Show(match.IsTimeOver ? 0 : now.SecondsLeft);
        round.Text =
            match.IsTimeOver ? Phrasel.GetPhrasel("royale.lastFish")
            // Whoever has no fish shares the place of all others without one: that says nothing.
            : me.Points == 0 ? Phrasel.GetPhrasel("royale.round", now.Number, match.ContentModel.Rounds.Count)
            : Phrasel.GetPhrasel(
                "royale.stand",
                now.Number,
                match.ContentModel.Rounds.Count,
                // Equal points share a place.
                1 + match.Players.Count(other => other.IsAlive && other.Points > me.Points),
                match.NonDropZonePlayers.Count + match.DropZonePlayers.Count
            );
        round.Tint = match.IsTimeOver ? Skin.Sun : Colour.White;
        ShowStand(match, me, status, ref shown, canStillCatch);
    }

    /// <summary>How far the player is from the line, or beyond it. Nobody is asked for what he can't do any more.</summary>
    internal static void ShowStand(
        BattleRoyaleModel match,
        BattleRoyalePlayerModel me,
        Label status,
        ref string shown,
        bool canStillCatch = true
    )
    {
        int lead = match.Lead;
        bool isSafe = !me.IsInDropZone,
            // He can do no more about it, but the fish of others may still pass him.
            isOpen = match is { IsTimeOver: true, IsOver: false };
        var text =
            isSafe && isOpen ? Phrasel.GetPhrasel("royale.ahead", DuelSideElement.Figures(lead))
            : isSafe ? Phrasel.GetPhrasel("royale.safe", DuelSideElement.Figures(lead))
            : isOpen && !canStillCatch ? Phrasel.GetPhrasel("royale.wait")
            : lead == -1 ? Phrasel.GetPhrasel("royale.catchOne")
            : Phrasel.GetPhrasel("royale.danger", DuelSideElement.Figures(-lead));
        status.Tint =
            isOpen && (isSafe || !canStillCatch) ? Skin.Sun
            : !isSafe ? Skin.Hot
            : Colour.Hex("#C0E66C");
        if (text == shown)
            return;
        shown = text;
        status.Text = text;
        Sequence.Run(status, Step.Punch(status, .18f, .4f));
    }
}

/// <summary>Beside a catch: whether it is enough.</summary>
public sealed class RoyaleVerdictView : BaseUpdatableView<BattleRoyaleModel>
{
    public required DuelTimerElement timer;
    public required Label verdict;

    string shown = "";

    public static readonly Template<RoyaleVerdictView> Element = new(
        "duels/royale-verdict",
        ui =>
        {
            var (timer, verdict) = MatchVerdictView.Plate(ui);
            return new() { timer = timer, verdict = verdict };
        }
    );

    protected override void EachFrame()
    {
        if (Model is not { CurrentRound: { } round, Me: { } me } match)
            return;
        timer.Show(match.IsTimeOver ? 0 : round.SecondsLeft);
        RoyaleTimerElement.ShowStand(match, me, verdict, ref shown);
    }
}

/// <inheritdoc cref="RoyaleVerdictView"/>
public sealed class RoyaleVerdictController
    : BaseController<RoyaleVerdictView, BattleRoyaleModel, BattleRoyaleModel, DuelsContext>
{
    protected override BattleRoyaleModel CreateViewModel() => Model;
}

/// <inheritdoc cref="RoyaleVerdictView"/>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class RoyaleVerdictPanel
    : FightPanel<RoyaleVerdictView, BattleRoyaleModel, BattleRoyaleModel, RoyaleVerdictController, DuelsContext>
{
    protected override Template<RoyaleVerdictView> Template => RoyaleVerdictView.Element;

    protected override BattleRoyaleModel? ModelOf(MinigameModel fight) => fight.Contest as BattleRoyaleModel;
}

/// <summary>The same two things and the list, while a fish is fought.</summary>
public sealed class RoyaleFightStandView : BaseUpdatableView<BattleRoyaleModel>
{
    public required RoyaleTimerElement timer;

    public static readonly Template<RoyaleFightStandView> Element = new(
        "duels/royale-stand",
        ui =>
        {
            ui.Place(Centre(700, 116));
            return new() { timer = RoyaleTimerElement.Build(ui, Fill) };
        }
    );

    protected override void EachFrame()
    {
        if (Model is not null)
            timer.Show(Model, canStillCatch: true);
    }
}

/// <inheritdoc cref="RoyaleFightStandView"/>
public sealed class RoyaleFightStandController
    : BaseController<RoyaleFightStandView, BattleRoyaleModel, BattleRoyaleModel, DuelsContext>
{
    protected override BattleRoyaleModel CreateViewModel() => Model;
}

[FightPanel(FightPlace.Above)]
sealed class RoyaleFightStandPanel
    : FightPanel<RoyaleFightStandView, BattleRoyaleModel, BattleRoyaleModel, RoyaleFightStandController, DuelsContext>
{
    protected override Template<RoyaleFightStandView> Template => RoyaleFightStandView.Element;

    protected override BattleRoyaleModel? ModelOf(MinigameModel fight) => fight.Contest as BattleRoyaleModel;
}

/// <summary>Gives each row the face that belongs to it.</summary>
public sealed class BattleRoyalePlayerListController
    : BaseController<BattleRoyalePlayerListElement, BattleRoyaleModel, BattleRoyaleModel, DuelsContext>
{
    readonly List<PlayerAvatarController> faces = [];

    protected override BattleRoyaleModel CreateViewModel() => Model;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        foreach (var (index, player) in Model.Players.Index())
        {
            if (index == faces.Count)
                faces.Add(new());
            if (index >= View.players.Count)
                continue;
            View.players[index].avatar.ignoreClick = true;
            SetupChild(faces[index], View.players[index].avatar, player.Card.Profile!);
        }
    }
}

/// <summary>The list while a fish is fought. Panels stand in the order of their names: whatever else comes, it stays in its place.</summary>
[FightPanel(FightPlace.Left)]
sealed class BattleRoyaleFightPanel
    : FightPanel<
        BattleRoyalePlayerListElement,
        BattleRoyaleModel,
        BattleRoyaleModel,
        BattleRoyalePlayerListController,
        DuelsContext
    >
{
    protected override Template<BattleRoyalePlayerListElement> Template => BattleRoyalePlayerListElement.Element;

    protected override BattleRoyaleModel? ModelOf(MinigameModel fight) => fight.Contest as BattleRoyaleModel;
}
