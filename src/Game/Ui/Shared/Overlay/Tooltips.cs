using static Tarnhook.Engine.At;
using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Ui.Shared;

/// <summary>How the layer above a window looks. Every window without one of its own gets this.</summary>
public static class Tooltips
{
    /// <summary>Above all that the window itself lifts.</summary>
    const int Order = 60;

    /// <summary>What a tooltip waits for an answer above.</summary>
    static readonly Colour Dim = Skin.Shade with { A = .35f };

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
                unlockAnimation = ui.Add(
                    new Sequence(
                        Step.Value(0, 1, .5f, at => icon.Node.Euler = new(0, 0, 16 * (1 - at) * MathF.Sin(at * 25))),
                        Step.Scale(icon, 1.5f, .12f, Curve.EaseOut),
                        Step.Scale(icon, 0, .2f, Curve.EaseIn),
                        Step.Join(Step.Fade(mark, 0, .2f))
                    )
                ),
                levelText = icon.Level(Bottom(48).Wide(46).Up(-6)),
                internalLockButton = ui.Button(Fill, Colour.White with { A = 0 }),
                stateSwitch = ui.Switch("on", "off").Show(mark, "on"),
            };
        }
    );

    public static readonly Template<OverlayView> Overlay = new(
        "shared/overlay",
        ui =>
        {
            ui.Add(new Canvas());
            ui.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            var tooltipBlocker = Blocker(ui, "Tooltip blocker");
            var inputBlocker = Blocker(ui, "Input blocker");
            var dynamicBlocker = Blocker(ui, "Dynamic blocker");
            dynamicBlocker.allowOverrideWithDynamicSettings = true;
            dynamicBlocker.canvasChildControl = dynamicBlocker.Node.Add(new CanvasChild());
            var tutorialBlocker = Blocker(ui, "Tutorial blocker");
            var overlay = new OverlayView
            {
                overlayControl = ui.Add(
                    new OverlayControlComponent
                    {
                        overlayTypes = new Dictionary<OverlayDisplayType, IOverlayElement>
                        {
                            [OverlayDisplayType.Tooltip] = tooltipBlocker,
                            [OverlayDisplayType.InputBlocker] = inputBlocker,
                        },
                        dynamicBlocker = dynamicBlocker,
                    }
                ),
                overlaySettings = new(new OverlayBlockerSettings(OverlayDisplayType.Tooltip) { OnColor = Dim }),
                lockFeatureControl = ui.Add(new LockFeatureControl { lockFeature = FeatureLock }),
                tooltipControls = [ui.Put(Tooltip, Fill), ui.Put(Tooltip, Fill)],
                ftueElementsControl = ui.Add(
                    new FtueElementsControl { blockerElement = tutorialBlocker, tooltipControl = ui.Put(Tooltip, Fill) }
                ),
            };
            tooltipBlocker.closeButton.OnClick.AddListener(overlay.CloseTooltip);
            dynamicBlocker.closeButton.OnClick.AddListener(() => overlay.HideDynamicBlocker(false));
            return overlay;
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
