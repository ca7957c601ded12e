using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>
/// What has to be right before the village is asked for something. The first check that fails says why, and nothing is sent.
/// </summary>
public abstract class UserCommandChecker(VillageContext context)
{
    UserCommandChecker? next;

    protected VillageContext Context => context;
    protected VillageNavigator Navigator => context.Game.VillageManager.Navigator;

    protected abstract bool DoCheck();

    protected virtual void OnFail() { }

    public bool Check()
    {
        for (var check = this; check is not null; check = check.next)
            if (!check.DoCheck())
            {
                check.OnFail();
                return false;
            }
        return true;
    }

    /// <summary>Links checks in the order in which they are added.</summary>
    public sealed class Builder
    {
        readonly List<UserCommandChecker> commands = [];

        public Builder Add(UserCommandChecker check)
        {
            if (commands.Count > 0)
                commands[^1].next = check;
            commands.Add(check);
            return this;
        }

        public UserCommandChecker Build() => commands[0];
    }
}

public sealed class PriceChecker(PriceModel price, VillageContext context) : UserCommandChecker(context)
{
    protected override bool DoCheck() => price.IsPriceAffordable(Context.Game.PlayerManager.Player.Resources);

    protected override void OnFail() => MainThread.Forget(Navigator.OpenPricePopup(price));
}

/// <summary>What has to be there first is there.</summary>
public class RequirementUserCommandChecker<T>(T requirement, VillageContext context) : UserCommandChecker(context)
    where T : RequirementModel
{
    protected T Requirement => requirement;

    protected override bool DoCheck() => requirement.Fulfilled;
}

public sealed class HouseLevelChecker(HouseLevelRequirementModel requirement, VillageContext context)
    : RequirementUserCommandChecker<HouseLevelRequirementModel>(requirement, context)
{
    protected override void OnFail() => MainThread.Forget(Navigator.OpenHouseLevelPopup(Requirement));
}

public sealed class ResearchFieldLevelChecker(ResearchFieldLevelRequirementModel requirement, VillageContext context)
    : RequirementUserCommandChecker<ResearchFieldLevelRequirementModel>(requirement, context)
{
    protected override void OnFail() => MainThread.Forget(Navigator.OpenResearchFieldLevelPopup(Requirement));
}

public sealed class ParallelHouseUpgradesChecker(HouseModel house, VillageModel village, VillageContext context)
    : UserCommandChecker(context)
{
    protected override bool DoCheck() => village.HasHandsFor(house);

    protected override void OnFail() => MainThread.Forget(Navigator.OpenParallelHouseUpgradesPopup(village));
}

public sealed class ParallelResearchFieldUpgradesChecker(LibraryModel library, VillageContext context)
    : UserCommandChecker(context)
{
    protected override bool DoCheck() => library.IsParallelResearchAvailable;

    protected override void OnFail() => Navigator.OpenParallelResearchFieldUpgradesPopup(library);
}

/// <summary>The house itself has nothing against it.</summary>
public class HouseSpecificChecker<T>(T house, VillageContext context) : UserCommandChecker(context)
    where T : HouseModel
{
    protected T House => house;

    protected override bool DoCheck() => house.IsUpgradable;
}

public sealed class WorkshopChecker(WorkshopModel workshop, VillageContext context)
    : HouseSpecificChecker<WorkshopModel>(workshop, context)
{
    protected override void OnFail() => Navigator.OpenWorkshopBusyPopup(House);
}

public sealed class LibraryChecker(LibraryModel library, VillageContext context)
    : HouseSpecificChecker<LibraryModel>(library, context)
{
    protected override void OnFail() => Navigator.OpenLibraryBusyPopup(House);
}

public sealed class TrivialChecker(VillageContext context, bool value) : UserCommandChecker(context)
{
    protected override bool DoCheck() => value;
}

/// <summary>The checks that several windows ask for.</summary>
public static class UserCommandCheckerHelper
{
    public static UserCommandChecker GetPriceCommandChecker(PriceModel price, VillageContext context) =>
        new PriceChecker(price, context);

    /// <summary>What costs nothing passes.</summary>
    public static UserCommandChecker GetPriceCommandChecker(IReadOnlyList<PriceModel>? prices, VillageContext context)
    {
        var checks = new UserCommandChecker.Builder();
        foreach (var price in prices ?? [])
            checks.Add(new PriceChecker(price, context));
        return prices is { Count: > 0 } ? checks.Build() : new TrivialChecker(context, true);
    }

    public static void AddCheckerForRequirement(
        UserCommandChecker.Builder checks,
        RequirementModel requirement,
        VillageContext context
    )
    {
        switch (requirement)
        {
            case PriceRequirementModel price:
                checks.Add(new PriceChecker(price.Price, context));
                break;
            case HouseLevelRequirementModel house:
                checks.Add(new HouseLevelChecker(house, context));
                break;
            case ResearchFieldLevelRequirementModel field:
                checks.Add(new ResearchFieldLevelChecker(field, context));
                break;
        }
    }

    public static void AddCheckerForHouseModel(
        UserCommandChecker.Builder checks,
        HouseModel house,
        VillageContext context
    )
    {
        switch (house)
        {
            case WorkshopModel workshop:
                checks.Add(new WorkshopChecker(workshop, context));
                break;
            case LibraryModel library:
                checks.Add(new LibraryChecker(library, context));
                break;
        }
    }
}
