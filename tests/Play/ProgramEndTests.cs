using System.Diagnostics;
using Tarnhook.Server;

namespace Tarnhook.Tests.Play;

/// <summary>The program itself, in a process of its own, asked to end by the system.</summary>
[Trait("Needs", "Display")]
[Trait("Speed", "Slow")]
public sealed class ProgramEndTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("tarnhook-ends-").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    /// <summary>The terminal is quiet; the file has everything.</summary>
    bool HasLogged(string what) =>
        Directory
            .GetFiles(home, "LogFile_*.log", SearchOption.AllDirectories)
            .Any(log =>
            {
                using var reader = new StreamReader(
                    File.Open(log, FileMode.Open, FileAccess.Read, FileShare.ReadWrite)
                );
                return reader.ReadToEnd().Contains(what);
            });

    [Theory]
    [InlineData("TERM")]
    [InlineData("INT")]
    [InlineData("HUP")]
    public async Task An_ended_program_leaves_only_the_player_behind(string signal)
    {
        string temporary = Directory.CreateDirectory(Path.Combine(home, "tmp")).FullName;
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tarnhook.dll")])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment =
            {
                ["XDG_DATA_HOME"] = home,
                ["XDG_CONFIG_HOME"] = home,
                ["TMPDIR"] = temporary,
                // Where the system has none, its sound library makes a folder of its own among the temporary files.
                ["XDG_RUNTIME_DIR"] = Directory.CreateDirectory(Path.Combine(home, "run")).FullName,
            },
        };
        using var program = Process.Start(start)!;
        var errors = program.StandardError.ReadToEndAsync();
        try
        {
            var rest = program.StandardOutput.ReadToEndAsync();
            while (!HasLogged("MainscreenLoaded"))
            {
                Assert.False(program.HasExited, "The main screen never came.");
                await Task.Delay(100);
            }
            string server = Path.GetDirectoryName(
                Assert.Single(Directory.GetFiles(home, "port", SearchOption.AllDirectories))
            )!;

            using var kill = Process.Start("kill", ["-" + signal, $"{program.Id}"]);
            using var patience = new CancellationTokenSource(TimeSpan.FromMinutes(2));
            await program.WaitForExitAsync(patience.Token);

            Assert.Equal(0, program.ExitCode);
            Assert.DoesNotContain("Exception", await rest + await errors);
            Assert.Null(LocalServer.FindPort(server));
            Assert.Equal(
                ["players.db", "players.db.lock", "players.db.spare"],
                Directory.GetFiles(server).Select(Path.GetFileName).Order()
            );
            Assert.Empty(Directory.GetFileSystemEntries(temporary));
        }
        finally
        {
            if (!program.HasExited)
                program.Kill();
        }
    }
}
