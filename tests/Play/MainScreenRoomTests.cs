using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.Play;

/// <summary>
/// The main screen in windows of several shapes: of a newcomer, and with everything on at once. Its pictures lie in
/// "out/film/main-screen" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class MainScreenRoomTests
{
    static readonly (int Width, int Height)[] windows = [(1920, 1080), (1280, 720), (1024, 768), (2560, 1080)];

    [Fact]
    public void A_newcomer_sees_a_few_things_and_the_water()
    {
        using var played = new PlayedGame();
        played.ReachMainScreen();
        Look(played, "newcomer");
    }

    [Fact]
    public void Everything_at_once_has_room_and_leaves_the_water_free()
    {
        using var played = new PlayedGame(new(Level: 40));
        played.ReachMainScreen();
        Look(played, "everything");
    }

    static void Look(PlayedGame played, string name)
    {
        var faults = new List<string>();
        var layout = played.Find<MainScreenElementsContainer>();
        foreach (var (width, height) in windows)
        {
            played.Engine.Resize(width, height);
            played.Engine.Run(30);
            played.Shoot($"main-screen/{name}-{width}x{height}");
            faults.AddRange(FindFaults(layout).Select(fault => $"{width} × {height}: {fault}"));
        }
        Assert.Equal("", string.Join("\n", faults));
    }

    /// <summary>Elements lie beside each other, in the window, and not where the fish bite.</summary>
    static IEnumerable<string> FindFaults(MainScreenElementsContainer layout)
    {
        var window = layout.Node.Rect;
        // Between the deck and the name of the place.
        var water = new Rect(window.X + window.Width * .36f, window.Y + 260, window.Width * .33f, window.Height - 460);
        var seen = layout
            .Node.Children.Where(element => element.Active)
            .Select(element => (element.Name, Box: element.RectIn(layout)))
            .ToList();
        foreach (var (name, box) in seen)
        {
            if (box.X < window.X || box.Y < window.Y || box.XMax > window.XMax || box.YMax > window.YMax)
                yield return $"{name} leaves the window";
            if (box.Overlaps(water))
                yield return $"{name} lies on the water";
        }
        for (var i = 0; i < seen.Count; i++)
        for (var j = i + 1; j < seen.Count; j++)
            if (seen[i].Box.Overlaps(seen[j].Box))
                yield return $"{seen[i].Name} lies over {seen[j].Name}";
    }
}
