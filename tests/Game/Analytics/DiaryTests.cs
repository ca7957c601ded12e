/*
 * Checks that the diary writes only with consent, keeps a limited number of pages, survives many
 * writers and stays in place when other files move. Each test gets a temporary home through
 * Files.Use; as that and the diary are static, Diary.Forget is called both before and after a
 * test. Results are read back from the disk: Lines parses the pages in the order of their names,
 * and Events takes the event names from them.
 */
using System.Text.Json;
using Tarnhook.Analytics;

namespace Tarnhook.Tests.Analytics;

/// <summary>Who has agreed has a diary on his machine, and nobody else.</summary>
public sealed class DiaryTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("tarnhook-diary").FullName;

    public DiaryTests()
    {
        Files.Use(home);
        Diary.Forget();
    }

    public void Dispose()
    {
        Diary.Forget();
        Directory.Delete(home, recursive: true);
    }

    /// <summary>
    /// Reads the disk anew at each use. A missing folder counts as no lines, so a test can ask
    /// before anything has been written. A line that is not whole JSON makes the parsing throw.
    /// </summary>
    static List<JsonElement> Lines =>
        Directory.Exists(Diary.Folder)
            ?
            [
                .. Directory
                    .GetFiles(Diary.Folder)
                    .Order()
                    .SelectMany(page =>
                    {
                        // Others can read it while it is written.
                        using var file = new StreamReader(
                            new FileStream(page, FileMode.Open, FileAccess.Read, FileShare.ReadWrite)
                        );
                        return file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
                    })
                    .Select(line => JsonDocument.Parse(line).RootElement),
            ]
            : [];

    static IEnumerable<string?> Events => Lines.Select(line => line.GetProperty("event").GetString());

    [Fact]
    public void Nothing_is_written_before_the_player_agrees_nor_after_he_has_changed_his_mind()
    {
        Diary.Write("before");
        Assert.Empty(Lines);
        Diary.HasAgreed = true;
        Reporting.LogEvent("window_open", new("name", "the \"shop\""), new("time", LongValue: 5));
        Diary.HasAgreed = false;
        Diary.Write("after");
        // The diary puts "run" ahead of the first event by itself, so "window_open" stands at
        // index 1. Neither "before" nor "after" was kept for later.
        Assert.Equal(["run", "window_open"], Events);
        var line = Lines[1];
        // The name holds quotation marks, which come back only if they were escaped in the JSON.
        Assert.Equal(("the \"shop\"", 5), (line.GetProperty("name").GetString(), line.GetProperty("time").GetInt32()));
    }

    [Fact]
    public void Only_the_last_runs_are_kept()
    {
        Diary.HasAgreed = true;
        Directory.CreateDirectory(Diary.Folder);
        // Makes twenty pages, 10 to 29. The write below adds one of its own, and ten remain: the
        // new one and the nine from 21 to 29.
        for (int old = 10; old < 30; old++)
            File.WriteAllText(Path.Combine(Diary.Folder, $"2020-01-{old}.jsonl"), "");
        Diary.Write("now");
        var pages = Directory.GetFiles(Diary.Folder).Order().ToList();
        Assert.Equal((10, "2020-01-21.jsonl"), (pages.Count, Path.GetFileName(pages[0])));
    }

    [Fact]
    public void Many_threads_write_whole_lines()
    {
        Diary.HasAgreed = true;
        Parallel.For(0, 200, i => Diary.Write("line", [new("number", i)]));
        // Lines torn by another thread would fail to parse or be missing from the count. The name
        // filter leaves out the "run" line.
        Assert.Equal(200, Events.Count(name => name == "line"));
    }

    [Fact]
    public void Notes_stay_when_everything_else_moves_for_a_trial()
    {
        var notes = Diary.Folder;
        var trial = Directory.CreateTempSubdirectory("tarnhook-trial").FullName;
        Files.Use(trial, leaveNotes: true);
        Assert.Equal(notes, Diary.Folder);
        Assert.StartsWith(trial, Files.Private);
        // The static path goes back to the home before the trial directory is deleted, so that it
        // does not point to a folder that is gone.
        Files.Use(home);
        Directory.Delete(trial, recursive: true);
    }
}
