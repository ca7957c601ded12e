using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>The greatest fish of each water, and for one of them everybody who has caught it.</summary>
public sealed class BiggestFishRankingPanel : BaseView<RankWindowModel>
{
    public required FisheryListView fisheries;

    /// <summary>Fish that belong to no water; there only while there are any.</summary>
    public required SpecialFishElement specialFish;
    public required ViewContainer records;
    public required PaperRankList ranking;

    /// <summary>The chosen one, as large as there is room.</summary>
    public required LoadableImage fish;
    public required PhraselText nameText;
    public required PlayerElement holder;
    public required Label recordText;

    public static readonly Template<BiggestFishRankingPanel> Page = new(
        "ranks/fish",
        ui =>
        {
            const float Aside = PaperRankList.Width + 40;
            ui.Place(Centre(1848, 836));
            ui.Rays(Fill.Inset(0, 140, Aside, 190), Colour.White with { A = .2f });
            var fish = ui.Image(Fill.Inset(20, 200, Aside, 310));
            fish.Get<Picture>()!.Effect = PaintEffect.Raised;
            return new()
            {
                fisheries = GearWaters.Row(ui, Top(GearWaters.Height).Inset(-8, 0, Aside, 0)),
                specialFish = ui.Put(SpecialFishElement.Tile, Spot(1, 1, 163, 84).Inset(0, 10, Aside, 0)),
                fish = fish,
                nameText = ui.Phrase(Top(84).Inset(10, 112, Aside, 0), Skin.Text.Title.Sized(72).ToLeft.Edged()),
                holder = ui.Put(PlayerElement.Row, Spot(0, 0, 480, 92).Along(10).Up(196)),
                recordText = ui.Text(
                    Spot(0, 0, 430, 60).Along(500).Up(212),
                    Skin.Text.Value.Sized(36).In(Skin.Sun).ToLeft.Edged()
                ),
                records = ui.List(Bottom(176).Inset(0, 0, Aside, 0), Flow.Right(6, new(4, 6, 4, 6))),
                ranking = PaperRankList.BuildOnWater(ui, Right(PaperRankList.Width)),
            };
        }
    );

    public void ShowSpecialFish(FakeFisheryWrapperModel? special)
    {
        specialFish.Node.Active = special is not null;
        if (special is null)
            return;
        specialFish.Setup(special);
        fisheries.Node.Place(Top(GearWaters.Height).Inset(-8, 0, PaperRankList.Width + 212, 0));
    }

    /// <summary>With whoever holds the record; what nobody has caught is a shape.</summary>
    /// <param name="record">None where there are no fish to choose from.</param>
    public void Show(FishRankingEntryModel? record)
    {
        const float From = 160;
        fish.Node.Active = nameText.Node.Active = holder.Node.Active = recordText.Node.Active = record is not null;
        if (record is null)
            return;
        var isCaught = record.Fish.Points > 0;
        nameText.Setup(record.Fish.Fish.TranslationId);
        fish.Setup(record.Fish.Fish.AssetModel?.ToDefaultEntry());
        fish.Get<Picture>()!.Tint = isCaught ? Colour.White : Skin.Ink with { A = .55f };
        holder.Node.Active = isCaught;
        if (isCaught)
            holder.Setup(record.Player);
        holder.SetLevelActive(
            record.Player.IsCurrentPlayer || !LiveContent.Settings.PlayersLevelVisibility.FishRankingHide
        );
        recordText.Text = isCaught
            ? Phrasel.GetPhrasel("ranks.record", record.Fish.Points)
            : Phrasel.GetPhrasel("ranks.beFirst");
        float ahead = Node.IsMirrored ? -1 : 1;
        var home = fish.Node.AnchoredPosition with { X = ahead * (20 - PaperRankList.Width - 40) / 2f };
        Sequence.Run(
            fish,
            Step.Anchored(fish, home with { X = home.X - ahead * From }, 0),
            Step.Fade(fish, 0, 0),
            Step.Anchored(fish, home, .4f, Curve.EaseOut),
            Step.Join(Step.Fade(fish, 1, .25f))
        );
    }
}

/// <summary>Stands beside the waters, for all fish that have none.</summary>
public sealed class SpecialFishElement : BaseElement<FakeFisheryWrapperModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required PhraselText nameText;
    public required Node chosen;

    public static readonly Template<SpecialFishElement> Tile = new(
        "ranks/special",
        ui =>
        {
            ui.Place(Centre(163, 84));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 18, Edge = 3, EdgeColour = Skin.Ink, Shadow = 5 });
            return new()
            {
                button = tile,
                icon = tile.Image(Fill.Inset(10, 6, 10, 30)),
                nameText = tile.Phrase(Bottom(30).Inset(8, 0, 8, 4), Skin.Text.Value.Sized(25).Edged()),
                chosen = tile.ChosenRim(18),
            };
        }
    )
    {
        Example = view =>
            view.Setup(new(AssetBundleEntryModel.CreateFromAssetBundlePath("icons/star"), "ranks.special")),
    };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                icon.Setup(Model.Icon?.ToDefaultEntry());
                nameText.Setup(Model.TitleId);
                chosen.Active = Model.Selected;
            }
        );
    }
}

