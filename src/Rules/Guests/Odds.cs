using Tarnhook.Protocol;

namespace Tarnhook.Rules.Guests;

/// <summary>
/// How often chance gives what, in the games of the guests. The server draws by these weights and the game shows them to
/// whoever asks, so that nobody is told other chances than he has.
/// </summary>
public static class Odds
{
    /// <summary>The weight of a field of a wheel. It may differ until its chain has been spun so many times.</summary>
    public static int Weight(FieldProto field, int spins) =>
        field
            .weightModificators.FindLast(each =>
                each.spinRange is { } range && spins >= range.min && spins <= range.max
            )
            ?.weight
        ?? field.weight;

    /// <summary>What a chain of wheels brings for certain. The older form has one number of spins for all of it.</summary>
    public static List<GuaranteedRewardProto> SureOf(FortuneWheelProto chain) =>
        chain is { guaranteedRewards.Count: 0, guaranteedReward: { } older }
            ?
            [
                .. older
                    .rewards.Take(older.loop ? 1 : older.rewards.Count)
                    .Select(reward => new GuaranteedRewardProto
                    {
                        reward = reward,
                        spins = older.spins,
                        minimalSpinsNeeded = older.spins,
                        loop = older.loop,
                    }),
            ]
            : chain.guaranteedRewards;

    public static int Weight(SlotMachineOutcomeProto outcome) => outcome.drawWeight;

    /// <summary>The weight of an open field of a bingo card, of which so many are marked.</summary>
    public static int Weight(BingoCardMatrixFieldProto field, int marked) =>
        (int?)
            field
                .weightModificators.FindLast(each =>
                    each.spinRange is { } range && marked >= range.min && marked <= range.max
                )
                ?.weight
        ?? field.weight;

    /// <summary>What the weights mean: parts of 1.</summary>
    public static double[] Shares(params IReadOnlyCollection<int> weights)
    {
        double all = Math.Max(1, weights.Sum(weight => (double)Math.Max(0, weight)));
        return [.. weights.Select(weight => Math.Max(0, weight) / all)];
    }
}
