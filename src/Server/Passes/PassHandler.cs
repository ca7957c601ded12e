using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Server.Passes;

/// <summary>Passes: rewards, energy and the gold row.</summary>
public sealed class PassHandler : Handler
{
    public void Refresh(Player player, BattlePassRefreshRequest request) => player.SeasonPasses.Greet();

    public BattlePassClaimThresholdRewardReply Claim(Player player, BattlePassClaimThresholdRewardRequest request) =>
        new() { reward = player.SeasonPasses.Claim(request.battlePassId, request.thresholdId) };

    public BattlePassClaimBonusRewardReply Claim(Player player, BattlePassClaimBonusRewardRequest request) =>
        new() { rewards = { player.SeasonPasses.ClaimPrizes(request.battlePassId) } };

    public BattlePassClaimAllRewardsReply Claim(Player player, BattlePassClaimAllRewardsRequest request) =>
        new() { rewards = { player.SeasonPasses.ClaimAll(request.battlePassId) } };

    public BattlePassBuyEnergyReply Buy(Player player, BattlePassBuyEnergyRequest request)
    {
        player.SeasonPasses.BuyEnergy(request.battlePassId, request.singlePriceModelId);
        return new();
    }

    public BattlePassBuyGoldPassReply Buy(Player player, BattlePassBuyGoldPassRequest request)
    {
        player.SeasonPasses.BuyGold(request.battlePassId, request.singlePriceModelId);
        return new();
    }

    /// <summary>Here it never opens by itself.</summary>
    public void See(Player player, BattlePassNotifyGoldPassWindowShownRequest request) { }

    public void See(Player player, BattlePassNotifyInfoWindowShownRequest request) =>
        player.SeasonPasses.Explain(request.battlePassId);

    public void See(Player player, BattlePassNotifyPremiumBoughtWindowShownRequest request) =>
        player.SeasonPasses.Thank(request.battlePassId);

    [ForDevelopers]
    public DebugBattlePassAddEnergyReply Add(Player player, DebugBattlePassAddEnergyRequest request)
    {
        player.SeasonPasses.AddEnergy(request.energyAmount, request.battlePassId);
        return new();
    }

    [ForDevelopers]
    public DebugBattlePassCompleteGoalReply Finish(Player player, DebugBattlePassCompleteGoalRequest request)
    {
        player.SeasonPasses.Finish(request.battlePassId, request.missionId);
        return new();
    }
}

sealed class PassReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [BATTLE_PASS_ENERGY_PE, GOLD_PASS_PE];

    public override void Give(Player player, Gift gift) => player.SeasonPasses.Give(gift.Kind, gift.Id, gift.Amount);

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        (gift.Kind == GOLD_PASS_PE ? part.goldPasses : part.battlePassEnergy).Add(
            new() { id = gift.Id, amount = gift.Amount }
        );
}
