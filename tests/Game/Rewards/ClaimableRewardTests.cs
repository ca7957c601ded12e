using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rewards;

public sealed class ClaimableRewardTests : IDisposable
{
    readonly PlayerModel player = new();

    public ClaimableRewardTests()
    {
        LiveContent.Init(ShippedContent.Read());
        player.Setup();
    }

    public void Dispose() => LiveContent.Reset();

    static ClaimableRewardItem Item(string id, int amount) => new() { id = id, amount = amount };

    static ClaimableRewardResourceItem Coins(int amount) =>
        new()
        {
            type = new() { id = ResourceTypes.SOFT_CURRENCY },
            amount = amount,
        };

    ClaimableRewardModel Read(ClaimableReward reward)
    {
        reward.description ??= new();
        return new(reward, player);
    }

    [Fact]
    public void Things_of_the_design_data_can_stand_in_for_a_grant()
    {
        var reward = ClaimableRewardConverter.ToClaimableReward([
            Thing(PackElementTypeEnumProto.VANITY_BADGE_PE, "badge-legend", 1),
            Thing(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1),
            Thing(PackElementTypeEnumProto.VANITY_AVATAR_PE, "mira", 1),
            Thing(PackElementTypeEnumProto.RESOURCE_PE, ResourceTypes.SOFT_CURRENCY, 70),
            Thing(PackElementTypeEnumProto.LURE_PE, player.Backpack.Lures.First().Id, 2),
        ]);
        Assert.Equal(["mira", "badge-legend"], reward.mainPart!.vanityItems.Select(look => look.id));
        var part = Read(reward).Parts.Single();
        Assert.Equal("pack.big", part.BoosterInfo.Booster?.Id);
        Assert.Equal([1, 1, 2, 70], part.AllItems.Select(item => item.Amount).Order());

        static PackElementProto Thing(PackElementTypeEnumProto type, string id, int amount) =>
            new()
            {
                packElementType = type,
                id = id,
                amount = amount,
            };
    }

    [Fact]
    public void Parts_are_claimed_by_their_numbers_until_all_are()
    {
        var reward = Read(
            new()
            {
                mainPart = new() { id = 5 },
                boosters =
                {
                    new() { id = 3, isClaimed = true },
                    new() { id = 4 },
                },
            }
        );
        Assert.Equal([3, 4, 5], reward.Parts.Select(p => p.Id));
        Assert.Equal(4, reward.GetNextPartToClaim()!.Id);
        reward.Update(new ClaimRewardPartReply { claimedPartId = 4 });
        reward.Update(new ClaimRewardPartReply { claimedPartId = 9 });
        Assert.False(reward.FullClaimed);
        reward.Update(new ClaimRewardPartReply { claimedPartId = 5 });
        Assert.True(reward.FullClaimed);
        Assert.Null(reward.GetNextPartToClaim());
    }

    [Fact]
    public void The_summary_counts_packs_and_random_cards_together()
    {
        var packs = LiveContent.AllBoosterIds.Take(2).ToList();
        ClaimableRewardPart Pack(string id) => new() { boosterInfo = new() { boosterId = id } };
        var lures = player.Backpack.Lures;
        string OfRarity(LureRarity rarity) => lures.First(l => l.Rarity == rarity).Id;
        var reward = Read(
            new()
            {
                mainPart = new() { resources = { Coins(300) }, lures = { Item("no.such.lure", 1) } },
                boosters = { Pack(packs[0]), Pack(packs[1]), Pack(packs[0]), Pack("no.such.pack") },
                randomLures =
                {
                    new() { lures = { Item(OfRarity(LureRarity.RARE), 3) } },
                    new() { lures = { Item(OfRarity(LureRarity.EPIC), 1), Item(OfRarity(LureRarity.RARE), 2) } },
                },
            }
        );
        Assert.Equal(
            ["Resource 300", "Booster 2", "Booster 1", "RandomLure 5", "RandomLure 1"],
            reward.Summary.Items.Select(i => $"{i.Type} {i.Amount}")
        );
    }

    [Fact]
    public void Cards_stand_by_rarity_and_what_is_extra_comes_last()
    {
        var lures = player.Backpack.Lures;
        var common = lures.First(l => l.Rarity == LureRarity.COMMON).Id;
        var epic = lures.First(l => l.Rarity == LureRarity.EPIC).Id;
        var part = Read(
            new()
            {
                mainPart = new()
                {
                    resources = { Coins(100) },
                    vipResources = { Coins(20) },
                    lures = { Item(common, 3), Item(epic, 1) },
                    vipLures = { Item(common, 1) },
                },
            }
        ).MainPart;
        Assert.Equal(
            [(epic, false), (common, false), (common, true)],
            part.Lures.Select(l => (l.Item.Id, l.IsVipItem))
        );
        Assert.Equal([100, 20, 1, 3, 1], part.AllItems.Select(i => i.Amount));
        Assert.Equal(100, part.SC);
    }

    [Fact]
    public void A_few_coins_more_for_a_guest_of_honour_are_no_gift_of_their_own()
    {
        var part = Read(
            new()
            {
                mainPart = new() { resources = { Coins(2900) }, vipResources = { Coins(29) } },
            }
        ).MainPart;
        Assert.Equal(2929, Assert.Single(part.AllItems).Amount);

        // Whoever looks at the gift before reads the same, but for the shop: there a label tells of the bonus.
        var things = new PackElementModelHandler(() => player) { BonusFor = _ => .01f };
        var gift = new PackAmountElementContentModel(
            PackElementType.RESOURCE,
            ResourceTypes.SOFT_CURRENCY,
            2900,
            false,
            0
        );
        Assert.Equal(2929, things.Convert(gift).Amount);
        Assert.Equal(2900, things.Convert(gift, withBonus: false).Amount);
    }

    [Fact]
    public void Chance_chooses_what_the_player_has_not()
    {
        var lures = player.Backpack.Lures.Take(3).ToList();
        var part = Read(
            new()
            {
                mainPart = new()
                {
                    lures = { Item(lures[2].Id, 5), Item(lures[1].Id, 3) },
                    draftLures =
                    {
                        new()
                        {
                            draftId = 7,
                            amount = 4,
                            vipBonus = 2,
                            lures =
                            {
                                new() { lureId = lures[0].Id },
                                new() { lureId = lures[1].Id },
                            },
                        },
                    },
                },
            }
        ).MainPart;
        var draft = Assert.Single(part.DraftLures);
        Assert.Equal((-1, false), (draft.ChosenIndex, draft.IsChosenVip));
        draft.Chosen = draft.DraftItems[1];
        part.AutoChooseDrafts();
        Assert.Equal(1, draft.ChosenIndex);
        Assert.Equal(0, part.GetGainedLureAmount(lures[1]));
        // What he has chosen is what he looks for first, with those of its cards that were in the pack anyway.
        Assert.Equal(
            [(lures[1], 7), (lures[2], 5)],
            part.GetItemsToSummary().Where(i => !i.IsVipItem).Select(i => (i.Lure!, i.Amount))
        );

        draft.Chosen = null;
        part.AutoChooseDrafts();
        Assert.Equal(6, part.GetGainedLureAmount(lures[draft.ChosenIndex]));
        Assert.Same(draft.VipItems[draft.ChosenIndex], draft.ChosenVip);
    }
}
