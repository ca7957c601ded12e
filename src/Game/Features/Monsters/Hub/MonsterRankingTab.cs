using Tarnhook.Features.Events;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>Who hunts best here. It is asked for whenever somebody looks.</summary>
public sealed class MonstersRankingTabController
    : BaseController<MonstersRankingTabView, MonsterRankingModel, MonstersContext>
{
    readonly MonsterRankingDisplayController display = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(display, View.rankingDisplayView, Model);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.MonstersManager.UpdateRanking(Context.FisheryId));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.rewardButton.OnClick,
            () =>
                Context.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
                    new([
                        .. from prize in Model.RankingRewards
                        where prize.Reward is not null
                        select new ShortEventRankingRewardModel(prize.MinPlace, prize.MaxPlace, prize.Reward!),
                    ]),
                    ChangeStateFlag.Add
                )
        );
    }
}

/// <inheritdoc cref="MonstersRankingTabController"/>
public sealed class MonstersRankingTabView : BaseView<MonsterRankingModel>
{
    public required TimerTextCanvas timerText;
    public required TkButton rewardButton;
    public required MonsterRankingDisplayView rankingDisplayView;

    [States("disabled", "ranking", "hall_of_fame")]
    public required TarnhookStateSwitch activeRankingStateSwitch;

    public void Show(MonsterRankingModel ranking)
    {
        activeRankingStateSwitch.ChangeState(
            !ranking.IsModelLoaded ? "disabled"
            : ranking.IsRankingActive ? "ranking"
            : "hall_of_fame"
        );
        if (ranking.RankingRewards.TrueForAll(prize => prize.Reward is null))
            rewardButton.Node.Active = false;
        if (ranking.IsRankingActive)
            timerText.Setup(ranking.RankingTimer);
    }

    public static readonly Template<MonstersRankingTabView> Page = new(
        "monsters/ranking",
        ui =>
        {
            ui.Place(Centre(848, 784));
            // The places are made for dark ground.
            ui.Panel(Fill.Inset(-14, -14, -14, -14), Skin.Panel with { Radius = 10 });
            var timer = ui.Put(Countdowns.Text, Spot(0, 1, 240, 52).Inset(14, 8, 0, 0));
            var fame = ui.Says(Spot(0, 1, 560, 52).Inset(14, 8, 0, 0), Skin.Text.Heading.ToLeft, "monsters.fame");
            var prizes = ui.Button(Spot(1, 1, 270, 66), Skin.Blue, "monsters.prizes", "gift");
            var places = ui.Put(MonsterRankingDisplayView.Display, Fill.Inset(0, 78, 0, 0));
            return new()
            {
                timerText = timer,
                rewardButton = prizes,
                rankingDisplayView = places,
                activeRankingStateSwitch = ui.Switch("disabled", "ranking", "hall_of_fame")
                    .Show(timer.Node, "ranking")
                    .Show(fame.Node, "hall_of_fame")
                    .Show(prizes, "ranking", "hall_of_fame")
                    .Show(places, "ranking", "hall_of_fame"),
            };
        }
    );
}

/// <summary>The places, and the player's own one below them.</summary>
public sealed class MonsterRankingDisplayController
    : BaseController<MonsterRankingDisplayView, MonsterRankingModel, TarnhookContext>
{
    readonly RankingRowController me = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdate);
    }

    void OnModelUpdate()
    {
        if (!Model.IsModelLoaded || Model.PlayerEntry is not { } own)
            return;
        var rows = Model.Entries.Select(each => Row(Model, each)).ToList();
        View.rankingList.Setup(RankingRowController.List(this, rows, RankingRowView.StrongRow));
        if (me.Status == Status.Invalid)
            SetupChild(me, View.playerProfileRankingEntry, Row(Model, own));
        else
            me.Setup(Row(Model, own));
        View.ownLine.Show(rows, hasLine: true);
    }

    internal static RankingRowModel Row(MonsterRankingModel ranking, MonsterRankingEntryModel entry) =>
        new(entry.Place, entry.PlayerCardModel.Profile!, $"{entry.Points:N0}")
        {
            Variant = entry.Monster?.Icon.ToDefaultEntry(),
            Reward = ranking.RankingRewards.Find(prize =>
                prize.MinPlace <= entry.Place && entry.Place <= prize.MaxPlace
            )
                is { Reward.FirstPackElement: { } prize }
                ? ModelHandlers.PackModelHandlerInstance.Convert(prize).IconModel
                : null,
        };
}

/// <inheritdoc cref="MonsterRankingDisplayController"/>
public sealed class MonsterRankingDisplayView : BaseView<MonsterRankingModel>
{
    const float Room = 116;

    public required ViewContainer rankingList;
    public required RankingRowView playerProfileRankingEntry;
    public required OwnRankingLine ownLine;

    public static readonly Template<MonsterRankingDisplayView> Display = new(
        "monsters/ranking-list",
        ui =>
        {
            ui.Place(Centre(848, 560));
            var list = ui.List(Fill.Inset(0, 0, 0, Room), Flow.Down(8));
            var mine = ui.Put(RankingRowView.StrongRow, Bottom(100).Wide(820));
            return new()
            {
                rankingList = list,
                playerProfileRankingEntry = mine,
                ownLine = ui.Add(
                    new OwnRankingLine
                    {
                        List = list,
                        Line = mine.Node,
                        Room = Room,
                    }
                ),
            };
        }
    );
}
