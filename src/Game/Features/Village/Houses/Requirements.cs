/*
 * Models what must be there before something can be had: a price, the level of a house or the
 * level of a research field. The base class counts its listeners: the first Attach subscribes to
 * Source, the last Detach ends that. In between, each change of the source runs Update, which asks
 * IsMet and notifies only when the answer has turned. The subclasses supply the source, the test,
 * a type name and a rank for sorting.
 */
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

public static class RequirementType
{
    public const string PRICE = "price";
    public const string HOUSE_LEVEL = "house_level";
    public const string RESEARCH_FIELD_LEVEL = "research_field_level";
}

/// <summary>Houses stand first in a list, what is to be paid last.</summary>
public static class RequirementPriority
{
    public const int HOUSE_LEVEL = 1;
    public const int RESEARCH_FIELD_LEVEL = 2;
    public const int PRICE = 3;
}

/// <summary>Something that has to be there first. It watches its source while somebody is interested.</summary>
public abstract class RequirementModel : UpdatableModel
{
    int listenersCount;

    /// <summary>
    /// Holds the answer of the last Update, so it is current only while something is attached;
    /// before the first Attach it is false.
    /// </summary>
    public bool Fulfilled { get; private set; }
    public abstract string Type { get; }
    public abstract int Priority { get; }

    protected abstract IUpdatableModel Source { get; }
    protected abstract bool IsMet { get; }

    /// <summary>It is up to date before the first listener reads it.</summary>
    public void Attach()
    {
        // With two rows on one model, the first call subscribes and the second only counts, so the
        // source calls Update once per change.
        if (++listenersCount > 1)
            return;
        Source.ModelUpdated.Add(Update);
        // Changes made before the subscription went unheard, so the state is taken afresh here.
        Update();
    }

    public void Detach()
    {
        // A surplus Detach is ignored. If the count fell to -1, the next Attach would bring it
        // only to 0, and the Detach after it would leave the subscription in place.
        if (listenersCount > 0 && --listenersCount == 0)
            Source.ModelUpdated.Remove(Update);
    }

    void Update()
    {
        bool met = IsMet;
        if (met == Fulfilled)
            return;
        Fulfilled = met;
        NotifyChanged();
    }
}

/// <summary>An amount of one resource.</summary>
public sealed class PriceRequirementModel(SinglePriceContentModel price, ResourcesModel resources) : RequirementModel
{
    public PriceModel Price { get; } = new(price);

    /// <summary>What it is paid from.</summary>
    public ResourcesModel Resources => resources;
    public override string Type => RequirementType.PRICE;
    public override int Priority => RequirementPriority.PRICE;
    protected override IUpdatableModel Source => resources;
    protected override bool IsMet => Price.IsPriceAffordable(resources);
}

/// <summary>The level of another house.</summary>
public sealed class HouseLevelRequirementModel(HouseRequirementContentModel content, HouseModel house)
    : RequirementModel
{
    public string Id => content.Id;
    public int Level => content.Level;
    public string HouseId => content.HouseId;
    public HouseModel House => house;
    public override string Type => RequirementType.HOUSE_LEVEL;
    public override int Priority => RequirementPriority.HOUSE_LEVEL;
    protected override IUpdatableModel Source => house;
    /// <summary>
    /// Reaching the level is enough and exceeding it counts too: a required 3 is met by 3 and by 5.
    /// </summary>
    protected override bool IsMet => house.Level >= Level;
}

/// <summary>What has been found out.</summary>
public sealed class ResearchFieldLevelRequirementModel(
    ResearchFieldRequirementContentModel content,
    ResearchFieldModel research
) : RequirementModel
{
    public string Id => content.Id;
    public int Level => content.Level;
    public ResearchFieldModel Field => research;
    public override string Type => RequirementType.RESEARCH_FIELD_LEVEL;
    public override int Priority => RequirementPriority.RESEARCH_FIELD_LEVEL;
    protected override IUpdatableModel Source => research;
    protected override bool IsMet => research.Level >= Level;
}
