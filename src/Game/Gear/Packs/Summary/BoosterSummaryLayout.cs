using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>How the list of a pack's contents looks.</summary>
static class BoosterSummaryLayout
{
    public static readonly Template<BoosterSummaryCardElement> Card = new("packs/summary-card", ui => Build(ui, .84f));
    public static readonly Template<BoosterSummaryCardElement> SmallCard = new(
        "packs/summary-card-small",
        ui => Build(ui, .6f)
    );

    /// <summary>What is no card.</summary>
    public static readonly Template<RewardElementWithAction> Thing = RewardElements.Bare;

    static BoosterSummaryCardElement Build(Node ui, float scale)
    {
        ui.Place(Centre(CardParts.Width * scale + 24, CardParts.Height * scale + 88));
        var all = ui.Child(Fill, "All");
        var leaning = all.Child(Top(CardParts.Height * scale).Up(-12).Turn(.5f, 0), "Leaning");
        var card = leaning.Child(Spot(.5f, 1, CardParts.Width, CardParts.Height).Turn(.5f, 1), "Card");
        card.Scale = new(scale, scale, 1);
        var face = card.Put(BoosterCards.Face, Fill);
        Node Mark(string icon)
        {
            var mark = card.Panel(Spot(0, 1, 64, 64).Inset(-12, -12, 0, 0), Skin.Label);
            mark.Icon(Fill.Inset(8, 8, 8, 8), icon);
            return mark.Node;
        }
        var upgrade = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0));
        // Small enough to leave the coin free.
        upgrade.Node.Panel(Spot(0, 1, 36, 36).Inset(-16, -20, 0, 0), Skin.Upgrade).Icon(Fill.Inset(6, 6, 6, 6), "up");
        // Below it, in the gap between two rows.
        upgrade.Node.Phrase(Bottom(28).Up(-31), Skin.Text.Small.Sized(24).Edged(), "album.upgrade");
        var sell = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0));
        var gain = all.Panel(Bottom(62).Inset(4, 0, 4, 0), Skin.Small);
        gain.Node.Active = false;
        return new()
        {
            Card = all,
            Leaning = leaning,
            Face = face,
            faceButton = card.Button(Fill, Colour.White with { A = 0 }),
            vip = Mark("crown"),
            extra = Mark("ticket"),
            fromSkill = Mark("plus"),
            gainedAmountText = BoosterCards.Gained(card),
            use = all.Text(Bottom(70).Inset(-8, 0, -8, 0), Skin.Text.Small.Sized(28).Edged() with { Wrap = true }),
            upgradeButton = upgrade,
            sellButton = sell,
            Gain = gain.Text(Fill.Inset(10, 0, 10, 2), Skin.Text.Value.In(Skin.Green.Light).Edged(Skin.Green.Deep)),
            GainAnimation = gain.Sequence(
                Step.Scale(gain, .6f, 0),
                Step.Scale(gain, 1, .2f, Curve.OutBack),
                Step.Wait(BoosterSummaryCardElement.GainSeconds - .2f)
            ),
        };
    }

    /// <summary>Things that no pack has brought have the whole wall, unless there are packs beside them.</summary>
    /// <param name="hasThings">Besides cards, for the place below these.</param>
    public static void MakeRoom(BoosterSummaryElement summary, bool hasPack, bool hasThings)
    {
        summary.Box.Node.Active = summary.Box.Inside.Node.Active = hasPack;
        var isBeside = hasPack || summary.HasChoice;
        var list = summary.Cards.Above<ScrollArea>()!.Node;
        list.Place(Fill.Inset(isBeside ? left : 24, 134, 24, 196));
        summary.Done.Node.Place(
            hasThings ? besideThings : Bottom(104).Wide(420).Along(isBeside ? (left - 24) / 2 : 0).Up(60)
        );
        summary.Shine.Node.Place(Centre(1500, 1500).Along(isBeside ? 230 : 0).Up(60));
    }

    const float left = 490;
    static readonly At besideThings = Spot(0, 0, 420, 104).Inset(1090, 0, 0, 60);

    /// <summary>Everything lies on wood beside the open pack, the best card in front.</summary>
    public static BoosterSummaryElement Build(Node ui)
    {
        ui.WholeWindow().Ground(Fill, Ground.Wood);
        var shine = ui.Rays(Centre(1500, 1500).Along(230).Up(60), Skin.Sun with { A = .28f });
        var inside = PackBox.BuildInside(ui, Pack);
        var box = PackBox.Build(ui, Pack, inside);
        box.Node.Scale = inside.Node.Scale = new(.84f);
        ui.Money(Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
        // Beside the money, which the prices below are about.
        var head = ui.Child(Spot(0, 1, 1060, 96).Inset(56, 26, 0, 0), "Pack");
        head.Add(
            new HorizontalGroup
            {
                Spacing = 26,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var things = ui.List(Spot(0, 0, 580, 200).Inset(left, 0, 0, 34), Flow.Right(6).InMiddle());
        return ui.Add(
            new BoosterSummaryElement
            {
                Box = box,
                Shine = shine,
                boosterName = head.Phrase(Fill, Skin.Text.Title.Sized(72).ToLeft.Edged()),
                cardsAmount = head.Text(Fill, Skin.Text.Title.Sized(50).ToLeft.In(Skin.Sun).Edged()),
                // Of a third row the heads are seen: there is more.
                Cards = ui.CentredList(Fill.Inset(left, 134, 24, 196), 26),
                Things = things,
                Coupon = ui.Text(Spot(0, 1, 900, 40).Inset(60, 118, 0, 0), Skin.Text.Small.Sized(30).ToLeft.Edged()),
                Done = ui.Button(besideThings, Skin.Gold, "packs.done").AsMain(),
                SellAll = BoosterSummarySellAllView.Build(ui, Spot(1, 0, 300, 88).Inset(0, 0, 44, 66)),
                Flights = ui.ResourceFlights(),
            }
        );
    }

    static readonly At Pack = Spot(0, 0, PackBox.Width, PackBox.Height).Inset(24, 0, 0, 60);
}
