using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Tests.Fishing;

/// <summary>A fight depends on its seed and its orders alone.</summary>
public class FightReplayTests
{
    static (FightRecording Recording, List<FightFrame> Frames, List<FightEvent> Events) Record()
    {
        var fight = FightPlayer.Cast(FightPlayer.Terms(7), seed: 99);
        var (frames, events) = (new List<FightFrame> { fight.Frame }, new List<FightEvent>());
        fight.Happened += events.Add;
        void Step()
        {
            fight.Step();
            frames.Add(fight.Frame);
        }

        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            Step();
        fight.Give(FightOrder.Reel.Press);
        while (fight.Frame.Result == MinigameResult.NONE)
        {
            if (fight.Frame.Step % 11 == 0)
                fight.Give(fight.Frame.LineTension < 0.55f ? FightOrder.Reel.Press : FightOrder.Reel.Release);
            Step();
        }
        fight.Give(new FightOrder.Answer(true));
        while (fight.Frame.Status != MinigameStatus.FINISHED)
            Step();
        fight.Give(new FightOrder.CloseOutcome());
        Step();
        return (fight.Recording, frames, events);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_recorded_fight_runs_the_same_at_any_frame_rate(int framesPerSecond)
    {
        var (recording, frames, events) = Record();
        var replay = new FightSimulation(recording);
        var seen = new List<FightEvent>();
        replay.Happened += seen.Add;
        var clock = new FightClock(replay);
        for (var frame = 1; !replay.Frame.IsOver; frame++)
        {
            clock.Advance(frame % 50 == 0 ? 5 : 1.0 / framesPerSecond);
            Assert.Equal(frames[replay.Frame.Step], replay.Frame);
        }
        Assert.Equal(MinigameStatus.END, replay.Frame.Status);
        Assert.Equal(MinigameResult.SUCCESS, replay.Frame.Result);
        Assert.Equal(events, seen);
    }

    [Fact]
    public void A_stall_or_a_pause_costs_the_player_nothing()
    {
        var fight = FightPlayer.Cast(FightPlayer.Terms(7)).Until(MinigameStatus.WAIT_FOR_ACTION);
        var clock = new FightClock(fight);
        var step = fight.Frame.Step;
        clock.Advance(5);
        Assert.InRange(fight.Frame.Step - step, 1, 6);

        clock.IsPaused = true;
        step = fight.Frame.Step;
        clock.Advance(1);
        Assert.Equal(step, fight.Frame.Step);
    }
}
