using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <inheritdoc cref="WorkshopState"/>
public sealed class WorkshopView : TkMainView<WorkshopModel>
{
    public required Label nameText;
    public required Wallet? wallet;

    public required ViewContainer categories;
    public required ViewContainer items;

    public required LoadableImage itemImage;
    public required PhraselText itemName;
    public required PhraselText itemDescription;
    public required Label timeToCraft;
    public required ViewContainer prices;
    public required TkButton craftButton;
    public required PhraselText itemLockReason;

    /// <summary>Of what cannot be used yet.</summary>
    public required Label usableFrom;

    /// <summary>How long it can still be made; most things always can.</summary>
    public required Node availableForPlate;
    public required TimeCounterView availableForTimer;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedStateSwitch;

    public required LoadableImage craftedImage;
    public required PhraselText craftedName;
    public required TimeCounterView craftedTime;
    public required TimeCounterProgressBarView craftedProgress;
    public required PriceView speedUpPrice;
    public required TkButton speedUpButton;
    public required TkButton cancelButton;
    public required Sequence itemCraftedAnimation;

    [States("on", "off")]
    public required TarnhookStateSwitch activeStateSwitch;

    public required Label queueSize;

    /// <summary>Until all of it is made.</summary>
    public required TimeCounterView queueTime;
    public required ViewContainer queue;
    public required TkButton clearButton;
    public required Sequence queueFullAnimation;

    public required VirtualElementScrollSelection<WorkshopItemModel> selection;

    readonly TotalTimeCounterModel crafted = new(0, 0);
    readonly TimeCounterModel availableFor = new();
    List<WorkshopItemModel> shownItems = [];

    public OrderedDelegate<WorkshopCategoryModel> CategorySelected { get; } = new();
    public OrderedDelegate Craft { get; } = new();
    public OrderedDelegate SpeedUp { get; } = new();
    public OrderedDelegate Cancel { get; } = new();
    public OrderedDelegate ClearQueue { get; } = new();
    public OrderedDelegate<WorkshopItemSlotModel> TakeBack { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(craftButton.OnClick, Craft.Invoke);
        Listen(speedUpButton.OnClick, SpeedUp.Invoke);
        Listen(cancelButton.OnClick, Cancel.Invoke);
        Listen(clearButton.OnClick, ClearQueue.Invoke);
    }

    public void ShowItems(
        List<WorkshopCategoryModel> all,
        WorkshopCategoryModel? chosen,
        List<WorkshopItemModel> itemsOfIt
    )
    {
        categories.Setup(
            new TkUniformListAdapter<WorkshopCategoryModel>(
                WorkshopCategoryPickerElement.Tab,
                all.FindAll(each => each.IsVisible)
            ).WithAction(element =>
            {
                var tab = (WorkshopCategoryPickerElement)element;
                tab.Selected = CategorySelected.Invoke;
                tab.IsChosen = tab.Model == chosen;
            })
        );
        if (itemsOfIt.SequenceEqual(shownItems))
            return;
        shownItems = itemsOfIt;
        items.Setup(
            new TkUniformListAdapter<WorkshopItemModel>(WorkshopItemView.Cell, itemsOfIt).WithAction(element =>
                ((WorkshopItemView)element).Selected = selection.NotifyClicked
            )
        );
    }

    public void ShowItem(WorkshopItemModel? item, WorkshopModel workshop, Adapter costs)
    {
        if (item is null)
            return;
        selection.SetSelectionSilent(item);
        itemImage.Setup(item.Content.Reward?.FirstPackElement?.Pack?.LargeIcon?.ToDefaultEntry());
        itemName.Setup(item.Id);
        itemDescription.Setup(item.Content.DescriptionId ?? item.Id);
        // Baits can be made before the main screen has a place for them.
        var baits = LockFeature.GetLockModel(LockFeatureType.PRO_BAITS);
        var isForLater = baits.Locked && item.Content.Reward?.FirstPackElement?.Type == PackElementType.BAIT_PE;
        usableFrom.Text = isForLater ? Phrasel.GetPhrasel("village.baitsLater", baits.UnlockValue) : "";
        timeToCraft.Text = Timer.RemainingTimeToString(
            workshop.GetCraftingTimeInSeconds(item.Content),
            includeSeconds: true,
            includeFinalSeconds: true
        );
        prices.Setup(costs);
        itemLockReason.Setup(
            item.Content.IsLockReasonSpecified ? item.Content.LockReasonPhraselId! : "workshop_item_locked"
        );
        isLockedStateSwitch.Show(item.IsItemLocked);
        availableForPlate.Active = !item.IsItemLocked && item.Status.TimeToRefresh is not null;
        availableFor.Start((float)(item.Status.TimeToRefresh?.TimeToEnd ?? 0));
        availableForTimer.Setup(availableFor);
    }

