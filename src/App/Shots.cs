using Tarnhook.Engine;
using Tarnhook.Localization;

namespace Tarnhook.App;

/// <summary>Draws every template of the game to a picture, without a display.</summary>
static class Shots
{
    /// <summary>Returns 1 when one could not be drawn; the others are drawn all the same.</summary>
    public static int Draw(string folder, string[] names)
    {
        Templates.Collect(typeof(Game).Assembly);
        // In the language of the system; the texts that come with the game are there at once.
        _ = LocalizationsService.Setup(language: null);
        new PhraselManager().Setup(new PhraselModel());
        int drawn = 0,
            failed = 0;
        foreach (var template in Templates.All)
        {
            if (names.Length > 0 && !names.Any(n => template.Address.Contains(n, StringComparison.OrdinalIgnoreCase)))
                continue;
            try
            {
                Headless.Png(template, Path.Combine(folder, $"{template.Address}.png"));
                drawn++;
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"{template.Address}: {e.Message}");
                failed++;
            }
        }
        Console.WriteLine($"{drawn} pictures in {folder}, {failed} failed");
        return failed == 0 ? 0 : 1;
    }
}
