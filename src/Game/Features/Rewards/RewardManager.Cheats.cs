using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

// For makers.
public partial class RewardManager
{
    static IEnumerable<string> DebugPacks => LiveContent.GetDebugSettings().DebugPackIds;

    [Cheat(CheatTab.DEBUG, 5, "SILENT AUTO CLAIM")]
    public bool ToggleSilentAutoClaimMode() => SilentAutoClaimMode = !SilentAutoClaimMode;

    [Cheat(CheatTab.DEBUG, 15, "ADD DEBUG PACK")]
    public async Task AddDebugPack([From(nameof(DebugPacks))] string packId)
    {
        var reply = await SendRequest<DebugGivePackReply>(new DebugGivePackRequest { packId = packId });
        Game.KilnReporter.Show(false);
        Game.ClaimableRewardManager.ClaimReward(Create(reply.reward));
    }

    [Cheat(CheatTab.DEBUG, 41, "CLAIM ALL REWARDS")]
    public void ClaimAllRewards() => SilentClaimAfterLoginRewards(() => Game.Restart("debug claim"));
}
