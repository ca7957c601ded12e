using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>A fish has been landed: it is paid, and its size is written down.</summary>
static class Landing
{
    /// <summary>The part of the combo with which a catch begins, and which a full one has on top.</summary>
    public static float ComboOf(Player player, LureProto lure, FishProto fish, BaitProto? bait, string? variant) =>
        player.Bonus(Bonus.Combo, lure, fish)
        + (bait?.defaultComboBonusFraction ?? 0) * (1 + player.Bonus(Bonus.Bait, lure, fish))
        + (ColoursOf(fish, variant)?.comboBonusFraction ?? 0);

    /// <summary>None for its own.</summary>
    internal static FishVariantProto? ColoursOf(FishProto fish, string? variant) =>
        fish.fishVariants.Find(each => each.id == variant);

    /// <param name="combo">What the fight has earned of it, from 0 to 1.</param>
    public static FinishFishingReply Take(Player player, Bite bite, HookedFish hooked, float combo)
    {
        var reply = new FinishFishingReply { successInfo = new() };
        reply.successInfo.mainFish = TakeOne(player, bite, hooked, combo, hooked.Variant, reply);
        foreach (var other in hooked.Others)
            reply.successInfo.otherFishes.Add(
                TakeOne(player, other.AsBite(player.World), hooked, combo, other.Variant, reply)
            );
        reply.successInfo.mainFish.luckActive = hooked.IsLucky;
        player.Travels.OpenWhatIsDue();
        reply.successInfo.capInfo = player.Catches.DescribeCap();
        return reply;
    }

    static SuccessFinishFishingFishInfo TakeOne(
        Player player,
        Bite bite,
        HookedFish hooked,
        float combo,
        string? variantId,
        FinishFishingReply reply
    )
    {
        var content = player.World.Content;
        var lure = content.Lures[hooked.Lure];
        var variant = ColoursOf(bite.Fish, variantId);
        // Each hook takes one, as long as there are any.
        var bait =
            player.Helpers.Baits.GetValueOrDefault(hooked.Bait ?? "") > 0 ? content.Baits.Find(hooked.Bait) : null;
        combo += ComboOf(player, lure, bite.Fish, bait, variantId);
        if (bait != null)
            player.Helpers.UseBait(bait);
        var score = CatchScore.Of(content, bite.Fish, bite.Share, combo);
        // Where no other fish could come up beside it, the one is paid for both.
        float price =
            1
            + player.Bonus(Bonus.Coins, lure, bite.Fish)
            + MathF.Max(0, hooked.HappyCoins - player.HappyHours.Bonus(Bonus.Coins, lure))
            + (hooked.Others.Count == 0 ? player.Helpers.MoreFish(hooked.With) : 0);
        int today = player.Catches.CountToday();
        int first = player.Catches.Best(bite.Fish.id!) == null ? CatchPay.OfFirst(player, bite.Fish) : 0;
        int coins = PayFor(score.Total);
        int part = player.Honours.PartOf(coins, price);
        coins += first;
        player.Wallet.Add(Account.Wallet.Coins, coins);
        player.Profile.CaughtFish++;
        WearOut(player, lure, bite.Fish);
        var fish = new SuccessFinishFishingFishInfo
        {
            fishId = bite.Fish.id,
            fishVariantId = variant?.id,
            weight = bite.Weight,
            basePoints = score.Base,
            bonusComboPoints = score.Bonus,
            scReward = coins,
            scVipBonus = part,
            dreamFishing = bite.Usual is { } usual
                ? Compare(CatchScore.Of(content, bite.Fish, usual, combo).Total)
                : new(),
        };
        Record(player, bite, score, fish, reply);
        player.FishGifts.Take(bite.Fish, reply);
        string[] with = [.. hooked.With, .. new[] { bait?.id, variant?.id }.OfType<string>()];
        Tell(player, bite, score, with, hooked.By);
        return fish;

        int PayFor(int points) => DailyPay.Of(player, bite.Fish, CatchPay.Of(player, bite.Fish, points) * price, today);

        // What it would have brought without having grown.
        SuccessFinishDreamFishingFishInfo Compare(int points) =>
            new() { comparablePoints = points, comparableSCReward = PayFor(points) + first };
    }

    /// <summary>Only its own fish uses it up.</summary>
    static void WearOut(Player player, LureProto lure, FishProto fish)
    {
        if (
            lure.isConsumable
            && (player.World.Content.FishOf(lure) ?? fish) == fish
            && player.LureBox.Find(lure.id) is { Uses: > 0 } owned
        )
            owned.Uses--;
    }

