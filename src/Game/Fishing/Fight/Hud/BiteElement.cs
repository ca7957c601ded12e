using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>The sign over the float that a fish has bitten, and the word that the strike has met it.</summary>
public sealed class BiteElement : BaseUpdatableView<MinigameModel>
{
    const float ComeTime = .16f;

    public required Node sign;
    public required Label hooked;

    Sequence? hookedPops;

    /// <summary>The fight may stand still while a beginner reads; the sign does not.</summary>
    float time;

    public override void OnModelUpdated()
    {
        var fish =
            Model.Status == MinigameStatus.WAIT_FOR_ACTION ? Game.Instance.FishingManager.Scene.FishOnScreen : null;
        sign.Active = fish is not null;
        if (fish is not { } place)
        {
            if (time > 0 && Model.Status == MinigameStatus.FIGHTING)
                ShowHooked();
            time = 0;
            return;
        }
        time += Clock.Delta;
        sign.AnchoredPosition = Node.FromScreen(place) - Node.Rect.At(.5f, .5f) + new Vector2(0, 130);
        sign.Scale = new(Curve.OutBack.At(Math.Min(1, time / ComeTime)) * (1 + .08f * MathF.Sin(time * 14)));
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        time = 0;
        hookedPops?.Kill();
        hooked.Node.Active = false;
        base.OnModelChanged(oldModel, newModel);
    }

    void ShowHooked()
    {
        var word = hooked.Node;
        // Clear of the ring that may close at once around the fish.
        word.AnchoredPosition = sign.AnchoredPosition + new Vector2(0, 50);
        hookedPops ??= Node.Sequence(
            Step.Call(() =>
            {
                word.Active = true;
                word.Scale = new(.4f);
            }),
            Step.Fade(word, 1, .01f),
            Step.Scale(word, 1, .16f, Curve.OutBack),
            Step.Wait(.35f),
            Step.By(word, new Vector2(0, 40), .25f, Curve.EaseIn),
            Step.Join(Step.Fade(word, 0, .25f)),
            Step.Call(() => word.Active = false)
        );
        hookedPops.Play();
    }
}