    public void ShowQueue(WorkshopModel workshop)
    {
        nameText.Text = workshop.GetNameWithLevel();
        queueSize.Text = $"{workshop.CurrentQueueSize}/{workshop.CurrentStats.QueueSize}";
        var current = workshop.CurrentlyCraftedItem;
        activeStateSwitch.Show(current is not null);
        if (current is { Item: { } item })
        {
            craftedImage.Setup(item.IconAsset?.ToDefaultEntry());
            craftedName.Setup(item.Id);
            craftedTime.Setup(current.TimeToCraft);
            crafted.Update(workshop.GetCraftingTimeInSeconds(item), current.TimeToCraft.SecondsLeft);
            craftedProgress.Setup(crafted);
        }
        var waiting = workshop.QueueSlots.FindAll(slot => !slot.IsClaimable && slot != current);
        clearButton.Node.Active = queueTime.Node.Active = waiting.Count > 0;
        queueTime.Setup(workshop.TimeToCraftAllItems);
        queue.Setup(
            new TkUniformListAdapter<WorkshopItemSlotModel>(WorkshopQueueElement.Cell, waiting).WithAction(element =>
                ((WorkshopQueueElement)element).TakeBack = TakeBack.Invoke
            )
        );
    }

    [Window(typeof(WorkshopState))]
    public static readonly Template<WorkshopView> Window = new(
        "village/workshop",
        ui =>
        {
            var frame = ui.FullWindow(
                "workshop",
                Ground.Bench,
                game => new VillageDropDownModel(game.VillageManager.Model)
            );
            var room = frame.Room;
            var shelf = room.Panel(Fill.Inset(0, 0, 660, 290), Skin.Panel);
            var tabs = shelf.Panel(Top(76).Inset(20, 18, 20, 0), Skin.Well);
            var items = shelf.List(Fill.Inset(24, 108, 24, 18), Flow.Grid(224, 232));
            var about = room.Panel(Right(636).Inset(0, 0, 0, 290), Skin.Panel);
            var costs = about.List(Fill.Inset(34, 262, 34, 150), Flow.Down(6));
            var craft = about.Button(Bottom(92).Wide(330).Along(110).Up(30), Skin.Green, "village.make");
            var time = about.Child(Bottom(60).Wide(190).Along(-190).Up(46), "Time");
            time.Icon(Left(44).High(44), "timer");
            craft.HintArrow("village-make", Top(60).Wide(60).Up(58), craft);
            var ends = about.Panel(Left(176).High(46).Inset(22, 0, 0, 0).Up(100), Skin.Small);
            var locked = about.Phrase(
                Bottom(92).Inset(40, 0, 40, 0).Up(30),
                Skin.Text.Body.Sized(29),
                "workshop_item_locked"
            );

            var bench = room.Panel(Bottom(264), Skin.Panel);
            var work = bench.Child(Left(900).Inset(30, 22, 0, 22), "Work");
            var idle = bench.Phrase(Left(900).Inset(40, 0, 0, 0), Skin.Text.Body, "village.idle");
            var image = work.Image(Left(180).High(180));
            var bar = work.Bar(Top(34).Inset(210, 84, 20, 0), Skin.Gold);
            var speed = work.Button(Bottom(84).Wide(330).Along(60).Up(0), Skin.Green);
            speed.Phrase(
                Left(190).Inset(20, 0, 0, 4),
                Skin.Text.Button.Sized(32).ToLeft.Edged(Skin.Green.Deep),
                "village.finish"
            );
            var waiting = bench.Child(Fill.Inset(960, 22, 30, 22), "Waiting");
            var size = waiting.Text(Top(40).Inset(200, 0, 0, 0), Skin.Text.Value.Sized(32).ToRight);
            waiting.Phrase(Top(40), Skin.Text.Label.ToLeft, "village.queue");
            return new()
            {
                closeButton = frame.Close,
                nameText = frame.Title,
                wallet = frame.Wallet,
                categories = tabs.List(Fill.Inset(6, 6, 6, 6), Flow.Right(6)),
                items = items,
                selection = items.Selection<WorkshopItemModel>(),
                itemImage = about.Image(Spot(0, 1, 150, 150).Inset(34, 34, 0, 0)),
                itemName = about.Phrase(Top(54).Inset(200, 40, 30, 0), Skin.Text.Heading.ToLeft),
                itemDescription = about.Phrase(
                    Top(110).Inset(200, 98, 30, 0),
                    Skin.Text.Label.ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                timeToCraft = time.Text(Fill.Inset(54, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft),
                prices = costs,
                craftButton = craft,
                itemLockReason = locked,
                usableFrom = about.Text(Top(40).Inset(34, 214, 34, 0), Skin.Text.Label.In(Skin.Sun)),
                availableForPlate = ends,
                availableForTimer = ends.Put(TimeCounterView.Text, Fill.Inset(8, 4, 8, 4)),
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(craft, "off").Show(time, "off"),
                craftedImage = image,
                craftedName = work.Phrase(Top(46).Inset(210, 14, 20, 0), Skin.Text.Value.ToLeft),
                craftedTime = work.Put(TimeCounterView.Text, Spot(1, 1, 190, 40).Inset(0, 18, 20, 0)),
                craftedProgress = bar.Node.Add(
                    new TimeCounterProgressBarView { progressBar = bar.Node.Add(new SkinProgressBar(bar)) }
                ),
                speedUpButton = speed,
                speedUpPrice = speed.Put(Prices.OnButton, Right(120).Along(-14)),
                cancelButton = work.RoundButton(Spot(1, 0, 76, 76).Inset(0, 0, 20, 4), "close"),
                itemCraftedAnimation = ui.Sequence(Step.Punch(image, 1.25f, .4f)),
                activeStateSwitch = ui.Switch("on", "off").Show(work, "on").Show(idle, "off"),
                queueSize = size,
                queueTime = waiting.Put(TimeCounterView.Text, Spot(0, 1, 200, 40).Inset(190, 0, 0, 0)),
                queue = waiting.List(Fill.Inset(0, 54, 100, 0), Flow.Right(12)),
                clearButton = waiting.RoundButton(Right(76).High(76).Up(-20), "refresh"),
                queueFullAnimation = ui.Sequence(Step.Punch(size, 1.5f, .35f)),
            };
        }
    )
    {
        Open = Examples.Window<WorkshopState, WorkshopModel>(game => game.WorkshopManager.WorkshopModel!),
    };
}

/// <summary>A shelf to choose from.</summary>
public sealed class WorkshopCategoryPickerElement : BaseElement<WorkshopCategoryModel>
{
    public required ToggleButton tabButton;
    public required Label text;

    public Action<WorkshopCategoryModel>? Selected { get; set; }

    public bool IsChosen
    {
        set => tabButton.IsToggled = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tabButton.OnClick, () => Selected?.Invoke(Model));
    }

    protected override void OnModelChanged(WorkshopCategoryModel? oldModel, WorkshopCategoryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        text.Text = Phrasel.GetPhrasel(newModel.TranslationId);
    }

    public static readonly Template<WorkshopCategoryPickerElement> Tab = new(
        "village/workshop-tab",
        ui =>
        {
            ui.Place(Centre(270, 64));
            var tab = ui.Tab(Fill);
            return new() { tabButton = tab, text = tab.Text(Fill, Skin.Text.Value.Sized(31)) };
        }
    );
}

/// <summary>Something on the shelf.</summary>
public sealed class WorkshopItemView : BaseElement<WorkshopItemModel>
{
    public required LoadableImage image;
    public required Label amount;
    public required PhraselText itemName;
    public required TkButton button;
    public required Node newMark;

