using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Achievements;

/// <summary>Sorted once, when the window opens.</summary>
public sealed class AchievementsMainModel(IEnumerable<AchievementModel> achievements) : IModel
{
    public List<AchievementModel> SortedAchievementModels { get; } =
    [.. achievements.OrderBy(each => each.DisplayPriority)];
}

/// <summary>For the achievements.</summary>
public sealed class AchievementsContext : TarnhookContext;

/// <summary>What the player can be proud of, and what waits for him.</summary>
public sealed class AchievementsWindowState
    : BaseWindowState<
        AchievementsWindowState,
        AchievementsController,
        AchievementsView,
        AchievementsMainModel,
        AchievementsContext
    >;

/// <inheritdoc cref="AchievementsWindowState"/>
public sealed class AchievementsController
    : BaseMainController<AchievementsView, AchievementsMainModel, AchievementsContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, Claim);
        Dispatcher.RegisterEvent(View.claimAllButton.OnClick, ClaimAll);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Waiting, OfferAll);
        OfferAll();
    }

    AmountNotificationCounter Waiting => Context.Game.AchievementManager.NotificationCounter;

    void OfferAll() => View.OfferAll(Waiting.GetAmountNotification());

    /// <summary>However many wait: one press, and one window for what they bring.</summary>
    async Task ClaimAll()
    {
        var game = Context.Game;
        var rewards = new List<ClaimableRewardModel>();
        // What is new may be told only after the answer.
        var asked = new HashSet<(string, int)>();
        try
        {
            // Behind a step that is taken the next one may be ready, too.
            while (
                Model.SortedAchievementModels.Find(each =>
                    each.State == ClaimableModelState.READY_TO_CLAIM && asked.Add((each.Id, each.CurrentLevel))
                )
                    is { } next
            )
                rewards.Add(await game.AchievementManager.ClaimAchievement(next.Id));
        }
        finally
        {
            if (rewards is [var only])
                game.ClaimableRewardManager.ClaimReward(only);
            else if (rewards.Count > 0)
                game.ClaimableRewardManager.ClaimAtOnce(rewards, null);
        }
    }

    /// <summary>One at a time: until the server has answered, nothing else can be taken, nor all.</summary>
    async Task Claim(AchievementsBaseElement row)
    {
        var achievement = row.Model;
        row.claimButton.Interactable = false;
        try
        {
            var place = row.reward.Node.WorldPosition;
            await View.ControlAccess.BlockWhile(row.reward.PlayClaimAnimation);
            var won = await Context.Game.AchievementManager.ClaimAchievement(achievement.Id);
            MainThread.Forget(Context.Game.ClaimableRewardManager.ClaimSeen(won, place));
        }
        finally
        {
            if (!row.IsDestroyed)
            {
                row.spawnNewRewardAnimation.Play();
                row.claimButton.Interactable = true;
            }
        }
    }
}

/// <inheritdoc cref="AchievementsWindowState"/>
public sealed class AchievementsView : TkMainView<AchievementsMainModel>
{
    const float Foot = 102;

    public required Node cabinet;
    public required ViewContainer elementsLayout;

    /// <summary>Below the cabinet, while something waits.</summary>
    public required Node foot;
    public required TkButton claimAllButton;
    public required PhraselText claimAllText;
    public required Label waiting;

    public OrderedDelegate<AchievementsBaseElement> ClaimClicked { get; } = new();

    public void OfferAll(int ready)
    {
        claimAllText.Setup(ready > 1 ? "achievements.claimAll" : "achievements.claim");
        foot.Active = ready > 0;
        waiting.Text = Phrasel.GetPhrasel("achievements.ready", ready);
        cabinet.OffsetMin = cabinet.OffsetMin with { Y = foot.Active ? Foot : 0 };
    }

    protected override void OnModelChanged(AchievementsMainModel? oldModel, AchievementsMainModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        elementsLayout.Setup(
            new TkUniformListAdapter<AchievementModel>(
                AchievementsBaseElement.Medal,
                newModel.SortedAchievementModels
            ).WithAction(medal => ((AchievementsBaseElement)medal).ClaimClicked = ClaimClicked.Invoke)
        );
    }

    [Window(typeof(AchievementsWindowState))]
    public static readonly Template<AchievementsView> Window = new(
        "achievements/window",
        ui =>
        {
            var frame = ui.FullWindow("achievements.title", Ground.Wood);
            var cabinet = frame.Room.Panel(Fill, Skin.Timber);
            var list = cabinet
                .Panel(Fill.Inset(18, 16, 18, 16), Skin.Panel with { Radius = 12, Shadow = 0 })
                .List(Fill.Inset(4, 4, 4, 4), Flow.Grid(450, 388));
            list.Boards(_ => true);
            var foot = frame.Room.Child(Bottom(92), "Foot");
            var all = foot.Button(Right(420), Skin.Gold, "achievements.claimAll", "gift");
            return new()
            {
                closeButton = frame.Close,
                cabinet = cabinet.Node,
                elementsLayout = list,
                foot = foot,
                waiting = foot.Text(Fill.Inset(20, 0, 460, 0), Skin.Text.Value.Sized(34).ToLeft.Edged()),
                claimAllButton = all.AsMain(),
                claimAllText = all.Node.Below<PhraselText>()!,
            };
        }
    )
    {
        Open = Examples.In(game => game.AchievementManager.OpenAchievementsWindow()),
    };
}

