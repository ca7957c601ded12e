/*
 * Builds a pack for one extra water with the design tool and checks how the game takes it in. The
 * constructor packs the water into a temporary folder, and Read loads the content together with
 * that folder and prepares it for the next start. The tests cover a pack present from the
 * beginning, one that arrives between two starts, a damaged one, and the messages that offer
 * players a new start.
 */
using System.Diagnostics;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A water that comes after the release, in a folder beside the game.</summary>
[Trait("Speed", "Slow")]
public sealed class PackTests : IDisposable
{
    const string Water = "marsh";

    /// <summary>
    /// Each instance gets its own folder, so a pack damaged by one test cannot reach another.
    /// Dispose deletes it with everything inside.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-packs-").FullName;

    public PackTests()
    {
        // Climbs from the test's output to the folder that holds the solution. Above the topmost
        // folder there is no parent, so outside the source tree this ends in an exception.
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Tarnhook.slnx")))
            root = Path.GetDirectoryName(root)!;
        // Takes the first build found, whatever its configuration. The tool must have been built
        // beforehand, or the index fails.
        var tool = Directory.GetFiles(
            Path.Combine(root, "src", "Design", "bin"),
            "Tarnhook.Design.dll",
            new EnumerationOptions { RecurseSubdirectories = true }
        )[0];
        using var build = Process.Start("dotnet", [tool, "pack", root, Water, Path.Combine(folder, Water)]);
        // The exit code can only be read once the process has ended.
        build.WaitForExit();
        Assert.Equal(0, build.ExitCode);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Loads from the folder at the time of the call, so a test that alters the pack has to do so
    /// first. Call it before the start or restart that should use the content.
    /// </summary>
    GameContent Read()
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"), folder);
        ContentManager.PrepareAhead(Task.FromResult(content));
        return content;
    }

    [Fact]
    public void Its_fish_bite_like_all_others()
    {
        using var played = new PlayedGame(new Trial(30), design: Read());
        played.ReachMainScreen();
        Assert.NotNull(played.Game.FisheryManager.GetFishery(Water));
        Assert.Equal("Heron Marsh", Phrasel.GetPhrasel(Water));
        // Set by the callback once the change of water is complete; casting earlier could still
        // happen at the old one.
        bool isThere = false;
        played.Game.LureManager.EquipLureAndChangeFishery(
            played.Game.PlayerManager.Player.Backpack.GetLure(Water + ".lure"),
            () => isThere = true
        );
        played.Until(() => isThere);
        played.Engine.Run(60);
        Assert.Equal("fishery-" + Water, played.Find<FisheryScene>().Bundle);
        played.Shoot("pack-water");
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        Assert.Equal(Water, angler.Fight!.MainFish!.Fish!.Fishery!.Id);
    }

    [Fact]
    public void It_opens_for_those_who_are_far_enough_when_it_comes()
    {
        // Starts without a design of its own, so the water is unknown at first and the player has
        // his level before it arrives.
        using var played = new PlayedGame(new Trial(30));
        played.ReachMainScreen();
        Assert.Null(played.Game.FisheryManager.GetFishery(Water));
        // Must come before Restart, which starts the game again with the content given here.
        played.Design = Read();
        played.Restart();
        played.UntilOpen<FisheryUnlockedPopupState>();
        played.Engine.Run(90);
        played.Shoot("pack-opened");
        Assert.True(played.Game.FisheryManager.GetFishery(Water)!.IsUnlocked);
    }

    [Fact]
    public void A_damaged_one_is_refused_with_a_sentence_and_changes_nothing()
    {
        var picture = Path.Combine(folder, Water, "art", "fishery-marsh", "sky.webp");
        var bytes = File.ReadAllBytes(picture);
        // Flips the lowest bit of the last byte, so that 7 becomes 6. The file keeps its length,
        // and a look at the size alone would not notice.
        bytes[^1] ^= 1;
        File.WriteAllBytes(picture, bytes);
        var content = Read();
        // The hash must equal that of the content loaded without any packs, so nothing of the
        // refused one may be left in it.
        Assert.Equal(
            GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")).Hash,
            content.Hash
        );
        using var played = new PlayedGame(new Trial(30), design: content);
        // Waits for the popup rather than the main screen, since the refusal is told during the
        // start.
        played.UntilOpen<SimplePopupState>();
        Assert.Equal(
            Phrasel.GetPhrasel("packs.refused.title"),
            played.Find<SimpleMainPopupView>().Below<Label>()!.Text
        );
        Assert.Null(played.Game.FisheryManager.GetFishery(Water));
    }

    [Fact]
    public void Whoever_plays_when_something_new_comes_is_offered_a_new_start()
    {
        using var played = new PlayedGame(new Trial(30));
        played.ReachMainScreen();
        played.Server.Tell(new NewContentNotificationMessage { waitUntilMainscreen = true });
        played.UntilOpen<NewContentPopupWindowState>();
        played.Engine.Run(60);
        played.Shoot("new-content");
        // Left alone it goes by itself.
        played.UntilOpen<MainScreenWindowState>();
        played.Server.Tell(new NewContentNotificationMessage());
        played.UntilOpen<NewContentPopupWindowState>();
        played.Engine.Run(60);
        // Kept in a variable because played.Game is another object after the restart, and it is
        // the old one that must be destroyed.
        var game = played.Game;
        played.Engine.Tap(played.Find<NewContentPopupMainView>().reloadButton);
        played.Until(() => game.IsDestroyed);
        played.ReachMainScreen();
        // Nobody can play on with what the server no longer has, whatever else comes while he is told.
        played.Server.Tell(new GameModelChangedNotification());
        played.Server.Tell(new NewContentNotificationMessage { waitUntilMainscreen = true });
        played.UntilOpen<NewContentPopupWindowState>();
        played.Engine.Run(60);
        game = played.Game;
        // Escape would normally be a way to decline; here it must lead to the new start as well,
        // although a milder message came last.
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(60);
        Assert.True(game.IsDestroyed);
    }
}
