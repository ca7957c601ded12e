using Tarnhook.Features.Tutorials;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using static Tarnhook.Engine.Step;

namespace Tarnhook.Features.MainScreen;

static class CastPanelLayout
{
    public static readonly Template<CastPanelMsView> Element = new("main-screen/cast", Build);

    static readonly PanelLook Tag = Skin.Label with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body, Radius = 999 };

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
        var bonus = ui.Panel(Spot(.5f, 1, 268, 60).Along(-104).Up(52), Tag);
        bonus.Node.Euler = new(0, 0, 5);
        bonus.Icon(Left(84).High(84).Along(-24), "coin");
        return new()
        {
            castButton = cast,
            moreCoinsText = bonus.Text(Fill.Inset(64, 0, 22, 0), Skin.Text.Value.Sized(36).Edged(Skin.Gold.Deep)),
            castArrowStateSwitch = ui.Switch("on", "off").Show(arrow, "on"),
            happyHourStateSwitch = ui.Switch("on", "off").Show(bonus, "on"),
        };
    }
}
