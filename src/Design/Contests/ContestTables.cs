using Tarnhook.Design.Content;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Contests;

/// <summary>
/// Writes what the best of championships and challenges win. Which fish count the server draws for each player, among
/// those that he can catch.
/// </summary>
sealed class ContestTables : IContentPart
{
    /// <param name="Last">The last place that wins it; the first one follows from the row before.</param>
    sealed record Prize(int Last, int Purses, int Pearls = 0);

    static readonly Prize[] championship =
    [
        new(1, 20, 15),
        new(2, 14, 9),
        new(3, 10, 5),
        new(5, 8),
        new(10, 6),
        new(20, 3),
    ];

    static readonly (string Id, Prize[] Prizes)[] challenges =
    [
        ("challenge", [new(1, 10), new(3, 6), new(10, 3)]),
        ("challenge.vip", [new(1, 5), new(3, 3), new(10, 1)]),
        ("challenge.clan", [new(1, 8), new(3, 5), new(10, 2)]),
    ];

    public void Write(ContentDraft draft)
    {
        draft.Text("championship.title", "Championship");
        draft.Text("championship.about", "Your best catch of each species counts");
        draft.Text("challenge.fish", "The biggest one wins");
        draft.Text($"challenge.{Variants.Gold}", "Only golden ones count, and the biggest wins");
        draft.Text($"challenge.{Variants.Moonlight}", "Only those in moonlight count, and the biggest wins");
        draft.Text("challenge.water", "The biggest of this water wins");
        draft.Text("challenge.rarity", "{rarity} fish only, and the biggest wins");
        draft.Text("challenge.about", "Only your best catch counts");
        var first = new ChampionshipRewardsProto { id = "championship" };
        first.rewards.AddRange(
            Rows(draft, first.id, championship)
                .Select(row => new ChampionshipRewardProto
                {
                    minPlace = row.From,
                    maxPlace = row.Last,
                    rewardId = row.Pack,
                })
        );
        draft.Root.championshipRewardsTable.Add(first);
        // For two thirds of what they cost one by one.
        draft.Root.shopBundleTable.Add(
            new()
            {
                id = "challenge.kit",
                hideInShop = true,
                titleTranslationId = draft.Text("challenge.kit", "For the big one"),
                contentTranslationId = draft.Text("challenge.kit.hint", "Helpers for the fish that wins"),
                inGamePrice = new() { prices = { Pearls(14) } },
                purchaseLimit = 1,
                rewardId = draft.Pack(
                    "challenge.kit",
                    Reward(PackElementTypeEnumProto.BUFF_PE, "lure.buff", 2),
                    Reward(PackElementTypeEnumProto.BUFF_PE, "damage.buff", 2)
                ),
            }
        );
        foreach (var (id, prizes) in challenges)
        {
            var table = new ChallengeRewardsProto { id = id };
            table.rewards.AddRange(
                Rows(draft, id, prizes)
                    .Select(row => new ChallengeRewardProto
                    {
                        minPlace = row.From,
                        maxPlace = row.Last,
                        rewardId = row.Pack,
                    })
            );
            draft.Root.challengeRewardsTable.Add(table);
        }
    }

    static IEnumerable<(int From, int Last, string Pack)> Rows(ContentDraft draft, string name, Prize[] prizes)
    {
        draft.Number($"{name}.places", prizes[^1].Last);
        int from = 1;
        foreach (var prize in prizes)
        {
            List<PackElementProto> reward = [Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", prize.Purses)];
            if (prize.Pearls > 0)
                reward.Add(RewardPearls(prize.Pearls));
            yield return (from, prize.Last, draft.Pack($"{name}.{prize.Last}", [.. reward]));
            from = prize.Last + 1;
        }
    }
}
