using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>What a player has of one lure: the copy that is fished with, and spare ones for its upgrades.</summary>
public sealed class OwnedLure
{
    public int Level { get; set; }
    public int Amount { get; set; }
    public bool IsNew { get; set; } = true;
    public int Uses { get; set; }

    /// <summary>The rod that the player wants it on; 0 leaves that to us.</summary>
    public ulong ChosenRod { get; set; }
}

/// <summary>The player's lures.</summary>
public sealed class LureBox : PlayerPart
{
    public Dictionary<string, OwnedLure> Lures { get; set; } = [];

    public override void Begin()
    {
        foreach (var lure in World.Content.Start.lures)
            Add(lure.id!, lure.amount);
    }

    public OwnedLure? Find(string? id) => id == null ? null : Lures.GetValueOrDefault(id);

    /// <summary>So many fish the lure on the line still brings; most lures last for ever.</summary>
    public int UsesLeft => Player.Travels.Lure is { isConsumable: true } lure ? Find(lure.id)?.Uses ?? 0 : int.MaxValue;

    /// <summary>Something can be caught with it now: one in the dark, or used up, only lies there.</summary>
    public bool IsUsable(string id) =>
        Find(id) is { Amount: > 0 } owned
        && (World.Content.Lures.Find(id) is not { isConsumable: true } || owned.Uses > 0);

    /// <summary>
    /// Upgrades that his lures have before them, in waters that are open to him. Those of a water's own lure don't count:
    /// its last ones lack cards for a long time.
    /// </summary>
    internal int StepsLeft =>
        Lures.Sum(owned =>
            World.Content.Lures.Find(owned.Key) is { } lure
            && Player.Travels.IsOpen(lure.fisheryId)
            && World.Content.Fisheries.Find(lure.fisheryId)?.defaultLure != lure.id
                ? lure.listOfUpgrades.Count - 1 - owned.Value.Level
                : 0
        );

    public void Add(string id, int copies)
    {
        bool isFirst = Find(id) is not { Amount: > 0 };
        if (!Lures.TryGetValue(id, out var lure))
            Lures[id] = lure = new();
        if (lure.Level > 0 && World.Content.Lures.Find(id) is { } known && GameContent.IsMystery(known.rank))
            lure.Uses += CastsFor(known, copies);
        else
            lure.Amount += copies;
        if (isFirst)
            Player.RodRack.AssignLures();
        Player.Did(Deed(DeedKind.LureGained, id, copies));
    }

    [Command("Gives cards of a lure")]
    public void Give(string lure, int cards)
    {
        RefusedException.Unless(World.Content.Lures.Has(lure) && cards > 0, "no such lure");
        Add(lure, cards);
    }

    /// <summary>What a further copy of an uncovered mysterious lure is good for.</summary>
    int CastsFor(LureProto lure, int copies) =>
        World.Content.StepOf(lure, 1) is { fusionQuantity: > 0 } step
            ? copies * step.usesGain / step.fusionQuantity
            : 0;

    /// <summary>One level up, for spare copies and money. It brings experience.</summary>
    public void Upgrade(string? id, string? priceId)
    {
        var (lure, owned) = Owned(id);
        RefusedException.Unless(!GameContent.IsMystery(lure.rank) || owned.Level > 0, "the lure is still covered");
        var step = World.Content.StepOf(lure, owned.Level + 1) ?? throw new RefusedException("no higher level");
        // One copy is the lure itself.
        RefusedException.Unless(owned.Amount > step.fusionQuantity, "too few copies");
        if (!IsUpgradeFree)
            Player.Wallet.Pay(step.fusionPrice, priceId);
        Rise(lure.id!, owned, step);
    }

    /// <summary>A design may give new players their first upgrades.</summary>
    bool IsUpgradeFree =>
        World.Content.Root.lureUpgradeSettings is { upgradeForFreeEnabled: true } gift
        && Player.Profile.LureUpgrades < gift.upgradesForFree
        && Player.Profile.Level <= gift.upgradeForFreeTillLevel;

