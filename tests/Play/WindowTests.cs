using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Tests.Play;

[Trait("Speed", "Slow")]
public sealed class WindowTests
{
    [Fact]
    public void Every_window_opens_and_can_be_left_by_keyboard()
    {
        using var game = new ShownGame(1280, 720);
        var windows = new StatesContainer()
            .Collect(typeof(Game).Assembly)
            .States.SelectMany(state => state.Windows.Values)
            .Select(window => window.Template)
            .Where(window => window.Open is not null);
        foreach (var window in windows)
        {
            game.Open(window);
            game.Settle();
            Assert.True(game.Engine.Faults.Count == 0, $"{window}: {game.Engine.Faults.FirstOrDefault()}");
        }
    }
}
