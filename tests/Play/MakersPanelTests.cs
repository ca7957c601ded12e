using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Common;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class MakersPanelTests : IDisposable
{
    readonly ConfigFile before = Config.File;
    readonly PlayedGame played;

    public MakersPanelTests()
    {
        Config.File = new("debugControlsEnabled = true\nserverName = local\nserverIndex = 0\nversionCode = 100");
        played = new(new Trial(20));
        played.ReachMainScreen();
    }

    KilnReporter Panel => played.Game.KilnReporter;

    public void Dispose()
    {
        played.Dispose();
        Config.File = before;
    }

    IEnumerable<string> Shown()
    {
        List<ReportCommandRow> rows = [];
        SceneTree.Top.All(rows);
        return rows.Select(row => row.title.Title);
    }

    [Fact]
    public void Three_letters_find_a_command_and_no_key_reaches_the_game_below()
    {
        played.Engine.Tap(KeyCode.F2);
        played.Until(() => Panel.IsShown);
        played.Engine.Type("bec");
        played.Until(() => Shown().FirstOrDefault() == "Maker.Become");
        // It needs a level, which can be typed at once.
        played.Engine.Tap(KeyCode.Return);
        played.Engine.Type("22");
        played.Engine.Tap(KeyCode.Return);
        played.Until(() => played.Game.PlayerManager.Player.Profile.Level == 22);

        played.Engine.Tap(KeyCode.Space);
        played.Engine.Tap(KeyCode.Escape);
        Assert.True(Panel.IsShown);
        played.Engine.Tap(KeyCode.Escape);
        Assert.False(Panel.IsShown);
        played.Engine.Run(30);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }
}
