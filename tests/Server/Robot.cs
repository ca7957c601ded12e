using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Plays like a person in no hurry: fishes, takes what is given, and upgrades whatever can be upgraded.</summary>
public sealed class Robot
{
    private readonly BareClient client;
    private readonly HandClock clock;
    private readonly Dictionary<string, Lure> lures = [];
    private int taken;

    public Robot(BareClient client, HandClock clock, MyProfileReply profile)
    {
        (this.client, this.clock) = (client, clock);
        See(profile.playerInfo!);
    }

    public int Fisheries { get; private set; }
    public int Level { get; private set; }

    public void PlayOnce()
    {
        var start = client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.NotNull(start.mainFish);
        clock.Advance(40);
        Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.4f)).successInfo);
        foreach (
            var reward in client
                .Ask<StarMeterClaimAllRewardsReply>(new StarMeterClaimAllRewardsRequest { fisheryId = "lake" })
                .rewards
        )
            Claim(reward);
        TakeWhatCame();
        foreach (var id in lures.Keys.ToList())
            client.Send(new UpgradeLureRequest { lureId = id, priceId = "coins" });
        TakeWhatCame();
    }

    private void TakeWhatCame()
    {
        for (; taken < client.Heard.Count; taken++)
            switch (client.Heard[taken])
            {
                case PlayerInfo info:
                    See(info);
                    break;
                case GivenFishRewardMessage given:
                    Claim(given.rewards!);
                    break;
                case LevelUpMessage { reward: { } reward }:
                    Claim(reward);
                    break;
                case UnlockedFisheryMessage { reward: { } reward }:
                    Claim(reward);
                    break;
            }
    }

    private void Claim(ClaimableReward reward)
    {
        foreach (var part in reward.boosters.Prepend(reward.mainPart!))
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = part.id });
    }

    private void See(PlayerInfo info)
    {
        Level = info.generalInfo?.level ?? Level;
        Fisheries = Math.Max(Fisheries, info.fisheries.Count);
        foreach (var lure in info.backpack?.lures ?? [])
            lures[lure.id!] = lure;
    }
}
