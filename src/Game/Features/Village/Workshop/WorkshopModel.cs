using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>The house that makes things, one after the other. The server keeps the queue; this counts down.</summary>
public sealed class WorkshopModel : HouseModel, IAmountNotification
{
    readonly TimerTask itemCraftTask;
    WorkshopBonusModel? bonusModel;

    public WorkshopModel(WorkshopContentModel workshop, HouseContentModel house)
        : base(house)
    {
        Items =
        [
            .. LiveContent.AllWorkshopItems.Where(item => item.Enabled).Select(item => new WorkshopItemModel(item)),
        ];
        Categories = [.. workshop.Categories.Select(category => new WorkshopCategoryModel(category, Items))];
        itemCraftTask = TimerTask.Create(OnItemCrafted, "WorkShopModelTimer", this);
    }

    /// <summary>Something can no longer be made.</summary>
    public OrderedDelegate RefreshNeeded { get; } = new();
    public OrderedDelegate NewItemsArrived { get; } = new();
    public List<WorkshopCategoryModel> Categories { get; }
    public List<WorkshopItemModel> Items { get; }

    /// <summary>What is ready stands first, then what is being made, then what waits.</summary>
    public List<WorkshopItemSlotModel> QueueSlots { get; } = [];
    public TimeCounterModel TimeToCraftAllItems { get; } = new();
    public WorkshopStatsModel CurrentStats { get; } = new();
    public WorkshopStatsModel NextStats { get; } = new();
    public float CraftingSpeed { get; private set; }

    public WorkshopItemSlotModel? CurrentlyCraftedItem => QueueSlots.Find(slot => !slot.IsClaimable);
    public int CurrentQueueSize => QueueSlots.Count(slot => !slot.IsClaimable);
    public bool HasNewItems => Items.Exists(item => item.IsNew);
    public override bool HasAnythingToClaim => QueueSlots.Exists(slot => slot.IsClaimable);
    public override bool IsUpgradable => base.IsUpgradable && (AccessibleDuringUpgrade || QueueSlots.Count == 0);
    public override BonusModel? BonusModel => bonusModel;

    /// <summary>It calls when it has nothing left to do.</summary>
    public int GetAmountNotification() => CurrentQueueSize == 0 && HasAnythingToClaim ? 1 : 0;

    public int GetCraftingTimeInSeconds(WorkshopItemContentModel item) =>
        Duration(item.CraftTimeInSeconds, CraftingSpeed);

    public bool ProducesResource(string resourceId) => ProducesResource(new ResourceType(resourceId));

    public bool ProducesResource(ResourceType type) =>
        Level >= 1 && Items.Exists(item => item.Content.Reward?.GetResourceAmount(type) > 0);

    public override void SetupBonuses(VillageModel village) => bonusModel = new(this);

    protected override void UpdateDetails(HouseDetails details)
    {
        if (details.workshopDetails is { } workshop)
            Update(workshop);
        else
            Log.Error($"HouseDetails for workshop: {details.id} does not contain workshopDetails!", "Village");
    }

    public void Update(WorkshopDetails details)
    {
        CraftingSpeed = details.craftingSpeed;
        Helper.SynchronizeModelsAndProtos(
            QueueSlots,
            details.queue,
            (slot, told) => slot.ItemSerial == told.itemSerial,
            _ => new WorkshopItemSlotModel(),
            (slot, told) =>
            {
                var item = LiveContent.GetWorkshopItemContentModel(told.itemId);
                slot.Update(told, item, item is null ? 0 : GetCraftingTimeInSeconds(item));
            }
        );
        TimeToCraftAllItems.Start(details.completesInSeconds);
        PlanNextItem();
        CurrentStats.Update(details.currentStats);
        NextStats.Update(details.nextStats);
        UpdateAvailability(details.availableItems);
        foreach (var category in Categories)
            category.UpdateVisibility();
        NotifyChanged();
    }

    void PlanNextItem()
    {
        itemCraftTask.Cancel();
        if (CurrentlyCraftedItem is { } item)
            itemCraftTask.Schedule(item.TimeToCraft.SecondsLeft);
    }

    void OnItemCrafted()
    {
        PlanNextItem();
        NotifyChanged();
    }

    void UpdateAvailability(List<WorkshopItemAvailability> available)
    {
        foreach (var item in Items)
        {
            var told = available.Find(each => each.itemId == item.Id);
            if (told is not null)
                item.Update(told, RefreshNeeded.Invoke);
            item.UpdateLocked(told is null);
        }
        if (HasNewItems)
            NewItemsArrived.Invoke();
    }

    public override void Dispose()
    {
        base.Dispose();
        itemCraftTask.Dispose();
    }
}

/// <summary>Something that the workshop can make, or could.</summary>
public sealed class WorkshopItemModel(WorkshopItemContentModel content) : UpdatableModel
{
    const int SAFE_TIME_OFFSET = 1;

    bool wasSeen;

    public WorkshopItemContentModel Content => content;
    public bool IsItemLocked { get; private set; } = true;

    /// <summary>How long it can be made; without an end for most.</summary>
    public StatusTimer Status { get; } = new();
    public string Id => content.Id;
    public bool VisibleWhenLocked => content.VisibleWhenLocked;
    public bool IsShown => !IsItemLocked || VisibleWhenLocked;
    public bool IsNew => content.NotifyWhenAvailable && !wasSeen && !IsItemLocked;

    public void Update(WorkshopItemAvailability available, Action refresh)
    {
        if (available.endsInSecondsSpecified)
            Status.Update(available.endsInSeconds + SAFE_TIME_OFFSET, FeatureStatus.Active, refresh);
    }

