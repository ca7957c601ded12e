namespace Tarnhook.Framework.Tests.Common;

public sealed class ModelSyncTests
{
    sealed class Member(int id)
    {
        public int Id => id;
        public int Updates;

        public override string ToString() => $"{id}x{Updates}";
    }

    static string Text<T>(IEnumerable<T> all) => string.Join(" ", all);

    [Fact]
    public void Models_follow_the_records_of_the_server()
    {
        List<Member> models = [new(1), new(2), new(3)];
        Helper.SynchronizeModelsAndProtos(
            models,
            (int[])[2, 4],
            static (m, id) => m.Id == id,
            static id => new Member(id),
            static (m, _) => m.Updates++
        );
        Assert.Equal("2x1 4x1", Text(models));

        var byId = models.ToDictionary(m => m.Id);
        Helper.UpdateModelsWithProtos(byId, [4, 5], id => id, id => new(id), static (m, _) => m.Updates++);
        Assert.Equal("2x1 4x2 5x0", Text(byId.Values));
    }

    [Theory]
    [InlineData(true, "3x0 2x1 3x0")]
    [InlineData(false, "1x0 2x1 3x1")]
    public void A_list_follows_its_source(bool clearNotExisting, string expected)
    {
        List<Member>? models = [new(1), new(2)];
        Helper.InitList(
            [3, 2, 3],
            ref models,
            clearNotExisting,
            static (id, m) => m.Id == id,
            static id => new Member(id),
            static (m, _) => m.Updates++
        );
        Assert.Equal(expected, Text(models!));
    }

    [Fact]
    public void Equal_scores_share_a_place()
    {
        var places = new List<string>();
        Helper.CreateSortedRanking(
            [("a", 10), ("b", 30), ("c", 30), ("d", 20)],
            places,
            static p => p.Item2,
            static (p, place) => p.Item1 + place
        );
        Assert.Equal("b1 c1 d2 a3", Text(places));
    }

    [Fact]
    public void The_first_of_two_equal_keys_counts()
    {
        (string? Key, int Value)[] source = [("a", 1), (null, 2), ("b", 3), ("a", 4)];
        Assert.Equal("[a, 1] [b, 3]", Text(source.ToDictionarySafe(s => s.Key, s => s.Value)));
    }

    [Fact]
    public void Cursors_step_within_their_ends()
    {
        var numbers = new IntLinearSequenceBiDirectionalEnumerator(10, 5, 3);
        Assert.Throws<ArgumentException>(() => numbers.Current);
        var seen = new List<int>();
        while (numbers.MoveNext())
            seen.Add(numbers.Current);
        Assert.Equal(20, numbers.Current);
        while (numbers.MovePrevious())
            seen.Add(numbers.Current);
        Assert.Equal("10 15 20 15 10", Text(seen));

        var letters = new ArrayEnumerator<string>(["a", "b", "c"], reverse: true);
        var backwards = "";
        while (letters.MoveNext())
            backwards += letters.Current;
        Assert.Equal("cba", backwards);
    }
}
