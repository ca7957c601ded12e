using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Player;

/// <summary>How a new level looks: its number in the light, and its reward below.</summary>
static class LevelUpLayout
{
    [Window(typeof(LevelUpWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<LevelUpWindowView> Window = new(
        "player/level-up",
        ui =>
        {
            var all = Winnings.Ground(ui);
            all.Ribbon(Top(96).Wide(760).Up(-110))
                .Node.Add(new Localization.PhraselText { TranslationId = "levelUp.title" });
            var hexagon = all.Child(Top(330).Wide(330).Up(-214), "Level");
            hexagon.Add(new HexagonFace());
            var level = hexagon.Text(Fill.Inset(40, 0, 40, 8), Skin.Text.Hero.Sized(170).In(Skin.Red.Body));
            ui.PopsUp(all);
            return new()
            {
                Everything = all,
                levelText = level,
                featuresContainer = all.List(Centre(520, 330).Along(480).Up(160), Flow.Down(14)),
                nextWaterText = all.Text(Bottom(48).Up(16), Skin.Text.Value.Sized(34).Edged()),
                rewardListView = Winnings.List(all, 330, -174),
                claimButton = all.Button(Bottom(104).Wide(440).Up(78), Skin.Gold, "claim").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<LevelUpWindowState, LevelUpModel>(game =>
            new(new() { currentLevel = 12 }, game.RewardManager.Create(game.Reward()))
        ),
    };
}
