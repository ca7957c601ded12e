using Tarnhook.Assets;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>
/// Another water, and other gear in the player's hand, until this is disposed: then his own come back. Whoever has asked
/// for it gives it back, whatever happens.
/// </summary>
public sealed class TemporaryFishery : IDisposable
{
    Action? end;

    internal TemporaryFishery(FisheryAssetsContentModel assets, Action end) => (Assets, this.end) = (assets, end);

    internal FisheryAssetsContentModel Assets { get; }

    public void Dispose()
    {
        var run = end;
        end = null;
        run?.Invoke();
    }
}

/// <summary>A window set in a water of its own: whatever opens above it is there, too.</summary>
interface IAtWater
{
    /// <summary>Any picture of it; none for that where the player is.</summary>
    AssetBundleEntryModel? Water { get; }
}

// A water that a feature shows for a while. The server knows nothing of it.
public partial class FisheryManager
{
    TemporaryFishery? temporary;

    public bool TemporaryFisheryEnabled => temporary is not null;

    /// <summary>The folder with the pictures of the water that the player sees: of this one, of a window, or his own.</summary>
    public string? WaterInSight =>
        (
            temporary?.Assets.Model
            ?? Game.GameStateMachine.States.OfType<IAtWater>().LastOrDefault()?.Water
            ?? CurrentFisheryModel?.SmallIcon
        )
            ?.DefaultModel
            .BundleName;

    /// <summary>Such a water has come into the picture.</summary>
    public OrderedDelegate TemporaryFisheryChanged { get; } = new();

    /// <summary>Ends when the water is shown. A second one takes the place of the first.</summary>
    /// <param name="rod">None for the player's own, as with lure and line.</param>
    public async Task<TemporaryFishery> ShowTemporaryFishery(
        FisheryAssetsContentModel assets,
        AssetBundleEntryModel? rod = null,
        AssetBundleEntryModel? lure = null,
        AssetBundleEntryModel? line = null
    )
    {
        TemporaryFishery? mine = null;
        mine = temporary = new(assets, () => End(mine!));
        try
        {
            if (rod is not null || lure is not null || line is not null)
                Game.EquipmentManager.ForceEquipment(rod, lure, line);
            await (Showing = Show(assets, () => temporary == mine));
            if (temporary == mine)
                TemporaryFisheryChanged.Invoke();
        }
        catch
        {
            mine.Dispose();
            throw;
        }
        return mine;
    }

    /// <summary>The same for who has no fight that ends with it: lasts until <see cref="CleanupTemporaryFishery"/>.</summary>
    public void ShowTemporaryFisheryAndDownloadAssets(
        FisheryAssetsContentModel assets,
        bool showThrobber,
        Action? onDone = null
    )
    {
        MainThread.Forget(Run());

        async Task Run()
        {
            if (showThrobber)
                Game.LegacyWindowManager.ShowThrobber();
            try
            {
                await ShowTemporaryFishery(assets);
            }
            finally
            {
                if (showThrobber)
                    Game.LegacyWindowManager.HideThrobber();
            }
            onDone?.Invoke();
        }
    }

    public void CleanupTemporaryFishery() => temporary?.Dispose();

    void End(TemporaryFishery over)
    {
        if (temporary != over)
            return;
        temporary = null;
        Game.EquipmentManager.OnEquipmentForceUpdate();
        ForceChangeCurrentFishery();
    }
}
