using System.Collections.Concurrent;
using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

[Trait("Speed", "Slow")]
public sealed class WindowTests : IDisposable
{
    /// <summary>What the log says of pictures and sounds that nothing has.</summary>
    readonly ConcurrentQueue<string> missed = new();

    public WindowTests() => EngineLog.Line += Listen;

    public void Dispose() => EngineLog.Line -= Listen;

    void Listen(LogKind kind, string text, string from)
    {
        string[] losses = ["Asset is missing", "No Art at", "No SoundClip at"];
        if (losses.Any(text.Contains))
            missed.Enqueue(text);
    }

    /// <summary>A name that no file has, such as "icons/coins", is a hole in a window, and nothing else tells of it.</summary>
    [Fact]
    public void Every_part_finds_its_pictures()
    {
        using var engine = new Headless();
        App.Gallery.Stage.OpenPictures();
        var window = SceneTree.Top.Child("Window").Add(new CanvasWindow());
        SceneTree.Top.Add(new CanvasWindowManualSource(window));
        Templates.Collect(typeof(Game).Assembly);
        foreach (var part in Templates.All.Where(part => part.Open is null))
        {
            var shown = part.MakeExample(window);
            engine.Run(2);
            engine.Until(() => !AssetFiles.IsReading);
            shown.Node.DestroyNow();
        }
        Assert.Empty(missed);
    }

    /// <summary>On a screen of 21:9: what fits there fits on a small laptop, too.</summary>
    [Fact]
    public void Every_window_opens_with_all_its_buttons_in_sight_and_can_be_left_by_keyboard()
    {
        using var game = new ShownGame(1280, 540);
        var windows = new StatesContainer()
            .Collect(typeof(Game).Assembly)
            .States.SelectMany(state => state.Windows.Values)
            .Select(window => window.Template)
            .Where(window => window.Open is not null);
        foreach (var window in windows)
        {
            game.Open(window);
            var lost = ButtonBeyondTheEdge();
            Assert.True(lost is null, $"{window}: {lost?.Node.Name} at {lost?.Node.Parent?.Name} is cut off");
            game.Settle();
            Assert.True(game.Engine.Faults.Count == 0, $"{window}: {game.Engine.Faults.FirstOrDefault()}");
        }
        Assert.Empty(missed);
    }

    /// <summary>Those in lists come into sight when one scrolls.</summary>
    static TkButton? ButtonBeyondTheEdge()
    {
        var buttons = new List<TkButton>();
        SceneTree.Top.All(buttons);
        return buttons.Find(button =>
            button.Node.ActiveInTree
            && button.Node.Above<ScrollArea>() is null
            && button.Node.Above<Canvas>() is { } screen
            && IsBeyond(button.Node.RectIn(screen), screen.Node.Rect)
        );
    }

    static bool IsBeyond(Rect box, Rect screen) =>
        box.X < screen.X - 1 || box.Y < screen.Y - 1 || box.XMax > screen.XMax + 1 || box.YMax > screen.YMax + 1;
}
