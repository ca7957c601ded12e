using Tarnhook.Features.Ranks;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Who leads, and beside it what each place wins.</summary>
public sealed class RankingPage : Component
{
    public required RankList Ranking { get; init; }
    public required ViewContainer Prizes { get; init; }

    /// <param name="own">Below the list while the player's place in it is out of sight; none when he takes no part.</param>
    public void Show(
        IController window,
        IReadOnlyList<RankingRowModel> rows,
        RankingRowModel? own,
        IEnumerable<ShortEventRankingRewardModel> prizes
    )
    {
        Ranking.Show(window, rows, own);
        Prizes.Setup(new TkUniformListAdapter<ShortEventRankingRewardModel>(EventPlaceElement.Row, prizes));
    }
}

/// <inheritdoc cref="RankingPage"/>
static class RankingPages
{
    extension(Node ui)
    {
        public RankingPage RankingPage()
        {
            ui.EventPage();
            ui.Phrase(Top(44).Inset(908, 0, 0, 0), Skin.Text.Value.ToLeft, "events.prizes");
            return ui.Add(
                new RankingPage
                {
                    Ranking = ui.RankList(Left(884)),
                    Prizes = ui.List(Fill.Inset(904, 56, 0, 0), Flow.Down(10)),
                }
            );
        }
    }
}

/// <summary>What a range of places wins.</summary>
public sealed class EventPlaceElement : BaseElement<ShortEventRankingRewardModel>
{
    public required RankingPlaceElement place;
    public required CompositeRewardElement first;
    public required CompositeRewardElement second;

    public static readonly Template<EventPlaceElement> Row = new(
        "events/place",
        ui =>
        {
            ui.Place(Centre(430, 132));
            var plate = ui.Panel(Fill.Inset(4, 2, 4, 2), Skin.Panel with { Nets = false, Shadow = 4 });
            var first = plate.Put(RewardElements.Element, Left(180).High(200).Along(96));
            var second = plate.Put(RewardElements.Element, Left(180).High(200).Along(230));
            first.Node.Scale = second.Node.Scale = new(.58f, .58f, 1);
            return new()
            {
                place = plate.Put(RankingPlaceElement.Template, Left(84).High(72).Along(20)),
                first = first,
                second = second,
            };
        }
    );

    protected override void OnModelChanged(
        ShortEventRankingRewardModel? oldModel,
        ShortEventRankingRewardModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.MinRange, newModel.MaxRange));
        first.Show(newModel.Reward.FirstPackElement);
        second.Show(newModel.Reward.PackElementModels.ElementAtOrDefault(1));
    }
}
