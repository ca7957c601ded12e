using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

/// <summary>The player has reached a tier, or lost one.</summary>
public sealed class VipTierAchievedWindowState
    : BaseWindowState<
        VipTierAchievedWindowState,
        VipTierAchievedController,
        VipTierAchievedWindow,
        VipTierAchievedModel,
        TarnhookContext
    >;

/// <inheritdoc cref="VipTierAchievedWindowState"/>
public sealed class VipTierAchievedController
    : BaseMainController<VipTierAchievedWindow, VipTierAchievedModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Context.GoBackToPreviousState);
        View.vipTierCard.MoreRewardsClicked = tier =>
            Context.ChangeState<VipTierRewardsState, VipTierRewardsModel>(new(tier.Content!));
        View.vipTierCard.RewardClicked = reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
    }
}

/// <inheritdoc cref="VipTierAchievedWindowState"/>
public sealed class VipTierAchievedWindow : TkMainView<VipTierAchievedModel>
{
    public required VipTierCardElement vipTierCard;
    public required TkButton claimButton;
    public required Label text;

    [States("on", "off")]
    public required TarnhookStateSwitch demotion;

    [Window(typeof(VipTierAchievedWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<VipTierAchievedWindow> Window = new(
        "vip/achieved",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 930), "vip.title");
            var crown = popup.Rays(Spot(1, 1, 520, 520).Inset(0, -10, 30, 0));
            crown.Picture(Centre(320, 320), "rewards/vip").CatchesPointer = false;
            return new()
            {
                closeButton = popup.Close,
                vipTierCard = popup.Put(
                    VipTierCardElement.Card,
                    Spot(0, .5f, VipTierCardElement.Width, VipTierCardElement.Height).Along(30).Up(-20)
                ),
                text = popup.Text(
                    Spot(1, 1, 560, 220).Inset(0, 440, 44, 0),
                    Skin.Text.Body.Sized(36) with
                    {
                        Wrap = true,
                    }
                ),
                claimButton = popup.Button(Spot(1, 0, 360, 100).Inset(0, 0, 144, 70), Skin.Gold, "vip.thanks"),
                demotion = ui.Switch("on", "off").Show(crown, "off"),
            };
        }
    )
    {
        Open = Examples.Window<VipTierAchievedWindowState, VipTierAchievedModel>(game =>
            new(game.VipTiersManager.Model.GetVipTier(3), null)
        ),
    };

    protected override void OnModelChanged(VipTierAchievedModel? oldModel, VipTierAchievedModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        demotion.Show(newModel.Demotion);
        text.Text = Phrasel.GetPhrasel(newModel.Demotion ? "vip.lost" : "vip.reached");
        vipTierCard.Node.Active = newModel.CurrentTierModel is not null;
        vipTierCard.AllowClaim = false;
        if (newModel.CurrentTierModel is { } tier)
            vipTierCard.Setup(new VipTierPanelCardElementModel(tier, tier));
    }
}

public sealed record VipTierRewardsModel(VipTierContentModel Tier) : IModel;

/// <summary>Everything that a tier says welcome with.</summary>
public sealed class VipTierRewardsState
    : BaseWindowState<
        VipTierRewardsState,
        VipTierRewardsController,
        VipTierRewardsWindow,
        VipTierRewardsModel,
        TarnhookContext
    >;

/// <inheritdoc cref="VipTierRewardsState"/>
public sealed class VipTierRewardsController
    : BaseMainController<VipTierRewardsWindow, VipTierRewardsModel, TarnhookContext>;

/// <inheritdoc cref="VipTierRewardsState"/>
public sealed class VipTierRewardsWindow : TkMainView<VipTierRewardsModel>
{
    const int Columns = 4;
    const float Width = 900,
        RowHeight = 226;

    public required ViewContainer rewardsGroup;
    public required Node frame;