/// <inheritdoc cref="BiggestFishRankingPanel"/>
public sealed class BiggestFishRankingController
    : BaseController<BiggestFishRankingPanel, RankWindowModel, RanksContext>
{
    readonly FisheryListController fisheries = new();
    readonly UpdatableModel<string> shownFish = new("");
    readonly FakeFisheryWrapperModel special = new(
        LiveContent.Settings.EventLureIcon,
        LiveContent.Settings.EventLureTitleId
    );
    string shownFishery = "";
    IReadOnlyList<FishRankingEntryModel> best = [];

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
        View.ShowSpecialFish(SpecialFish.Any() ? special : null);
        shownFishery = current.Id;
        Rankings.GetNewRecords(current.Id, records => ShowFishery(current.Id, records));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(fisheries.OnFisherySelected, fishery => Choose(fishery.Fishery.Id));
        Dispatcher.RegisterEvent(View.specialFish.button.OnClick, ChooseSpecialFish);
    }

    /// <summary>That one can see now.</summary>
    IEnumerable<string> SpecialFish =>
        LiveContent
            .AllLures.Select(lure => lure.Fish)
            .OfType<FishContentModel>()
            .Where(fish => fish.Rarity == FishRarity.SPECIAL)
            .Select(fish => fish.Id)
            .Where(Context.Game.FisheryManager.VisibleFish.IsFishActive);

    void ChooseSpecialFish()
    {
        shownFishery = "";
        special.Select();
        Rankings.GetSpecialFishRecords(
            SpecialFish,
            records =>
            {
                if (Status != Status.Destroyed && shownFishery.Length == 0)
                    Show(records.RankingForSpecialFish);
            }
        );
    }

    void Choose(string fishery)
    {
        shownFishery = fishery;
        View.Above<RankWindow>()?.water.Show(Context.Game.FisheryManager.GetFishery(fishery)?.SmallIcon);
        special.Deselect();
        Rankings.GetRecords(fishery, records => ShowFishery(fishery, records));
    }

    /// <summary>Unless the player has gone on to another one meanwhile.</summary>
    void ShowFishery(string fishery, FishRankingModel records)
    {
        if (Status != Status.Destroyed && shownFishery == fishery)
            Show(records.GetRankingForFishery(fishery));
    }

    void Show(IReadOnlyList<FishRankingEntryModel> records)
    {
        best = records;
        View.records.Setup(
            new TkUniformListAdapter<FishRecordModel>(
                FishRecordElement.Column,
                best.Select(record => new FishRecordModel(record, shownFish))
            ).WithAction(row => ((FishRecordElement)row).Picked = ShowFish)
        );
        View.records.GoToInitialPosition();
        if (best.Count > 0)
            ShowFish(best[0].Fish.Fish.Id);
        else
        {
            shownFish.Value = "";
            View.Show(null);
            View.ranking.Show(this, [], null);
        }
    }

    void ShowFish(string fish)
    {
        shownFish.Value = fish;
        if (best.FirstOrDefault(each => each.Fish.Fish.Id == fish) is { } record)
            View.Show(record);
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
        new(entry.Place, entry.Player, FishRecordElement.Describe(entry.Fish.Points))
        {
            HidesLevels = LiveContent.Settings.PlayersLevelVisibility.FishRankingListHide,
            Variant = entry.Fish.FishVariant?.Badge.ToDefaultEntry(),
            FishId = entry.Fish.Fish.Id,
        };
}

/// <param name="Shown">The id of the fish whose ranking is seen.</param>
public sealed record FishRecordModel(FishRankingEntryModel Record, UpdatableModel<string> Shown) : IModel;

/// <summary>The greatest fish of a species, and who has caught it. A press on it shows the others.</summary>
public sealed class FishRecordElement : BaseElement<FishRecordModel>
{
    public required TkButton button;
    public required LoadableImage fishIcon;
    public required PhraselText nameText;

    [States("on", "off")]
    public required TarnhookStateSwitch shownStateSwitch;

    public Action<string>? Picked { get; set; }

    public static readonly Template<FishRecordElement> Column = new(
        "ranks/fish-record",
        ui =>
        {
            ui.Place(Centre(184, 160));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var chosen = button.Box(Fill.Inset(3, 3, 3, 3), Skin.Sun with { A = .16f });
            (chosen.Radius, chosen.Border, chosen.BorderColour, chosen.CatchesPointer) = (24, 5, Skin.Sun, false);
            return new()
            {
                button = button,
                fishIcon = button.Image(Top(100).Inset(12, 10, 12, 0)),
                nameText = button.Phrase(Bottom(40).Inset(10, 0, 10, 10), Skin.Text.Value.Sized(26).Edged()),
                shownStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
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
        var fish = newModel.Record.Fish.Fish;
        fishIcon.Setup(fish.AssetModel?.ToDefaultEntry());
        nameText.Setup(fish.TranslationId);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Shown, shown => shownStateSwitch.Show(shown == Model.Record.Fish.Fish.Id));
    }
}
