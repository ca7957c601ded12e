/*
 * Fills the strength page of the rank window: the player's own power and boat on one side, tabs of
 * rankings on a paper sheet on the other. The controller writes the power at once, since the
 * profile is at hand, and starts the boat's load and the tabs side by side. Each tab's controller
 * then loads its own ranking and passes it to the sheet's list, so a slow answer for one holds up
 * neither the others nor the page.
 */
using Tarnhook.Features.Boats;
using Tarnhook.Features.PowerScore;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>The strongest players, everywhere or in the player's country, beside his own boat.</summary>
public sealed class PowerScoreRankingPanel : BaseView<RankWindowModel>
{
    public required TabPages lists;
    public required Label power;
    public required TurningBoat boat;

    public static readonly Template<PowerScoreRankingPanel> Page = new(
        "ranks/power",
        ui =>
        {
            // The tabs take 752 + 44 = 796 and the player's side gets 1848 - 752 - 120 = 976,
            // which leaves 76 between them.
            ui.Place(Centre(1848, 836));
            var own = ui.Child(Fill.Inset(0, 0, PaperRankList.Width + 120, 0), "Own");
            var figures = own.Child(Top(120).Wide(560).Up(-30), "Power");
            figures.Icon(Left(110).High(110), "energy");
            return new()
            {
                lists = ui.TabPages(Right(PaperRankList.Width + 44), areOfPaper: true),
                power = figures.Text(Fill.Inset(124, 0, 0, 0), Skin.Text.Hero.Sized(110).ToLeft.Edged()),
                boat = own.RockingBoat(Centre(Boat.Width, Boat.Height).Up(-70), 1.36f),
            };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.Open(RankWindowTabType.PowerScore)),
    };
}

/// <inheritdoc cref="PowerScoreRankingPanel"/>
public sealed class PowerScoreRankingController : BaseController<PowerScoreRankingPanel, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.power.Text = PowerScoreUtils.FormatPoints(
            Context.Game.PlayerManager.Player.Profile.PowerScoreModel.Points,
            PowerScoreFormat.SCORE,
            false
        );
        // Hidden before the load starts, not after, or an answer that is there at once would be
        // hidden again.
        View.boat.Node.Active = false;
        MainThread.Forget(ShowBoat());
        List<TabPage> lists = [List(PowerScoreRankingType.Global, "ranks.world")];
        if (Context.Game.PlayerManager.Player.Profile.CountryModel is not null)
            lists.Add(List(PowerScoreRankingType.Local, "ranks.country"));
        View.lists.Setup(this, lists);
    }

    /// <summary>
    /// The type names the tab and also tells its controller which ranking to load.
    /// </summary>
    TabPage List(PowerScoreRankingType type, string key) =>
        TabPage.Of(type.ToString(), key, RankingSheet.Page, new PowerScoreRankingListController(type), Model);

    /// <summary>Whoever has none yet sees only the water.</summary>
    async Task ShowBoat()
    {
        // The boat asked for is the one on the current fishery, so there must be one while this
        // page is open.
        var water = Context.Game.FisheryManager.CurrentFisheryModel!.Id;
        if (await Context.Game.BoatManager.UpdateBoat(water) is not { } own || Status == Status.Destroyed)
            return;
        // Set up before it is made active, so that no unfilled boat is seen.
        View.boat.boat.Setup(own);
        View.boat.Node.Active = true;
    }
}

/// <summary>A ranking on a sheet of paper.</summary>
public sealed class RankingSheet : BaseView<RankWindowModel>
{
    public required PaperRankList ranking;

    public static readonly Template<RankingSheet> Page = new(
        "ranks/sheet",
        ui =>
        {
            ui.Place(Centre(PaperRankList.Width + 44, 744));
            // The inset of 22 on both sides uses up the extra 44, so the list keeps its full 752.
            var sheet = ui.Panel(Fill, Skin.Sheet);
            return new() { ranking = PaperRankList.Build(sheet, Fill.Inset(22, 20, 22, 20)) };
        }
    );
}

/// <summary>One of the two lists.</summary>
public sealed class PowerScoreRankingListController(PowerScoreRankingType type)
    : BaseController<RankingSheet, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var ranking = await Context.Game.PowerScoreManager.GetRanking(Model.Strongest, type);
        // Leaves the list as built, without lines or note, if the page is gone or the answer holds
        // nothing for this type.
        if (Status == Status.Destroyed || ranking[type] is not { } all)
            return;
        // The player's entry comes apart from the others; the list drops him from the rows, so he
        // does not stand there twice.
        View.ranking.Show(this, [.. all.Entries.Select(Describe)], all.Me is null ? null : Describe(all.Me));
    }

    /// <summary>
    /// Written in the same format as the large figure beside the boat, so the two can be compared.
    /// </summary>
    static RankingRowModel Describe(PowerScoreRankingEntryModel entry) =>
        new(entry.Place, entry.Player, PowerScoreUtils.FormatPoints(entry.Points, PowerScoreFormat.SCORE, false));
}
