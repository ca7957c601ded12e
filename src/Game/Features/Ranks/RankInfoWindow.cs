using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <param name="Water">That one has to have reached for it, if any.</param>
/// <param name="Own">The player's face, in his own league.</param>
/// <param name="Trophies">Those that he has.</param>
public sealed record RankInfoEntryModel(LeagueContentModel League, FisheryModel? Water, ILoadEntry? Own, int Trophies)
    : IModel
{
    public bool IsCurrentLeague => Own is not null;
    public bool IsReached => Trophies >= League.PointsRange.Min;
}

public sealed record RankInfoWindowModel(IReadOnlyList<RankInfoEntryModel> Leagues) : IModel;

/// <summary>All leagues along a rope, from the pond to the storm, and the player at his own.</summary>
public sealed class RankInfoWindowState
    : BaseWindowState<RankInfoWindowState, RankInfoWindowController, RankInfoWindow, RankInfoWindowModel, RanksContext>;

/// <inheritdoc cref="RankInfoWindowState"/>
public sealed class RankInfoWindowController
    : BaseMainController<RankInfoWindow, RankInfoWindowModel, RanksContext>,
        IHasCurrencies
{
    /// <summary>Only trophies count here.</summary>
    public IEnumerable<ResourceModel> Currencies => [];
}

/// <inheritdoc cref="RankInfoWindowState"/>
public sealed class RankInfoWindow : TkMainView<RankInfoWindowModel>
{
    public required ViewContainer leagues;
    public required ViewContainerAnchor anchor;

    [Window(typeof(RankInfoWindowState))]
    public static readonly Template<RankInfoWindow> Window = new(
        "ranks/leagues",
        ui =>
        {
            var frame = ui.FullWindow("ranks.leagues", Ground.Water);
            frame.Stage.Put(TopBarEloElement.Pill, Spot(1, 1, 210, 56).Inset(0, 38, 46, 0));
            var leagues = frame.Stage.List(Fill.Inset(0, 122, 0, 0), Flow.Right(0).InMiddle());
            return new()
            {
                closeButton = frame.Close,
                leagues = leagues,
                anchor = leagues.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = leagues,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.In(game => game.RanksManager.OpenLeagues()),
    };

    protected override void OnModelChanged(RankInfoWindowModel? oldModel, RankInfoWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        leagues.Setup(new TkUniformListAdapter<RankInfoEntryModel>(LeagueDetailsElement.Column, newModel.Leagues));
        anchor.MoveToElementImmediately(Math.Max(0, newModel.Leagues.ToList().FindIndex(each => each.IsCurrentLeague)));
    }
}

/// <summary>One league: its shield, its trophies, the water that it asks for and what it brings, if any.</summary>
public sealed class LeagueDetailsElement : BaseElement<RankInfoEntryModel>
{
    const int Prizes = 3;

    public required LoadableImage leagueIcon;
    public required Label leagueName;
    public required Label minimumPoints;
    public required Label fisheryName;
    public required LoadableImage own;
    public required Node ahead;
    public required Node reached;
    public required Node lockIcon;
    public required Node shine;

    /// <summary>What its wins bring, and the packs that are fuller in it.</summary>
    public required IReadOnlyList<LoadableImage> prizes;
    public required IReadOnlyList<Label> amounts;

    public static readonly Template<LeagueDetailsElement> Column = new(
        "ranks/league",
        ui =>
        {
            ui.Place(Centre(360, 920));
            var shine = ui.Rays(Centre(700, 700).Up(186), Skin.Sun with { A = .4f });
            ui.Rope(Centre(360, 16).Up(-72));
            var count = ui.Child(Centre(200, 54).Up(-270), "Trophies");
            count.Icon(Left(50).High(50).Along(12), "trophy");
            var water = ui.Child(Centre(340, 44).Up(-326), "Water");
            var prizes = Enumerable
                .Range(0, Prizes)
                .Select(index => ui.Image(Centre(84, 84).Along((index - 1) * 104).Up(-402)))
                .ToList();
            return new()
            {
                shine = shine.Node,
                ahead = ui.Picture(Centre(112, 112).Up(-72), "ui/step-float").Node,
                reached = ui.Picture(Centre(112, 112).Up(-72), "ui/step-float-reached").Node,
                own = ui.Image(Centre(166, 166).Up(-66)),
                leagueIcon = ui.Image(Centre(286, 286).Up(186)),
                leagueName = ui.Text(Centre(330, 60).Up(-206), Skin.Text.Heading.Sized(44).Edged()),
                minimumPoints = count.Text(
                    Fill.Inset(72, 0, 0, 0),
                    Skin.Text.Value.Sized(38).ToLeft.In(Skin.Sun).Edged()
                ),
                lockIcon = water.Icon(Left(36).High(36), "lock").Node,
                fisheryName = water.Text(Fill.Inset(40, 0, 40, 0), Skin.Text.Value.Sized(28).Edged()),
                prizes = prizes,
                amounts =
                [
                    .. prizes.Select(prize => prize.Node.Text(Bottom(36).Up(-18), Skin.Text.Small.Sized(28).Edged())),
                ],
            };
        }
    );

    protected override void OnModelChanged(RankInfoEntryModel? oldModel, RankInfoEntryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var league = newModel.League;
        leagueIcon.Setup(league.LargeIcon?.ToDefaultEntry());
        leagueIcon.Node.Scale = new(newModel.IsCurrentLeague ? 1.25f : 1);
        shine.Active = own.Node.Active = newModel.IsCurrentLeague;
        own.Setup(newModel.Own);
        (reached.Active, ahead.Active) = (newModel.IsReached, !newModel.IsReached);
        leagueName.Text = Phrasel.GetPhrasel(league.TranslationId);
        minimumPoints.Text = $"{(int)league.PointsRange.Min:N0}+";
        fisheryName.Node.Parent!.Active = newModel.Water is not null;
        fisheryName.Text = newModel.Water?.ContentItem.Name ?? "";
        lockIcon.Active = newModel.Water is { IsUnlocked: false };
        var brings = Brings(league).Take(Prizes).ToList();
        foreach (var (index, (prize, amount)) in prizes.Zip(amounts).Index())
        {
            prize.Node.Active = index < brings.Count;
            if (!prize.Node.Active)
                continue;
            prize.Setup(brings[index].Icon);
            amount.Text = $"×{brings[index].Amount}";
        }
    }

    static IEnumerable<(ILoadEntry? Icon, int Amount)> Brings(LeagueContentModel league) =>
        [
            .. (league.WinReward is { } reward ? ModelHandlers.PackModelHandlerInstance.Convert(reward) : []).Select(
                won => (won.IconModel?.IconEntry, won.Amount)
            ),
            .. from pack in LiveContent.AllTimedBoosters
            where pack.SpecifiedForLeagues
            let cards = pack.ParamsPack.GetParamsForLeague(league.Id)?.LureCardsAmount ?? 0
            orderby cards
            select (pack.SmallIcon?.ToDefaultEntry(), cards),
        ];
}
