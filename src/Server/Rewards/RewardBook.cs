using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Gear;
using Tarnhook.Server.Gear.MagicItems;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>A part of a reward that the player takes in one go: loose things, or a pack that is opened.</summary>
public sealed class RewardPart
{
    public int Id { get; set; }

    /// <summary>The pack that holds the gifts; none for loose ones.</summary>
    public string? Pack { get; set; }
    public List<Gift> Gifts { get; set; } = [];
    public List<OwnedRod> Rods { get; set; } = [];
    public List<Choice> Choices { get; set; } = [];
    public bool IsClaimed { get; set; }

    /// <summary>A magic item stands alone: the player chooses its lure while he takes it.</summary>
    internal bool IsMagic => Gifts is [{ Kind: PackElementTypeEnumProto.MAGIC_ITEM_PE }];
}

/// <summary>How a reward is called where its source alone says too little.</summary>
/// <param name="Text">The key of a text with places for the numbers.</param>
public sealed record RewardTitle(string Text, Dictionary<string, int> Numbers);

/// <summary>A reward that waits for its player.</summary>
public sealed class Reward
{
    public long Id { get; set; }
    public string Source { get; set; } = "";
    public RewardTitle? Title { get; set; }
    public List<RewardPart> Parts { get; set; } = [];
}

/// <summary>
/// Every reward of a player, whatever brought it. Its contents are drawn when it is made, and each part is paid once.
/// </summary>
public sealed class RewardBook : PlayerPart
{
    const int MostAtOnce = 100;

    /// <summary>Never used again, as clients remember what they have claimed.</summary>
    public long LastId { get; set; }
    public List<Reward> Pending { get; set; } = [];

    /// <summary>Made while the player comes in, and told by a message of its own.</summary>
    readonly HashSet<long> announced = [];

    /// <summary>Packs that a newcomer finds.</summary>
    public override void Begin()
    {
        if (World.Content.Start.boosters is { Count: > 0 } packs)
            Grant(
                packs.Select(pack => new PackElementProto
                {
                    packElementType = PackElementTypeEnumProto.BOOSTER_PE,
                    id = pack.id,
                    amount = pack.amount,
                }),
                "Welcome"
            );
    }

    /// <summary>
    /// Gives a reward that no message of its own brings. It is shown when the player is on the main screen, or after his
    /// next login.
    /// </summary>
    [Command("Gives a reward of the design")]
    public void Grant(string? pack, string source) => Announce(Make(pack, source));

    /// <inheritdoc cref="Grant(string?, string)"/>
    public void Grant(string pack, string source, RewardTitle title) =>
        Announce(Make(World.Content.Packs[pack].packElements, source, title: title));

    /// <summary>The same with things that no pack of the design holds together.</summary>
    public void Grant(IEnumerable<PackElementProto> elements, string source) => Announce(Make(elements, source));

    void Announce(ClaimableReward? reward)
    {
        if (reward is null)
            return;
        if (Player.KnowsProfile)
            Player.Send(new GivenFishRewardMessage { rewards = reward });
        else
            announced.Remove(reward.id);
    }

    /// <summary>Sells a pack of the design, or several in one go. What has no price is not for sale.</summary>
    public ClaimableReward Buy(string? pack, PriceModelProto? price, string? priceId, string source, int times = 1) =>
        Buy(
            World.Content.Packs.Find(pack)?.packElements ?? throw new RefusedException($"no pack \"{pack}\""),
            price,
            priceId,
            source,
            times
        );

    /// <summary>The same with things that no pack of the design holds together.</summary>
    /// <param name="extras">What somebody adds to each thing that is paid for.</param>
    public ClaimableReward Buy(
        IReadOnlyList<PackElementProto> things,
        PriceModelProto? price,
        string? priceId,
        string source,
        int times = 1,
        Func<Gift, Gift?>? extras = null
    )
    {
        RefusedException.Unless(price is { prices.Count: > 0 }, "that is not for sale");
        RefusedException.Unless(times is > 0 and <= MostAtOnce, $"{times} at once");
        Player.Wallet.Pay(price, priceId, times);
        return Make(Enumerable.Repeat(things, times).SelectMany(each => each), source, extras);
    }

