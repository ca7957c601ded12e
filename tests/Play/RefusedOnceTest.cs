using System.Collections.Concurrent;
using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Server;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>
/// The server refuses once whatever a button asks for. The player reads that, has paid nothing, and can press the same
/// button again.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class RefusedOnceTest : IDisposable
{
    /// <summary>Windows, and where in them the button is.</summary>
    static readonly (string Window, string Place)[] buttons =
    [
        ("arena/draw", "Foot/Button"),
        ("battle-pass/buy-energy", "Popup/Button"),
        ("boats/hub", "parts/Button"),
        ("calendar/window", "today/Button"),
        ("fish/variants", "Panel/Panel/Button"),
        ("gear/redraw", "Row/Button"),
        ("guests/bingo", "Right//Button"),
        ("guests/slots", "Machine/Lever"),
        ("guests/wheel", "Right//Button"),
        ("hunt/buy-tickets", "Panel/Button"),
        ("profile/set-name", "Popup/Button"),
        ("skills/offers", "Panel/Button"),
        ("village/workshop", "Making/Button"),
    ];

    readonly ShownGame shown = new(1280, 720, level: 45);

    static Game Game => Game.Instance;

    static (int, int) Money =>
        (
            Game.PlayerManager.Player.Resources.SoftCurrency.Amount,
            Game.PlayerManager.Player.Resources.HardCurrency.Amount
        );

    public void Dispose() => shown.Dispose();

    [Fact]
    public void What_was_refused_once_can_be_pressed_again()
    {
        foreach (var resource in new[] { "SOFT_CURRENCY", "HARD_CURRENCY", "default", "TICKET" })
            Game.Command("Wallet.Add", ("resource", resource), ("amount", 1_000_000));
        var windows = GameWindows
            .States.States.SelectMany(state => state.Windows.Values)
            .Select(each => each.Template)
            .ToLookup(each => each.Address);
        List<string> broken = [];
        foreach (var (window, place) in buttons)
        {
            shown.Open(windows[window].First());
            if (WhatIsWrong(place) is { } fault)
                broken.Add($"{window}, {place}: {fault}");
            shown.Server.Trouble = null;
            shown.Settle();
        }
        Assert.Empty(broken);
        Assert.Empty(shown.Engine.Faults);
    }

    string? WhatIsWrong(string place)
    {
        if (Find(place) is not { } button)
            return "there is no such button";
        var money = Money;
        HashSet<Type> refused = [];
        ConcurrentQueue<Type> asked = [];
        shown.Server.Trouble = request =>
        {
            asked.Enqueue(request.GetType());
            RefusedException.Unless(!refused.Add(request.GetType()), "not now");
        };
        shown.Engine.Tap(button);
        if (!Soon(() => Game.ToastManager.IsShowing))
            return "nobody says that it was refused";
        if (Money != money)
            return $"{money} has become {Money}";
        if (!Soon(() => !Game.WindowManager.IsBlocking && Find(place) is not null))
            return "can't be pressed again";
        // He reads why first: so soon it would be a double press.
        shown.Engine.Run(30);
        asked.Clear();
        shown.Engine.Tap(Find(place)!);
        return Soon(() => asked.Any(refused.Contains)) ? null : "asks nothing more";
    }

    bool Soon(Func<bool> test)
    {
        const int LongestWait = 8 * 60;
        for (int frame = 0; frame < LongestWait && !test(); frame++)
            shown.Engine.Run();
        return test();
    }

    /// <summary>The first one there that can be pressed.</summary>
    static TkButton? Find(string place)
    {
        List<TkButton> all = [];
        SceneTree.Top.All(all);
        return all.Find(button =>
            button.Running && button.IsInteractable() && PathOf(button).EndsWith(place, StringComparison.Ordinal)
        );
    }

    static string PathOf(TkButton button)
    {
        var path = "";
        for (var node = button.Node; node is not null; node = node.Parent)
            path = $"/{node.Name}{path}";
        return path;
    }
}
