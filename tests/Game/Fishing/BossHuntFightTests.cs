using Tarnhook.Features.BossHunt;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules.Fight;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Fishing;

public sealed class BossHuntFightTests
{
    /// <summary>Rests for two seconds in the middle of the bar, then pulls for three towards its end.</summary>
    static readonly BossHuntFightTerms Boss = new()
    {
        Moves = [new(2, 0, .2f, .5f, .1f, .1f, .1f, .1f, 1.5), new(3, 1, .4f, .7f, .1f, .1f, .1f, .3f, .5)],
        FishHp = 100,
        Damage = 10,
        FirstStrikeDamage = 10,
    };

    static FightSimulation Strike(BossHuntFightTerms terms)
    {
        var fight = new FightSimulation(new FightSetup(new() { TimeToCatchMin = 0, TimeToCatchMax = 0 }, new(), 1));
        fight.Give(new FightOrder.Hook(terms));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        fight.Give(FightOrder.Reel.Press);
        fight.Step();
        fight.Give(FightOrder.Reel.Release);
        return fight;
    }

    static void Run(FightSimulation fight, double seconds)
    {
        while (fight.Frame.Status == MinigameStatus.FIGHTING && fight.Frame.TimeInStatus < seconds)
            fight.Step();
    }

    [Fact]
    public void One_move_blends_into_the_next_and_the_zones_with_it()
    {
        var fight = Strike(Boss with { Damage = 0 });
        Run(fight, 1);
        Assert.Equal(.6f, fight.Frame.ComboCenter, .01f);
        Assert.Equal(.3f, fight.Frame.ComboSize, .01f);
        Assert.Equal(.2f, fight.Frame.FailZones.Y, .01f);
    }

    [Theory]
    [InlineData(0, FishMove.Rest)]
    // One sees it run, and lets go: that alone takes nothing from it.
    [InlineData(1, FishMove.Run)]
    public void A_boss_that_is_only_hurt_in_the_zone_keeps_its_strength_elsewhere(float force, FishMove told)
    {
        var move = new BossHuntBossMoveContentModel(60, force, 0, .1f, 0, 0, 0, 0, 1);
        var fight = Strike(Boss with { Moves = [move], OnlyTakeDamageInComboZone = true });
        Run(fight, 3);
        Assert.Equal(90, fight.Frame.FishHp, .01f);
        Assert.Equal(told, fight.Frame.Told);
    }

    /// <summary>A fish in the air is none that runs, and for both the hand is off the reel.</summary>
    [Fact]
    public void A_boss_that_leaps_is_said_to_leap_until_it_is_back_in_the_water()
    {
        var calm = new BossHuntBossMoveContentModel(2, 0, .4f, .5f, 0, 0, 0, 0, 9);
        var away = calm with { Duration = 8, Force = .7f, ComboZoneCenter = .4f };
        var fight = Strike(Boss with { Moves = [calm, away], Damage = 0, OnlyTakeDamageInComboZone = true });
        var hand = SlowHand.TakingWordsFor(.3);
        List<(FishMove, HandOrder)> told = [];
        fight.Happened += happened =>
        {
            if (happened.Kind == FightEventKind.Leap)
                told.Clear();
        };
        while (fight.Frame.TimeInStatus < 3.5f)
        {
            hand.Hold(fight);
            fight.Step();
            if (told.LastOrDefault() != (fight.Frame.Told, fight.Frame.Order))
                told.Add((fight.Frame.Told, fight.Frame.Order));
        }
        Assert.Equal([(FishMove.Leap, HandOrder.LetGo), (FishMove.Run, HandOrder.LetGo)], told);
    }

