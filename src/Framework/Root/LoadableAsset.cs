using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>Shows the asset of an entry on the component beside it, and gives back what it showed before.</summary>
/// <remarks>A load that has been overtaken by a newer entry is not shown.</remarks>
public abstract class BaseLoadableAsset<T1, T2> : BaseUpdatable<ILoadEntry?>, ILoadable
    where T1 : class
    where T2 : class
{
    ILoadEntry? currentEntry;
    ILoadEntry? nextEntry;

    public event Action? OnLoadComplete;

    public bool IsLoaded { get; private set; }
    public virtual T1? Component => this.Get<T1>();

    public async Task Load()
    {
        if (nextEntry is { } entry && entry.IsValid())
            await Load(entry);
        else
        {
            UnloadCurrent();
            IsLoaded = true;
            nextEntry = null;
        }
        OnLoadComplete?.Invoke();
    }

    public virtual void ForceUnload()
    {
        UnloadCurrent();
        nextEntry = null;
        OnLoadComplete = null;
    }

    /// <summary>Shows an asset that is there already.</summary>
    public virtual void Setup(T2? asset)
    {
        UnloadCurrent();
        OnLoaded(asset);
        OnLoadComplete?.Invoke();
    }

    public bool IsCurrentAssetDifferent(ILoadEntry? entry) => !Equals(entry, currentEntry);

    protected override void OnModelUpdated(ILoadEntry? loadEntry)
    {
        // It is on its way already.
        if (loadEntry is not null && Equals(loadEntry, nextEntry))
            return;
        if ((loadEntry, nextEntry, currentEntry) is (null, null, null))
        {
            OnFinishLoading();
            return;
        }
        nextEntry = loadEntry;
        if (currentEntry is null || !Equals(currentEntry, loadEntry))
        {
            MainThread.Forget(Load());
            return;
        }
        // What is shown is wanted again, before another had taken its place.
        nextEntry = null;
        IsLoaded = true;
        OnFinishLoading();
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        ForceUnload();
    }

    protected virtual void OnBeforeUnload() { }

    protected virtual void OnStartLoading() { }

    protected virtual void OnFinishLoading() { }

    protected abstract void OnLoaded(T2? source);

    /// <summary>There is no such asset: what was shown before stays.</summary>
    protected virtual void OnNotLoaded() { }

    async Task Load(ILoadEntry entry)
    {
        IsLoaded = false;
        OnStartLoading();
        var result = await Asset.LoadAssetAsync<T2>(entry);
        if (!Equals(nextEntry, entry) || IsDestroyed)
        {
            // A newer entry has taken its place: what has come is not wanted any more.
            if (result.Success)
                GiveBack(entry);
            return;
        }
        IsLoaded = true;
        nextEntry = null;
        if (!result.Success)
        {
            OnNotLoaded();
            return;
        }
        UnloadCurrent();
        currentEntry = entry;
        OnLoaded(result.Asset);
        OnFinishLoading();
    }

    void UnloadCurrent()
    {
        if (currentEntry is not { } entry)
            return;
        OnBeforeUnload();
        currentEntry = null;
        GiveBack(entry);
    }

    /// <summary>A template is no file. What is held at its path is the picture that others show.</summary>
    static void GiveBack(ILoadEntry entry)
    {
        if (typeof(T2) != typeof(ITemplate))
            Asset.UnloadAsset(entry);
    }
}

/// <summary>Shows a picture by its entry.</summary>
public class LoadableImage : BaseLoadableAsset<Picture, Art>
{
    const float FadeSeconds = 0.5f;

    Sequence? tweenObject;

    public bool fadeIn;

    /// <summary>The old picture stays until the new one is there.</summary>
    public bool showImageDuringLoading;

    public Art? Sprite => Component?.Art;
    public Colour Color
    {
        get => Component?.Tint ?? Colour.White;
        set
        {
            if (Component is { } picture)
                picture.Tint = value;
        }
    }

    public void ForceSetSpriteAndUnload(Art? sprite)
    {
        ForceUnload();
        if (Component is not { } picture)
            return;
        picture.On = true;
        picture.Art = sprite;
    }

