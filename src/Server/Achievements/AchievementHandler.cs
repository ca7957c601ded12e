using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Achievements;

/// <summary>Pays for achievements.</summary>
public sealed class AchievementHandler : Handler
{
    public ClaimAchievementReply Claim(Player player, ClaimAchievementRequest request) =>
        new() { result = true, reward = player.AchievementBook.Claim(request.achievementId) };
}
