/*
 * Builds a gallery page that shows the lure album with fixed sample values, so it can be looked at
 * without any player's progress. Build lays out the backdrop, the top bar, the fish and the two
 * buttons itself, and leaves the list of fisheries, the panel about the fish and the row of lure
 * cards to three helpers. They share no state beyond the node they are given. What is added later
 * lies on top, so the order of calls matters.
 */
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>The lure album as it was drawn before the game existed.</summary>
static class AlbumPage
{
    [GalleryPage("Look: album", 73)]
    static void Build(Node page)
    {
        var screen = LookPages.Screen(page);
        // The backdrop stands still behind a model, so it is kept rather than scaled again for
        // each frame.
        var water = screen.Picture(Fill, "ui/underwater");
        (water.Mode, water.Keep) = (PictureMode.Cover, true);
        screen.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back");
        screen.Text(Spot(0, 1, 400, 80).Inset(134, 26, 0, 0), Skin.Text.Title.ToLeft.Edged(), "Lures");
        screen.Pill(Spot(1, 1, 262, 56).Inset(0, 38, 288, 0), "coin", "128,450");
        screen.Pill(Spot(1, 1, 200, 56).Inset(0, 38, 54, 0), "pearl", "320");
        var fish = screen.Model(Spot(0, 1, 920, 380).Inset(430, 120, 0, 0));
        // Build doesn't wait for the model; the rest of the page is laid out whether or not the
        // fish has arrived.
        MainThread.Forget(fish.Show(new LoadEntry("fish", "pike", LoadingSource.AssetBundle)));

        Fisheries(screen);
        Known(screen.Panel(Spot(1, 1, 452, 374).Inset(0, 136, 38, 0), Skin.Panel));
        Cards(screen);
        screen.Button(Bottom(80).Wide(350).Along(-179).Up(26), Skin.Green, "Upgrade  2,400", "coin");
        screen.Button(Bottom(80).Wide(330).Along(191).Up(26), Skin.Red, "Fish with it", "cast");
    }

    static void Fisheries(Node screen)
    {
        (string Id, string Name, string Note, bool Chosen, bool Locked)[] all =
        [
            ("lake", "Larch Lake", "9 / 14", true, false),
            ("reef", "Coral Bay", "4 / 16", false, false),
            ("fjord", "Ember Fjord", "Level 30", false, true),
        ];
        // The tiles are 116 high and 134 apart, which leaves 18 between them: they start at 142,
        // 276 and 410.
        for (int i = 0; i < all.Length; i++)
        {
            var (id, name, note, chosen, locked) = all[i];
            var edge = Skin.Tile with { Radius = 24, Edge = chosen ? 6 : 3, EdgeColour = chosen ? Skin.Sun : Skin.Ink };
            var tile = screen.Tile(Spot(0, 1, 318, 116).Inset(36, 142 + i * 134, 0, 0), edge);
            var view = tile.Clip(Fill);
            // One less than the tile's radius of 24, so that the clipped picture follows the
            // inside of the rounded edge.
            view.Radius = 23;
            view.Picture(Fill, $"fishery-{id}/card").Mode = PictureMode.Cover;
            view.Child()
                .Add(
                    new Box
                    {
                        Ramp = new Ramp((0, Colour.Hex("#04202AD9")), (.75f, Colour.Hex("#04202A00"))),
                        RampAngle = 90,
                    }
                );
            // The veil and the lock go into the clipped view, over the picture, and so keep to its
            // round corners. The texts are added to the tile afterwards and are not dimmed by the
            // veil.
            if (locked)
            {
                view.Box(Fill, Skin.Locked);
                view.Icon(Top(56).Wide(56).Up(-14), "lock");
            }
            tile.Text(Bottom(44).Inset(18, 0, 100, 6), Skin.Text.Value.Sized(32).ToLeft.Edged(), name);
            tile.Text(
                Bottom(44).Inset(180, 0, 18, 6),
                Skin.Text.Value.Sized(27).ToRight.Edged().In(Colour.Hex(locked ? "#FFB48A" : "#BFF0E8")),
                note
            );
        }
    }

