using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Fishing.Fight;

/// <summary>A ring around the fish: the good zone of the bar, laid on the water, for fights in which one looks only there.</summary>
public sealed class CircleFishFieldElement : BaseUpdatableView<MinigameModel>
{
    const float MinFieldScale = .7f;
    const float MaxFieldScale = 1.2f;

    public required FishFieldRing ring;

    public override void OnModelUpdated()
    {
        var fish = Model.Status == MinigameStatus.FIGHTING ? Game.Instance.FishingManager.Scene.FishOnScreen : null;
        ring.Node.Active = fish is not null;
        if (fish is not { } place)
            return;
        ring.Node.AnchoredPosition = Node.FromScreen(place) - Node.Rect.At(.5f, .5f);
        ring.Node.Scale = new(float.Lerp(MinFieldScale, MaxFieldScale, Model.FishDamage.NormalizedProgress));
        ring.Show(Model.Combo.LineTensionMagnitude, Model.Combo.ComboSize, Model.Combo.IsComboActive);
    }
}

/// <summary>Narrow at the best tension, and wide where the line is about to break.</summary>
public sealed class FishFieldRing : Visual
{
    (int Off, int Good, bool IsActive) shown;

    public FishFieldRing()
    {
        CatchesPointer = false;
        Spill = 20;
    }

    public void Show(float magnitude, float size, bool isActive)
    {
        var next = ((int)(40 * Math.Clamp(magnitude, 0, 1.1f)), (int)(40 * size), isActive);
        if (next == shown)
            return;
        shown = next;
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        Ring(shown.Good / 40f, 7, Colour.Hex("#A6F25A"));
        Ring(shown.Off / 40f, 11, shown.IsActive ? Colour.Hex("#FFFDF2") : Colour.Hex("#FF8A4A"));

        void Ring(float share, float width, Colour colour)
        {
            (paint.StrokeWidth, paint.Color) = (width, colour);
            var reach = .25f + .75f * share;
            // Lying on the water it is seen at a flat angle.
            c.DrawOval(size.X / 2, size.Y / 2, size.X / 2 * reach, size.X / 2 * .36f * reach, paint);
        }
    }
}