/// <summary>One achievement: the medal that the player works at, and what it brings.</summary>
public sealed class AchievementsBaseElement : BaseElement<AchievementModel>
{
    const float Small = .62f;

    public required Award medal;
    public required PhraselText titleText;
    public required Label descriptionText;
    public required CompositeRewardElement reward;
    public required CompositeRewardElement secondReward;
    public required Label numericalProgress;
    public required RingBar progressBar;

    /// <summary>The medal itself.</summary>
    public required TkButton claimButton;
    public required Sequence spawnNewRewardAnimation;

    [States("IN_PROGRESS", "READY_TO_CLAIM", "COMPLETED")]
    public required TarnhookStateSwitch achievementStatusStateSwitch;

    public Action<AchievementsBaseElement>? ClaimClicked { get; set; }

    public static readonly Template<AchievementsBaseElement> Medal = new(
        "achievements/medal",
        ui =>
        {
            ui.Place(Centre(450, 388));
            var hanging = ui.Child(Spot(.5f, 1, 216, 248).Turn(.5f, 1).Along(-56), "Hanging");
            var rays = hanging.Rays(Centre(480, 480).Up(-16));
            var ring = hanging.Ring(Centre(250, 250).Up(-16), Skin.Blue, thickness: 10);
            var medal = hanging.Award(Fill);
            var claim = hanging.Button(Fill, Colour.White with { A = 0 });
            var figures = hanging.Panel(Bottom(38).Inset(14, 0, 14, 0).Up(-2), Skin.Small);
            var done = ui.Icon(Spot(.5f, 1, 76, 76).Along(124).Up(-96), "check");
            var first = ui.Put(RewardElements.Bare, Spot(.5f, 1, 180, 200));
            var second = ui.Put(RewardElements.Bare, Spot(.5f, 1, 180, 200));
            first.Node.Scale = second.Node.Scale = new(Small);
            var task = ui.Text(Bottom(36).Inset(14, 0, 14, 0).Up(36), Skin.Text.Label.Sized(28).In(Colour.White));
            return new()
            {
                medal = medal,
                reward = first,
                secondReward = second,
                titleText = ui.Phrase(Bottom(50).Inset(14, 0, 14, 0).Up(70), Skin.Text.Heading.Sized(38).Edged()),
                descriptionText = task,
                progressBar = ring,
                numericalProgress = figures.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Small),
                claimButton = claim,
                spawnNewRewardAnimation = ui.Sequence(
                    Step.Anchored(hanging, hanging.AnchoredPosition + new System.Numerics.Vector2(0, 260), 0),
                    Step.Anchored(hanging, hanging.AnchoredPosition, .4f, Curve.OutBack)
                ),
                achievementStatusStateSwitch = ui.Switch("IN_PROGRESS", "READY_TO_CLAIM", "COMPLETED")
                    .Show(rays, "READY_TO_CLAIM")
                    .Show(done, "COMPLETED")
                    .Show(ring, "IN_PROGRESS")
                    .Tint(task, Skin.Quiet, ("READY_TO_CLAIM", Skin.Gold.Light)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Press);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    /// <summary>Its figures come when the pointer rests on it.</summary>
    protected override void EachFrame() =>
        numericalProgress.Node.Parent!.Active =
            Model is { State: ClaimableModelState.IN_PROGRESS }
            && (claimButton.isPointerInside || claimButton.hasSelection);

    void Press()
    {
        if (Model.State == ClaimableModelState.READY_TO_CLAIM)
            ClaimClicked?.Invoke(this);
    }

    void UpdateElement()
    {
        // What can be worn stands first, as the design has it.
        var brings =
            Model.State == ClaimableModelState.COMPLETED ? [] : Model.CurrentPack?.UnsortedPackElementModels ?? [];
        Show(reward, brings.ElementAtOrDefault(0));
        Show(secondReward, brings.ElementAtOrDefault(1));
        // A single one stands in the middle of the room for two.
        reward.Node.Place(Beside(secondReward.Node.Active ? -4 : -74));
        secondReward.Node.Place(Beside(-132));
        achievementStatusStateSwitch.ChangeState(Model.State.ToString());
        titleText.Setup(Model.TitleTranslationId);
        medal.Step = Math.Min(Model.CurrentLevel, Model.LevelCount - 1);
        var quest = Model.CurrentLevelModel.AchievementQuest;
        medal.Icon.Setup(quest.Icon);
        descriptionText.Text = quest.ConditionTranslation;
        var value = float.IsNaN(quest.CurrentValue) ? 0 : MathF.Round(quest.CurrentValue);
        numericalProgress.Text = string.Format(
            CultureInfo.CurrentCulture,
            "{0:#,0} / {1:#,0.##}",
            value,
            quest.TargetValue
        );
        progressBar.Value = value / quest.TargetValue;
    }

    static At Beside(float up) => Spot(.5f, 1, 180, 200).Turn(.5f, 1).Along(124).Up(up);

    static void Show(CompositeRewardElement slot, PackAmountElementContentModel? element)
    {
        slot.Node.Active = element is not null;
        if (element is not null)
            slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
    }
}
