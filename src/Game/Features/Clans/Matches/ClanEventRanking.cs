using Tarnhook.Features.Events;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What everybody of the clan has brought today.</summary>
public sealed class ClanMatesRankingPanelController
    : BaseController<ClanMatesRankingPanelView, ClanEventModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
                View.mates.Show(
                    this,
                    [.. Model.MemberProgress.Select(Row)],
                    Model.MyProgress is { } me ? Row(me) : null,
                    isNews: true
                )
        );
    }

    RankingRowModel Row(ClanEventPlayerProgressModel member) =>
        new(member.Place, member.Player, member.ScoreText)
        {
            Reward = ClanChampions.Crown(member.IsChampion),
            Aim = member.IsMe ? Aim(member) : null,
        };

    /// <summary>Who stands just above, and how far.</summary>
    string? Aim(ClanEventPlayerProgressModel me) =>
        Model.MemberProgress.LastOrDefault(member => member.Score > me.Score) is { } next
            ? Phrasel.GetPhrasel("contests.next", (int)(next.Score - me.Score) + 1, Label.Escape(next.Player.Name))
            : null;
}

/// <inheritdoc cref="ClanMatesRankingPanelController"/>
public sealed class ClanMatesRankingPanelView : BaseView<ClanEventModel>
{
    public required PaperRankList mates;

    public static readonly Template<ClanMatesRankingPanelView> Page = new(
        "clans/match-mates",
        ui =>
        {
            ui.Place(Centre(1848, 460));
            var sheet = ui.Panel(Fill.Wide(PaperRankList.Width + 60), Skin.Sheet);
            return new() { mates = PaperRankList.Build(sheet, Fill.Inset(30, 12, 30, 12), isStrong: true) };
        }
    );
}

static class ClanChampions
{
    /// <summary>Beside the best of a clan; none for the others.</summary>
    internal static IconModel? Crown(bool isChampion) =>
        isChampion ? new(Assets.AssetBundleEntryModel.Create("icons", "crown").ToDefaultEntry(), null, false) : null;
}

/// <summary>All clans of a match in which more than two meet.</summary>
public sealed class ClanEventRankingSubPanelController
    : BaseController<ClanEventRankingSubPanelView, ClanEventModel, TarnhookContext>;

/// <inheritdoc cref="ClanEventRankingSubPanelController"/>
public sealed class ClanEventRankingSubPanelView : BaseUpdatableView<ClanEventModel>
{
    public required ViewContainer viewContainer;

    public override void OnModelUpdated() =>
        viewContainer.Setup(
            new TkUniformListAdapter<ClanEventRankingEntryModel>(
                ClanEventTimelineSingleElementView.Row,
                Model.ClanRanking
            )
        );

    public static readonly Template<ClanEventRankingSubPanelView> Page = new(
        "clans/match-ranking",
        ui =>
        {
            ui.Place(Centre(1848, 460));
            return new() { viewContainer = ui.List(Fill, Flow.Grid(460, 126)) };
        }
    );
}

/// <summary>What a match brings: steps on the way, and something for the winner.</summary>
public sealed class ClanEventRewardsPanelController
    : BaseController<ClanEventRewardsPanelView, ClanEventModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        foreach (var (index, list) in new[] { View.firstPlaceRewards, View.secondPlaceRewards }.Index())
        {
            var reward = Model.GetRewardFor(index + 1);
            list.Node.Parent!.Active = reward is not null;
            if (reward is not null)
                SetupChild(new RewardListController(), list, RewardListModel.CreateFromRewardContentModel(reward));
        }
        View.rewardsButton.Node.Active =
            Model.HasLeagueRewards && Context.Game.ClanSeasonManager.ClanSeasonModel.ShowSeason;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.rewardsButton.OnClick,
            () => Context.Game.ClanSeasonManager.OpenMatchRewards(Model)
        );
    }
}

/// <inheritdoc cref="ClanEventRewardsPanelController"/>
public sealed class ClanEventRewardsPanelView : BaseUpdatableView<ClanEventModel>
{
    /// <summary>Not there where the design has nothing on the way.</summary>
    public required Node way;
    public required ViewContainer thresholds;
    public required ViewContainerAnchor anchor;
    public required Bar bar;
    public required Label next;
    public required Label rewardsClaimedText;
    public required RewardListView firstPlaceRewards;
    public required RewardListView secondPlaceRewards;

    /// <summary>To those of the other leagues.</summary>
    public required TkButton rewardsButton;

    EventThresholdModel? seen;

