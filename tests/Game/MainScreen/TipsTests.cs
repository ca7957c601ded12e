using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.MainScreen;

public sealed class TipsTests
{
    readonly Tips tips = new();
    readonly Dictionary<Pull, Tip?> said = [];

    /// <summary>A feature with one tip, which can be taken back.</summary>
    void Offer(Pull pull)
    {
        said[pull] = new(pull, "fish", pull.ToString(), "", () => { });
        tips.Add(() => said[pull]);
    }

    [Fact]
    public void What_matters_most_is_said_until_it_is_done()
    {
        Offer(Pull.Someday);
        Offer(Pull.Stronger);
        tips.Add(() => throw new InvalidOperationException("a feature that fails"));
        Assert.Equal(Pull.Stronger, tips.Choose(1)?.Pull);

        Offer(Pull.Ready);
        Assert.Equal(Pull.Ready, tips.Choose(1)?.Pull);

        said[Pull.Ready] = null;
        Assert.Equal(Pull.Stronger, tips.Choose(1)?.Pull);
    }

    [Fact]
    public void Whoever_goes_on_fishing_hears_something_else_after_some_fish()
    {
        Offer(Pull.Ready);
        Offer(Pull.Near);
        tips.Choose(0);
        Assert.Equal(
            [Pull.Ready, Pull.Ready, Pull.Near, Pull.Near, Pull.Near, Pull.Ready],
            Enumerable.Range(1, 6).Select(fish => tips.Choose(fish)!.Pull)
        );
    }

    [Fact]
    public void Who_casts_again_without_coming_back_has_ignored_it_for_each_fish()
    {
        Offer(Pull.Ready);
        Offer(Pull.Near);
        tips.Choose(5);
        Assert.Equal(Pull.Near, tips.Choose(8)!.Pull);
    }

    /// <summary>Of what ends only the first comes before them, and that only in its last hours.</summary>
    [Theory]
    [InlineData(2, "arena, fish, cup, fish, slots, fish")]
    [InlineData(12, "fish, arena, fish, cup, fish, slots")]
    public void A_prize_that_waits_is_said_every_other_time_however_much_ends(float hours, string said)
    {
        using var engine = new Headless();
        foreach (var (icon, times) in (ReadOnlySpan<(string, int)>)[("slots", 3), ("arena", 1), ("cup", 2)])
        {
            var end = TimeModel.FromSecondsFromNow(times * hours * Timer.HOUR);
            tips.Add(() => new(Pull.Ending, icon, "", "", () => { }) { Until = end });
        }
        Offer(Pull.Ready);
        Assert.Equal(said, string.Join(", ", new[] { 0, 5, 10, 15, 20, 25 }.Select(fish => tips.Choose(fish)!.Icon)));
    }

    /// <summary>No fish is landed meanwhile.</summary>
    [Theory]
    [InlineData(Pull.Ending, 3000, "arena")]
    [InlineData(Pull.Ending, 5000, "wheel")]
    [InlineData(Pull.Near, 3000, "wheel")]
    public void What_ends_within_the_hour_doesn_t_wait_for_the_next_fish(Pull pull, float left, string said)
    {
        using var engine = new Headless();
        tips.Add(() => new(Pull.Ending, "wheel", "", "", () => { }) { Until = TimeModel.FromSecondsFromNow(9000) });
        tips.Choose(1);
        tips.Add(() => new(pull, "arena", "", "", () => { }) { Until = TimeModel.FromSecondsFromNow(left) });
        Assert.Equal(said, tips.Choose(1)!.Icon);
        Assert.Equal(said, tips.Choose(1)!.Icon);
    }

    [Fact]
    public void Who_has_taken_one_of_many_hears_of_something_else_before_the_next()
    {
        var boat = "Larch Lake";
        tips.Add(() => new(Pull.Ready, "boat", "Your boat can grow", boat, () => { }));
        tips.Add(() => new(Pull.Ready, "bait", "Your worms are ready", "", () => { }));
        Assert.Equal("boat", tips.Choose(1)!.Icon);
        boat = "Coral Bay";
        Assert.Equal("bait", tips.Choose(1)!.Icon);
        Assert.Equal("bait", tips.Choose(1)!.Icon);
    }

