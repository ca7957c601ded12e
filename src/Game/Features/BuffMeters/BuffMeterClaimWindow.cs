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
    /// <summary>It is left by taking what was won.</summary>
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <inheritdoc cref="BuffMeterClaimRewardState"/>
public sealed class BuffMeterClaimRewardController
    : BaseMainController<BuffMeterClaimRewardMainView, BuffMeterClaimThresholdModel, TarnhookContext>
{
    readonly RewardListController freeRewardController = new();
    readonly BuffMeterPaidRewardController paidRewardController = new();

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
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
    }

    /// <summary>Then comes the next one, or the meter with what is left.</summary>
    async Task Claim()
    {
        var goesOn = false;
        try
        {
            await Meter.ClaimRewards();
            if (Status != Status.Destroyed)
                goesOn = await Meter.Open(ChangeStateFlag.Replace);
        }
        finally
        {
            // There is no other way out.
            if (!goesOn)
                Context.GoBackToPreviousState();
        }
    }
}

/// <inheritdoc cref="BuffMeterClaimRewardState"/>
public sealed class BuffMeterClaimRewardMainView : TkMainView<BuffMeterClaimThresholdModel>
{
    const float Width = 800,
        Title = 100,
        Free = 220,
        Paid = 400,
        Button = 150;

    public required Node panel;
    public required TkButton claimButton;
    public required RewardListView freeRewardView;
    public required BuffMeterPaidRewardView paidRewardView;

    protected override void OnModelChanged(
        BuffMeterClaimThresholdModel? oldModel,
        BuffMeterClaimThresholdModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        CanClose = false;
        float free = newModel.HasFreeReward ? Free : 0,
            paid = newModel.HasPaidReward ? Paid : 0;
        freeRewardView.Node.Active = newModel.HasFreeReward;
        paidRewardView.Node.Active = newModel.HasPaidReward;
        panel.SetSize(Width, Title + free + paid + Button);
        bool isPaidDown = LiveContent.GetAbOption("buff_meter_paid_offer_down", false);
        freeRewardView.Node.AnchoredPosition = new(0, -Title - (isPaidDown ? 0 : paid) - Free / 2);
        paidRewardView.Node.AnchoredPosition = new(0, -Title - (isPaidDown ? free : 0) - Paid / 2);
    }

    [Window(typeof(BuffMeterClaimRewardState), Size = WindowSize.POPUP)]
    public static readonly Template<BuffMeterClaimRewardMainView> Window = new(
        "buff-meter/claim",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(Width, Title + Free + Paid + Button), "buffMeter.reached");
            return new()
            {
                panel = popup.Node,
                closeButton = popup.Close,
                claimButton = popup.FootButton(Skin.Gold, "buffMeter.take").AsMain(),
                freeRewardView = popup.Put(RewardElements.List, Spot(.5f, 1, 700, 200)),
                paidRewardView = popup.Put(BuffMeterPaidRewardView.Element, Spot(.5f, 1, 700, 380)),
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