    [States("on", "off")]
    public required TarnhookStateSwitch lockedState;

    /// <summary>None where there is nothing to choose.</summary>
    public Action<INode>? Selected { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Selected?.Invoke(this));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var gives = Model.Content.Reward?.FirstPackElement;
        image.Setup(gives?.Pack?.LargeIcon?.ToDefaultEntry());
        amount.Text = gives?.Amount > 1 ? $"× {gives.Amount}" : "";
        itemName.Setup(Model.Id);
        newMark.Active = Model.IsNew;
        lockedState.Show(Model.IsItemLocked);
    }

    public static readonly Template<WorkshopItemView> Cell = new(
        "village/workshop-item",
        ui =>
        {
            ui.Place(Centre(224, 232));
            var frame = ui.Panel(
                Fill.Inset(4, 4, 4, 4),
                Skin.Label with
                {
                    Top = Skin.Sun,
                    Bottom = Skin.Sun,
                    Radius = 28,
                }
            );
            var tile = ui.Tile(Fill.Inset(10, 10, 10, 10), Skin.Tile with { Radius = 22, Shadow = 4 });
            var image = tile.Image(Top(128).Wide(128).Up(-12));
            var closed = tile.Box(Fill, Skin.Locked);
            closed.Radius = 22;
            closed.Icon(Top(70).Wide(70).Up(-40), "lock");
            ui.WhenSelected(frame);
            // Also where there is nothing to choose.
            frame.Node.Active = false;
            return new()
            {
                button = tile,
                image = image,
                amount = tile.Text(Spot(1, 1, 90, 36).Inset(0, 104, 10, 0), Skin.Text.Value.Sized(30).ToRight.Edged()),
                itemName = tile.Phrase(Bottom(48).Inset(8, 0, 8, 0).Up(8), Skin.Text.Small.Sized(26)),
                newMark = tile.Badge(Spot(1, 1, 40, 34)).Node.Parent!,
                lockedState = ui.Switch("on", "off").Show(closed, "on"),
            };
        }
    );
}

