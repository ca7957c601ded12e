using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Tests.Fishing;

/// <summary>A fight with everything around it answering at once, and somebody at the reel.</summary>
internal static class FightPlayer
{
    public static readonly FightTuning Brisk = new()
    {
        TimeToCatchMin = 0.1f,
        TimeToCatchMax = 0.2f,
        SureHook = 0,
    };
    public static readonly FightStaging Near = new()
    {
        ThrowTime = 0.1f,
        SplashTime = 0.05f,
        PullOutTime = 0.1f,
    };

    public static FightTerms Terms(ulong chart) => new() { Aggression = FishTemper.Draw(new SeededDice(chart)) };

    public static FightSimulation Cast(FightTerms? terms = null, FightTuning? tuning = null, ulong seed = 1)
    {
        var fight = new FightSimulation(new FightSetup(tuning ?? Brisk, Near, seed));
        if (terms is not null)
        {
            fight.Give(new FightOrder.Hook(terms));
            fight.Give(new FightOrder.FishLoaded());
        }
        return fight;
    }

    public static FightSimulation Until(this FightSimulation fight, MinigameStatus status, int steps = 6000)
    {
        for (var i = 0; i < steps && fight.Frame.Status != status && !fight.Frame.IsOver; i++)
            fight.Step();
        Assert.Equal(status, fight.Frame.Status);
        return fight;
    }

    /// <summary>Plays from the bite to the result: presses or releases by the tension as it was a reaction ago.</summary>
    public static FightFrame Play(this FightSimulation fight, double reaction, Func<float, bool> wantsToPull)
    {
        fight.Until(MinigameStatus.WAIT_FOR_ACTION);
        // Nobody strikes at once who is not waiting for it.
        for (var i = 0; i < 40; i++)
            fight.Step();
        return new SlowHand(reaction, wantsToPull).Play(fight);
    }
}
