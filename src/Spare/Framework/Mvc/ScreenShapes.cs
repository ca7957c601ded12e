namespace Tarnhook.Framework.Mvc;

/// <summary>Scales a part so that it covers another one, wherever that goes.</summary>
public sealed class AutoScale(INode targetWidget) : Component
{
    protected override void AfterFrames()
    {
        if (targetWidget.IsGone || Node.Parent is not { } parent)
            return;
        var target = targetWidget.Node.RectIn(parent);
        var own = Node.Size;
        Node.Scale = new(Part(target.Width, own.X), Part(target.Height, own.Y), 1);
        var place = target.At(Node.Pivot.X, Node.Pivot.Y);
        Node.Position = new(place, Node.Position.Z);
    }

    static float Part(float wanted, float own) => own == 0 ? 1 : wanted / own;
}
