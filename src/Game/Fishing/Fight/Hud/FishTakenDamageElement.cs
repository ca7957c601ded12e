using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>Numbers that fly off the fish when it is hit.</summary>
public sealed class FishTakenDamageElement : BaseUpdatableView<MinigameModel>
{
    const float Life = 1.1f;
    const float Rise = 90;
    const float Edge = 80;

    /// <summary>So many can be seen at once.</summary>
    public required IReadOnlyList<Label> takenDamageTexts;

    readonly (float Age, Vector2 From, float Size)[] flights = new (float, Vector2, float)[8];
    int next;

    public override void OnModelUpdated()
    {
        var damage = Model.FishDamage;
        if (!damage.ShouldTakeDamage || Model.IsPaused)
            return;
        var amount = (int)damage.TakenDamage;
        if (amount > 0 && Game.Instance.FishingManager.Scene.FishOnWater is { } fish)
            AnimateTakenDamage(amount, fish, damage.TakeFirstStrikeDamage);
        damage.AfterDamageTaken();
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        foreach (var text in takenDamageTexts)
            text.Node.Active = false;
        base.OnModelChanged(oldModel, newModel);
    }

    protected override void EachFrame()
    {
        for (var i = 0; i < takenDamageTexts.Count; i++)
        {
            var text = takenDamageTexts[i];
            if (!text.Node.Active)
                continue;
            ref var flight = ref flights[i];
            flight.Age += Clock.Delta;
            var way = flight.Age / Life;
            text.Node.Active = way < 1;
            text.Node.AnchoredPosition = flight.From + new Vector2(0, Rise * Curve.EaseOut.At(way));
            text.Node.Scale = new(flight.Size * Curve.OutBack.At(Math.Min(1, way * 6)));
            text.Tint = Colour.White with { A = Math.Clamp((1 - way) * 2.5f, 0, 1) };
        }
    }

    void AnimateTakenDamage(int amount, Vector2 fish, bool first)
    {
        var i = next++ % takenDamageTexts.Count;
        // By turns to the left and to the right, so that they cover neither each other nor what the hand has to do.
        var aside = i % 2 == 0 ? 310 : -200;
        var from = Node.FromScreen(fish) - Node.Rect.At(.5f, .5f) + new Vector2(aside, 60);
        // Beside a fish at the edge of the view there is no room for them.
        var furthest = Math.Max(0, Node.Size.X / 2 - Edge);
        from.X = Math.Clamp(from.X, -furthest, furthest);
        flights[i] = (0, from, first ? 1.5f : 1);
        takenDamageTexts[i].Text = $"-{amount}";
        takenDamageTexts[i].Node.Active = true;
    }
}
