/*
 * Sends a request for skill tokens, 100 by default, for the current fishery, or with a null id
 * without one.
 */
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// For makers.
public partial class SkillTreeManager
{
    [Cheat(CheatTab.DEBUG, 10, "ADD SKILL TOKENS")]
    public void AddSkillTokens(int tokens = 100) =>
        SendNotification(
            new SkillTreeAddTokens { fisheryId = Game.FisheryManager.CurrentFisheryModel?.Id, tokens = tokens }
        );
}
