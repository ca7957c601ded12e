using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Elements as large as a part of what is seen of their list: pages, or rows of its whole width.</summary>
/// <param name="x">Of its width; null leaves the elements theirs.</param>
/// <param name="y">Of its height.</param>
/// <param name="filterTag">Only elements that carry this value.</param>
public sealed class ExpandElementsToLayout(float? x = 1, float? y = null, string? filterTag = null)
    : ViewContainerExtension
{
    Vector2 given;

    public override bool SupportElementUpdate => true;

    /// <summary>What is seen of the list, as far as it counts.</summary>
    Vector2 Room =>
        (Container!.Above<ScrollArea>()?.Viewport ?? Container!.Node).Size
        * new Vector2(x is null ? 0 : 1, y is null ? 0 : 1);

    public override void OnElementEnabled(int position, Node element)
    {
        if (filterTag is not null && Container!.newestAdapter?.HasElementValue(position, filterTag) != true)
            return;
        given = Room;
        element.SetSize(x * given.X, y * given.Y);
    }

    public override void OnElementUpdate(int position, Node element)
    {
        if (given != default && Vector2.DistanceSquared(Room, given) > 0.01f)
            MarkForRebuild();
    }
}
