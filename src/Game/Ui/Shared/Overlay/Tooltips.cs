using static Tarnhook.Engine.At;
using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Ui.Shared;

/// <summary>How the layer above a window looks. Every window without one of its own gets this.</summary>
public static class Tooltips
{
    /// <summary>Above all that the window itself lifts.</summary>
    const int Order = 60;

    public static readonly Template<TooltipControl> Tooltip = new(
        "shared/tooltip",
        ui =>
        {
            var body = ui.Child(Centre(400, 100), "Body").Add(new TooltipFace());
            var group = body.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            return new()
            {
                Body = body,
                tooltipTitleText = body.Text(Top(40), Skin.Text.OnPaper with { Bold = true, Size = 32 }),
                tooltipDescText = body.Text(Fill, Skin.Text.OnPaper),
                showHideTooltipStateSwitch = ui.Switch("on", "off")
                    .Change(group, g => g.Alpha, (g, v) => g.Alpha = v, Blends.Number, 0, ("on", 1))
                    .Scale(body, .9f, ("on", 1))
                    .Blend(.12f, Curve.EaseOut),
            };
        }
    );

    public static readonly Template<OverlayView> Overlay = new(
        "shared/overlay",
        ui =>
        {
            ui.Add(new Canvas());
            ui.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            var dynamicBlocker = Blocker(ui, "Dynamic blocker");
            dynamicBlocker.allowOverrideWithDynamicSettings = true;
            dynamicBlocker.canvasChildControl = dynamicBlocker.Node.Add(new CanvasChild());
            return new()
            {
                overlayTypes = new Dictionary<OverlayDisplayType, SingleImageOverlay>
                {
                    [OverlayDisplayType.Tooltip] = Blocker(ui, "Tooltip blocker"),
                    [OverlayDisplayType.InputBlocker] = Blocker(ui, "Input blocker"),
                },
                dynamicBlocker = dynamicBlocker,
                ftueBlocker = Blocker(ui, "Tutorial blocker"),
                tooltipControls = [ui.Put(Tooltip, Fill), ui.Put(Tooltip, Fill)],
                ftueTooltip = ui.Put(Tooltip, Fill),
            };
        }
    );

    public static readonly Template<LockFeatureCanvas> FeatureLock = new(
        "shared/feature-lock",
        ui =>
        {
            var mark = ui.Child(Fill, "Lock");
            var shade = mark.Box(Fill, Skin.Locked);
            shade.Radius = 22;
            var icon = mark.Icon(Spot(1, 1, 60, 60).Inset(0, -16, -12, 0), "lock");
            return new()
            {
                lockIcon = icon,
                shade = shade,
                levelText = icon.Text(Bottom(26).Inset(12, 0, 12, 0).Up(7), Skin.Text.Small.Edged()),
                internalLockButton = ui.Button(Fill, Colour.White with { A = 0 }),
                stateSwitch = ui.Switch("on", "off").Show(mark, "on"),
            };
        }
    );

    static SingleImageOverlay Blocker(Node ui, string name)
    {
        var node = ui.Child(Fill, name);
        var button = node.Button(Fill, Colour.White with { A = 0 });
        button.ClickSound = null;
        return node.Add(new SingleImageOverlay { closeButton = button, targetImage = button.Get<Box>()! });
    }
}
