namespace Tarnhook.Ui.Shared;

/// <summary>Lifts its node above the overlay for a while, and puts back all that it has changed.</summary>
public sealed class MoveToOverlayLayerComponent : Component
{
    Canvas? canvas;
    CanvasGroup? group;
    bool addedCanvas;
    bool addedGroup;
    bool prevOverrideSorting;
    string prevSortingLayer = "";
    int prevSortingOrder;
    bool lastBlockRaycasts;
    bool lastInteractable;
    bool raycastAndInteractableExternallyChanged;

    public void EnableMove(string layer, int order, bool interactable, bool blockRaycasts)
    {
        canvas = this.Get<Canvas>();
        addedCanvas = canvas is null;
        canvas ??= Node.Add(new Canvas());
        (prevOverrideSorting, prevSortingLayer, prevSortingOrder) = (canvas.Own, canvas.SortingLayer, canvas.Order);
        (canvas.SortingLayer, canvas.Order, canvas.Own) = (layer, order, true);

        group = this.Get<CanvasGroup>();
        addedGroup = group is null;
        group ??= Node.Add(new CanvasGroup());
        (lastBlockRaycasts, lastInteractable) = (group.BlocksPointer, group.Interactable);
        (group.BlocksPointer, group.Interactable) = (blockRaycasts, interactable);
    }

    public void DisableMove()
    {
        if (group.Live is { } g)
        {
            (g.BlocksPointer, g.Interactable) = (lastBlockRaycasts, lastInteractable);
            if (addedGroup)
                Node.Remove(g);
        }
        if (canvas.Live is { } c)
        {
            (c.Own, c.SortingLayer, c.Order) = (prevOverrideSorting, prevSortingLayer, prevSortingOrder);
            if (addedCanvas)
                Node.Remove(c);
        }
        group = null;
        canvas = null;
    }

    /// <summary>Takes input again, if it was stopped from outside, or in any case.</summary>
    public void SetMovedComponentRaycastBlockingAndInteractableAsEnabled(bool force)
    {
        if (group.Live is { } g && (force || raycastAndInteractableExternallyChanged))
            g.BlocksPointer = g.Interactable = true;
    }

    public void SetMovedComponentRaycastBlockingAndInteractableAsDisabled()
    {
        raycastAndInteractableExternallyChanged = group.Live is { BlocksPointer: true, Interactable: true };
        if (raycastAndInteractableExternallyChanged)
            group!.BlocksPointer = group.Interactable = false;
    }
}
