using System.Numerics;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <param name="Clan">The player's.</param>
public sealed record ClanSeasonStartedNotificationModel(ClanSeasonModel Season, ClanSeasonLeagueClanRowModel Clan)
    : IModel;

/// <param name="Reward">None for who has not taken part.</param>
public sealed record ClanSeasonEndedNotificationModel(
    ClanSeasonModel Season,
    ClanSeasonLeagueClanRowModel Clan,
    ClaimableRewardModel? Reward
) : IModel
{
    /// <summary>-1 for up, 1 for down, 0 for a clan that stays.</summary>
    public int Places =>
        Clan.State switch
        {
            ClanSeasonLeagueBucketClanState.PROMOTED => -1,
            ClanSeasonLeagueBucketClanState.RELEGATED => 1,
            _ => 0,
        };

    /// <summary>Where the clan plays from now on.</summary>
    public ClanSeasonLeagueModel? NextLeague => Season.LeagueBeside(Places);
}

/// <summary>A league in a ladder of three: the player's own one, or a neighbour.</summary>
public sealed class ClanSeasonSimpleLeagueBadgeElement : BaseElement<ClanSeasonLeagueModel>
{
    public required LoadableImage badge;
    public required Label nameText;

    [States("PLAYER_LEAGUE", "OTHER_LEAGUE")]
    public required TarnhookStateSwitch stateSwitch;

    /// <summary>Nothing is seen beyond the ends of the ladder.</summary>
    public void Show(ClanSeasonLeagueModel? league)
    {
        Node.Active = league is not null;
        if (league is not null)
            Setup(league);
    }

    public void Mark(bool isPlayerLeague) => stateSwitch.ChangeState(isPlayerLeague ? "PLAYER_LEAGUE" : "OTHER_LEAGUE");

    protected override void OnModelChanged(ClanSeasonLeagueModel? oldModel, ClanSeasonLeagueModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        badge.Setup(newModel.LeagueBadgeEntry);
        nameText.Text = Phrasel.GetPhrasel(newModel.LeagueNameId);
    }

    public static readonly Template<ClanSeasonSimpleLeagueBadgeElement> Sign = new(
        "clans/ladder-league",
        ui =>
        {
            ui.Place(Centre(320, 260));
            var all = ui.Group(Fill);
            var badge = all.Image(Centre(180, 180).Up(26));
            ui.Picture(Bottom(56).Wide(56).Up(-64), "ui/step-float");
            return new()
            {
                badge = badge,
                nameText = all.Text(Bottom(46), Skin.Text.Value.Sized(34).Edged()),
                stateSwitch = ui.Switch("PLAYER_LEAGUE", "OTHER_LEAGUE")
                    .Change(all, g => g.Alpha, (g, alpha) => g.Alpha = alpha, null, .6f, ("PLAYER_LEAGUE", 1f))
                    .Change(
                        badge.Node,
                        b => b.Scale,
                        (b, size) => b.Scale = size,
                        null,
                        new Vector3(.8f),
                        ("PLAYER_LEAGUE", new Vector3(1.12f))
                    ),
            };
        }
    );
}

/// <summary>The league below, the player's and the one above as marks on a rope, and his clan's boat at its own. It can sail.</summary>
public sealed class SeasonNotificationClansPanel : Component
{
    public required ClanSeasonSimpleLeagueBadgeElement topLeague;
    public required ClanSeasonSimpleLeagueBadgeElement middleLeague;
    public required ClanSeasonSimpleLeagueBadgeElement bottomLeague;
    public required Node steps;
    public required Node clan;
    public required ClanAvatarView clanBadge;
    public required Label clanName;
    public required Label power;
    public required Label clanPoints;

    const float Step = 340;

