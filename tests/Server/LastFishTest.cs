using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>The game that was started first has the server for all others on this machine, and may be closed first.</summary>
public sealed class LastFishTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public async Task A_server_goes_at_once_unless_somebody_has_a_fish_on_the_hook()
    {
        var soon = TimeSpan.FromSeconds(5);
        played.Server.LetLand();
        Task leaving;
        using (var client = played.LogIn())
        {
            played.Server.LetLand();
            client.Ask<StartFishingReply>(new StartFishingRequest());
            leaving = Task.Run(played.Server.LetLand, TestContext.Current.CancellationToken);
            await Task.Delay(500, TestContext.Current.CancellationToken);
            Assert.False(leaving.IsCompleted);
        }
        // He has gone himself.
        await leaving.WaitAsync(soon, TestContext.Current.CancellationToken);
    }
}
