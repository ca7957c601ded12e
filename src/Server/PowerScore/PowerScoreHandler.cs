using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.PowerScore;

sealed class PowerScoreHandler : Handler
{
    public PowerScoreGetMainWindowReply Show(Player player, PowerScoreGetMainWindowRequest _) =>
        player.Strength.Describe();

    /// <summary>What the next level of each lure of a water would add.</summary>
    public GetPowerScoreFromLureUpgradesReply Upgrades(Player player, GetPowerScoreFromLureUpgradesRequest request)
    {
        var reply = new GetPowerScoreFromLureUpgradesReply();
        double weight = Formula.SettingsOf(World.Content).experienceSettings!.pointWeight;
        foreach (var lure in World.Content.Root.lureTable.Where(each => each.fisheryId == request.fisheryId))
            if (player.LureBox.Find(lure.id) is { } owned && World.Content.StepOf(lure, owned.Level + 1) is { } step)
                reply.powerScores.Add(
                    new() { lureId = lure.id, powerScore = player.Strength.Gain(weight * step.fuseExpReward) }
                );
        return reply;
    }

    public GetPowerScoreGlobalRankingReply RankAll(Player player, GetPowerScoreGlobalRankingRequest _)
    {
        var all = Rank(player);
        var reply = new GetPowerScoreGlobalRankingReply { me = Describe(all.First(each => each.IsPlayer)) };
        reply.entries.AddRange(all.Select(Describe));
        return reply;
    }

    public GetPowerScoreLocalRankingReply RankCountry(Player player, GetPowerScoreLocalRankingRequest _)
    {
        var all = Rank(player).AtHome();
        var reply = new GetPowerScoreLocalRankingReply { me = Describe(all.First(each => each.IsPlayer)) };
        reply.entries.AddRange(all.Select(Describe));
        return reply;
    }

    IReadOnlyList<Standing> Rank(Player player) =>
        World.Crowd.Rank(
            player,
            (int)Math.Min(player.Strength.Score, int.MaxValue),
            player
                .Part<Acquaintances>()
                .Near("power", World.Content.Root.powerScoreGlobalSettings?.rankingTopSize ?? 0),
            rival => (int)Math.Min(Formula.Of(rival, World.Content), int.MaxValue)
        );

    static PowerScoreRankingEntry Describe(Standing each) =>
        new()
        {
            place = each.Place,
            points = each.Points,
            playerInfo = each.Who,
        };
}
