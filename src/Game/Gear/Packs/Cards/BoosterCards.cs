using Tarnhook.Features.LuresAlbum;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>Cards from packs, as large as lure cards.</summary>
static class BoosterCards
{
    public static readonly Template<PackFace> Face = new(
        "packs/face",
        ui =>
        {
            ui.Place(Centre(CardParts.Width, CardParts.Height));
            var lure = ui.Put(LureCards.Card, Fill);
            var other = ui.Card(Fill, Skin.Rarity("Special"));
            other.Image.Node.Euler = default;
            // Over the upper edge, between the level and the arrow.
            var ribbon = Top(38).Wide(164).Up(18);
            var water = ui.Panel(ribbon, Skin.Small);
            var championship = ui.Panel(ribbon, Skin.Small with { Top = Skin.Sun, Bottom = Skin.Sun });
            championship.Phrase(Fill.Inset(8, 0, 8, 2), Skin.Text.Small.Sized(23).In(Skin.Ink), "duel.championship");
            var onLine = ui.Panel(ribbon, Skin.Small with { Top = Skin.Red.Body, Bottom = Skin.Red.Deep });
            onLine.Phrase(Fill.Inset(8, 0, 8, 2), Skin.Text.Small.Sized(23), "gear.onLine");
            return new()
            {
                Championship = championship.Node,
                OnLine = onLine.Node,
                lureCard = lure,
                otherCard = other,
                otherIcon = other.Image.Node.Add(new LoadableImage()),
                water = water.Text(Fill.Inset(8, 0, 8, 2), Skin.Text.Small.Sized(23)),
                rodProperties = other.Text(Bottom(62).Inset(14, 0, 14, 12), Skin.Text.Small.Sized(23)),
                cardStateSwitch = ui.Switch("BASIC", "LURE_CARD", "REWARD", "ROD_CARD")
                    .Show(lure, "LURE_CARD")
                    .Show(other, "REWARD", "ROD_CARD"),
            };
        }
    );

    public static readonly Template<BoosterCardElement> Card = new(
        "packs/card",
        ui =>
        {
            ui.Place(Centre(CardParts.Width, CardParts.Height));
            // They fly out from behind the card: what it shows stays clear.
            var sparks = ui.Child(Centre(10, 10), "Sparks").Add(Sparks());
            var card = ui.Child(Fill, "Card");
            var glow = card.Child(Fill, "Glow").Add(new CardGlow { Tint = Skin.Sun with { A = 0 } });
            var back = card.Child(Fill, "Back").Add(new CardBackFace());
            var face = card.Put(Face, Fill);
            var ring = Gained(card);
            return new()
            {
                Card = card,
                Back = back,
                Face = face,
                Glow = glow,
                Sparks = sparks,
                gainedAmountRing = ring.Node.Parent!,
                gainedAmount = ring,
                cardButton = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );

    /// <summary>How many copies came, at the lower right corner of a card.</summary>
    public static Label Gained(INode card)
    {
        var plate = card.Panel(
            Spot(1, 0, 92, 56).Inset(0, 0, -22, 136),
            Skin.Small with
            {
                Top = Skin.Gold.Light,
                Bottom = Skin.Gold.Body,
                Edge = 3,
            }
        );
        return plate.Text(Fill.Inset(10, 0, 10, 2), Skin.Text.Heading.Sized(38).Edged(Skin.Gold.Deep));
    }

    /// <summary>Drops of light.</summary>
    public static Particles Sparks() =>
        new()
        {
            Burst = 24,
            Life = .9f,
            Speed = 1100,
            Gravity = 700,
            SizeOverLife = new Curve(new CurveKey(0, 3), new(.4f, 2.4f), new(1, .3f)),
        };
}
