/*
 * Yields one complaint for each enabled boss hunt ranking whose target type has a name that does
 * not start with BOSS_HUNT; a ranking without a target is passed over.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Server.BossHunt;

sealed class OtherRankings : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        foreach (var ranking in design.bossHuntRankingTable)
            if (
                ranking is { enabled: true, target.type: var type }
                && !$"{type}".StartsWith("BOSS_HUNT", StringComparison.Ordinal)
            )
                yield return $"ranking \"{ranking.id}\" of boss hunts counts only what is done in the hunt, not {type}";
    }
}
