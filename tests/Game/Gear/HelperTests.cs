using Tarnhook.Features.Buffs;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Gear;

public sealed class HelperTests : IDisposable
{
    const string Helper = "chance.buff",
        Goods = "goods.chance";

    readonly PlayedGame played = new(change: SellUnderAnotherName);

    public void Dispose() => played.Dispose();

    static void SellUnderAnotherName(GameModelProto design)
    {
        design.buffTable.Find(buff => buff.id == Helper)!.shopItemId = Goods;
        design.happyHourTable.Find(hours => hours.id == "happyHour.bait")!.effect!.unlimitedBuffEffect!.buffId = Goods;
    }

    [Fact]
    public void Some_hours_may_name_the_goods_that_bring_what_is_endless()
    {
        bool IsEndless() =>
            played.Game.HappyHoursManager.IsBuffInfinite(
                played.Player.Equipment.LureModel,
                played.Player.Backpack.Buffs.Find(buff => buff.Id == Helper)!
            );
        Assert.False(IsEndless());
        played.Hear(
            new HappyHoursNotification
            {
                models =
                {
                    new HappyHour { id = "happyHour.bait", timeToEnd = 600 },
                },
            }
        );
        played.Until(IsEndless);
    }

    [Fact]
    public void The_second_hook_comes_off_for_the_last_fish_of_a_mysterious_lure()
    {
        var hook = played.Player.Backpack.Buffs.Find(buff => buff.Type == BuffType.MULTI_HOOK)!;
        var lure = played.Player.Backpack.Lures.First(each => each.IsMysteriousLure);
        played.Player.Equipment.LureModel = lure;
        hook.IsEquipped.Value = true;

        lure.Limit.UseAmount = 2;
        played.Game.BuffManager.CheckSecondHook();
        Assert.True(hook.CanBeEquipped);

        int answers = 0;
        played.Game.BuffManager.OnUnequipBuff.Add(() => answers++);
        lure.Limit.UseAmount = 1;
        played.Game.BuffManager.CheckSecondHook();
        Assert.False(hook.CanBeEquipped);
        played.Until(() => answers == 1);
    }
}