    /// <summary>For news that always hold a reward, when nothing was won: it is empty, and taken already.</summary>
    public static ClaimableReward Nothing(string source) =>
        new()
        {
            source = source,
            description = new() { translationId = "" },
            mainPart = new() { id = 1, isClaimed = true },
        };

    /// <summary>The same with the elements of a pack of the design; none when there is no such pack.</summary>
    public ClaimableReward? Make(string? pack, string source, int times = 1) =>
        World.Content.Packs.Find(pack) is { } found
            ? Make(Enumerable.Repeat(found.packElements, times).SelectMany(each => each), source)
            : null;

    /// <summary>
    /// Draws what a reward holds and keeps it until it is claimed. The answer goes to the client in a reply, or in the
    /// message that says what it is for.
    /// </summary>
    /// <param name="source">What it is for.</param>
    /// <param name="extras">What somebody adds to each thing.</param>
    public ClaimableReward Make(
        IEnumerable<PackElementProto> elements,
        string source,
        Func<Gift, Gift?>? extras = null,
        RewardTitle? title = null
    )
    {
        var reward = new Reward
        {
            Id = ++LastId,
            Source = source,
            Title = title,
        };
        // The main part has the lowest number, so that it is shown first.
        var loose = new RewardPart { Id = 1 };
        reward.Parts.Add(loose);
        foreach (var element in elements)
        {
            int amount = Amount(element);
            if (element.packElementType == PackElementTypeEnumProto.BOOSTER_PE)
                for (int i = 0; i < amount; i++)
                    reward.Parts.Add(Packs.Part(Player, World.Content.Boosters[element.id!], reward.Parts.Count + 1));
            else if (element.packElementType == PackElementTypeEnumProto.MAGIC_ITEM_PE)
                for (int i = 0; i < amount; i++)
                    reward.Parts.Add(
                        new() { Id = reward.Parts.Count + 1, Gifts = [new(element.packElementType, element.id!, 1)] }
                    );
            else if (element.packElementType == PackElementTypeEnumProto.ROD_PE)
                for (int i = 0; i < amount; i++)
                    loose.Rods.Add(Packs.Rod(Player, World.Content.Rods[element.id!]));
            else
                loose.Gifts.Add(Loose(element, amount));
        }
        loose.Gifts =
        [
            .. loose.Gifts.GroupBy(
                gift => (gift.Kind, gift.Id),
                (key, all) => new Gift(key.Kind, key.Id, all.Sum(each => each.Amount))
            ),
        ];
        loose.Gifts.AddRange([
            .. loose.Gifts.SelectMany(gift =>
                Player.Extras(gift).Concat(extras?.Invoke(gift) is { } more ? [more] : [])
            ),
        ]);
        Pending.Add(reward);
        if (!Player.KnowsProfile)
            announced.Add(reward.Id);
        return Describe(reward);
    }

    /// <summary>A purse is the coins in it.</summary>
    internal Gift Loose(PackElementProto element, int amount) =>
        element.id == Account.Wallet.Purse
            ? new(element.packElementType, Account.Wallet.Coins, amount * Stage.Purse(Player.Profile.Level))
            : new(element.packElementType, element.id!, amount);

    internal int Amount(PackElementProto element) =>
        element.amountRange is { } range ? World.Dice.In(range) : Math.Max(1, element.amount);

    /// <summary>What still waits, for a message that says once more what it is for; none when it has been claimed.</summary>
    public ClaimableReward? Remind(long rewardId)
    {
        if (Pending.Find(each => each.Id == rewardId) is not { } reward)
            return null;
        announced.Add(rewardId);
        return Describe(reward);
    }

    /// <summary>True also for what was claimed before: of that only the number is known.</summary>
    public bool Has(long rewardId, int partId) =>
        rewardId > 0
        && rewardId <= LastId
        && partId > 0
        && Pending.Find(each => each.Id == rewardId)?.Parts.Exists(each => each.Id == partId) != false;

