namespace Tarnhook.Engine;

/// <summary>A recipe for a tree of nodes with a view on its root.</summary>
public interface ITemplate
{
    string Address { get; }
    Type View { get; }
    Component Make(INode? parent);

    /// <summary>One inactive copy, to read sizes and settings from; never shown.</summary>
    Component Sample { get; }

    /// <summary>A copy with something in it, for pictures.</summary>
    Component MakeExample(INode? parent);

    /// <summary>There is something to put into a copy.</summary>
    bool HasExample { get; }

    /// <summary>Shows it in the running game as a player comes to it; none where a copy with an example is enough.</summary>
    Action? Open { get; }

    /// <summary>Seconds from then on until it shows what it is about, and its picture is taken.</summary>
    float PicturedAfter { get; }
}

/// <summary>Makes copies of a view by running its builder again.</summary>
public sealed class Template<T>(string address, Func<Node, T> build) : ITemplate
    where T : Component
{
    T? sample;

    public string Address => address;

    /// <summary>Gives a copy something to show, for pictures.</summary>
    public Action<T>? Example { get; init; }

    /// <inheritdoc/>
    public Action? Open { get; init; }

    /// <inheritdoc/>
    public float PicturedAfter { get; init; } = 1.5f;

    public bool HasExample => Example is not null;

    public Component MakeExample(INode? parent) => Make(parent, Example);

    public Type View => typeof(T);

    public T Sample => sample.Live ?? (sample = Make(null));

    Component ITemplate.Sample => Sample;

    Component ITemplate.Make(INode? parent) => Make(parent);

    /// <summary>Builds a copy, which fills its parent unless the builder places it, sets it up, then hangs it below <paramref name="parent"/>, where its hooks run.</summary>
    public T Make(INode? parent, Action<T>? setUp = null)
    {
        var root = new Node(address[(address.LastIndexOf('/') + 1)..]) { MadeBy = this };
        root.Place(At.Fill);
        T view;
        Templating.Begin(root);
        try
        {
            view = build(root);
            if (view.Owner is null)
                root.Add(view);
        }
        finally
        {
            Templating.End(root);
        }
        if (!ReferenceEquals(view.Owner, root))
            throw new InvalidOperationException($"The view of template '{address}' must be on its root.");
        setUp?.Invoke(view);
        if (parent is not null)
            root.SetParent(parent);
        return view;
    }

    public override string ToString() => address;
}

/// <summary>Trees under construction: their components hear WhenBuilt only when all references are set.</summary>
static class Templating
{
    static readonly List<Node> Open = [];

    public static void Begin(Node root) => Open.Add(root);

    public static void End(Node root)
    {
        Open.Remove(root);
        // A part that was made inside another template's builder waits for nobody: its own references are set.
        var all = Scratch<Component>.Rent();
        root.All(all, inactive: true);
        foreach (var c in all)
            c.Build();
        Scratch<Component>.Return(all);
    }

    public static bool Defers(Node n)
    {
        if (Open.Count == 0)
            return false;
        var top = n;
        while (top.Parent is { } above)
            top = above;
        return Open.Contains(top);
    }
}
