using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>The power score.</summary>
public sealed class StrengthTest : IDisposable
{
    readonly PlayedServer played = new(typeof(StrengthTest).Assembly);
    readonly BareClient client;

    public StrengthTest()
    {
        client = played.Connect();
        client.LogIn("anna");
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    PowerScoreGetMainWindowReply Details =>
        client.Ask<PowerScoreGetMainWindowReply>(new PowerScoreGetMainWindowRequest());

    [Fact]
    public void What_the_window_lists_adds_up_to_the_number_that_everybody_sees()
    {
        client.Command("Maker.Become", ("level", 30));
        var details = Details;
        var factors = details.factors.ToLookup(each => each.isPercentageBasedFormat, each => each.value);
        Assert.Equal((long)(factors[false].Sum() * factors[true].Single()), details.powerScore);
        var ranking = client.Ask<GetPowerScoreGlobalRankingReply>(new GetPowerScoreGlobalRankingRequest());
        Assert.Equal(details.powerScore, ranking.me!.points);
        Assert.Equal(details.powerScore, ranking.me.playerInfo!.powerScore);
        // There is somebody to catch up with, and somebody who is behind.
        Assert.InRange(ranking.me.place, 2, ranking.entries.Count - 1);
        Assert.All(details.bonuses, bonus => Assert.True(bonus.previousThresholdRequirement <= details.powerScore));
    }

    /// <summary>His trophies make all else count more.</summary>
    [Fact]
    public void A_house_promises_and_a_change_tells_by_how_much_the_score_itself_grows()
    {
        client.Command("Maker.Become", ("level", 30));
        client.Command("DuelBook.Place", ("trophies", 2_000));
        client.Command("Village.SetHouse", ("house", "sawmill"), ("level", 2));
        long before = Details.powerScore;
        double promised = client
            .Ask<VillageOverviewReply>(new VillageOverviewRequest())
            .houses.Find(house => house.id == "sawmill")!
            .powerScoreForUpgrade;
        client.Command("Village.SetHouse", ("house", "sawmill"), ("level", 3));
        Assert.InRange(Details.powerScore - before - promised, -1, 1);
        // What was set by hand is told of with the next thing that he does.
        client.Command("Profile.Rise", ("levels", 1));
        var changes = client.Command("Profile.Rise", ("levels", 1)).OfType<PowerScoreChangeNotification>().ToList();
        double told = changes.Sum(change => change.newFactorValue - change.oldFactorValue);
        Assert.True(told > 0);
        Assert.InRange(changes[^1].newPowerScore - changes[0].oldPowerScore - told, -2, 2);
    }

    [Fact]
    public void The_league_of_his_clan_and_his_library_make_a_player_stronger()
    {
        client.Command("Maker.Become", ("level", 30));
        double Worth(PowerScoreFactor factor) => Details.factors.Find(each => each.factor == factor)?.value ?? 0;
        Assert.Equal(0, Worth(PowerScoreFactor.CLAN_LEAGUES));
        client.Command("Membership.Join", ("clan", 1));
        client.Command("Profile.Rise", ("levels", 1));
        Assert.True(Worth(PowerScoreFactor.CLAN_LEAGUES) > 0);
    }

    [Fact]
    public void A_strong_player_is_told_what_that_adds_to_his_combo()
    {
        Assert.Equal(0, Told());
        client.Command("Maker.Become", ("level", 60));
        Assert.Equal(Details.bonuses.Find(each => each.bonus == PowerScoreBonus.MAX_COMBO)!.currentBonus, Told(), 5);
        Assert.True(Told() > 0);

        double Told() => client.Ask<StartFishingReply>(new StartFishingRequest()).powerScoreComboBonus;
    }

    [Fact]
    public void Only_who_knows_of_it_is_told_that_he_has_become_stronger()
    {
        Assert.Empty(Rise());
        client.Command("Maker.Become", ("level", 20));
        var change = Assert.Single(Rise());
        Assert.Equal(PowerScoreFactor.XP, change.factor);
        Assert.True(change.newFactorValue > change.oldFactorValue);
        Assert.Equal(Details.powerScore, change.newPowerScore);

        IEnumerable<PowerScoreChangeNotification> Rise() =>
            client.Command("Profile.Rise", ("levels", 1)).OfType<PowerScoreChangeNotification>();
    }
}
