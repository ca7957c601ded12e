using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>Water thrown up, from painted frames: once, or as long as a fish fights.</summary>
public sealed class SplashView : Visual
{
    /// <summary>The sheet has its frames in two rows.</summary>
    const int Across = 4;
    const int Frames = 8;
    const float Time = .75f;

    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    /// <summary>Where on its frame there is any water, in parts of it: most of the sheet is empty.</summary>
    static readonly SKRect[] wet = new SKRect[Frames];

    Art? sheet;
    int frame = -1;
    bool mirrored;
    float age = float.NaN;

    public SplashView() => CatchesPointer = false;

    /// <summary>Begins anew until it is stopped.</summary>
    public bool Loop { get; set; }

    public void Play()
    {
        age = 0;
        Show(0);
    }

    /// <summary>What has been thrown up still falls.</summary>
    public void Stop() => Loop = false;

    protected override void WhenBuilt() => Tint = Colour.White with { A = 0 };

    /// <summary>Long before it is seen: a splash comes with a strike, and that is no moment to wait.</summary>
    protected override void WhenEnabled() => MainThread.Forget(Load());

    protected override void WhenDisabled() => Release();

    async Task Load()
    {
        if (await AssetFiles.LoadAsync<Art>("effects/splash") is not { } art)
            return;
        await PictureSteps.Prepare(art);
        await Task.Run(() => FindWater(PictureSteps.Of(art.Pixels)));
        if (!this.Running || sheet is not null)
        {
            AssetFiles.Release(art);
            return;
        }
        sheet = art;
        Changed();
    }

    protected override void EachFrame()
    {
        if (float.IsNaN(age))
            return;
        age += Clock.Delta;
        if (age < Time * (Loop ? .7f : 1))
            Show((int)(age / Time * Frames));
        else if (Loop)
        {
            // Never twice the same way.
            mirrored = !mirrored;
            age = Time * .25f;
        }
        else
        {
            age = float.NaN;
            Tint = Colour.White with { A = 0 };
        }
    }

    void Release()
    {
        if (sheet is not null)
            AssetFiles.Release(sheet);
        sheet = null;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (sheet is null || frame < 0)
            return;
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        var image = PictureSteps.Of(sheet.Pixels).For(size.X * zoom * Across / sheet.Pixels.Width);
        float wide = image.Width / (float)Across,
            high = image.Height * Across / (float)Frames;
        if (mirrored)
            c.Scale(-1, 1, size.X / 2, 0);
        var part = wet[frame];
        c.DrawImage(
            image,
            Scaled(part, wide, high, frame % Across * wide, frame / Across * high),
            Scaled(part, size.X, size.Y),
            Smooth,
            paint
        );
    }

    static SKRect Scaled(SKRect part, float wide, float high, float x = 0, float y = 0) =>
        new(x + part.Left * wide, y + part.Top * high, x + part.Right * wide, y + part.Bottom * high);

    static void FindWater(PictureSteps sheet)
    {
        for (int i = 0; i < Frames; i++)
            wet[i] = sheet.Painted(SKRect.Create(i % Across / (float)Across, i / Across * .5f, 1f / Across, .5f));
    }

    void Show(int now)
    {
        Tint = Colour.White;
        if (now == frame)
            return;
        frame = now;
        Changed();
    }
}
