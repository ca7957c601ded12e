using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.Play;

public sealed class StartTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_fresh_player_reaches_the_main_screen()
    {
        played.ReachMainScreen();
        Assert.Equal("lake", played.Game.FisheryManager.CurrentFisheryModel!.Id);
        Assert.NotNull(played.Game.FisheryManager.Tackle!.Rod.Art);
        var player = played.Game.PlayerManager.Player;
        Assert.Equal(
            player.Resources.SoftCurrency.Amount.ToString(),
            played.Find<SingleResourceView>().Pill.Value.Text
        );
        Assert.False(played.Find<MainScreenElementsContainer>().HasAnyOverlaps(printDebug: true));
    }

    [Fact]
    public void Another_start_of_the_same_installation_finds_the_same_player()
    {
        played.ReachMainScreen();
        var (game, number) = (played.Game, played.Game.PlayerManager.PlayerNumber);
        game.Restart("test");
        played.Until(() => game.IsDestroyed);
        played.ReachMainScreen();
        Assert.Equal(number, played.Game.PlayerManager.PlayerNumber);
    }
}
