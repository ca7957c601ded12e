using Tarnhook.Features.Duels;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

public sealed record RankInfoEntryModel(LeagueContentModel League, bool IsCurrentLeague) : IModel;

public sealed record RankInfoWindowModel(IReadOnlyList<RankInfoEntryModel> Leagues) : IModel;

/// <summary>All leagues, and what leads into them.</summary>
public sealed class RankInfoWindowState
    : BaseWindowState<RankInfoWindowState, RankInfoWindowController, RankInfoWindow, RankInfoWindowModel, RanksContext>;

/// <inheritdoc cref="RankInfoWindowState"/>
public sealed class RankInfoWindowController : BaseMainController<RankInfoWindow, RankInfoWindowModel, RanksContext>;

/// <inheritdoc cref="RankInfoWindowState"/>
public sealed class RankInfoWindow : TkMainView<RankInfoWindowModel>
{
    public required ViewContainer leagues;

    [Window(typeof(RankInfoWindowState))]
    public static readonly Template<RankInfoWindow> Window = new(
        "ranks/leagues",
        ui =>
        {
            var frame = ui.FullWindow("ranks.leagues");
            return new() { closeButton = frame.Close, leagues = frame.Room.List(Fill, Flow.Grid(366, 410)) };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.OpenLeagues()),
    };

    protected override void OnModelChanged(RankInfoWindowModel? oldModel, RankInfoWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        leagues.Setup(new TkUniformListAdapter<RankInfoEntryModel>(LeagueDetailsElement.Tile, newModel.Leagues));
    }
}

/// <summary>One league: its badge, its trophies, and the water that it asks for, if any.</summary>
public sealed class LeagueDetailsElement : BaseElement<RankInfoEntryModel>
{
    public required LoadableImage leagueIcon;
    public required Label leagueName;
    public required Label minimumPoints;
    public required Label fisheryName;

    [States("on", "off")]
    public required TarnhookStateSwitch currentLeagueFrameStateSwitch;

    public static readonly Template<LeagueDetailsElement> Tile = new(
        "ranks/league",
        ui =>
        {
            ui.Place(Centre(366, 410));
            var plate = ui.Panel(Fill.Inset(8, 8, 8, 8), Skin.Panel with { Nets = false });
            var count = plate.Child(Spot(.5f, 0, 200, 50).Inset(0, 0, 0, 42), "Trophies");
            count.Icon(Left(46).Along(16), "trophy");
            return new()
            {
                leagueIcon = plate.Image(Spot(.5f, 1, 210, 210).Inset(0, 20, 0, 0)),
                leagueName = plate.Text(Top(50).Inset(16, 236, 16, 0), Skin.Text.Value.Sized(34)),
                minimumPoints = count.Text(Fill.Inset(72, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft.In(Skin.Sun)),
                fisheryName = plate.Text(Bottom(36).Inset(16, 0, 16, 0).Up(8), Skin.Text.Label.Sized(26)),
                currentLeagueFrameStateSwitch = ui.Switch("on", "off")
                    .Change(
                        plate,
                        panel => panel.Look,
                        (panel, look) => panel.Look = look,
                        null,
                        plate.Look,
                        ("on", Skin.Tile with { Edge = 6, EdgeColour = Skin.Sun })
                    ),
            };
        }
    );

    protected override void OnModelChanged(RankInfoEntryModel? oldModel, RankInfoEntryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var league = newModel.League;
        leagueIcon.Setup(league.LargeIcon?.ToDefaultEntry());
        leagueName.Text = Phrasel.GetPhrasel(league.TranslationId);
        minimumPoints.Text = $"{(int)league.PointsRange.Min:N0}+";
        fisheryName.Text = league.MinimalFishery?.Name ?? "";
        currentLeagueFrameStateSwitch.Show(newModel.IsCurrentLeague);
    }
}
