using System.Numerics;
using Tarnhook.Debug;
using Tarnhook.Engine;

namespace Tarnhook.Tests.Debug;

public sealed class ReporterTests
{
    static KilnReporterLogFilterCriteria All(string typed = "", bool isCollapsed = false) =>
        new(true, true, true, typed, isCollapsed);

    static IEnumerable<string> Shown(KilnReporterLogger logger) => logger.Logs.Select(line => line.Condition);

    [Fact]
    public void The_log_keeps_the_last_lines_and_counts_what_is_said_again()
    {
        using var logger = new KilnReporterLogger { LogsLimit = 100 };
        for (int i = 0; i < 150; i++)
            EngineLog.Write(i % 3 == 0 ? LogKind.Warning : LogKind.Log, i % 2 == 0 ? "again" : $"line {i}");
        EngineLog.Write(LogKind.Log, "!-- of the panel itself");
        Assert.Empty(logger.Logs);
        logger.Drain(1, 60, 20);

        Assert.InRange(logger.Logs.Count, 80, 100);
        Assert.Equal("line 149", logger.Logs[^1].Condition);
        Assert.Equal(logger.Logs.Count, logger.Counts.Values.Sum());
        Assert.Equal(
            logger.Logs.Count(line => Again(line) && line.Level == LogKind.Warning),
            logger.Logs.First(line => Again(line) && line.Level == LogKind.Warning).Repeats.Count
        );

        // What is said as a warning, too, is not hidden behind the other line.
        logger.Filter(All(isCollapsed: true));
        Assert.Equal(2, logger.Logs.Count(Again));
        logger.Filter(All(isCollapsed: true) with { LogLevelEnabled = false });
        Assert.Single(logger.Logs, Again);
        logger.Filter(All("LINE 14"));
        Assert.Equal(["line 141", "line 143", "line 145", "line 147", "line 149"], Shown(logger));
        EngineLog.Write(LogKind.Log, "another line 1400");
        EngineLog.Write(LogKind.Log, "another one");
        logger.Drain(2, 60, 20);
        Assert.Equal("another line 1400", Shown(logger).Last());

        static bool Again(LogModel line) => line.Condition == "again";
    }

    [Theory]
    [InlineData(new float[] { 1, 2, 3, 4 }, 2, new[] { 1.5f, 3.5f })]
    [InlineData(new float[] { 0, 10 }, 3, new float[] { 0, 5, 10 })]
    [InlineData(new float[] { 7 }, 4, new float[] { 7, 7, 7, 7 })]
    [InlineData(new float[] { 1, 3, 3, 4, 5 }, 2, new float[] { 2, 4 })]
    [InlineData(new float[] { 1, 2 }, 2, new float[] { 1, 2 })]
    public void Values_become_as_many_as_a_graph_is_wide(float[] input, int count, float[] expected)
    {
        List<float> output = [9];
        Assert.False(DataResampler.Resample([], count, output));
        Assert.Equal([9], output);
        Assert.True(DataResampler.Resample(input, count, output));
        Assert.Equal(expected, output);
    }

    [Fact]
    public void A_list_of_any_length_has_only_the_rows_that_are_seen()
    {
        using var host = new Headless(800, 600);
        var screen = SceneTree.Top.Child();
        screen.Add(new Canvas());
        var area = screen.Scroll(At.Fill);
        var list = area.Node.Add(
            new LongList<Label>
            {
                Area = area,
                RowHeight = 30,
                FollowsEnd = true,
                MakeRow = content => content.Text(At.Top(30), new TextStyle()),
                Fill = (row, at) => row.Text = $"{at}",
            }
        );
        list.SetCount(100_000);
        host.Run(2);
        Assert.InRange(list.Rows.Count(), 20, 22);
        Assert.Contains("99999", Texts());

        area.Normalized = new(0, 1);
        host.Run(2);
        Assert.Contains("0", Texts());
        // Who reads stays where he is when others come; at the end he sees them.
        list.SetCount(100_010);
        host.Run(2);
        Assert.Contains("0", Texts());
        list.GoToEnd();
        list.SetCount(100_020);
        host.Run(2);
        Assert.Contains("100019", Texts());

        IEnumerable<string> Texts() => list.Rows.Select(row => row.Text);
    }

    [Theory]
    [InlineData(200, 1, true)]
    [InlineData(40, 1, false)]
    [InlineData(200, .5f, false)]
    public void A_large_circle_is_noticed(float radius, float turns, bool isNoticed)
    {
        using var host = new Headless(800, 600);
        var gesture = new KilnReporterGestureDetector();
        bool isFound = false;
        host.Press(new Vector2(400 + radius, 300));
        for (float angle = 0; angle < MathF.Tau * turns && !isFound; angle += .1f)
        {
            host.MoveTo(new Vector2(400, 300) + radius * new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
            isFound = gesture.Update();
        }
        host.Release();
        Assert.Equal(isNoticed, isFound || gesture.Update());
    }
}
