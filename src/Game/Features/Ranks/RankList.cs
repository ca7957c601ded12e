using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>People in their places. Wherever the list is, the player sees his own line, in it or below.</summary>
public sealed class RankList : Component
{
    public required ViewContainer Lines { get; init; }
    public required ViewContainerAnchor Anchor { get; init; }
    public required ViewContainer Own { get; init; }
    public required OwnRankingLine OwnLine { get; init; }
    public required Label Empty { get; init; }

    /// <summary>
    /// Shows the player in the middle, between those whom he can catch up with and those who are behind him. Whoever has
    /// scrolled on reads on where he is.
    /// </summary>
    public void Show(IController window, IReadOnlyList<RankingRowModel> rows, RankingRowModel? own)
    {
        var readsOn = Anchor.IsReadOn(window);
        Empty.Node.Active = rows.Count == 0;
        Lines.Setup(RankingRowController.List(window, rows));
        Own.Setup(RankingRowController.List(window, own is null ? [] : [own]));
        OwnLine.Show(rows, own is not null);
        var place = rows.ToList().FindIndex(row => row.Player.IsCurrentPlayer);
        if (rows.Count > 0 && !readsOn)
            Anchor.OpenAt(Math.Max(0, place), window);
    }
}

/// <summary>Lists of people in layouts.</summary>
static class RankListBuilder
{
    extension(INode ui)
    {
        /// <summary>A panel, 884 wide.</summary>
        public RankList RankList(At at)
        {
            var panel = ui.Panel(at, Skin.Panel);
            var lines = panel.List(Fill.Inset(24, 16, 24, 152), Flow.Down(10, new(0, 6, 0, 6)));
            var mine = panel.Child(Bottom(146), "Own");
            var empty = panel.Says(Fill.Inset(80, 40, 80, 180), Skin.Text.Body.Sized(38), "ranks.nobody");
            // Who is there is not known before the first answer.
            empty.Node.Active = false;
            mine.Box(Top(3).Inset(32, 0, 32, 0), Colour.White with { A = .2f }).CatchesPointer = false;
            return panel.Node.Add(
                new RankList
                {
                    Lines = lines,
                    Anchor = lines.Node.Add(new ViewContainerAnchor { Container = lines }),
                    Own = mine.List(Bottom(112).Inset(24, 0, 24, 0).Up(18), Flow.Down(0, new(0, 6, 0, 6))),
                    OwnLine = panel.Node.Add(
                        new OwnRankingLine
                        {
                            List = lines,
                            Line = mine,
                            Room = 136,
                        }
                    ),
                    Empty = empty,
                }
            );
        }
    }
}