    public override void OnModelUpdated()
    {
        way.Active = Model.HasThresholds;
        if (!Model.HasThresholds)
            return;
        thresholds.Setup(
            new TkUniformListAdapter<EventThresholdModel>(
                ClanEventThresholdElement.Column,
                Model.Thresholds
            ).WithAction(each => ((ClanEventThresholdElement)each).ShowWhetherHis(Model.HasHelped))
        );
        // Afterwards the player looks where he likes, until the next one is reached.
        if (seen != Model.CurrentThreshold)
            anchor.MoveToElementImmediately(Model.Thresholds.ToList().IndexOf((seen = Model.CurrentThreshold)!));
        bar.Value = Math.Min(1, (float)Model.Score / Math.Max(1, Model.Thresholds[^1].GoalPoints));
        rewardsClaimedText.Text = EventHelper.CountClaimed(Model.Thresholds);
        int reached = Model.Thresholds.Count(step => step.IsAchieved);
        next.Text =
            reached > 0 && Model is { HasHelped: false, Status.State: EventState.Active }
                ? Phrasel.GetPhrasel("match.helpFirst", reached)
            : Model.Thresholds.FirstOrDefault(step => !step.IsAchieved) is { } step
                ? Phrasel.GetPhrasel("match.next", step.GoalPoints - Model.Score)
            : Phrasel.GetPhrasel("match.allReached");
    }

    public static readonly Template<ClanEventRewardsPanelView> Page = new(
        "clans/match-rewards",
        ui =>
        {
            ui.Place(Centre(1848, 460));
            var words = Skin.Text.Value.Sized(32).ToLeft.Edged();
            var way = ui.Child(Left(1000), "Way");
            way.Phrase(Top(46), words, "match.bar");
            var steps = way.List(Top(350).Up(-104), Flow.Right(20));
            return new()
            {
                way = way,
                bar = way.Bar(Spot(0, 1, 520, 34).Up(-56), Skin.Gold),
                next = way.Text(Spot(0, 1, 460, 38).Along(540).Up(-54), words.Sized(26)),
                rewardsClaimedText = way.Text(Spot(0, 1, 340, 38).Along(660).Up(-4), words.Sized(26).ToRight),
                thresholds = steps,
                anchor = steps.Node.Add(new ViewContainerAnchor { Container = steps }),
                firstPlaceRewards = Place(0, "match.firstPlace"),
                secondPlaceRewards = Place(-232, "match.secondPlace"),
                rewardsButton = ui.Button(Spot(1, 0, 270, 72), Skin.Blue, "match.allLeagues"),
            };

            RewardListView Place(float up, string key)
            {
                var place = ui.Child(Spot(1, 1, 780, 216).Up(up), key);
                place.Phrase(Top(46), words, key);
                return place.Put(RewardElements.List, Bottom(170));
            }
        }
    );
}

/// <summary>What so many points of the clan bring.</summary>
public sealed class ClanEventThresholdElement : BaseElement<EventThresholdModel>
{
    public required ThingsInRow reward;
    public required Label points;

    [States("on", "off")]
    public required TarnhookStateSwitch achievedStateSwitch;

    public static readonly Template<ClanEventThresholdElement> Column = new(
        "clans/match-threshold",
        ui =>
        {
            ui.Place(Centre(300, 340));
            var plate = ui.Panel(Fill.Inset(4, 6, 4, 30), Skin.Sheet);
            var label = ui.Panel(Bottom(56).Inset(70, 0, 70, 0).Up(4), Skin.Small);
            var tick = plate.Icon(Spot(1, 1, 60, 60).Up(-8).Along(-8), "check");
            return new()
            {
                reward = plate.Child(Fill.Inset(0, 34, 0, 0), "Things").Add(new ThingsInRow { Room = 280 }),
                points = label.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Value.Sized(32)),
                achievedStateSwitch = ui.Switch("on", "off")
                    .Show(tick, "on")
                    .Change(
                        plate,
                        p => p.Look,
                        (p, look) => p.Look = look,
                        null,
                        plate.Look,
                        ("on", Skin.Sheet with { Top = Skin.Gold.Light })
                    ),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        reward.Show([.. Model.Reward.Select(thing => ModelHandlers.PackModelHandlerInstance.Convert(thing))]);
        points.Text = $"{Model.GoalPoints:N0}";
        achievedStateSwitch.Show(Model.IsAchieved && isHis);
    }

    bool isHis;

    /// <summary>What a clan has reached is ticked only for those who have it.</summary>
    public void ShowWhetherHis(bool value)
    {
        isHis = value;
        UpdateElement();
    }
}
