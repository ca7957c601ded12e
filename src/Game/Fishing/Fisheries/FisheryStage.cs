using Tarnhook.Loading;
using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The fishery behind all windows. A new one is made ready out of sight before the old one goes.</summary>
public sealed class FisheryStage : Component, IFisheryScenes
{
    // Not made inactive: all layers would have to be painted anew when it comes back.
    readonly CanvasGroup curtain = new();
    string wanted = "";

    public bool Visible
    {
        get => curtain.Alpha > 0;
        set => curtain.Alpha = value ? 1 : 0;
    }

    public FisheryScene? Scene { get; private set; }
    public Tackle? Tackle { get; private set; }

    public static FisheryStage Make(INode parent)
    {
        var node = new Node("fisheryScene");
        node.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        node.Add(new Canvas { Order = -100 });
        var stage = node.Add(new FisheryStage());
        node.SetParent(parent);
        return stage;
    }

    protected override void WhenBuilt() => this.Add(curtain);

    public async Task Show(FisheryAssetsContentModel assets)
    {
        var bundle = wanted = assets.Model?.DefaultModel.BundleName ?? "";
        // What is loaded beforehand costs no time when the scene is made.
        var pictures = FisheryScenes.Read(bundle);
        await pictures;
        try
        {
            // The player may have gone on to another water meanwhile.
            if (!IsDestroyed && bundle == wanted)
                Open(bundle);
        }
        finally
        {
            await FisheryScenes.Release(pictures);
        }
    }

    void Open(string bundle)
    {
        var old = Scene;
        Scene = FisheryScenes.Of(bundle).Make(Node);
        Tackle = Scene.Node.Add(new Tackle { Scene = Scene });
        old.Live?.Node.Destroy();
    }
}
