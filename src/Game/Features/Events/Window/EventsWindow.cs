using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>One event: its days of goals, its rewards, and who leads. It closes to the main screen.</summary>
public sealed class EventsWindowState
    : BaseWindowState<
        EventsWindowState,
        EventsWindowMainController,
        EventsWindowMainView,
        ShortEventModel,
        TarnhookContext
    >,
        IClearStackState;

/// <inheritdoc cref="EventsWindowState"/>
public sealed class EventsWindowMainController
    : BaseMainController<EventsWindowMainView, ShortEventModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        List<TabPage> pages =
        [
            .. Model.TargetGroups.Select(group =>
                TabPage.Of(
                    group.Content.Id,
                    group.Content.TitleKey,
                    EventGoalsView.Page,
                    new EventGoalsController(),
                    group,
                    group.ClaimCounter
                )
            ),
            TabPage.Of("rewards", "events.rewards", EventRewardsView.Page, new EventRewardsController(), Model),
        ];
        if (Model.ShowRanking)
            pages.Add(
                TabPage.Of("ranking", "events.ranking", EventRankingView.Page, new EventRankingController(), Model)
            );
        View.pages.Setup(this, pages, Model.CurrentTargetsGroup?.Content.Id);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.ClaimAllClicked,
            () => MainThread.Forget(Context.Game.ShortEventManager.ClaimAllGoalRewards(Model.Id))
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (!Model.HasBeenSeen)
            Context.Game.ShortEventManager.SendEventSeenNotification(Model.Id);
        Model.HasBeenSeenInCurrentSession = true;
        Model.NotifyChanged();
    }
}

/// <inheritdoc cref="EventsWindowState"/>
public sealed class EventsWindowMainView : TkMainUpdatableView<ShortEventModel>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label description;
    public required TimerTextCanvas timer;
    public required Label points;
    public required RankingPlaceElement place;
    public required Label placeText;
    public required Bar bar;
    public required Label next;
    public required CompositeRewardElement nextReward;
    public required TkButton claimAllButton;
    public required TabPages pages;

    public OrderedDelegate ClaimAllClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAllButton.OnClick, ClaimAllClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        icon.Setup(Model.Icon?.ToDefaultEntry());
        title.Text = Model.Title;
        description.Text = Model.Description;
        timer.Setup(Model.Status.EndTime);
        points.Text = Phrasel.GetPhrasel("events.points", Model.Progress);
        place.Setup(new(Model.MyPlace));
        placeText.Text = Phrasel.GetPhrasel("events.among", Model.Content.Ranking?.TopSize ?? 0);
        bar.Value = Model.ShareOfNextThreshold;
        var threshold = Model.NextThreshold;
        next.Text = threshold is null
            ? Phrasel.GetPhrasel("events.allWon")
            : Phrasel.GetPhrasel("events.next", threshold.GoalPoints - Model.Progress);
        nextReward.Show(threshold?.Reward.FirstOrDefault());
        // One has a button of its own.
        claimAllButton.Node.Active = Model.GoalRewardsToClaim > 1;
    }

    [Window(typeof(EventsWindowState))]
    public static readonly Template<EventsWindowMainView> Window = new(
        "events/window",
        ui =>
        {
            var frame = ui.FullWindow("events.title");
            var about = frame.Room.Panel(Left(470), Skin.Panel with { Nets = false });
            var reward = about.Put(RewardElements.Element, Top(200).Wide(180).Up(-560));
            reward.Node.Scale = new(.9f, .9f, 1);
            var timer = about.Put(Countdowns.Text, Top(40).Wide(180).Up(-282));
            return new()
            {
                closeButton = frame.Close,
                icon = about.Image(Top(120).Wide(120).Up(-24)),
                title = about.Text(Top(56).Inset(24, 0, 24, 0).Up(-150), Skin.Text.Heading),
                description = about.Text(Top(70).Inset(30, 0, 30, 0).Up(-206), Skin.Text.Label with { Wrap = true }),
                timer = timer,
                place = about.Put(RankingPlaceElement.Template, Spot(0, 1, 64, 64).Inset(40, 340, 0, 0)),
                placeText = about.Text(Top(34).Inset(122, 0, 24, 0).Up(-372), Skin.Text.Label.ToLeft),
                points = about.Text(Top(42).Inset(122, 0, 24, 0).Up(-332), Skin.Text.Value.ToLeft),
                bar = about.Bar(Top(34).Inset(36, 0, 36, 0).Up(-434), Skin.Gold),
                next = about.Text(Top(70).Inset(30, 0, 30, 0).Up(-480), Skin.Text.Label with { Wrap = true }),
                nextReward = reward,
                claimAllButton = about.Button(Bottom(84).Inset(50, 0, 50, 0).Up(24), Skin.Gold, "events.claimAll"),
                pages = frame.Room.TabPages(Fill.Inset(498, 0, 0, 0)),
            };
        }
    )
    {
        Open = Examples.In(game => game.EventManager.OpenEventWindow(game.EventManager.EventsOnMainscreen[0])),
    };
}

static class EventRewards
{
    extension(CompositeRewardElement slot)
    {
        /// <summary>Empty for none.</summary>
        public void Show(PackAmountElementContentModel? element)
        {
            slot.Node.Active = element is not null;
            if (element is not null)
                slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
        }
    }
}