    /// <summary>Pays a part. A second time nothing happens, since the answer to the first may have been lost.</summary>
    /// <exception cref="RefusedException">There has never been such a part.</exception>
    /// <param name="choice">For a magic item: the lure that the player wants it for.</param>
    /// <param name="picks">Of each choice the place of what he takes; chance takes the rest.</param>
    public void Claim(
        long rewardId,
        int partId,
        MagicItemChoice? choice = null,
        IReadOnlyList<ClaimableRewardDraftChoice>? picks = null
    )
    {
        RefusedException.Unless(Has(rewardId, partId), $"no part {partId} of a reward {rewardId}");
        var reward = Pending.Find(each => each.Id == rewardId);
        if (reward?.Parts.Find(each => each.Id == partId) is not { IsClaimed: false } part)
            return;
        part.IsClaimed = true;
        if (reward.Parts.TrueForAll(each => each.IsClaimed))
            Pending.Remove(reward);
        if (part.IsMagic)
            Magic.Use(Player, part.Gifts[0].Id, choice);
        else
            foreach (var gift in part.Gifts)
                World.RewardKinds[gift.Kind].Give(Player, gift);
        if (part.Pack != null)
            Player.Did(new(DeedKind.PackOpened, part.Pack) { In = reward.Source });
        foreach (var rod in part.Rods)
            Player.RodRack.Add(rod);
        // They live on there, and change.
        part.Rods = [];
        foreach (var (place, several) in part.Choices.Index())
            several.Give(Player, picks?.FirstOrDefault(pick => pick.draftId == place + 1)?.choice);
    }

    /// <summary>Tells of everything that still waits, except what another message of this login brings.</summary>
    public override void Greet()
    {
        var all = new AfterLoginClaimableRewards();
        all.rewards.AddRange(Pending.Where(reward => !announced.Contains(reward.Id)).Select(Describe));
        announced.Clear();
        if (all.rewards.Count > 0)
            Player.Send(all);
    }

    ClaimableReward Describe(Reward reward)
    {
        var message = new ClaimableReward
        {
            id = reward.Id,
            source = reward.Source,
            description = Title(reward),
            mainPart = Describe(reward.Parts[0]),
        };
        foreach (var part in reward.Parts.Skip(1))
            (part.IsMagic ? message.magicItems : message.boosters).Add(Describe(part));
        return message;
    }

    /// <summary>Cards say which lure they are for; for what has no title of its own the client finds one.</summary>
    ParametrizedTranslation Title(Reward reward)
    {
        if (reward.Title is { } own)
        {
            var told = new ParametrizedTranslation { isSet = true, translationId = own.Text };
            told.parameters.AddRange(
                own.Numbers.Select(each => new ParametrizedTranslationParameter
                {
                    key = each.Key,
                    value = $"{each.Value}",
                })
            );
            return told;
        }
        if (
            reward.Parts is not [{ Rods: [], Gifts: [{ Kind: PackElementTypeEnumProto.LURE_PE } cards] }]
            || World.Content.Lures.Find(cards.Id)?.translationId is not { } name
        )
            return new() { isSet = false, translationId = "" };
        var title = new ParametrizedTranslation { isSet = true, translationId = "reward.cards" };
        title.parameters.Add(new() { key = "lure", value = name });
        return title;
    }

    ClaimableRewardPart Describe(RewardPart part)
    {
        var message = new ClaimableRewardPart { id = part.Id, isClaimed = part.IsClaimed };
        if (World.Content.Boosters.Find(part.Pack) is { } pack)
            message.boosterInfo = new() { boosterId = pack.id, translationId = pack.translationId };
        foreach (var gift in part.Gifts)
            World.RewardKinds[gift.Kind].Describe(gift, message);
        message.rods.AddRange(part.Rods.Select(Player.RodRack.Describe));
        foreach (var (place, several) in part.Choices.Index())
            several.Describe(Player, place + 1, message);
        return message;
    }
}
