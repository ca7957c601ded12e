using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <inheritdoc cref="WorkshopState"/>
public sealed class WorkshopView : TkMainView<WorkshopModel>
{
    /// <summary>The top of the bench: a share of the window, from above.</summary>
    const float Bench = .822f;

    public required GroundFace backgroundImage;
    public required Label nameText;
    public required Wallet? wallet;

    public required ViewContainer categories;

    /// <summary>Smaller signs, where a category has several kinds of things.</summary>
    public required ViewContainer subcategories;
    public required ViewContainer items;

    public required LoadableImage itemImage;
    public required Label itemAmount;
    public required PhraselText itemName;
    public required PhraselText itemDescription;
    public required Label timeToCraft;
    public required ViewContainer prices;

    /// <summary>In place of a price.</summary>
    public required Node isFree;
    public required TkButton craftButton;
    public required PhraselText itemLockReason;
    public required GoldenPromise promise;

    /// <summary>Of what cannot be used yet.</summary>
    public required Label usableFrom;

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
    public required Sequence itemChosenAnimation;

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
    List<WorkshopItemModel> shownItems = [];
    WorkshopItemModel? shownItem;

    /// <summary>Unknown until the queue is shown for the first time.</summary>
    int? shownOrders;

    public OrderedDelegate<WorkshopCategoryModel> CategorySelected { get; } = new();
    public OrderedDelegate<WorkshopSubcategoryModel> SubcategorySelected { get; } = new();
    public OrderedDelegate Craft { get; } = new();
    public OrderedDelegate SpeedUp { get; } = new();
    public OrderedDelegate Cancel { get; } = new();
    public OrderedDelegate ClearQueue { get; } = new();
    public OrderedDelegate<WorkshopItemSlotModel> TakeBack { get; } = new();

    protected override void OnModelChanged(WorkshopModel? oldModel, WorkshopModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        backgroundImage.Show(LiveContent.Workshop.Background);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(craftButton.OnClick, Craft.Invoke);
        Listen(speedUpButton.OnClick, SpeedUp.Invoke);
        Listen(cancelButton.OnClick, Cancel.Invoke);
        Listen(clearButton.OnClick, ClearQueue.Invoke);
    }

    public void ShowCategories(
        List<WorkshopCategoryModel> all,
        WorkshopCategoryModel? chosen,
        WorkshopSubcategoryModel? chosenKind
    )
    {
        categories.Setup(
            new TkUniformListAdapter<WorkshopCategoryModel>(
                WorkshopCategoryPickerElement.Sign,
                all.FindAll(each => each.IsVisible)
            ).WithAction(element =>
            {
                var sign = (WorkshopCategoryPickerElement)element;
                sign.Selected = CategorySelected.Invoke;
                sign.IsChosen = sign.Model == chosen;
            })
        );
        var kinds = chosen?.Subcategories ?? [];
        subcategories.Setup(
            new TkUniformListAdapter<WorkshopSubcategoryModel>(
                WorkshopSubcategoryPickerElement.Sign,
                kinds.Count > 1 ? kinds.FindAll(each => each.IsVisible) : []
            ).WithAction(element =>
            {
                var sign = (WorkshopSubcategoryPickerElement)element;
                sign.Selected = SubcategorySelected.Invoke;
                sign.IsChosen = sign.Model == chosenKind;
            })
        );
    }

    public void ShowItems(List<WorkshopItemModel> itemsToShow)
    {
        if (itemsToShow.SequenceEqual(shownItems))
            return;
        shownItems = itemsToShow;
        items.Setup(
            new TkUniformListAdapter<WorkshopItemModel>(WorkshopItemView.Cell, itemsToShow).WithAction(element =>
                ((WorkshopItemView)element).Selected = selection.NotifyClicked
            )
        );
    }

    public void ShowItem(WorkshopItemModel? item, WorkshopModel workshop, Adapter costs)
    {
        isFree.Active = item?.Content.CraftPrices.Count == 0;
        if (item is null)
            return;
        selection.SetSelectionSilent(item);
        var gives = item.Content.Reward?.FirstPackElement;
        itemImage.Setup(gives?.Pack?.LargeIcon?.ToDefaultEntry());
        itemAmount.Text = WorkshopItemView.Amount(item);
        itemName.Setup(item.Id);
        itemDescription.Setup(item.Content.DescriptionId ?? item.Id);
        // Baits can be made before the main screen has a place for them.
        var baits = LockFeature.GetLockModel(LockFeatureType.PRO_BAITS);
        var isForLater = baits.Locked && gives?.Type == PackElementType.BAIT_PE;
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
        if (shownItem is not null && shownItem != item)
            itemChosenAnimation.Play();
        shownItem = item;
    }

    /// <summary>Grey while something lacks; the arrows beside the costs lead to it.</summary>
    public void ShowAffordable(bool isAffordable) => craftButton.Interactable = isAffordable;

