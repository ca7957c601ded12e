using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Catches;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Duels;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Tests;

public sealed class CrowdTest : IDisposable
{
    readonly PlayedWorld played = new();

    public void Dispose() => played.Dispose();

    /// <summary>Two minutes for the heaviest fish of two species, against people of the player's stage.</summary>
    [Theory]
    [InlineData(0.95, 55, 75)]
    [InlineData(0.6, 15, 45)]
    public void A_steady_player_wins_rather_more_than_half_and_a_careless_one_loses(double lands, int least, int most)
    {
        const int Matches = 2000;
        const double Seconds = 120;
        var content = PlayedServer.Content;
        FishProto[] fish = [.. content.FishIn(content.Fisheries[1]).Take(2)];
        var dice = new SeededDice(5);
        var rivals = played.World.Crowd.Near(12, 100, "duels");
        int won = 0;
        for (int match = 0; match < Matches; match++)
        {
            var rival = played.World.Crowd.Find(rivals[match % rivals.Count])!;
            int own = 0,
                others = 0;
            foreach (var each in fish)
            {
                int best = 0;
                for (double second = 3; second < Seconds / 2; second += People.Angler.UsualPace)
                    if (dice.Chance(lands))
                        best = Math.Max(best, CatchScore.Of(content, each, Draw(each), 0.45f).Total);
                own += best;
                others += rival.CastsIn($"{match} {each.id}", Seconds / 2, each, level: 3).Max(cast => cast.Points);
            }
            won += own > others ? 1 : 0;
        }
        Assert.InRange(100.0 * won / Matches, least, most);

        float Draw(FishProto fish)
        {
            var step = content.StepOf(content.LureOf(fish), 3)!;
            var (least, added) = (content.Settings.minFishWeight, content.Settings.fishWeightAdded);
            return FishWeight.Draw(step.meanWeight, step.weightStandardDeviation, least, added, dice.Normal());
        }
    }

    /// <summary>They fish as fast as he does, and only a landed fish says how fast that is.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_loses_each_fish_at_once_meets_no_faster_rivals(bool lands)
    {
        var book = played.Anna.DuelBook;
        double before = book.PaceOfPlayer;
        var fish = PlayedServer.Content.FishIn(PlayedServer.Content.Fisheries[0]).First();
        for (int cast = 0; cast < 10; cast++)
        {
            book.Hear(new(DeedKind.Cast, PlayedServer.Content.LureOf(fish).id!) { In = Deed.Skirmish });
            played.Clock.Advance(8);
            if (lands)
                book.Hear(new(DeedKind.FishCaught, fish.id!) { In = Deed.Skirmish, Points = 100 });
        }
        Assert.Equal(lands, book.PaceOfPlayer < before);
    }

    [Fact]
    public void No_ranking_has_two_of_the_same_name_and_everybody_has_been_seen()
    {
        var people = played.World.Crowd.Near(30, 2000, "all").ConvertAll(number => played.World.Crowd.Find(number)!);
        Assert.Distinct(people.Select(angler => angler.Name));
        Assert.All(people, angler => Assert.InRange((played.World.Now - angler.LastSeen).TotalHours, 0, 48));
        Assert.InRange(people.Count(angler => angler.IsHere), 20, 400);
        Assert.InRange(people.Select(angler => angler.Level).Distinct().Count(), 60, 120);
        Assert.All(People.Clan.All, clan => Assert.Equal(People.Clan.Size, played.World.Crowd.MembersOf(clan).Count()));
    }

    /// <summary>There are few of that name, and all of them grow.</summary>
    [Fact]
    public void Whoever_boasted_to_a_beginner_is_one_himself_on_any_day()
    {
        const int Level = 3;
        for (int day = 0; day < 60; day++)
        {
            var rival = played.World.Crowd.Find(Rival.FindFirst(played.World, $"duel {day}", Level))!;
            Assert.StartsWith("Bruno", rival.Name);
            Assert.InRange(rival.Level, Level - 2, Level + 3);
            // Whoever looks at his clan finds him there.
            if (People.Clan.Find(rival.Describe().clanId) is { } clan)
                Assert.Contains(rival.Number, played.World.Crowd.MembersOf(clan).Select(each => each.Number));
            played.Clock.Advance(TimeSpan.FromDays(1).TotalSeconds);
        }
    }

    [Fact]
    public void Faces_and_countries_fit_the_names()
    {
        string[] women = ["mira", "yuki", "noor", "ines", "greta", "ada", "rosa", "tara", "salma", "lena"],
            men = ["jonas", "emil", "karl", "mateo", "piet", "finn", "bruno", "ivo", "nils", "old-tom"];
        var people = played.World.Crowd.Near(30, 2000, "all").ConvertAll(number => played.World.Crowd.Find(number)!);
        // He is told of with this face, and met with it.
        Assert.All(people.Where(who => who.Name.StartsWith("Bruno")), who => Assert.Equal("bruno", who.AvatarId));
        Assert.DoesNotContain(people, who => who.Name.StartsWith("Kenji") && women.Contains(who.AvatarId));
        Assert.DoesNotContain(people, who => who.Name.StartsWith("Priya") && men.Contains(who.AvatarId));
        // Whoever has gone abroad is in a clan there.
        Assert.All(
            people.Where(who => who.Name.StartsWith("Kenji")),
            who => Assert.Contains(who.Country, new[] { "JP", Clan.Of(who.Number)?.Country })
        );
        Assert.Contains(people, who => who.Name.StartsWith("Kenji") && !men.Contains(who.AvatarId));
    }

    [Fact]
    public void A_clan_that_is_at_home_somewhere_has_most_of_its_people_from_there()
    {
        var clan = Clan.All.First(each => each.Country == "NL");
        var people = played.World.Crowd.MembersOf(clan, played.World.Days.Day(played.World.Now)).ToList();
        Assert.True(people.Count(who => who.Country == "NL") > people.Count / 2);
    }

    /// <summary>Any of them may meet in the league.</summary>
    [Fact]
    public void No_two_clans_have_the_same_crest()
    {
        var known = PlayedServer.Content.Root.clanAvatarTable.Select(sign => sign.id).ToHashSet();
        Assert.Distinct(Clan.All.Select(clan => clan.Badge));
        Assert.All(Clan.All, clan => Assert.Contains(clan.Badge, known));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    public void Points_only_grow_and_few_people_get_as_far_as_a_keen_player(int days)
    {
        var run = played.World.Days.Next(Schedule.Weekly("derby", days: days), played.World.Now);
        played.Clock.Advance((run.Start - played.World.Now).TotalSeconds);
        var people = played.World.Crowd.Near(20, 200, run.Id).ConvertAll(number => played.World.Crowd.Find(number)!);
        var before = people.ConvertAll(_ => 0);
        for (; run.IsOn(played.World.Now); played.Clock.Advance(1800))
        {
            var now = people.ConvertAll(angler => angler.PointsIn(run, 1000, 5));
            Assert.All(now.Zip(before), each => Assert.True(each.First >= each.Second));
            before = now;
        }
        var final = people.ConvertAll(angler => angler.PointsIn(run, 1000, 5));
        Assert.InRange(final.Count(points => points >= 1000), 1, 20);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(47, 2)]
    [InlineData(49, 2)]
    public void People_fish_on_both_days_also_when_one_lacks_an_hour(double hours, int days) =>
        Assert.Equal(
            days,
            played
                .World.Crowd.Find(played.World.Crowd.Near(20, 1, "clocks")[0])!
                .EffortIn(new("derby", played.World.Now, played.World.Now.AddHours(hours)))
                .Count
        );
}
