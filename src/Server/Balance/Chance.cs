using Tarnhook.Protocol;
using Tarnhook.Rules;

namespace Tarnhook.Server.Balance;

/// <summary>The ways in which the server leaves things to chance.</summary>
static class Chance
{
    extension(SeededDice dice)
    {
        /// <summary>Around 0, mostly within 1 to either side.</summary>
        public float Normal() =>
            (float)(Math.Sqrt(-2 * Math.Log(1 - dice.Fraction())) * Math.Cos(2 * Math.PI * dice.Fraction()));

        /// <summary>A whole number between both ends, which count; 0 where the design has none.</summary>
        public int In(MinMaxProto? range) =>
            range is null ? 0 : (int)range.min + dice.Below((int)(range.max - range.min) + 1);

        /// <summary>One of them, each as often as its weight says; none when nothing has a weight.</summary>
        public T? Pick<T>(IReadOnlyCollection<T> from, Func<T, double> weight)
        {
            double at = dice.Fraction() * from.Sum(each => Math.Max(0, weight(each)));
            T? last = default;
            foreach (var each in from)
            {
                if (weight(each) <= 0)
                    continue;
                last = each;
                at -= weight(each);
                if (at < 0)
                    break;
            }
            return last;
        }
    }
}
