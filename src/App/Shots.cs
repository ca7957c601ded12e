using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;

namespace Tarnhook.App;

/// <summary>Draws every template of the game to a picture, without a display; windows as a player sees them.</summary>
sealed class Shots(string folder, Sight sight)
{
    int drawn;
    int failed;

    /// <summary>Returns 1 when one could not be drawn; the others are drawn all the same.</summary>
    public static int Draw(string folder, Sight sight)
    {
        Templates.Collect(typeof(Game).Assembly);
        return new Shots(folder, sight).Draw([
            .. Templates.All.Where(template =>
                sight.Wants(template) && (sight.Names.Count > 0 || template.HasExample || template.Open is not null)
            ),
        ]);
    }

    int Draw(ITemplate[] templates)
    {
        // In the language of the system; the texts that come with the game are there at once.
        _ = LocalizationsService.Setup(language: null);
        new PhraselManager().Setup(new PhraselModel());
        using (new Headless(sight.Width, sight.Height))
        {
            Gallery.Stage.OpenPictures();
            // What lies above its window asks for one. It stands aside: the canvas that it gets would take in the pictures.
            var window = SceneTree.Top.Child("Window").Add(new CanvasWindow());
            window.WindowCanvas.Order = Headless.PictureOrder;
            SceneTree.Top.Add(new CanvasWindowManualSource(window));
            foreach (var part in templates.Where(each => each.Open is null))
                Try(part, () => Headless.Png(part, FileOf(part)));
        }
        var windows = templates.Where(each => each.Open is not null).ToArray();
        if (windows.Length > 0)
            Draw(windows, new ShownGame(sight.Width, sight.Height));
        Console.WriteLine($"{drawn} pictures in {folder}, {failed} failed");
        return failed == 0 ? 0 : 1;
    }

    void Draw(ITemplate[] windows, ShownGame game)
    {
        using (game)
        {
            NotchDebugDrawer.Pretend(sight.Notch);
            foreach (var window in windows)
            {
                Try(
                    window,
                    () =>
                    {
                        game.Open(window);
                        game.Engine.Png(FileOf(window));
                    }
                );
                game.Settle();
            }
        }
    }

    string FileOf(ITemplate template) => Path.Combine(folder, $"{template.Address}.png");

    void Try(ITemplate template, Action draw)
    {
        try
        {
            draw();
            drawn++;
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"{template.Address}: {e.Message}");
            failed++;
        }
    }
}
