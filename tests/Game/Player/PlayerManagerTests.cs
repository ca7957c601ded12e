using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Player;

public sealed class PlayerManagerTests : IDisposable
{
    readonly PlayerManager manager = new();
    readonly List<string> events = [];

    public PlayerManagerTests()
    {
        LiveContent.Init(ShippedContent.Read());
        manager.initData += _ => events.Add($"data {manager.IsInitialized} {manager.Player.Profile.Level}");
        manager.initialized.Add(() => events.Add($"ready {manager.IsInitialized}"));
    }

    public void Dispose() => LiveContent.Reset();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Everybody_hears_of_the_player_once_when_profile_and_content_are_there(bool contentFirst)
    {
        var profile = new MyProfileReply { playerInfo = new() { generalInfo = new() { level = 6 } } };
        if (contentFirst)
            manager.OnGameModelAvailable();
        else
            manager.OnMyProfileReply(profile);
        manager.UpdateManager();
        Assert.Empty(events);

        if (contentFirst)
            manager.OnMyProfileReply(profile);
        else
            manager.OnGameModelAvailable();
        manager.UpdateManager();
        manager.UpdateManager();
        Assert.Equal(["data False 6", "ready True"], events);
    }

    /// <summary>Else the game would never begin.</summary>
    [Fact]
    public void Who_cannot_use_the_profile_keeps_nobody_else_waiting()
    {
        manager.initData += _ => throw new InvalidOperationException("on purpose");
        manager.OnGameModelAvailable();
        manager.OnMyProfileReply(new() { playerInfo = new() });
        manager.UpdateManager();
        Assert.Equal("ready True", events[^1]);
    }
}
