using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Gear;

namespace Tarnhook.Tests.Play;

public sealed class ShortcutTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Shortcuts_lead_to_windows_and_back_and_say_when_they_cannot()
    {
        played.ReachMainScreen();
        var (shortcuts, failed) = (played.Game.ShortcutManager, 0);
        void Open(ShortcutType type) => shortcuts.Open(new(type), () => failed++);

        Open(ShortcutType.CARD_ALBUM);
        played.UntilOpen<LuresAlbumWindowState>();
        Open(ShortcutType.GEAR_WINDOW);
        played.UntilOpen<GearWindowState>();
        Open(ShortcutType.MAINSCREEN);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(0, failed);
        Open(ShortcutType.ARENA);
        shortcuts.Open(
            new ShortcutContentModel(ShortcutType.LINK).SetParameter(ShortcutParameterType.URL, "mainScreen.cast"),
            () => failed++
        );
        Assert.Equal(2, failed);
    }
}
