using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <summary>
/// People in their places on a sheet of paper, or straight on the water, with the player's own line large among them. It
/// opens there.
/// </summary>
public sealed class PaperRankList : Component
{
    public const float Width = 752;

    public required ViewContainer Lines { get; init; }
    public required ViewContainerAnchor Anchor { get; init; }
    public required Label Empty { get; init; }

    /// <summary>Of everybody but the player.</summary>
    public Template<RankingRowView> Row { get; init; } = RankingRowView.OnPaper;
    public Template<RankingRowView> OwnRow { get; init; } = RankingRowView.OwnOnPaper;

    /// <param name="isWhole">Also with flag, clan and strength.</param>
    /// <param name="isStrong">Also with their strength alone.</param>
    public static PaperRankList Build(INode sheet, At at, bool isWhole = false, bool isStrong = false)
    {
        var (room, lines, anchor) = List(sheet, at);
        return room.Add(
            new PaperRankList
            {
                Lines = lines,
                Anchor = anchor,
                Empty = Nobody(room, Skin.Text.Body.In(Skin.OnPaper)),
                Row =
                    isWhole ? RankingRowView.WholeOnPaper
                    : isStrong ? RankingRowView.StrongOnPaper
                    : RankingRowView.OnPaper,
                OwnRow =
                    isWhole ? RankingRowView.OwnWholeOnPaper
                    : isStrong ? RankingRowView.OwnStrongOnPaper
                    : RankingRowView.OwnOnPaper,
            }
        );
    }

    public static PaperRankList BuildOnWater(INode water, At at)
    {
        var (room, lines, anchor) = List(water, at);
        return room.Add(
            new PaperRankList
            {
                Lines = lines,
                Anchor = anchor,
                Empty = Nobody(room, Skin.Text.Body.Edged()),
                Row = RankingRowView.OnWater,
            }
        );
    }

    static (Node, ViewContainer, ViewContainerAnchor) List(INode ui, At at)
    {
        var room = ui.Child(at, "Ranking");
        var lines = room.List(Fill, Flow.Down(4));
        return (room, lines, lines.Node.Add(new ViewContainerAnchor { Container = lines }));
    }

    static Label Nobody(Node room, TextStyle style)
    {
        var empty = room.Says(Fill.Inset(60, 40, 60, 60), style.Sized(38), "ranks.nobody");
        // Who is there is not known before the first answer.
        empty.Node.Active = false;
        return empty;
    }

    /// <param name="rows">The player's own may be among them.</param>
    /// <param name="own">Without a place it stands last; none when he takes no part.</param>
    /// <param name="isNews">Of the list that the window shows already: whoever has scrolled on reads on where he is.</param>
    public void Show(IController window, IReadOnlyList<RankingRowModel> rows, RankingRowModel? own, bool isNews = false)
    {
        var readsOn = isNews && Anchor.IsReadOn(window);
        var others = rows.Where(row => !row.Player.IsCurrentPlayer).ToList();
        var before = own is null or { Place: < 1 }
            ? others
            : others.FindAll(row => row.Place > 0 && row.Place <= own.Place);
        Lines.Setup(
            CompoundAdapter.Concatenate(
                RankingRowController.List(window, before, Row),
                RankingRowController.List(window, own is null ? [] : [own], OwnRow),
                RankingRowController.List(window, others.Except(before), Row)
            )
        );
        // A list that nobody has seen yet has no lines to count.
        Empty.Node.Active = others.Count == 0 && own is null;
        if (!readsOn)
            Anchor.OpenAt(own is null ? 0 : before.Count, window);
    }
}
