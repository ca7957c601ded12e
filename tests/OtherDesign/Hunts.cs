using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>Hunts have a shorter path for masters, two rankings and one that is off, and bosses that bite late.</summary>
sealed class Hunts : IDesignChange
{
    public const string Masters = ".masters",
        Greatest = "greatest",
        Off = "hunters.off";

    public void Change(GameModelProto design)
    {
        var late = ProtoMessage.Parse<MinigameProto>(design.minigameTable[0].ToBytes());
        (late.id, late.timeToCatch, late.waitMaxTime) = ("boss.late", new() { min = 5, max = 5.5f }, 2);
        design.minigameTable.Add(late);
        foreach (var boss in design.bossHuntBossTable)
            boss.minigameId = late.id;

        AddRanking(Off, isOn: false, prize: "hunt.place.1");
        AddRanking(Greatest, isOn: true, prize: "hunt.place.3").target = new()
        {
            type = TargetProto.TargetTypeEnumProto.BOSS_HUNT_BOSS_CAUGHT_BEST_OF,
        };
        foreach (var hunt in design.bossHuntTable)
        {
            var all = hunt.segments[0];
            var masters = ProtoMessage.Parse<BossHuntSegmentProto>(all.ToBytes());
            masters.id += Masters;
            masters.definition.Add(new() { id = "PLAYER_LEVEL", from = 40 });
            // Two bosses are enough for them.
            masters.sections.RemoveRange(2, 2);
            masters.rankings.InsertRange(0, [Off, Greatest]);
            hunt.segments.Add(masters);
            all.definition.Add(new() { id = "PLAYER_LEVEL", to = 39 });
        }

        BossHuntRankingProto AddRanking(string id, bool isOn, string prize)
        {
            var ranking = new BossHuntRankingProto
            {
                id = id,
                enabled = isOn,
                rankingVisibleTopSize = 20,
                tabId = "bosses.score",
                rankingDescriptionHeaderId = "hunt.ranking.about",
                rankingDescriptionTooltipId = "hunt.ranking.hint",
                ranking =
                {
                    new RankingRewardProto { rangeMax = 100, rewardId = prize },
                },
            };
            design.bossHuntRankingTable.Add(ranking);
            return ranking;
        }
    }
}
