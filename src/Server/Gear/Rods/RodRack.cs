using Tarnhook.Protocol;
using Tarnhook.Rules.Gear;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>Something that a rod is good at, and how good.</summary>
public sealed record OwnedProperty(string Id, float Value)
{
    /// <summary>The design's name for those whom it is for; none when it is for all.</summary>
    public string? For { get; init; }
}

/// <summary>One rod of its own: no two are alike.</summary>
public sealed class OwnedRod
{
    public ulong Id { get; set; }
    public string Kind { get; set; } = "";
    public int Level { get; set; } = 1;
    public List<OwnedProperty> Properties { get; set; } = [];

    /// <summary>Those that are fished with on this rod.</summary>
    public List<string> Lures { get; set; } = [];
    public bool IsNew { get; set; } = true;
    public bool IsFavourite { get; set; }

    /// <param name="score">How good it is among the rods of its water.</param>
    public Rod Describe(float score)
    {
        var info = new RodInstanceInfo
        {
            instanceId = Id,
            level = (uint)Level,
            isNew = IsNew,
            isFavourite = IsFavourite,
            bestScore = score,
        };
        info.properties.AddRange(
            Properties.Select(each => new RodProperty
            {
                id = each.Id,
                value = each.Value,
                tagsKey = each.For,
            })
        );
        info.assignedLures.AddRange(Lures);
        return new() { contentId = Kind, rodInstanceInfo = info };
    }
}

/// <summary>The player's rods. Each water has its own, and every lure of it is fished on the one that suits it best.</summary>
public sealed partial class RodRack : PlayerPart
{
    public ulong LastId { get; set; }
    public List<OwnedRod> Rods { get; set; } = [];

    /// <summary>Of waters that are away for now.</summary>
    public List<OwnedRod> Away { get; set; } = [];

    /// <summary>Beside the one that lies in his first water anyway.</summary>
    public override void Begin()
    {
        var usual = World
            .Content.Rods.Where(rod => rod.isDefault && rod.fishery == World.Content.Settings.initialFisheryId)
            .ToList();
        for (int i = 0; i < World.Content.Start.extraStartingRods && usual.Count > 0; i++)
            Add(Draw(usual[i % usual.Count]));
    }

    public override void Mend()
    {
        var all = Rods.Concat(Away).ToLookup(rod => World.Content.Rods.Has(rod.Kind));
        (Rods, Away) = ([.. all[true]], [.. all[false]]);
    }

    /// <summary>A new rod of a kind, not yet the player's.</summary>
    public OwnedRod Draw(RodProto kind, int level = 1)
    {
        var rod = new OwnedRod { Id = ++LastId, Kind = kind.id! };
        for (rod.Level = 1; ; rod.Level++)
        {
            rod.Properties.AddRange(RodLuck.NewProperty(World, kind, rod));
            if (rod.Level >= Math.Min(level, kind.levels.Count))
                return rod;
        }
    }

    public void Add(OwnedRod rod)
    {
        Rods.Add(rod);
        AssignLures();
        Player.Did(
            new(DeedKind.RodGained, rod.Kind) { Level = rod.Level, Water = World.Content.Rods[rod.Kind].fishery }
        );
    }

    public OwnedRod Owned(ulong id) => Rods.Find(rod => rod.Id == id) ?? throw new RefusedException($"no rod {id}");

    /// <summary>The rod that this lure is fished on, once the player is far enough to choose rods.</summary>
    public OwnedRod? RodFor(LureProto lure)
    {
        var gear = World.Content.Gears[World.Content.Fisheries[lure.fisheryId!].eqId!];
        return gear.areRodsLocked || Player.Profile.Level < gear.minLevelToUnlockRods
            ? null
            : Rods.Find(rod => rod.Lures.Contains(lure.id!));
    }

    /// <summary>From now on the lure stays on this rod.</summary>
    public void Choose(ulong id, string? lureId)
    {
        var rod = Owned(id);
        var (lure, owned) = Player.LureBox.Owned(lureId);
        RefusedException.Unless(World.Content.Rods[rod.Kind].fishery == lure.fisheryId, "a rod of another water");
        owned.ChosenRod = id;
        AssignLures();
    }

