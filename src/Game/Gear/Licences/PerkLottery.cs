using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// A strip of perks that runs past a window while the server draws. Then it comes to rest on what was drawn. What runs past
/// tells nothing about the draw.
/// </summary>
public sealed class ExtendedGearPerkLotteryElement : Component
{
    const float Spacing = 420;
    const float Speed = 2400;
    const int Cards = 3;

    /// <summary>Whoever waits shorter doesn't believe it.</summary>
    const float MinimalAnimationTime = .9f;
    const float FinishAnimationTime = .55f;

    public required Node strip;

    /// <summary>In place of the strip until the first draw: whatever lay there would look like a promise.</summary>
    public required Node unknown;

    readonly List<PerkSlotElement> cards = [];
    IReadOnlyList<BasePerkModel> decoys = [];
    float at;
    float startedAt;
    int next;

    public bool IsRolling { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        for (int i = 0; i < Cards; i++)
            cards.Add(PerkSlotElement.Card.Make(strip));
        Place();
        // Often it hears of the perks first.
        Setup(decoys);
    }

    /// <param name="perks">To run past.</param>
    public void Setup(IReadOnlyList<BasePerkModel> perks)
    {
        decoys = perks;
        unknown.Active = !IsRolling;
        strip.Active = IsRolling;
        foreach (var card in cards)
            Deal(card);
    }

    /// <summary>What lies in the window while it rests.</summary>
    public void SetupShuffledPerk(BasePerkModel perk) => cards[0].Setup(perk);

    /// <param name="perk">None before the first draw.</param>
    public void Rest(BasePerkModel? perk)
    {
        (unknown.Active, strip.Active) = (perk is null, perk is not null);
        if (perk is not null)
            SetupShuffledPerk(perk);
    }

    void Deal(PerkSlotElement card) =>
        card.Setup(decoys.Count > 0 ? decoys[next++ % decoys.Count] : new BasePerkModel());

    public void StartAnimation()
    {
        (IsRolling, startedAt) = (true, Clock.Now);
        unknown.Active = false;
        strip.Active = true;
        Sound.PlaySoundEffect(SoundName.SWOOSH_1);
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (IsRolling)
            Move(Speed * Clock.Delta);
    }

    void Move(float by)
    {
        int before = (int)MathF.Floor(at / Spacing);
        at += by;
        // One has left the window below, and comes back above it.
        for (int i = before; i < (int)MathF.Floor(at / Spacing); i++)
            Deal(cards[((-i - 1) % Cards + Cards) % Cards]);
        Place();
    }

    /// <summary>The strip is a ring: card 0 lies in the window when it has gone round.</summary>
    void Place()
    {
        for (int i = 0; i < cards.Count; i++)
        {
            float round = Cards * Spacing,
                y = ((i * Spacing - at) % round + round) % round;
            cards[i].Node.AnchoredPosition = new(0, y > round - Spacing ? y - round : y);
        }
    }

    /// <summary>Ends when the perk lies in the window, not before it has run for a while.</summary>
    public async Task FinishAnimation(BasePerkModel perk)
    {
        await Wait();
        if (IsDestroyed)
            return;
        IsRolling = false;
        // Once more round, so that the card with the perk comes in from above.
        float round = Cards * Spacing,
            from = at % round,
            to = from < round - 1.2f * Spacing ? round : 2 * round;
        cards[0].Setup(perk);
        for (float time = 0; time < FinishAnimationTime; time += Clock.Delta)
        {
            at = float.Lerp(from, to, Curve.EaseOut.At(time / FinishAnimationTime));
            Place();
            await Frames.Next();
            if (IsDestroyed)
                return;
        }
        at = 0;
        Place();
    }

    /// <summary>Without a perk: there are several to choose from, or none.</summary>
    public async Task StopAnimation()
    {
        await Wait();
        (IsRolling, at) = (false, 0);
        if (!IsDestroyed)
            Place();
    }

    Task Wait() => Frames.Seconds(Math.Max(0, startedAt + MinimalAnimationTime - Clock.Now));
}
