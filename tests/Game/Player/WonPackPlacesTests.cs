using Tarnhook.Features.TimedBoosters;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Player;

public class WonPackPlacesTests
{
    [Fact]
    public void A_place_that_the_server_has_taken_back_is_gone_with_what_stood_in_it()
    {
        var packs = new TimedBoosterInfoModel(priceDropTime: 0);
        Tell(packs, places: 3, "bag", "box", "chest");
        Tell(packs, places: 2, "bag", "box");
        Assert.Equal(["bag", "box"], packs.Places.Select(pack => pack.BoosterId));
    }

    [Fact]
    public void A_pack_that_was_taken_is_gone_also_where_the_list_ends_before_its_place()
    {
        var packs = new TimedBoosterInfoModel(priceDropTime: 0);
        Tell(packs, places: 3, "bag", "box", "chest");
        Tell(packs, places: 3, "bag", "box");
        Assert.Equal(["bag", "box", ""], packs.Places.Select(pack => pack.BoosterId ?? ""));
    }

    /// <summary>Else what opens there keeps everything else closed.</summary>
    [Fact]
    public void What_was_opening_in_a_place_that_is_gone_holds_up_no_other()
    {
        using var engine = new Headless();
        var packs = new TimedBoosterInfoModel(priceDropTime: 0);
        var told = new TimedBoosterInfoNotification { slotsNo = 2, queueLength = 1 };
        told.boosters.Add(new() { boosterId = "bag" });
        told.boosters.Add(new() { boosterId = "box", timeToOpen = 3600 });
        packs.Update(told, hasTimedBoostersOpeningSpeedUp: false);
        Assert.False(packs.QueueHasEmptySlots);
        told.slotsNo = 1;
        packs.Update(told, hasTimedBoostersOpeningSpeedUp: false);
        Assert.True(packs.QueueHasEmptySlots);
    }

    static void Tell(TimedBoosterInfoModel packs, int places, params string[] ids)
    {
        var told = new TimedBoosterInfoNotification { slotsNo = places };
        told.boosters.AddRange(ids.Select(id => new TimedBooster { boosterId = id }));
        packs.Update(told, hasTimedBoostersOpeningSpeedUp: false);
    }
}
