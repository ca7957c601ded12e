using Tarnhook.Features.Ranks;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Who leads, and beside it what each place wins.</summary>
public sealed class RankingPage : Component
{
    public required RankList Ranking { get; init; }
    public required ViewContainer Prizes { get; init; }

    /// <summary>Opens what does not fit beside the ranking.</summary>
    public required TkButton AllPrizes { get; init; }

    /// <summary>Whom the player can pass next, where that is not said elsewhere.</summary>
    public required Label Next { get; init; }

    RankingRewardWindowModel all = new([]);
    Game? game;

    /// <summary>They are known before anybody has a place.</summary>
    public void Show(Game game, IEnumerable<ShortEventRankingRewardModel> prizes)
    {
        this.game = game;
        all = new([.. prizes]);
        AllPrizes.Node.Active = all.Rows.Any(row => row.Reward.PackElementModels.Count > EventPlaceElement.Slots);
        Prizes.Setup(
            new TkUniformListAdapter<ShortEventRankingRewardModel>(EventPlaceElement.Row, all.Rows).WithAction(row =>
                ((EventPlaceElement)row).Game = game
            )
        );
    }

    internal void ShowAll() =>
        game?.GameStateMachine.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
            all,
            ChangeStateFlag.Add
        );
}

/// <inheritdoc cref="RankingPage"/>
static class RankingPages
{
    extension(Node ui)
    {
        public RankingPage RankingPage()
        {
            ui.EventPage();
            ui.Phrase(Top(44).Inset(908, 0, 60, 0), Skin.Text.Value.ToLeft, "events.prizes");
            var page = ui.Add(
                new RankingPage
                {
                    Ranking = ui.RankList(Left(884)),
                    Prizes = ui.List(Fill.Inset(904, 56, 0, 0), Flow.Wrap(10, 10)),
                    Next = ui.Text(
                        Bottom(140).Inset(914, 0, 10, 0),
                        Skin.Text.Value.Sized(32).In(Skin.Sun).Edged() with
                        {
                            Wrap = true,
                        }
                    ),
                    AllPrizes = ui.RoundButton(Spot(1, 1, 52, 52), "gift"),
                }
            );
            page.AllPrizes.OnClick.AddListener(page.ShowAll);
            return page;
        }
    }
}

/// <summary>What a range of places wins.</summary>
public sealed class EventPlaceElement : BaseElement<ShortEventRankingRewardModel>
{
    public required RankingPlaceElement place;
    public required CompositeRewardElement first;
    public required CompositeRewardElement second;

    /// <summary>For which there is room.</summary>
    public const int Slots = 2;

    /// <summary>Knows what to say about a reward that was pressed.</summary>
    public Game? Game { get; set; }

    public static readonly Template<EventPlaceElement> Row = new(
        "events/place",
        ui =>
        {
            ui.Place(Centre(430, 132));
            var plate = ui.Panel(Fill.Inset(4, 2, 4, 2), Skin.Panel with { Nets = false, Shadow = 4 });
            var first = plate.Put(RewardElements.Bare, Left(180).High(200).Along(96));
            var second = plate.Put(RewardElements.Bare, Left(180).High(200).Along(230));
            first.Node.Scale = second.Node.Scale = new(.58f, .58f, 1);
            return new()
            {
                place = plate.Put(RankingPlaceElement.Template, Left(84).High(72).Along(20)),
                first = first,
                second = second,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(first.RewardClicked, () => Explain(first));
        Listen(second.RewardClicked, () => Explain(second));
    }

    void Explain(CompositeRewardElement reward) =>
        Game?.RewardManager.OnRewardClick(new(reward.Node, reward.Model), ControlAccess);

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
