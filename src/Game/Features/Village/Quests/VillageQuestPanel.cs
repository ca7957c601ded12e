using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>What to do next in the village; folds away.</summary>
public sealed class VillageQuestPanelController
    : BaseController<VillageQuestPanelView, ActiveVillageQuestsModel, VillageContext>
{
    VillageQuestManager Quests => Context.Game.VillageQuestManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimClicked, ClaimQuest);
        Dispatcher.RegisterEvent(View.ShowTutorial, quest => Quests.SetupTutorialQuest(quest));
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    void OnModelUpdated()
    {
        int waiting = Model.GetAmountNotification();
        View.Show(
            Model.ActiveQuests,
            waiting,
            Model.ActiveQuests.Count == 0 ? VillageQuestPanelView.NO_QUESTS_STATE
                : waiting == 0 ? VillageQuestPanelView.ONLY_ACTIVE_STATE
                : waiting == Model.ActiveQuests.Count ? VillageQuestPanelView.ONLY_CLAIM_STATE
                : VillageQuestPanelView.ACTIVE_AND_CLAIM_STATE
        );
    }

    /// <summary>Without a window: what it brings flies to where it is counted.</summary>
    async Task ClaimQuest(VillageQuestView row)
    {
        var quest = row.Model;
        MainThread.Forget(View.PlayReward(row));
        Context.Game.RewardManager.SilentAutoClaim(await Quests.ClaimQuest(quest));
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Quests.ClearPointAtTutorial();
    }
}

/// <inheritdoc cref="VillageQuestPanelController"/>
public sealed class VillageQuestPanelView : BaseView<ActiveVillageQuestsModel>
{
    public const string NO_QUESTS_STATE = "no_quests";
    public const string ONLY_CLAIM_STATE = "only_claim";
    public const string ONLY_ACTIVE_STATE = "only_active";
    public const string ACTIVE_AND_CLAIM_STATE = "active_and_claim";

    public required ViewContainer questsContainer;
    public required TkButton switchPanelButton;

    /// <summary>What can be claimed, also while the list is folded away.</summary>
    public required Label waitingBadge;
    public required ResourceParticleAnimation resourceParticleAnimation;

    [States("on", "off")]
    public required TarnhookStateSwitch showQuestsStateSwitch;

