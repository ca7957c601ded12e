namespace Tarnhook.Tests.Core;

public sealed class RunWatchTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-run-").FullName;
    readonly Headless engine = new();
    readonly List<string> log = [];

    public RunWatchTests()
    {
        Files.Use(folder);
        EngineLog.Line += Hear;
    }

    public void Dispose()
    {
        EngineLog.Line -= Hear;
        engine.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Hear(LogKind kind, string line, string from) => log.Add(line);

    [Fact]
    public void The_log_tells_when_the_game_stands_still_and_when_it_goes_on()
    {
        using var watch = RunWatch.Begin()!;
        engine.Run();
        for (var second = 0; second < 7; second++)
            watch.Look();
        Assert.Contains("stood still for 5 s", Assert.Single(log));
        engine.Run();
        watch.Look();
        Assert.Contains("goes on after", log[1]);
    }

    [Fact]
    public void The_next_run_tells_of_one_that_has_ended_without_a_word()
    {
        RunWatch.Begin()!.Dispose();
        RunWatch.Begin()!.Dispose();
        Assert.Empty(log);
        Files.Write(Path.Combine(Files.Private, "running"), "2147483647"u8);
        RunWatch.Begin()!.Dispose();
        Assert.Contains("ended without a word", Assert.Single(log));
    }
}
