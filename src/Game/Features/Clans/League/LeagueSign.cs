using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Which league it is: its badge and name, and behind them all leagues with this one lit.</summary>
public sealed class LeagueSign : Component
{
    const float NameAt = 256,
        LongestName = 440,
        Ladder = 440;

    public required LoadableImage leagueBadge;
    public required Label leagueName;
    public required ViewContainer leagues;
    public required Node ladder;

    /// <param name="stage">The upper left corner of a window without a title.</param>
    public static LeagueSign Create(Node stage)
    {
        var ladder = stage.Child(Spot(0, 1, Ladder, 100), "Leagues");
        ladder.Scale = new(.68f);
        return ladder.Add(
            new LeagueSign
            {
                leagueBadge = stage.Image(Spot(0, 1, 116, 116).Inset(126, 6, 0, 0)),
                leagueName = stage.Text(
                    Spot(0, 1, LongestName, 76).Inset(NameAt, 10, 0, 0),
                    Skin.Text.Title.ToLeft.Edged()
                ),
                ladder = ladder,
                leagues = ladder.List(Fill, Flow.Right(4)),
            }
        );
    }

    public void Show(ClanSeasonModel season, ClanSeasonLeagueModel? league)
    {
        leagueBadge.Setup(league?.LeagueBadgeEntry);
        leagueName.Text = league is null ? "" : Phrasel.GetPhrasel(league.LeagueNameId);
        ClanSeasonDashboardLeagueElement.ShowAll(leagues, season, league);
        // Behind the name, however long that is.
        ladder.Place(
            Spot(0, 1, Ladder, 100)
                .Turn(0, .5f)
                .Along(NameAt + Math.Min(leagueName.Measure().X, LongestName) + 26)
                .Up(-6)
        );
    }
}
