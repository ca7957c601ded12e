using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Player;

/// <summary>How a new level looks: its number and its gifts, and below them what it opens.</summary>
static class LevelUpLayout
{
    [Window(typeof(LevelUpWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<LevelUpWindowView> Window = new(
        "player/level-up",
        ui =>
        {
            // Whatever lies below is not read now.
            ui.Box(Fill, Skin.Night);
            var all = Winnings.Ground(ui);
            var popup = all.Popup(Centre(1180, 830).Up(-24), "levelUp.title", Ground.Water);
            // It is taken, not left.
            popup.Close.Node.Active = false;
            popup.Rays(Centre(900, 900).Up(90));
            var hexagon = popup.Child(Spot(0, 1, 190, 212).Inset(58, 226, 0, 0), "Level");
            hexagon.Phrase(Top(50).Wide(260).Up(50), Skin.Text.Heading.Edged(), "levelUp.level");
            hexagon.Add(new HexagonFace());
            var hero = popup.Image(Centre(276, 276));
            hero.Component!.Effect = PaintEffect.Raised;
            var bubble = popup.Tooltip(Centre(700, 84).Up(-200).Along(150));
            bubble.Point(ArrowSide.Left);
            ui.PopsUp(all);
            return new()
            {
                Everything = all,
                Hero = hero,
                Place = popup.Face!,
                levelText = hexagon.Text(Fill.Inset(20, 0, 20, 4), Skin.Text.Hero.Sized(110).In(Skin.OnPaper)),
                bubble = bubble.Node,
                word = bubble.Text(Fill.Inset(84, 8, 30, 8), Skin.Text.OnPaper.Sized(34)),
                portrait = bubble.Image(Left(120).High(120).Along(-54)),
                newsText = popup.Text(Centre(700, 70), Skin.Text.Heading.Sized(52).Edged()),
                gifts = popup.Text(Top(74).Wide(1060).Up(-98), Skin.Text.Value.Sized(30).Edged()),
                rewardListView = Winnings.List(popup, 0, 0),
                claimButton = popup.Button(Bottom(104).Wide(440).Up(-8), Skin.Gold, "claim").AsMain(),
                laterButton = popup.Button(Bottom(104).Wide(340).Up(-8).Along(-235), Skin.Blue, "first.later"),
                tryButton = popup.Button(Bottom(104).Wide(440).Up(-8).Along(175), Skin.Gold, "first.try").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<LevelUpWindowState, LevelUpModel>(game =>
            new(new() { currentLevel = 12 }, game.RewardManager.Create(game.Reward()))
        ),
    };
}
