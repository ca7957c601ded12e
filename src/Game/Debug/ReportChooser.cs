/*
 * A search overlay in which somebody picks one text from a list. Open resets it, waits for the
 * choices and filters them by what was typed meanwhile; Find keeps the matches in found, from
 * which the rows and Enter read; Take closes the overlay and hands the text to the callback given
 * to Open. Create wires these together and leaves the overlay hidden.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>One of many texts: typing leaves those that contain it, and Enter takes the first.</summary>
public sealed class ReportChooser : Component
{
    const float RowHeight = 50;

    IReadOnlyList<string> all = [];
    List<string> found = [];
    Action<string> chosen = _ => { };

    public required Label title;
    public required TextField search;
    public LongList<ReportButton> list = null!;

    public bool IsOpen => Node.Active;

    public async Task Open(string name, Func<Task<IReadOnlyList<string>>> choices, Action<string> whenChosen)
    {
        (title.Text, all, chosen) = (Label.Escape(name), [], whenChosen);
        Node.Active = true;
        search.Text = "";
        Find("");
        search.Select();
        // This local hides the field found, so the rows change only when Find runs below. If
        // choices fails, the exception goes into the returned task and the list stays empty.
        var found = await choices();
        // Somebody may have opened it for something else meanwhile.
        if (IsDestroyed || chosen != whenChosen)
            return;
        all = found;
        Find(search.Text);
    }

    public void Close() => Node.Active = false;

    public static ReportChooser Create(Node place)
    {
        var node = place.Child(Fill, "Chooser");
        var behind = node.Button(Fill, Skin.Shade);
        var plate = node.Panel(Fill.Wide(760).Inset(0, 60, 0, 60), Skin.Small with { Radius = 20 });
        var title = plate.Text(Top(50).Inset(24, 8, 24, 0), ReportLook.Quiet.ToLeft);
        var search = ReportStringInputButton.Create(plate.Node, Top(54).Inset(20, 62, 20, 0), "Search").inputField;
        var scroll = plate.Scroll(Fill.Inset(20, 130, 20, 20));
        var chooser = node.Add(new ReportChooser { title = title, search = search });
        chooser.list = scroll.Node.Add(
            new LongList<ReportButton>
            {
                Area = scroll,
                RowHeight = RowHeight,
                MakeRow = chooser.MakeRow,
                Fill = (row, at) => row.Title = chooser.found[at],
            }
        );
        behind.OnClick.AddListener(chooser.Close);
        search.Changed += chooser.Find;
        search.Submitted += _ => chooser.Take(chooser.found.FirstOrDefault());
        node.Active = false;
        return chooser;
    }

    ReportButton MakeRow(Node content)
    {
        var row = ReportButton.Create(content, Top(RowHeight - 6), "", isToLeft: true);
        // Read at the press, since the row is made without a title and gets one later through
        // Fill.
        row.button.OnClick.AddListener(() => Take(row.Title));
        return row;
    }

    void Find(string typed)
    {
        typed = typed.Trim();
        // The sort keeps the order among equals: "ro" on Iron, Rod, Rope gives Rod, Rope, Iron.
        // Empty text matches all and leaves the order as it was.
        found =
        [
            .. all.Where(each => each.Contains(typed, StringComparison.OrdinalIgnoreCase))
                .OrderByDescending(each => each.StartsWith(typed, StringComparison.OrdinalIgnoreCase)),
        ];
        list.SetCount(found.Count);
        list.GoToStart();
    }

    void Take(string? text)
    {
        if (text is null)
            return;
        // Closed first, so that a callback which opens the chooser again does not find it shut
        // afterwards.
        Close();
        chosen(text);
    }
}
