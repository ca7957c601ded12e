using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

public sealed class SkillTest : IDisposable
{
    const string Water = "lake";
    readonly PlayedServer played = new(typeof(SkillTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_skill_costs_its_tokens_once_and_opens_the_ones_behind_it()
    {
        using var client = played.Enter(level: 20);
        // Nothing to pay with, and the second one has nothing to hang from.
        Learn(client, "skill.weight");
        Assert.Empty(client.Skills(Water).unlockedSkills);
        Give(client, 4);
        Learn(client, "skill.combo");
        Assert.Equal(4, client.Skills(Water).tokens);

        // Two taps in the same second buy two levels, and no third.
        foreach (int _ in Enumerable.Range(0, 3))
            client.Send(new SkillUpgradeRequest { fisheryId = Water, skillId = "skill.weight" });
        Learn(client, "skill.combo");
        var now = client.Skills(Water);
        Assert.Equal(0, now.tokens);
        Assert.Equal(
            [("skill.weight", 2), ("skill.combo", 1)],
            now.unlockedSkills.Select(skill => (skill.skillId, skill.level))
        );
    }

    [Fact]
    public void Missing_tokens_cost_pearls_and_packs_of_them_coins()
    {
        using var client = played.Enter(level: 20);
        long pearls = client.Own("HARD_CURRENCY");
        client.Send(new SkillUpgradeSupplyOfferRequest { fisheryId = Water, skillId = "skill.weight" });
        Assert.Equal(1, client.Skills(Water).unlockedSkills.Single().level);
        Assert.Equal(pearls - 12, client.Own("HARD_CURRENCY"));

        client.Send(new SkillTreeSkillOffersRequest { fisheryId = Water });
        var pack = client.Last<SkillTreeSkillOffersReply>().items[1];
        long coins = client.Own("SOFT_CURRENCY");
        client.Send(
            new BuyRequest
            {
                packId = pack.id,
                priceId = pack.price!.id,
                amount = 1,
            }
        );
        var reward = client.Last<BuyReply>().reward!;
        Assert.Equal(3, reward.mainPart!.skillTokens.Single().amount);
        Assert.Equal(coins - pack.price.price, client.Own("SOFT_CURRENCY"));

        // Nobody buys them while there is something left to learn.
        Give(client, 3);
        client.Send(
            new SellSkillTokensRequest
            {
                skillTokensToSell =
                {
                    new SkillTokenToSell { fisheryId = Water, amount = 1 },
                },
            }
        );
        Assert.Equal(3, client.Skills(Water).tokens);
    }

    [Fact]
    public void Packs_of_tokens_can_be_few_get_dearer_and_end()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        var pack = design.skillTokenPacks.Find(each => each.fisheryId == Water)!;
        pack.purchaseLimit = 3;
        pack.increasingPriceId = "dearer";
        pack.endDate = new() { date = $"{played.Clock.GetUtcNow().AddHours(1):yyyy-MM-dd HH:mm:ss}" };
        var prices = new SkillTokenPackIncreasingPriceProto { id = "dearer" };
        foreach (var price in new[] { 10, 50 })
            prices.entries.Add(
                new()
                {
                    repetitions = 2,
                    price = new()
                    {
                        id = "coins",
                        price = price,
                        resource = "SOFT_CURRENCY",
                    },
                }
            );
        design.skillTokenPackIncreasingPrices.Add(prices);
        played.Restart(new Rules.Content.GameContent(design));

        using var client = played.Enter(level: 20);
        SkillTokenPackInfo? Offer()
        {
            client.Send(new SkillTreeSkillOffersRequest { fisheryId = Water });
            return client.Last<SkillTreeSkillOffersReply>().items.Find(each => each.id == pack.id);
        }
        long Pay(int amount)
        {
            long before = client.Own("SOFT_CURRENCY");
            client.Send(
                new BuyRequest
                {
                    packId = pack.id,
                    priceId = "coins",
                    amount = amount,
                }
            );
            return before - client.Own("SOFT_CURRENCY");
        }
        Assert.InRange(Offer()!.timeToEnd, 1, 3600);
        Assert.Equal((10, 2), (Offer()!.price!.price, Offer()!.amountOfItemsWithTheSamePrice));
        // Not three for the price of the first two, and never a fourth.
        Assert.Equal([0, 20, 50, 0], new[] { 3, 2, 1, 1 }.Select(Pay));
        Assert.Equal(3, Offer()!.purchases);
        played.Clock.Advance(3600);
        Assert.Null(Offer());
    }

    [Fact]
    public void A_skill_can_bring_full_combos_or_catches_without_a_fight()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        var skills = design.skillTreeTable[0].treeSectors.SelectMany(sector => sector.regularSkills).Take(2).ToList();
        (skills[0].type, skills[1].type) = (
            SkillProto.TypeProto.MAX_COMBO_CHANCE,
            SkillProto.TypeProto.INSTANT_CATCH_CHANCE
        );
        skills[1].skillLevels[0].value = 1;
        using var world = new World(new(design), played.Folder + "/skilled", new HandClock(), new(1), _ => { }, []);
        var player = world.PlayerOf("anna");
        foreach (var skill in skills)
            player.SkillBook.Levels[$"{Water}/{skill.id}"] = 1;
        var lure = design.lureTable.Find(each => each.fisheryId == Water)!;
        Assert.Equal(skills[0].skillLevels[0].value, player.SkillBook.Bonus(Balance.Bonus.PerfectStrike, lure));
        skills[0].@params.Add(new() { id = "in_competition", value = "true" });
        Assert.Equal(0, player.SkillBook.Bonus(Balance.Bonus.PerfectStrike, lure));
        player.SavedCatches.Landed(Water);
        Assert.Equal(1, player.SavedCatches.Waters[Water]);
    }

    static void Learn(BareClient client, string skill) =>
        client.Send(new SkillUpgradeRequest { fisheryId = Water, skillId = skill });

    static void Give(BareClient client, int tokens) =>
        client.Command("SkillBook.Give", ("water", Water), ("amount", $"{tokens}"));
}
