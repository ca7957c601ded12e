using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What the album opens with. Without a lure it shows the one on the line.</summary>
public sealed class LuresAlbumWindowModel : IModel
{
    public LuresAlbumWindowModel()
        : this(null, false) { }

    public LuresAlbumWindowModel(bool startFromTop) => StartFromTop = startFromTop;

    public LuresAlbumWindowModel(LureModel? lureModel, bool startFromTop)
    {
        LureModel = lureModel;
        StartFromTop = startFromTop;
        CollectionsEnabled = LiveContent.Settings.FisheryCollectionEnabled;
    }

    public LureModel? LureModel { get; }

    /// <summary>Begins with the first fishery of the list, not with the lure's.</summary>
    public bool StartFromTop { get; }
    public Predicate<LureModel> FilterLures { get; set; } = AcceptAllLures;
    public bool CollectionsEnabled { get; set; } = true;

    static bool AcceptAllLures(LureModel lure) => true;
}

/// <summary>The services of the album.</summary>
public sealed class LuresAlbumContext : TarnhookContext;

/// <summary>All lures of all fisheries: to look at, to make better, and to go fishing with.</summary>
public sealed class LuresAlbumWindowState
    : BaseWindowState<
        LuresAlbumWindowState,
        LuresAlbumMainController,
        LuresAlbumMainView,
        LuresAlbumWindowModel,
        LuresAlbumContext
    >
{
    /// <summary>Shows another fishery as soon as the album is on top again.</summary>
    public void ForceChangeFishery(FisheryModel fishery) => Controller.ForceChangeFisheryOnResume(fishery);
}
