using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How the ladder of stars looks: a path from left to right with a tile above each step.</summary>
static class StarMeterLineLayout
{
    const float Width = 330;
    const float TileWidth = 268;
    const int MostBetween = 9;

    /// <summary>Where the large star stands; the tile reaches over into the next step.</summary>
    const float StarAt = Width - 44;

    static readonly PaintEffect dark = PaintEffect.Silhouette(Colour.Hex("#3F7688"));
    static readonly PanelLook waiting = Skin.Tile with { Radius = 22 };
    static readonly PanelLook golden = waiting with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body };

    public static readonly Template<StarMeterThresholdElement> Step = new(
        "stars/step",
        ui =>
        {
            ui.Place(Centre(Width, 262));
            ui.Box(Bottom(10).Up(36), Colour.Hex("#03141DB0"));
            var stars = new List<Picture>();
            for (var i = 0; i < MostBetween; i++)
                stars.Add(ui.Icon(Spot(0, 0, 25, 25).Turn(.5f, .5f).Up(28), "star"));
            var tile = ui.Tile(Spot(0, 1, TileWidth, 158).Along(StarAt - TileWidth / 2), waiting);
            var face = tile.Get<TileFace>()!;
            var rewards = tile.Child(Top(112), "Rewards");
            rewards.Add(new PackLayout { Align = new(.5f, 0) });
            var claim = tile.Phrase(
                Bottom(40).Inset(12, 0, 12, 0).Up(6),
                Skin.Text.Value.Sized(32).Edged(Skin.Gold.Deep),
                "claim"
            );
            var tick = tile.Icon(Bottom(40).Wide(40).Up(6), "check");
            var star = ui.Icon(Spot(0, 0, 88, 88).Along(StarAt - 44), "star");
            return new()
            {
                Stars = stars,
                StarsWidth = StarAt,
                star = star,
                starText = star.Text(Fill.Inset(18, 14, 18, 8), Skin.Text.Value.Sized(32).Edged()),
                packElements = rewards.Add(new RewardRow(RewardRow.Plain)),
                claimButton = tile,
                claimStateSwitch = ui.Switch("waiting", "claim", "received")
                    .Show(claim, "claim")
                    .Show(tick, "received")
                    .Change(face, f => f.Look, (f, look) => f.Look = look, null, waiting, ("claim", golden)),
            };
        }
    );

    public static void Light(Picture star, bool isLit)
    {
        star.Effect = isLit ? null : dark;
        star.Tint = Colour.White with { A = isLit ? 1 : .6f };
    }
}
