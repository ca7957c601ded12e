using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Lure cards of 260 × 372; they are made smaller or larger with the scale of their node.</summary>
public static class LureCards
{
    public static readonly Template<LureCardMainView> Card = new(
        "lures/card",
        ui =>
        {
            ui.Place(Centre(CardParts.Width, CardParts.Height));
            var mystery = ui.Rays(Centre(560, 560), Colour.Hex("#9C7BFFB0"));
            var card = ui.Card(Fill, Skin.Rarities[0]);
            var cover = card.Text(Spot(.5f, 1, 216, 230).Inset(0, 16, 0, 0), Skin.Text.Hero.Sized(190), "?");
            var equipped = card.Panel(Spot(1, 1, 52, 52).Inset(0, 6, 6, 0), Skin.Small);
            equipped.Icon(Fill.Inset(7, 7, 7, 7), "cast");
            var dark = card.Box(Fill, Skin.Locked);
            dark.Radius = 26;
            var limit = card.Panel(Spot(.5f, 1, 206, 68).Inset(0, 176, 0, 0), Skin.Small).Node;
            var limitTitle = limit.Text(Top(30).Inset(10, 3, 10, 0), Skin.Text.Small.Sized(22));
            var left = limit.Child(Bottom(34).Up(3), "Left");
            left.Add(
                new HorizontalGroup
                {
                    Spacing = 16,
                    Align = new(.5f, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var time = left.Text(Fill, Skin.Text.Value.Sized(26));
            var uses = left.Text(Fill, Skin.Text.Value.Sized(26));
            var flash = card.Box(Fill, Colour.White with { A = 0 });
            flash.Radius = 26;
            flash.CatchesPointer = false;
            var arrow = card.Ready.AnchoredPosition;
            var below = arrow with { Y = arrow.Y - 54 };
            // What is seen of the lure gives way to the cover.
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new()
            {
                Card = card,
                LegendaryElement = card.Icon(Spot(.5f, 1, 70, 70).Inset(0, -40, 0, 0), "crown").Node,
                FishIcon = card.Image.Node.Add(new LoadableImage()),
                button = button,
                cardStatusStateSwitch = ui.Switch(
                        "Covered",
                        "ReadyToUncover",
                        "Hidden",
                        "ReadyToFuse",
                        "AllStars",
                        "Basic"
                    )
                    .Show(cover, "Covered", "ReadyToUncover")
                    .Show(card.Image, "Hidden", "ReadyToFuse", "AllStars", "Basic")
                    .Show(dark, "Hidden")
                    .Show(card.Ready, "ReadyToFuse", "ReadyToUncover"),
                // The arrow gives way to the label in its corner.
                labelStateSwitch = ui.Switch("None", "Equipped", "New")
                    .Show(equipped, "Equipped")
                    .Show(card.New, "New")
                    .Place(card.Ready, arrow, ("Equipped", below), ("New", below)),
                lockedStateSwitch = ui.Switch("Locked", "Unlocked").Show(card.Lock, "Locked"),
                LockReasons = card.Lock.Text(
                    Spot(.5f, 1, 220, 70).Inset(0, 190, 0, 0),
                    Skin.Text.Value.Sized(28).Edged()
                ),
                LockTime = card
                    .Lock.Text(Spot(.5f, 1, 220, 40).Inset(0, 258, 0, 0), Skin.Text.Value.Sized(30).Edged())
                    .Node.Add(new TimerTextCanvas()),
                Mystery = mystery.Node,
                Limit = limit,
                LimitTitle = limitTitle,
                LimitTime = time.Node.Add(new TimerTextCanvas()),
                LimitUses = uses,
                FuseEffect = card.Node.Sequence(
                    Step.Scale(card, 1.12f, .16f, Curve.EaseOut),
                    Step.Join(Step.Tint(flash, Colour.White with { A = .85f }, .16f)),
                    Step.Scale(card, 1, .34f, Curve.OutBack),
                    Step.Join(Step.Tint(flash, Colour.White with { A = 0 }, .34f))
                ),
            };
        }
    );
}
