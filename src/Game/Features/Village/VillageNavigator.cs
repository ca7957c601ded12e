using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>The managers, for the windows of the village.</summary>
public sealed class VillageContext : TarnhookContext;

/// <summary>Leads from whatever lacks in the village to where it can be had.</summary>
public sealed class VillageNavigator(VillageContext context)
{
    Game Game => context.Game;
    VillageQuestManager Quests => Game.VillageQuestManager;

    /// <summary>To whatever has to be there first. Whoever presses the arrow at a house need not be asked whether he means it.</summary>
    public void GoTo(RequirementModel requirement)
    {
        switch (requirement)
        {
            case PriceRequirementModel price:
                MainThread.Forget(OpenPricePopup(price.Price));
                break;
            case HouseLevelRequirementModel house:
                Quests.SetupTutorialForHouseLevel(house.HouseId);
                break;
            case ResearchFieldLevelRequirementModel field:
                MainThread.Forget(OpenResearchFieldLevelPopup(field));
                break;
        }
    }

    public Task OpenPricePopup(PriceModel price)
    {
        if (price.ResourceId is not { } id)
            return Task.CompletedTask;
        var type = new ResourceType(id);
        if (type == ResourceType.SOFT_CURRENCY || type == ResourceType.HARD_CURRENCY)
        {
            Game.ShopManager.OpenResourcePopup(id);
            return Task.CompletedTask;
        }
        if (type == ResourceType.PLAIN_BAIT)
        {
            context.ChangeState<BuyPlainBaitState, ResourceShopModel>(new(type), ChangeStateFlag.Add);
            return Task.CompletedTask;
        }
        if (LiveContent.VillageSettings.ResourceIds.Contains(id))
        {
            if (Game.FarmManager.TryGetFarmModelForResource(type, out var farm) && farm.IsBuilt)
            {
                context.ChangeState<BuyFarmResourcesState, BuyFarmResourcesModel>(new(farm), ChangeStateFlag.Add);
                return Task.CompletedTask;
            }
            if (Game.WorkshopManager.WorkshopModel?.ProducesResource(type) == true)
                return OpenWorkshopPopupAndWaitForResult(price);
            if (farm is not null)
                return OpenFarmPopup(farm);
        }
        return Game.ShopManager.TellWhereToWin(id, ChangeStateFlag.Add)
            ? Task.CompletedTask
            : OpenMissingResourcePopup(id);
    }

    /// <summary>It does not stand yet: he builds it first, or waits for it.</summary>
    async Task OpenFarmPopup(FarmModel farm)
    {
        string name = Phrasel.GetPhrasel(farm.TitleId);
        bool canBegin = farm.IsOwned || farm.AllRequirementsExceptPriceFulfilled();
        if (
            !await Ask(
                farm.IsOwned ? name : Phrasel.GetPhrasel("village.build-house", name),
                canBegin ? "village.makes-it" : "village.makes-it.later"
            )
        )
            return;
        if (farm.IsOwned)
            FocusOnHouse(farm, openUpgrade: false);
        else
            Quests.SetupTutorialForHouseLevel(farm.Id);
    }

    async Task OpenMissingResourcePopup(string id)
    {
        await Ask(NameOf(id), "not_enough_resources");
        Quests.SetupTutorialForResource(id);
    }

    public async Task OpenWorkshopPopupAndWaitForResult(PriceModel price)
    {
        if (await Ask(NameOf(price.ResourceId!), "not_enough_resources_workshop"))
            Quests.SetupTutorialForResource(price.ResourceId!);
    }

    public async Task OpenHouseLevelPopup(HouseLevelRequirementModel requirement)
    {
        string title = Phrasel
            .GetPhrasel("village_house_name_level")
            .Replace("{house_id}", Phrasel.GetPhrasel(requirement.HouseId))
            .Replace("{level}", requirement.Level.ToString(CultureInfo.InvariantCulture));
        if (await Ask(title, "house_requirements_not_met"))
            Quests.SetupTutorialForHouseLevel(requirement.HouseId);
    }

    public async Task OpenResearchFieldLevelPopup(ResearchFieldLevelRequirementModel requirement)
    {
        if (await Ask(Phrasel.GetPhrasel(requirement.Field.TitleId), "research_field_requirement_not_met_description"))
            Quests.SetupTutorialForResearchField(requirement.Field.Id);
    }

    public async Task OpenParallelHouseUpgradesPopup(VillageModel village)
    {
        if (
            await Ask(Phrasel.GetPhrasel("upgrade_not_available"), "upgrade_not_enough_builders")
            && village.AllHouses.FirstOrDefault(house => house is { DuringUpgrade: true, CountToUpgradeLimit: true })
                is { } busy
        )
            FocusOnHouse(busy, openUpgrade: false);
    }

    public void OpenParallelResearchFieldUpgradesPopup(LibraryModel library) =>
        Tell("library_house_name", "library_all_researchers_busy");

    public void OpenWorkshopBusyPopup(WorkshopModel workshop) => Tell("workshop_name", "workshop_all_workers_busy");

    public void OpenLibraryBusyPopup(LibraryModel library) => Tell("library_house_name", "library_busy");

    public Task OpenGenericPopup(string titleId, string descriptionId) =>
        Ask(Phrasel.GetPhrasel(titleId), descriptionId);

    void Tell(string titleId, string descriptionId) => MainThread.Forget(OpenGenericPopup(titleId, descriptionId));

    /// <summary>True for OK; whatever else closes the popup means no.</summary>
    async Task<bool> Ask(string title, string descriptionId) =>
        await context
            .ChangeState<GenericPopupState, GenericPopupViewModel>(
                new() { Title = title, Description = descriptionId },
                ChangeStateFlag.Add
            )
            .WaitForResult<GenericPopupResult>() == GenericPopupResult.Ok;

    static string NameOf(string resourceId) => Phrasel.GetPhrasel(resourceId.ToLowerInvariant());

    /// <summary>Farms and the main house have no rooms to show.</summary>
    public void OpenHouseDetails(HouseModel house)
    {
        if (!house.IsBuilt || house is { DuringUpgrade: true, AccessibleDuringUpgrade: false })
            return;
        if (house is WorkshopModel workshop)
            MainThread.Forget(OpenWorkshop(workshop));
        else if (house is LibraryModel library)
            context.ChangeState<LibraryState, LibraryModel>(library, ChangeStateFlag.Add);
    }

    /// <summary>What it says about its queue is fresh when the window opens.</summary>
    async Task OpenWorkshop(WorkshopModel workshop)
    {
        await Game.VillageManager.RefreshHouseDetails(workshop.Id);
        context.ChangeState<WorkshopState, WorkshopModel>(workshop, ChangeStateFlag.Add);
    }

    public void FocusOnHouse(HouseModel house, bool openUpgrade) =>
        MainThread.Forget(InVillage(() => Game.VillageManager.Focus(house.Id, openUpgrade)));

    public void GoBackToHub() => MainThread.Forget(InVillage(Game.VillageManager.ShowVillage.Invoke));

    /// <summary>The village opens first when the player is elsewhere.</summary>
    async Task InVillage(Action then)
    {
        await Game.VillageManager.Open();
        then();
    }
}
