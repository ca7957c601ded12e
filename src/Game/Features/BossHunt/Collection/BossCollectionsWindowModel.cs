using Tarnhook.Player;

namespace Tarnhook.Features.BossHunt;

/// <summary>An album of bosses that lies open, and on which page.</summary>
public sealed class BossCollectionsWindowModel(
    BossCollectionProfileModel profile,
    bool isMyProfile,
    ResourceModel? ticketResource,
    BossHuntEventModel? nextHunt
) : UpdatableModel
{
    public BossCollectionProfileModel Profile => profile;
    public bool IsMyProfile => isMyProfile;

    /// <summary>None for who has never had a ticket.</summary>
    public ResourceModel? TicketResource => ticketResource;

    /// <summary>Where he can catch what he lacks; none in the album of somebody else.</summary>
    public BossHuntEventModel? NextHunt => nextHunt;

    /// <summary>-1 while all collections are seen.</summary>
    public int SelectedCollectionIndex { get; private set; } = -1;
    public BossCollectionModel? SelectedCollection => Profile.Collections.ElementAtOrDefault(SelectedCollectionIndex);

    public BossCollectionCollectionsOverviewPanelModel? CollectionsOverviewPanelModel { get; private set; }
    public BossCollectionCollectionDetailsPanelModel? CollectionDetailsPanelModel { get; private set; }

    public void SelectCollection(BossCollectionModel collection) =>
        SelectedCollectionIndex = Profile.Collections.ToList().IndexOf(collection);

    public void ClearSelectedCollection() => SelectedCollectionIndex = -1;

    public void SetCollectionsOverviewPanelModel(BossCollectionCollectionsOverviewPanelModel model)
    {
        CollectionsOverviewPanelModel = model;
        NotifyChanged();
    }

    public void SetCollectionDetailsPanelModel(BossCollectionCollectionDetailsPanelModel model)
    {
        CollectionDetailsPanelModel = model;
        NotifyChanged();
    }
}

/// <summary>Where in the album one is, and what waits before and behind.</summary>
public interface IBossCollectionsWindowPanelModel
{
    bool IsMyProfile { get; }
    bool IsPrevNavigationButtonEnabled { get; }
    int PrevButtonNotificationCount { get; }
    bool IsNextNavigationButtonEnabled { get; }
    int NextButtonNotificationCount { get; }
    int LeftPageNumber { get; }
    int RightPageNumber { get; }
    int PageCount { get; }
}

/// <summary>Two pages of collections; the very first one tells how far the player is with all of them.</summary>
public sealed class BossCollectionCollectionsOverviewPanelModel : IBossCollectionsWindowPanelModel, IModel
{
    /// <param name="perPage">Collections that have room on one page.</param>
    /// <param name="left">The left page of the two, from 0 on; one that is not there becomes the nearest.</param>
    public BossCollectionCollectionsOverviewPanelModel(
        BossCollectionProfileModel profile,
        bool isMyProfile,
        int perPage,
        int left
    )
    {
        var all = profile.Collections;
        PageCount = GetPageCount(all.Count, perPage);
        left = Math.Clamp(left, 0, PageCount - 2);
        SelectedPageIndex = left;
        (IsMyProfile, ShowRightPageOnly) = (isMyProfile, left == 0);
        (TotalEntryCount, CompletedEntryCount) = (profile.TotalEntryCount, profile.CompletedEntryCount);
        (IsPrevNavigationButtonEnabled, IsNextNavigationButtonEnabled) = (left > 0, left < PageCount - 2);
        LeftPageCollections = left == 0 ? [] : [.. all.Skip(perPage * (left - 1)).Take(perPage)];
        RightPageCollections = [.. all.Skip(perPage * left).Take(perPage)];
        PrevButtonNotificationCount = all.Take(perPage * (left - 1)).Count(each => each.HasRewardOrNotification);
        NextButtonNotificationCount = all.Skip(perPage * (left + 1)).Count(each => each.HasRewardOrNotification);
    }

    public static int GetPageCount(int collections, int perPage) =>
        2 + (perPage > 0 ? 2 * ((collections + perPage - 1) / (2 * perPage)) : 0);

    public int SelectedPageIndex { get; }
    public bool IsMyProfile { get; }
    public bool IsPrevNavigationButtonEnabled { get; }
    public int PrevButtonNotificationCount { get; }
    public bool IsNextNavigationButtonEnabled { get; }
    public int NextButtonNotificationCount { get; }
    public int LeftPageNumber => SelectedPageIndex + 1;
    public int RightPageNumber => LeftPageNumber + 1;
    public int PageCount { get; }
    public IReadOnlyList<BossCollectionModel> LeftPageCollections { get; }
    public IReadOnlyList<BossCollectionModel> RightPageCollections { get; }

    /// <summary>On the left one stands how far the player is.</summary>
    public bool ShowRightPageOnly { get; }
    public int TotalEntryCount { get; }
    public int CompletedEntryCount { get; }
}

/// <summary>The two pages of one collection.</summary>
public sealed class BossCollectionCollectionDetailsPanelModel : IBossCollectionsWindowPanelModel, IModel
{
    public BossCollectionCollectionDetailsPanelModel(BossCollectionsWindowModel window)
    {
        var all = window.Profile.Collections;
        int at = window.SelectedCollectionIndex;
        (IsMyProfile, Collection) = (window.IsMyProfile, window.SelectedCollection);
        var (before, behind) = (all.Take(at).ToList(), all.Skip(at + 1).ToList());
        IsPrevNavigationButtonEnabled = before.Exists(each => each.IsVisible);
        IsNextNavigationButtonEnabled = behind.Exists(each => each.IsVisible);
        PrevButtonNotificationCount = before.Count(each => each.HasReward);
        NextButtonNotificationCount = behind.Count(each => each.HasReward);
        (LeftPageNumber, RightPageNumber, PageCount) = (2 * at + 1, 2 * at + 2, 2 * all.Count);
    }

    public bool IsMyProfile { get; }
    public bool IsPrevNavigationButtonEnabled { get; }
    public int PrevButtonNotificationCount { get; }
    public bool IsNextNavigationButtonEnabled { get; }
    public int NextButtonNotificationCount { get; }
    public int LeftPageNumber { get; }
    public int RightPageNumber { get; }
    public int PageCount { get; }
    public BossCollectionModel? Collection { get; }
}
