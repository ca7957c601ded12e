using System.Globalization;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>The greatest fish of each water, and for one of them everybody who has caught it.</summary>
public sealed class BiggestFishRankingPanel : BaseView<RankWindowModel>
{
    public required FisheryListView fisheries;
    public required ViewContainer records;
    public required RankList ranking;

    public static readonly Template<BiggestFishRankingPanel> Page = new(
        "ranks/fish",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            return new()
            {
                fisheries = FisheryThumbnails.List(ui, Left(350)),
                records = ui.Panel(Fill.Inset(370, 0, 904, 0), Skin.Panel)
                    .List(Fill.Inset(16, 16, 16, 16), Flow.Down(10, new(0, 6, 0, 6))),
                ranking = ui.RankList(Right(884)),
            };
        }
    );
}

/// <inheritdoc cref="BiggestFishRankingPanel"/>
public sealed class BiggestFishRankingController
    : BaseController<BiggestFishRankingPanel, RankWindowModel, RanksContext>
{
    readonly FisheryListController fisheries = new();
    readonly UpdatableModel<string> shownFish = new("");
    string shownFishery = "";

    FishRankingManager Rankings => Context.Game.FishRankingManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var current = Context.Game.FisheryManager.CurrentFisheryModel!;
        SetupChild(
            fisheries,
            View.fisheries,
            new FisheryListModel(
                [.. Context.Game.FisheryManager.ActiveFisheries.Select(each => new FisheryWrapperModel(each, new()))],
                current,
                StartFromTop: false
            )
        );
        shownFishery = current.Id;
        Rankings.GetNewRecords(current.Id, records => ShowFishery(current.Id, records));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(fisheries.OnFisherySelected, fishery => Choose(fishery.Fishery.Id));
    }

    void Choose(string fishery)
    {
        shownFishery = fishery;
        Rankings.GetRecords(fishery, records => ShowFishery(fishery, records));
    }

    /// <summary>Unless the player has gone on to another one meanwhile.</summary>
    void ShowFishery(string fishery, FishRankingModel records)
    {
        if (Status == Status.Destroyed || shownFishery != fishery)
            return;
        var best = records.GetRankingForFishery(fishery);
        View.records.Setup(
            new TkUniformListAdapter<FishRecordModel>(
                FishRecordElement.Row,
                best.Select(record => new FishRecordModel(record, shownFish))
            ).WithAction(row => ((FishRecordElement)row).Picked = ShowFish)
        );
        if (best.Count > 0)
            ShowFish(best[0].Fish.Fish.Id);
        else
            View.ranking.Show(this, [], null);
    }

    void ShowFish(string fish)
    {
        shownFish.Value = fish;
        Rankings.GetRecordsForSingleFish(
            fish,
            ranking =>
            {
                if (Status != Status.Destroyed && shownFish.Value == fish)
                    View.ranking.Show(this, [.. ranking.Ranking.Select(Describe)], Describe(ranking.Me));
            }
        );
    }

    static RankingRowModel Describe(FishRankingEntryModel entry) =>
        new(entry.Place, entry.Player, FishRecordElement.Describe(entry.Fish.Points));
}

/// <param name="Shown">The id of the fish whose ranking is seen.</param>
public sealed record FishRecordModel(FishRankingEntryModel Record, UpdatableModel<string> Shown) : IModel;

/// <summary>The greatest fish of a species, and who has caught it. A press on it shows the others.</summary>
public sealed class FishRecordElement : BaseElement<FishRecordModel>
{
    public required TkButton button;
    public required LoadableImage fishIcon;
    public required PhraselText nameText;
    public required Label playerText;
    public required Label pointsText;

    [States("on", "off")]
    public required TarnhookStateSwitch shownStateSwitch;

    public Action<string>? Picked { get; set; }

    static readonly PanelLook Plain = Skin.Tile with { Radius = 24, Edge = 3, EdgeColour = Skin.Ink };

    public static readonly Template<FishRecordElement> Row = new(
        "ranks/fish-record",
        ui =>
        {
            ui.Place(Centre(530, 112));
            var tile = ui.Tile(Fill, Plain);
            return new()
            {
                button = tile,
                fishIcon = tile.Image(Left(104).High(96).Along(12)),
                nameText = tile.Phrase(Top(50).Inset(130, 10, 18, 0), Skin.Text.Value.Sized(32).ToLeft),
                playerText = tile.Text(Bottom(40).Inset(130, 0, 150, 0).Up(12), Skin.Text.Label.Sized(26).ToLeft),
                pointsText = tile.Text(
                    Spot(1, 0, 130, 40).Inset(0, 0, 18, 12),
                    Skin.Text.Value.Sized(30).ToRight.In(Skin.Sun)
                ),
                shownStateSwitch = ui.Switch("on", "off")
                    .Change(
                        tile.Get<TileFace>()!,
                        face => face.Look,
                        (face, look) => face.Look = look,
                        null,
                        Plain,
                        ("on", Plain with { Edge = 6, EdgeColour = Skin.Sun })
                    ),
            };
        }
    );

    /// <summary>No points are none that count.</summary>
    public static string Describe(int points) => points < 1 ? "-" : points.ToString("N0", CultureInfo.CurrentCulture);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Picked?.Invoke(Model.Record.Fish.Fish.Id));
    }

    protected override void OnModelChanged(FishRecordModel? oldModel, FishRecordModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (fish, player) = (newModel.Record.Fish, newModel.Record.Player);
        fishIcon.Setup(fish.Fish.SmallIcon?.ToDefaultEntry());
        nameText.Setup(fish.Fish.TranslationId);
        playerText.Text = Label.Escape(player.Name);
        pointsText.Text = Describe(fish.Points);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Shown, shown => shownStateSwitch.Show(shown == Model.Record.Fish.Fish.Id));
    }
}
