using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Events;

/// <summary>A derby of a design that has one for beginners and others for masters.</summary>
public sealed class OtherDerbyTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OtherDerbyTest).Assembly, OtherDesign.Content);

    public void Dispose() => played.Dispose();

    static SingleEventInfo Derby(BareClient client) =>
        client.Ask<GetEventReply>(new GetEventsRequest()).info!.infos.Find(each => each.id!.StartsWith("derby"))!;

    [Fact]
    public void What_is_shown_on_its_bar_arrives_and_opens_the_second_day()
    {
        using var client = played.Enter(level: 30);
        var derby = Derby(client);
        Assert.Equal(Tarnhook.Tests.Events.ForMost, derby.basketId);
        var design = client
            .Ask<EventDynamicModelReply>(new EventDynamicModelRequest { eventIds = { derby.id! } })
            .eventModels.Single();
        Assert.True(design.thresholds[0].rewards[0].isGold);
        Assert.Equal(
            ("events.place", "events.day2"),
            (
                design.phrasels!.targetGroups[0].value!.translationId,
                design.phrasels.targetGroups[1].value!.translationId
            )
        );
        Assert.Equal([false, true], design.targetGroups[0].targets.Take(2).Select(each => each.showShortcut));
        Assert.Equal("DUEL", design.targetGroups[0].targets[1].shortcut!.type);
        Assert.Equal([true, false], derby.targetsGroupProgress.Select(each => each.active));

        client.Command("Derby.FillGoal");
        var won = client.Heard.OfType<ShortEventRewardsMessage>().Single().rewards.Single().guaranteedReward.Single();
        Assert.Equal(Tarnhook.Tests.Events.Pearls, won.reward!.mainPart!.resources.Single().amount);
        client.Send(new ClaimRewardPartRequest { rewardId = won.reward.id, partId = won.reward.mainPart.id });
        Assert.Equal([true, true], Derby(client).targetsGroupProgress.Select(each => each.active));
    }

    [Fact]
    public void A_day_that_is_won_between_two_derbies_opens_in_the_next()
    {
        using var client = played.Enter(level: 30);
        played.Clock.Advance(3 * 24 * 3600);
        Assert.Equal(SingleEventInfo.Status.APPROACHING, Derby(client).status);
        client.Command(
            "RewardBook.Grant",
            ("pack", Tarnhook.Tests.Events.Tomorrow),
            ("source", Tarnhook.Tests.Events.Tomorrow)
        );
        var won = client.Heard.OfType<GivenFishRewardMessage>().Last().rewards!;
        Assert.Equal([Tarnhook.Tests.Events.Tomorrow], won.mainPart!.eventTabUnlocks);
        client.Send(new ClaimRewardPartRequest { rewardId = won.id, partId = won.mainPart.id });
        for (int week = 0; week < 2; week++, played.Clock.Advance(7 * 24 * 3600))
        {
            while (Derby(client).status != SingleEventInfo.Status.ACTIVE)
                played.Clock.Advance(12 * 3600);
            Assert.Equal(week == 0, Derby(client).targetsGroupProgress[1].active);
        }
    }

    [Fact]
    public void Masters_have_goals_of_their_own_each_week()
    {
        using var client = played.Enter(Tarnhook.Tests.Events.MastersFrom);
        HashSet<string> met = [];
        for (int week = 0; week < 6; week++, played.Clock.Advance(7 * 24 * 3600))
            met.Add(Derby(client).basketId!);
        Assert.Equal(["craft", "sure"], met.Order());
    }
}
