using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// The player's own line below a ranking. It is there while his place in the list is out of sight, and makes room for the
/// list otherwise, so that nobody sees himself twice.
/// </summary>
public sealed class OwnRankingLine : Component
{
    public required ViewContainer List { get; init; }

    /// <summary>His line, with all that belongs to it.</summary>
    public required Node Line { get; init; }

    /// <summary>By how much the list is longer without it.</summary>
    public required float Room { get; init; }

    int place = -1;
    bool isNeeded = true;

    /// <summary>Takes the rows that the list shows.</summary>
    /// <param name="hasLine">He takes part at all.</param>
    public void Show(IReadOnlyList<RankingRowModel> rows, bool hasLine) =>
        Show(hasLine ? rows.ToList().FindIndex(row => row.Player.IsCurrentPlayer) : -1, hasLine);

    /// <param name="index">Of his own row in the list; -1 while it is not among them.</param>
    /// <param name="hasLine">He takes part at all.</param>
    public void Show(int index, bool hasLine)
    {
        place = index;
        Need(hasLine);
    }

    protected override void AfterFrames()
    {
        if (place >= 0 && place < List.ElementsCount)
            Need(List.IsElementAbove(place, .5f) || List.IsElementBelow(place, .5f));
    }

    void Need(bool value)
    {
        Line.Active = value;
        if (isNeeded == value)
            return;
        isNeeded = value;
        var list = List.Above<ScrollArea>()!.Node;
        list.OffsetMin += new Vector2(0, value ? Room : -Room);
    }
}
