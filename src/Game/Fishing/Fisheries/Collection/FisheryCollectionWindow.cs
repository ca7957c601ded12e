using System.Numerics;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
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
        // Whoever has come from the album goes back to it.
        if (states.GoBackTo<LuresAlbumWindowState>() is { } album)
        {
            album.ForceChangeFishery(fishery);
            return;
        }
        Context.BackToMainScreen();
        // Where the player is already, his own lure stays on the line.
        var lure = fishery == Model.InitialFishery ? null : fishery.BasicLure;
        Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, startFromTop: false));
    }
}

/// <summary>A chart with a picture of each water; the boat lies where the player is.</summary>
public sealed class FisheryCollectionWindow : TkMainView<FisheryCollectionModel>
{
    /// <summary>So many find room beside each other; of more the chart goes on at its right.</summary>
    const int Room = 8;
    const float Margin = .136f;

    /// <summary>By turns above and below, and none quite as high as the next.</summary>
    static readonly float[] heights = [.33f, .7f, .31f, .67f, .34f, .69f, .28f, .71f];

    public required ScrollArea scroll;
    public required MapSheet sheet;

    /// <summary>How many of them are open.</summary>
    public required Label fisheryAmountLabel;

    readonly List<FisheryThumbnailView> pictures = [];

    public OrderedDelegate<FisheryModel> FisherySelected { get; } = new();

    public void Show(IReadOnlyList<FisheryGroupModel> groups, FisheryModel? current)
    {
        foreach (var old in pictures)
            old.Node.Parent!.Destroy();
        pictures.Clear();
        // In the order of the journey; those that come and go lie beside the way, and so last.
        var waters = groups
            .SelectMany(group => group.Fisheries.Select(fishery => (Fishery: fishery, Group: group)))
            .OrderBy(each => each.Fishery.Type == FisheryType.SEASONAL)
            .ToList();
        var wide = Math.Max(1, waters.Count / (float)Room);
        scroll.Content.AnchorBetween(0, wide);
        Vector2[] places =
        [
            .. waters.Select(
                (_, i) =>
                    new Vector2(
                        (Margin + (1 - 2 * Margin) * i * wide / Math.Max(1, waters.Count - 1)) / wide,
                        heights[i % heights.Length]
                    )
            ),
        ];
        sheet.Show([.. waters.Zip(places, (water, at) => PlaceOf(water.Fishery, at))]);
        foreach (var ((fishery, group), at) in waters.Zip(places))
        {
            var isHere = fishery == current;
            var point = scroll.Content.Child(Spot(at.X, 1 - at.Y, 0, 0), fishery.Id);
            var picture = (isHere ? FisheryThumbnails.Here : FisheryThumbnails.OnMap).Make(point);
            picture.Hint = fishery.Type == FisheryType.SEASONAL ? group.Header.hintTextPhrasel : null;
            var isFeatured = group.IsFeatured && fishery == group.Fisheries[0];
            var entry = isFeatured ? new FeaturedFisheryWrapperModel(fishery) : new FisheryWrapperModel(fishery);
            if (isHere)
                entry.Select();
            picture.Setup(entry);
            picture.Picked = picked => FisherySelected.Invoke(picked.Fishery);
            pictures.Add(picture);
        }
        var all = waters.Select(water => water.Fishery).Where(fishery => fishery.IsActive).ToList();
        fisheryAmountLabel.Text = Phrasel.GetPhrasel(
            "fishery_collection_open",
            all.Count(fishery => fishery.IsUnlocked),
            all.Count
        );
    }

    static MapSheet.Place PlaceOf(FisheryModel fishery, Vector2 at) =>
        new(at, !FisheryElements.Of(fishery.SmallIcon?.DefaultModel.BundleName ?? "").IsOpenSea, fishery.IsUnlocked);

    [Window(typeof(FisheryCollectionWindowState))]
    public static readonly Template<FisheryCollectionWindow> Window = new(
        "fisheries/collection",
        ui =>
        {
            var frame = ui.FullWindow("fishery_collection_title", Ground.Wood);
            var chart = frame.Ground.Node.Stage().Scroll(Fill, horizontal: true);
            // A chart is no text: it is the same in every language.
            chart.Content.KeepsSides = true;
            return new()
            {
                closeButton = frame.Close,
                scroll = chart,
                sheet = chart.Content.Child(Fill, "Sheet").Add(new MapSheet()),
                // A title may be long.
                fisheryAmountLabel = frame.Stage.Text(
                    Spot(0, 1, 420, 40).Inset(138, 98, 0, 0),
                    Skin.Text.Value.Sized(36).Edged().ToLeft
                ),
            };
        }
    )
    {
        Open = Examples.Window<FisheryCollectionWindowState, FisheryCollectionModel>(game =>
            new([.. game.FisheryManager.ActiveFisheries], game.FisheryManager.CurrentFisheryModel)
        ),
    };
}