    public void Show(ClanSeasonModel season, ClanSeasonLeagueClanRowModel player)
    {
        topLeague.Show(season.LeagueBeside(-1));
        middleLeague.Show(season.PlayerLeague);
        bottomLeague.Show(season.LeagueBeside(1));
        // At an end of the ladder two leagues are left: they stand in the middle.
        steps.AnchoredPosition = new(
            Ahead * ((topLeague.Node.Active ? 0 : Step / 2) - (bottomLeague.Node.Active ? 0 : Step / 2)),
            0
        );
        Mark(0);
        clanBadge.Setup(player.ClanBadge);
        clanName.Text = Label.Escape(player.ClanName);
        power.Text = PowerScoreUtils.FormatPowerScorePoints(player.PowerScore, shorten: true);
        clanPoints.Text =
            player.TablePoints > 0 ? Phrasel.GetPhrasel("league.points", player.TablePoints)
            : player.ClanEventPoints > 0 ? Phrasel.GetPhrasel("league.points", player.ClanEventPoints)
            : "";
    }

    /// <summary>Up is where one reads to.</summary>
    int Ahead => Node.IsMirrored ? -1 : 1;

    void Mark(int place)
    {
        foreach (var (i, league) in new[] { topLeague, middleLeague, bottomLeague }.Index())
            if (league.Node.Active)
                league.Mark(i - 1 == place);
    }

    /// <param name="places">-1 for up, 1 for down.</param>
    public void Move(int places)
    {
        if (places == 0)
        {
            Sequence.Run(clan, Engine.Step.Punch(clan, .15f, .4f));
            return;
        }
        Sequence.Run(
            clan,
            Engine.Step.By(clan, new(-places * Ahead * Step, 0), 1.1f, Curve.EaseInOut),
            Engine.Step.Call(() => Mark(places))
        );
    }

    public static readonly Template<SeasonNotificationClansPanel> Ladder = new(
        "clans/ladder",
        ui =>
        {
            ui.Place(Centre(1020, 540));
            ui.Rope(Top(16).Inset(-60, 288, -60, 0));
            var steps = ui.Child(Fill, "Steps");
            var leagues = new[] { 1, 0, -1 }
                .Select(i => steps.Put(ClanSeasonSimpleLeagueBadgeElement.Sign, Top(260).Wide(320).Along(i * Step)))
                .ToArray();
            var clan = steps.Child(Bottom(226).Wide(460), "Clan");
            var boat = clan.Picture(Top(136).Wide(300), "boats/lake-sailed");
            boat.Node.Scale = new(-1, 1, 1);
            boat.LooksAhead();
            var strength = clan.Child(Bottom(36), "Strength");
            strength.Icon(Centre(30, 30).Along(20), "energy");
            var small = Skin.Text.Value.Sized(28).Edged();
            return new()
            {
                topLeague = leagues[0],
                middleLeague = leagues[1],
                bottomLeague = leagues[2],
                steps = steps,
                clan = clan,
                clanBadge = clan.Put(ClanAvatarView.Element, Top(110).Wide(110).Up(6)),
                clanName = clan.Text(Bottom(52).Up(36), Skin.Text.Value.Sized(38).In(Skin.Sun).Edged()),
                power = strength.Text(Fill.Inset(270, 0, 0, 0), small.ToLeft),
                clanPoints = strength.Text(Fill.Inset(0, 0, 230, 0), small.ToRight),
            };
        }
    );
}

/// <summary>A new week has begun in the league.</summary>
public sealed class ClanSeasonStartedNotificationWindowState
    : BaseWindowState<
        ClanSeasonStartedNotificationWindowState,
        ClanSeasonStartedNotificationController,
        ClanSeasonStartedNotificationWindow,
        ClanSeasonStartedNotificationModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanSeasonStartedNotificationWindowState"/>
public sealed class ClanSeasonStartedNotificationController
    : BaseMainController<ClanSeasonStartedNotificationWindow, ClanSeasonStartedNotificationModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.dashboardButton.OnClick, OpenLeague);
    }

    async Task OpenLeague()
    {
        Context.GoBackToPreviousState();
        await Context.Game.ClanSeasonManager.OpenLeague();
    }
}

