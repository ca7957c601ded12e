using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The cards that a new species brings.</summary>
[Trait("Speed", "Slow")]
public sealed class NewSpeciesTest : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_casts_again_at_once_has_them_all_the_same()
    {
        var angler = new Angler(played);
        played.ReachMainScreen();
        angler.Catch();
        var fish = angler.Fight!.MainFish.Fish!.Id;
        var lure = played.Game.PlayerManager.Player.Backpack.Lures.First(each => each.Fish?.Id == fish);
        var brought = angler.Fight.FinishedModel!.FishRewards!.Sum(reward => reward.CountGiven);
        Assert.True(brought > 0);
        Assert.Equal(0, lure.Amount);
        angler.CastAgain();
        angler.Until(() => lure.Amount > 0);
        Assert.Equal(brought, lure.Amount);
        Assert.False(played.Game.MessagesManager.HasMessage(AsynchronousMessageType.FISH_REWARD));
    }
}
