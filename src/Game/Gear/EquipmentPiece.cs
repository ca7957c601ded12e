using Tarnhook.Rendering;

namespace Tarnhook.Gear;

/// <summary>The picture of one piece of the equipment. The last one that was asked for counts.</summary>
sealed class EquipmentPiece
{
    readonly OrderedDelegate loadedOnce = new OrderedDelegate().WithMode(OrderedDelegateMode.Clear);
    int request;

    public Art? Art { get; private set; }
    public bool IsLoaded { get; private set; }

    /// <summary>Calls back once, at once if the piece is there.</summary>
    public void WhenLoaded(Action callback)
    {
        if (IsLoaded)
            callback();
        else
            loadedOnce.Add(callback);
    }

    /// <summary>
    /// False when another one was asked for meanwhile. A picture that is missing ends the wait all the same: fishing with
    /// a rod that nobody sees is better than none.
    /// </summary>
    public async Task<bool> Load(string? path)
    {
        var mine = ++request;
        IsLoaded = false;
        var art = string.IsNullOrEmpty(path) ? null : await AssetFiles.LoadAsync<Art>(path);
        if (art is not null)
            await PictureSteps.Prepare(art);
        if (mine != request)
        {
            if (art is not null)
                AssetFiles.Release(art);
            return false;
        }
        var old = Art;
        Art = art;
        if (old is not null)
            AssetFiles.Release(old);
        IsLoaded = true;
        loadedOnce.Invoke();
        return true;
    }

    public void Release()
    {
        request++;
        if (Art is { } art)
            AssetFiles.Release(art);
        (Art, IsLoaded) = (null, false);
    }
}