/// <inheritdoc cref="ClanSeasonStartedNotificationWindowState"/>
public sealed class ClanSeasonStartedNotificationWindow : TkMainView<ClanSeasonStartedNotificationModel>
{
    public required Label headerTitle;
    public required TimerTextCanvas timeLeft;
    public required SeasonNotificationClansPanel clansPanel;
    public required TkButton dashboardButton;

    protected override void OnModelChanged(
        ClanSeasonStartedNotificationModel? oldModel,
        ClanSeasonStartedNotificationModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        headerTitle.Text = Phrasel.GetPhrasel(newModel.Season.SeasonNameId);
        timeLeft.Setup(newModel.Season.SeasonEnd);
        clansPanel.Show(newModel.Season, newModel.Clan);
    }

    [Window(typeof(ClanSeasonStartedNotificationWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanSeasonStartedNotificationWindow> Window = new(
        "clans/season-started",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 860), "league.started", face: Ground.Water);
            return new()
            {
                closeButton = popup.Close,
                headerTitle = popup.Text(Top(50).Inset(60, 104, 60, 0), Skin.Text.Heading.Edged()),
                timeLeft = popup.Put(Countdowns.Edged, Top(40).Wide(180).Up(-154)),
                clansPanel = popup.Put(SeasonNotificationClansPanel.Ladder, Top(540).Wide(1020).Up(-212)),
                dashboardButton = popup.FootButton(Skin.Blue, "league.toLeague"),
            };
        }
    )
    {
        Open = ClanExamples.In(game =>
        {
            game.GameStateMachine.ChangeState<
                ClanSeasonStartedNotificationWindowState,
                ClanSeasonStartedNotificationModel
            >(new(game.ClanSeasonManager.ClanSeasonModel, SeasonExamples.Clan(game, 1)));
            return Task.CompletedTask;
        }),
    };
}

static class SeasonExamples
{
    public static ClanSeasonLeagueClanRowModel Clan(Game game, int place)
    {
        var clan = game.ClanManager.MyClanModel!;
        return new(clan.Id, clan.Name, clan.CreateBadge(), place, ClanSeasonLeagueBucketClanState.PROMOTED, true)
        {
            PowerScore = clan.PowerScore,
            TablePoints = place == 1 ? 0 : 44,
        };
    }
}

/// <summary>A week in the league is over: the clan rises, stays or falls before the player's eyes, and he gets his reward.</summary>
public sealed class ClanSeasonEndedNotificationWindowState
    : BaseWindowState<
        ClanSeasonEndedNotificationWindowState,
        ClanSeasonEndedNotificationController,
        ClanSeasonEndedNotificationWindow,
        ClanSeasonEndedNotificationModel,
        TarnhookContext
    >
{
    /// <summary>Escape presses the button, too: nobody misses his reward.</summary>
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <inheritdoc cref="ClanSeasonEndedNotificationWindowState"/>
public sealed class ClanSeasonEndedNotificationController
    : BaseMainController<ClanSeasonEndedNotificationWindow, ClanSeasonEndedNotificationModel, TarnhookContext>
{
    /// <summary>So long the player sees where his clan has been.</summary>
    const float Delay = 2;

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        MainThread.Forget(Play());
    }

    async Task Play()
    {
        await Frames.Seconds(Delay);
        if (Status != Status.Destroyed)
            View.PlayWindowAnimation();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.rewardsButton.OnClick, GoOn);
    }

    void GoOn()
    {
        var reward = Model.Reward;
        reward?.OverrideTitle(Phrasel.GetPhrasel(Model.Season.SeasonNameId), isRaw: true);
        Context.GoBackToPreviousState();
        if (reward is not null)
            Context.Game.ClaimableRewardManager.ClaimReward(reward);
    }
}

