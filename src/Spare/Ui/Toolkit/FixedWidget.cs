using System.Numerics;

namespace Tarnhook.Ui.Toolkit;

/// <summary>A box that is placed by hand, and remembers places by name to return to them.</summary>
public sealed class FixedWidget : Component
{
    readonly Dictionary<string, (Vector3 Position, Vector2 Size)> savedVolumes = [];

    /// <summary>The point that the box turns and grows around. The box stays where it is when this changes.</summary>
    public Vector2 Pivot
    {
        get => Node.Pivot;
        set
        {
            var (box, depth) = (Node.Rect, Node.Position.Z);
            var corner = Node.Position + new Vector3(box.Min, 0);
            Node.Pivot = value;
            Set(corner + new Vector3(box.Size * value, 0), box.Size, depth);
        }
    }

    public void SaveVolume(string name) => savedVolumes[name] = (Node.Position, Node.Rect.Size);

    /// <summary>A place that was never saved changes nothing.</summary>
    public void LoadVolume(string name)
    {
        if (savedVolumes.TryGetValue(name, out var saved))
            Set(saved.Position, saved.Size, saved.Position.Z);
    }

    public Vector3 GetSavedLocalPosition(string name) => savedVolumes.GetValueOrDefault(name).Position;

    void Set(Vector3 position, Vector2 size, float depth)
    {
        var corner = new Vector2(position.X, position.Y) - size * Node.Pivot;
        Node.Place(new Rect(corner.X, corner.Y, size.X, size.Y));
        Node.Position = Node.Position with { Z = depth };
    }
}
