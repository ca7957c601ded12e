using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>A lure that lies in the dark, and its fish.</summary>
public sealed class MysteriousLureTest : IDisposable
{
    const string Koi = "koi.lure";
    readonly PlayedServer played = new(typeof(MysteriousLureTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Its_cards_become_casts_and_its_fish_brings_a_gift()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Give(2);
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        Assert.Equal((0u, 0u, 2u), Owned());
        Give(1);
        Assert.Equal((0u, 0u, 3u), Owned());
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        Assert.Equal((1u, 9u, 1u), Owned());
        Give(2);
        Assert.Equal((1u, 15u, 1u), Owned());

        client.Send(new EquipLureRequest { lureId = Koi });
        for (int i = 0; i < 15; i++)
        {
            var fish = client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish!;
            int gifts = client.Heard.OfType<GivenFishRewardMessage>().Count();
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS, comboBonus = 0.5f }
            );
            // Another fish may take it, now and then.
            if (fish.id == "koi")
                Assert.Equal(
                    gifts + 1,
                    client.Heard.OfType<GivenFishRewardMessage>().Count(each => each.fishId != null)
                );
        }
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
    public void A_card_too_many_is_worth_its_casts_too()
    {
        using var client = played.LogIn();
        client.Command("LureBox.Give", ("lure", Koi), ("cards", "5"));
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        var lures = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!.backpack!.lures;
        Assert.Equal(15u, lures.Single(each => each.id == Koi).uses);
    }

    [Fact]
    public void Its_last_cast_brings_one_fish_and_needs_no_second_hook()
    {
        using var client = played.Enter(level: 20);
        client.Command("LureBox.Give", ("lure", Koi), ("cards", "2"));
        client.Send(new UncoverMysteriousLureRequest { lureId = Koi });
        client.Send(new EquipLureRequest { lureId = Koi });
        client.Command("Helpers.Give", ("buff", "multihook.buff"), ("amount", "99"));
        client.Send(new EquipBuffRequest { buffId = "multihook.buff" });
        uint had = Hooks();
        int pairs = (int)Profile().lures.Single(each => each.id == Koi).uses / 2;
        int[] fish = [.. Enumerable.Range(0, pairs + 1).Select(_ => Cast())];
        Assert.Equal([.. Enumerable.Repeat(2, pairs), 1], fish);
        Assert.Equal(had - pairs, Hooks());

        int Cast()
        {
            int more = client.Ask<StartFishingReply>(new StartFishingRequest()).otherFishes.Count;
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(
                new FinishFishingRequest { result = FinishFishingRequest.FishingResult.SUCCESS }
            );
            return 1 + more;
        }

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
