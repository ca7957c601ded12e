/*
 * Builds a mock of the main screen from fixed values: a lake scene with boat, rod, float and line,
 * and a HUD laid over it. Build takes a screen from LookPages, fills the scene, then hands a
 * second, higher canvas to Hud. The line ties rod and float together by asking for both ends
 * through delegates. Hud writes literal amounts and attaches no handlers, so it shows looks and no
 * game state.
 */
using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>The main screen as it was drawn before the game existed: a measure for looks and for speed.</summary>
static class MainScreenPage
{
    [GalleryPage("Look: main screen", 70)]
    static void Build(Node page)
    {
        var screen = LookPages.Screen(page);
        var scene = FisheryScenes.Lake.Make(screen);
        scene.Held.Boat();
        var rod = scene.Held.Rod("rods/tarnrunner");
        (rod.Grip, rod.Lean, rod.Size, rod.Bend) = (new(370, -540), -8, .64f, .06f);

        var bobber = scene.World.Child(Centre(.34f, .74f).Turn(.5f, .3f), "Float").Add(new FloatView());
        bobber.Node.Position = new Vector3(3.7f, .12f, 23);
        // The rings share the float's x and lie at height 0, a tenth further in z; whoever moves
        // the float must move them too.
        var rings = scene.World.Child(Centre(2.6f, .62f), "Rings").Add(new RingsView());
        rings.Node.Position = new Vector3(3.7f, 0, 23.1f);
        var rise = scene.World.Child(Centre(3.4f, .8f), "Rise").Add(new RingsView { Every = 5, Strength = .5f });
        rise.Node.Position = new Vector3(-3.6f, 0, 24);
        // Both ends are delegates, so the line can ask again where they are; the lower end is a
        // point .4 above the float's origin, turned into screen coordinates.
        scene
            .Held.Child("Line")
            .Add(
                new LineView
                {
                    From = () => rod.TipOnScreen,
                    To = () => bobber.Node.ToScreen(new Vector3(0, .4f, 0)),
                    Slack = .35f,
                }
            );

        Hud(LookPages.Above(screen));
    }

    static void Hud(Node ui)
    {
        var player = ui.Panel(Spot(0, 1, 330, 86).Inset(96, 36, 0, 0), Skin.Small);
        player.Text(Top(44).Inset(78, 6, 20, 0), Skin.Text.Value.Sized(34).ToLeft, "Marlow");
        // The fill is worked out by hand: 3,450 / 5,000 = .69. Text and share must be changed
        // together.
        player
            .Bar(Bottom(28).Inset(78, 0, 26, 12), Skin.Blue, .69f)
            .Text(Fill, Skin.Text.Small.Sized(22).Edged(), "3,450 / 5,000");
        // Radius 59 is half of 118, which makes the tile a circle. It reaches from 35 to 153
        // across and so covers the start of the panel at 96; the panel's text begins at 96 + 78 =
        // 174, clear of it.
        var portrait = ui.Panel(
            Spot(0, 1, 118, 118).Inset(35, 23, 0, 0),
            Skin.Tile with
            {
                Radius = 59,
                Rim = Colour.Hex("#FFF0B0"),
                RimBelow = Colour.Hex("#F0A01C"),
            }
        );
        portrait.Icon(Fill.Inset(12, 12, 12, 12), "").Art = AssetFiles.Load<Art>("fish/perch-icon");
        ui.Badge(Spot(0, 1, 34, 34).Inset(76, 123, 0, 0), "24");

        // This row is measured from the right edge: buttons at 36 and 140, pills at 246 and 480. A
        // wider item pushes nothing along, so the insets of those to its left must be raised by
        // hand.
        ui.Pill(Spot(1, 1, 262, 56).Inset(0, 40, 480, 0), "coin", "128,450");
        ui.Pill(Spot(1, 1, 200, 56).Inset(0, 40, 246, 0), "pearl", "320");
        ui.RoundButton(Spot(1, 1, 76, 76).Inset(0, 30, 140, 0), "inbox").Badge(Spot(1, 1, 34, 34).Up(8).Along(8), "3");
        ui.RoundButton(Spot(1, 1, 76, 76).Inset(0, 30, 36, 0), "settings");
        ui.Text(Top(60).Wide(600).Up(-32).Along(-134), Skin.Text.Title.Sized(46).Edged(), "Larch Lake");
        ui.Text(
            Top(36).Wide(600).Up(-84).Along(-134),
            Skin.Text.Value.Sized(26).Edged().In(Colour.Hex("#FFE7B0")),
            "9 of 14 species"
        );

        (float X, float Y, string Icon, string Text, string Badge)[] round =
        [
            (1, 148, "shop", "Shop", ""),
            (1, 288, "clan", "Clan", "2"),
            (1, 428, "trophy", "2 h 14 m", ""),
            (0, 188, "star", "18 / 25", ""),
            (0, 328, "gift", "Free", "1"),
        ];
        foreach (var (x, y, icon, text, badge) in round)
        {
            // X is 0 for the left side and 1 for the right, and also picks the sign of the shift,
            // so both columns move inwards. Y steps by 140, which leaves 44 between buttons of 96.
            var button = ui.RoundButton(Spot(x, 1, 96, 96).Inset(26, y, 26, 0).Along(x == 0 ? 26 : -26), icon, text);
            if (badge.Length > 0)
                button.Badge(Spot(1, 1, 34, 34).Up(4).Along(4), badge);
        }

        var card = ui.Card(Spot(0, 0, CardParts.Width, CardParts.Height).Inset(50, 0, 0, 34), Skin.Rarity("epic"));
        card.Node.Scale = new(.92f);
        card.Node.Euler = new(0, 0, 4);
        card.Image.Art = AssetFiles.Load<Art>("lures/tang");
        (card.Title.Text, card.Level.Text, card.Copies.Value, card.CopiesText.Text) = (
            "Violet Shad",
            "7",
            .6f,
            "12 / 20"
        );
        ui.Icon(Spot(0, 0, 92, 92).Inset(244, 0, 0, 24), "album");

        var rod = ui.Tile(Spot(0, 0, 214, 214).Inset(352, 0, 0, 40), Skin.Tile);
        var reel = rod.Icon(Fill.Inset(10, 10, 10, 44), "");
        reel.Art = AssetFiles.Load<Art>("rods/tarnrunner-icon");
        rod.Text(Bottom(40).Inset(12, 0, 12, 8), Skin.Text.Value.Sized(30), "Tarn Runner");
        rod.Badge(Spot(1, 1, 34, 34).Up(10).Along(10));

        ui.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 88, 58), "CAST");
    }
}
