using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Boats;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.Gear;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>
/// Plays in a player's place, without the fights and without the hours: every card, coin and star of a profile that
/// somebody wants to try things with has been earned by the rules.
/// </summary>
sealed class Understudy(Player player)
{
    /// <summary>Far more than the last level takes.</summary>
    const int MostFish = 100_000;

    /// <summary>Medals that he leaves to the player, so that there is something to claim.</summary>
    const int Left = 3;

    /// <summary>Achievements that can be claimed, the oldest first.</summary>
    readonly List<string> medals = [];

    /// <summary>Deeds that count for them already.</summary>
    int heard = player.Deeds.Count;

    World World => player.World;

    /// <summary>Fishes until this level is reached, or until there is nothing left to learn.</summary>
    public void PlayTo(int level)
    {
        for (int fish = 0; player.Profile.Level < level && fish < MostFish; fish++)
        {
            ChooseLure();
            FishOnce();
            ClaimStars();
            ClaimAll();
            while (player.Profile.Level < level && UpgradeLure())
                ClaimAll();
            while (EvolveRod()) { }
            ClaimMedals();
        }
        Sail();
        player.Village.GrowUp();
        ClaimMedals();
    }

    /// <summary>As they come, so that his coins are those of the way and none have piled up.</summary>
    void ClaimMedals()
    {
        for (; heard < player.Deeds.Count; heard++)
            player.AchievementBook.Hear(player.Deeds[heard]);
        medals.AddRange([.. player.AchievementBook.Ready.Except(medals)]);
        while (medals.Count > Left)
        {
            player.AchievementBook.Claim(medals[0]);
            medals.RemoveAt(0);
            ClaimAll();
            medals.AddRange([.. player.AchievementBook.Ready.Except(medals)]);
        }
    }

    /// <summary>
    /// Builds onto the boats what there is to build, but for the last part of each: the player wants to try it. Those that have
    /// grown have names.
    /// </summary>
    void Sail()
    {
        player.Boats.LaunchAll();
        player.Boats.ReckonAll();
        ClaimAll();
        foreach (var (water, boat) in player.Boats.Fleet)
        {
            while (player.Boats.UpgradesFor(water) is [var next, _, ..])
                player.Boats.Build(water, next.upgradeIndex, BoatShow.AnyPart(next, World.Dice));
            if (boat.Parts.Count > 0)
                boat.Name = BoatShow.NameAt(World.Dice.Below(100));
        }
    }

    /// <summary>The newest water, with its own lure for what is new or with one of the best for records.</summary>
    void ChooseLure()
    {
        var water = World.Content.Fisheries.Last(each => player.Travels.IsOpen(each.id));
        var best = World
            .Content.LuresIn(water)
            .Where(lure => lure.id != water.defaultLure && player.LureBox.Find(lure.id) is { Amount: > 0 })
            .OrderByDescending(lure => player.LureBox.Find(lure.id)!.Level)
            .Take(3)
            .ToList();
        player.Travels.EquipLure(
            best.Count == 0 || World.Dice.Chance(0.4) ? water.defaultLure : best[World.Dice.Below(best.Count)].id
        );
    }

    void FishOnce()
    {
        var bite = Bite.Draw(player);
        var lure = player.Travels.Lure.id;
        // A year of evenings passes in a second, so no day has seen too many fish.
        player.Catches.Today = 0;
        Landing.Take(
            player,
            bite,
            new()
            {
                Fish = bite.Fish.id,
                Lure = lure,
                Share = bite.Share,
                With = [lure],
            },
            World.Dice.Between(0.2f, 0.8f)
        );
    }

    void ClaimStars()
    {
        var water = player.Travels.Here;
        while (player.Stars.TakeStep(water, null) != null) { }
        foreach (var fish in World.Content.FishIn(water))
            player.Stars.TakeAllSizes(fish);
    }

    void ClaimAll()
    {
        while (player.RewardBook.Pending is [var reward, ..])
            foreach (var part in reward.Parts.ToList())
                player.RewardBook.Claim(reward.Id, part.Id);
    }

    /// <summary>The cheapest step that can be had.</summary>
    bool UpgradeLure()
    {
        var ready =
            from each in player.LureBox.Lures
            let lure = World.Content.Lures.Find(each.Key)
            where lure != null
            let step = World.Content.StepOf(lure, each.Value.Level + 1)
            where step != null && each.Value.Amount > step.fusionQuantity
            let price = step.fusionPrice?.prices.Find(way => way.resource == Account.Wallet.Coins)
            where price != null && price.price <= player.Wallet[Account.Wallet.Coins]
            orderby price.price
            select (lure.id, price.id);
        if (ready.FirstOrDefault() is not ({ } id, var way))
            return false;
        player.LureBox.Upgrade(id, way);
        return true;
    }

    bool EvolveRod()
    {
        foreach (
            var same in player
                .RodRack.Rods.Where(rod => !rod.IsFavourite)
                .GroupBy(rod => (World.Content.Rods[rod.Kind].fishery, rod.Level))
        )
        {
            var rods = same.OrderByDescending(rod => rod.Lures.Count).ToList();
            var levels = World.Content.Rods[rods[0].Kind].levels;
            int needed = same.Key.Level < levels.Count ? levels[same.Key.Level - 1].rodsRequiredForEvolve : 0;
            if (needed == 0 || rods.Count <= needed)
                continue;
            player.RodRack.Evolve(rods[0].Id, [.. rods.TakeLast(needed).Select(rod => rod.Id)]);
            return true;
        }
        return false;
    }
}
