using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Rules.Fight;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Numbers that fly off the fish: small ones while it tires, and large ones for what the hand has done. What it has got back
/// is red.
/// </summary>
public sealed class FishTakenDamageElement : BaseUpdatableView<MinigameModel>
{
    const float Life = 1.1f;
    const float Rise = 90;

    /// <summary>So much faster goes what is in the way.</summary>
    const float Hurried = 4;
    const float Edge = 80,
        Margin = 16;
    const float Small = .8f,
        Large = 1.9f,
        WithWord = 1.2f;

    /// <summary>Seconds after the strike in which there is a word above the fish.</summary>
    const float Hooking = 1;

    static readonly Colour regained = Colour.Hex("#FF6A55");

    /// <summary>So many can be seen at once.</summary>
    public required IReadOnlyList<Label> takenDamageTexts;

    /// <summary>Where warnings and moves are told, above the water: numbers stay below that.</summary>
    public required Node words;

    /// <summary>None where the fish shows its strength elsewhere.</summary>
    public FishEnergyProgressElement? strength;

    readonly (float Age, Vector2 From, float Rise, float Size)[] flights = new (float, Vector2, float, float)[8];
    int next;

    /// <summary>Until then what the fish has got back stands there, and small numbers would only contradict it.</summary>
    float backUntil;

    public override void OnModelUpdated()
    {
        var damage = Model.FishDamage;
        if (!damage.ShouldTakeDamage || Model.IsPaused)
            return;
        var amount = (int)damage.TakenDamage;
        if (amount != 0 && Game.Instance.FishingManager.Scene.FishOnWater is { } fish)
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
            flight.Age += Clock.Delta * (IsInTheWay(text, flight.Size) ? Hurried : 1);
            var way = flight.Age / Life;
            text.Node.Active = way < 1;
            text.Node.AnchoredPosition = flight.From + new Vector2(0, flight.Rise * Curve.EaseOut.At(way));
            text.Node.Scale = new(flight.Size * Curve.OutBack.At(Math.Min(1, way * 6)));
            text.Tint = Colour.White with { A = Math.Clamp((1 - way) * 2.5f, 0, 1) };
        }
    }

    /// <summary>The strike's own number stands where the words of a move come that follows at once.</summary>
    bool IsInTheWay(Label text, float size) =>
        Model.Moment is { Move: not FishMove.Rest } or { NextMove: not FishMove.Rest }
        && text.Node.AnchoredPosition.Y > Ceiling(text.Node.AnchoredPosition, text.Block.Size * size / 2);

    float Height =>
        Model.TimeInStatus <= Hooking || Model.FishDamage.CriticalStrike ? 290
        : strength is { IsBeyond: true } ? 245
        : 120;

    /// <summary>So high a number may come without touching the words.</summary>
    float Ceiling(Vector2 from, Vector2 half)
    {
        var told = words.RectIn(Node);
        var middle = Node.Rect.At(.5f, .5f);
        var x = from.X + middle.X;
        return x + half.X < told.X || x - half.X > told.XMax ? float.MaxValue : told.Y - half.Y - middle.Y;
    }

    void AnimateTakenDamage(int amount, Vector2 fish, bool large)
    {
        if (amount < 0)
        {
            backUntil = Clock.Now + Life;
            foreach (var other in takenDamageTexts)
                other.Node.Active = false;
        }
        else if (!large && Clock.Now < backUntil)
            return;
        var i = next++ % takenDamageTexts.Count;
        // A large one stands above the fish, and above what else is there. The others fly by turns to the left and to the right,
        // so that they cover neither each other nor what the hand has to do.
        var aside =
            large ? new Vector2(0, Height)
            : i % 2 == 0 ? new(310, 60)
            : new(-290, 60);
        var from = Node.FromScreen(fish) - Node.Rect.At(.5f, .5f) + aside;
        var text = takenDamageTexts[i];
        text.Text = amount < 0 ? Phrasel.GetPhrasel("fight.strength.back", -amount) : $"-{amount}";
        text.Style = text.Style with { Colour = amount < 0 ? regained : Skin.Text.Praise.Colour };
        var size =
            !large ? Small
            : amount < 0 ? WithWord
            : Large;
        // As large as it is seen: a long one shrinks to its box.
        var half = text.Block.Size * size / 2;
        // Beside a fish at the edge of the view there is no room for them.
        var furthest = Math.Max(0, Node.Size.X / 2 - Math.Max(Edge, half.X + Margin));
        from.X = Math.Clamp(from.X, -furthest, furthest);
        var ceiling = Ceiling(from, half);
        // Not onto the word of the first strike, nor onto that in the middle of a fight with a monster.
        if (Model.TimeInStatus > Hooking && (strength is not null || !Model.FishDamage.CriticalStrike))
            from.Y = Math.Min(from.Y, ceiling);
        flights[i] = (0, from, Math.Clamp(ceiling - from.Y, 0, Rise), size);
        text.Node.Active = true;
        text.Node.SiblingIndex = takenDamageTexts.Count - 1;
    }
}
