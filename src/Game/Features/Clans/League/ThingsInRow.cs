using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The things of a reward side by side: the more there are, the smaller.</summary>
public sealed class ThingsInRow : Component
{
    const float Wide = 180;

    readonly List<CompositeRewardElement> elements = [];

    /// <summary>That there is for all of them.</summary>
    public required float Room { get; init; }

    /// <summary>Of few.</summary>
    public float Scale { get; init; } = 1;

    public IEnumerable<CompositeRewardElement> Shown => elements.Where(element => element.Node.Active);

    public void Show(IReadOnlyList<IPackElementModel> things)
    {
        while (elements.Count < things.Count)
            elements.Add(Node.Put(RewardElements.Bare, Top(200).Wide(Wide)));
        float scale = Math.Min(Scale, Room / (Wide * Math.Max(1, things.Count)));
        foreach (var (place, element) in elements.Index())
        {
            element.Node.Active = place < things.Count;
            if (place >= things.Count)
                continue;
            element.Setup(things[place]);
            element.Node.Scale = new(scale, scale, 1);
            element.Node.Onward = (place - (things.Count - 1) / 2f) * Wide * scale;
        }
    }
}
