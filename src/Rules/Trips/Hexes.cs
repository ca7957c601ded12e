namespace Tarnhook.Rules.Trips;

/// <summary>
/// The fields of a sea: rows of hexagons that stand on a corner, the odd rows half a field further to the right. Whatever
/// border is put around a map, its rows stay odd or even as long as the border is even.
/// </summary>
public static class Hexes
{
    /// <summary>To the six fields around one, always in the same order: it decides between ways of the same length.</summary>
    static readonly (int Rows, int Columns)[][] steps =
    [
        [(1, 0), (0, -1), (-1, -1), (-1, 0), (1, -1), (0, 1)],
        [(1, 0), (-1, 1), (0, -1), (-1, 0), (0, 1), (1, 1)],
    ];

    /// <summary>Those around a field, also such as lie outside of the map.</summary>
    public static IEnumerable<(int Row, int Column)> Around(int row, int column) =>
        steps[row & 1].Select(step => (row + step.Rows, column + step.Columns));

    /// <summary>Fields from one to the other as the gull flies.</summary>
    public static int Distance((int Row, int Column) from, (int Row, int Column) to)
    {
        int down = from.Row - to.Row,
            along = Slanted(from) - Slanted(to);
        return (Math.Abs(along) + Math.Abs(along + down) + Math.Abs(down)) / 2;
    }

    /// <summary>The column, counted along a slanting line that no odd row shifts.</summary>
    static int Slanted((int Row, int Column) field) => field.Column - (field.Row >> 1);
}
