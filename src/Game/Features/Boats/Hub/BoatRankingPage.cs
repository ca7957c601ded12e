using Tarnhook.Features.Events;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>Who is strong in this water. A press on somebody shows his boat; one on the player brings back his own.</summary>
public sealed class BoatHubRankingController : BaseController<BoatHubRankingView, BoatHubModel, BoatContext>
{
    readonly BoatHubRankingEntryController me = new();

    BoatHubRankingModel Ranking => Context.Game.FisheryPowerManager.CurrentRankingModel;

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.FisheryPowerManager.UpdateRanking(Model.FisheryId));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Ranking, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.rewardButton.OnClick, OpenRewards);
    }

    void Show()
    {
        if (!Ranking.IsModelLoaded || Ranking.FisheryId != Model.FisheryId)
            return;
        // Whoever has looked at others goes on where he was.
        var readsOn = View.anchor.IsReadOn(this);
        var own = new BoatHubRankingRowModel(Ranking.PlayerEntry!, Model.ShownEntry);
        if (me.Status == Status.Invalid)
            SetupChild(me, View.ownEntry, own);
        else
            me.Setup(own);
        View.rewardButton.Node.Active = Ranking.RankingRewards.Any(prize => prize.Reward is not null);
        View.Show(
            Ranking.RankingTimer,
            new TkUniformListAdapter<
                BoatHubRankingEntryController,
                BoatHubRankingEntryView,
                BoatHubRankingRowModel,
                BoatContext
            >(
                this,
                BoatHubRankingEntryView.Row,
                Ranking.Entries.Select(entry => new BoatHubRankingRowModel(entry, Model.ShownEntry))
            )
        );
        var place = Ranking.Entries.ToList().FindIndex(entry => entry.Card.Profile is { IsCurrentPlayer: true });
        View.ownLine.Show(place, hasLine: true);
        if (!readsOn && Ranking.Entries.Count > 0)
            View.anchor.OpenAt(Math.Max(0, place), this);
    }

    void OpenRewards() =>
        Context.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
            new([
                .. from prize in Ranking.RankingRewards
                where prize.Reward is not null
                select new ShortEventRankingRewardModel(prize.MinPlace, prize.MaxPlace, prize.Reward!),
            ])
        );
}

/// <inheritdoc cref="BoatHubRankingController"/>
public sealed class BoatHubRankingView : BaseView<BoatHubModel>
{
    public required ViewContainer rankingList;
    public required ViewContainerAnchor anchor;

    /// <summary>The player himself, while his place is out of sight.</summary>
    public required BoatHubRankingEntryView ownEntry;
    public required OwnRankingLine ownLine;
    public required TimerTextCanvas timerText;

    /// <summary>Once there is no time left.</summary>
    public required Label overText;
    public required TkButton rewardButton;

    const float Room = 106;

    public static readonly Template<BoatHubRankingView> Page = new(
        "boats/ranking",
        ui =>
        {
            ui.Place(Centre(690, 836));
            var panel = ui.Panel(Fill, Skin.Panel);
            var list = panel.List(Fill.Inset(16, 96, 16, 14 + Room), Flow.Down(8, new(0, 6, 0, 6)));
            var own = panel.Put(BoatHubRankingEntryView.Row, Bottom(98).Inset(20, 0, 20, 0).Up(14));
            var over = panel.Says(
                Top(60).Inset(26, 20, 280, 0),
                Skin.Text.Value.Sized(32).ToLeft,
                "boats.ranking.over"
            );
            var prizes = panel.Button(Spot(1, 1, 240, 68).Inset(0, 16, 20, 0), Skin.Blue, "boats.prizes", "gift");
            // Until the server has answered nobody knows.
            own.Node.Active = over.Node.Active = prizes.Node.Active = false;
            return new()
            {
                ownEntry = own,
                ownLine = panel.Node.Add(
                    new OwnRankingLine
                    {
                        List = list,
                        Line = own.Node,
                        Room = Room,
                    }
                ),
                rankingList = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                timerText = panel.Put(Countdowns.Text, Top(60).Inset(26, 20, 280, 0)),
                overText = over,
                rewardButton = prizes,
            };
        }
    );

    /// <param name="until">None once the season is over.</param>
    public void Show(TimeModel? until, Adapter rows)
    {
        timerText.Node.Active = until is not null;
        overText.Node.Active = until is null;
        if (until is not null)
            timerText.Setup(until);
        rankingList.Setup(rows);
    }
}

/// <param name="Shown">Whose boat is seen; none for the player's own.</param>
public sealed record BoatHubRankingRowModel(
    BoatHubRankingEntryModel Entry,
    UpdatableModel<BoatHubRankingEntryModel?> Shown
) : IModel
{
    public bool IsMe => Entry.Card.Profile is { IsCurrentPlayer: true };

    /// <summary>Also in a list that has come since.</summary>
    public bool IsSelected => Shown.Value is { } shown ? shown.Card.Profile!.Id == Entry.Card.Profile!.Id : IsMe;
}

/// <summary>Somebody in the ranking of a water.</summary>
public sealed class BoatHubRankingEntryView : BaseView<BoatHubRankingRowModel>
{
    public required TkButton button;
    public required RankingPlaceElement place;
    public required PlayerProfileView player;
    public required Label fisheryPowerPoints;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    static readonly PanelLook Plain = Skin.Tile with { Radius = 22, Shadow = 0 };

    public static readonly Template<BoatHubRankingEntryView> Row = new(
        "boats/ranking-row",
        ui =>
        {
            ui.Place(Centre(650, 98));
            var tile = ui.Tile(Fill, Plain);
            var player = tile.Put(PlayerProfileView.Row, Fill.Inset(82, 7, 138, 7));
            player.powerScore = PowerScoreView.Small(
                tile,
                Right(116).High(30).Along(-18).Up(-22),
                Skin.Text.Value.In(Skin.Quiet)
            );
            return new()
            {
                button = tile,
                place = tile.Put(RankingPlaceElement.Template, Left(58).High(58).Along(12)),
                player = player,
                fisheryPowerPoints = tile.Text(
                    Right(116).High(44).Along(-18).Up(12),
                    Skin.Text.Value.Sized(34).ToRight.In(Skin.Sun)
                ),
                isSelectedStateSwitch = tile.GoldenEdge(Plain),
            };
        }
    );

    protected override void OnModelChanged(BoatHubRankingRowModel? oldModel, BoatHubRankingRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Entry.Place));
        fisheryPowerPoints.Text = $"{newModel.Entry.Points:N0}";
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Shown, _ => isSelectedStateSwitch.Show(Model.IsSelected));
    }
}

/// <inheritdoc cref="BoatHubRankingEntryView"/>
public sealed class BoatHubRankingEntryController
    : BaseController<BoatHubRankingEntryView, BoatHubRankingRowModel, BoatContext>
{
    readonly PlayerProfileController player = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.player, Model.Entry.Card.Profile!);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, () => Model.Shown.Value = Model.IsMe ? null : Model.Entry);
    }
}
