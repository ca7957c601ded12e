using Tarnhook.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>The album of bosses, a book of two pages at a time.</summary>
public sealed class BossCollectionsWindowState
    : BaseWindowState<
        BossCollectionsWindowState,
        BossCollectionsController,
        BossCollectionsWindow,
        BossCollectionsWindowModel,
        TarnhookContext
    >
{
    /// <summary>Out of a collection it leads to all of them, and from there out of the album.</summary>
    public override void OnNativeBackButtonClicked()
    {
        if (!Controller.CloseDetails())
            base.OnNativeBackButtonClicked();
    }
}

/// <inheritdoc cref="BossCollectionsWindowState"/>
public sealed class BossCollectionsController
    : BaseMainController<BossCollectionsWindow, BossCollectionsWindowModel, TarnhookContext>
{
    const int NumberOfColumns = 2;
    const float ScreenHeightToGridLayoutHeightOffset = 230;
    const float CollectionElementHeight = 210;

    int collectionsPerPage = 6;

    BossCollectionManager Album => Context.Game.BossCollectionManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // However flat the screen is, there is a row.
        int rows = (int)((View.Node.Size.Y - ScreenHeightToGridLayoutHeightOffset) / CollectionElementHeight);
        collectionsPerPage = NumberOfColumns * Math.Max(1, rows);
        TurnTo(0);
        if (Model.SelectedCollection is not null)
            UpdateCollectionDetails();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnPrevPage, () => Turn(-1));
        Dispatcher.RegisterEvent(View.OnNextPage, () => Turn(1));
        Dispatcher.RegisterEvent(View.OnCollectionSelected, SelectCollection);
        Dispatcher.RegisterEvent(View.OnCloseCollectionDetails, () => CloseDetails());
        Dispatcher.RegisterEvent(View.OnOpenCollectionEntry, OpenEntry);
        Dispatcher.RegisterEvent(View.OnGoToHunt, Context.Game.EventManager.OpenEventWindow);
        Dispatcher.RegisterEvent(View.OnClaimThreshold, Claim);
        Dispatcher.RegisterEvent(
            View.OnBuyCurrency,
            () => Context.Game.BossHuntManager.OpenTicketsPurchaseWindow(Model.TicketResource!)
        );
        Dispatcher.RegisterEvent(
            View.OnDebugAddAllEntries,
            collection => Album.SendDebugAddAllEntriesRequest(collection.Id)
        );
        Dispatcher.RegisterEvent(
            View.OnDebugAddEntry,
            entry => Album.SendDebugAddEntryRequest(entry.CollectionId, entry.Id)
        );
    }

    void TurnTo(int page) =>
        Model.SetCollectionsOverviewPanelModel(new(Model.Profile, Model.IsMyProfile, collectionsPerPage, page));

    void Turn(int way)
    {
        Sound.PlaySoundEffect(SoundName.SWOOSH_1);
        if (Model.SelectedCollection is not { } selected)
        {
            TurnTo(Model.CollectionsOverviewPanelModel!.SelectedPageIndex + 2 * way);
            return;
        }
        var all = Model.Profile.Collections;
        var others =
            way < 0
                ? all.TakeWhile(each => each != selected).Reverse()
                : all.SkipWhile(each => each != selected).Skip(1);
        if (others.FirstOrDefault(each => each.IsVisible) is { } next)
            SelectCollection(next);
    }

    void SelectCollection(BossCollectionModel collection)
    {
        Model.SelectCollection(collection);
        UpdateCollectionDetails();
    }

    void UpdateCollectionDetails()
    {
        Model.SetCollectionDetailsPanelModel(new(Model));
        if (
            Model is
            { IsMyProfile: true, SelectedCollection: { IsAccessible: true, HasRewardOrNotification: true } seen }
        )
            Album.MarkCollectionAsSeen(seen);
    }

    /// <summary>Back from what he has won, the player sees what comes next.</summary>
    void Claim(BossCollectionThresholdModel threshold)
    {
        var collection = Model.SelectedCollection!;
        Album.ClaimThresholdReward(
            collection,
            threshold,
            () =>
            {
                if (Model?.SelectedCollection == collection)
                    UpdateCollectionDetails();
            }
        );
    }

    /// <returns>False when none is open.</returns>
    public bool CloseDetails()
    {
        if (Model.SelectedCollection is null)
            return false;
        Model.ClearSelectedCollection();
        TurnTo(Model.CollectionsOverviewPanelModel!.SelectedPageIndex);
        return true;
    }

    void OpenEntry(BossCollectionEntryModel entry) =>
        Context.Game.GameStateMachine.ChangeState<
            BossCollectionsBossDetailsWindowState,
            BossCollectionsBossDetailsWindowModel
        >(
            new(LiveContent.GetBossHuntBoss(entry.Id), entry) { NextHunt = Context.Game.BossHuntManager.NextHunt },
            ChangeStateFlag.Add
        );
}

