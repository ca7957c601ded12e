using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Ranks;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A clan among all clans.</summary>
public sealed class ClanRankingEntryModel(ClanEventRankingEntry entry) : IModel
{
    public ClanModel Clan { get; } = new(entry.info!);
    public int Place => entry.place;
    public double RankingScore => entry.score;
}

/// <summary>The strongest clans, the first place first.</summary>
public sealed class ClanRankingModel(GetClanPrestigeRankingReply reply) : IModel
{
    public IReadOnlyList<ClanRankingEntryModel> Entries { get; } =
        reply.entries.ConvertAll(entry => new ClanRankingEntryModel(entry));
}

/// <summary>The same on a page, for windows with rankings. A press on a clan shows it.</summary>
public sealed class ClanRankingController : BaseController<ClanRankingPanel, ClanWindowModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var ranking = await Context.Game.ClanManager.GetClanRanking();
        if (Status != Status.Destroyed)
            View.Show(ranking, Context.Game.PlayerManager.Player.Profile.ClanId);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClanClicked, clan => Context.Game.ClanManager.OpenDetails(clan.Id, clan.Name));
    }
}

/// <inheritdoc cref="ClanRankingController"/>
public sealed class ClanRankingPanel : BaseView<ClanWindowModel>
{
    public required ViewContainer clans;
    public required ViewContainerAnchor anchor;

    /// <summary>The player's own, or the best of all for who has none.</summary>
    public required ClanAvatarView crest;
    public required Label nameText;
    public required Label placeText;
    public required TkButton crestButton;

    ClanModel? shown;

    public OrderedDelegate<ClanModel> ClanClicked { get; } = new();

    public static readonly Template<ClanRankingPanel> Page = new(
        "clans/ranking",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            const float Aside = ClanRankingElement.Width + 40,
                Crest = 400;
            var own = ui.Child(Fill.Inset(0, 0, Aside, 0), "Own");
            own.Rays(Centre(1000, 1000).Up(60), Colour.White with { A = .2f });
            var button = own.Button(Top(Crest).Wide(Crest).Up(-60), Colour.White with { A = 0 });
            var crest = button.Put(ClanAvatarView.Element, Centre(64, 64));
            crest.Node.Scale = new(Crest / 64);
            var list = ui.List(Right(ClanRankingElement.Width), Flow.Down(4));
            return new()
            {
                crest = crest,
                crestButton = button,
                nameText = own.Text(Top(90).Up(-Crest - 80), Skin.Text.Title.Sized(72).Edged()),
                placeText = own.Text(Top(60).Up(-Crest - 170), Skin.Text.Heading.In(Skin.Sun).Edged()),
                clans = list,
                anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.Open(RankWindowTabType.Clan)),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            crestButton.OnClick,
            () =>
            {
                if (shown is { } clan)
                    ClanClicked.Invoke(clan);
            }
        );
    }

    /// <summary>It begins where the player's clan stands.</summary>
    public void Show(ClanRankingModel ranking, long ownClan)
    {
        clans.Setup(
            new TkUniformListAdapter<ClanRankingEntryModel>(ClanRankingElement.Row, ranking.Entries).WithAction(
                element =>
                {
                    var row = (ClanRankingElement)element;
                    row.Clicked = ClanClicked.Invoke;
                    row.ShowAsOwn(row.Model.Clan.Id == ownClan);
                }
            )
        );
        int own = ranking.Entries.ToList().FindIndex(entry => entry.Clan.Id == ownClan);
        if (own >= 0)
            anchor.MoveToElementImmediately(own);
        if (ranking.Entries.ElementAtOrDefault(Math.Max(0, own)) is not { } great)
            return;
        shown = great.Clan;
        crest.Setup(great.Clan.CreateBadge());
        nameText.Text = Label.Escape(great.Clan.Name);
        placeText.Text = Phrasel.GetPhrasel("ranks.clanPlace", great.Place, ranking.Entries.Count);
    }
}

/// <summary>A clan with its place and its strength.</summary>
public sealed class ClanRankingElement : BaseElement<ClanRankingEntryModel>
{
    internal const float Width = 800;

    public required TkButton button;

    /// <summary>The player's own has dark words on gold.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch ownStateSwitch;
    public required RankingPlaceElement rankingElement;
    public required ClanAvatarView clanAvatar;
    public required Label clanName;
    public required Label membersText;
    public required Label scoreText;

    public Action<ClanModel>? Clicked { get; set; }

    public static readonly Template<ClanRankingElement> Row = new(
        "clans/ranking-row",
        ui =>
        {
            ui.Place(Centre(Width, 100));
            var gold = ui.Panel(
                Fill.Inset(5, 2, 5, 4),
                Skin.Tile with
                {
                    Radius = 18,
                    Top = Colour.Hex("#FFE08A"),
                    Bottom = Colour.Hex("#F2B233"),
                }
            );
            var bolt = ui.Icon(Right(40).High(40).Along(-160), "energy");
            var name = ui.Text(Fill.Inset(196, 8, 210, 40), Skin.Text.Value.Sized(36).ToLeft.Edged());
            var members = ui.Text(Bottom(34).Inset(196, 0, 210, 0).Up(12), Skin.Text.Label.Sized(26).ToLeft.Edged());
            var score = ui.Text(Right(130).Along(-24), Skin.Text.Value.Sized(36).ToRight.Edged());
            var isOwn = ui.Switch("on", "off").Show(gold, "on").Tint(bolt, Colour.White, ("on", Skin.OnPaper));
            foreach (var text in new[] { name, members, score })
                isOwn.Change(
                    text,
                    t => t.Style,
                    (t, style) => t.Style = style,
                    null,
                    text.Style,
                    ("on", text.Style.In(Skin.OnPaper) with { Outline = 0, Shadow = default })
                );
            return new()
            {
                ownStateSwitch = isOwn,
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                rankingElement = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(18)),
                clanAvatar = ui.Put(ClanAvatarView.Element, Left(78).High(78).Along(100)),
                clanName = name,
                membersText = members,
                scoreText = score,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.Clan));
    }

    public void ShowAsOwn(bool isOwn) => ownStateSwitch.Show(isOwn);

    protected override void OnModelChanged(ClanRankingEntryModel? oldModel, ClanRankingEntryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rankingElement.Setup(new(newModel.Place));
        clanAvatar.Setup(newModel.Clan.CreateBadge());
        clanName.Text = Label.Escape(newModel.Clan.Name);
        membersText.Text = Phrasel.GetPhrasel("clan.members", newModel.Clan.MembersCount, newModel.Clan.MembersLimit);
        scoreText.Text = PowerScoreUtils.FormatPowerScorePoints(newModel.RankingScore, shorten: true);
    }
}