    [States(ACTIVE_AND_CLAIM_STATE, ONLY_ACTIVE_STATE, ONLY_CLAIM_STATE, NO_QUESTS_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    TkUniformListAdapter<VillageQuestModel>? adapter;
    int lastWaiting;

    public OrderedDelegate<VillageQuestView> ClaimClicked { get; } = new();
    public OrderedDelegate<VillageQuestModel> ShowTutorial { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(switchPanelButton.OnClick, () => Unfold(showQuestsStateSwitch.CurrentState == "off"));
    }

    void Unfold(bool isOpen) => showQuestsStateSwitch.Show(isOpen);

    public void Show(IReadOnlyCollection<VillageQuestModel> quests, int waiting, string state)
    {
        waitingBadge.Text = waiting.ToString(CultureInfo.CurrentCulture);
        // What has just been done shows itself.
        if (waiting > lastWaiting)
            Unfold(true);
        lastWaiting = waiting;
        stateSwitch.ChangeState(state);
        if (adapter is not null)
        {
            adapter.Reorder([.. quests]);
            return;
        }
        adapter = new TkUniformListAdapter<VillageQuestModel>(VillageQuestView.Row, [.. quests]);
        questsContainer.Setup(
            adapter.WithAction(element =>
            {
                var row = (VillageQuestView)element;
                row.ClaimClicked = ClaimClicked.Invoke;
                row.RewardClicked = RewardClicked.Invoke;
                row.ShowTutorial = quest =>
                {
                    ShowTutorial.Invoke(quest);
                    Unfold(false);
                };
            })
        );
    }

    public async Task PlayReward(VillageQuestView row)
    {
        if (row.Model.Reward?.FirstPackElement is not { } won || row.reward.Model.IconModel?.IconEntry is not { } icon)
            return;
        string counted = won.PackId == Rules.Progress.Purse.Id ? ResourceTypes.SOFT_CURRENCY : won.PackId;
        var start = ResourceParticleAnimation.PlaceOf(row.reward);
        // The row shows the next task before this has arrived, and lets go of its picture.
        var picture = await Asset.LoadAssetAsync<Art>(icon);
        try
        {
            await resourceParticleAnimation.Run(counted, start, 1, picture.Asset, Node.Lifetime);
        }
        finally
        {
            Asset.UnloadAsset(icon);
        }
    }

    public static readonly Template<VillageQuestPanelView> Panel = new(
        "village/quests",
        ui =>
        {
            ui.Place(Centre(1500, 132));
            var fold = ui.RoundButton(Spot(0, 0, 96, 96).Up(30), "check", "village.quests").Once();
            var badge = fold.Badge(Spot(1, 1, 40, 34));
            var list = ui.List(Fill.Inset(120, 0, 0, 0), Flow.Right(14));
            list.Animations.Reorder = new ConstantTimeReorderAnimation();
            return new()
            {
                questsContainer = list,
                switchPanelButton = fold,
                waitingBadge = badge,
                resourceParticleAnimation = ui.ResourceFlights(),
                showQuestsStateSwitch = ui.Switch("on", "off").Show(list.Above<ScrollArea>()!, "on"),
                stateSwitch = ui.Switch(ACTIVE_AND_CLAIM_STATE, ONLY_ACTIVE_STATE, ONLY_CLAIM_STATE, NO_QUESTS_STATE)
                    .Show(fold, ACTIVE_AND_CLAIM_STATE, ONLY_ACTIVE_STATE, ONLY_CLAIM_STATE)
                    .Show(badge.Node.Parent!, ACTIVE_AND_CLAIM_STATE, ONLY_CLAIM_STATE),
            };
        }
    );
}

/// <summary>One thing to do, what it brings, and the way there.</summary>
public sealed class VillageQuestView : BaseElement<VillageQuestModel>
{
    public required Label description;
    public required Label progress;
    public required Bar bar;

    /// <summary>A press explains it.</summary>
    public required CompositeRewardElement reward;
    public required TkButton claimButton;
    public required TkButton showTutorialButton;
    public required ArrowView arrow;

    [States("active", "claimed", "readyToClaim")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<VillageQuestView>? ClaimClicked { get; set; }
    public Action<VillageQuestModel>? ShowTutorial { get; set; }
    public Action<RewardData>? RewardClicked { get; set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        reward.RewardClicked.Add(tapped => RewardClicked?.Invoke(tapped));
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => ClaimClicked?.Invoke(this));
        Listen(showTutorialButton.OnClick, () => ShowTutorial?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    /// <summary>It may stand where another one was just claimed.</summary>
    protected override void OnModelChanged(VillageQuestModel? oldModel, VillageQuestModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        showTutorialButton.BeginAnew();
    }

    void UpdateElement()
    {
        description.Text = Describe(Model);
        bar.Value = VillageHelper.GetSafeProgress(Model.Progress, Model.Value);
        // Some servers count on when it is done.
        progress.Text = $"{Math.Min(Model.Progress, Model.Value)}/{Model.Value}";
        var won = Model.Reward?.FirstPackElement;
        reward.Node.Active = won is not null;
        if (won is not null)
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(won));
        stateSwitch.ChangeState(
            Model.CurrentState switch
            {
                VillageQuestModel.State.Active => "active",
                VillageQuestModel.State.Claimed => "claimed",
                _ => "readyToClaim",
            }
        );
        arrow.ModifyAndCommitParameter("quest_id", Model.Id);
    }

    static string Describe(VillageQuestModel quest)
    {
        string text = Phrasel.GetPhrasel(quest.DescriptionId),
            target = Phrasel.GetPhrasel(quest.Target.ToLowerInvariant()),
            value = quest.Value.ToString(CultureInfo.CurrentCulture);
        return quest.Type switch
        {
            VillageQuestTypeEnum.UPGRADE_HOUSE => text.Replace("{house_id}", target).Replace("{level}", value),
            VillageQuestTypeEnum.GATHER_RESOURCE => text.Replace("{amount}", value).Replace("{resource}", target),
            VillageQuestTypeEnum.RESEARCH_FIELD => text.Replace("{research_field_id}", target),
            VillageQuestTypeEnum.BUILD_HOUSE => text.Replace("{house_id}", target),
            VillageQuestTypeEnum.USE_BAITS => text.Replace("{amount}", value),
            _ => throw new NotSupportedException($"Unsupported village quest type: {quest.Type}"),
        };
    }

    public static readonly Template<VillageQuestView> Row = new(
        "village/quest",
        ui =>
        {
            ui.Place(Centre(640, 124));
            var paper = ui.Panel(Fill.Inset(2, 4, 2, 8), Skin.Sheet);
            var bar = paper.Bar(Bottom(28).Inset(26, 0, 300, 0).Up(18), Skin.Blue, isOnPaper: true);
            var claim = paper.Button(Right(170).High(80).Along(-14), Skin.Gold, "village.claim");
            var lead = paper.RoundButton(Right(76).High(76).Along(-20), "right");
            var reward = paper.Put(RewardElements.Bare, Right(180).High(200).Along(-136).Up(4));
            reward.Node.Scale = new(.5f);
            return new()
            {
                description = paper.Text(Fill.Inset(26, 8, 296, 46), Skin.Text.Value.Sized(31).ToLeft.In(Skin.OnPaper)),
                bar = bar,
                progress = bar.Text(Fill, Skin.Text.Small.Edged()),
                reward = reward,
                claimButton = claim,
                showTutorialButton = lead,
                // On the button: above it the list would cut the arrow off.
                arrow = ui.HintArrow("village-quest", Spot(1, 1, 46, 46).Inset(0, 6, 33, 0)),
                stateSwitch = ui.Switch("active", "claimed", "readyToClaim")
                    .Show(claim, "readyToClaim")
                    .Show(lead, "active"),
            };
        }
    );
}
