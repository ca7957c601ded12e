using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <param name="InitialTab">None lets the state of the hunt decide.</param>
public sealed record MonstersHubModel(MonsterSpotModel MonsterSpotModel, string? InitialTab) : IModel
{
    public string FisheryId => MonsterSpotModel.Id;
}

/// <summary>Where monsters are hunted: the hunter's page at the left, a sea chart with all that there is at the right.</summary>
public sealed class MonstersHubState
    : BaseWindowState<MonstersHubState, MonstersHubController, MonstersHubView, MonstersHubModel, MonstersContext>;

/// <inheritdoc cref="MonstersHubState"/>
public sealed class MonstersHubController : BaseMainController<MonstersHubView, MonstersHubModel, MonstersContext>
{
    readonly MonsterHunterController hunter = new();
    readonly MonsterDetailsController monsterDetails = new();
    readonly MonsterContractDetailsController contractDetails = new();

    /// <summary>What lies over the chart, the last one on top.</summary>
    readonly Stack<Node> overlayStack = [];

    /// <summary>Once is enough, also where the server does not keep it.</summary>
    bool wasWelcomed;

    MonsterSpotModel Spot => Model.MonsterSpotModel;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Context.FisheryId = Model.FisheryId;
        SetupChild(hunter, View.hunter, Spot);
        View.pages.Setup(
            this,
            [
                TabPage.Of(
                    "contracts",
                    "monsters_tab_contracts",
                    MonsterContractsTabView.Page,
                    new MonsterContractsController(),
                    Spot.AllContractsModel,
                    Spot.AllContractsModel.NotificationCounter
                ),
                TabPage.Of(
                    "allMonsters",
                    "monsters_tab_all_monsters",
                    AllMonstersView.Page,
                    new AllMonstersController(),
                    Spot,
                    Spot.StarMeterModel
                ),
                TabPage.Of(
                    "ranking",
                    "monsters_tab_ranking",
                    MonstersRankingTabView.Page,
                    new MonstersRankingTabController(),
                    Spot.RankingModel
                ),
            ],
            Model.InitialTab
                ?? (Spot.AvailabilityModel.Status.Value == MonsterSpotStatus.FINISHED ? "allMonsters" : "contracts")
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Spot.AvailabilityModel.Status, OnStatusChanged);
        ModelObserver.Observe(View.pages.Selected, _ => CloseAllDetailsView());
        ModelObserver.Observe(View.pages.Pressed, _ => CloseAllDetailsView());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.help.OnClick, () => Context.ShowTutorial());
        Dispatcher.RegisterEvent(View.otherWater.OnClick, ShowOtherWater);
        Dispatcher.RegisterEvent(Context.OpenMonsterDetailsView, OpenMonsterDetailsView);
        Dispatcher.RegisterEvent(Context.OpenContractDetailsView, OpenContractDetailsView);
        Dispatcher.RegisterEvent(Context.CloseDetailsView, CloseDetailsView);
        Dispatcher.RegisterEvent(Context.MinigameStarted, CloseAllDetailsView);
    }

    /// <summary>Whoever has come back from a hunt sees what it has brought.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Refresh());
    }

    async Task Refresh()
    {
        await Context.Game.MonstersManager.Refresh(Spot.Id);
        if (
            !wasWelcomed
            && Status == Status.Active
            && Spot.AvailabilityModel is { ShowFirstEnterTutorial: true, Status.Value: MonsterSpotStatus.ACTIVE }
        )
        {
            wasWelcomed = true;
            Context.ChangeState<MonsterFistEnterWindowState, MonsterSpotModel>(Spot);
        }
    }

    void OnStatusChanged(MonsterSpotStatus status)
    {
        if (status == MonsterSpotStatus.UNAVAILABLE)
            Context.HandleUnavailableStatus();
        else
            View.ShowTime(Spot.AvailabilityModel);
    }

    /// <summary>The next one in which there are monsters.</summary>
    MonsterSpotModel? OtherWater
    {
        get
        {
            var open = Context.Game.MonstersManager.OpenSpots;
            return open.Count > 1 ? open[(open.IndexOf(Spot) + 1) % open.Count] : null;
        }
    }

    void ShowOtherWater()
    {
        if (OtherWater is { } other)
            Context.Game.ShortcutManager.Open(MainScreen.ShortcutContentModel.ToMonstersHub(other.Id));
    }

    void OpenMonsterDetailsView(MonsterModel monster)
    {
        Open(monsterDetails, View.monsterDetails, monster);
        Context.CurrentlySelectedMonster.Value = monster;
    }

    void OpenContractDetailsView(MonsterSpotContractModel contract) =>
        Open(contractDetails, View.contractDetails, contract);

    void Open<TView, TModel>(BaseController<TView, TModel, MonstersContext> controller, TView view, TModel model)
        where TView : BaseView<TModel>
        where TModel : class, IModel
    {
        if (controller.Status == Status.Invalid)
            SetupChild(controller, view, model);
        else
            controller.Setup(model);
        if (overlayStack.TryPeek(out var top))
            top.Active = false;
        if (!overlayStack.Contains(view.Node))
            overlayStack.Push(view.Node);
        ShowTop();
    }

    void CloseDetailsView()
    {
        if (overlayStack.TryPop(out var closed))
            closed.Active = false;
        ShowTop();
    }

    void CloseAllDetailsView()
    {
        while (overlayStack.Count > 0)
            CloseDetailsView();
    }

    void ShowTop()
    {
        var isOpen = overlayStack.TryPeek(out var top);
        if (isOpen)
            top!.Active = true;
        View.pages.Room.Active = !isOpen;
        if (top != View.monsterDetails.Node)
            Context.CurrentlySelectedMonster.Value = null;
    }
}

