using Tarnhook.Protocol;

namespace Tarnhook.Rules.Passes;

/// <summary>Where somebody stands on the bar of a pass.</summary>
/// <param name="Step">The one that comes next, from 1 on.</param>
/// <param name="Energy">What he has of it.</param>
/// <param name="Needed">What it takes in all; 0 when there is nothing more to reach.</param>
public readonly record struct PassStanding(int Step, int Energy, int Needed);

/// <summary>Reckons with the steps of a pass.</summary>
public static class PassBar
{
    extension(BattlePassProto pass)
    {
        /// <summary>The energy of each step, the lowest first.</summary>
        public IReadOnlyList<int> Steps =>
            [
                .. pass
                    .freeThresholds.Concat(pass.premiumThresholds)
                    .Select(threshold => threshold.pointsRequired)
                    .Where(points => points > 0)
                    .Distinct()
                    .Order(),
            ];

        public int LastStep => pass.Steps.LastOrDefault();

        /// <summary>Behind the last step energy goes into a prize that comes again and again.</summary>
        /// <param name="spent">What prizes have taken so far.</param>
        public PassStanding Standing(int energy, int spent)
        {
            var steps = pass.Steps;
            int reached = steps.Count(points => points <= energy);
            if (reached < steps.Count)
            {
                int before = reached == 0 ? 0 : steps[reached - 1];
                return new(reached + 1, energy - before, steps[reached] - before);
            }
            int prize = pass.bonusReward?.pointsRequired ?? 0;
            return new(steps.Count + 1, prize > 0 ? (energy - pass.LastStep - spent) % prize : 0, prize);
        }

        /// <summary>Prizes behind the last step that have been reached and not been taken.</summary>
        public int PrizesFor(int energy, int spent) =>
            pass.bonusReward is { pointsRequired: > 0 } prize
                ? Math.Max(0, energy - pass.LastStep - spent) / prize.pointsRequired
                : 0;
    }
}
