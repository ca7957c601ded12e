using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>
/// Some servers answer even what they refuse, and the reply says that nothing has happened. Whoever awaits one of these
/// takes any reply for a yes, so it must not reach him.
/// </summary>
public static class RefusedReplies
{
    public static bool Contain(ProtoMessage reply) =>
        reply
            is BuyReply { result: false }
                or ChooseShuffledExtendedGearPerkReply { result: false }
                or ClaimAchievementReply { result: false }
                or ClaimDuelBoosterReply { result: false }
                or ClaimOpenedTimedBoosterReply { resultSpecified: true, result: false }
                or CreateClanLureAskReply { result: false }
                or SendDuelResultToClanWallReply { result: false }
                or ShuffleExtendedGearPerkReply { result: false }
                or StartOpenTimedBoosterReply { resultSpecified: true, result: false };
}
