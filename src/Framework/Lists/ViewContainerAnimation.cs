using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Whether the elements of a list come or go.</summary>
public enum ViewContainerAnimationMode
{
    Show,
    Hide,
}

/// <summary>How the elements of a list come, or go.</summary>
public abstract class ViewContainerAnimation
{
    public abstract Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    );
}

/// <summary>What has happened to an element of a list whose order has changed.</summary>
public enum ViewContainerReorderType
{
    Normal = 0,
    Added = 1,
    Removed = 2,

    /// <summary>It has been put in its place by hand: an animation leaves it alone.</summary>
    Manual = 3,
}

/// <summary>An element on its way from one place to another.</summary>
public readonly record struct ViewContainerReorderElement(
    ViewContainerReorderType Type,
    Node Element,
    int OldPosition,
    int NewPosition,
    Rect OldRect,
    Rect NewRect
);

/// <summary>Moves the elements of a list to their new places. They stand at their new places already.</summary>
public abstract class DynamicLayoutReorderAnimation
{
    /// <summary>An element whose old place carries this value is put in its new one by hand.</summary>
    public const string MANUAL_ORDER_TAG = "ReorderElement_Manual";

    public abstract Task Play(
        ViewContainer container,
        IReadOnlyList<ViewContainerReorderElement> reorder,
        CancellationToken ct
    );
}

/// <summary>The animations of a list, each of which may be absent.</summary>
public sealed class ViewContainerAnimationLibrary
{
    public ViewContainerAnimation? Show { get; set; }
    public ViewContainerAnimation? Hide { get; set; }
    public DynamicLayoutReorderAnimation? Reorder { get; set; }
}