/// <inheritdoc cref="BossCollectionsWindowState"/>
public sealed class BossCollectionsWindow : TkMainUpdatableView<BossCollectionsWindowModel>
{
    public required BossHuntTicketCurrencyElement ticketCurrencyElement;
    public required BossCollectionCollectionsOverviewPanel collectionsOverviewPanel;
    public required BossCollectionCollectionDetailsPanel collectionDetailsPanel;
    public required BossCollectionsWindowNavigationButton prevPageButton;
    public required BossCollectionsWindowNavigationButton nextPageButton;

    public OrderedDelegate OnBuyCurrency => ticketCurrencyElement.OnBuyCurrency;
    public OrderedDelegate OnPrevPage => prevPageButton.OnClicked;
    public OrderedDelegate OnNextPage => nextPageButton.OnClicked;
    public OrderedDelegate<BossCollectionModel> OnCollectionSelected => collectionsOverviewPanel.OnCollectionSelected;
    public OrderedDelegate<BossCollectionModel> OnDebugAddAllEntries => collectionsOverviewPanel.OnDebugAddAllEntries;
    public OrderedDelegate<BossCollectionThresholdModel> OnClaimThreshold => collectionDetailsPanel.OnClaimThreshold;
    public OrderedDelegate<BossCollectionEntryModel> OnOpenCollectionEntry => collectionDetailsPanel.OnOpenEntry;
    public OrderedDelegate<BossHuntEventModel> OnGoToHunt => collectionsOverviewPanel.nextHunt.Chosen;
    public OrderedDelegate OnCloseCollectionDetails => collectionDetailsPanel.OnClose;
    public OrderedDelegate<BossCollectionEntryModel> OnDebugAddEntry => collectionDetailsPanel.OnDebugAddEntry;

    public override void OnModelUpdated()
    {
        ticketCurrencyElement.Node.Active = Model.TicketResource is not null;
        if (Model.TicketResource is { } tickets)
            ticketCurrencyElement.Setup(tickets);
        bool isOpen = Model is { SelectedCollection: not null, CollectionDetailsPanelModel: not null };
        collectionDetailsPanel.Node.Active = isOpen;
        collectionsOverviewPanel.Node.Active = !isOpen;
        if (isOpen)
            collectionDetailsPanel.Setup(Model.CollectionDetailsPanelModel!);
        else if (Model.CollectionsOverviewPanelModel is { } overview)
            collectionsOverviewPanel.Setup(overview);
        collectionsOverviewPanel.nextHunt.Show(Model.NextHunt);
        IBossCollectionsWindowPanelModel? pages = isOpen
            ? Model.CollectionDetailsPanelModel
            : Model.CollectionsOverviewPanelModel;
        prevPageButton.Show(pages is { IsPrevNavigationButtonEnabled: true }, pages?.PrevButtonNotificationCount ?? 0);
        nextPageButton.Show(pages is { IsNextNavigationButtonEnabled: true }, pages?.NextButtonNotificationCount ?? 0);
    }

    [Window(typeof(BossCollectionsWindowState))]
    public static readonly Template<BossCollectionsWindow> Window = new(
        "bosses/window",
        ui =>
        {
            var frame = ui.FullWindow("bosses.title");
            var tickets = frame.Stage.Put(
                BossHuntTicketCurrencyElement.Element,
                Spot(1, 1, 220, 56).Inset(0, 38, 904, 0)
            );
            // The book: two pages that are seen together.
            var book = frame.Room.Child(Fill, "Book");
            frame.Room.Add(
                new BookRoom
                {
                    Book = book,
                    Highest = 960,
                    Beside = 86,
                    Above = 10,
                }
            );
            book.Panel(
                Fill,
                Skin.Panel with
                {
                    Top = Colour.Hex("#6E4A2E"),
                    Bottom = Colour.Hex("#3E2616"),
                    Nets = false,
                }
            );
            var pages = book.Child(Fill.Inset(20, 18, 20, 18), "Pages");
            return new()
            {
                closeButton = frame.Close,
                ticketCurrencyElement = tickets,
                collectionsOverviewPanel = pages.Put(BossCollectionCollectionsOverviewPanel.Pages, Fill),
                collectionDetailsPanel = pages.Put(BossCollectionCollectionDetailsPanel.Pages, Fill),
                prevPageButton = frame.Room.Put(BossCollectionsWindowNavigationButton.Previous, Left(80).High(80)),
                nextPageButton = frame.Room.Put(BossCollectionsWindowNavigationButton.Next, Right(80).High(80)),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.OpenAlbum),
    };
}
