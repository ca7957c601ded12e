namespace Tarnhook.Engine;

/// <summary>The tree of everything that runs, and the scenes in it.</summary>
public static class SceneTree
{
    static readonly Dictionary<string, Action<Node>> Scenes = [];
    static readonly List<Node> Loaded = [];

    /// <summary>What hangs below it runs. Its box is empty and its space is that of the world.</summary>
    public static Node Top { get; private set; } = MakeTop();

    public static void Define(string name, Action<Node> build) => Scenes[name] = build;

    /// <summary>Builds a scene. Unless it is additive the old ones go first, except nodes that are kept across scenes.</summary>
    public static Node Load(string name, bool additive)
    {
        if (!Scenes.TryGetValue(name, out var build))
            throw new ArgumentException($"There is no scene '{name}'.", nameof(name));
        if (!additive)
            foreach (var old in Loaded.ToArray())
                Unload(old);
        Loaded.RemoveAll(n => n.IsDestroyed);

        var scene = new Node(name);
        build(scene);
        Loaded.Add(scene);
        scene.SetParent(Top);
        return scene;
    }

    public static async Task<Node> LoadAsync(string name, bool additive)
    {
        await Frames.Next();
        return Load(name, additive);
    }

    public static Node? Tagged(string tag) => Tagged(Top, tag);

    /// <summary>Everything goes; what is defined stays.</summary>
    internal static void Reset()
    {
        foreach (var child in Top.Children.ToArray())
            child.DestroyNow();
        Loaded.Clear();
        Top = MakeTop();
    }

    static void Unload(Node scene)
    {
        foreach (var child in scene.Children.ToArray())
            if (child.KeepAcrossScenes)
                child.SetParent(Top);
        scene.DestroyNow();
    }

    static Node? Tagged(Node n, string tag)
    {
        if (n.Tag == tag)
            return n;
        foreach (var child in n.Below)
            if (child.Active && Tagged(child, tag) is { } found)
                return found;
        return null;
    }

    static Node MakeTop()
    {
        var top = new Node("Top") { IsTop = true };
        top.RefreshActive();
        return top;
    }
}
