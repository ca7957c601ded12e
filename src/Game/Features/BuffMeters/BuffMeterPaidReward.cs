using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BuffMeters;

/// <summary>What can be bought beside a reward of the meter.</summary>
public sealed record BuffMeterPaidRewardModel(
    BuffMeterThresholdOfferContentModel ContentModel,
    BuffMeterOfferStateEnum BuffMeterOfferState
) : IModel
{
    public PriceModel Price =>
        ContentModel switch
        {
            { InGamePrice.DefaultPrice: { } price } => new(price),
            { InAppPrice: { UseAltInGamePrice: true, DefaultAltInGamePrice: { } price } } => new(price),
            _ => new(ContentModel.InAppPrice!),
        };

    public string Discount =>
        ContentModel.DiscountRibbonVisible
            ? Phrasel
                .GetPhrasel(ContentModel.DiscountRibbonPhrasel)
                .Replace("{value}", ContentModel.DiscountRibbonValue)
            : "";
}

/// <inheritdoc cref="BuffMeterPaidRewardModel"/>
public sealed class BuffMeterPaidRewardController
    : BaseController<BuffMeterPaidRewardView, BuffMeterPaidRewardModel, TarnhookContext>
{
    readonly PriceController priceController = new();
    readonly RewardListController rewards = new();
    bool isBuying;

    public OrderedDelegate<BuffMeterThresholdOfferContentModel> OnPurchaseCompleted { get; } = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(priceController, View.priceView, Model.Price);
        SetupChild(
            rewards,
            View.rewards,
            LiveContent.GetReward(Model.ContentModel.PackId) is { } pack
                ? RewardListModel.CreateFromRewardContentModel(pack)
                : RewardListModel.EMPTY_REWARD_LIST
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.priceButton.OnClick, OnBuyButtonClicked);
    }

    async Task OnBuyButtonClicked()
    {
        if (Model.BuffMeterOfferState != BuffMeterOfferStateEnum.Available)
            View.ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(View.priceButton, "buff_meter_paid_offer_disabled_tooltip", true),
                nonBlocking: true
            );
        else if (!isBuying)
            await Buy(Model.ContentModel);
    }

    async Task Buy(BuffMeterThresholdOfferContentModel offer)
    {
        isBuying = true;
        try
        {
            if (!await Context.Game.BuffMeterManager.Buy(offer))
                return;
            if (Status != Status.Destroyed)
                await rewards.PlayClaimAnimation();
            // Money takes its time: the meter may be over, and its window gone.
            if (Status == Status.Destroyed)
            {
                await Context.Game.BuffMeterManager.ShowRewards();
                return;
            }
            // Meanwhile the player may look at another one.
            if (Model?.ContentModel == offer)
                View.ChangeOfferState(BuffMeterOfferStateEnum.Bought);
            OnPurchaseCompleted.Invoke(offer);
        }
        finally
        {
            isBuying = false;
        }
    }
}

/// <inheritdoc cref="BuffMeterPaidRewardModel"/>
public sealed class BuffMeterPaidRewardView : BaseView<BuffMeterPaidRewardModel>
{
    public required PhraselText paidRewardDescription;
    public required RewardListView rewards;
    public required TkButton priceButton;
    public required PriceView priceView;
    public required Label discountRibbonText;

    [States("Available", "NotAvailable", "Bought")]
    public required TarnhookStateSwitch offerStateSwitch;

    protected override void OnModelChanged(BuffMeterPaidRewardModel? oldModel, BuffMeterPaidRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        paidRewardDescription.Setup(newModel.ContentModel.DescriptionPhraselId);
        discountRibbonText.Text = newModel.Discount;
        discountRibbonText.Node.Parent!.Active = newModel.Discount.Length > 0;
        ChangeOfferState(newModel.BuffMeterOfferState);
    }

    public void ChangeOfferState(BuffMeterOfferStateEnum state) => offerStateSwitch.ChangeState(state.ToString());

    public static readonly Template<BuffMeterPaidRewardView> Element = new(
        "buff-meter/offer",
        ui =>
        {
            ui.Place(Centre(700, 380));
            var panel = ui.Panel(Fill, Skin.Sheet);
            panel.Held(By.Pin, -1);
            var price = panel.Button(Bottom(84).Wide(300).Up(20), Skin.Green);
            var face = price.Node.Add(new CanvasGroup());
            var bought = panel.Icon(Bottom(70).Wide(70).Up(26), "check");
            var ribbon = panel.Panel(Spot(1, 1, 150, 46).Along(10).Up(24), Skin.Label);
            return new()
            {
                paidRewardDescription = panel.Phrase(
                    Top(46).Inset(20, 22, 20, 0),
                    Skin.Text.Value.Sized(32).In(Skin.OnPaper)
                ),
                rewards = panel.Put(RewardElements.List, Fill.Inset(20, 74, 20, 106)),
                priceButton = price,
                priceView = price.Put(Prices.OnButton, Fill.Inset(14, 0, 14, 6)),
                discountRibbonText = ribbon.Text(Fill.Inset(8, 0, 8, 2), Skin.Text.Small.Sized(27)),
                offerStateSwitch = ui.Switch("Available", "NotAvailable", "Bought")
                    .Show(price, "Available", "NotAvailable")
                    .Show(bought, "Bought")
                    .Change(face, f => f.Alpha, (f, alpha) => f.Alpha = alpha, null, 1f, ("NotAvailable", .5f)),
            };
        }
    );
}
