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

/// <summary>Gives elements another size while the list shows them.</summary>
public sealed class ChangeSizeOfViewContainerElements(Vector2 targetSize, string? tag = null) : ViewContainerExtension
{
    readonly Dictionary<Node, Vector2> originalSize = [];

    public override void BeforeElementSetup(int position, Node element)
    {
        if (tag is not null && Container!.newestAdapter?.HasElementValue(position, tag) != true)
            return;
        originalSize[element] = element.Size;
        element.SetSize(targetSize.X, targetSize.Y);
    }

    public override void BeforeElementRelease(int position, Node element)
    {
        if (originalSize.Remove(element, out var size))
            element.SetSize(size.X, size.Y);
    }
}

/// <summary>Elements shrink with their distance above or below this node.</summary>
public sealed class DecreaseElements(float size = .8f) : ViewContainerExtension
{
    const float Whole = 40,
        Smallest = 120;

    public override bool SupportElementUpdate => true;

    public override void OnElementUpdate(int position, Node element)
    {
        var away = MathF.Abs(element.WorldPosition.Y - Node.WorldPosition.Y);
        var scale = float.Lerp(1, size, Math.Clamp((away - Whole) / (Smallest - Whole), 0, 1));
        element.Scale = new(scale);
    }

    public override void OnElementDisabled(int position, Node element) => element.Scale = Vector3.One;
}
