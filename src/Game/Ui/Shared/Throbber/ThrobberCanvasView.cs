using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Says that something is under way: a float on still water, and rings that go out from it.</summary>
public sealed class ThrobberCanvasView : Component
{
    const float Pace = 1.8f;
    const int Rings = 3;

    // Seen at a flat angle, as water is.
    static readonly Vector3 Flat = new(1, 0.36f, 1);

    readonly List<Sequence> motions = [];

    /// <summary>About 200 wide and high looks right.</summary>
    public static ThrobberCanvasView Build(Node root, float size)
    {
        var view = new ThrobberCanvasView();
        for (int i = 0; i < Rings; i++)
            view.motions.Add(Ring(root, size, i * Pace / Rings));

        var cork = root.Child(Centre(size * 0.16f, size * 0.3f).Up(size * 0.1f), "Float");
        cork.Box(Top(size * 0.14f).Wide(size * 0.03f), Skin.Cream).Radius = 2;
        var body = cork.Box(Bottom(size * 0.18f), Colour.White);
        body.Radius = size;
        body.Border = 3;
        body.BorderColour = Skin.Ink;
        body.RampAngle = 90;
        body.Ramp = new((0, Skin.Cream), (0.48f, Skin.Cream), (0.52f, Skin.Red.Body), (1, Skin.Red.Body));
        view.motions.Add(
            cork.Add(
                new Sequence(
                    Step.By(cork, new(0, -size * 0.05f), Pace / 2, Curve.EaseInOut),
                    Step.By(cork, new(0, size * 0.05f), Pace / 2, Curve.EaseInOut)
                )
                {
                    Loops = -1,
                    RealTime = true,
                }
            )
        );
        return root.Add(view);
    }

    static Sequence Ring(Node root, float size, float late)
    {
        var ring = root.Box(Centre(size, size).Up(-size * 0.04f), Colour.White with { A = 0 });
        ring.Radius = size;
        ring.Border = size * 0.035f;
        ring.BorderColour = Skin.Quiet;
        ring.Node.Scale = Vector3.Zero;
        return ring.Node.Add(
            new Sequence(Step.Value(0, 1, Pace, at => Spread(ring, (at + late / Pace) % 1), Curve.Line))
            {
                Loops = -1,
                RealTime = true,
            }
        );
    }

    static void Spread(Box ring, float at)
    {
        ring.Node.Scale = Flat * (0.15f + 0.85f * at);
        ring.BorderColour = Skin.Quiet with { A = (1 - at) * 0.9f };
    }

    public void Show() => motions.ForEach(motion => motion.Play());

    public void Hide() => motions.ForEach(motion => motion.Kill());
}