/// <inheritdoc cref="ClanSeasonEndedNotificationWindowState"/>
public sealed class ClanSeasonEndedNotificationWindow : TkMainView<ClanSeasonEndedNotificationModel>
{
    public required Label headerSeasonName;
    public required Label placeText;
    public required Label stateText;
    public required SeasonNotificationClansPanel clansPanel;
    public required TkButton rewardsButton;
    public required Label rewardsButtonText;

    protected override void OnModelChanged(
        ClanSeasonEndedNotificationModel? oldModel,
        ClanSeasonEndedNotificationModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        headerSeasonName.Text = Phrasel.GetPhrasel(newModel.Season.SeasonNameId);
        placeText.Text = Phrasel.GetPhrasel("league.place", newModel.Clan.Rank);
        stateText.Text = "";
        clansPanel.Show(newModel.Season, newModel.Clan);
        rewardsButtonText.Text = Phrasel.GetPhrasel(newModel.Reward is null ? "ok" : "claim");
        rewardsButton.Interactable = false;
        // It is left by its button alone, so that nobody misses his reward.
        CanClose = false;
    }

    public void PlayWindowAnimation()
    {
        stateText.Text = Phrasel.GetPhrasel(
            Model.Places switch
            {
                < 0 => "league.up",
                > 0 => "league.down",
                _ => "league.stay",
            }
        );
        clansPanel.Move(Model.Places);
        rewardsButton.Interactable = true;
    }

    [Window(typeof(ClanSeasonEndedNotificationWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanSeasonEndedNotificationWindow> Window = new(
        "clans/season-ended",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 940), "league.ended", face: Ground.Water);
            var button = popup.FootButton(Skin.Gold).AsMain();
            return new()
            {
                closeButton = popup.Close,
                headerSeasonName = popup.Text(Top(40).Inset(60, 104, 60, 0), Skin.Text.Value.Sized(32).Edged()),
                placeText = popup.Text(Top(70).Inset(60, 140, 60, 0), Skin.Text.Heading.Sized(56).Edged()),
                clansPanel = popup.Put(SeasonNotificationClansPanel.Ladder, Top(540).Wide(1020).Up(-218)),
                stateText = popup.Text(
                    Bottom(70).Inset(60, 0, 60, 0).Up(104),
                    Skin.Text.Title.Sized(56).In(Skin.Sun).Edged()
                ),
                rewardsButton = button,
                rewardsButtonText = button.Text(Fill.Inset(16, 0, 16, 8), Skin.Text.Button.Edged(Skin.Gold.Deep)),
            };
        }
    )
    {
        Open = ClanExamples.In(game =>
        {
            game.GameStateMachine.ChangeState<ClanSeasonEndedNotificationWindowState, ClanSeasonEndedNotificationModel>(
                new(game.ClanSeasonManager.ClanSeasonModel, SeasonExamples.Clan(game, 2), null)
            );
            return Task.CompletedTask;
        }),
    };
}

/// <summary>Five rounds are played: now it is about rising, or about staying.</summary>
public sealed class ClanGamesRegularSeasonEndedPopupState
    : BaseWindowState<
        ClanGamesRegularSeasonEndedPopupState,
        ClanGamesRegularSeasonEndedPopupController,
        ClanGamesRegularSeasonEndedPopupView,
        ClanGamesModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanGamesRegularSeasonEndedPopupState"/>
public sealed class ClanGamesRegularSeasonEndedPopupController
    : BaseMainController<ClanGamesRegularSeasonEndedPopupView, ClanGamesModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(new ClanGamesClanRankingController(), View.clanRankingView, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, GoToDashboard);
    }

    async Task GoToDashboard()
    {
        bool isOverLeague = Context.Game.GameStateMachine.PreviousState is ClanGamesWindowState;
        Context.GoBackToPreviousState();
        if (!isOverLeague)
            await Context.Game.ClanSeasonManager.OpenLeague();
    }
}

