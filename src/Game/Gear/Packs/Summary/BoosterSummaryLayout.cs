using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>How the list of a pack's contents looks.</summary>
static class BoosterSummaryLayout
{
    const float Scale = .74f;
    const float Width = CardParts.Width * Scale + 34;
    const float Height = CardParts.Height * Scale + 84;

    public static readonly Template<BoosterSummaryCardElement> Card = new(
        "packs/summary-card",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var all = ui.Child(Fill, "All");
            var card = all.Child(Spot(.5f, 1, CardParts.Width, CardParts.Height).Turn(.5f, 1).Up(-12), "Card");
            card.Scale = new(Scale, Scale, 1);
            return new()
            {
                Card = all,
                Face = card.Put(BoosterCards.Face, Fill),
                gainedAmountText = BoosterCards.Gained(card),
                upgradeButton = all.Put(Buttons.Price, Bottom(62).Inset(4, 0, 4, 0)),
            };
        }
    );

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
                Cards = ui.CentredList(Fill.Inset(60, 176, 60, 160), 28),
                Done = done.Node,
            }
        );
    }
}