    /// <summary>One level up for its copies alone: somebody else has paid.</summary>
    public void UpgradeForFree(string id)
    {
        var (lure, owned) = Owned(id);
        if (World.Content.StepOf(lure, owned.Level + 1) is { } step && owned.Amount > step.fusionQuantity)
            Rise(id, owned, step);
    }

    /// <summary>The last level, for nothing.</summary>
    public void Complete(LureProto lure)
    {
        if (Find(lure.id) is not { Amount: > 0 })
            Add(lure.id!, 1);
        Lures[lure.id!].Level = lure.listOfUpgrades.Count - 1;
    }

    [Command("Brings a lure to a level, up or down")]
    public void BringTo(string lure, int level)
    {
        var design = World.Content.Lures.Find(lure) ?? throw new RefusedException($"no lure \"{lure}\"");
        if (Find(lure) is not { Amount: > 0 })
            Add(lure, 1);
        Lures[lure].Level = Math.Clamp(level, 0, design.listOfUpgrades.Count - 1);
    }

    /// <summary>
    /// Shows what a mysterious lure is, as soon as there are so many copies; one remains, to fish with. Those that he has
    /// gathered beyond that are worth as much as later ones.
    /// </summary>
    public void Uncover(string? id)
    {
        var (lure, owned) = Owned(id);
        RefusedException.Unless(GameContent.IsMystery(lure.rank) && owned.Level == 0, "nothing to uncover");
        var step = World.Content.StepOf(lure, 1) ?? throw new RefusedException("no higher level");
        RefusedException.Unless(owned.Amount >= step.fusionQuantity, "too few copies");
        Rise(lure.id!, owned, step);
        owned.Uses += CastsFor(lure, owned.Amount);
        owned.Amount = 1;
    }

    void Rise(string lure, OwnedLure owned, LureUpgradeProto step)
    {
        owned.Amount -= step.fusionQuantity;
        owned.Level++;
        owned.Uses += step.usesGain;
        Player.Profile.LureUpgrades++;
        Player.Profile.Gain(step.fuseExpReward);
        Player.Did(Deed(DeedKind.LureUpgraded, lure, 1));
    }

    internal Deed Deed(DeedKind kind, string id, int amount)
    {
        var lure = World.Content.Lures.Find(id);
        return new(kind, id, amount)
        {
            Rarity = lure?.rank,
            Water = lure?.fisheryId,
            Level = Lures[id].Level,
        };
    }

    /// <summary>Spare copies of a lure that has nothing left to learn.</summary>
    public void Sell(string? id, int amount)
    {
        var (lure, owned) = Owned(id);
        RefusedException.Unless(World.Content.Root.sellSettings is { sellLuresEnabled: true }, "nobody buys lures");
        RefusedException.Unless(
            lure is { sellPrice: not null }
                && !GameContent.IsMystery(lure.rank)
                && World.Content.StepOf(lure, owned.Level + 1) == null,
            "this lure is not for sale"
        );
        RefusedException.Unless(amount > 0 && amount < owned.Amount, "too few copies");
        owned.Amount -= amount;
        Player.Wallet.Add(lure.sellPrice!.resource!, (long)lure.sellPrice.price * amount);
    }

    public (LureProto Lure, OwnedLure Owned) Owned(string? id)
    {
        if (World.Content.Lures.Find(id) is not { } lure || Find(id) is not { Amount: > 0 } owned)
            throw new RefusedException($"no lure \"{id}\"");
        return (lure, owned);
    }

    public override void Tell(PlayerInfo info)
    {
        info.timeLimitedLureInfo.AddRange(LureTimes.Now(World));
        info.backpack ??= new();
        foreach (var (id, lure) in Lures)
            info.backpack.lures.Add(
                new()
                {
                    id = id,
                    level = (uint)lure.Level,
                    amount = (uint)lure.Amount,
                    // Whoever has made it better knows it.
                    isNew = lure is { IsNew: true, Level: 0 },
                    isForcedAssigned = lure.ChosenRod != 0,
                    uses = (uint)lure.Uses,
                }
            );
    }
}
