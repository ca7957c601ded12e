using Tarnhook.Assets;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using static Tarnhook.Engine.Step;

namespace Tarnhook.Gear.Packs;

/// <summary>
/// A pack as it stands on the planks, shut or open. What comes out of it lies between its <see cref="Inside"/> and its
/// front, so build that after the one and before the other.
/// </summary>
public sealed class PackBox : Component
{
    public const float Width = 460,
        Height = 288;

    /// <summary>The lid from within, light, and the cards that look out.</summary>
    public required PackInside Inside { get; init; }

    /// <summary>What trembles.</summary>
    public required Node Body { get; init; }
    public required Picture Front { get; init; }
    public required Picture Lid { get; init; }

    /// <summary>For a pack that was painted in one piece: it bursts.</summary>
    public required LoadableImage Flat { get; init; }
    public required Particles Sparks { get; init; }

    readonly List<Art> borrowed = [];
    Sequence? playing;
    bool isFlat;

    /// <summary>Open, as it stands there afterwards.</summary>
    public void ShowOpen(AssetBundleEntryModel? pack)
    {
        Setup(pack);
        Lid.Node.Active = false;
        Inside.Node.Active = !isFlat;
        Inside.Rays.Active = false;
        Inside.Cards.AnchoredPosition = Inside.Risen;
    }

    /// <summary>It comes, trembles, and opens.</summary>
    public async Task Open(AssetBundleEntryModel? pack)
    {
        Node.Active = Inside.Node.Active = pack is not null;
        if (pack is null)
            return;
        Setup(pack);
        Inside.Node.Active = false;
        playing = Node.Add(
            new Sequence([
                Fade(Body, 0, 0),
                By(Body, new(0, 300), 0),
                Fade(Body, 1, .08f),
                Join(By(Body, new(0, -300), .3f, Curve.EaseIn)),
                Call(() => Sound.PlaySoundEffect(SoundName.VIBRATING_BOOSTER)),
                Punch(Body, .08f, .25f),
                .. Tremble(),
                .. isFlat ? Bursts() : Opens(),
            ])
        );
        await playing.PlayAsync();
    }

    /// <summary>Where cards come out, beside its own place.</summary>
    public System.Numerics.Vector2 Mouth => Node.AnchoredPosition + new System.Numerics.Vector2(0, 60);

    public void HurryUp() => playing.Live?.Speed = 8;

    IEnumerable<Step> Tremble()
    {
        for (var i = 1; i <= 5; i++)
        {
            yield return Turn(Body, new(0, 0, .8f * i), .045f);
            yield return Turn(Body, new(0, 0, -.8f * i), .055f);
        }
        yield return Turn(Body, default, .03f);
    }

    /// <summary>Light under the lid, then up with it.</summary>
    Step[] Opens() =>
        [
            Call(() => Inside.Node.Active = true),
            Scale(Inside.Lid, 1, 0),
            Fade(Inside.Rays, 0, 0),
            Value(0, .1f, 0, Raise),
            By(Lid, new(0, 26), .12f, Curve.EaseOut),
            Join(Turn(Lid, new(0, 0, -7), .12f)),
            Join(Tint(Inside.Light, Skin.Sun with { A = .9f }, .2f)),
            Wait(.14f),
            Call(Burst),
            By(Lid, new(50, 210), .2f, Curve.EaseOut),
            Join(Turn(Lid, new(0, 0, -34), .2f)),
            Join(Fade(Lid, 0, .2f)),
            Join(Value(.1f, 1, .24f, Raise, Curve.OutBack)),
            Join(Fade(Inside.Rays, 1, .3f)),
            Anchored(Inside.Cards, Inside.Risen, .2f, Curve.OutBack),
            Join(Tint(Inside.Light, Skin.Sun with { A = .45f }, .2f)),
        ];

    Step[] Bursts() => [Call(Burst), Scale(Body, 1.5f, .16f, Curve.EaseOut), Join(Fade(Body, 0, .16f)), Wait(.12f)];

    void Raise(float share) => Inside.Lid.Scale = new(1, share, 1);

