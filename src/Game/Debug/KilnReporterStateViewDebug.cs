using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>All that can be brought about: the rows of the features, tab by tab, and the commands of the server. Whatever is typed finds them all.</summary>
public sealed class KilnReporterStateViewDebug : KilnReporterState
{
    const float Gap = 8,
        BetweenColumns = 28,
        HeadingHeight = 44;
    const int MostHits = 60;

    List<(CheatTab Tab, int Place, ReporterCommand Command)> cheats = [];
    List<ReporterCommand> server = [];
    string typed = "";
    readonly List<ReportCommandRow> rows = [];
    Action showTab = () => { };

    public required ScrollArea list;

    internal static readonly ReporterCommand[] Examples =
    [
        new("Player", "ADD SC", [new("amount", "1000")], _ => Task.FromResult<string?>(null)),
        new("Player", "UPGRADE LEVEL", [new("level", "1")], _ => Task.FromResult<string?>(null)),
        new("Player", "NEXT LEVEL", [], _ => Task.FromResult<string?>(null)),
        new(
            "Village",
            "SET HOUSE LEVEL",
            [
                new("houseId", "boathouse", () => Task.FromResult<IReadOnlyList<string>>(["boathouse"])),
                new("level", "1"),
            ],
            _ => Task.FromResult<string?>(null)
        ),
        new("Maker", "Maker.Wait", [new("hours", "1")], _ => Task.FromResult<string?>(null))
        {
            About = "Lets so many hours pass",
        },
        new("Arena", "ARENA INSTANT CATCH", [], _ => Task.FromResult<string?>(null)) { IsOn = true },
    ];

    public static readonly Template<KilnReporterStateViewDebug> Template = new(
        "debug/commands",
        ui => new() { list = ui.Scroll(Fill) }
    )
    {
        Example = view => view.Show(Examples),
    };

    public override void OnStateFirstEnter()
    {
        base.OnStateFirstEnter();
        cheats = [.. Cheats.Of(Game).OrderBy(cheat => cheat.Tab).ThenBy(cheat => cheat.Place)];
        MainThread.Forget(GetDebugCommandsListAndPopulateElements());
    }

    public void ShowTab(CheatTab tab) =>
        ShowAsTab(() => [.. cheats.Where(cheat => cheat.Tab == tab).Select(cheat => cheat.Command)]);

    /// <summary>The commands that the game server has for developers.</summary>
    public void ShowServer()
    {
        ShowAsTab(() => server);
        // It may have been silent before.
        if (server.Count == 0)
            MainThread.Forget(GetDebugCommandsListAndPopulateElements());
    }

    /// <summary>Any window, and wherever shortcuts lead.</summary>
    public void ShowWindows() => ShowAsTab(() => Reporter.Windows);

    /// <summary>A message with all its fields.</summary>
    internal void ShowMessage(MadeUpMessage message)
    {
        showTab = () => Show(message.Commands, isWide: true);
        showTab();
    }

    public override void Search(string text)
    {
        typed = text;
        if (typed.Length == 0)
        {
            showTab();
            return;
        }
        Show(
            [
                .. cheats
                    .Select(cheat => cheat.Command)
                    .Concat(server)
                    .Concat(Reporter.Windows)
                    .Select(command => (command, Fit: command.Fits(typed)))
                    .Where(hit => hit.Fit > 0)
                    .OrderByDescending(hit => hit.Fit)
                    .Select(hit => hit.command)
                    .Take(MostHits),
            ],
            isFound: true
        );
    }

    /// <summary>What needs nothing is done at once; else its first value can be typed.</summary>
    public override void TakeFirst()
    {
        if (typed.Length > 0)
            rows.FirstOrDefault()?.Take();
    }

    void ShowAsTab(Func<IReadOnlyList<ReporterCommand>> commands)
    {
        showTab = () => Show(commands());
        showTab();
    }

    async Task GetDebugCommandsListAndPopulateElements()
    {
        var reply = await Game.ConnectionManager.SendDataAndRegister<GetDebugCommandListReply>(
            new GetDebugCommandListRequest()
        );
        server = [.. reply.commands.Select(Make)];
        Search(typed);
    }