    /// <summary>The lure may go where it suits best.</summary>
    public void Release(string? lureId)
    {
        Player.LureBox.Owned(lureId).Owned.ChosenRod = 0;
        Rods.ForEach(rod => rod.Lures.Remove(lureId!));
        AssignLures();
    }

    /// <summary>
    /// Puts every lure on the rod that the player has chosen, or else on the one of its water that brings most with
    /// it. It leaves the rod that it is on only where that is worth a change, and never one with a heart or a charge: of a
    /// better one the player is told.
    /// </summary>
    public void AssignLures()
    {
        var before = Rods.SelectMany(rod => rod.Lures, (rod, lure) => (rod, lure))
            .ToLookup(at => at.lure, at => at.rod);
        foreach (var rod in Rods)
            rod.Lures.Clear();
        foreach (var (id, owned) in Player.LureBox.Lures)
        {
            if (owned.Amount == 0 || World.Content.Lures.Find(id) is not { } lure)
                continue;
            if (Rods.Find(rod => rod.Id == owned.ChosenRod) is { } chosen)
            {
                chosen.Lures.Add(id);
                continue;
            }
            owned.ChosenRod = 0;
            var used = before[id].FirstOrDefault();
            if (used is not null && (used.IsFavourite || Player.Chargers.Running.ContainsKey(used.Id)))
            {
                used.Lures.Add(id);
                continue;
            }
            Rods.Where(rod => World.Content.Rods[rod.Kind].fishery == lure.fisheryId)
                .MaxBy(rod =>
                    RodLuck.Worth(World, rod, lure)
                    - (used is null || rod == used ? 0 : RodWorth.ToChange(rod.Level, used.Level))
                )
                ?.Lures.Add(id);
        }
    }

    public override float Bonus(Bonus what, LureProto lure) =>
        what switch
        {
            Balance.Bonus.Combo => LevelFor(lure)?.comboBonus ?? 0,
            Balance.Bonus.PerfectStrike => (LevelFor(lure)?.criticalStrikeChance ?? 0) + StrengthOf(what, lure),
            _ => StrengthOf(what, lure),
        };

    RodLevelProto? LevelFor(LureProto lure) => RodFor(lure) is { } rod ? RodLuck.LevelOf(World, rod) : null;

    float StrengthOf(Bonus what, LureProto lure) =>
        what switch
        {
            Balance.Bonus.Coins => RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT,
            Balance.Bonus.Weight => RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR,
            Balance.Bonus.RareFish => RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR,
            Balance.Bonus.Damage => RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR,
            Balance.Bonus.Strike => RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR,
            Balance.Bonus.PerfectStrike => RodModificatorTypeEnumProto.ROD_CRITICAL_STRIKE_MODIFICATOR,
            Balance.Bonus.Line => RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR,
            Balance.Bonus.Luck => RodModificatorTypeEnumProto.ROD_VERY_BIG_FISH_CHANCE,
            _ => (RodModificatorTypeEnumProto?)null,
        }
            is { } property
            ? RodLuck.Bonus(World, RodFor(lure), property, lure, Player.Helpers.BuffsAlong)
            : 0;

    /// <summary>What it is worth with the player's lures of its water; before he has one, with all of them.</summary>
    float ScoreOf(OwnedRod rod)
    {
        List<LureProto> all = World.Content.Fisheries.Find(World.Content.Rods[rod.Kind].fishery) is { } water
            ? [.. World.Content.LuresIn(water)]
            : [];
        var owned = all.FindAll(lure => Player.LureBox.Find(lure.id) is { Amount: > 0 });
        return (owned.Count > 0 ? owned : all)
            .Select(lure => RodLuck.Worth(World, rod, lure))
            .DefaultIfEmpty()
            .Average();
    }

    public Rod Describe(OwnedRod rod) => rod.Describe(ScoreOf(rod));

    public IEnumerable<OwnedRod> RodsOf(string? fishery) =>
        Rods.Where(rod => World.Content.Rods[rod.Kind].fishery == fishery);

    public override void Tell(PlayerInfo info)
    {
        info.backpack ??= new();
        info.backpack.rods.AddRange(Rods.Select(Describe));
    }
}
