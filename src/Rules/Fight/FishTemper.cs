namespace Tarnhook.Rules.Fight;

/// <summary>Draws how a fish will fight: pulls of changing strength that mostly alternate between straining and slackening.</summary>
public static class FishTemper
{
    public const int Pulls = 6;

    /// <param name="dice">decides length and strength of each pull</param>
    /// <param name="strength">1 for a fish of ordinary temper; more pulls harder, never beyond full force</param>
    public static AggressionPoint[] Draw(SeededDice dice, float strength = 1)
    {
        var chart = new AggressionPoint[Pulls + 1];
        var time = 0f;
        for (var pull = 0; pull < Pulls; pull++)
        {
            time += dice.Between(1.2f, 2.4f);
            var force = Math.Min(1, dice.Between(0.3f, 1) * strength);
            // One pull in five goes the way the last one went, so the rhythm can't be learnt by heart.
            var strains = pull % 2 == 1 == dice.Chance(0.8);
            chart[pull + 1] = new(time, strains ? force : -force);
        }
        return chart;
    }
}
