using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>What windows are set in, and the things that lie and hang there.</summary>
static class PlaceElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        var places = sheet.Strip(ref down, 330, "A word for the frame of a window, or for the face of a popup");
        Grounds(places);
        Popups(places);
        Papers(sheet.Strip(ref down, 250, "Paper is held by something, an award hangs on its ribbon, steps on a rope"));
    }

    static void Grounds(Node area)
    {
        foreach (var (place, ground) in Enum.GetValues<Ground>().Index())
        {
            var at = Spot(0, 1, 256, 144).Along(place % 3 * 268).Up(place / 3 * -160);
            area.Ground(at, ground, radius: 16).Text(Bottom(36), Skin.Text.Small.Edged(), ground.ToString());
        }
    }

    static void Popups(Node area)
    {
        var gift = area.Popup(Spot(0, 1, 560, 460).Turn(0, 1).Along(826).Up(-16), "yourRewards", Ground.Water);
        gift.Icon(Centre(170, 170).Up(10), "pearl");
        gift.FootButton(Skin.Gold, "claim");
        var goods = area.Popup(Spot(0, 1, 560, 460).Turn(0, 1).Along(1186).Up(-16), "goToShopTitle", Ground.Wood);
        goods.Rays(Centre(460, 460).Up(10));
        goods.Icon(Centre(190, 190).Up(10), "chest");
        var price = goods.FootButton(Skin.Green).Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)).For("shop.buy");
        var pearls = new PriceViewModel();
        (pearls.Amount.Value, pearls.Icon.Value) = ("20", LoadEntry.CreateFromResource("icons/pearl"));
        price.Setup(pearls);
        gift.Node.Scale = goods.Node.Scale = new(.6f);
    }

    static void Papers(Node area)
    {
        foreach (var (place, hold) in Enum.GetValues<By>().Index())
        {
            var paper = area.Panel(Spot(0, 1, 150, 160).Along(10 + place * 176).Up(-36), Skin.Sheet);
            paper.Held(hold, place % 2 == 0 ? -1.5f : 1.5f);
            paper.Text(Fill.Inset(12, 40, 12, 12), Skin.Text.OnPaper, hold.ToString());
        }
        for (var step = 0; step < 5; step++)
            area.Award(Spot(0, 1, 118, 136).Along(740 + step * 128).Up(-10)).Step = step;
        area.Rope(Spot(0, 1, 640, 14).Along(740).Up(-184));
        area.Level(Spot(0, 1, 68, 76).Along(1420).Up(-60), "30");
    }
}
