using Tarnhook.Engine;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>What a guest has drawn stands, whatever becomes of the program while his wheel still turns.</summary>
[Trait("Speed", "Slow")]
public sealed class GuestTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public GuestTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    int Tokens => Game.PlayerManager.Player.Resources.GetOrCreateResource("default").Amount;

    [Theory]
    [InlineData("wheel", 5)]
    [InlineData("wheel", 90)]
    [InlineData("slots", 60)]
    [InlineData("bingo", 30)]
    public void Killed_while_it_turns_the_result_comes_once_all_the_same(string guest, int framesLater)
    {
        int before = Tokens;
        Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => Visit(guest).IsOn);
        Play(guest);
        // It is paid for as soon as the server has drawn.
        played.Until(() => Tokens < before);
        int paid = Tokens;
        played.Engine.Run(framesLater);

        played.Restart();
        // Of five pulls one brings nothing.
        Assert.InRange(played.ReachMainScreen(), guest == "slots" ? 0 : 1, 1);
        Assert.True(Tokens >= paid);
        played.Restart();
        Assert.Equal(0, played.ReachMainScreen());
    }

    GuestVisit Visit(string guest) =>
        guest switch
        {
            "wheel" => Game.WheelOfFortuneManager.Visit,
            "slots" => Game.SlotMachineManager.Visit,
            _ => Game.BingoManager.Visit,
        };

    void Play(string guest)
    {
        switch (guest)
        {
            case "wheel":
                Game.WheelOfFortuneManager.OpenWheelOfFortuneWindow();
                played.UntilOpen<WheelOfFortuneWindowState>();
                played.Engine.Run(60);
                played.Engine.Tap(played.Find<WheelOfFortuneMainView>().spinButton.button);
                break;
            case "slots":
                Game.SlotMachineManager.OpenSlotMachineWindow();
                played.UntilOpen<SlotMachineWindowState>();
                played.Engine.Run(60);
                played.Engine.Tap(played.Find<SlotMachineWindowView>().drawButton.button);
                break;
            default:
                Game.BingoManager.OpenBingoWindow();
                played.UntilOpen<BingoWindowState>();
                played.Engine.Run(60);
                played.Engine.Tap(played.Find<BingoMainView>().singleDrawButton.button);
                break;
        }
    }
}
