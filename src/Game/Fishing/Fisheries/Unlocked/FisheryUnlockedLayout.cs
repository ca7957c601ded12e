using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How a new water looks: its view as a picture on the wall, and the way there.</summary>
static class FisheryUnlockedLayout
{
    [Window(typeof(FisheryUnlockedPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<FisheryUnlockedPopupView> Window = new(
        "fisheries/unlocked",
        ui =>
        {
            var all = Winnings.Ground(ui);
            var frame = all.Panel(Centre(1180, 664).Up(62), Skin.Tile with { Radius = 38 });
            var view = frame.Clip(Fill.Inset(12, 12, 12, 12));
            view.Radius = 28;
            var picture = view.Image(Fill);
            picture.Get<Picture>()!.Mode = PictureMode.Cover;
            view.Child()
                .Add(
                    new Box
                    {
                        Ramp = new Ramp((0, Colour.Hex("#04202AE6")), (.74f, Colour.Hex("#04202A00"))),
                        RampAngle = 90,
                    }
                );
            // It leaps out of the picture.
            var fish = frame.Image(Centre(640, 320).Along(280).Up(122), "Fish");
            fish.Node.Euler = new(0, 0, -16);
            fish.Component!.Effect = PaintEffect.Raised;
            fish.Component.Keep = true;
            var name = frame.Text(Bottom(110).Inset(56, 0, 56, 0).Up(252), Skin.Text.FishName.ToLeft.Edged());
            var about = frame.Text(
                Bottom(92).Inset(58, 0, 58, 0).Up(166),
                Skin.Text.Value.Sized(34).ToLeft.Edged() with
                {
                    Wrap = true,
                }
            );
            var row = frame.Child(Spot(1, 0, 620, 112).Inset(0, 0, 44, 46), "Rewards");
            row.Add(new PackLayout { Align = new(1, .5f), elementSeparation = 14 });
            // Nobody takes it for the fare.
            var gift = frame.Phrase(
                Spot(0, 0, 440, 50).Inset(58, 0, 0, 76),
                Skin.Text.Value.Sized(34).ToLeft.Edged(),
                "fisheryUnlocked.gift"
            );
            var pack = row.Panel(Centre(340, 104), Skin.Small);
            all.Ribbon(Centre(760, 96).Up(400))
                .Node.Add(new Localization.PhraselText { TranslationId = "fisheryUnlocked.title" });
            ui.PopsUp(all);
            return new()
            {
                Everything = all,
                Gift = gift.Node,
                Booster = pack.Node,
                Rewards = row.Add(new RewardRow(RewardRow.OnTile)),
                fisheryThumbnail = picture,
                fish = fish,
                fisheryNameText = name,
                aboutText = about,
                boosterIcon = pack.Image(Left(112).Inset(14, 6, 0, 6)),
                boosterTitle = pack.Text(Fill.Inset(130, 0, 30, 0), Skin.Text.Value.ToLeft),
                closeAndClaimButton = all.Button(
                    Centre(400, 100).Along(-226).Up(-428),
                    Skin.Blue,
                    "fisheryUnlocked.stay"
                ),
                goToFisheryButton = all.Button(
                        Centre(400, 100).Along(226).Up(-428),
                        Skin.Red,
                        "fisheryUnlocked.go",
                        "map"
                    )
                    .AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<FisheryUnlockedPopupState, FisheryUnlockedPopupModel>(_ =>
            new(new() { fisheryId = "reef" }, null)
        ),
    };
}
