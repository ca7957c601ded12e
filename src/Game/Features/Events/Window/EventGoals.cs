using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What the buttons of goals do, in whichever window they are.</summary>
static class EventGoalRows
{
    public static TkUniformListAdapter<ShortEventGoalModel> List(
        Game game,
        Template<EventGoalElement> look,
        IEnumerable<ShortEventGoalModel> goals
    ) =>
        new TkUniformListAdapter<ShortEventGoalModel>(look, goals).WithAction(element =>
        {
            var row = (EventGoalElement)element;
            row.GoClicked = () => Go(game, row);
            row.ClaimClicked = () => MainThread.Forget(Claim(game, row));
            row.SkipClicked = () => game.ShortEventManager.SkipGoal(row.Model);
            row.DebugClicked = all => game.ShortEventManager.RequestCompleteGoalWithDebug(row.Model, all);
            row.RewardClicked = reward => game.RewardManager.OnRewardClick(reward, row.ControlAccess);
        });

    static void Go(Game game, EventGoalElement row) =>
        game.EventManager.OpenShortcut(row.Model, onFail: row.ExplainFailure);

    /// <summary>A refusal leaves the button as it was.</summary>
    static async Task Claim(Game game, EventGoalElement row)
    {
        row.sheet.Interactable = row.claimButton.Interactable = false;
        try
        {
            var window = row.Above<BaseWindow>()?.Node;
            var purse = EventGoalRewardMoveAnimator.TargetOf(row.reward);
            var won = await game.ShortEventManager.TakeGoalReward(row.Model);
            // Money needs no window of its own, and in some designs nothing does.
            if (
                LiveContent.Settings.SilentAutoClaimEventGoalRewards
                || purse is not null && won is { Summary.Items.Count: 1 }
            )
            {
                if (window.Live is { } above && purse is not null)
                    await EventGoalRewardMoveAnimator.CopyAndMoveRewardToTargetPosition(
                        row.reward.Model,
                        row.reward.Node.WorldPosition,
                        purse,
                        above
                    );
                game.RewardManager.SilentAutoClaim(won);
            }
            else
                game.ClaimableRewardManager.ClaimReward(won);
        }
        finally
        {
            if (!row.IsDestroyed)
                row.sheet.Interactable = row.claimButton.Interactable = true;
        }
    }
}

/// <summary>The goals of a day.</summary>
public sealed class EventGoalsController : BaseController<EventGoalsView, ShortEventTargetGroupModel, TarnhookContext>
{
    readonly PriceController unlockPrice = new();
    IReadOnlyList<ShortEventGoalModel> shown = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.PayToUnlockBundleModel is { UseInAppPrice: true, InAppPrice: { } money })
            SetupChild(unlockPrice, View.unlockPrice, PriceModel.Of(money));
        else if (Model.PayToUnlockBundleModel?.Price?.DefaultPrice is { } price)
            SetupChild(unlockPrice, View.unlockPrice, new PriceModel(price));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.unlockButton.OnClick,
            () => Context.Game.ShortEventManager.CompleteTabForPrice(Model)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowGoals);
    }

    /// <summary>Rows follow their goals by themselves; only a new order needs a new list.</summary>
    void ShowGoals()
    {
        List<ShortEventGoalModel> next = [.. Model.Goals.Where(goal => goal.IsShown)];
        if (shown.SequenceEqual(next))
            return;
        shown = next;
        View.goals.Setup(EventGoalRows.List(Context.Game, EventGoalElement.Ticket, shown));
    }
}

/// <inheritdoc cref="EventGoalsController"/>
public sealed class EventGoalsView : BaseUpdatableView<ShortEventTargetGroupModel>
{
    public required ViewContainer goals;

    /// <summary>Says when the day begins, or that it is over.</summary>
    public required Node locked;
    public required Node padlock;
    public required Label lockReason;
    public required TimerTextCanvas timer;

    /// <summary>Opens the day at once.</summary>
    public required TkButton unlockButton;
    public required PhraselText unlockText;
    public required PriceView unlockPrice;

    public override void OnModelUpdated()
    {
        bool isBlocked = Model is { IsClosed: true, BlockReasonTooltip.Length: > 0 },
            isPast = Model.Status == EventTargetGroupStatus.PAST && !Model.Context.Status.IsInfiniteEvent,
            endsSooner = Model.Status == EventTargetGroupStatus.ACTIVE && EndsBefore(Model.Context);
        locked.Active = Model.IsClosed || isPast || endsSooner;
        lockReason.Text =
            isBlocked ? Model.BlockReasonTooltip
            : Model.IsClosed ? Phrasel.GetPhrasel("events.opensIn")
            : Phrasel.GetPhrasel(isPast ? "events.dayIsOver" : "events.countsFor");
        timer.Node.Active = !isBlocked && !isPast;
        timer.Setup(Model.IsClosed ? Model.TimeToStart : Model.TimeToEnd);
        padlock.Active = Model.IsClosed;
        unlockButton.Node.Active = unlockText.Node.Active =
            Model is { IsClosed: true, PayToUnlockBundleModel: not null };
        unlockText.Setup(Model.PayToUnlockBundleModel?.ContentItem.TitleTranslationId ?? "");
        goals.Node.Above<ScrollArea>()?.Node.Place(Fill.Inset(0, locked.Active ? 84 : 0, 0, 0));
    }

    /// <summary>Its goals count for a shorter time than the window says above.</summary>
    bool EndsBefore(ShortEventModel whole) =>
        !whole.HideTimers
        && Model.TimeToEnd.TimeToEnd > 0
        && Model.TimeToEnd.Timestamp < whole.Status.EndTime.Timestamp - AMinute;

    const float AMinute = 60;

    public static readonly Template<EventGoalsView> Page = new(
        "events/goals",
        ui =>
        {
            ui.Place(Centre(1848, 570));
            var locked = ui.Panel(Top(72).Inset(0, 0, 0, 0), Skin.Small);
            var padlock = locked.Icon(Left(44).High(44).Along(22), "lock");
            var unlock = locked.Button(Right(240).High(64).Along(-6), Skin.Green);
            return new()
            {
                goals = ui.List(Fill, Flow.Wrap(10, 12, JustifyContent.Center)),
                locked = locked.Node,
                padlock = padlock.Node,
                lockReason = locked.Text(Left(900).Along(84), Skin.Text.Value.Sized(32).ToLeft),
                timer = locked.Put(Countdowns.Text, Left(260).High(40).Along(500)),
                unlockButton = unlock,
                unlockText = locked.Phrase(Right(560).Along(-270), Skin.Text.Value.Sized(32).ToRight),
                unlockPrice = unlock.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 0)),
            };
        }
    );
}
