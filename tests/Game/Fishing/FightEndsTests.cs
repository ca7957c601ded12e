using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Tests.Fishing;

/// <summary>Every way out of a fight: each one ends, and none of them twice.</summary>
public class FightEndsTests
{
    static readonly FightTerms Straining = Pulling(1);
    static readonly FightTerms Slackening = Pulling(-1);

    static FightTerms Pulling(float force) => new() { Aggression = [new(0, force), new(60, force)] };

    public static readonly TheoryData<string, FightTerms?, FightOrder[], MinigameResult, MinigameStatus> Ends = new()
    {
        { "no answer to the cast", null, [], MinigameResult.FAILURE, MinigameStatus.CANCELED },
        { "cast refused", null, [new FightOrder.GiveUp()], MinigameResult.FAILURE, MinigameStatus.CANCELED },
        { "no strike", Slackening, [], MinigameResult.FAILURE_FAILED_TO_HOOK_UP, MinigameStatus.FINISHED },
        {
            "line too loose",
            Slackening,
            [FightOrder.Reel.Press, FightOrder.Reel.Release],
            MinigameResult.FAILURE_LINE_TENSION_TOO_LOW,
            MinigameStatus.FINISHED
        },
        {
            "line too tight",
            Straining,
            [FightOrder.Reel.Press],
            MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH,
            MinigameStatus.FINISHED
        },
        { "released", Straining, [new FightOrder.Cancel()], MinigameResult.CANCELED, MinigameStatus.CANCELED },
        {
            "instant catch",
            Straining,
            [new FightOrder.UseInstantCatch()],
            MinigameResult.SUCCESS,
            MinigameStatus.PULL_OUT
        },
        {
            "caught at once in the fight, for makers",
            Straining,
            [FightOrder.Reel.Press, new FightOrder.UseInstantCatch()],
            MinigameResult.SUCCESS,
            MinigameStatus.PULL_OUT
        },
        {
            "beaten fish",
            Straining,
            [FightOrder.Reel.Press, FightOrder.Reel.Release],
            MinigameResult.SUCCESS,
            MinigameStatus.PULL_IN
        },
        {
            "connection lost in the fight",
            Straining,
            [FightOrder.Reel.Press, new FightOrder.GiveUp()],
            MinigameResult.FAILURE,
            MinigameStatus.CANCELED
        },
    };

    [Theory]
    [MemberData(nameof(Ends), DisableDiscoveryEnumeration = true)]
    public void A_fight_ends(
        string how,
        FightTerms? terms,
        FightOrder[] orders,
        MinigameResult result,
        MinigameStatus status
    )
    {
        var fight = FightPlayer.Cast(terms);
        var ended = 0;
        fight.Happened += e => ended += e.Kind is FightEventKind.Ended or FightEventKind.GaveUp ? 1 : 0;
        if (terms is not null)
            fight.Until(MinigameStatus.WAIT_FOR_ACTION);
        foreach (var order in orders)
            fight.Give(order);
        while (fight.Frame.Result == MinigameResult.NONE)
            fight.Step();
        Assert.Equal((how, result, status), (how, fight.Frame.Result, fight.Frame.Status));

        // Late orders change nothing any more, and without a word from the server the fight still closes.
        fight.Give(new FightOrder.Cancel());
        fight.Give(new FightOrder.UseInstantCatch());
        fight.Until(MinigameStatus.CANCELED);
        Assert.Equal(result, fight.Frame.Result);
        Assert.Null(fight.Frame.Caught);
        Assert.InRange(ended, 1, 2);
    }

