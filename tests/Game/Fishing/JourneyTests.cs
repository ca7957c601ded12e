using Tarnhook.Debug;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

public sealed class JourneyTests
{
    /// <summary>A server that agrees to any journey, and says later where the player is.</summary>
    sealed class AgreesFirst : StubRequestProcessor
    {
        public AgreesFirst() => Answer<ChangeFisheryRequest>(_ => [new ChangeFisheryReply { result = true }]);
    }

    [Fact]
    public void A_journey_ends_at_the_water_and_not_when_the_server_has_agreed()
    {
        using var played = new PlayedGame();
        var waters = played.Game.FisheryManager;
        played.Game.ConnectionManager.Add(new AgreesFirst());
        string? arrived = null;
        waters.ChangeFisheryAndDownloadAssets("reef", () => arrived = waters.CurrentFisheryModel!.Id);
        played.UntilCalm();
        played.Engine.Run(30);
        Assert.Null(arrived);
        played.Hear(new PlayerInfo { currentFishery = "reef" });
        played.Until(() => arrived is not null);
        Assert.Equal("reef", arrived);
    }
}
