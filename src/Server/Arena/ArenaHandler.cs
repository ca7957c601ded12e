using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Arena;

/// <summary>The arena: how it stands, sonar and fights, and the rod.</summary>
public sealed class ArenaHandler : Handler
{
    public ArenaDashboardReply Show(Player player, ArenaDashboardRequest request) =>
        player.Arenas.Show(request.arenaId);

    public ArenaRankingReply Rank(Player player, ArenaRankingRequest request) => player.Arenas.Ranking(request.arenaId);

    public void Enter(Player player, EnterArenaDashboardNotification request) => player.ArenaCrowd.Enter();

    public void Leave(Player player, LeaveArenaDashboardNotification request) => player.ArenaCrowd.Leave();

    public ArenaSonarUseReply Look(Player player, ArenaSonarUseRequest request) => player.Arenas.Look(request);

    public void StopLooking(Player player, ArenaSonarCancelRequest request) =>
        player.Arenas.StopLooking(request.arenaId);

    public ArenaStartFishingReply Start(Player player, ArenaStartFishingRequest request) =>
        player.Arenas.Start(request);

    public ArenaFinishFishingReply Finish(Player player, ArenaFinishFishingRequest request) =>
        player.Arenas.Finish(request);

    public ArenaGearUpgradeReply Upgrade(Player player, ArenaGearUpgradeRequest request) =>
        new() { gear = player.Arenas.Upgrade(request.arenaId) };

    public ArenaGearResetReply Reset(Player player, ArenaGearResetRequest request) =>
        new() { gear = player.Arenas.Reset(request.arenaId) };

    public ArenaDrawBonusReply Draw(Player player, ArenaDrawBonusRequest request) =>
        player.Arenas.DrawBonuses(request.arenaId);

    public ArenaRedrawBonusReply Redraw(Player player, ArenaRedrawBonusRequest request) =>
        player.Arenas.RedrawBonuses(request.arenaId, request.multiRedraw);

    public ArenaGearPickBonusReply Choose(Player player, ArenaGearPickBonusRequest request) =>
        player.Arenas.ChooseBonus(request.arenaId, request.bonusId);

    /// <summary>It bites next.</summary>
    [ForDevelopers]
    public ArenaCatchFishDebugReply Force(Player player, ArenaCatchFishDebugRequest request)
    {
        player.Arenas.Force(request.fishId ?? "");
        return new() { status = ArenaCatchFishDebugReply.Status.SUCCESS };
    }

    [ForDevelopers]
    public void LandAtOnce(Player player, ArenaInstantKillDebugNotification message) => player.Arenas.LandAtOnce();

    [ForDevelopers]
    public void Fight(Player player, ArenaDisableInstantKillDebugNotification message) =>
        player.Arenas.LandAtOnce(isOn: false);

    [ForDevelopers]
    public void Unlock(Player player, AreanClearFishLocksDebugNotification message) => player.Arenas.Unlock();
}
