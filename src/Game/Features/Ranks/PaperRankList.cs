using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Ranks;

/// <summary>People in their places on a sheet of paper, with the player's own line large among them. It opens there.</summary>
public sealed class PaperRankList : Component
{
    public required ViewContainer Lines { get; init; }
    public required ViewContainerAnchor Anchor { get; init; }

    public static PaperRankList Build(INode sheet, At at)
    {
        var room = sheet.Child(at, "Ranking");
        var lines = room.List(At.Fill, Flow.Down(4));
        return room.Add(
            new PaperRankList { Lines = lines, Anchor = lines.Node.Add(new ViewContainerAnchor { Container = lines }) }
        );
    }

    /// <param name="rows">The player's own may be among them.</param>
    /// <param name="own">Without a place it stands last; none when he takes no part.</param>
    public void Show(IController window, IReadOnlyList<RankingRowModel> rows, RankingRowModel? own)
    {
        var others = rows.Where(row => !row.Player.IsCurrentPlayer).ToList();
        var before = own is null or { Place: 0 } ? others : others.FindAll(row => row.Place <= own.Place);
        Lines.Setup(
            CompoundAdapter.Concatenate(
                RankingRowController.List(window, before, RankingRowView.OnPaper),
                RankingRowController.List(window, own is null ? [] : [own], RankingRowView.OwnOnPaper),
                RankingRowController.List(window, others.Except(before), RankingRowView.OnPaper)
            )
        );
        if (Lines.ElementsCount > 0)
            Anchor.MoveToElementImmediately(own is null ? 0 : before.Count);
    }
}
