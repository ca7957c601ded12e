using Tarnhook.Protocol;
using Tarnhook.Server.Tests.Guests;

namespace Tarnhook.Server.Tests.Hours;

public sealed class HappyHoursTest : Visitor
{
    static HappyHoursNotification Now(BareClient client, ProtoMessage asked) =>
        client.Send(asked).OfType<HappyHoursNotification>().Last();

    static PlayerInfo Info(BareClient client) => client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!;

    static SendDebugCommandRequest Begin(string id) =>
        new()
        {
            id = "HappyHours.Begin",
            parameterValues =
            {
                new() { id = "id", value = id },
            },
        };

    [Fact]
    public void A_reward_begins_an_hour_in_which_a_helper_costs_nothing()
    {
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "20"));
        long had = Info(client).backpack!.buffs.Find(buff => buff.id == "chance.buff")?.amount ?? 0;
        var hours = Now(client, Begin("happyHour.bait")).models.Single();
        Assert.Equal(("happyHour.bait", 3600u, false), (hours.id, hours.timeToEnd, hours.isNew));

        Assert.True(client.Ask<EquipBuffReply>(new EquipBuffRequest { buffId = "chance.buff" }).result);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        Assert.Equal(had, Info(client).backpack!.buffs.Find(buff => buff.id == "chance.buff")?.amount ?? 0);
        Assert.Contains("chance.buff", Info(client).equipment!.buffs);

        played.Clock.Advance(3601);
        Assert.Equal(had > 0, Info(client).equipment!.buffs.Contains("chance.buff"));
    }

    [Fact]
    public void A_fish_that_bit_in_an_hour_of_coins_is_paid_so_though_the_hour_has_ended()
    {
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "20"));
        client.Send(
            new SetForcedFish
            {
                forcedFishData = new() { fishId = "perch", weight = 2 },
            }
        );
        Land();
        int usual = Land();
        client.Command("HappyHours.Begin", ("id", "happyHour.coins"));
        played.Clock.Advance(3600 - 10);
        Assert.InRange(Land(), usual + 1, int.MaxValue);
        Assert.Equal(usual, Land());

        int Land()
        {
            client.Ask<StartFishingReply>(new StartFishingRequest());
            played.Clock.Advance(120);
            return client.Ask<FinishFishingReply>(FirstHourTest.Success(.5f)).successInfo!.mainFish!.scReward;
        }
    }

    [Fact]
    public void In_colourful_hours_some_fish_come_in_other_colours_without_a_bait()
    {
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "20"));
        Assert.Equal(0, Coloured(300));
        client.Command("HappyHours.Begin", ("id", "happyHour.colours"));
        Assert.InRange(Coloured(300), 3, 40);

        int Coloured(int casts) =>
            Enumerable
                .Range(0, casts)
                .Count(_ =>
                    client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish?.fishVariantId is { Length: > 0 }
                );
    }

    [Fact]
    public void With_full_nets_a_guest_of_honour_hooks_three_at_once()
    {
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "24"));
        Assert.Empty(Others());
        client.Command("HappyHours.Begin", ("id", "happyHour.hooks"));
        Assert.Equal(2, Others().Count());
        // Who has lost them and tries again wants as many.
        client.Send(new FinishFishingRequest { result = FinishFishingRequest.FishingResult.FAILURE_FAILED_TO_HOOK_UP });
        Assert.Equal(2, client.Ask<StartFishingReply>(new RestartFishingRequest()).otherFishes.Count);

        IEnumerable<object> Others() =>
            client.Ask<StartFishingReply>(new StartFishingRequest { multiFishingMultiplier = 3 }).otherFishes;
    }

    [Fact]
    public void Full_nets_of_another_water_are_not_full_here()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        design.happyHourTable.Find(each => each.id == "happyHour.hooks")!.effect!.fisheryIds.Add("elsewhere");
        played.Restart(new(design));
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "24"));
        client.Command("HappyHours.Begin", ("id", "happyHour.hooks"));
        Assert.Empty(client.Ask<StartFishingReply>(new StartFishingRequest { multiFishingMultiplier = 3 }).otherFishes);
    }

    [Fact]
    public void On_their_days_all_run_until_the_morning_and_are_new_until_the_first_cast()
    {
        using var client = LogIn();
        client.Command("Maker.Become", ("level", "40"));
        client.Command("Maker.GoTo", ("day", "wed"));
        played.Clock.Advance(1);
        using (var again = LogIn())
        {
            var all = Now(again, Begin("happyHour.coins")).models;
            Assert.Equal(PlayedServer.Content.Root.happyHourTable.Count, all.Count);
            Assert.All(all, hours => Assert.True(hours.isNew));
            again.Ask<StartFishingReply>(new StartFishingRequest());
            Assert.All(Now(again, Begin("happyHour.coins")).models, hours => Assert.False(hours.isNew));
        }
        // The two that were won meanwhile wait until he fishes again.
        played.Clock.Advance(36 * 3600);
        using var later = LogIn();
        Assert.Empty(later.Last<HappyHoursNotification>().models);
        var won = Now(later, new StartFishingRequest()).models.Single();
        Assert.Equal(("happyHour.coins", 2 * 3600u), (won.id, won.timeToEnd));
    }
}
