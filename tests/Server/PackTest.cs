using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests;

public sealed class PackTest : IDisposable
{
    private const string Growing = "eel.lure";
    private readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void CardsComeForLuresThatWantThemAndThenCoins()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        foreach (var lure in design.lureTable.Where(lure => lure.id != Growing))
            lure.listOfUpgrades.Clear();
        played.Restart(new GameContent(design));
        using var client = played.Connect();
        client.LogIn("anna");

        var owned = new HashSet<string>();
        ClaimableReward reward = new();
        for (int pack = 0; pack < 20; pack++)
        {
            played.Clock.Advance(5 * 3600);
            reward = client.Ask<ClaimFreeRewardReply>(new ClaimFreeRewardRequest()).reward!;
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.boosters[0].id });
            var cards = reward.boosters[0].lures.ConvertAll(lure => lure.id!);
            Assert.All(cards, id => Assert.True(id == Growing || !owned.Contains(id), $"another {id}"));
            owned.UnionWith(cards);
        }
        Assert.Contains(Growing, owned);
        Assert.Empty(reward.boosters[0].lures);
        Assert.True(reward.boosters[0].resources.Single().amount > 0);
    }
}

/// <summary>Packs in which the player keeps one thing of several.</summary>
public sealed class PackChoiceTest : IDisposable
{
    readonly GameModelProto design = ProtoMessage.Parse<GameModelProto>(
        File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
    );
    PlayedWorld? played;

    public void Dispose() => played?.Dispose();

    State.Player Player()
    {
        played = new(content: new(design));
        var player = played.Anna;
        player.Profile.CaughtFish = 100;
        player.Part<Developers.Maker>().Become(30);
        return player;
    }

    static ClaimableReward Chest(State.Player player) =>
        player.RewardBook.Make(
            [
                new()
                {
                    packElementType = PackElementTypeEnumProto.BOOSTER_PE,
                    id = "pack.chest",
                    amount = 1,
                },
            ],
            "Test"
        );

    [Fact]
    public void Of_the_lures_that_a_chest_offers_only_the_chosen_one_comes_with_all_its_cards()
    {
        var player = Player();
        int Cards(string? lure) => player.LureBox.Find(lure)?.Amount ?? 0;
        List<int> amounts = [];
        for (int chest = 0; chest < 10; chest++)
        {
            var reward = Chest(player);
            var offered = reward.boosters[0].draftLures.Single();
            // Lures of which he has plenty by now are not offered.
            Assert.InRange(offered.lures.DistinctBy(lure => lure.lureId).Count(), chest == 0 ? 3 : 2, 3);
            var before = offered.lures.ConvertAll(lure => Cards(lure.lureId));
            player.RewardBook.Claim(
                reward.id,
                reward.boosters[0].id,
                null,
                [new() { draftId = offered.draftId, choice = 1 }]
            );
            // Nothing that was refused lies among the other cards.
            Assert.Equal(
                offered.lures.Select((_, i) => i == 1 ? offered.amount : 0),
                offered.lures.Select((lure, i) => Cards(lure.lureId) - before[i])
            );
            amounts.Add(offered.amount);
        }
        Assert.Contains(amounts, amount => amount > 1);
    }

    [Fact]
    public void Rods_and_tokens_can_be_chosen_and_chance_chooses_for_who_does_not()
    {
        var rules = design.boosterParamsTable.Find(each => each.id == "pack.chest")!;
        rules.rodDrafts.Add(new() { draftsAmount = 2, rodGroup = rules.rodGroup });
        var tokens = new SkillTokenDraftProto
        {
            draftsAmount = 2,
            amount = new() { min = 3, max = 3 },
        };
        foreach (var water in design.fisheryTable.Take(3))
            tokens.fisheries.Add(new() { fishery = water.id, weight = 1 });
        rules.skillTokenDrafts.Add(tokens);
        rules.rodGroup = null;

        var player = Player();
        int rods = player.RodRack.Rods.Count,
            before = player.SkillBook.Tokens.Values.Sum();
        var reward = Chest(player);
        var pack = reward.boosters[0];
        Assert.Equal(2, pack.rodDrafts.Single().rod.Count);
        Assert.Equal(2, pack.skillTokenDrafts.Single().fisheries.Distinct().Count());
        player.RewardBook.Claim(reward.id, pack.id);
        Assert.Equal(rods + 1, player.RodRack.Rods.Count);
        Assert.Equal(before + 3, player.SkillBook.Tokens.Values.Sum());
    }

    [Fact]
    public void A_rod_can_be_looked_at_while_the_next_pack_waits()
    {
        var player = Player();
        var reward = player.RewardBook.Make(
            [
                new()
                {
                    packElementType = PackElementTypeEnumProto.ROD_PE,
                    id = design.rodTable[0].id,
                    amount = 1,
                },
                new()
                {
                    packElementType = PackElementTypeEnumProto.BOOSTER_PE,
                    id = "pack.chest",
                    amount = 1,
                },
            ],
            "Test"
        );
        player.RewardBook.Claim(reward.id, 1);
        player.Commit();
        player.KnowsProfile = true;
        player.RodRack.Rods[^1].IsNew = false;
        player.Commit();
        Assert.True(player.RewardBook.Has(reward.id, 2));
    }

    [Fact]
    public void The_rods_that_a_pack_promises_are_in_it_just_as_its_window_shows_them()
    {
        var kind = design.rodTable[0];
        var variant = new PredefinedRodProto { id = "rod.of.the.day", rodId = kind.id };
        variant.properties.Add(new() { id = design.rodPropertyTable[1].id, value = 0.4f });
        design.predefinedRodTable.Add(variant);
        var group = new RodGroupProto
        {
            randomAmount = new() { min = 1, max = 1 },
        };
        group.fisheries.Add(kind.fishery);
        group.guaranteedRods.Add(new() { rodId = variant.id, level = 2 });
        group.guaranteedRods.Add(new() { fisheryId = kind.fishery, amount = 2 });
        design.boosterParamsTable.Find(each => each.id == "pack.chest")!.rodGroup = group;

        var player = Player();
        var reward = Chest(player);
        var old = player.RodRack.Rods.ToList();
        player.RewardBook.Claim(reward.id, reward.boosters[0].id);
        var rods = player.RodRack.Rods.Except(old).ToList();
        Assert.Equal(
            [kind.fishery, kind.fishery, kind.fishery, kind.fishery],
            rods.Select(rod => design.rodTable.Find(each => each.id == rod.Kind)?.fishery)
        );
        Assert.Equal((kind.id, 2), (rods[0].Kind, rods[0].Level));
        Assert.Equal([new(variant.properties[0].id, 0.4f)], rods[0].Properties);
    }

    [Fact]
    public void Tokens_that_a_pack_names_are_in_it()
    {
        var waters = design.fisheryTable.Take(3).Select(water => water.id).ToList();
        var group = new SkillTokenGroupProto { tokensAmount = 7, fisheriesAmount = 2 };
        group.fisheries.AddRange(waters);
        group.guaranteedTokens.Add(new() { fisheryId = waters[1], amount = 4 });
        design.boosterParamsTable.Find(each => each.id == "pack.chest")!.skillTokenGroup = group;
        var tokens = Chest(Player()).boosters[0].skillTokens;
        Assert.Equal(2, tokens.Select(each => each.id).Distinct().Count());
        Assert.Equal(7, tokens.Sum(each => each.amount));
        Assert.InRange(tokens.Single(each => each.id == waters[1]).amount, 4, 6);
    }
}
