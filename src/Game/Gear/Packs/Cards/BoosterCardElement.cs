using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.Step;

namespace Tarnhook.Gear.Packs;

/// <summary>A card as it comes out of a pack: face down, turned, and put aside.</summary>
public sealed class BoosterCardElement : BaseElement<ClaimableRewardItemModel>
{
    public enum CardStatus
    {
        /// <summary>Face down.</summary>
        COVERED = 0,
        FACING_UP = 1,
        FACE_UP = 2,
        HIDING = 3,
        HIDDEN = 4,
    }

    /// <summary>The light climbs through these until it has reached the card's own.</summary>
    static readonly string[] rarities = ["Common", "Rare", "Epic", "Mythical", "Legendary"];

    public required Node Card { get; init; }
    public required CardBackFace Back { get; init; }
    public required PackFace Face { get; init; }
    public required CardGlow Glow { get; init; }
    public required Particles Sparks { get; init; }

    /// <summary>How many copies there are of it.</summary>
    public required Node gainedAmountRing;
    public required Label gainedAmount;
    public required TkButton cardButton;

    Sequence? playing;
    float pace = 1;

    /// <summary>Where it is looked at; it may lie elsewhere since.</summary>
    System.Numerics.Vector2? home;

    public OrderedDelegate<BoosterCardElement> cardClicked { get; } = new();
    public CardStatus Status { get; private set; } = CardStatus.HIDDEN;
    public bool IsRodCard => Model is { Rod: not null };

    /// <summary>What is under way is over in a moment; the next turn takes its time again.</summary>
    public void HurryUp()
    {
        pace = 10;
        playing.Live?.Speed = pace;
    }

    /// <summary>Face down, where the last one lay.</summary>
    public void Lay(ClaimableRewardItemModel item)
    {
        playing.Live?.Kill();
        if (home is { } place)
            Node.AnchoredPosition = place;
        Setup(item);
        Face.Node.Active = gainedAmountRing.Active = false;
        Back.Node.Active = true;
        Back.Show(item);
        Glow.Tint = Skin.Sun with { A = 0 };
        Card.Scale = new(1);
        Card.Euler = default;
        Node.Active = true;
        Status = CardStatus.COVERED;
    }

    /// <summary>Turns the card. The rarer it is, the longer its light grows first. Ends when it lies face up.</summary>
    public async Task FaceUp()
    {
        if (Model is null)
        {
            Log.Error("model not set");
            return;
        }
        pace = 1;
        Status = CardStatus.FACING_UP;
        var light = PackFace.Look(Model).Tone;
        await Play([
            .. Suspense(Model.Lure?.Rarity),
            Scale(Card, .94f, .08f, Curve.EaseIn),
            Value(1, 0, .11f, Narrow, Curve.EaseIn),
            Call(ShowFace),
            Value(0, 1, .2f, Narrow, Curve.OutBack),
            Join(Tint(Glow, light.Light with { A = .8f }, .12f)),
            Scale(Card, 1.08f, .1f),
            Scale(Card, 1, .2f, Curve.OutBack),
            Join(Tint(Glow, light.Light with { A = .45f }, .3f)),
        ]);
        if (IsDestroyed)
            return;
        pace = 1;
        Status = CardStatus.FACE_UP;
    }

    /// <summary>Puts the card aside, towards a point beside it.</summary>
    /// <param name="stays">It lies there until the next one needs its place.</param>
    public async Task Hide(System.Numerics.Vector2 towards, bool stays = false)
    {
        Status = CardStatus.HIDING;
        gainedAmountRing.Active = stays;
        Sound.PlaySoundEffect(SoundName.SWOOSH_1);
        home = Node.AnchoredPosition;
        var small = stays ? .42f : .3f;
        await Play([
            Jump(Node, towards, 130, .34f, Curve.EaseIn),
            Join(Scale(Card, small, .34f, Curve.EaseIn)),
            Join(Turn(Card, new(0, 0, stays ? 9 : 24), .34f)),
            Join(Tint(Glow, Colour.White with { A = 0 }, .2f)),
        ]);
        if (IsDestroyed)
            return;
        Node.Active = stays;
        Status = CardStatus.HIDDEN;
    }

