using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Somebody who presses whatever there is, and waits for nothing.</summary>
[Trait("Speed", "Slow")]
public sealed class RestlessPlayerTest : IDisposable
{
    const int Deeds = 1200;
    const int Remembered = 8;

    readonly PlayedGame played = new();
    readonly Random random = new(7);
    readonly Queue<string> deeds = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Haste_breaks_nothing_and_leaves_nothing_blocked()
    {
        played.ReachMainScreen();
        for (int i = 0; i < Deeds; i++)
        {
            deeds.Enqueue($"{played.Window?.Name}: {Do()}");
            if (deeds.Count > Remembered)
                deeds.Dequeue();
            // Mostly at once, sometimes after a moment.
            played.Engine.Run(random.Next(random.Next(4) == 0 ? 60 : 6));
            Thread.Sleep(random.Next(2));
            if (played.Engine.Faults.Count > 0)
                Assert.Fail($"{played.Engine.Faults[0]}\nafter {string.Join("\n", deeds)}");
        }

        // Every window can still be left.
        played.Until(() =>
        {
            if (played.Window is MainScreenWindowState { IsActive: true } && !played.Game.GameStateMachine.IsChanging)
                return true;
            Press();
            played.Engine.Tap(KeyCode.Escape);
            return false;
        });
    }

    string Do()
    {
        switch (random.Next(10))
        {
            case 0:
                played.Engine.Tap(KeyCode.Escape);
                return "back";
            case 1:
                var place = Anywhere();
                played.Engine.Tap(place);
                return $"tap at {place}";
            case 2:
                played.Engine.Press(Anywhere());
                for (int i = 0; i < 4; i++)
                    played.Engine.MoveTo(Anywhere());
                played.Engine.Release();
                return "drag";
            default:
                return Press();
        }
    }

    Vector2 Anywhere() => new(random.Next(Screen.Width), random.Next(Screen.Height));

    string Press()
    {
        List<TkButton> buttons = [];
        SceneTree.Top.All(buttons);
        buttons.RemoveAll(button => !button.Running || !button.IsInteractable());
        if (buttons.Count == 0)
            return "nothing to press";
        var button = buttons[random.Next(buttons.Count)];
        var name = $"{button.Node.Parent?.Name}/{button.Node.Name}";
        played.Engine.Tap(button);
        return name;
    }
}
