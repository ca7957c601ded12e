using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

// For makers.
public sealed partial class MonstersManager
{
    bool isCaughtInstantly;

    static IEnumerable<string> MonsterIds => LiveContent.AllMonsters.Select(monster => monster.Id);

    /// <summary>The water where the player is comes first.</summary>
    IEnumerable<string> SpotIds =>
        LiveContent
            .AllMonsterSpots.Select(spot => spot.Id)
            .OrderByDescending(id => id == Game.FisheryManager.CurrentFisheryModel?.Id);

    static IEnumerable<string> Vouchers =>
        LiveContent
            .AllMonsterSpots.SelectMany(spot => spot.FishingVouchers)
            .Select(voucher => voucher.ResourceId)
            .Distinct();

    [Cheat(CheatTab.FEATURES, 22, "TOGGLE INSTANT CATCH")]
    public bool MonsterInstantCatch()
    {
        SendNotification(new DebugInstantMonsterCatch());
        return isCaughtInstantly = !isCaughtInstantly;
    }

    [Cheat(CheatTab.FEATURES, 23, "FORCE MONSTER")]
    public void ForceMonster([From(nameof(MonsterIds))] string monsterId) =>
        SendNotification(new DebugForceMonsterNotification { monsterId = monsterId });

    [Cheat(CheatTab.FEATURES, 24, "CLEAR MONSTER LOCKS")]
    public void MonsterClearLocks(
        [From(nameof(SpotIds))] string fisheryId,
        [From(nameof(MonsterIds))] string monsterId = ""
    )
    {
        var message = new DebugClearMonsterLocksNotification();
        if (fisheryId.Length > 0)
            message.fisheryId = fisheryId;
        if (monsterId.Length > 0)
            message.monsterId = monsterId;
        SendNotification(message);
    }

    [Cheat(CheatTab.FEATURES, 25, "RESET MONSTER RANKING REWARD")]
    public void ResetMonsterRankingReward() => SendNotification(new DebugResetMonsterRankingReward());

    [Cheat(CheatTab.FEATURES, 26, "ADD STARS TO MONSTER STARMETER")]
    public void AddMonsterStarmeterProgress([From(nameof(SpotIds))] string fisheryId, int stars = 10) =>
        SendNotification(new DebugAddMonsterStarmeterProgress { fisheryId = fisheryId, starsToAdd = stars });

    [Cheat(CheatTab.FEATURES, 27, "ADD VOUCHER CASHBACK PROGRESS")]
    public void AddVoucherCashbackProgress([From(nameof(SpotIds))] string fisheryId, int progress = 10) =>
        SendNotification(new DebugAddVoucherCashbackProgress { fisheryId = fisheryId, progressToAdd = progress });

    [Cheat(CheatTab.FEATURES, 29, "ADD MONSTER VOUCHERS")]
    public void AddVouchers([From(nameof(Vouchers))] string voucher, int amount = 100) =>
        Game.PlayerManager.SetEC(voucher, amount);

    /// <summary>As often as one likes, without the server; the log tells how it went.</summary>
    [Cheat(CheatTab.MINIGAME, 3, "FIGHT A MONSTER")]
    public void TestFight([From(nameof(MonsterIds))] string monsterId, int damagePerSecond = 20, int strikeDamage = 50)
    {
        var spot = LiveContent.AllMonsterSpots.First();
        var hunt = new MonstersMinigameModel(spot.Id, spot.MinigameFisheryId, "", 0);
        Game.KilnReporter.Show(false);
        RunMinigame(
            hunt,
            new TestMonsterFlow(
                Game,
                hunt,
                monsterId,
                new(damagePerSecond, 0, strikeDamage, [1], spot.ChargeLoadDuration)
            )
        );
    }
}
