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

    /// <summary>What takes the place of a look that he has is a pack of ours.</summary>
    [Fact]
    public void A_look_that_he_has_can_be_taken_again_where_no_chest_takes_its_place()
    {
        played.Restart(
            OtherDesign.With(design =>
            {
                design.boosterTable.RemoveAll(each => each.id == "pack.chest");
                foreach (var thing in design.packTable.SelectMany(pack => pack.packElements))
                    if (thing.id == "pack.chest")
                        thing.id = "pack.big";
            })
        );
        using var client = played.Enter(level: 30);
        client.Command("Looks.AddAll");
        client.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 400));
        client.Send(new BattlePassBuyGoldPassRequest { battlePassId = "season", singlePriceModelId = "pearls" });
        client.Command("SeasonPasses.AddEnergy", ("energy", 100_000), ("pass", "season"));
        var claim = new BattlePassClaimThresholdRewardRequest { battlePassId = "season", thresholdId = "gold7" };
        var won = client.Ask<BattlePassClaimThresholdRewardReply>(claim).reward;
        Assert.Null(client.Refusal);
        Assert.Single(won!.mainPart!.vanityItems);
    }
}