    /// <summary>Comes out of its pack, to its place.</summary>
    public Task Come(System.Numerics.Vector2 from)
    {
        var place = Node.AnchoredPosition;
        Node.AnchoredPosition = from;
        Card.Scale = new(.4f);
        return Play([Anchored(Node, place, .28f, Curve.OutBack), Join(Scale(Card, 1, .28f, Curve.EaseOut))]);
    }

    public void SetGainedAmount(int amount)
    {
        gainedAmount.Text = $"+{amount:N0}";
        gainedAmountRing.Active = true;
        Sequence.Run(
            gainedAmountRing,
            Scale(gainedAmountRing, .2f, 0),
            Scale(gainedAmountRing, 1, .24f, Curve.OutBack)
        );
    }

    protected override void OnModelChanged(ClaimableRewardItemModel? oldModel, ClaimableRewardItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Face.ForceSetup(newModel);
        Face.SetIsClickable(false);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(cardButton.OnClick, OnClick);
    }

    void OnClick() => cardClicked.Invoke(this);

    /// <summary>Step by step, each with a beat of its own, so that the player hopes for one more.</summary>
    IEnumerable<Step> Suspense(LureRarity? rarity)
    {
        var steps = rarity switch
        {
            null or LureRarity.BASIC or LureRarity.COMMON => 0,
            LureRarity.SPECIAL or LureRarity.MYSTERIOUS => rarities.Length,
            _ => Array.FindIndex(rarities, r => r.Equals($"{rarity}", StringComparison.OrdinalIgnoreCase)) + 1,
        };
        for (var i = 0; i < steps; i++)
        {
            var light = Skin.Rarity(rarities[i]).Tone.Light;
            var swing = 1.5f + i;
            yield return Call(() => Sound.PlaySoundEffect(SoundName.LEVEL_UP_COUNTER));
            yield return Tint(Glow, light with { A = .6f + .1f * i }, .1f);
            yield return Join(Scale(Card, 1.02f + .02f * i, .1f));
            yield return Turn(Card, new(0, 0, swing), .06f);
            yield return Turn(Card, new(0, 0, -swing), .08f);
            yield return Turn(Card, new(0, 0, 0), .06f);
        }
    }

    void Narrow(float width) => Card.Scale = Card.Scale with { X = Math.Max(.001f, width) * Card.Scale.Y };

    void ShowFace()
    {
        Back.Node.Active = false;
        Face.Node.Active = true;
        Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL);
        Sound.PlaySoundEffect(SoundOf(Model));
        Sparks.From = PackFace.Look(Model).Tone.Light;
        Sparks.To = PackFace.Look(Model).Tone.Body with { A = 0 };
        Sparks.Burst = Model.Lure is { } lure ? 10 + 12 * PackFace.Look(Model).Scales : 16;
        Sparks.Play();
    }

    static SoundName SoundOf(ClaimableRewardItemModel item) =>
        item.Lure?.Rarity switch
        {
            LureRarity.BASIC or LureRarity.COMMON => SoundName.OPENING_BOOSTER_COMMON,
            LureRarity.RARE => SoundName.OPENING_BOOSTER_RARE,
            LureRarity.EPIC => SoundName.OPENING_BOOSTER_EPIC,
            LureRarity.MYTHICAL => SoundName.OPENING_BOOSTER_MYTHICAL,
            LureRarity.LEGENDARY => SoundName.OPENING_BOOSTER_LEGENDARY,
            not null => SoundName.OPENING_BOOSTER_SPECIAL,
            null when item.IsHC || item.Rod is not null => SoundName.GAIN_HC,
            null when item.IsSC => SoundName.GAIN_SC,
            null when item.IsEC => SoundName.GAIN_EC,
            null => SoundName.NONE,
        };

    /// <summary>One motion at a time; it ends also when the next one takes over or the window goes.</summary>
    async Task Play(Step[] steps)
    {
        playing.Live?.Kill();
        var mine = Node.Add(new Sequence(steps) { Speed = pace });
        playing = mine;
        await mine.PlayAsync();
        if (!mine.IsDestroyed && !IsDestroyed)
            Node.Remove(mine);
    }
}
