using static Tarnhook.Engine.At;

namespace Tarnhook.Rendering;

/// <summary>How the whole water looks for a while, behind what is held before it.</summary>
public sealed class PostprocessEffect
{
    /// <summary>0 leaves it sharp, 1 lets nothing be told apart.</summary>
    public float Blur { get; init; }

    /// <summary>Without colours, as far as it is blurred.</summary>
    public bool IsGrey { get; init; }

    /// <summary>Lies over it; its alpha says how thickly.</summary>
    public Colour Color { get; init; } = Colour.White with { A = 0 };

    /// <summary>Paints the blurred water, where a card does so.</summary>
    public Material? Material { get; init; }

    /// <summary>Values of the material while the effect is away, and when all of it is there.</summary>
    public IReadOnlyList<(string Name, float[] Hidden, float[] Shown)> Parameters { get; init; } = [];

    /// <summary>Seconds to come, and to go.</summary>
    public float VisibilityChangeTime { get; init; } = .3f;
}

/// <summary>Shows one effect at a time. Who comes meanwhile waits until the one before has faded out.</summary>
public sealed class PostprocessManager : Component
{
    readonly List<PostprocessEffect> enabledEffects = [];
    Picture blurred = null!;
    Box veil = null!;
    float progress;

    /// <summary>A small picture of the water.</summary>
    public required string Still { get; init; }

    /// <summary>Also while it fades out.</summary>
    public PostprocessEffect? CurrentEffect { get; private set; }

    bool IsClosing => CurrentEffect is { } current && !enabledEffects.Contains(current);

    public void EnableEffect(PostprocessEffect effect)
    {
        if (!enabledEffects.Contains(effect))
            enabledEffects.Add(effect);
        // Enabled anew while it fades out it goes on from there.
        if (CurrentEffect is null)
            Begin(effect);
    }

    public void DisableEffect(PostprocessEffect effect) => enabledEffects.Remove(effect);

    protected override void WhenBuilt()
    {
        blurred = this.Picture(Fill.Inset(-8, -8, -8, -8));
        (blurred.Mode, blurred.CatchesPointer) = (PictureMode.Cover, false);
        veil = this.Box(Fill, Colour.White);
        veil.CatchesPointer = false;
        Show(0);
    }

    protected override void EachFrame()
    {
        if (CurrentEffect is not { } current)
            return;
        var step = current.VisibilityChangeTime > 0 ? Clock.Delta / current.VisibilityChangeTime : 1;
        if (IsClosing)
        {
            Show(Math.Max(0, progress - step));
            if (progress <= 0)
                Begin(enabledEffects.FirstOrDefault());
        }
        else if (progress < 1)
            Show(Math.Min(1, progress + step));
    }

    protected override void WhenDestroyed()
    {
        if (blurred.Art is { } own)
            AssetFiles.Release(own);
    }

    void Begin(PostprocessEffect? effect)
    {
        CurrentEffect = effect;
        if (effect is { Blur: > 0 })
            blurred.Art ??= AssetFiles.Load<Art>(Still);
        blurred.Effect =
            effect is { IsGrey: true } ? PaintEffect.Grey
            : Screen.HasCard ? effect?.Material?.Effect
            : null;
        Show(effect is { VisibilityChangeTime: <= 0 } ? 1 : 0);
    }

    void Show(float share)
    {
        progress = share;
        var eased = Curve.EaseInOut.At(share);
        var (blur, colour) = (CurrentEffect?.Blur ?? 0, CurrentEffect?.Color ?? default);
        foreach (var (name, hidden, shown) in CurrentEffect?.Parameters ?? [])
            CurrentEffect!.Material?.Set(name, [.. hidden.Zip(shown, (from, to) => float.Lerp(from, to, eased))]);
        blurred.Tint = Colour.White with { A = blur * eased };
        veil.Tint = colour with { A = colour.A * eased };
        (blurred.Node.Active, veil.Node.Active) = (blurred.Tint.A > 0, veil.Tint.A > 0);
    }
}
