namespace Tarnhook.Ui.Shared;

/// <summary>
/// Copies of something small that set off one after another and end at one place. All that flies over the interface
/// does it so; the kinds differ in when each sets off, on which way, and how it looks there.
/// </summary>
public sealed class Flight
{
    sealed class Traveller
    {
        public Node? Thing;
        public bool IsAlive;
    }

    public required int Count { get; init; }

    /// <summary>Seconds until one sets off.</summary>
    public required Func<int, float> Leaves { get; init; }

    /// <summary>Seconds that one needs.</summary>
    public required Func<int, float> Takes { get; init; }

    /// <summary>Null when there is none to spare: its journey goes on unseen.</summary>
    public required Func<int, Node?> Rent { get; init; }
    public required Action<Node> GiveBack { get; init; }

    /// <summary>Shows one at a share of its way.</summary>
    public required Action<Node, int, float> Show { get; init; }
    public Action<int>? Left { get; init; }
    public Action<int>? Arrived { get; init; }

    /// <summary>Seconds until all are there.</summary>
    public float Length => Count == 0 ? 0 : Enumerable.Range(0, Count).Max(i => Leaves(i) + Takes(i));

    /// <param name="owner">The flight ends with it.</param>
    public Sequence Start(INode owner, float delay = 0, float atLeast = 0)
    {
        var length = Math.Max(Length, atLeast);
        Traveller[] travellers = [.. Enumerable.Range(0, Count).Select(_ => new Traveller())];
        return Sequence.Run(
            owner,
            Step.Wait(delay),
            Step.Value(0, length, length, at => Move(travellers, at), Curve.Line),
            Step.Call(() => Land(travellers))
        );
    }

    /// <summary>The last one may lack a hair of its way: sums of seconds are not exact.</summary>
    void Land(Traveller[] travellers)
    {
        for (var i = 0; i < travellers.Length; i++)
            if (travellers[i].IsAlive)
            {
                End(travellers[i]);
                Arrived?.Invoke(i);
            }
    }

    void Move(Traveller[] travellers, float at)
    {
        for (var i = 0; i < travellers.Length; i++)
        {
            var one = travellers[i];
            var (leaves, takes) = (Leaves(i), Takes(i));
            var progress = takes <= 0 ? 0 : Math.Clamp((at - leaves) / takes, 0, 1);
            if (!one.IsAlive && progress is > 0 and < 1)
            {
                one.IsAlive = true;
                one.Thing = Rent(i);
                Left?.Invoke(i);
            }
            if (one.IsAlive && progress >= 1)
            {
                End(one);
                Arrived?.Invoke(i);
            }
            if (one is { IsAlive: true, Thing: { IsGone: false } thing })
                Show(thing, i, progress);
        }
    }

    /// <summary>It lets go of its thing at once: another flight may need that.</summary>
    void End(Traveller one)
    {
        if (one.Thing is { IsGone: false } thing)
            GiveBack(thing);
        (one.Thing, one.IsAlive) = (null, false);
    }
}
