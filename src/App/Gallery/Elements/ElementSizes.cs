using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>What has to look right in little room as well as in much.</summary>
static class ElementSizes
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Buttons(sheet.Strip(ref down, 96, "Buttons"));
        Tabs(sheet.Strip(ref down, 84, "Tabs"));
        Tooltips(sheet.Strip(ref down, 200, "Tooltips"));
        Cards(sheet.Strip(ref down, 380, "Cards and rewards"));
    }

    static void Buttons(Node row)
    {
        float x = 0;
        foreach (var (width, height) in ((float, float)[])[(150, 64), (200, 80), (300, 92), (380, 92)])
        {
            row.Put(Ui.Shared.Buttons.Text, Spot(0, .5f, width, height).Along(x))
                .Setup(
                    new ButtonModel { Title = Phrasel.GetPhrasel("equipAndGoFishing"), Color = ButtonColorType.Red }
                );
            x += width + 20;
        }
        row.Put(Prices.Button, Spot(0, .5f, 150, 70).Along(x))
            .Setup(new(new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, 1250000, "price")));
        row.Put(Prices.Button, Spot(0, .5f, 210, 92).Along(x + 170))
            .Setup(new(new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, 1250000, "price")));
    }

    static void Tabs(Node row)
    {
        float x = 0;
        foreach (float width in (float[])[145, 190, 320])
        {
            row.Tab(Spot(0, .5f, width, 66).Along(x), Phrasel.GetPhrasel("seasons_regular_fishery")).IsToggled = true;
            x += width + 20;
        }
    }

    static void Tooltips(Node row)
    {
        float[] widths = [180, 320, 600];
        for (int i = 0; i < widths.Length; i++)
        {
            var own = row.Child(Spot(0, .5f, i == 2 ? 900 : 500, 260).Along(i * 340 + (i == 2 ? 150 : 0)));
            var target = own.RoundButton(Spot(0, .5f, 60, 60), "info");
            var model = TooltipModel.CreateWithText(target, "album.inPacks", true, TooltipPosition.Right);
            model.PreferredWidth = widths[i];
            own.Put(Ui.Shared.Tooltips.Tooltip, Fill).Setup(model).ShowTooltip(true);
        }
    }

    static void Cards(Node row)
    {
        var lure = Stage.Player.Backpack.Lures.First();
        lure.Update(3, 1);
        float x = 0;
        foreach (float scale in (float[])[.4f, .7f, 1])
        {
            var card = row.Put(LureCards.Card, Spot(0, 1, CardParts.Width, CardParts.Height).Turn(0, 1).Along(x));
            card.Node.Scale = new(scale);
            var shown = new LureCardViewModel { LureModel = lure };
            shown.ProgressBarCardAmount = shown.FixedAmount(lure.Amount);
            card.Setup(shown);
            x += CardParts.Width * scale + 20;
        }
        x += 40;
        foreach (float scale in (float[])[.5f, .8f, 1.2f])
        {
            var slot = row.Put(RewardElements.Element, Spot(0, 1, 180, 200).Turn(0, 1).Along(x));
            slot.Node.Scale = new(scale);
            slot.Setup(
                new PackAmountElementWrapper(
                    new(PackElementType.RESOURCE, ResourceTypes.SOFT_CURRENCY, 2500, false, 0),
                    Stage.Player.Backpack
                )
            );
            x += 180 * scale + 20;
        }
    }
}
