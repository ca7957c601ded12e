using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>What is known of the thing that is shown.</summary>
public enum ModelLook
{
    Shown,

    /// <summary>Never caught yet: only its shape.</summary>
    NotCaught,
    Locked,

    /// <summary>Not caught yet, but one sees its colours through a thin mist.</summary>
    Misty,
}

/// <summary>
/// Shows a fish, a lure, a rod or another thing as if it could be held: it moves, and turns when it is dragged.
/// </summary>
public sealed class ModelDisplay : Component, IDragBegin, IDrag, IDragEnd, IPointerClick, IWindowPoolPart
{
    const float DegreesForUnit = .35f;
    static readonly PaintEffect Shape = PaintEffect.Silhouette(Colour.Hex("#0B3342"));

    static readonly float[] mist = [.84f, 0, 0, 0, .05f, 0, .84f, 0, 0, .06f, 0, 0, .84f, 0, .07f, 0, 0, 0, .94f, 0];
    static readonly PaintEffect Mist = PaintEffect.Blend(SKBlendMode.SrcOver, mist);
    static readonly SKColorFilter MistOnSkin = SKColorFilter.CreateColorMatrix(mist);

    static readonly PaintEffect Shade = PaintEffect.Silhouette(Colour.Hex("#061A23"));

    FishView fish = null!;
    Picture picture = null!;
    Art? art;
    Material? material;
    CancellationTokenSource? loading;
    Routine? motion;
    Particles? bubbles;
    bool isPassing;

    /// <summary>It was pressed, not dragged.</summary>
    public event Action? Tapped;

    /// <summary>How fast it swims while nothing happens.</summary>
    public float Calm { get; set; } = .5f;

    /// <summary>The player may turn it.</summary>
    public bool CanTurn { get; set; } = true;

    /// <summary>The colour of the light on it, as of the water that it swims in.</summary>
    public Colour Ambient
    {
        get;
        set => field = fish.Tint = picture.Tint = value;
    } = Colour.White;

    /// <summary>Hangs on a line by its mouth.</summary>
    public bool Hanging
    {
        get => fish.Hanging;
        set => fish.Hanging = value;
    }

    /// <summary>Degrees about the upright axis: 0 looks left, 180 right.</summary>
    public float Yaw
    {
        get => fish.Yaw;
        set
        {
            fish.Yaw = value;
            picture.FlipX = MathF.Abs(MathF.IEEERemainder(value, 360)) > 90;
        }
    }

    public ModelLook Look
    {
        get;
        set
        {
            field = value;
            picture.Effect = value switch
            {
                ModelLook.NotCaught => Shape,
                ModelLook.Locked => Shade,
                ModelLook.Misty => Mist,
                _ => material?.Effect,
            };
            // One sees it swim through the mist for as long as one likes.
            var isMisty = value == ModelLook.Misty;
            (fish.Effect, fish.Veil) = (isMisty ? null : picture.Effect, isMisty ? MistOnSkin : null);
        }
    }

    /// <summary>Loads and shows what the entry names; false when it is not there, or something else was wanted meanwhile.</summary>
    /// <param name="paint">How the water paints it, if a card does so; else only <see cref="Ambient"/> tells of the water.</param>
    public async Task<bool> Show(ILoadEntry entry, FishPaint? paint = null)
    {
        Clear();
        if (!entry.IsValid() || !AssetFiles.Exists(entry.Path))
            return false;
        var own = loading = CancellationTokenSource.CreateLinkedTokenSource(Node.Lifetime);
        Art? loaded;
        try
        {
            loaded = await AssetFiles.LoadAsync<Art>(entry.Path, own.Token);
        }
        catch (OperationCanceledException)
        {
            return false;
        }
        if (loaded is null)
            return false;
        var painted = Screen.HasCard && paint is not null ? await paint.Mix(entry) : null;
        if (own.IsCancellationRequested)
        {
            AssetFiles.Release(loaded);
            painted?.Dispose();
            return false;
        }
        (art, material) = (loaded, painted);
        // Whatever else lives in the water swims, too.
        bool swims = entry.BundleName == "fish";
        fish.Show(swims ? art : null, entry.AssetName);
        picture.Art = swims ? null : art;
        Look = Look;
        return true;
    }

