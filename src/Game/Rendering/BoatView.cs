using System.Numerics;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Rendering;

/// <summary>The bow of our boat, with the lantern that flickers.</summary>
public sealed class BoatView : Component
{
    /// <summary>Where it lies in what is held, and the lantern on it.</summary>
    internal static readonly At Place = Bottom(Height).Wide(Width).Along(70).Up(-44);
    internal const string Bow = "boats/bow";
    const float Width = 1120,
        Height = 386;
    CanvasGroup glow = null!;
    float wait;

    /// <summary>Units to a pixel of its picture.</summary>
    internal static float ScaleOf(Art bow) => MathF.Max(Width / bow.Size.X, Height / bow.Size.Y);

    protected override void WhenBuilt()
    {
        var bow = this.Picture(Fill, Bow);
        (bow.Keep, bow.CatchesPointer) = (true, false);
        // The group flickers: its glow itself stays the same, and is painted once.
        glow = this.Group(Spot(.5f, 1, 170, 170).Up(66));
        glow.Add(
            new Painting
            {
                Draw = Glow,
                CatchesPointer = false,
                Effect = PaintEffect.Additive,
                Keep = true,
            }
        );
    }

    protected override void EachFrame()
    {
        if ((wait -= Clock.Delta) > 0 || !Swell.Moves)
            return;
        wait = .07f;
        glow.Alpha = .35f + .3f * Dice.Noise(Clock.Now * 2.3f, 1);
    }

    static void Glow(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var shader = SKShader.CreateRadialGradient(
            new(size.X / 2, size.Y / 2),
            size.X / 2,
            [Colour.Hex("#FFD486D8"), Colour.Hex("#FFB04A40"), Colour.Hex("#FFB04A00")],
            [0, .45f, 1],
            SKShaderTileMode.Clamp
        );
        paint.Shader = shader;
        c.DrawRect(0, 0, size.X, size.Y, paint);
        paint.Shader = null;
    }
}
