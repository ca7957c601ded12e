using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How the popups look that all features share.</summary>
public static class SimplePopups
{
    const float Width = 900;

    static readonly IReadOnlyList<(PopupButtonType, ITemplate)> buttons =
    [
        (PopupButtonType.Price, Buttons.Price),
        ((PopupButtonType)~0, Buttons.Text),
    ];

    [Window(typeof(SimplePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SimpleMainPopupView> Popup = new("popups/simple", ui => new(Build(ui)))
    {
        Open = Examples.In(game =>
            game.PopupsManager.OpenLossPopup("quit_application_popup_title", "quit_application_popup_description")
        ),
    };

    [Window(typeof(SimpleCriticalPopupState), Size = WindowSize.POPUP, Layer = WindowLayer.CRITICAL)]
    public static readonly Template<SimpleCriticalPopupView> Critical = new("popups/critical", ui => new(Build(ui)))
    {
        Open = Examples.In(game => game.PopupsManager.OpenCriticalOkPopup("reward.kept.title", "reward.kept.text")),
    };

    static PopupParts Build(Node ui)
    {
        ui.Add(new Box { Tint = Skin.Shade });
        var frame = ui.Child(Centre(Width, 0), "Frame");
        var panel = frame.Popup(Centre(Width, 400));
        // The panel is as high as what it holds; plate and close button stand outside the column.
        foreach (var part in panel.Node.Children)
            part.Add(new LayoutItem { Ignore = true });
        panel.Node.Add(
            new VerticalGroup
            {
                Padding = new(60, 86, 60, 40),
                Spacing = 36,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        panel.Node.Add(new FitContent { Height = true });
        var text = panel.Text(Top(100), Skin.Text.Body.Sized(36));
        text.Node.Add(new LayoutItem { Min = new(-1, 120) });
        var content = panel.Child(Top(260), "Content");
        content.Add(new LayoutItem { Preferred = new(Width - 120, 260) });
        var footer = panel.Child(Top(92), "Footer");
        footer.Add(new HorizontalGroup { Spacing = 36, Align = new(.5f, .5f) });
        footer.Add(new LayoutItem { Preferred = new(-1, 92) });

        ui.PopsUp(frame);
        var plate = panel.Title.Node.Parent!.Get<PanelFace>()!;
        return new(
            panel,
            text,
            content,
            footer.Add(
                new SimpleFooterView
                {
                    buttonTemplates = buttons,
                    buttonsContainer = footer.Add(new LayoutGroupViewContainer()),
                }
            ),
            ui.Switch("Info", "Dialog", "Critical")
                .Change(plate, p => p.Look, (p, v) => p.Look = v, null, plate.Look, ("Critical", Skin.Alarm))
                .Change(
                    panel.Title,
                    t => t.Style,
                    (t, v) => t.Style = v,
                    null,
                    panel.Title.Style,
                    ("Critical", panel.Title.Style.Edged(Skin.Red.Deep))
                ),
            ui.Switch("on", "off").Show(content, "on"),
            ui.Switch("on", "off").Show(footer, "on")
        );
    }
}
