/*
 * Lays out the shared widgets in the looks that Skin defines, as three bands: buttons, toggles and
 * bars, then cards by rarity, then popup, pills, tabs and other parts. Build cuts the page into
 * bands and gives one to each method. States such as locked or toggled are set by hand from the
 * loop index.
 */
using Tarnhook.Engine;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class SkinPage
{
    [GalleryPage("Skin", 50)]
    static void Build(Node page)
    {
        // The bands are fixed: the first ends at 210, the cards take 230 to 530, the parts start
        // at 560. A taller band means moving those below it.
        Buttons(page.Child(Top(210)));
        Cards(page.Child(Top(300).Up(-230)));
        Parts(page.Child(Fill.Inset(0, 560, 0, 0)));
    }

    static void Buttons(Node row)
    {
        (Tone Tone, string Text)[] all =
        [
            (Skin.Red, "Cast"),
            (Skin.Green, "Upgrade"),
            (Skin.Blue, "Details"),
            (Skin.Gold, "Claim"),
            (Skin.Green, "Locked"),
        ];
        for (int i = 0; i < all.Length; i++)
        {
            var button = row.Button(Spot(0, 1, 200, 78).Along(i * 220), all[i].Tone, all[i].Text);
            // Index 4, "Locked", is the one disabled; an entry put before it would shift that
            // state to another button.
            button.Interactable = i < 4;
        }
        row.Button(Spot(0, 1, 310, 84).Along(0).Up(-110), Skin.Red, "Cast again", "cast");
        row.Button(Spot(0, 1, 300, 84).Along(330).Up(-110), Skin.Blue, "Share", "chat");
        row.Toggle(Spot(0, 1, 108, 56).Along(670).Up(-120));
        row.Toggle(Spot(0, 1, 108, 56).Along(800).Up(-120)).IsToggled = true;
        Tone[] tones = [Skin.Blue, Skin.Green, Skin.Red, Skin.Gold];
        for (int i = 0; i < 4; i++)
            row.Bar(Spot(1, 1, 320, 36).Up(-i * 52), tones[i], (i + 1) * .25f);
    }

    static void Cards(Node row)
    {
        // Skin.Rarities must hold at least nine entries, or the index fails. The bar runs from 0 /
        // 8 to 8 / 8, and Ready is shown on the last card, where it is full; the lock and the new
        // mark go to cards 5 and 2.
        for (int i = 0; i < 9; i++)
        {
            var rarity = Skin.Rarities[i];
            var card = row.Card(Spot(0, 1, CardParts.Width, CardParts.Height).Turn(0, 1).Along(i * 166), rarity);
            card.Node.Scale = new(.6f);
            card.Title.Text = rarity.Name;
            card.Level.Text = $"{i + 1}";
            card.Copies.Value = i / 8f;
            card.CopiesText.Text = $"{i} / 8";
            card.Ready.Active = i == 8;
            card.Lock.Active = i == 5;
            card.New.Active = i == 2;
        }
    }

    static void Parts(Node area)
    {
        var popup = area.Popup(Spot(0, 1, 560, 300).Up(-30), "Leave the lake?");
        popup.Text(Top(60).Inset(40, 80, 40, 0), Skin.Text.Body, "The fish on your line will be lost.");
        // Two buttons of 230 and two insets of 36 make 532 of the popup's 560, leaving 28 between
        // them.
        popup.Button(Spot(0, 0, 230, 76).Inset(36, 0, 0, 40), Skin.Blue, "Stay");
        popup.Button(Spot(1, 0, 230, 76).Inset(0, 0, 36, 40), Skin.Red, "Leave");

        area.Tooltip(Spot(0, 1, 380, 100).Along(620).Up(-20), "Copies are cards of the same lure.");
        area.Pill(Spot(0, 1, 262, 56).Along(630).Up(-180), "coin", "128,450");
        area.Pill(Spot(0, 1, 200, 56).Along(630).Up(-260), "timer", "2 h 14 m", plus: false);
        var tabs = area.Panel(Spot(1, 1, 420, 70).Up(-20), Skin.Well);
        string[] names = ["Rods", "Perks", "Skills"];
        // Three tabs of 140 fill the panel's 420 exactly, so a fourth name needs a wider panel and
        // a higher loop limit. The first starts as the chosen one.
        for (int i = 0; i < 3; i++)
            tabs.Tab(Left(140).Along(i * 140), names[i]).IsToggled = i == 0;
        var chat = area.RoundButton(Spot(1, 1, 88, 88).Up(-130).Along(-300), "chat", "Chat");
        chat.Badge(Spot(1, 1, 34, 34).Up(8).Along(8), "12");
        area.RoundButton(Spot(1, 1, 88, 88).Up(-130).Along(-160), "sonar", "Sonar");
        area.Stars(Spot(1, 1, 300, 56).Up(-290), 56, 3);
    }
}
