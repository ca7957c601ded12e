using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>A lure that lies in the dark, and its fish.</summary>
public sealed class MysteriousLureTest : IDisposable
{
    const string Koi = "koi.lure";
    readonly PlayedServer played = new(typeof(MysteriousLureTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Each_of_its_cards_becomes_a_fish_with_a_gift()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Give(2);
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        Assert.Equal((0u, 0u, 2u), Owned());
        Give(1);
        Assert.Equal((0u, 0u, 3u), Owned());
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        Assert.Equal((1u, 3u, 1u), Owned());
        Give(2);
        Assert.Equal((1u, 5u, 1u), Owned());
        Give(15);

        client.Send(new EquipLureRequest { lureId = Koi });
        List<string> fish = [];
        while (Owned().Uses > 0)
        {
            fish.Add(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!.id!);
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS, comboBonus = 0.5f }
            );
        }
        // Another one takes it now and then, and that costs nothing.
        Assert.Equal((20, true), (fish.Count(id => id == "koi"), fish.Count > 20));
        Assert.Equal(20, client.Heard.OfType<GivenFishRewardMessage>().Count(each => each.fishId == "koi"));
        Assert.Equal((1u, 0u, 1u), Owned());
        Assert.Equal(
            StartFishingReply.ErrorType.NOT_ENOUGH_USES,
            client.Ask<StartFishingReply>(new StartFishingRequest()).error
        );

        void Give(int cards) => client.Command("LureBox.Give", ("lure", Koi), ("cards", $"{cards}"));

        (uint Level, uint Uses, uint Amount) Owned()
        {
            // News of the player follow the reply.
            client.Send(new MarkLureAsSeenRequest());
            var lure = client
                .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
                .OfType<PlayerInfo>()
                .SelectMany(info => info.backpack?.lures ?? [])
                .Last(each => each.id == Koi);
            return (lure.level, lure.uses, lure.amount);
        }
    }

    [Fact]
    public void Its_gifts_may_be_called_otherwise_than_what_the_album_shows_of_them()
    {
        var design = OtherDesign.With(design =>
        {
            design.mysteriousFishRewardTable[0].id = "drawn";
            design.fishTable.Find(fish => fish.id == "koi")!.mysteriousFishRewardId = "drawn";
        });
        using var other = new PlayedServer(typeof(MysteriousLureTest).Assembly, design);
        using var client = other.LogIn();
        client.Command("ForcedFish.Force", ("fish", "koi"), ("weight", 3));
        for (int cast = 0; cast < 2; cast++)
        {
            client.Send(new StartFishingRequest());
            other.Clock.Advance(60);
            client.Send(new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS });
        }
        Assert.Contains(client.Heard.OfType<GivenFishRewardMessage>(), each => each.fishId == "koi");
    }

    /// <summary>It costs no coins and comes at any time, so it must not open what is meant to come minutes apart.</summary>
    [Fact]
    public void Uncovering_one_brings_no_new_level_by_itself()
    {
        var lures = PlayedServer.Content.Lures.Where(lure => GameContent.IsMystery(lure.rank)).ToList();
        Assert.NotEmpty(lures);
        using var client = played.LogIn();
        foreach (var lure in lures)
        {
            int level = PlayedServer.Content.Fisheries[lure.fisheryId!].minimalLevel!.level;
            client.Command("Maker.Become", ("level", level));
            client.Command("LureBox.Give", ("lure", lure.id!), ("cards", 3));
            client.Send(new UncoverMysteriousLureRequest { lureId = lure.id });
            Assert.Null(client.Refusal);
            Assert.Equal((lure.id, level), (lure.id, Profile().generalInfo!.level));
        }

        PlayerInfo Profile() => client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!;
    }

    [Fact]
    public void A_card_too_many_is_worth_its_fish_too()
    {
        using var client = played.LogIn();
        client.Command("LureBox.Give", ("lure", Koi), ("cards", "5"));
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        var lures = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.backpack!.lures;
        Assert.Equal(5u, lures.Single(each => each.id == Koi).uses);
    }

    [Fact]
    public void Its_last_cast_brings_one_fish_and_needs_no_second_hook()
    {
        using var client = played.Enter(level: 20);
        client.Command("LureBox.Give", ("lure", Koi), ("cards", "5"));
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        client.Send(new EquipLureRequest { lureId = Koi });
        client.Command("Helpers.Give", ("buff", "multihook.buff"), ("amount", "99"));
        client.Send(new EquipBuffRequest { buffId = "multihook.buff" });
        uint had = Hooks();
        int pairs = 0;
        for (; Left() > 1; pairs++)
            Assert.Equal(2, Cast());
        if (Left() == 0)
            client.Command("LureBox.Give", ("lure", Koi), ("cards", "1"));
        Assert.InRange(pairs, 2, 9);
        Assert.Equal((1, had - pairs), (Cast(), Hooks()));

        int Cast()
        {
            int more = client.Ask<StartFishingReply>(new StartFishingRequest()).otherFishes.Count;
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS }
            );
            return 1 + more;
        }

        uint Left() => Profile().lures.Single(each => each.id == Koi).uses;

        uint Hooks() => Profile().buffs.Single(each => each.id == "multihook.buff").amount;

        Backpack Profile() => client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.backpack!;
    }

    [Fact]
    public void Packs_bring_its_cards_now_and_then()
    {
        using var client = played.Enter(level: 6);
        var found = new List<string>();
        for (int pack = 0; pack < 120 && found.Count < 3; pack++)
        {
            played.Clock.Advance(5 * 3600);
            var reward = client.Ask<ClaimFreeRewardReply>(new ClaimFreeRewardRequest()).reward!;
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.boosters[0].id });
            found.AddRange(
                reward.boosters[0].lures.Select(lure => lure.id!).Where(id => id is Koi or "coelacanth.lure")
            );
        }
        Assert.Equal(3, found.Count);
    }
}
