using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>The bench: what can be made, what is being made, what waits.</summary>
public sealed class WorkshopState
    : BaseWindowState<WorkshopState, WorkshopController, WorkshopView, WorkshopModel, VillageContext>;

/// <inheritdoc cref="WorkshopState"/>
public sealed class WorkshopController : BaseMainController<WorkshopView, WorkshopModel, VillageContext>
{
    readonly UpdatableModel<WorkshopCategoryModel?> selectedCategory = new(null);
    readonly UpdatableModel<WorkshopSubcategoryModel?> selectedSubcategory = new(null);
    readonly UpdatableModel<WorkshopItemModel?> selectedItem = new(null);
    readonly PriceController speedUpPrice = new();

    /// <summary>On the bench, and its price beside it.</summary>
    WorkshopItemSlotModel? priced;

    /// <summary>What is shown of the chosen thing; a guest may take it along when he leaves.</summary>
    bool isShownLocked;

    /// <summary>Its end has been heard of already.</summary>
    long? claimedSerial;

    WorkshopManager Workshop => Context.Game.WorkshopManager;

    public override void Setup(WorkshopModel model)
    {
        base.Setup(model);
        SetInitialItemForQuest();
        ChooseWanted();
        selectedCategory.Value ??= model.Categories.Find(each => each.IsVisible);
    }

    /// <summary>Whoever was sent here for something finds it chosen.</summary>
    void SetInitialItemForQuest()
    {
        var arrows = Context.Game.ArrowManager;
        if (
            arrows.GetString(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE, "")
            != VillageQuestTypeEnum.GATHER_RESOURCE.ToString()
        )
            return;
        string? target = arrows.GetString(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET, "");
        if (
            Model.Items.Find(item => item.IsShown && item.Content.Reward?.FirstPackElement?.PackId == target) is
            { } item
        )
            Choose(item);
    }

    /// <summary>The same where no quest stands behind it.</summary>
    void ChooseWanted()
    {
        var wanted = Workshop.Wanted;
        Workshop.Wanted = [];
        if (
            wanted
                .SelectMany(id => Model.Items.Where(item => item.Content.Reward?.FirstPackElement?.PackId == id))
                .FirstOrDefault(item => !item.IsItemLocked) is
            { } item
        )
            Choose(item);
    }

