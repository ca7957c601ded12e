using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How a fish and its stars look.</summary>
static class StarMeterFishLayout
{
    static readonly PanelLook plain = Skin.Tile with { Radius = 24 };
    static readonly PaintEffect shape = PaintEffect.Silhouette(Colour.Hex("#4C9DB3"));
    static readonly PanelLook golden = plain with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };

    public static readonly Template<StarMeterFishElement> Fish = new(
        "stars/fish",
        ui =>
        {
            ui.Place(Centre(272, 190));
            var tile = ui.Tile(Fill, plain);
            tile.ClickSound = null;
            var face = tile.Get<TileFace>()!;
            var icon = tile.Image(Top(86).Inset(60, 8, 78, 0));
            var places = tile.Child(Spot(1, 1, 72, 84).Inset(0, 8, 6, 0), "Colours");
            var stars = tile.Icon(Spot(0, 1, 40, 40).Inset(10, 8, 0, 0), "star");
            var name = tile.Text(Top(36).Inset(14, 94, 14, 0), Skin.Text.Value.Sized(28).Edged());
            var strip = tile.Panel(Bottom(50).Inset(10, 0, 10, 8), Skin.Well with { Radius = 18 }).Node;
            var place = strip.Child(Right(116), "Reward");
            var reward = place.Add(
                new RewardSlot
                {
                    Icon = place.IconElement(Left(56).Inset(0, 2, 0, 2)),
                    Amount = place.Text(Fill.Inset(62, 0, 0, 2), Skin.Text.Value.Sized(28).ToLeft.Edged()),
                }
            );
            // So many stars bring so many cards.
            var goal = strip.Child(Left(132).Along(6), "Goal");
            goal.Icon(Right(26).High(26).Along(-6), "right");
            goal.Icon(Left(30).High(30).Along(8), "star");
            var done = strip.Icon(Centre(44, 44), "crown");
            var claim = strip.Icon(Left(44).Inset(12, 3, 0, 3), "gift");
            var colours = ui.Add(new CanvasGroup());
            return new()
            {
                fishIcon = icon,
                fishName = name,
                colours = GoldenPlaces.Build(places, Top(42), Bottom(42)),
                starsText = stars.Text(Right(60).Along(62), Skin.Text.Value.Sized(32).ToLeft.Edged()),
                rewardElement = reward,
                nextRewardStarsText = goal.Text(Fill.Inset(44, 0, 34, 2), Skin.Text.Value.Sized(28).ToLeft),
                fishLockedStateSwitch = ui.Add(new ToggleStateSwitch())
                    .Set(
                        icon.Get<Picture>()!,
                        fish => fish.Effect,
                        (fish, effect) => fish.Effect = effect,
                        null,
                        null,
                        (Toggle.ON, shape)
                    )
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
                    .Show(goal, "BASIC")
                    .Show(claim, "CLAIM")
                    .Show(done, "FULL")
                    .Change(face, f => f.Look, (f, look) => f.Look = look, null, plain, ("CLAIM", golden)),
            };
        }
    );
}
