using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>Where the player types how his boat is called.</summary>
public sealed class BoatChangeNameElement : Component, ILiesAbove
{
    const int NameLengthMax = 12;

    public required TextField inputField;

    /// <summary>How many letters there are, and how many there can be.</summary>
    public required Label count;
    public required TkButton confirmButton;
    public required TkButton closeButton;

    public OrderedDelegate<string?> Typed { get; } = new();
    public string Text => inputField.Text.Trim();

    public static readonly Template<BoatChangeNameElement> Element = new(
        "boats/rename",
        ui =>
        {
            ui.Place(Centre(640, 96));
            var panel = ui.Panel(Fill, Skin.Popup);
            var typed = panel.Panel(Fill.Inset(16, 12, 188, 12), Skin.Well).Child(Fill.Inset(18, 0, 100, 0), "Typed");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(44).ToLeft });
            ui.Active = false;
            return new()
            {
                inputField = typed.Add(new TextField { Limit = NameLengthMax }),
                count = panel.Text(Right(80).Along(-204), Skin.Text.Small.Sized(26).ToRight),
                confirmButton = panel.RoundButton(Right(72).High(72).Along(-98), "check"),
                closeButton = panel.RoundButton(Right(72).High(72).Along(-14), "close"),
            };
        }
    );

    protected override void WhenCreated()
    {
        inputField.Changed += text =>
        {
            Count();
            Typed.Invoke(text);
        };
        inputField.Submitted += _ => confirmButton.Press();
    }

    public void Open(string name)
    {
        Node.Active = true;
        inputField.Text = name;
        Count();
        inputField.Select(true);
    }

    void Count()
    {
        confirmButton.Interactable = Text.Length > 0;
        count.Text = $"{inputField.Text.Length}/{NameLengthMax}";
        count.Tint = inputField.Text.Length < NameLengthMax ? Colour.White : Skin.Sun;
    }

    public void Close() => Node.Active = false;

    void ILiesAbove.PutAway() => closeButton.OnClick.Invoke();
}
