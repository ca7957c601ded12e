/*
 * Keeps two lists between which things can be dragged, and reports each drop. Setup must run
 * before Pinned or Others is read.
 */
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Vanity;

/// <summary>Things that the player carries between those on his card and the others.</summary>
/// <param name="changed">He has put one elsewhere.</param>
sealed class PinnedList<T>(
    DragAndDropContainerExtension pinnedContainer,
    DragAndDropContainerExtension otherContainer,
    Action changed
)
{
    /// <summary>
    /// Pinned at 0, others at 1. Setup gives the containers the same numbers, by which OnDrop finds
    /// its lists.
    /// </summary>
    TkUniformListAdapter<T>[] lists = [];

    public IReadOnlyList<T> Pinned => lists[0].Models;
    public IReadOnlyList<T> Others => lists[1].Models;

    public void Setup(TkUniformListAdapter<T> pinned, TkUniformListAdapter<T> others, bool canChange = true)
    {
        lists = [pinned, others];
        foreach (var (id, container) in new[] { pinnedContainer, otherContainer }.Index())
        {
            container.EnableDrag(canChange);
            container.Setup(id, lists[id], OnDrop);
        }
    }

    void OnDrop(DropData drop)
    {
        // The lists are updated before the callback, so it reads the new order.
        DragAndDropContainerExtension.UpdatePosition(lists[drop.FromContainerId], lists[drop.ToContainerId], drop);
        changed();
    }
}
