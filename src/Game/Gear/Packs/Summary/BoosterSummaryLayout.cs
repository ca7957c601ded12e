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
        return new()
        {
            Card = all,
            Face = card.Put(BoosterCards.Face, Fill),
            gainedAmountText = BoosterCards.Gained(card),
            upgradeButton = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0)),
            sellButton = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0)),
        };
    }

    public static BoosterSummaryElement Build(Node ui, TkButton done)
    {
        var head = ui.Child(Top(120).Wide(1100).Up(-36), "Pack");
        var icon = head.Image(Left(120));
        return ui.Add(
            new BoosterSummaryElement
            {
                icon = icon,
                boosterName = head.Phrase(Fill.Inset(140, 10, 150, 10), Skin.Text.Title.ToLeft.Edged()),
                cardsAmount = head.Text(Right(140), Skin.Text.Title.ToRight.In(Skin.Sun).Edged()),
                Cards = ui.CentredList(Centre(1800, 744).Up(-8), 28),
                Done = done.Node,
            }
        );
    }
}
