using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>The game that was started first has the server for all others on this machine, and may be closed first.</summary>
public sealed class LastFishTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    Task Leave(int pause = 100) => Task.Run(() => played.Server.LetLand(pause), TestContext.Current.CancellationToken);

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
            leaving = Leave();
            await Task.Delay(500, TestContext.Current.CancellationToken);
            Assert.False(leaving.IsCompleted);
        }
        // He has gone himself.
        await leaving.WaitAsync(soon, TestContext.Current.CancellationToken);
    }

    /// <summary>Time goes a hundred times as fast.</summary>
    [Fact]
    public async Task However_long_somebody_fishes_on_he_lands_his_fish_but_a_fight_that_never_ends_is_not_waited_for()
    {
        using var client = played.LogIn();
        client.Ask<StartFishingReply>(new StartFishingRequest());
        var leaving = Leave(pause: 1);
        await Task.Delay(TimeSpan.FromSeconds(2.5), TestContext.Current.CancellationToken);
        Assert.False(leaving.IsCompleted);
        client.Send(new FinishFishingRequest());
        await leaving.WaitAsync(TimeSpan.FromSeconds(5), TestContext.Current.CancellationToken);

        client.Ask<StartFishingReply>(new StartFishingRequest());
        await Leave(pause: 1).WaitAsync(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken);
    }
}
