using System.Numerics;

namespace Tarnhook.Rendering;

/// <summary>Water thrown up, from painted frames: once, or as long as a fish fights.</summary>
public sealed class SplashView : Picture
{
    /// <summary>The sheet has its frames in two rows.</summary>
    const int Across = 4;
    const int Frames = 8;
    const float Time = .75f;
    float age = float.NaN;

    public SplashView()
    {
        CatchesPointer = false;
        Mode = PictureMode.Stretch;
    }

    /// <summary>Begins anew until it is stopped.</summary>
    public bool Loop { get; set; }

    public void Play()
    {
        Art ??= AssetFiles.Load<Art>("effects/splash");
        age = 0;
        Show(0);
    }

    /// <summary>What has been thrown up still falls.</summary>
    public void Stop() => Loop = false;

    protected override void WhenCreated() => Tint = Colour.White with { A = 0 };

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
            FlipX = !FlipX;
            age = Time * .25f;
        }
        else
        {
            age = float.NaN;
            Tint = Colour.White with { A = 0 };
        }
    }

    void Show(int frame)
    {
        Tint = Colour.White;
        const float High = (float)Across / Frames;
        Part = new Rect(frame % Across / (float)Across, frame < Across ? High : 0, 1f / Across, High);
    }

    protected override void WhenDestroyed()
    {
        if (Art is not null)
            AssetFiles.Release(Art);
    }
}
