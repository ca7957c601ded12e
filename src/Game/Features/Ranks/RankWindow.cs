using Tarnhook.Features.Clans;
using Tarnhook.Features.Duels;
using Tarnhook.Features.PowerScore;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

public enum RankWindowTabType
{
    /// <summary>The biggest fish.</summary>
    Ranking = 0,
    Duel = 1,
    PowerScore = 2,
    Clan = 3,
}

/// <param name="Tab">Shown first.</param>
public sealed record RankWindowModel(RankWindowTabType Tab) : IModel
{
    /// <summary>What has come of the duels' ranking since the window opened.</summary>
    public DuelRankingModel Duels { get; } = new();
    public PowerScoreRankingModel Strongest { get; } = new();
}

/// <summary>For the rankings and their tabs.</summary>
public sealed class RanksContext : TarnhookContext;

/// <summary>Where the player stands among others.</summary>
public sealed class RankWindowState
    : BaseWindowState<RankWindowState, RankWindowController, RankWindow, RankWindowModel, RanksContext>;

/// <inheritdoc cref="RankWindowState"/>
public sealed class RankWindowController : BaseMainController<RankWindow, RankWindowModel, RanksContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        Context.Game.DuelsManager.NotifyRankingVisited();
        View.pages.Setup(
            this,
            [
                TabPage.Of(
                    nameof(RankWindowTabType.Ranking),
                    "ranks.fish",
                    BiggestFishRankingPanel.Page,
                    new BiggestFishRankingController(),
                    Model
                ),
                TabPage.Of(
                    nameof(RankWindowTabType.Duel),
                    "ranks.duels",
                    DuelRankingPanel.Page,
                    new DuelRankingController(),
                    Model,
                    feature: LockFeatureType.PVP
                ),
                .. Context.Game.PlayerManager.IsPowerScoreEnabled
                    ? (TabPage[])
                        [
                            TabPage.Of(
                                nameof(RankWindowTabType.PowerScore),
                                "powerscore_power_name",
                                PowerScoreRankingPanel.Page,
                                new PowerScoreRankingController(),
                                Model,
                                feature: LockFeatureType.POWER_SCORE
                            ),
                        ]
                    : [],
                .. RanksClans
                    ? (TabPage[])
                        [
                            TabPage.Of(
                                nameof(RankWindowTabType.Clan),
                                "ranks.clans",
                                ClanRankingPanel.Page,
                                new ClanRankingController(),
                                new ClanWindowModel(),
                                feature: LockFeatureType.CLAN
                            ),
                        ]
                    : [],
            ],
            Model.Tab.ToString()
        );
    }

    /// <summary>Where clans have leagues these can stand for it.</summary>
    static bool RanksClans =>
        Content.LiveContent.ClanSeasonLeaguesSettings is not { Enabled: true, ShowLegacyClanRankings: false };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(View.pages.Selected, View.Sink);
    }
}

/// <inheritdoc cref="RankWindowState"/>
public sealed class RankWindow : TkMainView<RankWindowModel>
{
    public required TabPages pages;
    public required GroundFace water;

    /// <summary>What it is about lies in the deep, except for the player's boat.</summary>
    public void Sink(string page) => water.Line = page == nameof(RankWindowTabType.PowerScore) ? .66f : .19f;

    [Window(typeof(RankWindowState))]
    public static readonly Template<RankWindow> Window = new(
        "ranks/window",
        ui =>
        {
            var frame = ui.FullWindow("ranks.title", Ground.CutWater);
            return new()
            {
                closeButton = frame.Close,
                pages = frame.Room.TabPages(Fill),
                water = frame.Ground,
            };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.Open()),
    };
}
