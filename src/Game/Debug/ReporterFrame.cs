/*
 * Holds the makers' panel together: it builds the frame and its views, shows one view at a time,
 * and hands the typed text and Enter to that one. Setup comes first, since it stores the game that
 * the views, the close button and the keys need; Enter and Leave then go with each opening and
 * closing. A press on a tab runs through Choose into Show, which swaps the current view, while
 * callers reach a view by its type through the generic Show. The current view outlives a closing,
 * so Enter can return to it.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>What all views of the makers' panel have around them: one field to search in all of it, tabs, a clock and a line that tells what came of a press.</summary>
public sealed class ReporterFrame : Component
{
    const string Idle = "Type to find anything · Enter does the first · Escape closes";

    readonly List<KilnReporterState> views = [];
    /// <summary>
    /// The position in this list is what Choose takes. Several tabs may share one view; Open then
    /// turns that view to the part the tab stands for.
    /// </summary>
    readonly List<(ReportButton Button, KilnReporterState View, Action? Open)> tabs = [];
    Game game = null!;
    /// <summary>
    /// Null until the first Enter, which is why the search handlers ask before they call it.
    /// </summary>
    KilnReporterState? current;
    /// <summary>
    /// Set by a released press and kept over frames until some field has the keyboard.
    /// </summary>
    bool wantsSearch;

    public required TextField search;
    public required Node tabRow;
    public required Node content;
    public required Label clock;
    public required Label foot;
    public required TkButton closeButton;
    public required ReportChooser chooser;

    public static readonly Template<ReporterFrame> Template = new(
        "debug/panel",
        ui =>
        {
            ui.Place(Fill);
            ui.Add(new Box { Tint = ReportLook.Ground });
            var bar = ui.Box(Top(76), ReportLook.Bar).Node;
            var search = ReportStringInputButton.Create(bar, Left(400).Inset(20, 12, 0, 12), "Search");
            var close = ReportButton.Create(bar, Right(56).Inset(0, 12, 20, 12), "×");
            var clock = bar.Text(Right(130).Inset(0, 0, 92, 0), ReportLook.Quiet.ToRight);
            var tabRow = bar.Child(Fill.Inset(440, 12, 240, 12), "Tabs");
            tabRow.Add(
                new HorizontalGroup
                {
                    Spacing = 8,
                    ControlHeight = true,
                    ExpandHeight = true,
                }
            );
            var content = ui.Child(Fill.Inset(20, 92, 20, 52), "Content");
            var foot = ui.Text(Bottom(44).Inset(24, 0, 24, 0), ReportLook.Quiet.ToLeft, Idle);
            return new()
            {
                search = search.inputField,
                tabRow = tabRow,
                content = content,
                clock = clock,
                foot = foot,
                closeButton = close.button,
                chooser = ReportChooser.Create(ui),
            };
        }
    )
    {
        Example = frame => frame.ShowExample(),
    };

    public void Setup(Game owner)
    {
        game = owner;
        closeButton.OnClick.AddListener(() => game.KilnReporter.Show(false));
        search.Changed += typed => current?.Search(typed.Trim());
        search.Submitted += _ => current?.TakeFirst();
        // One view serves the tab of each CheatTab value and also WINDOWS and BE TEST, so it is
        // made once and only the actions differ.
        var cheats = Add(KilnReporterStateViewDebug.Template);
        foreach (var tab in Enum.GetValues<CheatTab>())
            AddTab(tab.ToString(), cheats, () => cheats.ShowTab(tab));
        AddTab("WINDOWS", cheats, cheats.ShowWindows);
        AddTab("LOGS", Add(KilnReporterStateViewLogs.Template));
        AddTab("INFO", Add(KilnReporterStateViewInfo.Template));
        AddTab("BE TEST", cheats, cheats.ShowServer);
        // These last two get no tab; they are shown by asking for their type.
        Add(KilnReporterStateViewAnswer.Template);
        Add(KilnReporterStateOverrideAssets.Template);
    }

    /// <summary>Where it was when it was closed, ready to search.</summary>
    public void Enter()
    {
        foot.Text = Idle;
        // On the first opening current is null, the pattern fails and the first tab is chosen. A
        // view that can be restored is entered again as it stands, with its tab still marked.
        if (current is not { IsRestoreable: true })
            Choose(0);
        else
            current.OnStateEnter();
        search.Select(all: true);
    }

    public void Leave()
    {
        chooser.Close();
        current?.OnStateExit();
    }

    public T Show<T>()
        where T : KilnReporterState
    {
        // Throws when Setup has added no view of this type.
        var view = views.OfType<T>().First();
        search.Text = "";
        Show(view);
        return view;
    }

    public void Tell(string text) => foot.Text = Label.Escape(text);

    /// <summary>What the server refuses and what fails is said in the log alone, so the foot repeats it.</summary>
    public void Hear(LogModel line)
    {
        // An error always passes; other lines need the word "refused" in just this case. While the
        // panel is hidden nothing is repeated.
        if (game.KilnReporter.IsShown && (line.Level == LogKind.Error || line.Condition.Contains("refused")))
            Tell(line.Condition);
    }

    /// <summary>Keys that mean something in the whole panel.</summary>
    public bool Takes(KeyCode key)
    {
        // True tells the caller that the key is used up. Escape undoes one layer for each press:
        // with a chooser open and text in the search field, the first press closes the chooser,
        // the second empties the field and the third hides the panel.
        switch (key)
        {
            case KeyCode.F2:
                game.KilnReporter.Show(false);
                return true;
            case KeyCode.Escape or KeyCode.Back:
                if (chooser.IsOpen)
                    chooser.Close();
                else if (search.Text.Length > 0)
                    search.Text = "";
                else
                    game.KilnReporter.Show(false);
                return true;
            default:
                return false;
        }
    }

    protected override void EachFrame()
    {
        // The label is written only when the rounded time differs, so 63.41 and 63.44 cost one
        // change, not two.
        var time = $"{Clock.Now:0.0}";
        if (clock.Text != time)
            clock.Text = time;
        // Whoever types after a press means the search field.
        wantsSearch |= Pointer.Up;
        // While the chooser is open the wish stays set, and the field is selected once it has
        // closed.
        if (!wantsSearch || chooser.IsOpen)
            return;
        if (!Keyboard.IsTyping)
            search.Select(all: true);
        // If the keyboard has not come to a field by now, the wish stays and the next frame tries
        // again.
        wantsSearch = !Keyboard.IsTyping;
    }

    T Add<T>(Template<T> template)
        where T : KilnReporterState
    {
        // Setup of the view receives the game, so the field must be filled before the first view
        // is added.
        var view = template.Make(content, made => made.Setup(game));
        view.Node.Active = false;
        views.Add(view);
        return view;
    }

    void AddTab(string title, KilnReporterState view, Action? open = null)
    {
        var button = ReportButton.Create(tabRow, Left(ReportLook.WidthOf(title)), title);
        // Taken before the tab is added, so it equals the tab's own index: 0 for the first. The
        // handler captures this local, which later tabs don't change.
        var place = tabs.Count;
        button.button.OnClick.AddListener(() => Choose(place));
        tabs.Add((button, view, open));
    }

    void Choose(int place)
    {
        search.Text = "";
        // Show takes the mark off all tabs, so the new mark must come after it. Open runs even
        // when the view stays the same, which is how one moves between tabs that share a view.
        Show(tabs[place].View);
        tabs[place].Open?.Invoke();
        tabs[place].Button.IsMarked = true;
    }

    void Show(KilnReporterState view)
    {
        foreach (var tab in tabs)
            tab.Button.IsMarked = false;
        // The marks are cleared before this return because the next tab may belong to the same
        // view; that view is then neither left nor entered again.
        if (view == current)
            return;
        current?.OnStateExit();
        current?.Node.Active = false;
        current = view;
        view.Node.Active = true;
        view.OnStateEnter();
    }

    /// <summary>
    /// Works without Setup: the buttons get no handlers and the view is made without a game.
    /// </summary>
    void ShowExample()
    {
        clock.Text = "63.4";
        foreach (var title in Enum.GetNames<CheatTab>())
            ReportButton.Create(tabRow, Left(ReportLook.WidthOf(title)), title);
        var view = KilnReporterStateViewDebug.Template.Make(content);
        view.Show(KilnReporterStateViewDebug.Examples);
    }
}
