using Tarnhook.Features.PowerScore;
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

    public OrderedDelegate<ClanModel> ClanClicked { get; } = new();

    public static readonly Template<ClanRankingPanel> Page = new(
        "clans/ranking",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var list = ui.List(Fill.Inset(300, 0, 300, 0), Flow.Down(8));
            return new()
            {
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
    );

    /// <summary>It begins where the player's clan stands.</summary>
    public void Show(ClanRankingModel ranking, long ownClan)
    {
        clans.Setup(
            new TkUniformListAdapter<ClanRankingEntryModel>(ClanRankingElement.Row, ranking.Entries).WithAction(
                element =>
                {
                    var row = (ClanRankingElement)element;
                    row.Clicked = ClanClicked.Invoke;
                    row.myClanSwitch.Show(row.Model.Clan.Id == ownClan);
                }
            )
        );
        if (ranking.Entries.ToList().FindIndex(entry => entry.Clan.Id == ownClan) is >= 0 and var own)
            anchor.MoveToElementImmediately(own);
    }
}

/// <summary>A clan with its place and its strength.</summary>
public sealed class ClanRankingElement : BaseElement<ClanRankingEntryModel>
{
    public required TkButton button;
    public required RankingPlaceElement rankingElement;
    public required ClanAvatarView clanAvatar;
    public required Label clanName;
    public required Label membersText;
    public required Label scoreText;

    [States("on", "off")]
    public required TarnhookStateSwitch myClanSwitch;

    public Action<ClanModel>? Clicked { get; set; }

    public static readonly Template<ClanRankingElement> Row = new(
        "clans/ranking-row",
        ui =>
        {
            ui.Place(Centre(1230, 104));
            var ground = ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Well);
            ui.Icon(Right(40).High(40).Along(-180), "energy");
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                rankingElement = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(18)),
                clanAvatar = ui.Put(ClanAvatarView.Element, Left(84).High(84).Along(100)),
                clanName = ui.Text(Left(560).Along(204), Skin.Text.Value.Sized(34).ToLeft),
                membersText = ui.Text(Right(120).Along(-270), Skin.Text.Label.ToRight),
                scoreText = ui.Text(Right(140).Along(-28), Skin.Text.Value.Sized(34).ToRight),
                myClanSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.Clan));
    }

    protected override void OnModelChanged(ClanRankingEntryModel? oldModel, ClanRankingEntryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rankingElement.Setup(new(newModel.Place));
        clanAvatar.Setup(newModel.Clan.CreateBadge());
        clanName.Text = Label.Escape(newModel.Clan.Name);
        membersText.Text = $"{newModel.Clan.MembersCount}/{newModel.Clan.MembersLimit}";
        scoreText.Text = PowerScoreUtils.FormatPowerScorePoints(newModel.RankingScore, shorten: true);
    }
}
