using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Where things live that are seen only as pictures. It is on no canvas, so nothing of it shows by itself.</summary>
public sealed class OffscreenRenderer : Component
{
    static OffscreenRenderer? instance;

    public static OffscreenRenderer Instance =>
        instance.Live ?? (instance = SceneTree.Top.Child("Off screen").Add(new OffscreenRenderer()));

    /// <summary>A copy of the template that moves on its own, as large as the picture it is for.</summary>
    public Node Register(ITemplate template, float width, float height)
    {
        var node = template.Make(this).Node;
        node.Place(Centre(Math.Max(1, width), Math.Max(1, height)));
        return node;
    }

    public void Unregister(Node? registered) => registered.Live?.Destroy();
}

/// <summary>Shows a template by its entry as if it were a picture: it can be tinted, faded and greyed as a whole.</summary>
public sealed class LoadablePrefabImage : BaseLoadableAsset<LiveArt, ITemplate>
{
    public Node? ObjectInstance { get; private set; }

    public override void ForceUnload()
    {
        base.ForceUnload();
        LetGo();
    }

    protected override void WhenBuilt()
    {
        if (Component is null)
            Node.Add(new LiveArt { CatchesPointer = false });
        base.WhenBuilt();
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        ObjectInstance?.Active = true;
    }

    // What nobody sees need not move.
    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        ObjectInstance?.Active = false;
    }

    protected override void WhenResized()
    {
        if (ObjectInstance is { } shown)
            shown.SetSize(Node.Size.X, Node.Size.Y);
    }

    /// <summary>What was there before is not taken for what is to come, also when that never does.</summary>
    protected override void OnStartLoading() => Component?.On = false;

    protected override void OnFinishLoading() => Component?.On = ObjectInstance is not null;

    protected override void OnBeforeUnload() => LetGo();

    protected override void OnLoaded(ITemplate? source)
    {
        LetGo();
        if (source is null || Component is not { } picture)
            return;
        ObjectInstance = OffscreenRenderer.Instance.Register(source, Node.Size.X, Node.Size.Y);
        // It may come while nobody looks.
        ObjectInstance.Active = this.Running;
        (picture.Source, picture.On) = (ObjectInstance, true);
    }

    void LetGo()
    {
        if (Component is { } picture)
            picture.Source = null;
        if (ObjectInstance is { } gone)
            OffscreenRenderer.Instance.Unregister(gone);
        ObjectInstance = null;
    }
}
