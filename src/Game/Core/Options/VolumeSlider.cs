using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Options;

/// <summary>From nothing to all: pressed, dragged, or with Enter a step at a time.</summary>
public sealed class VolumeSlider : Component, IPointerDown, IDragBegin, IDrag, ISubmit
{
    const float Step = .25f;
    const float Knob = 44;

    /// <summary>Each is written to the disk, so a drag has only so many.</summary>
    const int Notches = 20;

    Node fill = null!;
    Node knob = null!;

    public OrderedDelegate<float> Changed { get; } = new();

    public float Value
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            fill.Place(Left(Knob / 2 + field * (Node.Rect.Width - Knob)).High(14));
            knob.Place(Left(Knob).High(Knob).Along(field * (Node.Rect.Width - Knob)));
        }
    }

    public static VolumeSlider Build(Node ui)
    {
        ui.Add(new HitBox());
        ui.Box(Fill.Inset(0, 21, 0, 21), Colour.Hex("#06222C")).Radius = 7;
        var fill = ui.Box(Left(0).High(14), Skin.Green.Body);
        fill.Radius = 7;
        var knob = ui.Box(Left(Knob).High(Knob), Skin.Cream);
        knob.Radius = Knob / 2;
        fill.CatchesPointer = knob.CatchesPointer = false;
        return ui.Add(new VolumeSlider { fill = fill.Node, knob = knob.Node });
    }

    public void PointerDown(PointerEvent e) => Choose(e);

    public void DragBegin(PointerEvent e) => Choose(e);

    public void Drag(PointerEvent e) => Choose(e);

    public void Submit(PointerEvent e) => Choose(Value >= 1 ? 0 : Value + Step);

    void Choose(PointerEvent e)
    {
        var fromLeft = (e.In(this).X - Node.Rect.X - Knob / 2) / (Node.Rect.Width - Knob);
        Choose(Node.IsMirrored ? 1 - fromLeft : fromLeft);
    }

    void Choose(float value)
    {
        var before = Value;
        Value = MathF.Round(value * Notches) / Notches;
        if (Value != before)
            Changed.Invoke(Value);
    }
}
