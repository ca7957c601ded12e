/*
 * Fills the duel page of the rank window: the player's league and trophies on the left, tabs of
 * rankings on the right. DuelRankingController hands the player's league and points to the panel
 * once, then gives each tab a controller of its own, all sharing the window's model. A tab's
 * controller starts its own load when it is set up and passes the rows to PaperRankList when the
 * answer comes. The season timer takes another path: the panel reads the end from the model frame
 * by frame, so nobody has to tell it that a ranking has arrived.
 */
using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>Who has how many trophies, everywhere or in the player's country, and the way to the next league.</summary>
public sealed class DuelRankingPanel : BaseView<RankWindowModel>
{
    public required LoadableImage leagueIcon;
    public required Label leagueName;
    public required Label trophies;
    public required Label nextLeague;
    public required Bar progress;
    public required TimerTextCanvas seasonEnd;
    public required TkButton leaguesButton;
    public required TabPages lists;

    /// <summary>
    /// The end that the timer was last given, so that it is set anew only when the model's value
    /// changes.
    /// </summary>
    float shownEnd;

    public static readonly Template<DuelRankingPanel> Page = new(
        "ranks/duels",
        ui =>
        {
            // The lists take PaperRankList.Width, 752, at the right and the league stops 40 short
            // of them, which leaves it 1848 - 752 - 40 = 1056 across.
            ui.Place(Centre(1848, 836));
            // What it is about lies as large as there is room, as the fish does.
            var league = ui.Child(Fill.Inset(0, 0, PaperRankList.Width + 40, 0), "League");
            league.Rays(Centre(1000, 1000).Up(140), Colour.White with { A = .2f });
            var count = league.Child(Top(64).Wide(300).Up(-484), "Trophies");
            count.Icon(Left(60).Along(50), "trophy");
            return new()
            {
                leagueIcon = league.Image(Top(400).Wide(400).Up(-4)),
                leagueName = league.Text(Top(84).Inset(40, 398, 40, 0), Skin.Text.Title.Sized(72).Edged()),
                trophies = count.Text(Fill.Inset(122, 0, 0, 0), Skin.Text.Value.Sized(50).ToLeft.In(Skin.Sun).Edged()),
                progress = league.Bar(Top(44).Inset(180, 562, 180, 0), Skin.Gold),
                nextLeague = league.Text(Top(50).Inset(40, 612, 40, 0), Skin.Text.Value.Sized(34).Edged()),
                seasonEnd = league
                    .Text(Top(44).Inset(40, 662, 40, 0), Skin.Text.Small.Sized(30).Edged())
                    .Node.Add(
                        new TimerTextCanvas
                        {
                            prefix = { normal = { phraselId = "duels.seasonEnd", appendixSpaces = 1 } },
                        }
                    ),
                leaguesButton = league.Button(Bottom(92).Wide(440).Up(6), Skin.Blue, "ranks.leagues", "medal"),
                lists = ui.TabPages(Right(PaperRankList.Width)),
            };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.Open(RankWindowTabType.Duel)),
    };

    /// <summary>The season comes with the first list.</summary>
    protected override void EachFrame()
    {
        // Without a model the end counts as 0, which is not later than the time from start, so the
        // timer stays hidden until a real end is known.
        float end = Model?.Duels.TimeToEnd ?? 0;
        // Not every server says when it ends.
        seasonEnd.Node.Active = end > Timer.TimeFromStart;
        if (end != shownEnd)
            seasonEnd.Timestamp = shownEnd = end;
    }

    /// <param name="league">None for somebody who has never fought.</param>
    public void Show(LeagueContentModel? league, int points)
    {
        // Somebody without a league borrows the icon and the points range of the first one, so the
        // bar and the next line lead him to the second; only the name says that he has none. The
        // content must hold at least one league.
        var shown = league ?? LiveContent.Leagues.First();
        leagueIcon.Setup(shown.LargeIcon?.ToDefaultEntry());
        leagueName.Text = Phrasel.GetPhrasel(league?.TranslationId ?? "ranks.noLeague");
        trophies.Text = $"{points:N0}";
        // Found by its number and not by its position in the content, so the numbers have to run
        // on without a gap: a missing one would make the league before it pass for the highest.
        var next = LiveContent.Leagues.FirstOrDefault(each => each.Number == shown.Number + 1);
        // In the highest league the bar is hidden, so what the line below works out with the
        // fallback of 1 is not seen.
        progress.Node.Active = next is not null;
        progress.Value = (points - shown.PointsRange.Min) / ((next?.PointsRange.Min ?? 1) - shown.PointsRange.Min);
        // With 450 points and a next league that begins at 600, the phrase is given 150 and that
        // league's name.
        nextLeague.Text = next is null
            ? Phrasel.GetPhrasel("ranks.highest")
            : Phrasel.GetPhrasel("ranks.next", next.PointsRange.Min - points, Phrasel.GetPhrasel(next.TranslationId));
    }
}

