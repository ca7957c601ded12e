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
        Dispatcher.RegisterEvent(View.ClaimClicked, row => MainThread.Forget(Claim(row)));
        Dispatcher.RegisterEvent(View.claimAllButton.OnClick, () => MainThread.Forget(ClaimAll()));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Waiting, OfferAll);
        OfferAll();
    }

    AmountNotificationCounter Waiting => Context.Game.AchievementManager.NotificationCounter;

    void OfferAll() => View.OfferAll(Waiting.GetAmountNotification() > 1);

    /// <summary>Also the next steps of what has got further already. One window shows what all of it has brought.</summary>
    async Task ClaimAll()
    {
        List<ClaimableRewardModel> rewards = [];
        View.claimAllButton.Interactable = false;
        try
        {
            foreach (var each in Model.SortedAchievementModels)
                while (
                    each.State == ClaimableModelState.READY_TO_CLAIM
                    && await Context.Game.AchievementManager.ClaimAchievement(each.Id) is { } reward
                )
                    rewards.Add(reward);
        }
        finally
        {
            Context.Game.ClaimableRewardManager.ShowRewards(rewards, autoClaim: false, groupUp: true);
            if (Status != Status.Destroyed)
                View.claimAllButton.Interactable = true;
        }
    }

    /// <summary>One at a time: the row stays closed until the server has answered.</summary>
    async Task Claim(AchievementsBaseElement row)
    {
        var achievement = row.Model;
        row.claimButton.Interactable = false;
        try
        {
            await row.reward.PlayClaimAnimation();
            var reward = await Context.Game.AchievementManager.ClaimAchievement(achievement.Id);
            if (Status != Status.Destroyed)
                row.spawnNewRewardAnimation.Play();
            Context.Game.ClaimableRewardManager.ClaimReward(reward);
        }
        finally
        {
            if (!row.IsDestroyed)
                row.claimButton.Interactable = true;
        }
    }
}

/// <inheritdoc cref="AchievementsWindowState"/>
public sealed class AchievementsView : TkMainView<AchievementsMainModel>
{
    const float Foot = 112;

    public required ViewContainer elementsLayout;

    /// <summary>Below the list, where several wait.</summary>
    public required TkButton claimAllButton;

    public OrderedDelegate<AchievementsBaseElement> ClaimClicked { get; } = new();

    public void OfferAll(bool isOffered)
    {
        claimAllButton.Node.Active = isOffered;
        var list = elementsLayout.Above<ScrollArea>()!.Node;
        list.OffsetMin = list.OffsetMin with { Y = isOffered ? Foot : 0 };
    }

    protected override void OnModelChanged(AchievementsMainModel? oldModel, AchievementsMainModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        elementsLayout.Setup(
            new TkUniformListAdapter<AchievementModel>(
                AchievementsBaseElement.Row,
                newModel.SortedAchievementModels
            ).WithAction(row => ((AchievementsBaseElement)row).ClaimClicked = ClaimClicked.Invoke)
        );
    }

    [Window(typeof(AchievementsWindowState))]
    public static readonly Template<AchievementsView> Window = new(
        "achievements/window",
        ui =>
        {
            var frame = ui.FullWindow("achievements.title");
            return new()
            {
                closeButton = frame.Close,
                elementsLayout = frame.Room.List(Fill, Flow.Grid(920, 196)),
                claimAllButton = frame.Room.Button(Spot(1, 0, 400, 92), Skin.Gold, "achievements.claimAll", "gift"),
            };
        }
    )
    {
        Open = Examples.In(game => game.AchievementManager.OpenAchievementsWindow()),
    };
}

/// <summary>One achievement: what is asked for, how far it is, and what it brings.</summary>
public sealed class AchievementsBaseElement : BaseElement<AchievementModel>
{
    public required PhraselText titleText;
    public required Label descriptionText;
    public required CompositeRewardElement reward;
    public required CompositeRewardElement secondReward;
    public required Label numericalProgress;
    public required Bar progressBar;
    public required TkButton claimButton;
    public required StarRow stars;
    public required Sequence spawnNewRewardAnimation;

    [States("IN_PROGRESS", "READY_TO_CLAIM", "COMPLETED")]
    public required TarnhookStateSwitch achievementStatusStateSwitch;

    public Action<AchievementsBaseElement>? ClaimClicked { get; set; }

    public static readonly Template<AchievementsBaseElement> Row = new(
        "achievements/row",
        ui =>
        {
            ui.Place(Centre(920, 196));
            var plate = ui.Panel(Fill.Inset(6, 6, 6, 6), Skin.Panel with { Nets = false, Shadow = 4 });
            var reward = plate.Put(RewardElements.Element, Left(180).High(200).Along(-20));
            var second = plate.Put(RewardElements.Element, Left(180).High(200).Along(106));
            reward.Node.Scale = second.Node.Scale = new(.66f, .66f, 1);
            var text = plate.Child(Fill.Inset(268, 14, 26, 14), "Text");
            var bar = text.Bar(Bottom(34).Inset(0, 0, 230, 0).Up(6), Skin.Blue);
            var claim = text.Button(Spot(1, 0, 210, 68), Skin.Gold, "achievements.claim");
            var done = text.Icon(Spot(1, 0, 76, 76).Inset(0, 0, 60, 0), "check");
            return new()
            {
                reward = reward,
                secondReward = second,
                titleText = text.Phrase(Top(44).Inset(0, 0, 200, 0), Skin.Text.Value.Sized(34).ToLeft),
                stars = text.Stars(Spot(1, 1, 190, 34).Inset(0, 4, 0, 0), 36, 0),
                descriptionText = text.Text(Top(40).Inset(0, 48, 0, 0), Skin.Text.Label.ToLeft),
                progressBar = bar,
                numericalProgress = bar.Text(Fill, Skin.Text.Small.Edged()),
                claimButton = claim,
                spawnNewRewardAnimation = ui.Sequence(
                    Step.Scale(reward, .2f, 0),
                    Step.Scale(reward, .66f, .35f, Curve.OutBack)
                ),
                achievementStatusStateSwitch = ui.Switch("IN_PROGRESS", "READY_TO_CLAIM", "COMPLETED")
                    .Show(claim, "READY_TO_CLAIM")
                    .Show(done, "COMPLETED")
                    .Show(bar, "IN_PROGRESS", "READY_TO_CLAIM"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(this));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        // What can be worn stands first, as the design has it.
        var brings = Model.CurrentPack?.UnsortedPackElementModels ?? [];
        Show(reward, brings.ElementAtOrDefault(0));
        Show(secondReward, brings.ElementAtOrDefault(1));
        // A single one stands in the middle of the room for two.
        reward.Node.Place(Left(180).High(200).Along(secondReward.Node.Active ? -20 : 43));
        achievementStatusStateSwitch.ChangeState(Model.State.ToString());
        titleText.Setup(Model.TitleTranslationId);
        stars.Lit = Model.CurrentLevel;
        var quest = Model.CurrentLevelModel.AchievementQuest;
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

    static void Show(CompositeRewardElement slot, PackAmountElementContentModel? element)
    {
        slot.Node.Active = element is not null;
        if (element is not null)
            slot.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
    }
}
