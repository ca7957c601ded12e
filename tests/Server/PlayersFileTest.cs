namespace Tarnhook.Server.Tests;

public sealed class PlayersFileTest : IDisposable
{
    private readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void TwoServersDoNotShareTheirPlayers()
    {
        Assert.Throws<IOException>(() => LocalServer.Start(played.Folder, PlayedServer.Content));
        Assert.Equal(played.Server.Port, LocalServer.FindPort(played.Folder));
    }

    [Fact]
    public void ABrokenFileIsSetAsideAndTheGameGoesOn()
    {
        using (var client = played.Connect())
            client.LogIn("anna");
        played.Server.Dispose();
        File.WriteAllText(Path.Combine(played.Folder, "players.db"), new string('?', 5000));
        played.Restart();
        using var later = played.Connect();
        Assert.Equal(1, later.LogIn("anna").playerInfo!.generalInfo!.level);
        Assert.True(File.Exists(Path.Combine(played.Folder, "players.db.broken")));
        Assert.Contains(played.Log, line => line.Contains("unreadable"));
    }
}
