using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

// Rods get better one by one or many at once, and what they are good at can be drawn anew.
public sealed partial class RodRack
{
    /// <summary>Makes a rod better out of others like it, which are gone then.</summary>
    public void Evolve(ulong id, IReadOnlyCollection<ulong> others)
    {
        var rod = Owned(id);
        var kind = World.Content.Rods[rod.Kind];
        int needed = NeededFor(rod) ?? throw new RefusedException("no higher level");
        RefusedException.Unless(
            others.Count == needed && others.Distinct().Count() == needed && !others.Contains(id),
            $"it takes {needed} other rods"
        );
        foreach (var other in others.Select(Owned))
        {
            RefusedException.Unless(other.Level == rod.Level && !other.IsFavourite, "not one of these rods");
            RefusedException.Unless(
                World.Content.Rods[other.Kind].extendedGearId == kind.extendedGearId,
                "a rod of another water"
            );
            Rods.Remove(other);
        }
        Rise(rod);
    }

    void Rise(OwnedRod rod)
    {
        var kind = World.Content.Rods[rod.Kind];
        rod.Level++;
        // The last property is the one that the client reveals.
        rod.Properties.AddRange(RodLuck.NewProperty(World, kind, rod));
        AssignLures();
        Player.Did(new(DeedKind.RodEvolved, kind.id) { Level = rod.Level, Water = kind.fishery });
    }

    /// <summary>Others of its level that the next one takes; null when there is no next one.</summary>
    int? NeededFor(OwnedRod rod)
    {
        var levels = World.Content.Rods[rod.Kind].levels;
        return rod.Level < levels.Count ? levels[rod.Level - 1].rodsRequiredForEvolve : null;
    }

    /// <summary>Nothing is fished with it, and the player has not said that he wants to keep it.</summary>
    public bool IsSpare(OwnedRod rod) =>
        !rod.IsFavourite && !rod.Lures.Exists(Player.LureBox.IsUsable) && !Player.Chargers.Running.ContainsKey(rod.Id);

    /// <summary>Makes as many better rods as the spare ones of these levels give. The best of them stay.</summary>
    /// <returns>Those that are gone.</returns>
    public List<ulong> MergeSpare(string? fishery, IEnumerable<uint> levels)
    {
        var gone = new List<ulong>();
        // A better rod takes over lures: what the player fishes with until now is no spare rod for that.
        var byLevel = RodsOf(fishery)
            .Where(rod => IsSpare(rod) && NeededFor(rod) > 0)
            .OrderByDescending(ScoreOf)
            .ToLookup(rod => (uint)rod.Level);
        foreach (var level in levels.Distinct())
        {
            var spare = byLevel[level].ToList();
            if (spare.Count == 0 || NeededFor(spare[0]) is not { } needed)
                continue;
            int times = spare.Count / (needed + 1);
            var used = spare.TakeLast(times * needed).ToList();
            gone.AddRange(used.Select(rod => rod.Id));
            Rods.RemoveAll(used.Contains);
            spare.Take(times).ToList().ForEach(Rise);
        }
        RefusedException.Unless(gone.Count > 0, "too few spare rods");
        return gone;
    }

    /// <summary>Draws one or several new values for a property; the rod keeps the best, old ones included.</summary>
    public List<float> Redraw(ulong id, string? property, string? priceId, bool isMultiple)
    {
        var rod = Owned(id);
        int place = rod.Properties.FindIndex(each => each.Id == property);
        RefusedException.Unless(place >= 0, $"the rod has no \"{property}\"");
        var price = World.Content.Root.propertyRedrawPriceTable.Find(each => each.id == property);
        int times = 1;
        if (isMultiple && price?.multiPriceModel is { } several)
        {
            RefusedException.Unless(several.id == priceId, $"no price \"{priceId}\"");
            Player.Wallet.Take(several.resource, several.price);
            times = several.redraws;
        }
        else
            Player.Wallet.Pay(price?.singlePriceModel is { } one ? [one] : null, priceId);
        List<float> drawn = [.. Enumerable.Range(0, times).Select(_ => RodLuck.Value(World, property!))];
        rod.Properties[place] = rod.Properties[place] with { Value = drawn.Append(rod.Properties[place].Value).Max() };
        AssignLures();
        Player.Did(new(DeedKind.RodRedrawn, rod.Kind, times) { Level = rod.Level });
        return drawn;
    }

    /// <summary>As good as this property can be.</summary>
    public float Perfect(ulong id, string? property)
    {
        var rod = Owned(id);
        int place = rod.Properties.FindIndex(each => each.Id == property);
        RefusedException.Unless(place >= 0, $"the rod has no \"{property}\"");
        float best = World.Content.RodProperties[property!].rodModificator?.range?.max ?? 0;
        rod.Properties[place] = rod.Properties[place] with { Value = best };
        AssignLures();
        return best;
    }

    /// <summary>Without any other rods.</summary>
    public void EvolveForFree(ulong id)
    {
        var rod = Owned(id);
        RefusedException.Unless(NeededFor(rod) is not null, "no higher level");
        Rise(rod);
    }

    [Command("Gives rods of a water")]
    public void Give(string water, int level, int amount)
    {
        List<RodProto> kinds = [.. World.Content.Rods.Where(kind => kind.fishery == water)];
        RefusedException.Unless(kinds.Count > 0, $"no rods for \"{water}\"");
        for (int i = 0; i < amount; i++)
            Add(Draw(kinds[i % kinds.Count], level));
    }

    /// <summary>The rods of the lure's water, the one that suits it best first.</summary>
    public IEnumerable<ulong> OrderFor(LureProto lure) =>
        RodsOf(lure.fisheryId).OrderByDescending(rod => RodLuck.Worth(World, rod, lure)).Select(rod => rod.Id);
}
