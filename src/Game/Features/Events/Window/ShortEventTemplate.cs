using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

/// <summary>The window of a derby or a flash event: its goals, its rewards and, once it is on, who leads.</summary>
public abstract class ShortEventController<TView, TModel> : EventsTemplateMainController<TView, TModel>
    where TView : EventsTemplateMainView<TModel>
    where TModel : ShortEventModel
{
    (object?, bool) shown;

    /// <summary>What the tabs of the goals depend on.</summary>
    protected abstract object? GoalsNow { get; }

    protected abstract bool HasRanking { get; }

    protected TabPage Rewards =>
        TabPage.Of("rewards", "events.rewards", EventRewardsView.Page, new EventRewardsController(), Model);

    protected TabPage Ranking =>
        TabPage.Of("ranking", "events.ranking", EventRankingView.Page, new EventRankingController(), Model);

    protected override void SendEventSeenNotification() =>
        Context.Game.ShortEventManager.SendEventSeenNotification(Model.Id);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        shown = (GoalsNow, HasRanking);
        ModelObserver.Observe(Model, FollowTabs);
    }

    void FollowTabs()
    {
        var now = (GoalsNow, HasRanking);
        if (shown.Equals(now))
            return;
        shown = now;
        RenewPanels();
    }
}
