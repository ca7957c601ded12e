using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>The log of client and server: what is typed stays, a press shows a line whole and where it came from.</summary>
public sealed class KilnReporterStateViewLogs : KilnReporterState
{
    const float RowHeight = 34;

    static readonly (LogKind Level, string Title)[] levels =
    [
        (LogKind.Log, "LOG"),
        (LogKind.Warning, "WARNING"),
        (LogKind.Error, "ERROR"),
    ];

    readonly HashSet<LogKind> hidden = [];
    bool isCollapsed = true;
    string typed = "";
    LogModel? chosen;
    LongList<ReportLogRowEntry> list = null!;

    public required IReadOnlyList<ReportButton> levelToggles;
    public required ReportButton collapseToggle;
    public required ReportButton clearButton;
    public required ReportButton topButton;
    public required ReportButton bottomButton;
    public required ReportButton copyButton;
    public required ScrollArea scroll;
    public required ScrollArea details;
    public required Label stacktraceText;

    KilnReporterLogger Logger => Reporter.ReporterLogger!;

    public static readonly Template<KilnReporterStateViewLogs> Template = new(
        "debug/logs",
        ui =>
        {
            var bar = ui.Child(Top(48), "Filters");
            ReportButton Button(int at, string title) =>
                ReportButton.Create(bar, Left(190).Inset(at * 200, 0, 0, 0), title);
            var scroll = ui.Scroll(Fill.Inset(0, 60, 0, 250));
            var details = ui.Panel(Bottom(236), ReportLook.Well).Scroll(Fill.Inset(18, 12, 18, 12));
            details.Content.Add(
                new VerticalGroup
                {
                    ControlWidth = true,
                    ControlHeight = true,
                    ExpandWidth = true,
                }
            );
            details.Content.Add(new FitContent { Height = true });
            return new()
            {
                levelToggles = [.. levels.Select((level, at) => Button(at, level.Title))],
                collapseToggle = Button(3, "COLLAPSE"),
                clearButton = Button(4, "CLEAR"),
                topButton = Button(5, "TOP"),
                bottomButton = Button(6, "BOTTOM"),
                copyButton = Button(7, "COPY"),
                scroll = scroll,
                details = details,
                stacktraceText = details.Content.Text(Fill, ReportLook.Text.Sized(23).ToLeft with { Wrap = true }),
            };
        }
    )
    {
        Example = view => view.ShowExample(),
    };

    public override void OnStateFirstEnter()
    {
        base.OnStateFirstEnter();
        list = MakeList(at => Logger.Logs[at]);
        foreach (var (toggle, (level, _)) in levelToggles.Zip(levels))
            toggle.button.OnClick.AddListener(() =>
            {
                if (!hidden.Remove(level))
                    hidden.Add(level);
                Filter();
            });
        collapseToggle.button.OnClick.AddListener(() =>
        {
            isCollapsed = !isCollapsed;
            Filter();
        });
        clearButton.button.OnClick.AddListener(() =>
        {
            Logger.Clear();
            (chosen, stacktraceText.Text) = (null, "");
        });
        topButton.button.OnClick.AddListener(() => list.GoToStart());
        bottomButton.button.OnClick.AddListener(() => list.GoToEnd());
        copyButton.button.OnClick.AddListener(Copy);
        Logger.Changed += gone =>
        {
            if (Node.ActiveInTree)
                ShowLines(gone);
        };
        Filter();
    }

    public override void OnStateEnter()
    {
        base.OnStateEnter();
        ShowLines(-1);
    }

    public override void Search(string text)
    {
        typed = text;
        Filter();
    }

    void Filter()
    {
        Logger.Filter(
            new(
                !hidden.Contains(LogKind.Log),
                !hidden.Contains(LogKind.Warning),
                !hidden.Contains(LogKind.Error),
                typed,
                isCollapsed
            )
        );
        collapseToggle.IsMarked = isCollapsed;
    }

