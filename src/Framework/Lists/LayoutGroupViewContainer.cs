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
                moved.Add(new(ViewContainerReorderType.Removed, element, position, -1, oldPlaces[position], default));
        for (var i = 0; i < reorderList.Count; i++)
            created.Add(new(i, reorderList[i] < old.Length ? old[reorderList[i]].Element : Cache.Pop(i)));
        Arrange();
        if (moved is null)
            return;
        FlushChanges();
        foreach (var (position, element) in created)
        {
            var isNew = reorderList[position] >= old.Length;
            moved.Add(
                new(
                    isNew ? ViewContainerReorderType.Added : TypeOfMove(reorderList[position]),
                    element,
                    reorderList[position],
                    position,
                    isNew ? default : oldPlaces[reorderList[position]],
                    GetRectForElement(position)
                )
            );
        }
    }

    protected override void LetGo(Node element) => Cache.Push(element);

    void Arrange()
    {
        for (var i = 0; i < created.Count; i++)
            created[i].Element.SiblingIndex = i + SiblingOffset;
    }
}