    protected override void WhenBuilt()
    {
        if (Component is null)
            Node.Add(new Picture { Mode = PictureMode.Contain });
        base.WhenBuilt();
    }

    protected override void OnStartLoading()
    {
        if (!showImageDuringLoading && Component is { } picture)
            picture.On = false;
    }

    protected override void OnFinishLoading()
    {
        if (Component is { } picture)
            picture.On = picture.Art is not null;
    }

    protected override void OnLoaded(Art? source)
    {
        if (Component is not { } picture)
            return;
        picture.Art = source;
        picture.On = source is not null;
        if (!fadeIn)
            return;
        tweenObject.Live?.Kill();
        tweenObject = Sequence.Run(
            picture,
            Step.Value(0, 1, FadeSeconds, a => picture.Tint = picture.Tint with { A = a })
        );
    }

    protected override void OnBeforeUnload()
    {
        if (Component is { } picture)
            picture.Art = null;
    }

    protected override void WhenDisabled()
    {
        // Or it would be half faded for good.
        tweenObject.Live?.Complete();
        base.WhenDisabled();
    }
}

/// <summary>
/// Paints the visual beside it with a material, by its entry. The processor alone shows it plainly: it would take longer for
/// that than a frame has.
/// </summary>
public class LoadableImageMaterial : BaseLoadableAsset<Visual, Material>
{
    /// <summary>Else somebody else does something with it.</summary>
    public bool autoSetMaterial = true;

    public event Action? OnLoadFailed;
    public event Action? OnLoadSuccess;

    public Material? LoadedMaterial { get; private set; }

    /// <summary>One of the two is called, once.</summary>
    public void Setup(ILoadEntry? entry, Action? onSuccess, Action? onFail)
    {
        (OnLoadSuccess, OnLoadFailed) = (onSuccess, onFail);
        Setup(entry);
    }

    protected override void OnLoaded(Material? source)
    {
        Show(source);
        Tell(source is null ? OnLoadFailed : OnLoadSuccess);
    }

    protected override void OnNotLoaded() => Tell(OnLoadFailed);

    protected override void OnBeforeUnload() => Show(null);

    void Show(Material? material)
    {
        LoadedMaterial = material;
        if (autoSetMaterial)
            Component?.Effect = Screen.HasCard ? material?.Effect : null;
    }

    void Tell(Action? listeners)
    {
        (OnLoadSuccess, OnLoadFailed) = (null, null);
        listeners?.Invoke();
    }
}

/// <summary>Gives a picture, by its entry, to the material of the visual beside it.</summary>
public class LoadableImageMaterialTexture : BaseLoadableAsset<Visual, Art>
{
    public string textureName = "_MainTex";

    /// <inheritdoc cref="LoadableImageMaterial.autoSetMaterial"/>
    public bool autoSetTexture = true;

    public Art? LoadedTexture { get; private set; }

    protected override void OnLoaded(Art? source)
    {
        LoadedTexture = source;
        if (autoSetTexture && source is not null)
            Component?.Effect?.Set(textureName, source);
    }

    protected override void OnBeforeUnload() => LoadedTexture = null;
}

/// <summary>Puts a copy of a template here, by its entry.</summary>
public class RawLoadablePrefab : BaseLoadableAsset<INode, ITemplate>
{
    ITemplate? currentPrefab;
    Component? instance;

    public Node? CurrentPrefabInstance => instance.Live?.Node;
    public override INode Component => this;

    public override void ForceUnload()
    {
        base.ForceUnload();
        DestroyInstance();
    }

    protected override void OnBeforeUnload() => DestroyInstance();

    protected override void OnLoaded(ITemplate? source)
    {
        if (ReferenceEquals(source, currentPrefab) && instance.Live is not null)
            return;
        DestroyInstance();
        currentPrefab = source;
        instance = source?.Make(this);
    }

    void DestroyInstance()
    {
        instance.Live?.Node.Destroy();
        instance = null;
        currentPrefab = null;
    }
}
