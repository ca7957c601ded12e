using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Loading;
using Tarnhook.Protocol;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Somebody who presses whatever there is, and waits for nothing.</summary>
[Trait("Speed", "Slow")]
public sealed class RestlessPlayerTest : IDisposable
{
    const int Deeds = 1200;
    const int Remembered = 8;
    const string Spite = "out of spite";

    /// <summary>Without these there is no game that could be played.</summary>
    static readonly Type[] spared = [typeof(HelloWorld), typeof(LoginRequest), typeof(MyProfileRequest)];

    readonly Queue<string> deeds = new();
    Random random = new(7);

    /// <summary>The server's own, for it asks at times of its own.</summary>
    Random trouble = new(7);
    PlayedGame played = null!;

    /// <summary>More of them for a long play: seeds and levels, such as "8/30 9/12".</summary>
    public static IEnumerable<TheoryDataRow<int, int>> Troubled =>
        (Environment.GetEnvironmentVariable("TROUBLED") ?? "3/1 5/30")
            .Split(' ')
            .Select(each => each.Split('/'))
            .Select(each => new TheoryDataRow<int, int>(int.Parse(each[0]), int.Parse(each[1])));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Haste_breaks_nothing_and_leaves_nothing_blocked()
    {
        played = new();
        played.ReachMainScreen();
        for (int i = 0; i < Deeds; i++)
            DoAndLook();
        LeaveEverything();
    }

    [Theory]
    [MemberData(nameof(Troubled))]
    public void A_server_that_refuses_waits_and_dies_breaks_nothing(int seed, int level)
    {
        (random, trouble) = (new(seed), new(seed));
        played = new(level > 1 ? new Trial(level) : null);
        played.ReachMainScreen();
        for (int i = 1; i <= Deeds; i++)
        {
            // A new one is honest until the player is back.
            if (played.Window is MainScreenWindowState)
                played.Server.Trouble = MakeTrouble;
            DoAndLook();
            if (i % (Deeds / 4) != 0)
                continue;
            deeds.Enqueue("the server dies");
            played.ReplaceServer();
        }
        played.Server.Trouble = null;
        LeaveEverything();
    }

    void MakeTrouble(ProtoMessage request)
    {
        if (spared.Contains(request.GetType()))
            return;
        switch (trouble.Next(12))
        {
            case 0 or 1:
                throw new RefusedException(Spite);
            case 2:
                throw new InvalidOperationException("Something has broken.");
            case 3:
                Thread.Sleep(trouble.Next(300));
                break;
        }
    }

    void DoAndLook()
    {
        deeds.Enqueue($"{played.Window?.Name}: {Do()}");
        if (deeds.Count > Remembered)
            deeds.Dequeue();
        // Mostly at once, sometimes after a moment.
        played.Engine.Run(random.Next(random.Next(4) == 0 ? 60 : 6));
        Thread.Sleep(random.Next(2));
        // Who is refused has been offered what he can't have.
        while (played.Refusals.TryDequeue(out var refusal))
            if (!refusal.EndsWith(Spite))
                TestContext.Current.SendDiagnosticMessage($"{refusal}\nafter {string.Join("\n", deeds)}");
        if (played.Engine.Faults.Count > 0)
            Assert.Fail($"{played.Engine.Faults[0]}\nafter {string.Join("\n", deeds)}");
    }

    /// <summary>Every window can still be left, and none has stayed below.</summary>
    void LeaveEverything()
    {
        played.Until(() =>
        {
            if (played.Window is MainScreenWindowState { IsActive: true } && !played.Game.GameStateMachine.IsChanging)
                return true;
            Press();
            played.Engine.Tap(KeyCode.Escape);
            return false;
        });
        Assert.Single(played.Game.GameStateMachine.States);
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
