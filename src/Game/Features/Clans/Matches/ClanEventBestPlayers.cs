using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>One of the best of a match, small; the player himself stands out.</summary>
public sealed class ClanEventBestPlayerElement : BaseElement<ClanEventPlayerProgressModel>
{
    public required TkButton button;
    public required LoadableImage avatar;
    public required Label pointsText;

    /// <summary>There is no room for both: it stands in place of his points while the player points at him.</summary>
    public required PowerScoreView powerScore;
    public required Node isChampion;

    /// <summary>For who cannot take part: says why.</summary>
    public required TkButton whyNotButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isMeStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch canParticipateStateSwitch;

    /// <summary>Where the pointer lay as this came up below it: until it moves, nobody points at him.</summary>
    Vector2 cameAt;

    public Action<PlayerProfileModel>? PlayerClicked { get; set; }

    public static readonly Template<ClanEventBestPlayerElement> Face = new(
        "clans/match-best",
        ui =>
        {
            ui.Place(Centre(84, 96));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var face = button.Image(Top(62).Wide(62).Up(-2));
            var points = button.Text(Bottom(30), Skin.Text.Small.Edged());
            var presence = face.Node.Add(new CanvasGroup { BlocksPointer = false });
            return new()
            {
                button = button,
                avatar = face,
                pointsText = points,
                powerScore = PowerScoreView.Small(button, Bottom(30), Skin.Text.Small.Edged()),
                whyNotButton = button.RoundButton(Spot(1, 1, 34, 34), "lock"),
                isChampion = button.Icon(Spot(0, 1, 26, 26).Inset(4, 0, 0, 0), "crown").Node,
                canParticipateStateSwitch = face
                    .Node.Switch("on", "off")
                    .Change(presence, p => p.Alpha, (p, alpha) => p.Alpha = alpha, null, 1f, ("off", .45f)),
                isMeStateSwitch = ui.Switch("on", "off")
                    .Change(
                        points,
                        p => p.Style,
                        (p, style) => p.Style = style,
                        null,
                        points.Style,
                        ("on", points.Style.In(Skin.Sun))
                    ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => PlayerClicked?.Invoke(Model.Player));
        Listen(
            whyNotButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(whyNotButton, "match.joinedLate", true),
                    nonBlocking: true
                )
        );
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        cameAt = Pointer.Position;
    }

    protected override void EachFrame()
    {
        const float Trembles = 10;
        base.EachFrame();
        var isPointedAt = button.isPointerInside && Vector2.Distance(cameAt, Pointer.Position) > Trembles;
        bool isMeant = Model is { Player.IsPowerScoreEnabled: true } && (isPointedAt || button.hasSelection);
        (pointsText.Node.Active, powerScore.Node.Active) = (!isMeant, isMeant);
    }

    protected override void OnModelChanged(
        ClanEventPlayerProgressModel? oldModel,
        ClanEventPlayerProgressModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(newModel.Player.Avatar);
        pointsText.Text = newModel.ScoreText;
        powerScore.Setup(new() { Points = { Value = newModel.Player.PowerScoreModel.FormattedPoints } });
        isChampion.Active = newModel.IsChampion;
        isMeStateSwitch.Show(newModel.IsMe);
        canParticipateStateSwitch.Show(newModel.CanParticipate);
        whyNotButton.Node.Active = !newModel.CanParticipate;
    }
}

/// <summary>Who does most for the clan in a match, and how many more there are.</summary>
public sealed class ClanEventPlayerPreviewElement : BaseElement<ClanEventModel>
{
    const int Best = 5;
    const float Step = 88;

    public required IReadOnlyList<ClanEventBestPlayerElement> elements;

    /// <summary>The player himself, wherever he stands.</summary>
    public ClanEventBestPlayerElement? myElement;
    public required Label titleText;
    public required Label moreText;
    public required TkButton playerRankingButton;

