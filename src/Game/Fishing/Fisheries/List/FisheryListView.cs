using System.Numerics;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Shows fisheries one below the other.</summary>
public sealed class FisheryListView : BaseView<FisheryListViewModel>
{
    public required ViewContainer fisheryContainer;
    public required ViewContainerAnchor anchor;

    public required Template<FisheryThumbnailView> FisheryTemplate { get; init; }

    /// <summary>Shows a <see cref="FisheryGroupHeaderModel"/>; without it there are no titles.</summary>
    public ITemplate? GroupHeaderTemplate { get; init; }
    public bool EnableHeaders => GroupHeaderTemplate is not null;

    /// <inheritdoc cref="FisheryThumbnailView.SizeOf"/>
    public Func<bool, Vector2>? SizeOf { get; init; }

    public void ScrollTo(int index)
    {
        MakeRoom();
        anchor.MoveToElement(index);
    }

    public void ScrollImmediatelyTo(int index)
    {
        MakeRoom();
        anchor.MoveToElementImmediately(index);
    }

    void MakeRoom()
    {
        if (SizeOf is not null)
            (fisheryContainer as RecycleViewContainer)?.MeasureAgain();
    }

    public int GetCurrentIndex() => anchor.GetNearestElement();

    /// <returns>Whether the fishery is in the list.</returns>
    public bool DebugSelectFishery(string fisheryId)
    {
        var row = Model.SortedFisheries.FindIndex(container => container.Fishery.Fishery.Id == fisheryId);
        if (row < 0)
            return false;
        ScrollTo(Model.SortedFisheries[row].Index);
        return true;
    }

    protected override void OnModelChanged(FisheryListViewModel? oldModel, FisheryListViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fisheryContainer.Setup(newModel.FisheriesAdapter);
    }
}