    public void Clear()
    {
        loading?.Cancel();
        loading?.Dispose();
        loading = null;
        motion?.Stop();
        fish.Swollen = 0;
        fish.Show(null, "");
        picture.Art = null;
        if (art is not null)
            AssetFiles.Release(art);
        art = null;
        material?.Dispose();
        material = null;
    }

    /// <summary>
    /// "idle" swims slowly, "swim" with strength, "wiggle" struggles for a moment, "still" rests. "breathe" sends up some
    /// bubbles, "jump" starts forward, "fuse" boils with them. "swell" is for those that blow themselves up. An unknown motion
    /// is ignored.
    /// </summary>
    public void Play(string name)
    {
        // Whoever only breathes goes on with what he does.
        if (name is "idle" or "swim" or "still" or "jump" or "fuse" or "wiggle")
            motion?.Stop();
        switch (name)
        {
            case "idle":
                (fish.Swing, fish.Pace) = (.25f, Calm);
                break;
            case "swim":
                (fish.Swing, fish.Pace) = (.4f, 1.6f);
                break;
            case "still":
                (fish.Swing, fish.Pace) = (.08f, 0);
                break;
            case "breathe":
                Bubble(5);
                break;
            case "jump":
                Sequence.Run(Node, Step.Punch(Node, .16f, .5f));
                motion = this.Run(Wiggle);
                break;
            case "fuse":
                Bubble(34);
                Sequence.Run(Node, Step.Punch(Node, .1f, .7f));
                motion = this.Run(Wiggle);
                break;
            case "wiggle":
                motion = this.Run(Wiggle);
                break;
            case "swell" when fish.Shape is { Swells: > 0 }:
                motion = this.Run(SwellUp);
                break;
        }
    }

    public void ReleaseOnPush() => Clear();

    /// <summary>What can't be turned is dragged with the list in which it lies.</summary>
    public void DragBegin(PointerEvent e)
    {
        isPassing = !CanTurn;
        if (isPassing)
            Pointer.Pass<IDragBegin>(this, e);
    }

    public void Drag(PointerEvent e)
    {
        if (isPassing)
            Pointer.Pass<IDrag>(this, e);
        else if (CanTurn)
            Yaw -= e.Delta.X * DegreesForUnit;
    }

    public void DragEnd(PointerEvent e)
    {
        if (isPassing)
            Pointer.Pass<IDragEnd>(this, e);
    }

    public void PointerClick(PointerEvent e)
    {
        if (!e.Dragging)
            Tapped?.Invoke();
    }

    protected override void WhenBuilt()
    {
        picture = Node.Add(new Picture { Mode = PictureMode.Contain });
        fish = Node.Add(new FishView());
    }

    protected override void EachFrame() => material?.Effect.Set("time", Clock.Now);

    protected override void WhenDestroyed()
    {
        Tapped = null;
        Clear();
    }

    void Bubble(int count)
    {
        if (bubbles is null)
        {
            var node = new Node("Bubbles");
            node.SetParent(Node);
            bubbles = node.Add(
                new Particles
                {
                    Life = 1.3f,
                    Speed = 190,
                    Spread = 70,
                    Gravity = -260,
                    From = Colour.Hex("#E4FBFFCC"),
                    To = Colour.Hex("#9FDCE800"),
                }
            );
        }
        bubbles.Burst = count;
        bubbles.Play();
    }

    /// <summary>It looks at its visitor first. Then it stays large, and breathes with the strokes of its tail.</summary>
    async Task SwellUp(CancellationToken stopped)
    {
        const float Looks = 1,
            Time = .7f,
            Breath = .3f;
        for (float at = -Looks; !stopped.IsCancellationRequested; at += Clock.Delta)
        {
            if (at < Time)
                fish.Swollen = Curve.OutBack.At(Math.Clamp(at / Time, 0, 1));
            else if (Swell.Steps)
                fish.Swollen = 1 - Breath * Swell.Gust;
            await Frames.Next();
        }
    }

    async Task Wiggle(CancellationToken stopped)
    {
        const float Time = 1.2f;
        for (float at = 0; at < Time; at += Clock.Delta)
        {
            float left = 1 - at / Time;
            (fish.Swing, fish.Pace) = (.1f + .9f * left * left, 1 + 3 * left);
            await Frames.Next();
            if (stopped.IsCancellationRequested)
                return;
        }
        Play("idle");
    }
}
