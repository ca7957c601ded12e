using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How the ladder of stars looks: a rope on the water with its rewards above each step.</summary>
static class StarMeterLineLayout
{
    const float Width = 330;
    const float TileWidth = 268;
    const int MostBetween = 9;

    /// <summary>Where the large star stands; what it brings reaches over into the next step.</summary>
    const float StarAt = Width - LargeStar / 2;
    const float LargeStar = 88;

    /// <summary>Small ones lie between two large ones and touch neither.</summary>
    const float SmallStar = 23;
    const float Free = 14;

    static readonly PaintEffect dark = PaintEffect.Silhouette(Colour.Hex("#1C4A60"));
    static readonly PanelLook golden = Skin.Tile with { Radius = 22, Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };

    public static readonly Template<StarMeterThresholdElement> Step = new(
        "stars/step",
        ui =>
        {
            ui.Place(Centre(Width, 262));
            ui.Rope(Bottom(12).Inset(-6, 0, -6, 0).Up(32));
            var stars = new List<Picture>();
            for (var i = 0; i < MostBetween; i++)
                stars.Add(ui.Icon(Spot(0, 0, SmallStar, SmallStar).Turn(.5f, .5f).Up(62), "star"));
            var tile = ui.Button(Spot(0, 1, TileWidth, 158).Along(StarAt - TileWidth / 2), Colour.White with { A = 0 });
            var ready = tile.Panel(Fill, golden);
            var rewards = tile.Child(Top(112), "Rewards");
            rewards.Add(new PackLayout { Align = new(.5f, 0) });
            var claim = tile.Phrase(
                Bottom(40).Inset(12, 0, 12, 0).Up(6),
                Skin.Text.Value.Sized(32).Edged(Skin.Gold.Deep),
                "claim"
            );
            var tick = tile.Icon(Bottom(40).Wide(40).Up(6), "check");
            var star = ui.Icon(Spot(0, 0, LargeStar, LargeStar).Along(StarAt - LargeStar / 2), "star");
            return new()
            {
                Stars = stars,
                Between = (Free, StarAt - LargeStar / 2 - Free),
                star = star,
                starText = star.Text(Fill.Inset(18, 14, 18, 8), Skin.Text.Value.Sized(32).Edged()),
                packElements = rewards.Add(new RewardRow(RewardRow.Plain)),
                claimButton = tile,
                claimStateSwitch = ui.Switch("waiting", "claim", "received")
                    .Show(claim, "claim")
                    .Show(tick, "received")
                    .Show(ready, "claim"),
            };
        }
    );

    public static void Light(Picture star, bool isLit)
    {
        star.Effect = isLit ? null : dark;
        star.Tint = Colour.White with { A = isLit ? 1 : .6f };
    }
}
