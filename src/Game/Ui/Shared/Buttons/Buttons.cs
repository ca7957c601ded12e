using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Buttons that show a model: <c>panel.Put(Buttons.Text, Bottom(92).Wide(360))</c>.</summary>
public static class Buttons
{
    static readonly (string Name, Tone Tone)[] colours =
    [
        ("Green", Skin.Green),
        ("Gray", Skin.Grey),
        ("Red", Skin.Red),
        ("Blue", Skin.Blue),
        ("Orange", Skin.Gold),
    ];

    /// <summary>Shows a <see cref="ButtonModel"/>.</summary>
    public static readonly Template<ButtonElement> Text = new(
        "shared/button",
        ui =>
        {
            ui.Place(Centre(340, 92));
            var button = ui.Button(Fill, Skin.Green);
            var text = button.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Button);
            return new()
            {
                button = button,
                text = text,
                buttonColorStateSwitch = Colours(ui, button, text),
            };
        }
    );

    /// <summary>Shows a <see cref="PriceButtonModel"/>.</summary>
    public static readonly Template<PriceButtonElement> Price = new(
        "shared/price-button",
        ui =>
        {
            ui.Place(Centre(340, 92));
            var button = ui.Button(Fill, Skin.Green);
            var price = button.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0));
            return new()
            {
                button = button,
                priceElement = price,
                buttonColorStateSwitch = Colours(ui, button, price.amountText),
            };
        }
    );

    /// <summary>The looks that a button's model can ask for.</summary>
    static TarnhookStateSwitch Colours(Node ui, TkButton button, Label caption)
    {
        var face = button.Get<ButtonFace>()!;
        face.Caption = caption;
        return ui.Switch([.. colours.Select(c => c.Name)])
            .Change(face, f => f.Tone, (f, tone) => f.Tone = tone, null, Skin.Green, colours);
    }
}