    [Fact]
    public void Nobody_is_called_to_and_fro_while_a_boss_is_mad()
    {
        const int Seconds = 10;
        var sets = ShippedContent.Read().movementSetTable.FindAll(set => set.id!.EndsWith(".first"));
        Assert.NotEmpty(sets);
        foreach (var set in sets)
        {
            // Then the line bears it for another time than before.
            var usual = set.movements[0].failureTimeInFailZone;
            var mad = set.movements.FindAll(move => move.failureTimeInFailZone != usual);
            var fight = Strike(
                Boss with
                {
                    Moves = mad.ConvertAll(move => new BossHuntBossMoveContentModel(move)),
                    FishHp = 10000,
                    OnlyTakeDamageInComboZone = true,
                }
            );
            var hand = SlowHand.TakingWordsFor(.2);
            var (word, words) = (fight.Frame.Word, 0);
            for (; fight.Frame is { Status: MinigameStatus.FIGHTING, TimeInStatus: < Seconds }; fight.Step())
            {
                words += fight.Frame.Word != word ? 1 : 0;
                word = fight.Frame.Word;
                hand.Hold(fight);
            }
            Assert.Equal(MinigameStatus.FIGHTING, fight.Frame.Status);
            Assert.InRange(words, 4, Seconds);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_holds_on_is_called_before_the_line_strains(bool onlyInZone)
    {
        var calm = new BossHuntBossMoveContentModel(60, 0, .4f, .5f, 0, 0, -9, .05f, 9);
        var fight = Strike(Boss with { Moves = [calm], Damage = 0, OnlyTakeDamageInComboZone = onlyInZone });
        Run(fight, 2);
        fight.Give(FightOrder.Reel.Press);
        while (fight.Frame is { Order: not HandOrder.LetGo, TimeInStatus: < 5 })
            fight.Step();
        Assert.Equal((HandOrder.LetGo, LineTensionState.NORMAL), (fight.Frame.Order, fight.Frame.LineTensionState));
    }

    /// <summary>Beside the zone the multiplier fades, and with it what it has brought.</summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(0, -1)]
    public void A_combo_grows_in_the_zone_and_drains_beside_it(float size, int way)
    {
        var kept = new BossHuntBossMoveContentModel(2, 0, 2, .5f, .1f, .02f, 0, 0, 9);
        var next = kept with { ComboZoneSize = size, ComboZoneCenter = size > 0 ? .5f : 5 };
        var fight = Strike(Boss with { Moves = [kept, next], FishHp = 1000 });
        Run(fight, 1.5);
        var before = fight.Frame.ComboProgressFraction;
        Run(fight, 2);
        Assert.Equal(way, Math.Sign(fight.Frame.ComboProgressFraction - before));
    }

    [Fact]
    public void What_a_hit_has_taken_is_told_as_soon_as_the_line_leaves_the_zone()
    {
        var kept = new BossHuntBossMoveContentModel(2, 0, 2, .5f, .1f, .1f, 0, 0, 9);
        var fight = Strike(Boss with { Moves = [kept, kept with { ComboZoneSize = -2 }], FishHp = 1000 });
        bool isLeft = false,
            isTold = false;
        fight.Happened += told =>
        {
            isLeft |= told.Kind == FightEventKind.ComboLeft;
            isTold = told.Kind == FightEventKind.Damage;
        };
        while (!isLeft)
            fight.Step();
        Assert.True(isTold);
    }

    [Fact]
    public void A_combo_that_is_more_than_full_looks_as_the_boss_wants_it()
    {
        var kept = new BossHuntBossMoveContentModel(60, 0, 2, .5f, 5, .1f, 0, 0, 9);
        var fight = Strike(
            Boss with
            {
                Moves = [kept],
                FishHp = 10000,
                MaxComboFraction = 2,
                ComboRanges = [new(1, 0, 0, new(1, 2, 3, 4)), new(1.5f, 0, 0, new(5, 6, 7, 8))],
            }
        );
        while (fight.Frame.ComboProgressFraction < 1.9f)
            fight.Step();
        fight.Step();
        Assert.Equal(new(5, 6, 7, 8), fight.Frame.ComboColor);
    }

    [Fact]
    public void A_line_that_breaks_wins_over_the_last_hit()
    {
        var tight = new BossHuntBossMoveContentModel(60, 1, 0, .5f, 0, 0, 0, 1, 2);
        // Beaten after two seconds, when the line has just had enough.
        var fight = Strike(Boss with { Moves = [tight], FishHp = 30, FirstStrikeDamage = 10 });
        Run(fight, 5);
        Assert.Equal(MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH, fight.Frame.Result);
    }
}
