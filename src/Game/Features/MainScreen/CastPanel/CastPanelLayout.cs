using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.MultiFishing;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using static Tarnhook.Engine.Step;

namespace Tarnhook.Features.MainScreen;

static class CastPanelLayout
{
    public static readonly Template<CastPanelMsView> Element = new("main-screen/cast", Build);

    static CastPanelMsView Build(Node ui)
    {
        ui.Place(Fill);
        var cast = ui.CastButton(Fill, "mainScreen.cast");
        cast.Guide("cast", "tutorial.cast", Spot(0, .5f, 470, 130).Along(-500), ArrowSide.Right);
        var arrow = ui.Child(Spot(.5f, 1, 96, 96).Up(112), "Arrow");
        var picture = arrow.Icon(Fill, "up");
        picture.FlipY = true;
        arrow.Add(
            new Sequence(By(picture, new(0, -18), .5f, Curve.EaseInOut), By(picture, new(0, 18), .5f, Curve.EaseInOut))
            {
                Loops = -1,
                Auto = true,
            }
        );
        var bonus = ui.Panel(Spot(.5f, 1, 156, 50).Up(16), Skin.Label);
        bonus.Icon(Left(36).High(36).Along(12), "coin");
        return new()
        {
            castButton = cast,
            hooksButton = ui.Put(MultiFishingMultiplierButtonView.Button, Spot(0, 1, 96, 96).Inset(-6, -120, 0, 0)),
            moreCoinsText = bonus.Text(Fill.Inset(50, 0, 12, 0), Skin.Text.Value.Sized(30)),
            castArrowStateSwitch = ui.Switch("on", "off").Show(arrow, "on"),
            happyHourStateSwitch = ui.Switch("on", "off").Show(bonus, "on"),
        };
    }
}