    void Burst()
    {
        Sound.StopSoundEffect(SoundName.VIBRATING_BOOSTER);
        Sound.PlaySoundEffect(SoundName.EXPLODING_BOOSTER);
        Sparks.Play();
    }

    void Setup(AssetBundleEntryModel? pack)
    {
        Release();
        var path = pack is { DefaultModel: { BundleName: { } bundle, AssetName: { } name } } ? $"{bundle}/{name}" : "";
        isFlat = !AssetFiles.Exists($"{path}-front");
        Front.Node.Active = Lid.Node.Active = !isFlat;
        Flat.Node.Active = isFlat;
        if (isFlat)
        {
            Flat.Setup(pack?.ToDefaultEntry());
            return;
        }
        Front.Art = Borrow($"{path}-front");
        Lid.Art = Borrow($"{path}-lid");
        Inside.LidArt.Art = Borrow($"{path}-open");
    }

    Art? Borrow(string path)
    {
        var art = AssetFiles.Load<Art>(path);
        if (art is not null)
            borrowed.Add(art);
        return art;
    }

    void Release()
    {
        borrowed.ForEach(AssetFiles.Release);
        borrowed.Clear();
    }

    protected override void WhenFreed()
    {
        base.WhenFreed();
        Release();
    }

    /// <summary>The back of a pack; its front comes with <see cref="Build"/>.</summary>
    public static PackInside BuildInside(INode ui, At at)
    {
        var place = ui.Child(at, "Inside");
        var rays = place.Rays(Centre(2100, 2100).Up(120));
        // It opens on its hinges.
        var lid = place.Child(Top(Height).Up(Height - 22).Turn(.5f, 0), "Lid");
        var picture = lid.Picture(Fill);
        picture.CatchesPointer = false;
        var light = place
            .Child(Fill.Inset(70, -60, 70, 190), "Light")
            .Add(new CardGlow { Tint = Skin.Sun with { A = 0 } });
        var cards = place.Child(Centre(10, 10), "Cards");
        foreach (var (along, tilt) in new[] { (-104f, 13f), (104f, -13f), (0f, 0f) })
        {
            var back = cards.Child(Centre(CardParts.Width, CardParts.Height).Along(along), "Back");
            back.Add(new CardBackFace());
            back.Scale = new(.54f);
            back.Lean = tilt;
        }
        return place.Add(
            new PackInside
            {
                Rays = rays.Node,
                Lid = lid,
                LidArt = picture,
                Light = light,
                Cards = cards,
            }
        );
    }

    public static PackBox Build(INode ui, At at, PackInside inside)
    {
        var place = ui.Child(at, "Pack");
        var body = place.Child(Fill, "Body");
        var front = body.Picture(Fill);
        var lid = body.Picture(Top(201).Up(164));
        var flat = body.Image(Centre(420, 420).Up(60));
        front.CatchesPointer = lid.CatchesPointer = false;
        var sparks = place.Child(Top(10).Wide(10), "Sparks").Add(BoosterCards.Sparks());
        (sparks.Burst, sparks.Speed, sparks.From, sparks.To) = (90, 1000, Colour.White, Skin.Sun with { A = 0 });
        return place.Add(
            new PackBox
            {
                Inside = inside,
                Body = body,
                Front = front,
                Lid = lid,
                Flat = flat,
                Sparks = sparks,
            }
        );
    }
}

/// <inheritdoc cref="PackBox.Inside"/>
public sealed class PackInside : Component
{
    /// <summary>Behind all of it, once it is open.</summary>
    public required Node Rays { get; init; }
    public required Node Lid { get; init; }
    public required Picture LidArt { get; init; }
    public required CardGlow Light { get; init; }
    public required Node Cards { get; init; }

    /// <summary>Where the cards are when they look out.</summary>
    public System.Numerics.Vector2 Risen { get; } = new(0, 128);

    /// <summary>These are still in it.</summary>
    public void Show(IReadOnlyList<ClaimableRewardItemModel> left)
    {
        // The one in front goes last.
        foreach (var (i, card) in Cards.Children.Reverse().Index())
        {
            card.Active = i < left.Count;
            if (card.Active)
                card.Get<CardBackFace>()!.Show(left[^(i + 1)]);
        }
    }
}
