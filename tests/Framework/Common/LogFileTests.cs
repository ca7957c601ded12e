namespace Tarnhook.Framework.Tests.Common;

public sealed class LogFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-log-").FullName;

    public LogFileTests() => Files.Use(folder);

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_run_has_a_file_of_its_own_and_those_before_the_last_five_go()
    {
        Directory.CreateDirectory(FileLogProcessor.LogDirectory);
        for (var i = 1; i <= 7; i++)
        {
            var old = Path.Combine(FileLogProcessor.LogDirectory, $"LogFile_{i}.log");
            File.WriteAllText(old, "");
            File.SetLastWriteTimeUtc(old, DateTime.UtcNow.AddDays(-i));
        }
        using var log = new FileLogProcessor();
        ((ILogProcessor)log).Log(LogLevel.Exception, "It broke");
        Assert.True(SpinWait.SpinUntil(() => FileLogProcessor.LogFilePaths.Count() == 6, 60_000));
        Assert.DoesNotContain(FileLogProcessor.LogFilePaths, path => path.EndsWith("_6.log"));
        log.Dispose();
        Assert.Matches(@"^E/\[..:..:..\] It broke\s*$", File.ReadAllText(log.LogFilePath));
    }

    [Fact]
    public void Where_no_log_can_be_written_the_game_starts_without()
    {
        File.WriteAllText(FileLogProcessor.LogDirectory, "not a folder");
        FileLogProcessor.Begin();
        Assert.Empty(FileLogProcessor.LogFilePaths);
    }
}
