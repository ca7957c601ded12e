using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;
using static Tarnhook.Features.MainScreen.ElementType;

namespace Tarnhook.Tests.Play;

/// <summary>
/// The main screen in windows of several shapes: of a newcomer, and with everything on at once. Its pictures lie in
/// "out/film/main-screen" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class MainScreenRoomTests
{
    static readonly (int Width, int Height)[] windows = [(1920, 1080), (1280, 720), (1024, 768), (2560, 1080)];

    /// <summary>
    /// For kinds that no feature brings yet, or that have nothing to show today: icon and text of a round button, or the
    /// size of something larger.
    /// </summary>
    static readonly Dictionary<ElementType, (string Icon, string Text, Vector2 Size)> standIns = new()
    {
        [ShopButton] = ("shop", "Shop", default),
        [ClansButton] = ("clan", "Clan", default),
        [DuelsButton] = ("hook", "Duel", default),
        [ArenaButton] = ("trophy", "1 d 3 h", default),
        [BingoButton] = ("medal", "2 h 14 m", default),
        [VipChatButton] = ("chat", "Chat", default),
        [FishingTripButton] = ("", "", new(410, 196)),
        [BattlePassButton] = ("crown", "18 / 30", default),
        [OfferPackMsElement] = ("chest", "5 h 20 m", default),
        [ServerRestartPanel] = ("", "", new(420, 56)),
        [BaitsPanel] = ("", "", new(96, 96)),
        [BuffsPanel] = ("", "", new(96, 400)),
    };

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
        FillGaps(played.Find<MainScreenElementsContainer>());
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
        var water = new Rect(window.X + window.Width * .36f, window.Y, window.Width * .33f, window.Height - 200);
        var seen = layout
            .Node.Children.SelectMany(room => room.Children)
            .Where(element => element.Active)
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

    static void FillGaps(MainScreenElementsContainer layout)
    {
        foreach (var place in MainScreenLayouts.All[0].Places)
        {
            var room = layout.Node.Find(place.Spots[0][0].ToString())!;
            foreach (var spot in place.Spots)
            {
                if (spot.Any(type => layout.GetElementByType(type) is { IsVisibleAndActive: true }))
                    continue;
                if (!standIns.TryGetValue(spot[0], out var look))
                    continue;
                var standIn =
                    look.Size != default
                        ? room.Panel(Centre(look.Size.X, look.Size.Y), Skin.Panel).Node
                        : RoundButtonView
                            .With(look.Icon)
                            .Make(room, view => view.Setup(new() { Text = look.Text }))
                            .Node;
                standIn.Name = spot[0].ToString();
            }
        }
    }
}
