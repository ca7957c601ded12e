using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>The sign over the float that a fish has bitten.</summary>
public sealed class BiteElement : BaseUpdatableView<MinigameModel>
{
    const float ComeTime = .16f;

    public required Node sign;

    public override void OnModelUpdated()
    {
        var fish =
            Model.Status == MinigameStatus.WAIT_FOR_ACTION ? Game.Instance.FishingManager.Scene.FishOnScreen : null;
        sign.Active = fish is not null;
        if (fish is not { } place)
            return;
        var time = Model.TimeInStatus;
        sign.AnchoredPosition = Node.FromScreen(place) - Node.Rect.At(.5f, .5f) + new Vector2(0, 130);
        sign.Scale = new(Curve.OutBack.At(Math.Min(1, time / ComeTime)) * (1 + .08f * MathF.Sin(time * 14)));
    }
}
