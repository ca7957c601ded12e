/*
 * Builds a gallery page that shows the screen after a catch, with fixed sample values in place of
 * a real result. Build stacks the backdrop, a dark veil, the shine, the fishing line and the
 * hanging fish from back to front, then hands a panel to Result, which fills it from the ribbon at
 * the top down to the two buttons. Positions are plain numbers that depend on one another, so
 * moving one part often means moving its neighbours.
 */
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>A catch as it was drawn before the game existed.</summary>
static class CatchPage
{
    [GalleryPage("Look: catch", 72)]
    static void Build(Node page)
    {
        var screen = LookPages.Screen(page);
        // What stands still behind a fish that moves is kept, else it would be scaled in every frame.
        var view = screen.Picture(Fill, "fishery-reef/card");
        (view.Mode, view.Keep) = (PictureMode.Cover, true);
        screen
            .Child()
            .Add(
                new Box
                {
                    Ramp = new Ramp(
                        (0, Colour.Hex("#06405E66")),
                        (.5f, Colour.Hex("#04324A80")),
                        (1, Colour.Hex("#02161FE0"))
                    ),
                    RampAngle = -90,
                }
            );
        var shine = screen.Picture(Spot(0, 1, 1720, 1720).Inset(-390, -360, 0, 0), "ui/shine");
        shine.Tint = Colour.Hex("#FFD98A8C");
        shine.Keep = true;
        // The line ends at 170, which is 26 below the top of the fish's box at 144, and at 512 it
        // runs close to that box's middle, 300 + 210 = 510. Move the two together, or the fish
        // will seem to hang from nothing.
        screen.Box(Spot(0, 1, 3, 170).Inset(512, 0, 0, 0), Colour.Hex("#FFFDF2"));

        var fish = screen.Model(Spot(0, 1, 420, 870).Inset(300, 144, 0, 0));
        fish.Hanging = true;
        // The page doesn't wait for the model to load.
        MainThread.Forget(fish.Show(new LoadEntry("fish", "mahi", LoadingSource.AssetBundle)));
        Result(screen.Panel(Spot(0, 1, 940, 800).Inset(880, 132, 0, 0), Skin.Panel with { Radius = 38 }));
    }

    static void Result(PanelFace panel)
    {
        var mythical = Skin.Rarity("mythical");
        // Raised by 54 of its 76, so the ribbon sits across the panel's upper edge with 22 inside.
        panel.Ribbon(Top(76).Wide(420).Up(54), "NEW RECORD");
        panel.Text(Top(100).Inset(56, 62, 260, 0), Skin.Text.FishName.ToLeft, "Mahi-mahi");
        panel.Chip(Spot(1, 1, 190, 54).Inset(0, 74, 56, 0), mythical.Tone, mythical.Name);
        panel.Stars(Spot(0, 1, 420, 82).Inset(51, 153, 0, 0), 82, 4);
        panel.Text(Top(50).Inset(506, 168, 56, 0), Skin.Text.Value.ToLeft.In(Colour.Hex("#FFE7A8")), "Trophy size");

        var weight = panel.Panel(Top(158).Inset(56, 254, 56, 0), Skin.Well);
        weight.Icon(Left(112).High(112).Along(26), "weight");
        weight.Text(Left(320).Along(150), Skin.Text.Hero.Edged().ToLeft, "14.82");
        weight.Text(Left(80).High(70).Along(478).Up(-14), Skin.Text.Title.ToLeft, "kg");
        weight.Text(Top(40).Inset(0, 44, 28, 0), Skin.Text.Label.ToRight, "Best so far");
        weight.Text(Top(44).Inset(0, 80, 28, 0), Skin.Text.Value.ToRight, "12.40 kg");

        (string Icon, string Value, string Text)[] three =
        [
            ("star", "1,240", "points"),
            ("tension", "+46 %", "combo"),
            ("coin", "380", "coins"),
        ];
        for (int i = 0; i < 3; i++)
        {
            // Three wells of 262 at steps of 283 leave gaps of 21. The last ends at 56 + 566 + 262
            // = 884, which keeps the margin of 56 in a panel 940 wide.
            var well = panel.Panel(Spot(0, 1, 262, 112).Inset(56 + i * 283, 434, 0, 0), Skin.Well);
            well.Icon(Left(76).High(76).Along(16), three[i].Icon);
            well.Text(Top(56).Inset(102, 14, 10, 0), Skin.Text.Heading.Sized(46).ToLeft, three[i].Value);
            well.Text(Top(34).Inset(102, 64, 10, 0), Skin.Text.Label.Sized(27).ToLeft, three[i].Text);
        }

        panel.Icon(Spot(0, 1, 76, 76).Inset(58, 566, 0, 0), "trophy");
        panel.Text(Spot(0, 1, 240, 40).Inset(152, 566, 0, 0), Skin.Text.Label.Sized(30).ToLeft, "Reef ranking");
        panel.Text(Spot(0, 1, 160, 50).Inset(152, 598, 0, 0), Skin.Text.Heading.Sized(44).ToLeft, "12th");
        (string Icon, string Text, float X)[] medals = [("clan", "First catch", 266), ("tension", "Steady line", 86)];
        foreach (var (icon, text, x) in medals)
        {
            panel.Medal(Spot(1, 1, 74, 74).Inset(0, 562, x, 0), icon);
            // The text is 170 wide and the medal 74, so starting it 48 nearer the edge puts both
            // on one middle: x - 48 + 85 = x + 37. The medals are 180 apart, which leaves 10
            // between their texts.
            panel.Text(Spot(1, 1, 170, 36).Inset(0, 642, x - 48, 0), Skin.Text.Label.Sized(26).In(Skin.Cream), text);
        }
        panel.Button(Spot(0, 0, 330, 92).Inset(56, 0, 0, 22), Skin.Blue, "Share", "chat");
        panel.Button(Spot(1, 0, 468, 92).Inset(0, 0, 56, 22), Skin.Red, "Cast again", "cast");
    }
}
