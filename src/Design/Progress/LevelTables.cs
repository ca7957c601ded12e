using Tarnhook.Design.Content;
using Tarnhook.Design.Events;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Progress;

/// <summary>Writes the levels and their rewards, the packs of lure cards, and what a new player begins with.</summary>
sealed class LevelTables : IContentPart
{
    /// <summary>Now the wheel comes to the shore, and with it tokens have a use.</summary>
    const int FirstGuest = 9;

    /// <summary>From here on every fifth level brings a voucher; first for perks, later also for rods.</summary>
    const int FirstVoucher = 17;

    /// <summary>From here on each level has something of its own.</summary>
    const int FirstOwn = 25;

    /// <summary>Baits that bring golden fish out of the deep: each tenth level has the best of another kind.</summary>
    static readonly string[] baits = ["worm", "shrimp", "squid"];

    /// <summary>What nobody expects from the level before. The rarest comes last: the client names it as the next aim.</summary>
    static IEnumerable<PackElementProto> Own(int level) =>
        (level % 10) switch
        {
            _ when level < FirstOwn => [],
            0 =>
            [
                Reward(PackElementTypeEnumProto.MAGIC_ITEM_PE, MagicTables.Pack, 1),
                Reward(PackElementTypeEnumProto.BAIT_PE, baits[level / 10 % baits.Length] + ".3", 3),
            ],
            1 => [Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", 5)],
            3 => [Reward(PackElementTypeEnumProto.RESOURCE_PE, "TICKET", 3)],
            4 => [Reward(PackElementTypeEnumProto.BAIT_PE, baits[level / 10 % baits.Length] + ".2", 3)],
            5 => [Reward(PackElementTypeEnumProto.MAGIC_ITEM_PE, MagicTables.Lure, 1)],
            6 => [Reward(PackElementTypeEnumProto.BUFF_PE, "luck.buff", 3)],
            8 => [Reward(PackElementTypeEnumProto.FEATURE_PE, "happyHour.coins", 1)],
            9 => [Reward(PackElementTypeEnumProto.BUFF_PE, "multihook.buff", 3)],
            _ => [],
        };

    static PackElementProto Voucher(int level) =>
        level >= 32 && level % 10 == 2
            ? Reward(PackElementTypeEnumProto.SUPERCHARGE_VOUCHER_PE, ChargeTables.Evening, 1)
            : Reward(PackElementTypeEnumProto.LICENCE_VOUCHER_PE, VoucherTables.Perk, 1);

    public void Write(ContentDraft draft)
    {
        // The row past the last level shows how far the bar would run; nobody gets there.
        for (var level = 1; level <= Levels.Last + 1; level++)
        {
            var row = new LevelProto
            {
                id = "level." + level,
                order = level,
                expNeeded = Levels.Needed(level),
            };
            draft.Root.levelTable.Add(row);
            if (level is 1 or > Levels.Last)
                continue;
            row.rewardId = row.id;
            draft.Root.packTable.Add(
                new()
                {
                    id = row.id,
                    packElements =
                    {
                        Levels.Purses(level) is > 0 and var purses
                            ? EventBaskets.Purse(purses)
                            : RewardCoins(Levels.Coins(level)),
                        RewardPearls(Levels.Pearls(level)),
                        Reward(PackElementTypeEnumProto.BOOSTER_PE, Levels.Pack(level).Id, Levels.Packs(level)),
                    },
                }
            );
            // Nobody knows what a helper is good for before he has used one.
            foreach (var helper in BuffTables.NewAt(level))
                draft.Root.packTable[^1].packElements.Add(Reward(PackElementTypeEnumProto.BUFF_PE, helper, 2));
            // Enough for the first sure reward of the wheel: nobody shall stand before it with empty hands.
            if (level == FirstGuest)
                draft.Root.packTable[^1].packElements.Add(EventBaskets.Tokens(3));
            draft.Root.packTable[^1].packElements.AddRange(Own(level));
            if (level >= FirstVoucher && level % 5 == 2)
                draft.Root.packTable[^1].packElements.Add(Voucher(level));
        }

        foreach (var pack in CardPacks.All)
            WritePack(draft, pack);
        WriteFreePack(draft);
        WriteStart(draft);

        draft.Root.navigationPopupTable.Add(LureWays.ToNextLevel(draft));
        draft.Root.expAnimations.Add(ExperienceAnimation(0, 3));
        draft.Root.expAnimations.Add(ExperienceAnimation(50, 6));
        draft.Root.expAnimations.Add(ExperienceAnimation(200, 10));
    }

    static void WritePack(ContentDraft draft, CardPack pack)
    {
        draft.Root.boosterTable.Add(
            new()
            {
                id = pack.Id,
                translationId = draft.Text(pack.Id, pack.Name),
                largeIconAssetBundleEntry = Asset("packs", pack.Id),
                modelAssetBundleEntry = Asset("packs", pack.Id),
                paramsPack = new() { defaultParamsId = pack.Id },
            }
        );
        var cards = Cards(pack, pack.Cards, isNewest: true);
        if (pack.Sure is { } sure)
            cards.guaranteedRanks.Add(new() { rank = (RarityEnumProto)sure, amount = 1 });
        var rods = new RodGroupProto { randomAmount = Range(pack.Rods.Least, pack.Rods.Most) };
        foreach (var (level, weight) in CardPacks.RodLevels)
            rods.levels.Add(new() { value = level, weight = weight });
        draft.Root.boosterParamsTable.Add(
            new()
            {
                id = pack.Id,
                draftAmount = pack.Choices,
                mysteriousLureDrawChance = (float)pack.Mystery,
                lureGroups = { cards, Cards(pack, pack.Others, isNewest: false) },
                rodGroup = rods,
            }
        );
    }

    static LureGroupProto Cards(CardPack pack, int amount, bool isNewest)
    {
        var cards = new LureGroupProto
        {
            id = pack.Id + (isNewest ? "" : ".others"),
            amount = amount,
            fishery = new() { offsetFromCurrent = 0, singleFishery = isNewest },
        };
        foreach (var (rarity, weight) in pack.Weights)
            cards.expectedCardAmounts.Add(new() { rank = (RarityEnumProto)rarity, amount = weight });
        return cards;
    }

    static void WriteFreePack(ContentDraft draft)
    {
        draft.Root.packTable.Add(
            new() { id = "free", packElements = { Reward(PackElementTypeEnumProto.BOOSTER_PE, CardPacks.Small.Id, 1) } }
        );
        draft.Root.freeRewardTable.Add(
            new()
            {
                id = "free",
                maxAmount = 2,
                refreshTime = 4 * 3600,
                reward = "free",
                translationId = draft.Text("free.pack", "Free pack"),
            }
        );
    }

    static void WriteStart(ContentDraft draft) =>
        draft.Root.startingPlayerTable.Add(
            new()
            {
                id = Start.Id,
                equipedLure = Start.Lure,
                lures =
                {
                    new StartingLureProto { id = Start.Lure, amount = 1 },
                },
                wallet =
                {
                    new StartingResourceProto { resource = "SOFT_CURRENCY", amount = Start.Coins },
                    new StartingResourceProto { resource = "HARD_CURRENCY", amount = Start.Pearls },
                },
                forcedFish = new() { id = Start.FirstFish, weight = Range(Start.LeastWeight, Start.MostWeight) },
            }
        );

    static ExpAnimationProto ExperienceAnimation(int from, int stars) =>
        new()
        {
            id = "experience." + from,
            expNeeded = from,
            starsCount = stars,
            starMoveTime = 0.6f,
            timeBetweenStars = 0.08f,
        };
}
