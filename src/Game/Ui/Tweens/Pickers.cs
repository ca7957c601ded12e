using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>Finds a part from where an animation stands.</summary>
/// <remarks>
/// A path goes from child to child: <c>frame/icon</c>. It begins at the top after a "/"; "!name" looks further down than the
/// children, "#name" among the nodes above, and "name@Label" asks for a component as well.
/// </remarks>
public sealed record ObjectPicker(string Path = ".")
{
    readonly Node? referencedObject;

    public ObjectPicker(INode referencedObject)
        : this(".") => this.referencedObject = referencedObject.Node;

    /// <summary>Where the path begins, in place of the animation.</summary>
    public INode? ReplaceRoot { get; init; }

    public Node? Pick(INode root)
    {
        if (referencedObject.Live is { } known)
            return known;
        Node? at = (ReplaceRoot ?? root).Node;
        if (Path.StartsWith('/'))
            while (at.Parent is { } above)
                at = above;
        foreach (var segment in Path.Split('/'))
            if (segment is not ("" or ".") && at is not null)
                at = Step(at, segment);
        return at;
    }

    static Node? Step(Node from, string segment)
    {
        var names = segment.TrimStart('!', '#').Split('@');
        return (
            segment[0] switch
            {
                '#' => Above(from),
                '!' => Below(from),
                _ => from.Children,
            }
        ).FirstOrDefault(node =>
            (names[0].Length == 0 || node.Name == names[0]) && names.Skip(1).All(n => Has(node, n))
        );
    }

    static IEnumerable<Node> Above(Node node)
    {
        for (var at = node.Parent; at is not null; at = at.Parent)
            yield return at;
    }

    /// <summary>The children before what is below them.</summary>
    static IEnumerable<Node> Below(Node node) => node.Children.Concat(node.Children.SelectMany(Below));

    static bool Has(Node node, string type)
    {
        var components = new List<Component>();
        node.All(components, inactive: true);
        return components.Exists(c => ReferenceEquals(c.Node, node) && IsA(c.GetType(), type));
    }

    static bool IsA(Type? type, string name) => type is not null && (type.Name == name || IsA(type.BaseType, name));
}

/// <summary>A place: a value, or where a part stands.</summary>
public sealed record PositionPicker(Vector3 Value = default)
{
    readonly ObjectPicker? picker;

    public PositionPicker(ObjectPicker picker, Vector3 delta = default)
        : this(delta) => this.picker = picker;

    public TweenPositionMode PositionMode { get; init; } = TweenPositionMode.Global;

    public Vector3 Pick(INode root) =>
        picker is null ? Value
        : picker.Pick(root) is { } found ? TweenValue.Position(PositionMode).Get(found) + Value
        : default;
}
