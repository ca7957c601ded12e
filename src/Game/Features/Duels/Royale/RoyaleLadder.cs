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
    public const float Width = 400,
        Row = 62,
        Line = 34;

    const int Most = 10;

    public required IReadOnlyList<BattleRoyalePlayerElement> players;
    public required BattleRoyaleDropZoneElement dropZone;
    public required CanvasGroup group;

    /// <summary>Half of what is written above a fish.</summary>
    const float RoomForFish = 140;

    readonly Dictionary<int, BattleRoyalePlayerElement> byPlayer = [];
    FishEnergyProgressElement? fish;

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
        float down = 0;
        foreach (var player in Model.NonDropZonePlayers)
            Put(player, ref down);
        dropZone.MoveTo(down, Model);
        down += Line;
        foreach (var player in Model.DropZonePlayers.Concat(Model.DeadPlayers))
            Put(player, ref down);
    }

    /// <summary>What the fish does, and how much strength it has left, can be read wherever it swims.</summary>
    bool IsFishBehind
    {
        get
        {
            if (Game.Instance.FishingManager.CurrentMinigame is not { Status: MinigameStatus.FIGHTING })
            {
                fish = null;
                return false;
            }
            fish ??= SceneTree.Top.Below<FishEnergyProgressElement>();
            return fish is { Node.ActiveInTree: true }
                && Node.FromWorld(fish.Node.WorldPosition).X < Width / 2 + RoomForFish;
        }
    }

    void Put(BattleRoyalePlayerModel player, ref float down)
    {
        if (ElementOf(player) is { } element)
            element.Show(player, down);
        down += Row;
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
    const float Climb = .45f;

    public required PlayerAvatarView avatar;
    public required Label playerName;
    public required Label pointsText;
    public required Label gained;
    public required Box ground;
    public required ChatBubbleElement bubble;

    [States("BASIC", "PLAYER", "CONTESTANT", "PLAYER_DROP_ZONE", "CONTESTANT_DROP_ZONE", "DEAD")]
    public required TarnhookStateSwitch battleRoyaleStateSwitch;

    int shownPoints = -1;
    bool wasAlive = true;
    float shownDown = -1;

    public static BattleRoyalePlayerElement Build(INode ui, At at)
    {
        var row = ui.Child(at, "Player");
        row.Add(new CanvasGroup());
        var ground = row.Box(Fill, Colour.Hex("#123E4E"));
        (ground.Radius, ground.CatchesPointer) = (22, false);
        var points = row.Text(Right(150).Inset(0, 0, 18, 0), Skin.Text.Value.Sized(32).ToRight);
        return row.Add(
            new BattleRoyalePlayerElement
            {
                ground = ground,
                avatar = row.Put(PlayerAvatarView.Element, Left(50).High(50).Along(8)),
                playerName = row.Text(Fill.Inset(68, 0, 150, 0), Skin.Text.Label.Sized(26).ToLeft),
                pointsText = points,
                gained = row.Text(
                    Spot(1, .5f, 170, 50).Along(184),
                    Skin.Text.Value.Sized(34).ToLeft.Edged().In(Skin.Sun)
                ),
                bubble = ChatBubbleElement.Build(row, Spot(1, .5f, 84, 84).Along(94)),
                battleRoyaleStateSwitch = row.Switch(
                        "BASIC",
                        "PLAYER",
                        "CONTESTANT",
                        "PLAYER_DROP_ZONE",
                        "CONTESTANT_DROP_ZONE",
                        "DEAD"
                    )
                    .Change(
                        ground,
                        b => b.Tint,
                        (b, colour) => b.Tint = colour,
                        Blends.Colour,
                        Colour.Hex("#123E4E") with
                        {
                            A = .92f,
                        },
                        ("PLAYER", Colour.Hex("#2596BA")),
                        ("PLAYER_DROP_ZONE", Colour.Hex("#B3341A")),
                        ("CONTESTANT_DROP_ZONE", Colour.Hex("#4A2A2C") with { A = .92f }),
                        ("DEAD", Colour.Hex("#041821") with { A = .7f })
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

    public void Show(BattleRoyalePlayerModel player, float down)
    {
        playerName.Text = Label.Escape(player.Card.Profile!.Name);
        playerName.Tint = player.IsMe ? Colour.White : Skin.Quiet;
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
            Sequence.Run(ground, Step.Punch(ground, .12f, .5f));
        (shownPoints, wasAlive) = (player.Points, player.IsAlive);
        Move(down);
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

    void Move(float down)
    {
        if (down == shownDown)
            return;
        var isFirst = shownDown < 0;
        if (down < shownDown)
            Node.SiblingIndex = int.MaxValue;
        shownDown = down;
        var to = new Vector2(0, -down - Node.Size.Y / 2);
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
    public required Box line;
    public required Sequence pulse;

    public static BattleRoyaleDropZoneElement Build(INode ui, At at)
    {
        var root = ui.Child(at, "Line");
        var line = root.Box(Centre(0, 4).Inset(0, 0, 0, 0), Skin.Hot);
        line.Node.SetSize(BattleRoyalePlayerListElement.Width, 5);
        (line.Radius, line.CatchesPointer) = (3, false);
        var plate = root.Panel(Centre(250, 30), Skin.Small with { Radius = 15, Top = Skin.Hot, Bottom = Skin.Hot });
        return root.Add(
            new BattleRoyaleDropZoneElement
            {
                line = line,
                text = plate.Text(Fill.Inset(10, 0, 10, 0), Skin.Text.Small.Sized(22)),
                pulse = plate.Node.Add(
                    new Sequence(Step.Scale(plate, 1.14f, .18f, Curve.EaseOut), Step.Scale(plate, 1, .3f, Curve.EaseIn))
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
    public required Node plate;

    string shown = "";

    public static RoyaleTimerElement Build(INode ui, At at)
    {
        var plate = ui.Panel(at, Skin.Panel with { Nets = false, Radius = 30, Shadow = 4 });
        return plate.Node.Add(
            new RoyaleTimerElement
            {
                plate = plate.Node,
                timer = DuelTimerElement.Build(plate, Left(146).High(92).Along(12)),
                round = plate.Text(Top(36).Inset(176, 10, 20, 0), Skin.Text.Small.Sized(25)),
                status = plate.Text(Bottom(62).Inset(176, 0, 20, 8), Skin.Text.Heading.Sized(42)),
            }
        );
    }

    public void Show(BattleRoyaleModel match)
    {
        if (match is not { CurrentRound: { } now, Me: { } me })
            return;
        timer.Show(match.IsTimeOver ? 0 : now.SecondsLeft);
        round.Text = match.IsTimeOver
            ? Phrasel.GetPhrasel("royale.lastFish")
            : Phrasel.GetPhrasel(
                "royale.stand",
                now.Number,
                match.ContentModel.Rounds.Count,
                me.Index + 1,
                match.NonDropZonePlayers.Count + match.DropZonePlayers.Count
            );
        round.Tint = match.IsTimeOver ? Skin.Sun : Colour.White;
        ShowStand(match, me, status, ref shown);
    }

    /// <summary>How far the player is from the line, or beyond it.</summary>
    internal static void ShowStand(BattleRoyaleModel match, BattleRoyalePlayerModel me, Label status, ref string shown)
    {
        int lead = match.Lead;
        bool isSafe = !me.IsInDropZone;
        var text =
            isSafe ? Phrasel.GetPhrasel("royale.safe", DuelSideElement.Figures(lead))
            : lead == -1 ? Phrasel.GetPhrasel("royale.catchOne")
            : Phrasel.GetPhrasel("royale.danger", DuelSideElement.Figures(-lead));
        status.Tint = isSafe ? Colour.Hex("#C0E66C") : Skin.Hot;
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
            timer.Show(Model);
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
                faces.Add(new PlayerAvatarController().OverrideOnClickAction(_ => { }));
            if (index < View.players.Count)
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
