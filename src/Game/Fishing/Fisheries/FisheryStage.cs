using Tarnhook.Loading;
using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The fishery behind all windows. A new one is made ready out of sight before the old one goes.</summary>
public sealed class FisheryStage : Component, IFisheryScenes
{
    // Not made inactive: all layers would have to be painted anew when it comes back.
    readonly CanvasGroup curtain = new();

    /// <summary>Seconds in which spray hides the old water, and clears before the new one.</summary>
    const float Leaving = .3f;
    const float Arriving = .9f;

    static readonly Colour Spray = Colour.Hex("#CFE8E6");
    Box spray = null!;

    /// <summary>Behind a window: the arrival is still to be seen.</summary>
    bool hasTravelled;
    string wanted = "";

    public bool Visible
    {
        get => curtain.Alpha > 0;
        set
        {
            if (value && !Visible && hasTravelled)
                Arrive();
            curtain.Alpha = value ? 1 : 0;
        }
    }

    public FisheryScene? Scene { get; private set; }
    public Tackle? Tackle { get; private set; }

    /// <summary>The next water lies in the same light.</summary>
    public bool IsGolden
    {
        get;
        set
        {
            field = value;
            Scene?.IsGolden = value;
        }
    }

    public static FisheryStage Make(INode parent)
    {
        var node = new Node("fisheryScene");
        node.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        node.Add(new Canvas { Order = -100 });
        var stage = node.Add(new FisheryStage());
        node.SetParent(parent);
        return stage;
    }

    protected override void WhenBuilt()
    {
        this.Add(curtain);
        var over = Node.Child(At.Fill, "Spray");
        // Above every water, below all windows.
        over.Add(new Canvas { Own = true, Order = -99 });
        spray = over.Add(new Box { CatchesPointer = false });
        over.Active = false;
    }

    public async Task Show(FisheryAssetsContentModel assets)
    {
        var bundle = wanted = assets.Model?.DefaultModel.BundleName ?? "";
        // What is loaded beforehand costs no time when the scene is made.
        var pictures = FisheryScenes.Read(bundle);
        await pictures;
        try
        {
            // The player may have gone on to another water meanwhile.
            if (!IsDestroyed && bundle == wanted && Scene is { } old && old.Bundle != bundle)
            {
                hasTravelled = true;
                if (Visible)
                    await Leave();
            }
            if (IsDestroyed || bundle != wanted)
                return;
            Open(bundle);
            if (Visible && hasTravelled)
                Arrive();
        }
        finally
        {
            await FisheryScenes.Release(pictures);
        }
    }

    /// <summary>One goes there by boat.</summary>
    Task Leave()
    {
        spray.Node.Active = true;
        Sequence.Run(spray, Step.Value(0, 1, Leaving, Hide));
        return Frames.Seconds(Leaving);
    }

    void Arrive()
    {
        hasTravelled = false;
        spray.Node.Active = true;
        Hide(1);
        Sound.PlaySmall("boat-arrives");
        Sequence.Run(
            spray,
            Step.Value(1, 0, Arriving, Hide, Curve.EaseInOut),
            Step.Call(() => spray.Node.Active = false)
        );
    }

    void Hide(float share) => spray.Tint = Spray with { A = share };

    void Open(string bundle)
    {
        var old = Scene;
        Scene = FisheryScenes.Of(bundle).Make(Node);
        Scene.IsGolden = IsGolden;
        Tackle = Scene.Node.Add(new Tackle { Scene = Scene });
        old.Live?.Node.Destroy();
    }
}