/// <summary>An order that waits; a tap takes it back.</summary>
public sealed class WorkshopQueueElement : BaseElement<WorkshopItemSlotModel>
{
    public required LoadableImage image;
    public required TkButton button;

    public Action<WorkshopItemSlotModel>? TakeBack { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => TakeBack?.Invoke(Model));
    }

    protected override void OnModelChanged(WorkshopItemSlotModel? oldModel, WorkshopItemSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        image.Setup(newModel.Item?.IconAsset?.ToDefaultEntry());
    }

    public static readonly Template<WorkshopQueueElement> Cell = new(
        "village/workshop-order",
        ui =>
        {
            ui.Place(Centre(132, 132));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 22, Shadow = 4 });
            tile.Icon(Spot(1, 1, 30, 30).Inset(0, 6, 6, 0), "close");
            return new() { button = tile, image = tile.Image(Fill.Inset(18, 18, 18, 18)) };
        }
    );
}

/// <summary>The workshop can make more than before.</summary>
public sealed record NewWorkshopItemsPopupModel(IReadOnlyList<WorkshopItemModel> NewItems) : IModel;

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupState
    : BaseWindowState<
        NewWorkshopItemsPopupState,
        NewWorkshopItemsPopupController,
        NewWorkshopItemsPopupView,
        NewWorkshopItemsPopupModel,
        VillageContext
    >;

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupController
    : BaseMainController<NewWorkshopItemsPopupView, NewWorkshopItemsPopupModel, VillageContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OkClicked, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="NewWorkshopItemsPopupModel"/>
public sealed class NewWorkshopItemsPopupView : TkMainView<NewWorkshopItemsPopupModel>
{
    public required ViewContainer itemsContainer;
    public required TkButton okButton;

    public OrderedDelegate OkClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, OkClicked.Invoke);
    }

    protected override void OnModelChanged(NewWorkshopItemsPopupModel? oldModel, NewWorkshopItemsPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        itemsContainer.Setup(new TkUniformListAdapter<WorkshopItemModel>(WorkshopItemView.Cell, newModel.NewItems));
    }

    [Window(typeof(NewWorkshopItemsPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<NewWorkshopItemsPopupView> Window = new(
        "village/new-items",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1020, 640), "village.new-items", face: Ground.Bench);
            popup.Rays(Centre(760, 760).Up(20));
            return new()
            {
                closeButton = popup.Close,
                itemsContainer = popup.CentredList(Fill.Inset(46, 116, 46, 110), 14),
                okButton = popup.FootButton(Skin.Blue, "ok").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<NewWorkshopItemsPopupState, NewWorkshopItemsPopupModel>(game =>
            new([.. game.WorkshopManager.WorkshopModel!.Items.Take(3)])
        ),
    };
}
