using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>The sign over the float that a fish has bitten.</summary>
public sealed class BiteElement : BaseUpdatableView<MinigameModel>
{
    const float ComeTime = .16f;

    public required Node sign;

    /// <summary>The fight may stand still while a beginner reads; the sign does not.</summary>
    float time;

    public override void OnModelUpdated()
    {
        var fish =
            Model.Status == MinigameStatus.WAIT_FOR_ACTION ? Game.Instance.FishingManager.Scene.FishOnScreen : null;
        sign.Active = fish is not null;
        if (fish is not { } place)
        {
            time = 0;
            return;
        }
        time += Clock.Delta;
        sign.AnchoredPosition = Node.FromScreen(place) - Node.Rect.At(.5f, .5f) + new Vector2(0, 130);
        sign.Scale = new(Curve.OutBack.At(Math.Min(1, time / ComeTime)) * (1 + .08f * MathF.Sin(time * 14)));
    }
}
