using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Whatever clan the player has, or none.</summary>
/// <param name="Page">Shown first.</param>
public sealed record ClanWindowModel(string? Page = null) : IModel;

/// <summary>The clan: wall, people and chest; without one it helps to find one.</summary>
public sealed class ClanWindowState
    : BaseWindowState<ClanWindowState, ClanWindowController, ClanWindow, ClanWindowModel, TarnhookContext>;

/// <inheritdoc cref="ClanWindowState"/>
public sealed class ClanWindowController : BaseMainController<ClanWindow, ClanWindowModel, TarnhookContext>
{
    /// <summary>The page with the packs of the clan, where the design has them in place of the chest.</summary>
    public const string Packs = "packs";

    /// <summary>The page with what people write.</summary>
    const string Wall = "wall";

    ClanModel? shown;
    bool hasDoor,
        isReading;

    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowPages();
    }

    /// <summary>In a window above the player can have joined one, or changed who can come into his.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (shown != Clans.MyClanModel)
            ShowPages();
        else if (hasDoor != HasDoor)
            ShowPagesAgain();
    }

    /// <summary>People wait there, and the player can let them in; also when the clan has been opened to all since they came.</summary>
    bool HasDoor =>
        Clans.MyClanModel is { Me.Role: < RoleInClan.Member } clan
        && (clan.Type == TypeOfClan.Invite || clan.Applications.Count > 0);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Clans.MyClanChanged, _ => ShowPages());
        Dispatcher.RegisterEvent(View.head.infoButton.OnClick, ShowPeople);
        Dispatcher.RegisterEvent(View.head.membersButton.OnClick, ShowPeople);
        Dispatcher.RegisterEvent(
            View.head.league.openLeagueButton.OnClick,
            () => Context.Game.ClanSeasonManager.OpenLeague()
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        var season = Context.Game.ClanSeasonManager.ClanSeasonModel;
        ModelObserver.Observe(season, () => View.head.league.Show(season));
        ModelObserver.Observe(View.pages.Selected, page => Read(page == Wall && shown is not null));
        if (Config.DebugControlsEnabled)
            ModelObserver.Observe(View.pages.Selected, Report);
    }

    void Read(bool isOpen)
    {
        if (isReading == isOpen)
            return;
        isReading = isOpen;
        if (isOpen)
            Clans.BeginToRead();
        else
            Clans.EndReading();
    }

    /// <summary>For makers, who read where people spend their time.</summary>
    void Report(string? page)
    {
        var tab = page switch
        {
            Wall => "ClanWall",
            "board" => "Board",
            "members" => "ClanInfo",
            "chest" => "ClanChest",
            Packs => "ClanPack",
            "applications" => "Applications",
            _ => "SearchClan",
        };
        Context.Game.ResourcesUsageReporter.LogStateAndAddToMessages($"{nameof(ClanWindowState)}_{tab}");
    }

    void ShowPeople() => View.pages.Selected.Value = "members";

    void ShowPages() => ShowPages(Model.Page);

    /// <summary>He has been made somebody who lets people in.</summary>
    void ShowDoor()
    {
        if (!hasDoor && HasDoor && shown == Clans.MyClanModel)
            ShowPagesAgain();
    }

    void ShowPagesAgain() => ShowPages(View.pages.Selected.Value);

    void ShowPages(string? first)
    {
        if (shown != Clans.MyClanModel)
        {
            ModelObserver.DetachFrom(shown);
            ModelObserver.Observe(Clans.MyClanModel, ShowDoor);
        }
        (shown, hasDoor) = (Clans.MyClanModel, HasDoor);
        View.head.Show(shown);
        var search = TabPage.Of(
            "search",
            "clan.clans",
            SearchClanPanel.Page,
            new SearchClanController(),
            new ClanSearchModel()
        );
        View.pages.Setup(
            this,
            shown is { } clan
                ?
                [
                    TabPage.Of(Wall, "clan.wall", ClanWallPanel.Page, new ClanWallPanelController(), clan),
                    TabPage.Of("board", "clan.board", ClanBoardPanel.Page, new ClanBoardPanelController(), clan),
                    TabPage.Of("members", "clan.people", ClanInfoPanel.Page, new ClanInfoPanelController(), clan),
                    Content.LiveContent.ClanSettings.ClanPacksEnabled
                        ? TabPage.Of(
                            Packs,
                            "clan.packs",
                            ClanPacksPanel.Page,
                            new ClanPacksPanelController(),
                            Context.Game.ClanPacksManager.ClanPacksPanelModel
                        )
                        : TabPage.Of(
                            "chest",
                            "clan.chest.title",
                            ClanChestPanel.Page,
                            new ClanChestPanelController(),
                            clan
                        ),
                    .. hasDoor
                        ? new[]
                        {
                            TabPage.Of(
                                "applications",
                                "clan.applications",
                                ClanApplicationPanel.Page,
                                new ClanApplicationPanelController(),
                                clan,
                                Clans.WaitingApplicationCounter
                            ),
                        }
                        : [],
                    search,
                ]
                : [search],
            shown is null ? null : first
        );
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Read(false);
    }
}

/// <inheritdoc cref="ClanWindowState"/>
public sealed class ClanWindow : TkMainView<ClanWindowModel>
{
    public required ClanHead head;
    public required TabPages pages;

    [Window(typeof(ClanWindowState))]
    public static readonly Template<ClanWindow> Window = new(
        "clans/window",
        ui =>
        {
            var frame = ui.FullWindow("clan.title", Ground.Wood);
            frame.Room.Place(Fill.Inset(36, ClanHead.Height + 46, 36, 24));
            var pages = frame.Room.TabPages(Fill, areOfPaper: true);
            return new()
            {
                closeButton = frame.Close,
                head = ClanHead.Build(frame),
                pages = pages,
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanManager.Open()),
    };
}