    void ShowLines(int gone)
    {
        list.SetCount(Logger.Logs.Count, gone);
        if (gone < 0)
            list.GoToEnd();
        foreach (var (toggle, (level, title)) in levelToggles.Zip(levels))
        {
            toggle.Title = $"{title} {Logger.Counts.GetValueOrDefault(level)}";
            toggle.IsMarked = !hidden.Contains(level);
        }
    }

    LongList<ReportLogRowEntry> MakeList(Func<int, LogModel> lineAt) =>
        scroll.Node.Add(
            new LongList<ReportLogRowEntry>
            {
                Area = scroll,
                RowHeight = RowHeight,
                FollowsEnd = true,
                MakeRow = content => ReportLogRowEntry.Create(content, Top(RowHeight), Choose),
                Fill = (row, at) => row.Show(lineAt(at)),
            }
        );

    void Choose(LogModel line)
    {
        chosen = line;
        stacktraceText.Text = Label.Escape($"{line.Condition}\n{line.From}");
        details.Normalized = new(0, 1);
    }

    /// <summary>The chosen line; without one all that are shown.</summary>
    void Copy() =>
        Desktop.Clipboard = chosen is { } line
            ? $"{line.Condition}\n{line.From}"
            : string.Join('\n', Logger.Logs.Select(each => each.Condition));

    void ShowExample()
    {
        var same = new Repeats { Count = 3 };
        LogModel[] lines =
        [
            new(LogKind.Log, "[HVN] State machine changed from null to MainScreenWindowState", "", 12.3f, 60, 84.2f)
            {
                Repeats = new() { Count = 1 },
            },
            new(LogKind.Warning, "[Server] AddRodRequest refused: the rack is full", "", 14.01f, 59.8f, 84.9f)
            {
                Repeats = same,
            },
            new(LogKind.Exception, "InvalidOperationException: Test exception", "at Rods.Add()", 15.5f, 60, 85)
            {
                Repeats = new() { Count = 1 },
            },
        ];
        list = MakeList(at => lines[at]);
        list.SetCount(lines.Length);
        Choose(lines[2]);
    }
}

/// <summary>One line of the log.</summary>
public sealed class ReportLogRowEntry : Component
{
    const int MostCharacters = 170;

    LogModel? line;

    public required Box typeMark;
    public required Label timeText;
    public required Label entryText;
    public required Label countText;
    public required Label runText;

    public static ReportLogRowEntry Create(Node place, At at, Action<LogModel> chosen)
    {
        var button = place.Button(at, Colour.White with { A = 0 });
        var style = ReportLook.Text.Sized(23);
        var row = button.Node.Add(
            new ReportLogRowEntry
            {
                typeMark = button.Box(Left(5).Inset(0, 5, 0, 5), Skin.Quiet),
                timeText = button.Text(Left(100).Inset(12, 0, 0, 0), style.In(Skin.Quiet).ToRight),
                entryText = button.Text(Fill.Inset(126, 0, 290, 0), style.ToLeft with { End = TextEnd.Dots }),
                countText = button.Text(Right(70).Inset(0, 0, 210, 0), style.In(Skin.Sun).ToRight),
                runText = button.Text(Right(200), style.In(Skin.Quiet).ToRight),
            }
        );
        button.ClickSound = null;
        button.OnClick.AddListener(() =>
        {
            if (row.line is { } shown)
                chosen(shown);
        });
        return row;
    }

    public void Show(LogModel model)
    {
        line = model;
        var text = model.Condition.AsSpan(0, Math.Min(MostCharacters, model.Condition.Length));
        var end = text.IndexOf('\n');
        entryText.Text = Label.Escape((end < 0 ? text : text[..end]).ToString());
        timeText.Text = $"{model.Time:0.000}";
        countText.Text = model.Repeats.Count > 1 ? $"×{model.Repeats.Count}" : "";
        runText.Text = $"{model.Fps:0} · {model.Memory:0} MB";
        typeMark.Tint = model.Level switch
        {
            LogKind.Log => Skin.Blue.Body,
            LogKind.Warning => Skin.Sun,
            _ => Skin.Hot,
        };
    }
}
