/*
 * Builds the tile of one species and hands its parts to a StarMeterFishElement, which fills and
 * switches them later. The delegate places the nodes first, then creates the element and ties
 * three switches to them: the claim state, a species not yet caught, and one without a lure. The
 * state names have to match the strings that the element passes to ChangeState.
 */
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How a fish and its stars look.</summary>
static class StarMeterFishLayout
{
    static readonly PanelLook golden = Skin.Tile with { Radius = 24, Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };
    static readonly PaintEffect shape = PaintEffect.Silhouette(Colour.Hex("#0E3346"));

    public static readonly Template<StarMeterFishElement> Fish = new(
        "stars/fish",
        ui =>
        {
            ui.Place(Centre(282, 208));
            // The button fills the tile, but its own face is fully transparent. The gold is a
            // separate panel, so that the claim switch can show it for CLAIM alone.
            var tile = ui.Button(Fill, Colour.White with { A = 0 });
            // The element plays a sound itself, and just for a press that claims.
            tile.ClickSound = null;
            var ready = tile.Panel(Fill.Inset(2, 2, 2, 2), golden);
            var icon = tile.Image(Top(112).Inset(12, 14, 12, 0));
            var places = tile.Child(Spot(1, 0, 72, 84).Turn(1, 0).Inset(0, 0, -6, -4), "Colours");
            places.Scale = new(.78f);
            var stars = tile.Icon(Spot(0, 1, 42, 42).Inset(8, 4, 0, 0), "star");
            var name = tile.Text(Top(40).Inset(10, 124, 10, 0), Skin.Text.Value.Sized(31).Edged());
            var strip = tile.Child(Bottom(42).Inset(4, 0, 4, 0).Up(4), "Next");
            // The next star brings so many cards.
            var place = strip.Child(Centre(116, 42), "Reward");
            // Of the 116 units the icon takes 56 and the amount starts at 60, which leaves 56 for
            // its text.
            var reward = place.Add(
                new RewardSlot
                {
                    Icon = place.IconElement(Left(56).Inset(0, 0, 0, 0)),
                    Amount = place.Text(Fill.Inset(60, 0, 0, 2), Skin.Text.Value.Sized(28).ToLeft.Edged()),
                }
            );
            var caught = GoldenPlaces.Build(places, Top(42), Bottom(42));
            caught.ShowsMissing = false;
            var done = strip.Icon(Centre(44, 44), "crown");
            // Moved 86 from the centre, the gift ends 64 from it and so stays clear of the reward,
            // which ends at 58.
            var claim = strip.Icon(Centre(44, 44).Along(-86), "gift");
            var colours = ui.Add(new CanvasGroup());
            // The two toggles change different things, the effect of the icon and the tint of the
            // whole tile, so both can be on at once. BASIC and EMPTY have no entry in the claim
            // switch, so neither gift, crown nor gold belongs to them. The claim animation ends at
            // scale 1 after .4 seconds, which leaves the slot ready for the next play.
            return new()
            {
                fishIcon = icon,
                fishName = name,
                colours = caught,
                starsText = stars.Text(Right(60).Along(62), Skin.Text.Value.Sized(32).ToLeft.Edged()),
                rewardElement = reward,
                uncaughtStateSwitch = ui.Add(new ToggleStateSwitch())
                    .Set(
                        icon.Get<Picture>()!,
                        fish => fish.Effect,
                        (fish, effect) => fish.Effect = effect,
                        null,
                        PaintEffect.Raised,
                        (Toggle.ON, shape)
                    ),
                fishLockedStateSwitch = ui.Add(new ToggleStateSwitch())
                    .Set(
                        colours,
                        all => all.Tint,
                        (all, tint) => all.Tint = tint,
                        null,
                        Colour.White,
                        (Toggle.ON, Colour.Hex("#9DB4C0"))
                    ),
                claimButton = tile,
                ClaimAnimation = ui.Sequence(
                    Step.Scale(reward, 1.5f, .14f, Curve.EaseOut),
                    Step.Scale(reward, 1, .26f, Curve.OutBack)
                ),
                claimStateSwitch = ui.Switch("BASIC", "CLAIM", "FULL", "EMPTY")
                    .Show(claim, "CLAIM")
                    .Show(done, "FULL")
                    .Show(ready, "CLAIM"),
            };
        }
    );
}