    /// <summary>It may still be on its way when the fish bites.</summary>
    [Theory]
    [InlineData("let go", MinigameStatus.CANCELED)]
    [InlineData("another one", MinigameStatus.WAIT_FOR_CATCH)]
    public void A_fish_without_a_picture_can_be_sent_away_as_well(string wish, MinigameStatus status)
    {
        var fight = FightPlayer.Cast(tuning: FightPlayer.Brisk with { AnswerPatience = .5f });
        fight.Give(new FightOrder.Hook(FightPlayer.Terms(1)));
        fight.Until(MinigameStatus.WAIT_FOR_CATCH);
        Assert.False(fight.CanCancel);
        fight.Until(MinigameStatus.WAIT_FOR_ACTION);
        Assert.True(fight.CanCancel);
        fight.Give(wish == "let go" ? new FightOrder.Cancel() : new FightOrder.ChangeFish());
        fight.Step();
        Assert.Equal(status, fight.Frame.Status);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_server_says_whether_there_is_a_catch(bool caught)
    {
        var fight = FightPlayer.Cast(FightPlayer.Terms(3));
        fight.Play(0.12, tension => tension < 0.5f);
        fight.Until(MinigameStatus.PULL_OUT);
        for (var i = 0; i < 60; i++)
            fight.Step();
        Assert.Equal(MinigameStatus.PULL_OUT, fight.Frame.Status);

        fight.Give(new FightOrder.Answer(caught));
        fight.Give(new FightOrder.Answer(!caught));
        fight.Until(MinigameStatus.FINISHED);
        Assert.Equal(caught, fight.Frame.Caught);
        fight.Give(new FightOrder.CloseOutcome());
        fight.Until(MinigameStatus.END);
    }

    [Fact]
    public void Another_fish_can_be_asked_for_until_the_strike()
    {
        var fight = FightPlayer.Cast(Straining).Until(MinigameStatus.WAIT_FOR_ACTION);
        fight.Give(new FightOrder.ChangeFish());
        fight.Until(MinigameStatus.WAIT_FOR_CATCH);
        fight.Give(new FightOrder.Hook(Slackening with { FishHp = 50 }));
        fight.Give(new FightOrder.FishLoaded());
        fight.Until(MinigameStatus.WAIT_FOR_ACTION);
        Assert.Equal(50, fight.Frame.FishMaxHp);

        fight.Give(FightOrder.Reel.Press);
        fight.Give(new FightOrder.ChangeFish());
        fight.Step();
        Assert.Equal(MinigameStatus.FIGHTING, fight.Frame.Status);
    }

    [Fact]
    public void Who_pulls_before_the_bite_frightens_the_fish_and_has_not_struck()
    {
        var tuning = new FightTuning { TimeToCatchMin = 2, TimeToCatchMax = 2 };
        var fight = FightPlayer.Cast(Slackening, tuning).Until(MinigameStatus.WAIT_FOR_CATCH);
        while (fight.Frame.StatusProgress < 0.8f)
            fight.Step();
        fight.Give(FightOrder.Reel.Press);
        fight.Step();
        Assert.Equal(1, fight.Frame.Frights);

        // It comes back, and the hand that is still held is no strike.
        fight.Until(MinigameStatus.WAIT_FOR_ACTION, steps: 90);
        for (var i = 0; i < 60; i++)
            fight.Step();
        Assert.Equal(MinigameStatus.WAIT_FOR_ACTION, fight.Frame.Status);

        // Pulling again and again costs a few seconds, never the fish.
        fight = FightPlayer.Cast(Slackening, tuning).Until(MinigameStatus.WAIT_FOR_CATCH);
        for (
            var i = 0;
            i < 8 * FightSimulation.StepsPerSecond && fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION;
            i++
        )
        {
            fight.Give(i % 20 < 10 ? FightOrder.Reel.Press : FightOrder.Reel.Release);
            fight.Step();
        }
        Assert.Equal(3, fight.Frame.Frights);
    }

    /// <summary>By pulling, or by having the sonar look on and stop again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_frightened_fish_comes_no_sooner_than_a_calm_one(bool isHeld)
    {
        Assert.InRange(StepsToBite(isFrightened: true), StepsToBite(isFrightened: false), 1000);

        int StepsToBite(bool isFrightened)
        {
            var tuning = new FightTuning { TimeToCatchMin = 3.4f, TimeToCatchMax = 3.4f };
            var fight = FightPlayer.Cast(Slackening, tuning).Until(MinigameStatus.WAIT_FOR_CATCH);
            while (fight.Frame.StatusProgress < 0.52f)
                fight.Step();
            if (isFrightened)
                fight.Give(FightOrder.Reel.Press);
            var steps = 0;
            for (; fight.Frame.Status == MinigameStatus.WAIT_FOR_CATCH; steps++)
            {
                if (isHeld && steps is 30 or 150)
                    fight.Give(new FightOrder.HoldBite(steps == 30));
                fight.Step();
            }
            return steps;
        }
    }
}