    void Choose(WorkshopItemModel item)
    {
        selectedCategory.Value = Model.Categories.Find(category => category.Id == item.Content.CategoryId);
        selectedSubcategory.Value = selectedCategory.Value?.Subcategories.Find(each =>
            each.Id == item.Content.SubcategoryId
        );
        selectedItem.Value = item;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(speedUpPrice, View.speedUpPrice, new PriceModel(0, ""));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CategorySelected, category => selectedCategory.Value = category);
        Dispatcher.RegisterEvent(View.SubcategorySelected, kind => selectedSubcategory.Value = kind);
        Dispatcher.RegisterEvent(View.promise.Pressed, ShowGoldenFish);
        Dispatcher.RegisterEvent(View.selection.selectionChanged, item => selectedItem.Value = item);
        Dispatcher.RegisterEvent(View.Craft, OnCraftClicked);
        Dispatcher.RegisterEvent(View.SpeedUp, OnSpeedUpClicked);
        Dispatcher.RegisterEvent(View.Cancel, OnCancelClicked);
        Dispatcher.RegisterEvent(View.ClearQueue, Workshop.ClearQueue);
        Dispatcher.RegisterEvent(View.TakeBack, TakeBack);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selectedCategory, OnCategorySelected);
        ModelObserver.Observe(selectedSubcategory, _ => ShowShelf());
        ModelObserver.Observe(selectedItem, OnItemSelected);
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Resources, ShowAffordable);
        ModelObserver.Observe(Model, OnModelChanged);
    }

    void OnCategorySelected(WorkshopCategoryModel? category)
    {
        if (category?.Subcategories is { } kinds && !kinds.Contains(selectedSubcategory.Value!))
            selectedSubcategory.Value = kinds.Find(kind => kind.IsVisible) ?? kinds.FirstOrDefault();
        ShowShelf();
    }

    void ShowShelf()
    {
        View.ShowCategories(Model.Categories, selectedCategory.Value, selectedSubcategory.Value);
        var items = (selectedSubcategory.Value?.Items ?? [])
            .Where(item => item.IsShown)
            .OrderBy(item => item.IsItemLocked)
            .ToList();
        View.ShowItems(items);
        if (selectedItem.Value is null || !items.Contains(selectedItem.Value))
            selectedItem.Value = items.FirstOrDefault();
    }

    void ShowAffordable() =>
        View.ShowAffordable(
            selectedItem.Value?.Content.CraftPrices.All(price =>
                new PriceModel(price).IsPriceAffordable(Context.Game.PlayerManager.Player.Resources)
            ) == true
        );

    void ShowGoldenFish()
    {
        if (View.promise.Fish is { } fish)
            MainThread.Forget(Context.Game.FishVariantManager.ShowVariantsForFish(fish));
    }

    void OnItemSelected(WorkshopItemModel? item)
    {
        isShownLocked = item?.IsItemLocked == true;
        var wallet = Context.Game.PlayerManager.Player.Resources;
        View.ShowItem(
            item,
            Model,
            RequirementView.List(
                item?.Content.CraftPrices.Select(price => new PriceRequirementModel(price, wallet)) ?? [],
                Context.Game.VillageManager.Navigator.GoTo,
                RequirementView.OnNote
            )
        );
        ShowAffordable();
        View.promise.Show(Context.Game, item?.Content.Reward?.FirstPackElement);
        var brings = item?.Content.Reward?.FirstPackElement?.PackId;
        if (Context.Game.VillageManager.Model.TryGetResource(brings, out var resource))
            View.wallet?.Force(resource);
        Arrows.SetValue(ArrowVariables.VILLAGE_WORKSHOP_CHOSE_ITEM_REWARD_ID, brings ?? "");
    }

    void OnModelChanged()
    {
        View.ShowQueue(Model);
        // What a guest has taken along, or brought, changes the shelf.
        ShowShelf();
        if (selectedItem.Value is { } item && item.IsItemLocked != isShownLocked)
            OnItemSelected(item);
        if (Model.CurrentlyCraftedItem is { } slot && slot != priced)
        {
            if (priced is not null)
                View.speedUpButton.BeginAnew();
            SetupChild(speedUpPrice, View.speedUpPrice, (priced = slot).SpeedUpPrice);
        }
        // A server whose clock goes slower than ours is asked again when it is ready there, too.
        if (Model.QueueSlots.Exists(each => each.ItemSerial == claimedSerial && !each.IsClaimable))
            claimedSerial = null;
        // What is ready while one looks on comes by itself, once.
        if (Status == Status.Active && Model.QueueSlots.Find(each => each.IsClaimable) is { } ready)
            Claim(ready);
    }

    void Claim(WorkshopItemSlotModel ready)
    {
        if (ready.ItemSerial == claimedSerial)
            return;
        claimedSerial = ready.ItemSerial;
        View.itemCraftedAnimation.Play(() => MainThread.Forget(Workshop.ClaimWorkshopItems(isPressed: false)));
    }

    void OnCraftClicked()
    {
        if (selectedItem.Value is not { IsItemLocked: false } item)
            return;
        if (Model.CurrentQueueSize >= Model.CurrentStats.QueueSize)
        {
            View.queueFullAnimation.Play();
            return;
        }
        var prices = item.Content.CraftPrices.Select(price => new PriceModel(price)).ToList();
        if (UserCommandCheckerHelper.GetPriceCommandChecker(prices, Context).Check())
            MainThread.Forget(Workshop.AddItemToQueue(item.Id));
    }

    void OnSpeedUpClicked()
    {
        if (
            Model.CurrentlyCraftedItem is { } slot
            && UserCommandCheckerHelper.GetPriceCommandChecker(slot.SpeedUpPrice, Context).Check()
        )
            MainThread.Forget(Workshop.SpeedUpItemCrafting());
    }

    async Task OnCancelClicked()
    {
        if (Model.CurrentlyCraftedItem is not { } slot)
            return;
        var answer = await Context
            .ChangeState<GenericPopupState, GenericPopupViewModel>(
                new()
                {
                    Title = Phrasel.GetPhrasel("remove_workshop_item_confirmation_popup_title"),
                    Description = "remove_workshop_item_confirmation_popup_description",
                    ShowNoButton = true,
                },
                ChangeStateFlag.Add
            )
            .WaitForResult<GenericPopupResult>();
        // It may have been finished meanwhile.
        if (answer == GenericPopupResult.Ok && Model.CurrentlyCraftedItem?.ItemSerial == slot.ItemSerial)
            await TakeBack(slot);
    }

    Task TakeBack(WorkshopItemSlotModel slot) => Workshop.RemoveItemFromQueue(Model.QueueSlots.IndexOf(slot));

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.QueueSlots.Find(each => each.IsClaimable) is { } ready)
            Claim(ready);
        ShowNewItems();
        Arrows.SetValue(ArrowVariables.VILLAGE_WORKSHOP_IS_OPEN, true);
    }

    /// <summary>Once: they count as seen before the popup gives way to this window again.</summary>
    void ShowNewItems()
    {
        var items = Model.Items.FindAll(item => item.IsNew);
        if (items.Count == 0)
            return;
        items.ForEach(Workshop.NotifyNewItemSeen);
        Context.ChangeState<NewWorkshopItemsPopupState, NewWorkshopItemsPopupModel>(new(items), ChangeStateFlag.Add);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Arrows.SetValue(ArrowVariables.VILLAGE_WORKSHOP_IS_OPEN, false);
        Arrows.SetValue(ArrowVariables.VILLAGE_WORKSHOP_CHOSE_ITEM_REWARD_ID, "");
    }
}