    public OrderedDelegate<PlayerProfileModel> PlayerClicked { get; } = new();
    public OrderedDelegate RankingButtonClicked { get; } = new();

    public static readonly Template<ClanEventPlayerPreviewElement> Narrow = new(
        "clans/match-best-players",
        ui => Build(ui, isWide: false)
    );

    public static readonly Template<ClanEventPlayerPreviewElement> Wide = new(
        "clans/match-best-players-and-me",
        ui => Build(ui, isWide: true)
    );

    static ClanEventPlayerPreviewElement Build(Node ui, bool isWide)
    {
        ui.Place(Centre(isWide ? 570 : 438, 128));
        var title = ui.Button(Top(30), Colour.White with { A = 0 });
        var more = title.Child(Right(90), "More");
        more.Icon(Right(22).High(22), "right");
        return new()
        {
            playerRankingButton = title,
            titleText = title.Text(Fill.Inset(8, 0, 96, 0), Skin.Text.Small.ToLeft.Edged()),
            moreText = more.Text(Fill.Inset(0, 0, 30, 0), Skin.Text.Small.ToRight.Edged()),
            elements = [.. Enumerable.Range(0, Best).Select(i => Face(ui, i * Step))],
            myElement = isWide ? Face(ui, Best * Step + 40) : null,
        };
    }

    static ClanEventBestPlayerElement Face(INode ui, float left) =>
        ui.Put(ClanEventBestPlayerElement.Face, Spot(0, 0, 84, 96).Along(left));

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var element in elements)
            element.PlayerClicked = PlayerClicked.Invoke;
        myElement?.PlayerClicked = PlayerClicked.Invoke;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(playerRankingButton.OnClick, RankingButtonClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var members = Model.MemberProgress;
        foreach (var (i, element) in elements.Index())
        {
            element.Node.Active = i < members.Count;
            if (i < members.Count)
                element.Setup(members[i]);
        }
        titleText.Text = Phrasel.GetPhrasel(
            Model.TargetGroups.All(group => group.IsOnlyForChampions)
                ? "new_tournament_setup_best_champions"
                : "bestPlayers"
        );
        moreText.Text = members.Count > elements.Count ? $"+{members.Count - elements.Count}" : "";
        if (Model.MyProgress is { } mine)
            myElement?.Setup(mine);
    }
}

/// <summary>The day's match among the people of the clan: how it stands, who does most, and which place that makes.</summary>
public sealed class ClanEventInClanWindowElement : BaseElement<ClanEventModel>
{
    public required ClanEventElement clanEventElement;
    public required ClanEventPlayerPreviewElement bestPlayers;
    public required RankingPlaceElement placeElement;

    public Action<ClanEventModel>? Clicked { get; set; }
    public Action<PlayerProfileModel>? PlayerClicked { get; set; }

    public static readonly Template<ClanEventInClanWindowElement> Card = new(
        "clans/match-card",
        ui =>
        {
            ui.Place(Centre(1236, 160));
            ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Well);
            return new()
            {
                clanEventElement = ui.Put(ClanEventElement.Tile, Left(514).High(132).Along(16)),
                placeElement = ui.Put(RankingPlaceElement.Template, Left(76).High(76).Along(552)),
                bestPlayers = ui.Put(ClanEventPlayerPreviewElement.Wide, Right(570).High(128).Along(-12)),
            };
        }
    );

    protected override void Initialize()
    {
        base.Initialize();
        clanEventElement.Clicked.Add(match => Clicked?.Invoke(match));
        bestPlayers.PlayerClicked.Add(player => PlayerClicked?.Invoke(player));
        bestPlayers.RankingButtonClicked.Add(() => Clicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        clanEventElement.Setup(Model);
        bestPlayers.Setup(Model);
        placeElement.Node.Active = Model.MyClanInRanking is not null;
        if (Model.MyClanInRanking is { } clan)
            placeElement.Setup(new(clan.Place));
    }
}