/// <inheritdoc cref="DuelRankingPanel"/>
public sealed class DuelRankingController : BaseController<DuelRankingPanel, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        var me = Context.Game.PlayerManager.Player.Profile;
        View.Show(me.League, me.Trophies);
        // The order in this list is the order handed to the tabs: the world first, the country if
        // there is one, last season at the end.
        List<TabPage> lists = [List(DuelRankDownloadModel.GLOBAL, "ranks.world")];
        // Who has not said where he is from has no country to be the best of.
        if (me.CountryModel is not null)
            lists.Add(List(DuelRankDownloadModel.COUNTRY, "ranks.country"));
        lists.Add(TabPage.Of("last", "ranks.lastSeason", DuelRankingList.Page, new LastSeasonListController(), Model));
        View.lists.Setup(this, lists);
    }

    /// <summary>
    /// The mode serves twice: its name tells the tab from the others, and its value tells the
    /// controller which ranking to ask for.
    /// </summary>
    TabPage List(DuelRankDownloadModel mode, string key) =>
        TabPage.Of(mode.ToString(), key, DuelRankingList.Page, new DuelRankingListController(mode), Model);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.leaguesButton.OnClick, Context.Game.RanksManager.OpenLeagues);
    }
}

/// <summary>One of the two lists.</summary>
public sealed class DuelRankingList : BaseView<RankWindowModel>
{
    public required PaperRankList ranking;

    public static readonly Template<DuelRankingList> Page = new(
        "ranks/duel-list",
        ui =>
        {
            ui.Place(Centre(PaperRankList.Width, 744));
            return new() { ranking = PaperRankList.BuildOnWater(ui, Fill) };
        }
    );
}

/// <inheritdoc cref="DuelRankingList"/>
public sealed class DuelRankingListController(DuelRankDownloadModel mode)
    : BaseController<DuelRankingList, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Setup does not wait for the answer. Until it comes the list has no lines, and its note
        // that nobody is there stays hidden.
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var all = await Context.Game.DuelsManager.GetRanking(Model.Duels, mode, playerData: true);
        // The player may have left while the request was under way; a destroyed controller must
        // not touch its view.
        if (Status == Status.Destroyed)
            return;
        // The player's own entry has to come from the same ranking as the rows, as he may be
        // 1200th in the world and 15th at home.
        var (rows, own) =
            mode == DuelRankDownloadModel.GLOBAL
                ? (all.GlobalRanking, all.PlayerRankingEntry)
                : (all.CountryRanking, all.PlayerLocalRankingEntry);
        View.ranking.Show(this, [.. rows.Select(Describe)], own is null ? null : Describe(own));
    }

    /// <summary>
    /// Shared with the list of last season, so both write points alike, with the thousands set
    /// apart, and follow the same setting for hiding levels.
    /// </summary>
    internal static RankingRowModel Describe(DuelRankingEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Points:N0}")
        {
            HidesLevels = LiveContent.Settings.PlayersLevelVisibility.DuelRankingHide,
        };
}

/// <summary>Who was ahead when the last season ended.</summary>
public sealed class LastSeasonListController : BaseController<DuelRankingList, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var all = await Context.Game.DuelsManager.GetRanking(
            Model.Duels,
            DuelRankDownloadModel.GLOBAL,
            playerData: true
        );
        if (Status == Status.Destroyed)
            return;
        // Made into a list at once, so that the rows shown and the row searched below are the same
        // objects.
        var rows = all.PreviousLeague.Select(DuelRankingListController.Describe).ToList();
        // His own line is looked up among the rows here; if he is not one of them, none is shown.
        View.ranking.Show(this, rows, rows.Find(row => row.Player.IsCurrentPlayer));
    }
}