    ReporterCommand Make(DebugCommand command) =>
        new((command.id ?? "").Split('.')[0], command.id ?? "", [.. command.parameters.Select(ValueOf)], SendCommand)
        {
            About = command.description ?? "",
        };

    /// <summary>The server says in words what can stand there; several single ones are names to choose from.</summary>
    static ReporterValue ValueOf(DebugCommandParameter parameter)
    {
        var (id, about) = (parameter.id ?? "", parameter.description ?? "");
        string[] names = [.. about.Split(", ").Where(word => !word.StartsWith("else ", StringComparison.Ordinal))];
        return names.Length > 1 && !Array.Exists(names, name => name.Contains(' '))
            ? new(id, "", () => Task.FromResult<IReadOnlyList<string>>(names))
            : new(id, "") { Hint = $"{id}: {about}" };
    }

    Task<string?> SendCommand(ReporterCommand command)
    {
        var request = new SendDebugCommandRequest { id = command.Title };
        request.parameterValues.AddRange(
            command.Values.Select(value => new DebugCommandParameterValue { id = value.Name, value = value.Text })
        );
        var summary = string.Concat(request.parameterValues.Select(value => $"{value.id}:{value.value} ; "));
        Log.Info($"Debug Command {request.id} Sending with {request.parameterValues.Count} params: {summary}");
        Game.ConnectionManager.SendData(request);
        return Task.FromResult<string?>(null);
    }

    /// <summary>In two columns: the features of a tab side by side, what was found with the best first.</summary>
    /// <param name="isWide">Or all in one column, for commands with many values.</param>
    internal void Show(IReadOnlyList<ReporterCommand> commands, bool isFound = false, bool isWide = false)
    {
        rows.Clear();
        foreach (var old in list.Content.Children.ToArray())
            old.Destroy();
        var columns = isWide ? [list.Content.Child(Fill, "Column")] : new[] { Column(0), Column(1) };
        Span<float> ends = [0, 0];
        var groups = isFound
            ? [("", commands)]
            : commands
                .GroupBy(command => command.Group)
                .Select(group => (group.Key, (IReadOnlyList<ReporterCommand>)[.. group]));
        foreach (var (name, group) in groups)
        {
            // Whichever column is shorter.
            var at = isFound || isWide || ends[0] <= ends[1] ? 0 : 1;
            if (name.Length > 0)
            {
                columns[at].Text(Top(HeadingHeight).Up(-ends[at]), ReportLook.Heading, name.ToUpperInvariant());
                ends[at] += HeadingHeight;
            }
            // Those that are a title and nothing else stand two by two.
            var hasRoom = false;
            foreach (var command in group)
            {
                var height = ReportCommandRow.HeightOf(command);
                // What was found goes on in the second column.
                if (isFound && at == 0 && !hasRoom && ends[0] + height > list.Viewport.Size.Y)
                    at = 1;
                hasRoom &= command.IsPlain;
                if (hasRoom)
                    ends[at] -= height + Gap;
                var row = ReportCommandRow.Create(columns[at], Top(height).Up(-ends[at]), command, Game);
                if (command.IsPlain)
                    (row.Node.AnchorMin, row.Node.AnchorMax) = hasRoom
                        ? (row.Node.AnchorMin with { X = .5f }, row.Node.AnchorMax)
                        : (row.Node.AnchorMin, row.Node.AnchorMax with { X = .5f });
                rows.Add(row);
                ends[at] += height + Gap;
                hasRoom = command.IsPlain && !hasRoom;
            }
            ends[at] += Gap;
        }
        if (isFound && rows.Count > 0)
            rows[0].title.IsMarked = true;
        list.Content.SizeDelta = list.Content.SizeDelta with { Y = Math.Max(ends[0], ends[1]) };
        list.Normalized = new(0, 1);
    }

    Node Column(int at)
    {
        var column = list.Content.Child(
            Fill.Inset(at * BetweenColumns / 2, 0, (1 - at) * BetweenColumns / 2, 0),
            "Column"
        );
        column.AnchorMin = new(at / 2f, 0);
        column.AnchorMax = new((at + 1) / 2f, 1);
        return column;
    }
}
