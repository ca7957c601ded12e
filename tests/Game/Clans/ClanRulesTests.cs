using Tarnhook.Features.Clans;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Clans;

public sealed class ClanRulesTests
{
    const RoleInClan Leader = RoleInClan.Leader,
        Coleader = RoleInClan.Coleader,
        Elder = RoleInClan.Elder,
        Member = RoleInClan.Member;

    [Theory]
    [InlineData(
        Leader,
        new[] { Coleader, Elder, Member },
        new[] { Coleader, Elder },
        new[] { Leader, Coleader, Elder, Member }
    )]
    [InlineData(Coleader, new[] { Elder, Member }, new[] { Elder }, new[] { Elder, Member })]
    [InlineData(Elder, new[] { Member }, new RoleInClan[0], new RoleInClan[0])]
    [InlineData(Member, new RoleInClan[0], new RoleInClan[0], new RoleInClan[0])]
    public void Nobody_decides_about_those_above_him(
        RoleInClan own,
        RoleInClan[] promotes,
        RoleInClan[] demotes,
        RoleInClan[] discards
    )
    {
        var all = new[] { Leader, Coleader, Elder, Member };
        Assert.Equal(promotes, all.Where(target => ClanModelHelper.CanPromote(own, target)));
        Assert.Equal(demotes, all.Where(target => ClanModelHelper.CanDemote(own, target)));
        Assert.Equal(discards, all.Where(target => ClanModelHelper.CanDiscard(own, target)));
    }

    /// <summary>Some servers tell again of all who wait, and tell twice of one.</summary>
    [Fact]
    public void Nobody_waits_twice_at_the_same_door()
    {
        using var played = new PlayedGame();
        static ClanApplicationInfo By(int id) =>
            new()
            {
                id = id,
                playerInfo = new() { id = $"{id}", name = "Ada" },
            };
        var clan = new ClanModel();
        foreach (var id in new[] { 1, 2, 2, 3 })
            clan.AddApplication(By(id));
        clan.OnApplicationsConsider(1, [By(3), By(4)]);
        Assert.Equal([2, 3, 4], clan.Applications.Select(each => each.Id));
    }

    /// <summary>Only then it stands beside the cast.</summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(0, 90, false)]
    [InlineData(2900, 3030, true)]
    [InlineData(3030, 2900, true)]
    [InlineData(1700, 3900, false)]
    public void A_match_is_close_when_a_few_fish_decide_it(int mine, int theirs, bool isClose) =>
        Assert.Equal(isClose, ClanEventModel.IsClose(mine, theirs));

    [Theory]
    [InlineData("fish_stars", "0", "1")]
    [InlineData("fish_stars", "3", "4")]
    [InlineData("place", "3", "3")]
    [InlineData("anything", "3", "3")]
    public void A_goal_names_the_stars_of_the_size_that_it_asks_for(string parameter, string value, string text)
    {
        var goal = new ClanEventGoalProto { id = "goal", description = $"{{{parameter}}}" };
        goal.@params.Add(new() { id = parameter, value = value });
        // A key that has no text is shown as it is, with a mark.
        Assert.Equal($"#{text}", new ClanEventGoalContentModel(goal, false).DescriptionWithParameters.Text);
    }
}
