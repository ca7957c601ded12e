using Tarnhook.Protocol;

namespace Tarnhook.Rules.Guests;

/// <summary>A row, a column or a diagonal of a bingo card, and what it pays when all its fields are marked.</summary>
public sealed record BingoLine(BingoCardSpecialRewardProto Reward, IReadOnlyList<string> Fields)
{
    public bool IsFull(IReadOnlySet<string> marked) => Fields.All(marked.Contains);
}

/// <summary>The lines of the square cards.</summary>
public static class BingoLines
{
    /// <summary>Rows, columns, then the diagonals.</summary>
    public static IEnumerable<BingoLine> Of(BingoCardProto card)
    {
        int size = card.rowRewards.Count;
        for (int row = 0; row < size; row++)
            yield return Line(card.rowRewards[row], i => row * size + i);
        for (int column = 0; column < size; column++)
            yield return Line(card.columnRewards[column], i => i * size + column);
        yield return Line(card.ascendingDiagonalReward!, i => (size - 1 - i) * size + i);
        yield return Line(card.descendingDiagonalReward!, i => i * size + i);

        BingoLine Line(BingoCardSpecialRewardProto reward, Func<int, int> field) =>
            new(reward, [.. Enumerable.Range(0, size).Select(i => card.fields[field(i)].id)]);
    }

    /// <summary>The open field that a joker marks: where the fullest line lacks the least.</summary>
    public static BingoCardMatrixFieldProto Best(
        BingoCardProto card,
        IReadOnlySet<string> marked,
        IReadOnlyCollection<BingoCardMatrixFieldProto> open
    )
    {
        var lines = Of(card).ToList();
        return open.MaxBy(field =>
            lines
                .Where(line => line.Fields.Contains(field.id))
                .Sum(line => Math.Pow(8, line.Fields.Count(marked.Contains)))
        )!;
    }
}
