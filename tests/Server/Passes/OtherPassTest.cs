using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Passes;

/// <summary>Passes of a design that fills in its missions, and has the gold row free for some.</summary>
public sealed class OtherPassTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OtherPassTest).Assembly, OtherDesign.Content);

    public void Dispose() => played.Dispose();

    static BattlePassInfoNotification Passes(BareClient client)
    {
        client.Send(new BattlePassRefreshRequest());
        return client.Last<BattlePassInfoNotification>();
    }

    [Fact]
    public void A_mission_names_a_water_and_counts_the_fish_there()
    {
        using var client = played.Enter(level: 30);
        BattlePassMissionInfo Mission() =>
            Passes(client)
                .missionsInfos[0]
                .dailyMissions!.missions.Find(each => each.missionId!.Contains(Tarnhook.Tests.Passes.Anywhere))!;
        var water = Mission().translation!.parameters.Find(each => each.key == "water")!.value!;
        Assert.True(PlayedServer.Content.Fisheries.Has(water));
        Assert.Equal(water, Mission().shortcut!.parameters.Single().value);
        foreach (var other in PlayedServer.Content.Fisheries)
            client.Command("WishedFish.LandAt", ("water", other.id!));
        Assert.Equal(1, Mission().currentProgress);
    }

    [Fact]
    public void A_tier_that_pays_for_gold_passes_brings_the_gold_row_and_all_that_it_was_owed()
    {
        using var client = played.Enter(level: 30);
        Assert.False(Passes(client).basicInfos[0].goldPassEnabled);
        client.Command("Honours.Add", ("points", OtherDesign.Content.Root.vipTierTable[1].minPoints));
        played.Clock.Advance(1);
        client.Send(new GetEventsRequest());
        Assert.True(Passes(client).basicInfos[0].goldPassEnabled);
        client.Command("SeasonPasses.AddEnergy", ("energy", 40), ("pass", "season"));
        var claim = new BattlePassClaimThresholdRewardRequest { battlePassId = "season", thresholdId = "gold1" };
        Assert.NotEmpty(client.Ask<BattlePassClaimThresholdRewardReply>(claim).reward!.mainPart!.resources);
    }
}
