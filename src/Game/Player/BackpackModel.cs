using Tarnhook.Content;
using Tarnhook.Features.Buffs;

namespace Tarnhook.Player;

/// <summary>
/// Everything that the player can carry. Of lures, licences, packs and buffs there is a model for each that the game
/// knows, owned or not, so that screens can show what is missing; of rods only for those the player has.
/// </summary>
public partial class BackpackModel : UpdatableModel
{
    readonly OrderedDictionary<ulong, RodModel> rods = [];
    Dictionary<string, ExtendedGearModel> gears = [];
    Dictionary<string, LureModel> lures = [];
    Dictionary<string, BoosterModel> boosters = [];
    Dictionary<string, BuffModel> buffs = [];

    /// <summary>A lure can be used no longer: the server knows what comes next.</summary>
    public readonly OrderedDelegate refreshRequest = new();
    public readonly OrderedDelegate RodModelsUpdated = new();

    /// <summary>Packs that wait to be opened, lures that nobody has looked at, and lures whose level can rise.</summary>
    public GameObjectModel BoosterCountModel { get; } = new("boosterCountModel");
    public GameObjectModel NewLureCountModel { get; } = new("newLureCountModel");
    public GameObjectModel LureFusionCountModel { get; } = new("lureFusionCountModel");
    public UpdatableModelSignal LuresUpdated { get; } = new();

    public IReadOnlyCollection<LureModel> Lures => lures.Values;
    public List<BuffModel> Buffs => [.. buffs.Values.OrderBy(b => b.Order)];
    public IReadOnlyCollection<BoosterModel> Boosters => boosters.Values;
    public IReadOnlyCollection<RodModel> Rods => rods.Values;
    public IReadOnlyCollection<ExtendedGearModel> ExtendedGears => gears.Values;
    public int LureUpgradesTotalAmount => lures.Values.Sum(l => l.Level);

    /// <summary>Makes the models of everything that the design data knows.</summary>
    public void Setup(PlayerProfileModel profileModel)
    {
        gears = LiveContent.AllExtendedGears.ToDictionary(g => g.Id, g => new ExtendedGearModel(g, profileModel.Level));
        lures = LiveContent.AllLures.ToDictionary(l => l.Id, l => new LureModel(l));
        boosters = LiveContent.AllBoosterIds.ToDictionary(id => id, id => new BoosterModel(id, profileModel));
        buffs = LiveContent.AllBuffs.ToDictionary(b => b.Id, b => new BuffModel(b));
        foreach (
            UpdatableModel child in (IEnumerable<UpdatableModel>)
                [.. gears.Values, .. lures.Values, .. boosters.Values, .. buffs.Values]
        )
            child.Register(NotifyChanged);
        foreach (var lure in lures.Values)
            lure.Limit.RequestRefresh += refreshRequest.Invoke;
    }

    public static bool IsNew(LureModel lure) => lure.IsNew;

    /// <exception cref="KeyNotFoundException">The game has no such lure.</exception>
    public virtual LureModel GetLure(string lureId) => lures[lureId];

    public LureModel? TryGetLure(string? lureId) => lureId is null ? null : lures.GetValueOrDefault(lureId);

    public virtual bool HasLure(string lureId) => lures.ContainsKey(lureId);

    public BuffModel GetBuff(string buffId) => buffs[buffId];

    public BuffModel? TryGetBuff(string? buffId) => buffId is null ? null : buffs.GetValueOrDefault(buffId);

    public BuffModel GetDefaultBuffForType(BuffType type) => buffs.Values.First(b => b.Type == type);

    public BoosterModel GetBooster(string id) => boosters[id];

    public BoosterModel? TryGetBooster(string? id) => id is null ? null : boosters.GetValueOrDefault(id);

    public ExtendedGearModel GetExtendedGear(string gearId) => gears[gearId];

    public ExtendedGearModel? TryGetExtendedGear(string? gearId) =>
        gearId is null ? null : gears.GetValueOrDefault(gearId);

    public RodModel? TryGetRod(ulong instanceId) => rods.GetValueOrDefault(instanceId);

    public IEnumerable<RodModel> GetRodsForExtendedGearId(string extendedGearId) =>
        rods.Values.Where(r => r.ExtendedGearId == extendedGearId);

    /// <summary>The rod that the lure is used with.</summary>
    public RodModel? GetEquippedRod(LureModel? lure) =>
        lure is null ? null : rods.Values.FirstOrDefault(r => r.IsLureAssigned(lure.Id));

    /// <summary>The rod that most lures are used with.</summary>
    public RodModel? GetBestRod(string extendedGearId) =>
        GetRodsForExtendedGearId(extendedGearId)
            .Where(r => r.HasLureAssigned)
            .OrderByDescending(r => r.AvailableAssignedLures.Count)
            .ThenByDescending(r => r.Level)
            .FirstOrDefault();

    public void RemoveRod(ulong instanceId) => RemoveRods([instanceId]);

    public void RemoveRod(RodModel rod) => RemoveRod(rod.InstanceId);

    public void RemoveRods(IEnumerable<ulong> instanceIds)
    {
        var before = rods.Count;
        foreach (var id in instanceIds)
            if (rods.Remove(id, out var rod))
                // Badges count it no longer.
                rod.MarkAsSeen();
        if (rods.Count < before)
            RodModelsUpdated.Invoke();
    }

    public void RemoveRods(IEnumerable<RodModel> models) => RemoveRods(models.Select(r => r.InstanceId));

    public override void Dispose()
    {
        base.Dispose();
        foreach (
            UpdatableModel child in (IEnumerable<UpdatableModel>)
                [.. gears.Values, .. lures.Values, .. boosters.Values, .. buffs.Values]
        )
            child.Dispose();
    }
}
