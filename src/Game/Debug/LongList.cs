namespace Tarnhook.Debug;

/// <summary>A list of any length, all of whose rows are equally high: it has only those that can be seen, and uses them again.</summary>
/// <typeparam name="TRow">Below the content of a scroll area, as wide as that.</typeparam>
public sealed class LongList<TRow> : Component
    where TRow : Component
{
    readonly List<(TRow Row, int Shown)> rows = [];
    int count;

    public required ScrollArea Area { get; init; }
    public required float RowHeight { get; init; }
    public required Func<Node, TRow> MakeRow { get; init; }

    /// <summary>Puts an entry into a row.</summary>
    public required Action<TRow, int> Fill { get; init; }

    /// <summary>While the list stands at its end, what is new comes into sight.</summary>
    public bool FollowsEnd { get; init; }

    /// <summary>What is seen now; the others are on their way to be used again.</summary>
    public IEnumerable<TRow> Rows => rows.Where(each => each.Shown >= 0).Select(each => each.Row);

    int InSight => (int)MathF.Ceiling(Area.Viewport.Size.Y / RowHeight) + 1;

    bool IsAtEnd => Area.Content.Size.Y <= Area.Viewport.Size.Y || Area.Normalized.Y * Room < RowHeight / 2;

    float Room => Math.Max(0, Area.Content.Size.Y - Area.Viewport.Size.Y);

    /// <param name="gone">So many entries have gone from the beginning: what is seen stays where it is.</param>
    public void SetCount(int value, int gone = 0)
    {
        var (wasAtEnd, top) = (IsAtEnd, Area.Content.AnchoredPosition.Y);
        count = value;
        Area.Content.SizeDelta = Area.Content.SizeDelta with { Y = count * RowHeight };
        if (FollowsEnd && wasAtEnd)
            GoToEnd();
        else if (gone > 0)
            Area.ChangeContent(() =>
                Area.Content.AnchoredPosition = Area.Content.AnchoredPosition with
                {
                    Y = Math.Max(0, top - gone * RowHeight),
                }
            );
        Refresh();
    }

    public void GoToStart() => Area.Normalized = new(0, 1);

    public void GoToEnd() => Area.Normalized = default;

    /// <summary>The entries themselves have changed.</summary>
    public void Refresh()
    {
        for (int i = 0; i < rows.Count; i++)
            rows[i] = rows[i] with { Shown = -1 };
        Arrange();
    }

    protected override void AfterFrames() => Arrange();

    void Arrange()
    {
        int first = Math.Max(0, (int)(Area.Content.AnchoredPosition.Y / RowHeight)),
            needed = InSight;
        while (rows.Count < needed)
            rows.Add((MakeRow(Area.Content), -1));
        // An entry has always the same row, so one that goes out of sight makes room for the one that comes in.
        for (int entry = first; entry < first + rows.Count; entry++)
        {
            var at = entry % rows.Count;
            var wanted = entry < count ? entry : -1;
            var (row, shown) = rows[at];
            if (shown == wanted && row.Node.Active == wanted >= 0)
                continue;
            row.Node.Active = wanted >= 0;
            rows[at] = (row, wanted);
            if (wanted < 0)
                continue;
            row.Node.AnchoredPosition = row.Node.AnchoredPosition with { Y = -(entry + .5f) * RowHeight };
            Fill(row, entry);
        }
    }
}
