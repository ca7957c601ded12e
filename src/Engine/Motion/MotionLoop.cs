namespace Tarnhook.Engine;

/// <summary>Moves everything that plays: sequences, animators, sounds.</summary>
static class MotionLoop
{
    static readonly List<IPlaying> Playing = [];
    static readonly HashSet<Node> Animated = [];

    /// <summary>The frame loop, after EachFrame.</summary>
    internal static void Run()
    {
        int count = Playing.Count,
            kept = 0;
        for (var i = 0; i < count; i++)
        {
            var one = Playing[i];
            one.Listed = one.Advance();
            if (one.Listed)
                Playing[kept++] = one;
        }
        // Those added meanwhile stand behind and move from the next frame on.
        Playing.RemoveRange(kept, count - kept);

        foreach (var node in Animated)
            node.CallHere(Hooks.WhenAnimated);
        Animated.Clear();
        Audio.Run();
    }

    internal static void Add(IPlaying one)
    {
        if (one.Listed)
            return;
        one.Listed = true;
        Playing.Add(one);
    }

    /// <summary>A value of this node has been changed by a step.</summary>
    internal static void Touch(Node node)
    {
        foreach (var component in node.Components)
            if ((component.Table.Used & Hooks.WhenAnimated) != 0)
                Animated.Add(node);
    }

    internal static void Clear()
    {
        foreach (var one in Playing)
            one.Listed = false;
        Playing.Clear();
        Animated.Clear();
        Audio.Clear();
    }
}

/// <summary>Something that moves on in every frame until it says that it has ended.</summary>
interface IPlaying
{
    bool Listed { get; set; }

    bool Advance();
}
