using Tarnhook.Protocol;
using static Tarnhook.Protocol.FisheryPowerFactorScore;

namespace Tarnhook.Server.Boats;

// What the client sees of it.
public sealed partial class Boats
{
    /// <summary>Also of a water whose season is over: his boat waits there.</summary>
    public override void Greet()
    {
        var waters = Fleet.Keys.Where(water => SettingsOf(water) != null).ToList();
        if (waters.Count == 0)
            return;
        var told = new FisheryPowersNotification();
        foreach (var water in waters)
        {
            var boat = Fleet[water];
            var each = new FisheryPowerNotification
            {
                scores = Describe(water, boat.Points),
                maxScores = Describe(water, boat.Best),
            };
            // By what he has worked on, not by their ids.
            each.claimedFactorRewards.AddRange(
                SettingsOf(water)!
                    .factorRewards.Where(reward => boat.Claimed.Contains(reward.id!))
                    .Select(reward => reward.factor!)
            );
            told.fisheries.Add(each);
        }
        Player.Send(told);
        TellUpgrades(waters);
    }

    void TellUpgrades(IEnumerable<string> waters)
    {
        var told = new BoatUpgradesNotification();
        foreach (var water in waters)
            if (UpgradesFor(water) is [var next, ..] all)
                told.upgrades.Add(
                    new()
                    {
                        fisheryId = water,
                        upgradeIndex = next.upgradeIndex,
                        numOfUpgrades = all.Count,
                    }
                );
        if (told.upgrades.Count > 0)
            Player.Send(told);
    }

    static FisheryPower Describe(string water, Dictionary<Factor, long> points)
    {
        var told = new FisheryPower { fisheryId = water, total = points.Values.Sum() };
        told.factors.AddRange(
            points.Select(each => new FisheryPowerFactorScore { factor = each.Key, score = each.Value })
        );
        return told;
    }

    public BoatGeneralInfo Describe(string water)
    {
        var boat = Of(water);
        var told = new BoatGeneralInfo
        {
            fisheryId = water,
            level = boat.Parts.Count,
            skinId = boat.Paint.Length > 0 ? boat.Paint : DesignOf(water)!.defaultSkinId,
            name = boat.Name,
            monsterTrophyId = boat.Trophy,
        };
        told.parts.AddRange(boat.Parts.Where(part => part != ""));
        told.stickers.AddRange(
            boat.Stickers.OrderBy(each => each.Key)
                .Select(each => new StickerPlacement { index = each.Key, stickerId = each.Value })
        );
        return told;
    }
}