    public void UpdateLocked(bool isLocked)
    {
        IsItemLocked = isLocked;
        NotifyChanged();
    }

    public void NotifySeen()
    {
        wasSeen = true;
        NotifyChanged();
    }
}

/// <summary>An order in the queue.</summary>
public sealed class WorkshopItemSlotModel : UpdatableModel
{
    readonly TimerTask craftTask;
    bool isClaimable;

    public WorkshopItemSlotModel()
    {
        craftTask = TimerTask.Create(OnCrafted, "WorkshopModelItemCraftedTimer", this);
        SpeedUpPriceUpdater = new(
            SpeedUpPrice,
            TimeToCraft,
            LiveContent.VillageSettings.UpdateSpeedUpPriceEverySeconds
        );
    }

    public string ItemId { get; private set; } = "";
    public long ItemSerial { get; private set; }
    public WorkshopItemContentModel? Item { get; private set; }

    /// <summary>With the wait for those before it.</summary>
    public TimeCounterModel TimeToCraft { get; } = new();
    public PriceModel SpeedUpPrice { get; } = new(0, "");
    public PriceUpdater SpeedUpPriceUpdater { get; }
    public bool IsClaimable => isClaimable || TimeToCraft.IsAchieved;

    public void Update(WorkshopItemSlot told, WorkshopItemContentModel? item, int craftingTime)
    {
        (isClaimable, ItemId, Item, ItemSerial) = (told.claimable, told.itemId ?? "", item, told.itemSerial);
        TimeToCraft.Start(told.remainingSeconds);
        craftTask.Cancel();
        if (told.remainingSeconds >= 1)
            craftTask.Schedule(told.remainingSeconds);
        if (item is not null)
            SpeedUpPriceUpdater.Update(told.speedUpPrice, item.SpeedUpPrice, craftingTime);
        else if (told.speedUpPrice is { } price)
            SpeedUpPrice.Update(price);
        NotifyChanged();
    }

    void OnCrafted()
    {
        isClaimable = true;
        NotifyChanged();
    }
}

/// <summary>What a level of the workshop can do.</summary>
public sealed class WorkshopStatsModel
{
    public int QueueSize { get; private set; }
    public List<string> ItemIds { get; private set; } = [];

    public void Update(WorkshopStats? stats) => (QueueSize, ItemIds) = (stats?.queueMaxSize ?? 0, stats?.itemIds ?? []);
}

/// <summary>New things to make, and more room for orders.</summary>
public sealed class WorkshopBonusModel(WorkshopModel workshop) : BonusModel<WorkshopModel>(workshop)
{
    const string NEW_ITEMS = "workshop_new_items_bonus";
    const string QUEUE_SIZE = "workshop_queue_size_bonus";

    protected override void OnUpdate()
    {
        var (now, next) = (Model.CurrentStats, Model.NextStats);
        var amount = new UpgradeBonusModel(NEW_ITEMS, now.ItemIds.Count, next.ItemIds.Count);
        var items = new UpgradeBonusModel();
        foreach (string id in next.ItemIds)
            if (Model.Level == 0 || !now.ItemIds.Contains(id))
                items.AddUnlockedItem(
                    new(id, LiveContent.GetWorkshopItemContentModel(id)?.IconAsset?.ToDefaultEntry())
                );
        if (amount.IsChanged)
        {
            AddBonus(amount);
            AddBonus(items);
        }
        AddBonus(QUEUE_SIZE, now.QueueSize, next.QueueSize, false);
    }
}

/// <summary>Things that belong together, under one tab.</summary>
public sealed class WorkshopCategoryModel
{
    readonly WorkshopItemCategoryContentModel content;

    public WorkshopCategoryModel(WorkshopItemCategoryContentModel content, IReadOnlyCollection<WorkshopItemModel> items)
    {
        this.content = content;
        Icon = content.Icon.ToDefaultEntry();
        Subcategories =
        [
            .. content.Subcategories.Select(each => new WorkshopSubcategoryModel(
                each,
                GetSubcategoryItems(each.Id, items)
            )),
        ];
    }

    public string Id => content.Id;
    public string TranslationId => content.TranslationId;
    public ILoadEntry Icon { get; }
    public List<WorkshopSubcategoryModel> Subcategories { get; }

    /// <summary>There is something to see in it.</summary>
    public bool IsVisible { get; private set; }

    public IEnumerable<WorkshopItemModel> GetSubcategoryItems(
        string subcategoryId,
        IReadOnlyCollection<WorkshopItemModel> items
    ) => items.Where(item => item.Content.CategoryId == Id && item.Content.SubcategoryId == subcategoryId);

    public void UpdateVisibility()
    {
        foreach (var subcategory in Subcategories)
            subcategory.UpdateVisibility();
        IsVisible = Subcategories.Exists(each => each.IsVisible);
    }
}

/// <inheritdoc cref="WorkshopCategoryModel"/>
public sealed class WorkshopSubcategoryModel(
    WorkshopItemSubcategoryContentModel content,
    IEnumerable<WorkshopItemModel> items
)
{
    public string Id => content.Id;
    public string TranslationId => content.TranslationId;
    public ILoadEntry Icon { get; } = content.Icon.ToDefaultEntry();

    /// <summary>Looked up anew each time.</summary>
    public IEnumerable<WorkshopItemModel> Items => items;
    public bool IsVisible { get; private set; }
    public bool IsItemLocked { get; private set; }

    public void UpdateVisibility()
    {
        IsVisible = items.Any(item => item.IsShown);
        IsItemLocked = items.All(item => item.IsItemLocked);
    }
}
