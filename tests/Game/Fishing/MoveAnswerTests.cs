using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;
using static Tarnhook.Rules.Fight.FishMove;

namespace Tarnhook.Tests.Fishing;

/// <summary>Each move asks the hand for something of its own.</summary>
public class MoveAnswerTests
{
    /// <summary>It begins after two seconds.</summary>
    static AggressionPoint[] Chart(FishMove move)
    {
        var force = move is Run or Leap ? 1 : -1;
        var lasts = move is Run or Dive ? 2 : 0.8f;
        return [new(0, 0), new(2, 0), new(2.01f, force), new(2 + lasts, force), new(2.01f + lasts, 0), new(60, 0)];
    }

    /// <param name="pulls">whether the hand pulls, so many seconds after the beginning of the move</param>
    static (FightEvent? Verdict, FightFrame End) Play(FishMove move, Func<double, bool> pulls)
    {
        // The line bears everything: only the answer counts.
        var terms = new FightTerms
        {
            Aggression = Chart(move),
            LineBreakDuration = 60,
            Threads = 3,
        };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        FightEvent? verdict = null;
        fight.Happened += happened =>
        {
            if (happened.Kind is FightEventKind.MoveAnswered or FightEventKind.MoveMissed or FightEventKind.MoveDropped)
                verdict = verdict is null ? happened : throw new InvalidOperationException("a second verdict");
        };
        fight.Give(FightOrder.Reel.Press);
        for (var i = 0; i < 5 * FightSimulation.StepsPerSecond; i++)
        {
            fight.Step();
            fight.Give(pulls(fight.Frame.TimeInStatus - 2) ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        }
        return (verdict, fight.Frame);
    }

    public static readonly TheoryData<FishMove, Func<double, bool>, FightEventKind?> Answers = new()
    {
        { Run, _ => false, FightEventKind.MoveAnswered },
        { Run, _ => true, FightEventKind.MoveMissed },
        { Dive, _ => true, FightEventKind.MoveAnswered },
        { Dive, _ => false, FightEventKind.MoveMissed },
        { Leap, _ => false, FightEventKind.MoveAnswered },
        { Leap, time => time is > 0.3 and < 0.5, FightEventKind.MoveMissed },
        { Turn, time => time is > 0 and < 0.3, FightEventKind.MoveAnswered },
        // Let go only just before, as by whoever was holding.
        { Turn, time => time is < -0.08 or > 0, FightEventKind.MoveAnswered },
        // Drumming waits for no moment.
        { Turn, time => time * 6 % 1 is > 0.5 or (< 0 and > -0.5), FightEventKind.MoveMissed },
        // Held since long before, it is no pull.
        { Turn, _ => true, FightEventKind.MoveMissed },
        { Turn, _ => false, FightEventKind.MoveMissed },
        // Neither in time nor wrong.
        { Run, time => time < 0.35, null },
        // As by whoever keeps the bar and looks at nothing else.
        { Run, time => time * 2 % 1 > 0.8, FightEventKind.MoveDropped },
        { Dive, time => time * 2 % 1 < 0.8, FightEventKind.MoveDropped },
    };

    [Theory]
    [MemberData(nameof(Answers), DisableDiscoveryEnumeration = true)]
    public void A_move_is_answered_or_missed(FishMove move, Func<double, bool> pulls, FightEventKind? verdict) =>
        Assert.Equal(verdict, Play(move, pulls).Verdict?.Kind);

    [Fact]
    public void The_right_answer_takes_strength_and_the_wrong_one_gives_some_back()
    {
        var (right, wrong) = (Play(Dive, _ => true).End, Play(Dive, _ => false).End);
        var apart = wrong.FishHp - right.FishHp;
        Assert.Equal(10 * (MoveAnswer.Worth + MoveAnswer.Cost), apart, 3);
        Assert.True(right.ComboProgressFraction > wrong.ComboProgressFraction);
    }

    [Theory]
    // However well the tension is kept: the line bears everything here.
    [InlineData(3, "wrong wrong wrong", false)]
    [InlineData(3, "wrong wrong right wrong wrong right", true)]
    [InlineData(3, "wrong wrong late wrong late wrong", true)]
    [InlineData(3, "dropped dropped dropped dropped dropped dropped", true)]
    [InlineData(3, "dropped dropped dropped wrong", false)]
    [InlineData(0, "wrong wrong wrong wrong wrong wrong", true)]
    public void Moves_missed_in_a_row_tear_the_line(int threads, string answers, bool lasts)
    {
        string[] each = answers.Split(' ');
        // It dives every four seconds.
        AggressionPoint[] dives =
        [
            new(0, 0),
            .. Enumerable
                .Range(0, each.Length)
                .SelectMany(i =>
                    (AggressionPoint[])
                        [new(4 * i + 2, 0), new(4 * i + 2.01f, -1), new(4 * i + 4, -1), new(4 * i + 4.01f, 0)]
                ),
            new(60, 0),
        ];
        var terms = new FightTerms
        {
            Aggression = dives,
            LineBreakDuration = 60,
            FishHp = 1000,
            Threads = threads,
        };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        fight.Give(FightOrder.Reel.Press);
        for (var i = 0; i < 4 * each.Length * FightSimulation.StepsPerSecond; i++)
        {
            fight.Step();
            var (dive, into) = Math.DivRem((int)(fight.Frame.TimeInStatus * 1000), 4000);
            var holds = each[Math.Min(dive, each.Length - 1)] switch
            {
                "right" => into >= 1900,
                "late" => into >= 2400,
                "dropped" => into is >= 1900 and < 3000 or >= 3400,
                _ => false,
            };
            fight.Give(holds ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        }
        Assert.Equal(lasts, fight.Frame.Status == MinigameStatus.FIGHTING);
        Assert.Equal(!lasts, fight.Frame.IsTorn);
    }

    /// <summary>Who has done what it asked for is not told off for a slack line.</summary>
    [Fact]
    public void After_the_right_answer_the_line_is_at_its_best_for_a_moment()
    {
        var terms = new FightTerms { Aggression = Chart(Leap), LineBreakDuration = 60 };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        var answered = float.PositiveInfinity;
        fight.Happened += happened =>
        {
            if (happened.Kind == FightEventKind.MoveAnswered)
                answered = fight.Frame.TimeInStatus;
            Assert.False(happened.Kind == FightEventKind.TensionTooLow && fight.Frame.TimeInStatus >= answered);
        };
        fight.Give(FightOrder.Reel.Press);
        while (fight.Frame.TimeInStatus < 1 || fight.Frame.Status != MinigameStatus.FIGHTING)
            fight.Step();
        fight.Give(FightOrder.Reel.Release);
        while (fight.Frame.TimeInStatus < answered + .2f)
            fight.Step();
        Assert.InRange(fight.Frame.LineTensionMagnitude, 0, .05f);
        Assert.Equal(LineTensionState.NORMAL, fight.Frame.LineTensionState);
    }

    /// <summary>He has let go because he had to.</summary>
    [Fact]
    public void Nobody_who_is_praised_for_letting_go_reads_that_the_line_is_slack()
    {
        var terms = new FightTerms
        {
            Aggression = Chart(Leap),
            LineBreakDuration = 60,
            LineMax = 30,
        };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        float answered = 0,
            slack = 0;
        fight.Happened += happened =>
        {
            if (happened.Kind == FightEventKind.MoveAnswered)
                answered = fight.Frame.TimeInStatus;
            if (happened.Kind == FightEventKind.TensionTooLow && answered > 0)
                slack = fight.Frame.TimeInStatus;
        };
        fight.Give(FightOrder.Reel.Press);
        while (slack == 0 && fight.Frame.TimeInStatus < 8)
        {
            fight.Step();
            fight.Give(fight.Frame.TimeInStatus is > 1 and < 1.8f ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        }
        Assert.InRange(slack - answered, .8f, 4);
    }

    /// <summary>The line is tight as the dive ends, for he had to hold: the button says so, and nothing else does.</summary>
    [Fact]
    public void Who_is_praised_for_holding_is_told_to_let_go_without_a_reproach()
    {
        var terms = new FightTerms
        {
            Aggression = [new(0, 0), new(2, 0), new(2.01f, -1), new(3.4f, -1), new(4.1f, 0), new(60, 0)],
            LineMax = 45,
        };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        var isPraised = false;
        fight.Happened += happened => isPraised |= happened.Kind == FightEventKind.MoveAnswered;
        var hand = SlowHand.TakingWordsFor(.3);
        hand.Strike(fight);
        List<HandOrder> words = [];
        var isTight = false;
        for (fight.Step(); fight.Frame.TimeInStatus < 4.3f; fight.Step())
        {
            var now = fight.Frame;
            if (isPraised && (words.Count == 0 || words[^1] != now.Word))
                words.Add(now.Word);
            isTight |= isPraised && now.LineTensionMagnitude > .75f;
            Assert.False(isPraised && now.Warning != LineTensionState.NORMAL, $"{now.TimeInStatus} s");
            hand.Hold(fight);
        }
        Assert.True(isTight);
        Assert.Equal([HandOrder.Hold, HandOrder.LetGo], words);
    }

    /// <summary>Not while the ring still closes: whoever lets go before the fish runs has the line slack.</summary>
    [Theory]
    [InlineData(.25, .9)]
    [InlineData(.4, .8)]
    public void Who_does_at_once_what_the_button_says_lands_his_fish_on_a_thin_line(double reaction, double most)
    {
        const int Fish = 300;
        int landed = Enumerable.Range(1, Fish).Count(chart => Obey((ulong)chart, reaction) == MinigameResult.SUCCESS);
        Assert.InRange(landed, Fish * most, Fish);
    }

    /// <summary>
    /// He is told in time, also with slow hands. Whoever holds is told to let go before a turn, which wants a new pull.
    /// </summary>
    [Theory]
    [InlineData(Turn, .2)]
    [InlineData(Turn, .35)]
    [InlineData(Turn, .45)]
    [InlineData(Run, .65)]
    [InlineData(Leap, .65)]
    public void Who_only_holds_and_lets_go_as_the_button_says_meets_each_move(FishMove move, double reaction)
    {
        var terms = new FightTerms { Aggression = Chart(move), LineBreakDuration = 60 };
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        List<FightEventKind> heard = [];
        fight.Happened += happened => heard.Add(happened.Kind);
        new SlowHand(reaction, frame => frame.Order is not (HandOrder.LetGo or HandOrder.HandsOff)).Play(fight);
        Assert.Contains(FightEventKind.MoveAnswered, heard);
        Assert.DoesNotContain(FightEventKind.MoveMissed, heard);
    }

    /// <summary>Not even while the fish is not there yet: the line is tight just before a dive, and slack before a run.</summary>
    [Theory]
    [InlineData(.15)]
    [InlineData(.4)]
    public void Who_does_what_the_button_says_sees_the_float_in_the_good_zone(double reaction)
    {
        for (ulong chart = 1; chart < 100; chart++)
        {
            var fight = FightPlayer.Cast(FightPlayer.Terms(chart)).Until(MinigameStatus.WAIT_FOR_ACTION);
            var hand = SlowHand.Obeying(reaction);
            hand.Strike(fight);
            for (fight.Step(); fight.Frame.Status == MinigameStatus.FIGHTING; fight.Step())
            {
                var now = fight.Frame;
                var off = now.TensionOnScreen - now.ComboCenter;
                var calledBack = now.Order is HandOrder.LetGo or HandOrder.HandsOff ? off > 0 : off < 0;
                Assert.True(
                    calledBack || now.LineBreakProgress > 0 || Math.Abs(off) <= now.ComboSize / 2 + 1e-4f,
                    $"chart {chart}, {now.TimeInStatus} s: {now.Order} at {now.TensionOnScreen}"
                );
                hand.Hold(fight);
            }
        }
    }

    [Fact]
    public void The_button_says_hardly_anything_that_nobody_can_read()
    {
        var (words, gone) = (0, 0);
        for (ulong chart = 1; chart < 200; chart++)
        {
            var fight = FightPlayer.Cast(FightPlayer.Terms(chart)).Until(MinigameStatus.WAIT_FOR_ACTION);
            var hand = SlowHand.Obeying(.3);
            hand.Strike(fight);
            var (word, since) = (default(HandOrder), -1f);
            for (fight.Step(); fight.Frame.Status == MinigameStatus.FIGHTING; fight.Step())
            {
                var now = fight.Frame;
                if (now.Word != word)
                {
                    word = now.Word;
                    words++;
                    gone += now.TimeInStatus - since < .2f ? 1 : 0;
                    since = now.TimeInStatus;
                }
                hand.Hold(fight);
            }
        }
        Assert.InRange(gone, 0, words / 50);
    }

    /// <summary>The line went slack just before the fish runs, and off the reel is what the run asks for.</summary>
    [Theory]
    [InlineData(true, true)]
    // Who has only struck does not obey, but rests.
    [InlineData(false, false)]
    public void Nobody_loses_a_fish_by_letting_go_when_he_is_told_to(bool hasPulled, bool lasts)
    {
        var terms = new FightTerms
        {
            Aggression = Chart(Run),
            LineBreakDuration = .4f,
            LineMax = 30,
        };
        Assert.Equal(lasts, Lasts(terms, 3, time => hasPulled && time is > .5f and < 1.1f));
    }

    /// <summary>The hand was off the reel when the fish dives, and pulls again while the line is still slack.</summary>
    [Theory]
    [InlineData(1.5, 2.5, true)]
    // Only once the bar shows it.
    [InlineData(1.5, 2.9, false)]
    public void Nobody_loses_a_fish_that_he_is_bringing_back_as_he_was_told(double letsGo, double pulls, bool lasts)
    {
        var terms = new FightTerms
        {
            Aggression = Chart(Dive),
            LineBreakDuration = .4f,
            LineMax = 45,
        };
        Assert.Equal(lasts, Lasts(terms, 3, time => time >= .7f && (time <= letsGo || time >= pulls)));
    }

    /// <summary>The pull came late and is held on, for the fish dives next.</summary>
    [Fact]
    public void Nobody_loses_a_fish_by_holding_on_from_a_turn_to_a_dive()
    {
        var terms = new FightTerms
        {
            Aggression = [.. Chart(Turn).SkipLast(1), new(3.6f, 0), new(3.61f, -1), new(5.6f, -1), new(60, 0)],
            LineBreakDuration = .45f,
            LineMax = 45,
        };
        Assert.True(Lasts(terms, 4, time => time is > .5f and < 1.2f or > 2.25f));
    }

    /// <summary>The hand has let go late of a run, and stays off the reel for the leap that comes next.</summary>
    [Fact]
    public void Nobody_loses_a_fish_by_keeping_his_hands_off_as_he_is_told()
    {
        var terms = new FightTerms
        {
            Aggression = [.. Chart(Run).SkipLast(1), new(4.8f, 0), new(4.81f, 1), new(5.6f, 1), new(60, 0)],
            LineBreakDuration = .7f,
            LineMax = 45,
        };
        Assert.True(Lasts(terms, 5, time => time < 1.8f ? time * 5 % 1 < .5f : time < 2.35f));
    }

    /// <summary>Before a turn one is told to let go, and the pull comes late.</summary>
    [Fact]
    public void Nobody_loses_a_fish_by_letting_go_before_a_turn()
    {
        var terms = new FightTerms
        {
            Aggression = Chart(Turn),
            LineBreakDuration = .4f,
            LineMax = 45,
        };
        Assert.True(Lasts(terms, 3, time => time is > .5f and < 1.1f or > 2.3f));
    }

    /// <summary>Turns, one after another. Now and then it lets go just when it is told to, and takes that back at once.</summary>
    [Fact]
    public void The_line_does_not_wait_for_a_hand_that_only_ticks()
    {
        var turns = Enumerable.Range(0, 8).Select(i => 1 + 2.3f * i);
        var terms = new FightTerms
        {
            Aggression =
            [
                new(0, 0),
                .. turns.SelectMany(at =>
                    new AggressionPoint[] { new(at, 0), new(at + .01f, -1), new(at + .8f, -1), new(at + .81f, 0) }
                ),
                new(60, 0),
            ],
            FishHp = 5000,
            LineBreakDuration = .4f,
            LineMax = 45,
        };
        Assert.DoesNotContain(
            Enumerable.Range(0, 20),
            phase => Lasts(terms, 12, time => (time + phase / 20f) % 1 < .9f)
        );
    }

    /// <summary>Whether the fish is still on the line after so many seconds.</summary>
    /// <param name="pulls">When the hand is on the reel, in seconds since the strike.</param>
    static bool Lasts(FightTerms terms, int seconds, Func<float, bool> pulls)
    {
        var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
        fight.Give(FightOrder.Reel.Press);
        for (int i = 0; i < seconds * FightSimulation.StepsPerSecond && !fight.Frame.IsOver; i++)
        {
            fight.Step();
            fight.Give(pulls(fight.Frame.TimeInStatus) ? FightOrder.Reel.Press : FightOrder.Reel.Release);
        }
        return fight.Frame.Status == MinigameStatus.FIGHTING;
    }

    static MinigameResult Obey(ulong chart, double reaction)
    {
        var terms = FightPlayer.Terms(chart) with { LineMax = 30, LineBreakDuration = .5f, Damage = 5 };
        return SlowHand.Obeying(reaction).Play(FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION)).Result;
    }

    /// <summary>The server refuses a catch that comes sooner than it reckons.</summary>
    [Fact]
    public void Nobody_lands_a_fish_sooner_than_the_server_reckons()
    {
        for (ulong chart = 1; chart < 200; chart++)
        {
            var dice = new SeededDice(chart);
            var terms = FightPlayer.Terms(chart) with { Damage = dice.Between(3, 14), LineBreakDuration = 60 };
            var fight = FightPlayer.Cast(terms).Until(MinigameStatus.WAIT_FOR_ACTION);
            var end = SlowHand.Reading(0, dice, slips: 0).Play(fight);
            Assert.Equal(MinigameResult.SUCCESS, end.Result);
            var reckoned = FightLength.Seconds(
                terms.FishHp,
                terms.FirstStrikeDamage,
                terms.Damage,
                new(terms.Aggression)
            );
            Assert.True(FoughtFor(fight) >= reckoned - 0.02, $"chart {chart}");
        }
    }

    static double FoughtFor(FightSimulation fight) =>
        (fight.Frame.Step - fight.Recording.Orders.First(order => order.Order is FightOrder.Reel).Step)
        * FightSimulation.StepSeconds;
}
