using Tarnhook.Features.Clans;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>Everybody who fishes in the arena, by what he has won.</summary>
public sealed class ArenaRankingModel : IModel
{
    public ArenaRankingModel(ArenaRankingReply reply, PlayerProfileModel player, ArenaLiveUpdateModel people)
    {
        Entries =
        [
            // Of somebody unknown there is nothing to show.
            .. from entry in reply.ranking
            let who = entry.playerId == player.PlayerId ? player : people.GetPlayer(entry.playerId)
            where who is not null
            select new RankingRowModel(entry.place, who, $"{entry.points:N0}"),
        ];
        Me = Entries.FirstOrDefault(row => row.Player == player) ?? new(0, player, "0");
        IsByDamage = reply.scoringType == ArenaRankingScoringType.TOTAL_DAMAGE_DEALT;
        HasPrize =
            IsByDamage
            || reply.ranking.Exists(entry => entry.playerId == player.PlayerId && entry.points >= ArenaPrize.Points);
    }

    /// <summary>Strength taken from fish counts here, landed or not; else the points that they bring.</summary>
    public bool IsByDamage { get; }

    /// <summary>The player has brought enough for the prize at the end.</summary>
    public bool HasPrize { get; }

    public IReadOnlyList<RankingRowModel> Entries { get; }

    /// <summary>Without a place while he has no points.</summary>
    public RankingRowModel Me { get; }
}

/// <inheritdoc cref="ArenaRankingModel"/>
public sealed class ArenaRankingState
    : BaseWindowState<ArenaRankingState, ArenaRankingController, ArenaRankingView, ArenaRankingModel, ArenaContext>;

/// <inheritdoc cref="ArenaRankingModel"/>
public sealed class ArenaRankingController : BaseMainController<ArenaRankingView, ArenaRankingModel, ArenaContext>
{
    readonly RankingRowController me = new();

    ArenaModel Arena => Context.Game.ArenaManager.InfoModel;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.list.Setup(RankingRowController.List(this, Model.Entries));
        foreach (var (crest, clan) in View.crests.Zip(Arena.ClanResults.OrderByDescending(clan => clan.IsPlayerClan)))
            crest.Setup(ArenaClanInfoController.ClanOf(clan, Context).ClanBadge);
        View.empty.Active = Model.Entries.Count == 0;
        SetupChild(me, View.MeElement, Model.Me);
        View.ownLine.Show(Model.Entries, hasLine: true);
    }
}

/// <inheritdoc cref="ArenaRankingModel"/>
public sealed class ArenaRankingView : TkMainView<ArenaRankingModel>
{
    const float Room = 124;

    public required GroundFace background;

    /// <summary>Each clan has its own on its banner.</summary>
    public required IReadOnlyList<ClanAvatarView> crests;
    public required ViewContainer list;
    public required Node empty;
    public required RankingRowView MeElement;
    public required OwnRankingLine ownLine;

    /// <summary>What is counted, and for what.</summary>
    public required Label counted;
    public required HintBubbleElement hint;

    protected override void OnModelChanged(ArenaRankingModel? oldModel, ArenaRankingModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(Content.LiveContent.ArenaGlobalSettings.DashboardBackground);
        counted.Text =
            newModel.IsByDamage ? Phrasel.GetPhrasel("arena.ranking.damage")
            : newModel.HasPrize ? Phrasel.GetPhrasel("arena.points")
            : Phrasel.GetPhrasel("arena.ranking.prize", newModel.Me.Points);
        hint.TextId = newModel.IsByDamage ? "arena.ranking.damage.about" : "arena_ranking_window_tooltip";
    }

    static ClanAvatarView Crest(Node stand, float side) =>
        stand.Child(Spot(side, .685f, 0, 0), "Banner").Put(ClanAvatarView.Element, Centre(140, 140));

    [Window(typeof(ArenaRankingState))]
    public static readonly Template<ArenaRankingView> Window = new(
        "arena/ranking",
        ui =>
        {
            var frame = ui.FullWindow("arena.ranking", Ground.CutWater);
            frame.Ground.Line = .56f;
            // The two clans watch from their stand.
            var stand = frame.Stage.Picture(Spot(0, 0, 1000, 458).Inset(20, 0, 0, 380), "arena/stand");
            (stand.Mode, stand.CatchesPointer) = (PictureMode.Contain, false);
            var room = frame.Room.Child(Right(820), "Ranking");
            var list = room.List(Fill.Inset(0, 0, 0, Room), Flow.Down(8));
            var mine = room.Put(RankingRowView.Row, Bottom(100));
            return new()
            {
                hint = frame.Stage.Hint(Spot(0, 1, 60, 60).Inset(470, 36, 0, 0), "arena_ranking_window_tooltip"),
                counted = frame.Stage.Text(
                    Spot(0, 1, 470, 50).Inset(556, 42, 0, 0),
                    Skin.Text.Value.Sized(34).ToLeft.In(Skin.Sun).Edged()
                ),
                closeButton = frame.Close,
                background = frame.Ground,
                crests = [.. new[] { .108f, .892f }.Select(side => Crest(stand.Node, side))],
                list = list,
                empty = room.Phrase(Top(200).Up(-120), Skin.Text.Heading.Edged(), "arena.ranking.empty").Node,
                MeElement = mine,
                ownLine = room.Add(
                    new OwnRankingLine
                    {
                        List = list,
                        Line = mine.Node,
                        Room = Room,
                    }
                ),
            };
        }
    )
    {
        Open = ArenaExamples.Ranking,
    };
}
