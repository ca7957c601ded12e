using System.Globalization;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;

namespace Tarnhook.App;

/// <summary>Draws every template of the game to a picture, without a display; windows as a player sees them.</summary>
sealed class Shots(string folder, int width, int height, NotchSide notch)
{
    int drawn;
    int failed;

    /// <summary>Returns 1 when one could not be drawn; the others are drawn all the same.</summary>
    /// <param name="words">
    /// Parts of names, and the size of the screen, such as "1280x720". Without names all that has something to show. With
    /// "notch=left" a camera covers that edge.
    /// </param>
    public static int Draw(string folder, string[] words)
    {
        var (width, height) = (1920, 1080);
        var notch = NotchSide.None;
        List<string> names = [];
        foreach (var word in words)
            if (
                word.Split('x') is [var w, var h]
                && int.TryParse(w, CultureInfo.InvariantCulture, out var x)
                && int.TryParse(h, CultureInfo.InvariantCulture, out var y)
            )
                (width, height) = (x, y);
            else if (word.Split('=') is ["notch", var side])
                notch = Enum.Parse<NotchSide>(side, ignoreCase: true);
            else
                names.Add(word);
        Templates.Collect(typeof(Game).Assembly);
        return new Shots(folder, width, height, notch).Draw([
            .. Templates.All.Where(template =>
                names.Count == 0
                    ? template.HasExample || template.Open is not null
                    : names.Exists(n => template.Address.Contains(n, StringComparison.OrdinalIgnoreCase))
            ),
        ]);
    }

    int Draw(ITemplate[] templates)
    {
        // In the language of the system; the texts that come with the game are there at once.
        _ = LocalizationsService.Setup(language: null);
        new PhraselManager().Setup(new PhraselModel());
        using (new Headless(width, height))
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
            Draw(windows, new ShownGame(width, height));
        Console.WriteLine($"{drawn} pictures in {folder}, {failed} failed");
        return failed == 0 ? 0 : 1;
    }

    void Draw(ITemplate[] windows, ShownGame game)
    {
        using (game)
        {
            NotchDebugDrawer.Pretend(notch);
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