    [Window(typeof(VipTierRewardsState), Size = WindowSize.POPUP)]
    public static readonly Template<VipTierRewardsWindow> Window = new(
        "vip/rewards",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(Width, 640), "vip.rewards", thing: "crown");
            var rewards = popup.List(Fill.Inset(50, 104, 40, 30), Flow.Wrap(20, 26, JustifyContent.Center));
            // What is written over a thing rises above it.
            rewards.Above<ClipArea>()!.Padding = new(0, -30, 0, 0);
            return new()
            {
                closeButton = popup.Close,
                frame = popup.Node,
                rewardsGroup = rewards,
            };
        }
    )
    {
        Open = Examples.Window<VipTierRewardsState, VipTierRewardsModel>(_ => new(LiveContent.GetVipTier(3)!)),
    };

    protected override void OnModelChanged(VipTierRewardsModel? oldModel, VipTierRewardsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        List<IPackElementModel> rewards =
        [
            .. (newModel.Tier.Reward?.UnsortedPackElementModels ?? []).Select(each =>
                ModelHandlers.PackModelHandlerInstance.Convert(each)
            ),
        ];
        // No larger than what lies in it.
        frame.SetSize(Width, 150 + Math.Clamp((rewards.Count + Columns - 1) / Columns, 1, 3) * RowHeight);
        rewardsGroup.Setup(new TkUniformListAdapter<IPackElementModel>(RewardElements.Bare, rewards));
    }
}

/// <param name="Obtained">What has been won since the last one.</param>
public sealed record VipPointsToastModel(VipPointsObtainedModel Obtained) : IToastModel
{
    public bool ForceShow => false;
}

/// <summary>Points that spending has brought, and how they fill the way to the next tier.</summary>
public sealed class VipTierPointsObtainedPopup : Component, IToastElement<VipPointsToastModel>
{
    const float FillSeconds = .7f;

    public required Label pointsText;
    public required Bar bar;
    public required Sequence showAnimation;
    public required Sequence hideAnimation;

    VipPointsObtainedModel model = null!;

    public void Setup(VipPointsToastModel shown)
    {
        model = shown.Obtained;
        pointsText.Text = Phrasel.GetPhrasel("vip.won", model.AdditionalPointsReceivedToShow);
        Show(0);
    }

    void Show(float share)
    {
        var points = model.CurPoints - model.AdditionalPointsReceivedToShow * (1 - share);
        bar.Value = model.NextLevelPoints < 0 ? 1 : Math.Clamp(points / (model.NextLevelPoints + 1), 0, 1);
    }

    public async Task Show()
    {
        Sound.PlaySoundEffect(SoundName.VIP_POINTS_OBTAINED);
        await showAnimation.PlayAsync();
        await Node.Sequence(Step.Value(0, 1, FillSeconds, Show, Curve.OutExpo)).PlayAsync();
        await hideAnimation.PlayAsync();
    }

    public static readonly Template<VipTierPointsObtainedPopup> Toast = new(
        "vip/points",
        ui =>
        {
            ui.Place(Toasts.Place(560, 120));
            var plate = ui.Panel(Fill, Skin.Small);
            var group = plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            plate.Picture(Left(92).High(92).Along(20), "rewards/vip");
            return new()
            {
                pointsText = plate.Text(Top(60).Inset(130, 10, 30, 0), Skin.Text.Value.Sized(42).ToLeft.In(Skin.Sun)),
                bar = plate.Bar(Bottom(30).Inset(130, 0, 34, 0).Up(20), Skin.Gold),
                showAnimation = ui.Sequence(
                    Step.Fade(group, 0, 0),
                    Step.Anchored(plate, new(0, 24), 0),
                    Step.Fade(group, 1, .15f),
                    Step.Join(Step.Anchored(plate, default, .25f, Curve.OutBack))
                ),
                hideAnimation = ui.Sequence(Step.Wait(.8f), Step.Fade(group, 0, .25f)),
            };
        }
    )
    {
        Example = toast =>
        {
            toast.Setup(new(new(30, 42, 49, 12)));
            toast.bar.Value = .8f;
            toast.pointsText.Above<CanvasGroup>()!.Alpha = 1;
        },
    };
}