    /// <summary>Whatever counts fish hears of it.</summary>
    static void Tell(Player player, Bite bite, CatchScore score, string[] with, string? by)
    {
        var deed = new Deed(DeedKind.FishCaught, bite.Fish.id!)
        {
            Rarity = bite.Fish.rank,
            Water = player.World.Content.FisheryOf(bite.Fish).id,
            Weight = bite.Weight,
            Kilos = player.Catches.Weigh(bite.Weight),
            Damage = (int)bite.Hp,
            Points = score.Total,
            Stars = score.Size + 1,
            With = with,
            In = by,
        };
        player.Did(deed);
        if (bite.Fish.isBoss)
            player.Did(deed with { Kind = DeedKind.BossFishCaught });
    }

    static void Record(
        Player player,
        Bite bite,
        CatchScore score,
        SuccessFinishFishingFishInfo fish,
        FinishFishingReply reply
    )
    {
        var content = player.World.Content;
        var id = bite.Fish.id!;
        fish.fishSizeId = content.Root.fishSizeCategoriesTable[score.Size].id;
        var best = player.Catches.Best(id);
        bool isFirst = best == null;
        bool isMystery = GameContent.IsMystery(bite.Fish.rank);
        if (bite.Fish.isBoss)
        {
            fish.badges.Add(SuccessFinishFishingFishInfo.Badge.BOSS_FISH);
            fish.bossReward = player.WaterBosses.RewardOf(bite.Fish);
        }
        else if (!isMystery)
            fish.starPoints =
                NewSizes.Stars(content, best?.Size ?? NewSizes.None, score.Size)
                + (
                    best?.Variants.ContainsKey(fish.fishVariantId ?? "") == true
                        ? 0
                        : ColoursOf(bite.Fish, fish.fishVariantId)?.starsBonus ?? 0
                );
        if (best == null)
        {
            player.Catches.Fish[id] = best = new();
            player.Travels.VisitedOf(content.FisheryOf(bite.Fish).id!)?.CaughtFish.Add(id);
            fish.badges.Add(SuccessFinishFishingFishInfo.Badge.NEW_FISH);
        }
        // The player sees weights: a fight that was fought better makes no heavier fish.
        else if (bite.Weight > best.Weight)
            fish.badges.Add(SuccessFinishFishingFishInfo.Badge.NEW_RECORD);
        if (best.Rank(score.Total) is { } place)
            fish.placeInRanking = place;
        if (fish.fishVariantId is { Length: > 0 } variant)
            best.Variants[variant] = best.Variants.GetValueOrDefault(variant) + 1;
        if (score.Total > best.Points)
            best.Variant = fish.fishVariantId;
        best.Weight = MathF.Max(best.Weight, bite.Weight);
        best.Points = Math.Max(best.Points, score.Total);
        best.Size = Math.Max(best.Size, score.Size);
        if (isMystery)
            GiveSecret(player, bite.Fish, score.Size + 1);
        else if (isFirst && !bite.Fish.isBoss)
            GiveFirstCards(player, bite.Fish, score.Size, reply);
    }

    /// <summary>What the fish of a mysterious lure has swallowed: the more stars, the better.</summary>
    static void GiveSecret(Player player, FishProto fish, int stars)
    {
        var some = player
            .World.Content.Root.mysteriousFishRewardTable.Find(each => each.id == fish.mysteriousFishRewardId)
            ?.entries.Find(each => each.starsRange is { } range && stars >= range.min && stars <= range.max);
        if (some != null && player.World.Dice.Pick(some.possibleRewards, each => each.probabilityWeight) is { } drawn)
            player.Send(
                new GivenFishRewardMessage
                {
                    fishId = fish.id,
                    rewards = player.RewardBook.Make(drawn.packElements, "MysteriousFish"),
                }
            );
    }

    /// <summary>A new species brings the cards of its own lure at once: enough for the first upgrade.</summary>
    static void GiveFirstCards(Player player, FishProto fish, int size, FinishFishingReply reply)
    {
        var cards = player.Stars.TakeSizes(fish, size);
        if (cards.Count == 0)
            return;
        player.Send(
            new GivenFishRewardMessage { fishId = fish.id, rewards = player.RewardBook.Make(cards, "FishReward") }
        );
        var card = player.World.Content.Root.fishRewards.Find(each => each.packElement?.id == cards[0].id);
        if (card != null)
            reply.givenFishRewardIds.AddRange(Enumerable.Repeat(card.id!, cards.Sum(each => each.amount)));
    }
}
