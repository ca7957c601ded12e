using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>The goals of a day.</summary>
public sealed class EventGoalsController : BaseController<EventGoalsView, ShortEventTargetGroupModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.GoClicked, Go);
        Dispatcher.RegisterEvent(View.ClaimClicked, row => MainThread.Forget(Claim(row)));
    }

    void Go(EventGoalElement row) =>
        Context.Game.EventManager.OpenShortcut(
            row.Model,
            onFail: () => Context.Game.ToastManager.ShowTextToast("events.notThere")
        );

    /// <summary>A refusal leaves the button as it was.</summary>
    async Task Claim(EventGoalElement row)
    {
        row.claimButton.Interactable = false;
        try
        {
            await Context.Game.ShortEventManager.ClaimGoalReward(row.Model);
        }
        finally
        {
            if (!row.IsDestroyed)
                row.claimButton.Interactable = true;
        }
    }
}

/// <inheritdoc cref="EventGoalsController"/>
public sealed class EventGoalsView : BaseUpdatableView<ShortEventTargetGroupModel>
{
    public required ViewContainer goals;
    public required Node locked;
    public required TimerTextCanvas timer;

    IReadOnlyList<ShortEventGoalModel> shown = [];

    public OrderedDelegate<EventGoalElement> GoClicked { get; } = new();
    public OrderedDelegate<EventGoalElement> ClaimClicked { get; } = new();

    public override void OnModelUpdated()
    {
        locked.Active = Model.IsClosed;
        timer.Setup(Model.TimeToStart);
        goals.Node.Above<ScrollArea>()?.Node.Place(Fill.Inset(0, Model.IsClosed ? 84 : 0, 0, 0));
        // Rows follow their goals by themselves; only a new order needs a new list.
        if (shown.SequenceEqual(Model.Goals))
            return;
        shown = [.. Model.Goals];
        goals.Setup(
            new TkUniformListAdapter<ShortEventGoalModel>(EventGoalElement.Row, shown).WithAction(element =>
            {
                var row = (EventGoalElement)element;
                (row.GoClicked, row.ClaimClicked) = (GoClicked.Invoke, ClaimClicked.Invoke);
            })
        );
    }

    public static readonly Template<EventGoalsView> Page = new(
        "events/goals",
        ui =>
        {
            ui.Place(Centre(1350, 830));
            var locked = ui.Panel(Top(72).Inset(0, 0, 30, 0), Skin.Well);
            locked.Icon(Left(44).High(44).Along(22), "lock");
            locked.Phrase(Left(700).Along(84), Skin.Text.Value.Sized(32).ToLeft, "events.opensIn");
            return new()
            {
                goals = ui.List(Fill, Flow.Down(12)),
                locked = locked.Node,
                timer = locked.Put(Countdowns.Text, Right(260).High(40).Along(-20)),
            };
        }
    );
}

/// <summary>A goal: what is to be done, how far it is, and the way there or the reward.</summary>
public sealed class EventGoalElement : BaseElement<ShortEventGoalModel>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label points;
    public required Bar bar;
    public required Label progress;
    public required CompositeRewardElement reward;
    public required TkButton goButton;
    public required TkButton claimButton;

    [States("locked", "open", "claim", "done")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<EventGoalElement>? GoClicked { get; set; }
    public Action<EventGoalElement>? ClaimClicked { get; set; }

    public static readonly Template<EventGoalElement> Row = new(
        "events/goal",
        ui =>
        {
            ui.Place(Centre(1320, 138));
            var plate = ui.Panel(Fill.Inset(6, 4, 6, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var text = plate.Child(Fill.Inset(136, 14, 390, 14), "Text");
            var bar = text.Bar(Bottom(34).Inset(0, 0, 190, 0).Up(4), Skin.Blue);
            var reward = plate.Put(RewardElements.Element, Right(180).High(200).Along(-226));
            reward.Node.Scale = new(.56f, .56f, 1);
            var go = plate.Button(Right(200).High(76).Along(-24), Skin.Blue, "events.go");
            var claim = plate.Button(Right(200).High(76).Along(-24), Skin.Gold, "events.claim");
            var done = plate.Icon(Right(70).High(70).Along(-88), "check");
            var padlock = plate.Icon(Right(54).High(54).Along(-96), "lock");
            return new()
            {
                icon = plate.Image(Left(96).High(96).Along(20)),
                title = text.Text(Top(50), Skin.Text.Value.Sized(34).ToLeft),
                points = text.Text(Spot(1, 0, 176, 34).Up(4), Skin.Text.Label.ToRight),
                bar = bar,
                progress = bar.Text(Fill, Skin.Text.Small.Edged()),
                reward = reward,
                goButton = go,
                claimButton = claim,
                stateSwitch = ui.Switch("locked", "open", "claim", "done")
                    .Show(go, "open")
                    .Show(claim, "claim")
                    .Show(done, "done")
                    .Show(padlock, "locked"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke(this));
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(this));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var content = Model.Content;
        icon.Setup(IconOf(content));
        title.Text = Model.Description;
        points.Text = Phrasel.GetPhrasel("events.perTime", content.Points);
        progress.Text = $"{Model.Contributions} / {content.ContributionLimit}";
        bar.Value = (float)Model.Contributions / Math.Max(1, content.ContributionLimit);
        reward.Show(Model.Reward?.FirstPackElement);
        stateSwitch.ChangeState(
            Model.NeedClaimReward ? "claim"
            : Model.IsFinished ? "done"
            : Model.IsPreview ? "locked"
            : "open"
        );
    }

    /// <summary>The fish that is asked for, or else something of its kind.</summary>
    static ILoadEntry? IconOf(ShortEventGoalContentModel goal) =>
        goal.GetIdFromCondition(EventConditionEnumProto.FISH_ID) is { } fish
        && LiveContent.GetFish(fish, canBeNull: true) is { } found
            ? found.SmallIcon?.ToDefaultEntry()
            : Assets
                .AssetBundleEntryModel.Create(
                    "icons",
                    goal.TargetType switch
                    {
                        EventGoalType.UPGRADE_LURE_GOAL => "lure",
                        EventGoalType.PLAY_DUEL_GOAL => "trophy",
                        _ when goal.GetIdFromCondition(EventConditionEnumProto.FISHERY) is not null => "map",
                        _ => "fish",
                    }
                )
                .ToDefaultEntry();
}