/// <inheritdoc cref="ClanGamesRegularSeasonEndedPopupState"/>
public sealed class ClanGamesRegularSeasonEndedPopupView : TkMainView<ClanGamesModel>
{
    public required ClanGamesClanRankingView clanRankingView;
    public required Label subtitle;
    public required TkButton okButton;

    protected override void OnModelChanged(ClanGamesModel? oldModel, ClanGamesModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        bool isMaster = newModel.ClanGamesClanRankingModel.MasterEntriesModel.Any(entry =>
            entry.ClanInfo is { IsPlayerClan: true }
        );
        subtitle.Text = Phrasel.GetPhrasel(
            isMaster
                ? "new_tournament_setup_regular_season_ended_master_group_desc"
                : "new_tournament_setup_regular_season_ended_relegation_group_desc"
        );
    }

    [Window(typeof(ClanGamesRegularSeasonEndedPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanGamesRegularSeasonEndedPopupView> Window = new(
        "clans/rounds-ended",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1440, 864), "league.regularEnded", thing: "trophy");
            return new()
            {
                closeButton = popup.Close,
                subtitle = popup.Text(Top(50).Inset(60, 66, 60, 0), Skin.Text.Value.Sized(36).Edged()),
                clanRankingView = popup.Put(ClanGamesClanRankingView.Groups, Top(570).Wide(1320).Up(-132)),
                okButton = popup.FootButton(Skin.Blue, "league.toLeague"),
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanSeasonNotificationManager.ShowRegularSeasonEndedPopup()),
    };
}

/// <summary>The five who have brought most until Friday.</summary>
public sealed class ClanGamesChampionsNotificationPopupState
    : BaseWindowState<
        ClanGamesChampionsNotificationPopupState,
        ClanGamesChampionsNotificationPopupController,
        ClanGamesChampionsNotificationPopupView,
        ClanGamesChampionsRankingModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanGamesChampionsNotificationPopupState"/>
public sealed class ClanGamesChampionsNotificationPopupController
    : BaseMainController<ClanGamesChampionsNotificationPopupView, ClanGamesChampionsRankingModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Few may have brought anything at all.
        var champions = Model
            .PlayerEntries.Take(Model.ChampionsAmount)
            .Where(entry => entry.Points > 0)
            .Select(entry => new RankingRowModel(entry.Place, entry.PlayerProfile, $"{entry.Points:N0}"))
            .ToList();
        foreach (var (place, step) in View.podium.Index())
            SetupChild(
                new PodiumStepController(),
                step,
                new PodiumStepModel(place + 1, champions.ElementAtOrDefault(place))
            );
        View.champions.Setup(RankingRowController.List(this, champions.Skip(View.podium.Count)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="ClanGamesChampionsNotificationPopupState"/>
public sealed class ClanGamesChampionsNotificationPopupView : TkMainView<ClanGamesChampionsRankingModel>
{
    /// <summary>For the first three; the others stand below.</summary>
    public required IReadOnlyList<PodiumStepView> podium;
    public required ViewContainer champions;
    public required TkButton button;

    [Window(typeof(ClanGamesChampionsNotificationPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanGamesChampionsNotificationPopupView> Window = new(
        "clans/champions-chosen",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1180, 980), "league.championsChosen", face: Ground.Deck);
            popup.Face!.Line = .64f;
            var stand = popup.Child(Spot(.5f, 0, 906, 386).Turn(.5f, 0).Up(318), "Stand");
            stand.Scale = new(.75f);
            return new()
            {
                closeButton = popup.Close,
                podium = PodiumStepView.BuildAll(stand, Fill),
                champions = popup.List(Bottom(226).Inset(170, 0, 170, 0).Up(84), Flow.Down(8)),
                button = popup.FootButton(Skin.Blue, "ok"),
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanSeasonNotificationManager.ShowChampionsNotificationPopup()),
    };
}
