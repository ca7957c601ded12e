/*
 * Collects the layouts of the game's assembly, keeps those the given sight wants, and runs two
 * kinds of check on them inside one shown game. Template faults are gathered first; then each
 * layout that can be opened is opened, checked as the active window and left to settle before the
 * next. The faults go to the console as one report, and their number decides the result.
 */
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Framework.Looks;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.App;

/// <summary>Builds every layout and opens every window, and writes down what is wrong with them.</summary>
static class Checks
{
    const int NameWidth = 28;

    /// <summary>Returns 1 when there is something to mend.</summary>
    public static int Run(Sight sight)
    {
        Templates.Collect(typeof(Game).Assembly);
        var templates = Templates.All.Where(sight.Wants).ToList();
        var errors = new List<CorrectionError>();
        using (var game = new ShownGame(sight.Width, sight.Height))
        {
            errors.AddRange(templates.SelectMany(TemplateCheck.Faults));
            NotchDebugDrawer.Pretend(sight.Notch);
            foreach (var window in templates.Where(each => each.Open is not null))
            {
                game.Open(window);
                if (BaseWindow.ActiveWindow is BaseWindow top)
                    foreach (var error in new WindowCheck(top).CheckCorrectness())
                    {
                        // The window's address is added here because the check is given only the
                        // open window.
                        error.AddBaseTargets(window.Address);
                        errors.Add(error);
                    }
                game.Settle();
            }
        }
        Console.Write(CorrectnessCheckerHelper.FormatErrors(errors, NameWidth));
        Console.WriteLine($"{templates.Count} layouts, {errors.Count} faults");
        return errors.Count == 0 ? 0 : 1;
    }
}
