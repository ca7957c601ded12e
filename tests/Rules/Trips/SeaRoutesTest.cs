using Tarnhook.Rules.Trips;

namespace Tarnhook.Rules.Tests.Trips;

public sealed class SeaRoutesTest
{
    const int Columns = 6;

    [Theory]
    [InlineData(2, 3, "3,3 2,2 1,2 1,3 3,2 2,4")]
    [InlineData(1, 3, "2,3 0,4 1,2 0,3 1,4 2,4")]
    public void Neighbours_follow_the_row_and_come_in_one_order(int row, int column, string expected) =>
        Assert.Equal(expected, string.Join(' ', Hexes.Around(row, column).Select(each => $"{each.Row},{each.Column}")));

    [Theory]
    [InlineData(0, 0, 1, 0, 1)]
    [InlineData(0, 0, 2, 1, 2)]
    [InlineData(3, 4, 3, 4, 0)]
    [InlineData(1, 0, 4, 5, 6)]
    public void Distance_counts_fields(int row, int column, int toRow, int toColumn, int expected) =>
        Assert.Equal(expected, Hexes.Distance((row, column), (toRow, toColumn)));

    /// <summary>From s to g; o is water, a dot land, x a goal that is not free.</summary>
    [Theory]
    [InlineData(2, "s o g . . .")]
    [InlineData(0, "s . g . . .")]
    [InlineData(1, "s o x . . .")]
    [InlineData(0, "s x . . . .")]
    [InlineData(4, "s . . g . .", " o o o . . .")]
    [InlineData(6, "s . o o g .", " o . o . . .", "o o o . . .")]
    public void The_shortest_way_leads_around_land(int fields, params string[] map)
    {
        var sea = string.Concat(map).Replace(" ", "");
        var way = new SeaRoutes(map.Length, Columns).Find(
            sea.IndexOf('s'),
            sea.IndexOfAny(['g', 'x']),
            field => sea[field] is 'o' or 's' or 'g'
        );
        Assert.Equal(fields, way.Count);
        for (int i = 1; i < way.Count; i++)
            Assert.True(new SeaRoutes(map.Length, Columns).AreNeighbours(way[i - 1], way[i]));
    }

    [Fact]
    public void Of_equal_priorities_always_the_same_field_comes_first()
    {
        var queue = new FieldPriorityQueue();
        foreach (var (field, priority) in ((int, int)[])[(1, 5), (2, 3), (3, 5), (4, 3), (5, 1)])
            queue.Enqueue(field, priority);
        Assert.Equal(5, queue.Peek().Field);
        Assert.Equal([5, 4, 2, 3, 1], Enumerable.Range(0, 5).Select(_ => queue.Dequeue().Field));
        Assert.Equal("Queue is empty.", Assert.Throws<InvalidOperationException>(() => queue.Dequeue()).Message);
    }
}
