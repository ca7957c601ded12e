using System.Numerics;
using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fight;

/// <summary>How the rod is held: the hand from the middle of the view, and what <see cref="RodView"/> calls lean, size and bend.</summary>
readonly record struct RodPose(Vector2 Grip, float Lean, float Size, float Bend);

/// <summary>The hand that holds the rod. It has weight: it swings to each pose and a little beyond.</summary>
sealed class RodHand(RodView rod)
{
    const float LongestStep = 1 / 60f;

    Spring x,
        y,
        lean,
        size,
        bend;

    /// <summary>At once, without a swing.</summary>
    public void Set(RodPose pose)
    {
        (x, y) = (new(pose.Grip.X), new(pose.Grip.Y));
        (lean, size, bend) = (new(pose.Lean), new(pose.Size), new(pose.Bend));
        Show(0);
    }

    /// <param name="firmness">How fast the hand gets there: 6 is calm, 14 a whip.</param>
    /// <param name="shake">Degrees that the rod trembles.</param>
    public void MoveTo(RodPose pose, float seconds, float firmness, float shake = 0)
    {
        for (; seconds > 0; seconds -= LongestStep)
        {
            var dt = Math.Min(seconds, LongestStep);
            x.Step(pose.Grip.X, firmness * .7f, 1, dt);
            y.Step(pose.Grip.Y, firmness * .7f, 1, dt);
            size.Step(pose.Size, firmness * .7f, 1, dt);
            lean.Step(pose.Lean, firmness, .7f, dt);
            // The blank is springier than the arm.
            bend.Step(pose.Bend, firmness * 1.5f, .42f, dt);
        }
        Show(shake);
    }

    /// <summary>A short pull at the tip, as strong as a shake of the head by default.</summary>
    public void Nod(float strength = 1) => bend.Push(2.6f * strength);

    void Show(float shake)
    {
        var tremble = shake * (Dice.Noise(Clock.Now * 17, 3) - .5f);
        // Tenths that nobody sees would have the rod painted anew for ever.
        rod.Grip = new(MathF.Round(x.Value, 1), MathF.Round(y.Value, 1));
        rod.Lean = MathF.Round(lean.Value + tremble, 2);
        rod.Size = MathF.Round(size.Value, 3);
        rod.Bend = MathF.Round(bend.Value + tremble * .02f, 3);
    }

    struct Spring(float value)
    {
        float speed;

        public float Value { get; private set; } = value;

        public void Push(float by) => speed += by;

        /// <param name="damping">1 stops without a swing.</param>
        public void Step(float target, float firmness, float damping, float dt)
        {
            speed += ((target - Value) * firmness * firmness - 2 * damping * firmness * speed) * dt;
            Value += speed * dt;
        }
    }
}
