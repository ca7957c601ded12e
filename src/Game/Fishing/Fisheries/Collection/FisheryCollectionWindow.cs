using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <param name="Fisheries">The pages of the album.</param>
/// <param name="InitialFishery">The page that the player comes from.</param>
public sealed record FisheryCollectionModel(IReadOnlyList<FisheryModel> Fisheries, FisheryModel? InitialFishery)
    : IModel;

/// <summary>All waters at once. Choosing one opens the album there.</summary>
public sealed class FisheryCollectionWindowState
    : BaseWindowState<
        FisheryCollectionWindowState,
        FisheryCollectionController,
        FisheryCollectionWindow,
        FisheryCollectionModel,
        TarnhookContext
    >;

/// <inheritdoc cref="FisheryCollectionWindowState"/>
public sealed class FisheryCollectionController
    : BaseMainController<FisheryCollectionWindow, FisheryCollectionModel, TarnhookContext>
{
    List<FisheryGroupModel> groups = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        groups = FisheryGroupModel.Of(Model.Fisheries);
        View.Show(groups, Model.InitialFishery);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FisherySelected, OpenCardAlbum);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // Their waters live longer than this window.
        foreach (var group in groups)
            group.Notification.Clear();
    }

    void OpenCardAlbum(FisheryModel fishery)
    {
        var states = Context.Game.GameStateMachine;
        if (states.TryGetState<LuresAlbumWindowState>(out var album))
        {
            album!.ForceChangeFishery(fishery);
            states.PopManyStates(state => state is LuresAlbumWindowState);
            return;
        }
        Context.BackToMainScreen();
        Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(fishery.BasicLure, startFromTop: false));
    }
}

/// <inheritdoc cref="FisheryCollectionWindowState"/>
public sealed class FisheryCollectionWindow : TkMainView<FisheryCollectionModel>
{
    public required ViewContainer fisheries;
    public required ListTabs groupSelection;

    /// <summary>How many of them are open.</summary>
    public required Label fisheryAmountLabel;

    public OrderedDelegate<FisheryModel> FisherySelected { get; } = new();

    public void Show(IReadOnlyList<FisheryGroupModel> groups, FisheryModel? current)
    {
        List<Adapter> adapters = [];
        List<ListPart> parts = [];
        foreach (var group in groups)
        {
            parts.Add(
                new(
                    group.TitleId,
                    Phrasel.GetPhrasel(group.TitleId),
                    adapters.Sum(adapter => adapter.Count),
                    group.Notification
                )
            );
            adapters.Add(new TkUniformListAdapter<FisheryGroupHeaderModel>(FisheryGroupHeaders.Wide, [group.Header]));
            var featured = group.IsFeatured ? 1 : 0;
            if (group.IsFeatured)
                adapters.Add(
                    Tiles(FisheryThumbnails.Featured, [new FeaturedFisheryWrapperModel(group.Fisheries[0])], current)
                );
            adapters.Add(
                Tiles(
                    FisheryThumbnails.Large,
                    group.Fisheries.Skip(featured).Select(fishery => new FisheryWrapperModel(fishery)),
                    current
                )
            );
        }
        fisheries.Setup(CompoundAdapter.Concatenate([.. adapters]));
        groupSelection.Setup(parts);
        var all = groups.SelectMany(group => group.Fisheries).Where(fishery => fishery.IsActive).ToList();
        fisheryAmountLabel.Text = Phrasel.GetPhrasel(
            "fishery_collection_open",
            all.Count(fishery => fishery.IsUnlocked),
            all.Count
        );
    }

    Adapter Tiles(Template<FisheryThumbnailView> tile, IEnumerable<FisheryWrapperModel> entries, FisheryModel? current)
    {
        var all = entries.ToList();
        all.Find(entry => entry.Fishery == current)?.Select();
        return new TkUniformListAdapter<FisheryWrapperModel>(tile, all).WithPreSetupAction(element =>
            ((FisheryThumbnailView)element).Picked = entry => FisherySelected.Invoke(entry.Fishery)
        );
    }

    [Window(typeof(FisheryCollectionWindowState))]
    public static readonly Template<FisheryCollectionWindow> Window = new(
        "fisheries/collection",
        ui =>
        {
            var frame = ui.FullWindow("fishery_collection_title");
            var list = frame.Room.List(Fill.Inset(0, 92, 0, 0), Flow.Wrap(14, 18));
            var anchor = list.Add(new ViewContainerAnchor { Pivot = new(.5f, 1), Target = new(.5f, 1) });
            anchor.Container = list;
            var tabs = frame.Room.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f));
            return new()
            {
                closeButton = frame.Close,
                fisheries = list,
                groupSelection = tabs.Node.Add(new ListTabs { Tabs = tabs, List = anchor }),
                fisheryAmountLabel = frame.Room.Text(Spot(1, 1, 620, 76).Inset(0, 0, 12, 0), Skin.Text.Label.ToRight),
            };
        }
    )
    {
        Open = Examples.Window<FisheryCollectionWindowState, FisheryCollectionModel>(game =>
            new([.. game.FisheryManager.ActiveFisheries], game.FisheryManager.CurrentFisheryModel)
        ),
    };
}
