using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;

namespace Tarnhook.Content;

/// <summary>What a player gets for a level, a place in a ranking, a purchase and the like.</summary>
public class RewardContentModel
{
    readonly Lazy<PackElementsContentModel> packElements;
    readonly IReadOnlyCollection<PackElementProto> records = [];
    readonly int priority;
    RewardContentModel? again;

    public RewardContentModel(PackProto proto)
        : this(proto.packElements) => Id = proto.id;

    /// <summary>Its things are looked up when it is first read: rewards are built before all else is there.</summary>
    public RewardContentModel(IReadOnlyCollection<PackElementProto> elements, int priority = 0) =>
        (records, this.priority, packElements) = (elements, priority, new(() => new(elements, priority)));

    public RewardContentModel(PackElementProto element)
        : this([element]) { }

    public RewardContentModel(IReadOnlyCollection<PackElementModel> elements)
        : this(new PackElementsContentModel(elements, priority: 0)) { }

    public RewardContentModel(PackElementsContentModel elements) => packElements = new(elements);

    /// <summary>None for a reward that was put together elsewhere.</summary>
    public string? Id { get; }
    public PackElementsContentModel PackElements => packElements.Value;

    /// <summary>What the player gets for it now, where a look that he has already is exchanged.</summary>
    public RewardContentModel Present =>
        records.Any(IsOwned) ? again ??= new([.. LookAgain.Exchange(records, IsOwned)], priority) : this;

    static bool IsOwned(PackElementProto thing) =>
        Game.Instance.VanityItemManager.IsDuplicate(thing.id ?? "")
        && LiveContent.GetBooster(LookAgain.Chest, canBeNull: true) is not null;

    public List<PackAmountElementContentModel> PackElementModels => PackElements.PackElementModels;
    public List<PackAmountElementContentModel> UnsortedPackElementModels => PackElements.UnsortedPackElementModels;
    public List<PackAmountElementContentModel> ResourcePackElementModels => PackElements.ResourcePackElementModels;
    public List<PackAmountElementContentModel> BoosterPackElementModels => PackElements.BoosterPackElementModels;
    public List<PackAmountElementContentModel> VipPointsElementModels => PackElements.VipPointsElementModels;
    public List<PackAmountElementContentModel> LurePackElementModels => PackElements.LurePackElementModels;
    public List<PackAmountElementContentModel> VanityPackElementModels => PackElements.VanityPackElementModels;
    public PackAmountElementContentModel? FirstPackElement => PackElements.FirstPackElement;
    public PackElementContentModel? FirstBooster => PackElements.FirstBooster;
    public BoosterContentModel? FirstBoosterItem => (FirstBooster as BoosterPackElementContentModel)?.Booster;

    /// <summary>One reward with all that these hold.</summary>
    public static RewardContentModel Combine(params IEnumerable<RewardContentModel> rewards) =>
        new(new PackElementsContentModel(rewards.Select(r => r.PackElements)));

    public int GetResourceAmount(ResourceType resource) => PackElements.GetResourceAmount(resource);

    public bool HasRewardWithId(string shopItemId) => PackElements.HasItemWithId(shopItemId);
}
