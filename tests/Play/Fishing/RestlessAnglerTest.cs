using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Mvc;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Somebody who presses whatever is there while he fishes, and waits for nothing.</summary>
[Trait("Speed", "Slow")]
public sealed class RestlessAnglerTest : IDisposable
{
    const int Deeds = 200;
    static readonly KeyCode[] keys = [KeyCode.Space, KeyCode.Up, KeyCode.Down, KeyCode.Left, KeyCode.Right];

    readonly PlayedGame played = new(new Trial(Level: 20));
    readonly List<string> log = [];
    Random dice = new(0);

    public static IEnumerable<TheoryDataRow<int>> Seeds =>
        Enumerable
            .Range(1, int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "1"))
            .Select(seed => (TheoryDataRow<int>)seed);

    public void Dispose() => played.Dispose();

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_he_does_the_next_fish_bites_and_the_server_agrees(int seed)
    {
        dice = new(seed);
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        HashSet<KeyCode> held = [];
        for (int i = 0; i < Deeds; i++)
        {
            if (played.Window is MainScreenWindowState { IsActive: true })
                played.Engine.Tap(played.Find<CastPanelMsView>().castButton);
            // He has come to fish.
            else if (angler.Fight is null || played.Window is not IFightWindowState && dice.Next(2) == 0)
                played.Engine.Tap(KeyCode.Escape);
            switch (dice.Next(8))
            {
                case 0:
                    Tell("escape");
                    played.Engine.Tap(KeyCode.Escape);
                    break;
                case 1:
                    PressAny();
                    break;
                case 2:
                    Tell("drag");
                    played.Engine.Drag(AnyPlace(), AnyPlace(), .2f);
                    break;
                case 3 or 4 or 5:
                    var key = keys[dice.Next(keys.Length)];
                    Tell($"{key}");
                    if (held.Add(key))
                        played.Engine.Press(key);
                    else if (held.Remove(key))
                        played.Engine.Release(key);
                    break;
                default:
                    Tell("wait");
                    for (int frames = dice.Next(400); frames > 0; frames -= 8)
                    {
                        played.Engine.Run(8);
                        Thread.Sleep(1);
                    }
                    break;
            }
            Assert.True(played.Engine.Faults.Count == 0, played.Engine.Faults.FirstOrDefault() + WhatHeDid);
        }
        foreach (var key in held)
            played.Engine.Release(key);
        GoHomeUntil(() => played.Window is MainScreenWindowState { IsActive: true } && angler.Fight is null);
        GoHomeUntil(() => angler.Fight is not null);
        angler.WaitForBite();
        Assert.True(played.Refusals.IsEmpty, played.Refusals.FirstOrDefault() + WhatHeDid);
    }

    string WhatHeDid => "\n" + string.Join("\n", log.TakeLast(20));

    void Tell(string deed) => log.Add($"{played.Window?.Name}: {deed}");

    Vector2 AnyPlace() => new(dice.Next(1920), dice.Next(1080));

    void PressAny()
    {
        var buttons = new List<TkButton>();
        (BaseWindow.ActiveWindow as BaseWindow)?.Node.All(buttons);
        buttons.RemoveAll(button => !button.Node.ActiveInTree);
        if (buttons.Count == 0)
            return;
        var button = buttons[dice.Next(buttons.Count)];
        Tell($"{button.Node.Parent?.Name}/{button.Node.Name}");
        for (int times = dice.Next(1, 3); times > 0 && !button.IsDestroyed; times--)
            played.Engine.Tap(button);
    }

    /// <summary>Something that he has asked for may still come: then he leaves that too, and casts again.</summary>
    void GoHomeUntil(Func<bool> test)
    {
        int frame = 0;
        played.Until(() =>
        {
            if (test())
                return true;
            if (++frame % 60 != 0 || played.Game.WindowManager.IsBlocking)
                return false;
            if (played.Window is MainScreenWindowState)
                played.Engine.Tap(played.Find<CastPanelMsView>().castButton);
            else if (frame % 120 == 0)
                played.Engine.Tap(KeyCode.Escape);
            else
                PressAny();
            return false;
        });
    }
}
