using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class RewardSlots
{
    static BackpackModel Backpack => Stage.Player.Backpack;

    public static void Build(Node sheet)
    {
        float down = 0;
        Things(sheet.Strip(ref down, 320, "What can be won"));
        Labels(sheet.Strip(ref down, 220, "Where it comes from; ready for an upgrade; one that stands out"));
    }

    static PackAmountElementWrapper Thing(PackElementType type, string id, int amount) =>
        new(new(type, id, amount, false, 0), Backpack);

    static void Things(Node area)
    {
        var list = area.Put(RewardElements.List, Top(200));
        Show(
            list,
            Thing(PackElementType.RESOURCE, ResourceTypes.SOFT_CURRENCY, 2500),
            Thing(PackElementType.RESOURCE, ResourceTypes.HARD_CURRENCY, 10),
            Thing(PackElementType.LURE, Backpack.Lures.First().Id, 3),
            Thing(PackElementType.LURE, Backpack.Lures.First(l => l.Rarity == LureRarity.EPIC).Id, 12),
            Thing(PackElementType.BOOSTER, Backpack.Boosters.First().Id, 1),
            Thing(PackElementType.ROD, Stage.RodIds.First(), 1),
            Thing(PackElementType.BUFF, Backpack.Buffs.First().Id, 5)
        );
        var claim = area.Button(Top(92).Wide(300).Up(-226), Skin.Gold, "Claim");
        claim.OnClick += () => MainThread.Forget(list.PlayClaimAnimation());
    }

    static void Labels(Node area)
    {
        var things = Enumerable
            .Range(0, 6)
            .Select(_ => Thing(PackElementType.BUFF, Backpack.Buffs.First().Id, 5))
            .ToList();
        things[0].IsExtra = things[1].IsVip = things[2].IsDuplicate = true;
        things[3].IsBonusItemFromCoupon = things[4].IsSubscription = true;
        var ready = Backpack.Lures.First(l => l.Rarity == LureRarity.RARE);
        ready.Update(500, 1);
        things[5] = Thing(PackElementType.LURE, ready.Id, 4);
        things.Add(Thing(PackElementType.RESOURCE, ResourceTypes.HARD_CURRENCY, 50));
        var list = area.Put(RewardElements.List, Top(200).Up(-20));
        Show(list, [.. things]);
        if (list.rewardsContainer.TryGetCreateElement(things.Count - 1, out var last))
            last.Element.Get<CompositeRewardElement>()!.SetGoldenSlotActive();
    }

    static void Show(RewardListView list, params IPackElementModel[] things) =>
        list.Setup(new() { RewardsAdapter = new RewardsAdapter(list.RewardElement, things, null) });
}
