using Tarnhook.Features.PowerScore;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>The strongest players, everywhere or in the player's country.</summary>
public sealed class PowerScoreRankingPanel : BaseView<RankWindowModel>
{
    public required TabPages lists;

    public static readonly Template<PowerScoreRankingPanel> Page = new(
        "ranks/power",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            return new() { lists = ui.TabPages(Fill.Inset(482, 0, 482, 0)) };
        }
    );
}

/// <inheritdoc cref="PowerScoreRankingPanel"/>
public sealed class PowerScoreRankingController : BaseController<PowerScoreRankingPanel, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        List<TabPage> lists = [List(PowerScoreRankingType.Global, "ranks.world")];
        if (Context.Game.PlayerManager.Player.Profile.CountryModel is not null)
            lists.Add(List(PowerScoreRankingType.Local, "ranks.country"));
        View.lists.Setup(this, lists);
    }

    TabPage List(PowerScoreRankingType type, string key) =>
        TabPage.Of(type.ToString(), key, DuelRankingList.Page, new PowerScoreRankingListController(type), Model);
}

/// <summary>One of the two lists.</summary>
public sealed class PowerScoreRankingListController(PowerScoreRankingType type)
    : BaseController<DuelRankingList, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var ranking = await Context.Game.PowerScoreManager.GetRanking(Model.Strongest, type);
        if (Status == Status.Destroyed || ranking[type] is not { } all)
            return;
        View.ranking.Show(this, [.. all.Entries.Select(Describe)], all.Me is null ? null : Describe(all.Me));
    }

    static RankingRowModel Describe(PowerScoreRankingEntryModel entry) =>
        new(entry.Place, entry.Player, PowerScoreUtils.FormatPoints(entry.Points, PowerScoreFormat.SCORE, false));
}
