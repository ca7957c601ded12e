using System.Numerics;

namespace Tarnhook.Framework.Lists;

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
