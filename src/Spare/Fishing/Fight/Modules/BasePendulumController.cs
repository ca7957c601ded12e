namespace Tarnhook.Fishing.Fight;

/// <summary>Runs back and forth between −1 and 1: for whoever has to stop it at the right moment.</summary>
public class BasePendulumController
{
    float linearPosition;
    bool isGrowing = true;

    public bool isMoving { get; set; }

    /// <summary>Of the way from the middle to an end, in a second.</summary>
    public float speed { get; set; } = 1;
    public Curve pendulumEasing { get; set; } = Curve.Line;

    public float Position => Ease(linearPosition);

    /// <summary>The same as a saw tooth.</summary>
    public float MirroredLinearPosition => isGrowing ? linearPosition : -linearPosition;
    public float MirroredPosition => isGrowing ? Ease(linearPosition) : -Ease(linearPosition);

    public float Ease(float t) => MathF.CopySign(pendulumEasing.At(MathF.Abs(t)), t);

    public void Update(float dt)
    {
        if (isMoving)
            Move(dt);
    }

    public void Move(float dt)
    {
        var at = speed * dt + MirroredLinearPosition;
        // A long step may pass an end more than once.
        while (at >= 1)
        {
            isGrowing = !isGrowing;
            at -= 2;
        }
        linearPosition = isGrowing ? at : -at;
    }
}
