using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>How the list of a pack's contents looks.</summary>
static class BoosterSummaryLayout
{
    public static readonly Template<BoosterSummaryCardElement> Card = new("packs/summary-card", ui => Build(ui, .88f));
    public static readonly Template<BoosterSummaryCardElement> SmallCard = new(
        "packs/summary-card-small",
        ui => Build(ui, .66f)
    );

    static BoosterSummaryCardElement Build(Node ui, float scale)
    {
        ui.Place(Centre(CardParts.Width * scale + 24, CardParts.Height * scale + 88));
        var all = ui.Child(Fill, "All");
        var card = all.Child(Spot(.5f, 1, CardParts.Width, CardParts.Height).Turn(.5f, 1).Up(-12), "Card");
        card.Scale = new(scale, scale, 1);
        var face = card.Put(BoosterCards.Face, Fill);
        Node Mark(string icon)
        {
            var mark = card.Panel(Spot(0, 1, 64, 64).Inset(-12, -12, 0, 0), Skin.Label);
            mark.Icon(Fill.Inset(8, 8, 8, 8), icon);
            return mark.Node;
        }
        return new()
        {
            Card = all,
            Face = face,
            rodButton = card.Button(Fill, Colour.White with { A = 0 }),
            vip = Mark("crown"),
            extra = Mark("ticket"),
            gainedAmountText = BoosterCards.Gained(card),
            upgradeButton = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0)),
            sellButton = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0)),
        };
    }

    public static BoosterSummaryElement Build(Node ui, TkButton done)
    {
        ui.Money(Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
        // Beside the money, which the prices below are about.
        var head = ui.Child(Spot(0, 1, 1000, 120).Inset(60, 36, 0, 0), "Pack");
        head.Add(
            new HorizontalGroup
            {
                Spacing = 26,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var icon = head.Image(Left(110).High(110));
        icon.Node.Add(new LayoutItem { Min = new(110, 110), Preferred = new(110, 110) });
        return ui.Add(
            new BoosterSummaryElement
            {
                icon = icon,
                boosterName = head.Phrase(Fill, Skin.Text.Title.ToLeft.Edged()),
                cardsAmount = head.Text(Fill, Skin.Text.Title.ToLeft.In(Skin.Sun).Edged()),
                Cards = ui.CentredList(Centre(1800, 744).Up(-8), 28),
                Done = done.Node,
            }
        );
    }
}
