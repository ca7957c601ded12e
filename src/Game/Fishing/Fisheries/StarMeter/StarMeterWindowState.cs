using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <param name="InitialFishery">Shown first; else the first of the list.</param>
/// <param name="Collection">In the order of the list.</param>
public sealed record StarMeterStateModel(FisheryModel? InitialFishery, List<StarMeterModel> Collection) : IModel
{
    /// <summary>What waits there is taken as the window opens.</summary>
    public bool TakesPrizes { get; init; }

    public StarMeterModel? First =>
        Collection.Find(meter => meter.Fishery == InitialFishery) ?? Collection.FirstOrDefault();
}

/// <summary>The services of the window with the stars.</summary>
public sealed class StarMeterContext : TarnhookContext
{
    /// <summary>Those whose details have come since the window was asked for.</summary>
    public HashSet<StarMeterModel> Loaded { get; } = [];
}

/// <summary>The stars that the player has won in each fishery, and what the next ones bring.</summary>
public sealed class StarMeterWindowState
    : BaseWindowState<
        StarMeterWindowState,
        StarMeterWindowController,
        StarMeterWindow,
        StarMeterStateModel,
        StarMeterContext
    >
{
    public override bool LoadingRequired => true;

    /// <summary>Of its sea and of its fish. The window finds them here, and takes them for itself.</summary>
    readonly List<Art> pictures = [];

    /// <summary>Nobody looks at an empty sea: the window comes with its stars and its fish.</summary>
    protected override async Task<bool> LoadDependencies()
    {
        if (StateModel.First is not { } meter || !await Context.Game.StarMeterManager.GetDetails(meter))
            return true;
        Context.Loaded.Add(meter);
        var paths = meter
            .Fish.Select(each => each.Fish.AssetModel?.ToDefaultEntry().Path ?? "")
            .Append($"{meter.Fishery.SmallIcon?.DefaultModel.BundleName}/deep");
        // On a busy machine they take seconds, in which nothing else tells that the press was heard.
        Context.Game.LegacyWindowManager.ShowThrobber();
        try
        {
            var read = await Task.WhenAll(
                paths.Where(AssetFiles.Exists).Select(path => AssetFiles.LoadAsync<Art>(path))
            );
            pictures.AddRange(read.OfType<Art>());
        }
        finally
        {
            Context.Game.LegacyWindowManager.HideThrobber();
        }
        if (IsDestroyed)
            ReleasePictures();
        return true;
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        ReleasePictures();
    }

    void ReleasePictures()
    {
        foreach (var picture in pictures)
            AssetFiles.Release(picture);
        pictures.Clear();
    }
}
