/*
 * Shows a text of several lines and narrows it to those that contain what is typed in the panel's
 * search field. Show keeps the lines and Search builds the visible text from them, so Show has to
 * come first.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>A long answer, such as the challenges of a day; what is typed leaves the lines with it.</summary>
public sealed class KilnReporterStateViewAnswer : KilnReporterState
{
    /// <summary>
    /// The whole answer, never narrowed, so that deleting letters from the search brings lines
    /// back.
    /// </summary>
    string[] lines = [];

    public required Label text;
    public required ScrollArea scroll;

    public override bool IsRestoreable => false;

    public static readonly Template<KilnReporterStateViewAnswer> Template = new(
        "debug/answer",
        ui =>
        {
            var scroll = ui.Scroll(Fill);
            scroll.Content.Add(
                new VerticalGroup
                {
                    ControlWidth = true,
                    ControlHeight = true,
                    ExpandWidth = true,
                }
            );
            scroll.Content.Add(new FitContent { Height = true });
            return new()
            {
                scroll = scroll,
                text = scroll.Content.Text(Fill, ReportLook.Text.ToLeft with { Wrap = true }),
            };
        }
    )
    {
        Example = view => view.Show("Searched Date: 2024-01-01\nChallenge 1 / 1\nId: pike-weight"),
    };

    public void Show(string answer)
    {
        lines = answer.Split('\n');
        // Goes through Search so that a new answer is escaped and scrolled like a filtered one.
        Search("");
    }

    public override void Search(string typed)
    {
        // Escaped only after filtering, so that the search compares with the answer's own
        // characters.
        text.Text = Label.Escape(
            string.Join('\n', lines.Where(line => line.Contains(typed, StringComparison.OrdinalIgnoreCase)))
        );
        scroll.Normalized = new(0, 1);
    }
}