    static void Known(PanelFace panel)
    {
        panel.Text(Top(60).Inset(32, 20, 32, 0), Skin.Text.Title.Sized(48).ToLeft, "Northern pike");
        panel.Stars(Spot(0, 1, 300, 56).Inset(30, 80, 0, 0), 56, 3);
        (string Name, string Value)[] rows = [("Your record", "8.64 kg"), ("Caught", "37"), ("Lake ranking", "48th")];
        for (int i = 0; i < rows.Length; i++)
        {
            panel.Text(Top(40).Inset(32, 155 + i * 46, 32, 0), Skin.Text.Label.Sized(30).ToLeft, rows[i].Name);
            panel.Text(Top(40).Inset(32, 155 + i * 46, 32, 0), Skin.Text.Value.Sized(34).ToRight, rows[i].Value);
            // Rules go only between rows: a row from 155 ends at 195, its rule lies at 199 and the
            // next row begins at 201. The last row has none.
            if (i < 2)
                panel.Box(Top(2).Inset(32, 199 + i * 46, 32, 0), Colour.Hex("#BFF0F026"));
        }
        // A copy of the tile style without edge, shadow and rims; the shared style itself is
        // unchanged.
        var tag = Skin.Tile with { Radius = 22, Edge = 0, Shadow = 0, Rim = default, RimBelow = default };
        panel
            .Panel(Spot(0, 0, 104, 44).Inset(32, 0, 0, 28), tag)
            .Text(Fill, Skin.Text.Label.Sized(27).In(Skin.Cream), "Reeds");
        panel
            .Panel(Spot(0, 0, 94, 44).Inset(148, 0, 0, 28), tag)
            .Text(Fill, Skin.Text.Label.Sized(27).In(Skin.Cream), "Dusk");
    }

    static void Cards(Node screen)
    {
        (string Lure, string Name, string Rarity, int Level, int Have, int Need)[] all =
        [
            ("mackerel", "River Minnow", "basic", 11, 40, 60),
            ("perch", "Perch Darter", "common", 9, 22, 40),
            ("cod", "Copper Spoon", "rare", 6, 14, 20),
            ("payara", "Reed Prowler", "legendary", 4, 12, 10),
            ("tang", "Violet Shad", "epic", 7, 12, 20),
            ("snapper", "Coral Popper", "mythical", 2, 1, 4),
            ("", "Mysterious", "mysterious", 0, 0, 1),
        ];
        // The middle one is the choice, and lies on top.
        foreach (int i in (int[])[0, 6, 1, 5, 2, 4, 3])
        {
            var (lure, name, rarity, level, have, need) = all[i];
            int side = i - 3,
                away = Math.Abs(side);
            // The neighbours of the middle card get 22 of extra room, and cards further out close
            // up by 14 a step. For sides 1, 2 and 3 this gives 274, 512 and 750; the middle stays
            // at 0 because its sign is 0.
            float x = side * 252 - Math.Sign(side) * (away - 1) * 14 + Math.Sign(side) * 22;
            var card = screen.Card(
                Centre(CardParts.Width, CardParts.Height).Along(x).Up(540 - 748 - away * 10),
                Skin.Rarity(rarity)
            );
            // The scale falls from 1.06 in the middle to .82, .74 and .66 outwards, while each
            // step also lowers the card by 10 and tilts it by 1.6 more.
            card.Node.Scale = new(away == 0 ? 1.06f : .9f - .08f * away);
            card.Node.Euler = new(0, 0, -side * 1.6f);
            card.Title.Text = name;
            card.Level.Text = $"{level}";
            // The cast keeps the fraction, as whole numbers would turn 40 / 60 into 0. The value
            // can pass 1: 12 copies of 10 give 1.2, and the same comparison then turns the bar
            // green and marks the card as ready.
            card.Copies.Value = have / (float)need;
            card.Copies.Tone = have >= need ? Skin.Green : Skin.Blue;
            card.CopiesText.Text = $"{have} / {need}";
            card.Ready.Active = have >= need;
            card.New.Active = i == 2;
            // An empty lure name stands for a card not yet discovered: no art is loaded and the
            // card is shown covered.
            if (lure.Length > 0)
                card.Image.Art = AssetFiles.Load<Art>($"lures/{lure}");
            else
                card.Covered = true;
        }
    }
}
