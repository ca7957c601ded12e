using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Player;

/// <summary>How a new level looks: what it opens stands in the light, its number beside it, its reward below.</summary>
static class LevelUpLayout
{
    [Window(typeof(LevelUpWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<LevelUpWindowView> Window = new(
        "player/level-up",
        ui =>
        {
            var all = Winnings.Ground(ui);
            var popup = all.Popup(Centre(1180, 830).Up(-24), "", Ground.Water);
            // It is taken, not left.
            popup.Close.Node.Active = false;
            popup.Rays(Centre(900, 900).Up(90));
            var hexagon = popup.Child(Spot(0, 1, 190, 212).Inset(64, 200, 0, 0), "Level");
            hexagon.Phrase(Top(50).Wide(260).Up(50), Skin.Text.Heading.Edged(), "upgrade.level");
            hexagon.Add(new HexagonFace());
            var hero = popup.Image(Centre(560, 350).Up(96));
            hero.Component!.Effect = PaintEffect.Raised;
            ui.PopsUp(all);
            return new()
            {
                Everything = all,
                Title = popup.Title,
                Hero = hero,
                levelText = hexagon.Text(Fill.Inset(20, 0, 20, 4), Skin.Text.Hero.Sized(110).In(Skin.OnPaper)),
                featuresContainer = popup.List(Spot(1, 1, 260, 372).Inset(0, 126, 34, 0), Flow.Down(10).InMiddle()),
                nextWaterText = popup.Text(Bottom(44).Inset(60, 0, 60, 0).Up(290), Skin.Text.Value.Sized(34).Edged()),
                rewardListView = Winnings.List(popup, 190, -230, 1060),
                claimButton = popup.Button(Bottom(104).Wide(440).Up(-8), Skin.Gold, "claim").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<LevelUpWindowState, LevelUpModel>(game =>
            new(new() { currentLevel = 12 }, game.RewardManager.Create(game.Reward()))
        ),
    };
}
