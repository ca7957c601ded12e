using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>A fight as it was drawn before the game existed.</summary>
static class FightPage
{
    [GalleryPage("Look: fight", 71)]
    static void Build(Node page)
    {
        var screen = LookPages.Screen(page);
        var scene = FisheryScenes.Fjord.Make(screen);
        scene.Look = -.5f;
        var rod = scene.Held.Rod("rods/tarnrunner");
        (rod.Grip, rod.Lean, rod.Size, rod.Bend) = (new(450, -470), 12, .9f, .82f);

        // Only its shadow is seen until it is pulled out.
        var fish = scene.World.Child(Centre(4.4f, .9f), "Fish").Add(new FishView { Swing = .4f, Pace = 1.4f });
        fish.Show(AssetFiles.Load<Art>("fish/salmon"), "salmon");
        fish.Effect = PaintEffect.Silhouette(Colour.Hex("#0A1640"));
        fish.Tint = Colour.White with { A = .6f };
        fish.Node.Position = new Vector3(-2, -.55f, 17);

        var splash = scene
            .World.Child(Centre(6.4f, 4.8f).Turn(.5f, .17f), "Splash")
            .Add(new SplashView { Loop = true });
        splash.Node.Position = new Vector3(-4, 0, 17);
        splash.Play();
        var rings = scene.World.Child(Centre(7.4f, 1.7f), "Rings").Add(new RingsView { Every = 1.6f });
        rings.Node.Position = new Vector3(-4, 0, 17.1f);
        scene
            .Held.Child("Line")
            .Add(
                new LineView
                {
                    From = () => rod.TipOnScreen,
                    To = () => splash.Node.ToScreen(default),
                    Slack = .12f,
                }
            );

        Hud(LookPages.Above(screen));
    }

    static void Hud(Node ui)
    {
        var energy = ui.Panel(Spot(0, 1, 330, 72).Inset(480, 366, 0, 0), Skin.Small);
        energy.Icon(Left(64).High(64), "energy");
        energy.Bar(Fill.Inset(68, 17, 22, 17), Skin.Red, .64f).Text(Fill, Skin.Text.Value.Sized(32).Edged(), "64 HP");
        ui.Text(Spot(0, 1, 200, 80).Inset(742, 500, 0, 0), Skin.Text.Praise.Sized(62), "-12");
        ui.Text(Spot(0, 1, 200, 60).Inset(370, 455, 0, 0), Skin.Text.Praise.Sized(44), "-9").Tint = new Colour(
            1,
            1,
            1,
            .7f
        );
        ui.Text(Top(110).Up(-55), Skin.Text.Praise, "Steady hands!");

        var tension = ui.Child(Spot(0, 0, 880, 62).Inset(322, 0, 0, 70)).Add(new TensionBar());
        tension.Text(Left(180).Along(30), Skin.Text.Small.Sized(28).Edged().ToLeft, "SLACK");
        tension.Text(Right(220).Along(-30), Skin.Text.Small.Sized(28).Edged().ToRight, "TOO TIGHT");
        tension.Child(Spot(.545f, 0, 62, 125).Up(-18)).Add(new TensionFloat());

        var combo = ui.Panel(Spot(0, 0, 246, 158).Inset(40, 0, 0, 50), Skin.Panel);
        combo.Text(Left(120).High(110).Along(14).Up(12), Skin.Text.Title.Sized(96).In(Skin.Sun).Edged(), "×3");
        combo.Text(Top(46).Inset(120, 24, 24, 0), Skin.Text.Value.Sized(42).ToRight, "46 %");
        combo.Text(Top(30).Inset(120, 68, 24, 0), Skin.Text.Label.Sized(26).ToRight, "combo");
        combo.Bar(Bottom(22).Inset(22, 0, 22, 18), Skin.Gold, .46f);

        ui.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "back");
        ui.RoundButton(Spot(1, 1, 76, 76).Inset(0, 30, 30, 0), "settings");
        var reel = ui.ReelButton(Spot(1, 0, 300, 300).Inset(0, 0, 64, 50), "REEL IN");
        reel.Panel(Bottom(42).Wide(124).Up(-22), Skin.Tile with { Radius = 14, Shadow = 0 })
            .Text(Fill, Skin.Text.Small.Sized(27), "SPACE");
    }
}