/// <inheritdoc cref="MonstersHubState"/>
public sealed class MonstersHubView : TkMainView<MonstersHubModel>
{
    public required GroundFace ground;
    public required TimerTextCanvas timerText;
    public required TkButton help;
    public required TkButton otherWater;
    public required MonsterHunterTabView hunter;
    public required TabPages pages;
    public required MonsterDetailsView monsterDetails;
    public required MonsterContractDetailsView contractDetails;

    public void ShowTime(MonsterSpotAvailabilityModel times)
    {
        timerText.Node.Active = times.Status.Value is MonsterSpotStatus.APPROACHING or MonsterSpotStatus.ACTIVE;
        if (times.CurrentTimer.Value is { } end)
            timerText.Setup(end);
    }

    protected override void OnModelChanged(MonstersHubModel? oldModel, MonstersHubModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        ground.Show(LiveContent.GetFisheryAssets(newModel.MonsterSpotModel.Content.MinigameFisheryId).SmallIcon);
        otherWater.Node.Active = Game.Instance.MonstersManager.OpenSpots.Count > 1;
    }

    [Window(typeof(MonstersHubState))]
    public static readonly Template<MonstersHubView> Window = new(
        "monsters/hub",
        ui =>
        {
            var frame = ui.FullWindow("monsters.title", Ground.CutWater);
            frame.Ground.Line = .17f;
            var stage = frame.Stage;
            var chart = stage.Child(Spot(1, 0, 900, 910).Inset(0, 0, 34, 24), "Chart");
            var paper = chart.Panel(Fill.Inset(0, 70, 0, 0), Skin.Sheet);
            SeaChart.Draw(paper.Node);
            var pages = chart.TabPages(Fill, areOfPaper: true);
            pages.Room.Place(Fill.Inset(26, 104, 26, 22));
            var monster = chart.Put(MonsterDetailsView.Page, Fill.Inset(26, 104, 26, 22));
            var contract = chart.Put(MonsterContractDetailsView.Page, Fill.Inset(26, 104, 26, 22));
            monster.Node.Active = contract.Node.Active = false;
            return new()
            {
                closeButton = frame.Close,
                ground = frame.Ground,
                timerText = stage.Put(Countdowns.Edged, Spot(0, 1, 260, 56).Inset(480, 38, 0, 0)),
                help = stage.RoundButton(Spot(0, 1, 64, 64).Inset(700, 34, 0, 0), "info"),
                hunter = stage.Put(MonsterHunterTabView.Page, Spot(0, 0, 950, 900).Inset(20, 0, 0, 20)),
                otherWater = stage.RoundButton(Spot(0, 1, 76, 76).Inset(850, 196, 0, 0), "map"),
                pages = pages,
                monsterDetails = monster,
                contractDetails = contract,
            };
        }
    )
    {
        Open = MonsterExamples.Hub(),
    };
}
