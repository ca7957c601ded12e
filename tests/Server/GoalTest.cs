using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Events;
using static Tarnhook.Protocol.TargetConditionProto;
using static Tarnhook.Protocol.TargetProto;

namespace Tarnhook.Server.Tests;

public sealed class GoalTest
{
    static Goal? Goal(TargetTypeEnumProto type, params (TargetConditionEnumProto Type, string Value)[] conditions)
    {
        var target = new TargetProto { type = type };
        target.conditions.AddRange(
            conditions.Select(each => new TargetConditionProto { conditionType = each.Type, condition = each.Value })
        );
        return Deeds.Goal.Of(target, PlayedServer.Content);
    }

    [Fact]
    public void Every_kind_of_goal_can_be_judged()
    {
        foreach (var type in Enum.GetValues<TargetTypeEnumProto>())
        foreach (var condition in Enum.GetValues<TargetConditionEnumProto>())
            Assert.NotNull(Goal(type, (condition, "1")));
    }

    static readonly Deed catfish = new(DeedKind.FishCaught, "catfish")
    {
        Rarity = "LEGENDARY",
        Water = "lake",
        Points = 900,
        Stars = 3,
        Weight = 12.5f,
        With = ["catfish.lure", "sonar.buff", "chance.buff"],
        In = Deed.Duel,
    };

    static readonly Deed second = new(DeedKind.ChampionshipEnded, "spring")
    {
        Place = 2,
        Drawn = true,
        With = [Deed.TotalWin],
    };

    public static TheoryData<Deed, TargetConditionEnumProto, string, bool> Cases =>
        new()
        {
            { catfish, TargetConditionEnumProto.FISH_IDS, "perch, catfish", true },
            { catfish, TargetConditionEnumProto.FISH_IDS, "perch", false },
            { catfish, TargetConditionEnumProto.LURE_IDS, "catfish.lure", true },
            { catfish, TargetConditionEnumProto.FISHERY_IDS, "river", false },
            { catfish, TargetConditionEnumProto.FISH_MIN_WEIGHT, "12.6", false },
            { catfish, TargetConditionEnumProto.BUFF_ALL_IDS, "sonar.buff,chance.buff", true },
            { catfish, TargetConditionEnumProto.BUFF_ALL_IDS, "sonar.buff,luck.buff", false },
            { catfish, TargetConditionEnumProto.BUFFS_NO, "2", true },
            { catfish, TargetConditionEnumProto.BUFFS_NO, "3", false },
            { catfish, TargetConditionEnumProto.IN_DUEL, "true", true },
            { catfish, TargetConditionEnumProto.IN_DUEL, "false", false },
            { second, TargetConditionEnumProto.PLACE_WORSE, "3", true },
            { second, TargetConditionEnumProto.PLACE_WORSE, "1", false },
            { second, TargetConditionEnumProto.PLACE_BEST, "3", false },
            { second, TargetConditionEnumProto.PLACES, "2,4", true },
            { second, TargetConditionEnumProto.DUEL_RESULTS, "WIN,DRAW", true },
            { second, TargetConditionEnumProto.DUEL_RESULTS, "LOOSE", false },
            { second, TargetConditionEnumProto.SKIRMISH_TOTAL_WIN, "true", true },
            { second, TargetConditionEnumProto.CLAN_CHAMPION, "true", false },
        };

    [Theory]
    [MemberData(nameof(Cases))]
    public void A_condition_is_met_or_not(Deed deed, TargetConditionEnumProto condition, string value, bool isMet)
    {
        var type = deed == catfish ? TargetTypeEnumProto.FISH_CAUGHT : TargetTypeEnumProto.CHAMPIONSHIP_COMPLETED;
        Assert.Equal(isMet ? 1 : 0, Goal(type, (condition, value))!.Count(deed));
    }

    [Fact]
    public void A_duel_that_was_given_up_is_not_done_and_ends_what_was_won_in_a_row()
    {
        var won = new Deed(DeedKind.DuelEnded) { Won = true };
        var givenUp = new Deed(DeedKind.DuelEnded) { IsGivenUp = true };
        Assert.Equal(0, Goal(TargetTypeEnumProto.DUEL_FINISHED)!.Count(givenUp));
        var inARow = new DrawnGoal
        {
            Kind = "DUEL_WIN_STREAK_GOAL",
            Limit = 1,
            Conditions = { ["MIN_STREAK"] = "2" },
        };
        foreach (var duel in (Deed[])[won, givenUp, won])
            inARow.Count(duel, PlayedServer.Content);
        Assert.False(inARow.IsDone);
        inARow.Count(won, PlayedServer.Content);
        Assert.True(inARow.IsDone);
    }
}