    [Fact]
    public void Who_takes_prizes_hears_of_all_that_wait_then_of_something_to_do_and_each_time_of_something_else()
    {
        int badges = 5;
        tips.Add(() => badges > 0 ? new(Pull.Ready, "medal", "You have earned a badge", "", () => badges--) : null);
        Offer(Pull.Ready);
        Offer(Pull.New);
        Offer(Pull.Near);
        List<Pull> heard = [];
        for (int i = 0; i < 6; i++)
        {
            var tip = tips.Choose(1)!;
            heard.Add(tip.Pull);
            tips.Follow();
            tip.Open();
        }
        Assert.Equal([Pull.Ready, Pull.Ready, Pull.New, Pull.Ready, Pull.Ready, Pull.Near], heard);
    }

    /// <summary>As stars do in a duel: nobody has let those lie that have come while he was away.</summary>
    [Theory]
    [InlineData(false, 1, 5, Pull.Near)]
    [InlineData(false, 6, 5, Pull.Ready)]
    [InlineData(true, 1, 1, Pull.Ready)]
    public void Prizes_that_have_come_in_a_match_are_told_of_after_it(bool hasTakenFirst, int now, int fish, Pull said)
    {
        int stars = 1;
        tips.Add(() => stars > 0 ? new(Pull.Ready, "star", "", "", () => stars = 0) { Count = stars } : null);
        Offer(Pull.Near);
        var first = tips.Choose(0)!;
        if (hasTakenFirst)
        {
            tips.Follow();
            first.Open();
            Assert.Equal(Pull.Near, tips.Choose(0)!.Pull);
        }
        stars = now;
        Assert.Equal(said, tips.Choose(fish)!.Pull);
    }

    /// <summary>As stars do in the first hour: who lets them lie hears of his first duel all the same.</summary>
    [Fact]
    public void Prizes_that_come_with_each_fish_hide_nothing()
    {
        int stars = 1;
        tips.Add(() => new(Pull.Ready, "star", "", "", () => { }) { Count = stars++ });
        Offer(Pull.New);
        Assert.Contains(Pull.New, Enumerable.Range(0, 6).Select(fish => tips.Choose(fish)!.Pull));
    }

    /// <summary>Who fishes on hears of both, too.</summary>
    [Fact]
    public void A_heap_of_prizes_hides_nothing_that_is_new()
    {
        foreach (var prize in (ReadOnlySpan<string>)["gift", "medal", "star"])
            tips.Add(() => new(Pull.Ready, prize, "", "", () => { }));
        tips.Add(() => new(Pull.New, "map", "", "", () => { }));
        tips.Add(() => new(Pull.Near, "lure", "", "", () => { }));
        Assert.Equal(
            "gift, map, medal, lure, star, map",
            string.Join(", ", new[] { 0, 3, 6, 9, 12, 15 }.Select(fish => tips.Choose(fish)!.Icon))
        );
    }

    /// <summary>Prizes come between, as always.</summary>
    [Fact]
    public void A_new_level_that_is_one_press_away_is_told_of_until_it_is_there()
    {
        Offer(Pull.New);
        Offer(Pull.Level);
        Offer(Pull.Ready);
        Assert.Equal(
            [Pull.Ready, Pull.Level, Pull.Ready, Pull.Level],
            new[] { 0, 3, 6, 9 }.Select(fish => tips.Choose(fish)!.Pull)
        );
        said[Pull.Ready] = null;
        tips.Follow();
        Assert.Equal([Pull.Level, Pull.Level], new[] { 12, 15 }.Select(fish => tips.Choose(fish)!.Pull));
        said[Pull.Level] = null;
        Assert.Equal(Pull.New, tips.Choose(15)!.Pull);
    }

    /// <summary>The main screen is back for a moment on the way into it.</summary>
    [Fact]
    public void Who_follows_a_tip_into_a_duel_has_not_let_a_prize_lie()
    {
        Offer(Pull.Ready);
        Offer(Pull.New);
        tips.Choose(3);
        Assert.Equal(Pull.New, tips.Choose(6)!.Pull);
        tips.Follow();
        Assert.Equal(Pull.Ready, tips.Choose(6)!.Pull);
        Assert.Equal(Pull.Ready, tips.Choose(10)!.Pull);
        Assert.Equal(Pull.New, tips.Choose(13)!.Pull);
    }

    [Fact]
    public void Nobody_has_anything_to_say() => Assert.Null(tips.Choose(5));
}
