using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What each place of each league wins, or each champion.</summary>
public sealed class ClanSeasonRewardsWindowState
    : BaseWindowState<
        ClanSeasonRewardsWindowState,
        ClanSeasonRewardsController,
        ClanSeasonRewardsWindow,
        LeagueRewardsModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanSeasonRewardsWindowState"/>
public sealed class ClanSeasonRewardsController
    : BaseMainController<ClanSeasonRewardsWindow, LeagueRewardsModel, TarnhookContext>;

/// <inheritdoc cref="ClanSeasonRewardsWindowState"/>
public sealed class ClanSeasonRewardsWindow : TkMainView<LeagueRewardsModel>
{
    public required ViewContainer leagues;
    public required ViewContainerAnchor anchor;
    public required Label descriptionText;
    public required Node givenIn;
    public required TimerTextCanvas givenInTimer;

    protected override void OnModelChanged(LeagueRewardsModel? oldModel, LeagueRewardsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        leagues.Setup(
            new TkUniformListAdapter<LeagueRewardGroupModel>(LeagueRewardGroupElement.Row, newModel.RewardGroups)
        );
        descriptionText.Text = newModel.Description is { } key ? Phrasel.GetPhrasel(key) : "";
        givenIn.Active = newModel.GivenIn is { IsFinished: false };
        if (newModel.GivenIn is { } end)
            givenInTimer.Setup(end);
        var own = newModel.RewardGroups.ToList().FindIndex(group => group.IsPlayerLeague);
        if (!newModel.IsHighestLeague && own >= 0)
            anchor.MoveToElementImmediately(own);
    }

    [Window(typeof(ClanSeasonRewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanSeasonRewardsWindow> Window = new(
        "clans/league-rewards",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1560, 960), "league.rewards", thing: "trophy");
            var list = popup.List(Fill.Inset(40, 130, 30, 30), Flow.Down(12));
            var given = popup.Child(Spot(1, 1, 420, 44).Inset(0, 74, 50, 0), "Given in");
            given.Phrase(Left(230), Skin.Text.Label.ToRight, "new_tournament_setup_rewards_in_champions");
            return new()
            {
                closeButton = popup.Close,
                leagues = list,
                anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
                descriptionText = popup.Text(Top(44).Inset(50, 74, 480, 0), Skin.Text.Label.ToLeft),
                givenIn = given,
                givenInTimer = given.Put(Countdowns.Text, Right(176).High(40)),
            };
        }
    )
    {
        Open = ClanExamples.In(game =>
        {
            game.ClanSeasonManager.OpenSeasonRewards(false);
            return Task.CompletedTask;
        }),
    };
}

/// <summary>A league, and beside its badge what its places win.</summary>
public sealed class LeagueRewardGroupElement : BaseElement<LeagueRewardGroupModel>
{
    public required LoadableImage badge;
    public required Label leagueName;
    public required ViewContainer places;

    [States("on", "off")]
    public required TarnhookStateSwitch isMyLeagueStateSwitch;

    protected override void OnModelChanged(LeagueRewardGroupModel? oldModel, LeagueRewardGroupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        badge.Setup(newModel.League.LeagueBadgeEntry);
        leagueName.Text = Phrasel.GetPhrasel(newModel.League.LeagueNameId);
        isMyLeagueStateSwitch.Show(newModel.IsPlayerLeague);
        places.Setup(new TkUniformListAdapter<LeagueRewardModel>(LeagueRewardElement.Column, newModel.Together));
    }

    public static readonly Template<LeagueRewardGroupElement> Row = new(
        "clans/league-rewards-group",
        ui =>
        {
            ui.Place(Centre(1480, 200));
            var ground = ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Well);
            return new()
            {
                badge = ui.Image(Left(124).High(124).Along(52).Up(20)),
                leagueName = ui.Text(Spot(0, 0, 220, 44).Inset(4, 0, 0, 10), Skin.Text.Value.Sized(30)),
                places = ui.List(Fill.Inset(232, 6, 8, 6), Flow.Right(6)),
                isMyLeagueStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}

/// <summary>What one place wins.</summary>
public sealed class LeagueRewardElement : BaseElement<LeagueRewardModel>
{
    public required RankingPlaceElement place;
    public required ThingsInRow things;

    protected override void OnModelChanged(LeagueRewardModel? oldModel, LeagueRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place, newModel.LastPlace));
        place.Node.SetSize(newModel.LastPlace > newModel.Place ? 120 : 44, null);
        var items = newModel.RewardContent is { } reward
            ? ModelHandlers.PackModelHandlerInstance.Convert(reward).ToList()
            : [];
        if (newModel.ShowPoints)
            items.Insert(0, FixedRewardModel.ClanEventPoints(newModel.Points, "clan_match_points_tooltip"));
        things.Show(items);
        foreach (var (index, (item, element)) in items.Zip(things.Shown).Index())
        {
            int least = index == 0 && newModel.ShowPoints ? newModel.LeastPoints : newModel.Least;
            if (least > 0 && least < item.Amount)
                element.amountText?.Text = $"×{least}–{item.Amount}";
        }
    }

    const float Width = 300;

    public static readonly Template<LeagueRewardElement> Column = new(
        "clans/league-reward",
        ui =>
        {
            ui.Place(Centre(Width, 188));
            return new()
            {
                place = ui.Put(RankingPlaceElement.Template, Top(44).Wide(44)),
                things = ui.Child(Fill.Inset(0, 22, 0, 0), "Things")
                    .Add(new ThingsInRow { Room = Width, Scale = .64f }),
            };
        }
    );
}
