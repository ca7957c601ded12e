using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>A short list: every element has a view, and a layout group on the same node places them.</summary>
public class LayoutGroupViewContainer : ViewContainer
{
    readonly List<ViewContainerCreatedElement> created = [];
    readonly List<int> reversed = [];

    /// <summary>What lies below the elements on the same node.</summary>
    public int SiblingOffset { get; set; }
    public override int ElementsCount => created.Count;
    public override List<ViewContainerCreatedElement> CreatedElements => created;

    public override Rect GetRectForElement(int position)
    {
        var element = created[position].Element;
        var box = element.RectIn(this);
        var own = Node.Rect;
        return new(box.X - own.X, own.YMax - box.YMax, box.Width, box.Height);
    }

    public override void FlushChanges() => Layouts.Rebuild(this);

    protected override void BeforeAdapterChanged()
    {
        // The view let go last is used first: each place gets the same one again.
        for (var i = created.Count - 1; i >= 0; i--)
            Cache.Push(created[i].Element);
        created.Clear();
    }

    protected override void OnAdapterChanged()
    {
        for (var i = 0; i < Adapter!.Count; i++)
            created.Add(new(i, Cache.Pop(i)));
        Arrange();
    }

    protected override void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved)
    {
        ListReorderHelper.ReverseReorderList(reorderList, reversed);
        var old = created.ToArray();
        var oldPlaces = moved is null ? [] : Array.ConvertAll(old, e => GetRectForElement(e.Position));
        created.Clear();
        foreach (var (position, element) in old)
            if (position < reversed.Count && reversed[position] < reorderList.Count)
                Cache.Move(element, reversed[position]);
            else if (moved is null)
                Cache.Push(element);
            else
            {
                Ignore(element, true);
                moved.Add(new(ReorderType.Removed, element, position, -1, oldPlaces[position], default));
            }
        for (var i = 0; i < reorderList.Count; i++)
        {
            // Models that are alike all name the first of them: its view goes to one.
            var from = reorderList[i];
            created.Add(new(i, from < old.Length && reversed[from] == i ? old[from].Element : Cache.Pop(i)));
        }
        Arrange();
        if (moved is null)
            return;
        FlushChanges();
        foreach (var (position, element) in created)
        {
            var isNew = reorderList[position] >= old.Length;
            moved.Add(
                new(
                    isNew ? ReorderType.Added : TypeOfMove(reorderList[position]),
                    element,
                    reorderList[position],
                    position,
                    isNew ? default : oldPlaces[reorderList[position]],
                    GetRectForElement(position)
                )
            );
        }
    }

    protected override void LetGo(Node element)
    {
        Ignore(element, false);
        Cache.Push(element);
    }

    protected override void SetManualPositioningMode(bool enabled)
    {
        if (enabled)
            LayoutHelper.DisableLayout(this);
        else
            LayoutHelper.EnableLayout(this);
    }

    /// <summary>The others take the room of an element that is leaving.</summary>
    static void Ignore(Node element, bool ignore) =>
        (element.Get<LayoutItem>() ?? element.Add(new LayoutItem())).Ignore = ignore;

    void Arrange()
    {
        for (var i = 0; i < created.Count; i++)
            created[i].Element.SiblingIndex = i + SiblingOffset;
    }
}

/// <summary>Lets somebody else move the children of a node for a while.</summary>
public static class LayoutHelper
{
    public static void DisableLayout(INode node) => Switch(node, false);

    public static void EnableLayout(INode node) => Switch(node, true);

    static void Switch(INode node, bool on)
    {
        if (node.Get<LayoutGroup>() is { } group)
            group.On = on;
        if (node.Get<FitContent>() is { } fit)
            fit.On = on;
    }
}
