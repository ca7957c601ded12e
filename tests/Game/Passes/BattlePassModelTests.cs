using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Passes;

/// <summary>A pass as the server tells of it.</summary>
public sealed class BattlePassModelTests : IDisposable
{
    public BattlePassModelTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose() => LiveContent.Reset();

    [Fact]
    public void Prizes_behind_the_last_step_wait_like_all_others()
    {
        var pass = BattlePassModel.Create("season");
        var prize = pass.BonusPrizeThreshold!.RequiredPoints;
        pass.Update(
            new BattlePassEnergyInfo { energy = pass.MaxEnergyAmount + 3 * prize + 1, energySpentOnBonus = prize }
        );
        pass.Update(new BattlePassThresholdsInfo { thresholdIdsToClaim = { "free3", "free4" } });
        Assert.Equal(4, pass.GetAmountNotification());
        pass.OnThresholdClaimed("free3");
        Assert.Equal(3, pass.GetAmountNotification());
        pass.OnBonusRewardClaimed();
        Assert.Equal(1, pass.GetAmountNotification());
    }

    [Fact]
    public void Steps_of_a_fishing_pass_are_taken_one_after_another()
    {
        var pass = BattlePassModel.Create("stars");
        pass.Update(new BattlePassThresholdsInfo { thresholdIdsToClaim = { "star2", "star5" } });
        Assert.Equal(["star2"], Claimable());
        pass.Update(
            new BattlePassThresholdsInfo { claimedThresholdIds = { "star2" }, thresholdIdsToClaim = { "star5" } }
        );
        Assert.Equal(["star5"], Claimable());

        IEnumerable<string> Claimable() =>
            pass
                .ThresholdGroups.Select(step => step.FreeThreshold)
                .OfType<BattlePassThresholdModel>()
                .Where(threshold => threshold is { NeedClaim: true, IsClaimable: true })
                .Select(threshold => threshold.Id);
    }

    [Fact]
    public void Energy_is_news_only_when_it_grows()
    {
        var pass = BattlePassModel.Create("season");
        foreach (var (energy, isNews) in new[] { (100, false), (130, true), (130, false), (0, false) })
        {
            pass.Update(new BattlePassEnergyInfo { energy = energy });
            Assert.Equal(isNews, pass.IsEnergyUpdated);
        }
        Assert.Equal(30, pass.LastGain);
    }

    [Fact]
    public void What_has_been_taken_opens_the_next_also_when_the_server_says_no_more()
    {
        var pass = BattlePassModel.Create("stars");
        pass.Update(new BattlePassThresholdsInfo { thresholdIdsToClaim = { "star2", "star5" } });
        pass.OnThresholdClaimed("star2");
        var steps = pass.ThresholdGroups.Select(step => step.FreeThreshold).OfType<BattlePassThresholdModel>().ToList();
        Assert.True(steps.Find(step => step.Id == "star2")!.IsAchieved);
        Assert.True(steps.Find(step => step.Id == "star5")!.IsClaimable);
    }

    [Fact]
    public void Two_missions_of_one_id_leave_the_others_there()
    {
        var pass = BattlePassModel.Create("season");
        var slot = pass.Content.DailyMissions.MissionsSlots[0].Id;
        var today = new BattlePassMissionTypeInfo();
        foreach (var id in (string?[])["a", "a", "b", null, null])
            today.missions.Add(
                new()
                {
                    missionId = id,
                    slotId = slot,
                    requiredProgress = 3,
                }
            );
        pass.Update(new BattlePassMissionsInfo { dailyMissions = today });
        Assert.Equal(["a", "b", ""], pass.DailyMissions.Missions.Select(mission => mission.MissionId));
    }
}
