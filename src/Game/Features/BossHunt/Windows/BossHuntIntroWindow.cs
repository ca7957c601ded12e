using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>What a hunt is about, before the first step.</summary>
public sealed class BossHuntIntroWindowState
    : BaseWindowState<
        BossHuntIntroWindowState,
        BossHuntIntroController,
        BossHuntIntroWindow,
        BossHuntIntroductionModel,
        TarnhookContext
    >
{
    /// <summary>Both buttons join the hunt, and so does this.</summary>
    public override void OnNativeBackButtonClicked() => Controller.ClaimAndClose();
}

/// <inheritdoc cref="BossHuntIntroWindowState"/>
public sealed class BossHuntIntroController
    : BaseController<BossHuntIntroWindow, BossHuntIntroductionModel, TarnhookContext>
{
    bool isClaiming;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnClaimAndClose, ClaimAndClose);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.PlayWindowAnimation();
    }

    public void ClaimAndClose()
    {
        if (isClaiming)
            return;
        isClaiming = true;
        MainThread.Forget(Claim(Model.BossHuntModel));
    }

    /// <summary>The hunt opens also when there was nothing to claim: nobody stays here for ever.</summary>
    async Task Claim(BossHuntModel hunt)
    {
        var game = Context.Game;
        // It has ended while he read about it.
        if (hunt.BossHuntEventModel is { Status.State: EventState.Finished })
        {
            game.ToastManager.ShowTextToast("events.over");
            Context.GoBackToPreviousState();
            return;
        }
        var place = View.joinRewardElement.Node.WorldPosition;
        ClaimableRewardModel? reward = null;
        try
        {
            reward = await game.BossHuntManager.MarkIntroductionAsSeen(hunt.Id);
        }
        catch (Exception e)
        {
            Log.Exception($"Nobody was welcomed to the hunt {hunt.Id}", e, LogTags.BOSS_HUNT_TAG);
        }
        hunt.BossHuntEventModel?.IntroductionShown();
        if (await IsBackOnTop())
            game.BossHuntManager.OpenMainWindow(hunt, ChangeStateFlag.Replace);
        if (reward is not null)
            await game.ClaimableRewardManager.ClaimSeen(reward, place);
    }
}

/// <inheritdoc cref="BossHuntIntroWindowState"/>
public sealed class BossHuntIntroWindow : BaseMainView<BossHuntIntroductionModel>
{
    public required BossDisplay fishModelRenderer;
    public required GroundFace background;
    public required ViewContainer rewards;
    public required Node rewardsTitle;
    public required CompositeRewardElement joinRewardElement;
    public required Node joinRewardTitle;
    public required Label bossHuntTitleText;
    public required Label bossHuntDescriptionText;
    public required TimerTextCanvas bossHuntTimerText;
    public required TkButton claimAndCloseButton;

    /// <summary>Whoever only wants to see the path gets his present, too.</summary>
    public required TkButton exitButton;
    public required Node panel;

    public OrderedDelegate OnClaimAndClose { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAndCloseButton.OnClick, OnClaimAndClose.Invoke);
        Listen(exitButton.OnClick, OnClaimAndClose.Invoke);
    }

    protected override void OnModelChanged(BossHuntIntroductionModel? oldModel, BossHuntIntroductionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var introduction = newModel.IntroductionContent;
        var hunt = newModel.BossHuntModel;
        background.Show(hunt.CurrentSectionModel?.Background);
        fishModelRenderer.Show(
            LiveContent.GetBossHuntBoss(introduction.FeaturedBossId),
            isKnown: true,
            FishPaint.Of(hunt.CurrentSectionModel?.FeaturedBossMaterialSettings)
        );
        joinRewardElement.Show(newModel.JoinReward);
        joinRewardTitle.Active = newModel.JoinReward is not null;
        rewardsTitle.Active = newModel.FeaturedReward is not null;
        rewards.Setup(
            new TkUniformListAdapter<IPackElementModel>(
                RewardElements.Bare,
                newModel.FeaturedReward is { } all ? ModelHandlers.PackModelHandlerInstance.Convert(all) : []
            )
        );
        bossHuntTitleText.Text = hunt.IntroTitle;
        bossHuntDescriptionText.Text = Phrasel.GetPhrasel(introduction.DescriptionId);
        bossHuntTimerText.Node.Active = newModel.EndTime is not null;
        if (newModel.EndTime is { } end)
            bossHuntTimerText.Setup(end);
    }

    public void PlayWindowAnimation() =>
        Sequence.Run(
            panel,
            Step.Fade(panel, 0, 0),
            Step.Wait(.5f),
            Step.Fade(panel, 1, .3f),
            Step.Join(Step.Punch(panel, .04f, .4f))
        );

    [Window(typeof(BossHuntIntroWindowState))]
    public static readonly Template<BossHuntIntroWindow> Window = new(
        "hunt/intro",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.CutWater);
            var stage = ui.Stage();
            var boss = stage.Boss(Centre(1040, 640).Along(-400).Up(-10));
            var panel = stage.Panel(Centre(800, 860).Along(500), Skin.Sheet);
            panel.Held(By.Pin, 1);
            var small = Skin.Text.Label.In(Skin.OnPaper);
            var path = panel.Phrase(Top(36).Inset(40, 0, 40, 0).Up(-300), small, "hunt.intro.path");
            var start = panel.Phrase(Top(36).Inset(40, 0, 440, 0).Up(-576), small, "hunt.intro.join");
            var join = panel.Put(RewardElements.Bare, Bottom(200).Wide(180).Along(-210).Up(40));
            var time = panel.Put(Countdowns.Text, Top(44).Wide(190).Up(-120));
            time.TextComponent!.Style = time.TextComponent.Style.In(Skin.OnPaper);
            return new()
            {
                background = water,
                fishModelRenderer = boss,
                panel = panel.Node,
                exitButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                bossHuntTitleText = panel.Text(Top(80).Inset(36, 0, 36, 0).Up(-34), Skin.Text.Title.In(Skin.OnPaper)),
                bossHuntTimerText = time,
                bossHuntDescriptionText = panel.Text(
                    Top(112).Inset(50, 0, 50, 0).Up(-174),
                    Skin.Text.Body.In(Skin.OnPaper)
                ),
                rewards = panel.List(Top(210).Inset(24, 0, 24, 0).Up(-344), Flow.Right(8)),
                rewardsTitle = path.Node,
                joinRewardElement = join,
                joinRewardTitle = start.Node,
                claimAndCloseButton = panel
                    .Button(Bottom(104).Wide(390).Along(150).Up(84), Skin.Red, "hunt.join")
                    .AsMain(),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.Introduce),
    };
}