    public void ShowQueue(WorkshopModel workshop)
    {
        nameText.Text = workshop.GetNameWithLevel();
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
        int room = Math.Max(workshop.CurrentStats.QueueSize - 1, 0);
        queueSize.Node.Active = room > 0;
        queueSize.Text = Phrasel.GetPhrasel("village.queue", waiting.Count, room);
        clearButton.Node.Active = queueTime.Node.Active = waiting.Count > 0;
        queueTime.Setup(workshop.TimeToCraftAllItems);
        var added = waiting.Count > shownOrders ? waiting[^1] : null;
        shownOrders = waiting.Count;
        // Four stand side by side; more move closer together.
        int crates = Math.Max(room, waiting.Count);
        queue.Get<HorizontalRecycleViewLayoutGenerator>()!.Spacing = Math.Min(
            12,
            (queue.Above<ScrollArea>()!.Viewport.Size.X - crates * WorkshopQueueElement.Wide) / (crates - 1f)
        );
        queue.Setup(
            CompoundAdapter.Concatenate(
                new TkUniformListAdapter<WorkshopItemSlotModel>(WorkshopQueueElement.Crate, waiting).WithAction(
                    element =>
                    {
                        var crate = (WorkshopQueueElement)element;
                        crate.TakeBack = TakeBack.Invoke;
                        if (crate.Model == added)
                            crate.addAnimation.Play();
                    }
                ),
                new TkUniformListAdapter<EmptyCrateModel>(
                    EmptyCrateElement.Crate,
                    [.. Enumerable.Range(0, Math.Max(room - waiting.Count, 0)).Select(_ => new EmptyCrateModel())]
                )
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
            frame.Ground.Line = Bench;
            var room = frame.Room;
            var shelf = room.Child(Spot(0, 1, 1344, 292).Inset(0, 88, 0, 0), "Shelf");
            Board(shelf, Top(30).Up(-182));
            var items = shelf.List(Fill, Flow.Right());
            var making = frame.Stage.Child(Spot(0, 1 - Bench, 1300, 0), "Making");
            var thing = making.Child(Spot(0, 0, 380, 380).Along(200).Up(-40), "Thing");
            thing.Add(new ThingShadow());
            var image = thing.Image(Fill.Inset(10, 0, 10, 16));
            image.Get<Picture>()!.Mode = PictureMode.Contain;
            var note = making.Panel(Spot(0, 0, 640, 300).Along(640).Up(68), Skin.Sheet);
            note.Held(By.Pin, -.8f);
            var time = note.Child(Spot(1, 1, 160, 44).Inset(0, 30, 20, 0), "Time");
            time.Icon(Left(40).High(40), "timer");
            var costs = note.List(Fill.Inset(26, 164, 26, 6), Flow.Grid(292, 66));
            var craft = making.Button(Spot(0, 0, 560, 108).Along(680).Up(-76), Skin.Green, "village.make").AsMain();
            // What it costs stands on the note above.
            craft.Node.Add(new PriceMark());
            craft.HintArrow("village-make", Top(60).Wide(60).Up(58), craft);
            var locked = making.Phrase(
                Spot(0, 0, 640, 108).Along(640).Up(-76),
                Skin.Text.Body.Sized(32).Edged(),
                "workshop_item_locked"
            );

            var working = frame.Stage.Child(Spot(1, 1 - Bench, 580, 0), "Working");
            var vice = working.Panel(Spot(1, 0, 548, 236).Inset(0, 0, 40, 0).Up(164), Skin.Sheet);
            vice.Held(By.Pin, .8f);
            var work = vice.Child(Fill, "Work");
            var idle = vice.Phrase(Fill.Inset(40, 30, 40, 20), Skin.Text.OnPaper.Sized(32), "village.idle");
            work.Phrase(Top(36).Inset(30, 18, 70, 0), Skin.Text.Label.Sized(26).ToLeft.In(Skin.Pencil), "village.vice");
            var made = work.Image(Spot(0, 1, 150, 150).Inset(24, 58, 0, 0));
            var bar = work.Bar(Top(26).Inset(196, 156, 30, 0), Skin.Gold, isOnPaper: true);
            var speed = work.Button(Spot(1, 0, 330, 84).Along(-16).Up(-54), Skin.Green);
            var then = working.Child(Spot(1, 0, 548, 170).Inset(0, 0, 40, 0).Up(-66), "Then");
            var size = then.Text(Top(40).Inset(0, 0, 190, 0), Skin.Text.Value.Sized(30).ToLeft.Edged());
            return new()
            {
                closeButton = frame.Close,
                backgroundImage = frame.Ground,
                nameText = frame.Title,
                wallet = frame.Wallet,
                categories = room.List(Spot(0, 1, 800, 76), Flow.Right(10)),
                subcategories = room.List(Spot(0, 1, 540, 60).Inset(810, 8, 0, 0), Flow.Right(8)),
                items = items,
                selection = items.Selection<WorkshopItemModel>(),
                itemImage = image,
                itemAmount = thing.Text(Spot(1, 0, 170, 90).Up(8), Skin.Text.Title.Sized(72).ToRight.Edged()),
                itemName = note.Phrase(
                    Top(56).Inset(32, 24, 190, 0),
                    Skin.Text.Heading.Sized(46).ToLeft.In(Skin.OnPaper)
                ),
                itemDescription = note.Phrase(
                    Top(84).Inset(32, 82, 250, 0),
                    Skin.Text.OnPaper.Sized(27).ToLeft with
                    {
                        Align = new(0, 1),
                    }
                ),
                promise = note.Put(GoldenPromise.Element, Spot(1, 1, 250, 112).Inset(0, 68, 6, 0)),
                timeToCraft = time.Text(Fill.Inset(48, 0, 0, 0), Skin.Text.Value.Sized(31).ToLeft.In(Skin.OnPaper)),
                prices = costs,
                isFree = note.Phrase(
                    Top(66).Inset(32, 164, 26, 0),
                    Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper),
                    "forFree"
                ).Node,
                craftButton = craft,
                itemLockReason = locked,
                usableFrom = making.Text(Spot(0, 0, 640, 36).Along(640).Up(34), Skin.Text.Label.In(Skin.Sun).Edged()),
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(craft, "off"),
                itemChosenAnimation = ui.Sequence(
                    Step.Anchored(thing, thing.AnchoredPosition + new Vector2(0, 130), 0),
                    Step.Anchored(thing, thing.AnchoredPosition, .28f, Curve.OutBack)
                ),
                craftedImage = made,
                craftedName = work.Phrase(
                    Top(46).Inset(196, 52, 30, 0),
                    Skin.Text.Heading.Sized(36).ToLeft.In(Skin.OnPaper)
                ),
                craftedTime = OnPaper(work.Put(TimeCounterView.Text, Spot(0, 1, 260, 40).Inset(196, 104, 0, 0))),
                craftedProgress = bar.Node.Add(
                    new TimeCounterProgressBarView { progressBar = bar.Node.Add(new SkinProgressBar(bar)) }
                ),
                speedUpButton = speed,
                speedUpPrice = speed.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 4)).For("village.finish"),
                cancelButton = work.RoundButton(Spot(1, 1, 62, 62).Inset(0, -18, -18, 0), "close"),
                itemCraftedAnimation = ui.Sequence(Step.Punch(made, .25f, .4f)),
                activeStateSwitch = ui.Switch("on", "off").Show(work, "on").Show(idle, "off"),
                queueSize = size,
                queueTime = then.Put(TimeCounterView.Edged, Spot(1, 1, 180, 40)),
                queue = then.List(Fill.Inset(0, 44, 86, 0), Flow.Right()),
                clearButton = then.RoundButton(Spot(1, 0, 76, 76).Up(22), "close"),
                queueFullAnimation = ui.Sequence(Step.Punch(size, .3f, .35f)),
            };
        }
    )
    {
        Open = Examples.Window<WorkshopState, WorkshopModel>(game =>
        {
            var workshop = game.WorkshopManager.WorkshopModel!;
            workshop.Items.ForEach(game.WorkshopManager.NotifyNewItemSeen);
            return workshop;
        }),
    };

    /// <summary>A shelf on two brackets.</summary>
    internal static void Board(Node ui, At at)
    {
        var look = Skin.Timber with
        {
            Top = Colour.Hex("#DDA260"),
            Bottom = Colour.Hex("#9A6232"),
            Radius = 10,
            Shadow = 6,
        };
        foreach (var side in (ReadOnlySpan<float>)[0, 1])
            ui.Panel(
                Spot(side, 1, 22, 66).Along(side == 0 ? 190 : -190).Up(-196),
                look with
                {
                    Top = look.Bottom,
                    Shadow = 0,
                }
            );
        ui.Panel(at, look);
    }

    internal static TimeCounterView OnPaper(TimeCounterView view)
    {
        var text = view.timer.TextComponent!;
        text.Style = text.Style.In(Skin.OnPaper);
        return view;
    }

    /// <summary>It stands on the bench.</summary>
    sealed class ThingShadow : Visual
    {
        public ThingShadow() => (Keep, CatchesPointer) = (true, false);

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            var middle = new SKPoint(size.X / 2, size.Y - 16);
            paint.Shader = SKShader.CreateRadialGradient(
                default,
                size.X * .46f,
                [Colour.Hex("#1A0C0499"), Colour.Hex("#1A0C0400")],
                SKShaderTileMode.Clamp
            );
            c.Save();
            c.Translate(middle);
            c.Scale(1, .12f);
            c.DrawCircle(default, size.X * .46f, paint);
            c.Restore();
            paint.Shader = null;
        }
    }
}
