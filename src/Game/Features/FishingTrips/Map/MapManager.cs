namespace Tarnhook.Features.FishingTrips;

/// <summary>For developers: the boat is there at once, whatever stands in the way. The same for all maps.</summary>
public sealed class MapDebugSettings : UpdatableModel
{
    public bool InstantTravel { get; private set; }

    public void SetInstantTravel(bool isActive)
    {
        InstantTravel = isActive;
        NotifyChanged();
    }
}

/// <summary>One map, from its pictures to its end.</summary>
public sealed class MapManager(MapDebugSettings debugSettings)
{
    readonly CancellationTokenSource cancellationTokenSource = new();
    MapModel? mapModel;
    MapAssetController? mapAssetController;
    PathFindingHelper? paths;
    MapMainTargetNeighbourSystem? range;

    /// <summary>What the map and its window say to each other.</summary>
    public MapProtocol Protocol { get; } = new();

    /// <summary>None before it is loaded, and when it is closed.</summary>
    public FishingTripScene? Scene { get; private set; }

    public bool IsInRangeOfMainTarget => range is { IsInRange: true };

    /// <returns>Whether it was closed meanwhile, and whether there is a map now.</returns>
    public async Task<(bool IsCancelled, bool IsLoaded)> LoadDependencies(
        FishingTripEventModel trip,
        FishingTripTargetsModel targets,
        FishingTripRewardsModel rewards
    )
    {
        var token = cancellationTokenSource.Token;
        mapModel = new(trip, targets, rewards);
        mapAssetController = new(mapModel.Content);
        if (!await mapAssetController.Load(token) || token.IsCancellationRequested)
            return (token.IsCancellationRequested, false);
        paths = new(mapModel);
        Scene = FishingTripScene.Make(mapModel, paths, Protocol, mapAssetController);
        range = new(mapModel, paths, Protocol);
        if (!Config.ProductionEnvironment)
        {
            debugSettings.Register(ApplyDebugSettings);
            ApplyDebugSettings();
        }
        return (false, true);
    }

    void ApplyDebugSettings()
    {
        paths?.DebugSetInstantTravel(debugSettings.InstantTravel);
        Scene?.Movement.InstantTravel = debugSettings.InstantTravel;
    }

    public void Close()
    {
        cancellationTokenSource.Cancel();
        debugSettings.Unregister(ApplyDebugSettings);
        Scene?.Node.DestroyNow();
        Scene = null;
        mapAssetController?.Unload();
        mapModel?.Dispose();
        Protocol.Clear();
    }
}
