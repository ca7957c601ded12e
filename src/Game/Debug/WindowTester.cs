/*
 * Builds the list of commands that open windows and shortcuts, and steps through it. The list is
 * made at the first use of All and then kept. Each command, when run, notes its own place in the
 * list, and OpenNext starts from there, so F3 goes on from whatever was opened last.
 */
using System.Reflection;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Debug;

/// <summary>Opens any window with an example, and whatever a shortcut leads to; F3 the next one, and so on through the list.</summary>
sealed class WindowTester(Game game)
{
    IReadOnlyList<ReporterCommand>? all;
    /// <summary>
    /// Below zero until a command has run; OpenNext does nothing before that.
    /// </summary>
    int current = -1;

    /// <summary>To find the windows takes a moment, most of which another thread can spend while somebody reads.</summary>
    public static void Prepare() =>
        Task.Run(() =>
        {
            // The result is dropped on purpose: the runtime caches what reflection has read, so
            // the later search finds it ready.
            foreach (var type in typeof(Game).Assembly.GetTypes())
                type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic);
        });

    /// <summary>Read when it is asked for.</summary>
    public IReadOnlyList<ReporterCommand> All => all ??= [.. Windows(), .. Shortcuts()];

    public void OpenNext()
    {
        if (current < 0)
            return;
        // Wraps round: with 40 commands, the one after index 39 is index 0.
        var next = All[(current + 1) % All.Count];
        game.GameStateMachine.BackToMainscreen();
        MainThread.Forget(next.Run(next));
    }

    IEnumerable<ReporterCommand> Windows()
    {
        // Must come before Templates.All is read below.
        Templates.Collect(typeof(Game).Assembly);
        return from template in Templates.All
            where template.Open is not null
            orderby template.Address
            select new ReporterCommand("Windows", template.Address, [], Opens(_ => template.Open!()))
            {
                Words = template.View.Name,
            };
    }

    IEnumerable<ReporterCommand> Shortcuts() =>
        from type in Enum.GetValues<ShortcutType>()
        where type != ShortcutType.NONE
        select new ReporterCommand(
            "Shortcuts",
            type.ToString(),
            [new("FISH_ID=pike FISHERY_ID=lake", "")],
            Opens(command => Follow(type, command.Values[0].Text))
        );

    void Follow(ShortcutType type, string typed)
    {
        var test = new ShortcutTest { shortcutType = type };
        // Splits at spaces, then at the first equals sign only, so a value may contain more of
        // them but no space. Names match in any case; a pair that doesn't fit throws before
        // anything is opened.
        foreach (var pair in typed.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (
                pair.Split('=', 2) is not [var name, var value]
                || !Enum.TryParse(name, true, out ShortcutParameterType key)
            )
                throw new FormatException(
                    $"\"{pair}\" is none of {string.Join(", ", test.parameters.Keys)} with a value"
                );
            else
                test.parameters[key] = value;
        test.RunTest();
    }

    Func<ReporterCommand, Task<string?>> Opens(Action<ReporterCommand> open) =>
        command =>
        {
            // Noted before opening, so that F3 moves past a window that throws. In that case the
            // panel also stays open.
            current = All.Index().First(each => each.Item == command).Index;
            open(command);
            game.KilnReporter.Show(false);
            Log.Info($"{command.Title}, {current + 1} of {All.Count}; F3 opens the next", "Reporter");
            return Task.FromResult<string?>(null);
        };
}
