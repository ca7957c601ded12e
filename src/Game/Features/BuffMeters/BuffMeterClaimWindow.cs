using Tarnhook.Content;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BuffMeters;

/// <summary>A reward that the meter has brought, and what can be bought beside it.</summary>
public sealed class BuffMeterClaimRewardState
    : BaseWindowState<
        BuffMeterClaimRewardState,
        BuffMeterClaimRewardController,
        BuffMeterClaimRewardMainView,
        BuffMeterClaimThresholdModel,
        TarnhookContext
    >,
        IPopup
{
    /// <summary>What was won is taken.</summary>
    public override void OnNativeBackButtonClicked() => Controller.OnClaimButtonClicked();
}

/// <inheritdoc cref="BuffMeterClaimRewardState"/>
public sealed class BuffMeterClaimRewardController
    : BaseMainController<BuffMeterClaimRewardMainView, BuffMeterClaimThresholdModel, TarnhookContext>
{
    readonly RewardListController freeRewardController = new();
    readonly BuffMeterPaidRewardController paidRewardController = new();
    bool isClaiming;

    BuffMeterManager Meter => Context.Game.BuffMeterManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.FreeRewardModel is { } free)
            SetupChild(freeRewardController, View.freeRewardView, RewardListModel.CreateFromClaimableRewardModel(free));
        if (Model.PaidOfferModel is { } paid)
            SetupChild(
                paidRewardController,
                View.paidRewardView,
                new BuffMeterPaidRewardModel(paid, BuffMeterOfferStateEnum.Available)
            );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.closeButton.OnClick, OnClaimButtonClicked);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.onClicked((int)KeyCode.Space), OnClaimButtonClicked);
    }

    public void OnClaimButtonClicked()
    {
        if (!isClaiming)
            MainThread.Forget(Claim());
    }

    /// <summary>Then comes the next one, or the meter with what is left.</summary>
    async Task Claim()
    {
        isClaiming = true;
        await Meter.ClaimRewards();
        if (Status == Status.Destroyed)
            return;
        if (Meter.Model.HasThresholdToClaim || !Meter.Model.IsFinished)
            await Meter.Open(ChangeStateFlag.Replace);
        else
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BuffMeterClaimRewardState"/>
public sealed class BuffMeterClaimRewardMainView : TkMainView<BuffMeterClaimThresholdModel>
{
    const float Width = 800,
        Title = 100,
        Free = 220,
        Paid = 400,
        Button = 140;

    public required Node panel;
    public required RewardListView freeRewardView;
    public required BuffMeterPaidRewardView paidRewardView;

    protected override void OnModelChanged(BuffMeterClaimThresholdModel? oldModel, BuffMeterClaimThresholdModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        float free = newModel.HasFreeReward ? Free : 0,
            paid = newModel.HasPaidReward ? Paid : 0;
        freeRewardView.Node.Active = newModel.HasFreeReward;
        paidRewardView.Node.Active = newModel.HasPaidReward;
        panel.SetSize(Width, Title + free + paid + Button);
        bool isPaidDown = LiveContent.GetAbOption("buff_meter_paid_offer_down", false);
        freeRewardView.Node.AnchoredPosition = new(0, -Title - (isPaidDown ? 0 : paid));
        paidRewardView.Node.AnchoredPosition = new(0, -Title - (isPaidDown ? free : 0));
    }

    [Window(typeof(BuffMeterClaimRewardState), Size = WindowSize.POPUP)]
    public static readonly Template<BuffMeterClaimRewardMainView> Window = new(
        "buff-meter/claim",
        ui =>
        {
            var stage = ui.Stage();
            var panel = stage.Panel(Centre(Width, Title + Free + Paid + Button), Skin.Panel);
            panel.Phrase(Top(70).Up(-16), Skin.Text.Title.Sized(54), "buffMeter.reached");
            return new()
            {
                panel = panel.Node,
                closeButton = panel.Button(Bottom(92).Wide(400).Up(28), Skin.Gold, "buffMeter.take"),
                freeRewardView = panel.Put(RewardElements.List, Spot(.5f, 1, 700, 200)),
                paidRewardView = panel.Put(BuffMeterPaidRewardView.Element, Spot(.5f, 1, 700, 380)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Example(game))),
    };

    static async Task Example(Game game)
    {
        await BuffMeterMainView.Begin(game, 90);
        for (int i = 0; i < 3 && game.BuffMeterManager.Model.BuffMeterPreviewModel.IsReadyToClaim; i++)
            await game.BuffMeterManager.ClaimThreshold();
        while (game.BuffMeterManager.Model.ThresholdsToClaim.Count > 1)
            game.BuffMeterManager.Model.PopReward();
        await game.BuffMeterManager.Open();
    }
}
