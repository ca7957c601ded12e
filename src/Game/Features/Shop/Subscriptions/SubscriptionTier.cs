using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>One tier of a subscription.</summary>
public sealed record SubscriptionTierModel(SubscriptionModel Subscription, SubscriptionContentModel Tier) : IModel
{
    public bool IsActive => Subscription.ActiveSubscription == Tier;
}

/// <inheritdoc cref="SubscriptionTierModel"/>
public sealed class SubscriptionTierView : BaseView<SubscriptionTierModel>
{
    const string NotSold = "not-sold";

    /// <summary>From the lowest tier on.</summary>
    static readonly string[] metals = ["silver", "sea", "ruby"];

    /// <summary>Says it all, where there is room for it; else title and benefits do.</summary>
    public MetalCard? card;
    public PhraselText? title;
    public ViewContainer? benefitRewards;

    /// <summary>A frame that comes with it.</summary>
    public required LoadableImage look;
    public required ViewContainer dailyRewards;
    public required ViewContainer weeklyRewards;
    public required TkButton buyButton;
    public required Label onPriceButtonText;
    public required Label bottomPriceButtonText;
    public required TimerTextCanvas dailyRewardTimer;
    public required TimerTextCanvas weeklyRewardTimer;

    [States("on", "off", NotSold)]
    public required TarnhookStateSwitch activeSubscriptionStateSwitch;

    public OrderedDelegate BuyButtonClicked { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    public static readonly Template<SubscriptionTierView> Column = new(
        "subscriptions/tier",
        ui =>
        {
            ui.Place(Centre(560, 920));
            var rays = ui.Rays(Spot(.5f, 1, 900, 900).Up(60), Skin.Sun with { A = .3f });
            var card = ui.MetalCard(Spot(.5f, 1, MetalCard.Width, MetalCard.Height).Up(-24));
            var active = ui.Chip(Spot(.5f, 1, 190, 50), Skin.Green, "subscription.on").Node.Parent!;
            var buy = ui.Button(Spot(.5f, 1, 340, 72).Up(-650), Skin.Green);
            var head = Skin.Text.Value.Sized(28).ToLeft.Edged();
            var (left, right) = (Spot(0, 0, 112, 40).Up(150), Spot(0, 0, 130, 40).Along(262).Up(150));
            ui.Phrase(left, head, "subscription.daily");
            ui.Phrase(right, head, "subscription.weekly");
            TimerTextCanvas Until(At at) =>
                ui.Text(at, head.In(Skin.Sun)).Node.Add(new TimerTextCanvas { includeSeconds = false });
            var daily = Until(left.Along(120).Wide(128));
            var weekly = Until(right.Along(138).Wide(150));
            return new()
            {
                card = card,
                look = ui.Image(Spot(.5f, 1, 118, 118).Along(126).Up(-56)),
                dailyRewards = ui.List(Spot(0, 0, 200, 150), Flow.Right(0)),
                weeklyRewards = ui.List(Spot(0, 0, 310, 150).Along(240), Flow.Right(0)),
                buyButton = buy,
                onPriceButtonText = buy.Text(
                    Fill.Inset(20, 0, 20, 6),
                    Skin.Text.Button.Sized(34).Edged(Skin.Green.Deep)
                ),
                bottomPriceButtonText = ui.Text(Spot(.5f, 1, 480, 32).Up(-722), Skin.Text.Small.Edged()),
                dailyRewardTimer = daily,
                weeklyRewardTimer = weekly,
                // A card says what it is also where nobody sells it.
                activeSubscriptionStateSwitch = ui.Switch("on", "off", NotSold)
                    .Show(rays, "on")
                    .Show(active, "on")
                    .Show(daily, "on")
                    .Show(weekly, "on")
                    .Show(buy, "off"),
            };
        }
    );

    /// <summary>The same on a shelf: one thing beside the other.</summary>
    public static readonly Template<SubscriptionTierView> Wide = new(
        "subscriptions/tier-wide",
        ui =>
        {
            ui.Place(Centre(1290, 286));
            ui.Phrase(Spot(0, 1, 270, 40).Inset(10, 6, 0, 0), Skin.Text.Label.ToLeft.Edged(), "subscription.daily");
            ui.Phrase(Spot(0, 1, 270, 40).Inset(300, 6, 0, 0), Skin.Text.Label.ToLeft.Edged(), "subscription.weekly");
            var right = ui.Child(Right(600), "Right");
            var buy = right.Button(Bottom(88).Inset(0, 0, 10, 0).Up(8), Skin.Green);
            var active = right.Phrase(Bottom(88).Up(8), Skin.Text.Value.In(Skin.Sun).Edged(), "coupon.on");
            var daily = ui.Put(Countdowns.Text, Spot(0, 0, 260, 44).Inset(10, 0, 0, 14));
            var weekly = ui.Put(Countdowns.Text, Spot(0, 0, 260, 44).Inset(300, 0, 0, 14));
            return new()
            {
                title = right.Phrase(Top(50), Skin.Text.Heading.Sized(42).ToLeft.Edged()),
                look = right.Image(Spot(1, 1, 118, 118).Inset(0, 0, 14, 0)),
                dailyRewards = ui.List(Spot(0, 1, 280, 160).Inset(0, 54, 0, 0), Flow.Right(8)),
                weeklyRewards = ui.List(Spot(0, 1, 380, 160).Inset(290, 54, 0, 0), Flow.Right(8)),
                benefitRewards = right.List(Top(116).Up(-54), Flow.Down(4)),
                buyButton = buy,
                onPriceButtonText = buy.Text(Fill.Inset(20, 0, 20, 6), Skin.Text.Button.Edged(Skin.Green.Deep)),
                bottomPriceButtonText = right.Text(Bottom(30).Up(-26), Skin.Text.Small.Edged()),
                dailyRewardTimer = daily,
                weeklyRewardTimer = weekly,
                activeSubscriptionStateSwitch = ui.Switch("on", "off", NotSold)
                    .Show(active, "on")
                    .Show(daily, "on")
                    .Show(weekly, "on")
                    .Show(buy, "off", NotSold),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, BuyButtonClicked.Invoke);
    }

    protected override void OnModelChanged(SubscriptionTierModel? oldModel, SubscriptionTierModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title?.Setup(newModel.Tier.NameTranslationId);
        card?.Show(
            metals[
                Math.Min(
                    newModel.Subscription.Tiers.Index().First(each => each.Item == newModel.Tier).Index,
                    metals.Length - 1
                )
            ],
            Phrasel.GetPhrasel(newModel.Tier.NameTranslationId),
            newModel.Tier.VisibleBenefitRewards.Select(Gain).ToList()
        );
        look.Setup(newModel.Tier.Looks.FirstOrDefault()?.Icon?.ToDefaultEntry());
        dailyRewards.Setup(Rewards(newModel.Tier.DailyRewards));
        weeklyRewards.Setup(Rewards(newModel.Tier.WeeklyRewards));
        benefitRewards?.Setup(
            new TkUniformListAdapter<BenefitContentModel>(
                BenefitRewardElement.Line,
                newModel.Tier.VisibleBenefitRewards
            )
        );
        UpdateBuyButtonState();
    }

    static CardGain Gain(BenefitContentModel benefit)
    {
        var (figure, words) = benefit.Parts;
        return new(benefit.Icon.ToDefaultEntry(), figure, words);
    }

    Adapter Rewards(IEnumerable<PackAmountElementContentModel> things) =>
        new TkUniformListAdapter<IPackElementModel>(
            SmallReward,
            things.Select(thing => (IPackElementModel)ModelHandlers.PackModelHandlerInstance.Convert(thing))
        ).WithAction(element =>
        {
            var reward = ((SmallRewardElement)element).reward;
            reward.RewardClicked.Clear();
            reward.RewardClicked.Add(RewardClicked.Invoke);
        });

    static readonly Template<SmallRewardElement> SmallReward = new(
        "subscriptions/reward",
        ui =>
        {
            ui.Place(Centre(126, 150));
            var reward = ui.Put(RewardElements.Bare, Centre(180, 200));
            reward.Node.Scale = new(.66f, .66f, 1);
            return new() { reward = reward };
        }
    );

    sealed class SmallRewardElement : BaseElement<IPackElementModel>
    {
        public required CompositeRewardElement reward;

        protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            reward.Setup(newModel);
        }
    }

    public void UpdateBuyButtonState()
    {
        // The subscription may speak up before the column is filled.
        if (Model is null)
            return;
        var isSold = Model.Tier.Variant is { InAppPrice.IsLocalizedPriceValid: true };
        activeSubscriptionStateSwitch.ChangeState(
            Model.IsActive ? "on"
            : isSold ? "off"
            : NotSold
        );
        bottomPriceButtonText.Text = "";
        if (Model.IsActive)
        {
            dailyRewardTimer.Setup(Model.Subscription.TimeToNextDailyRewards);
            weeklyRewardTimer.Setup(Model.Subscription.TimeToNextWeeklyRewards);
        }
        else if (Model.Tier.Variant is { } variant)
        {
            SetupPriceButton(variant);
            buyButton.Interactable = Model.Subscription.Group.SoftEnabled && isSold;
            if (!isSold)
                onPriceButtonText.Text = Phrasel.GetPhrasel("subscription.noStore");
        }
    }

    void SetupPriceButton(SubscriptionVariantContentModel variant)
    {
        var isFree = Model.Subscription.FreeTrialAvailable && variant.HasFreeTrial;
        onPriceButtonText.Text = isFree
            ? Phrasel.GetPhrasel(variant.FreeTrialTranslationId)
            : WithPrice(variant.PriceTranslationId);
        bottomPriceButtonText.Text = isFree ? WithPrice(variant.WithFreeTrialPriceTranslationId) : "";

        string WithPrice(string text) =>
            Phrasel.GetPhrasel(text).Replace("{x}", variant.InAppPrice.LocalizedPrice, StringComparison.Ordinal);
    }
}

/// <summary>What a tier makes better.</summary>
public sealed class BenefitRewardElement : BaseElement<BenefitContentModel>
{
    public required LoadableImage icon;
    public required Label description;
    public required TkButton tooltipButton;

    public static readonly Template<BenefitRewardElement> Line = new(
        "subscriptions/benefit",
        ui =>
        {
            ui.Place(Centre(490, 52));
            return new()
            {
                icon = ui.Image(Left(48).High(48)),
                description = ui.Text(Fill.Inset(62, 0, 60, 0), Skin.Text.Small.Sized(26).ToLeft),
                tooltipButton = ui.RoundButton(Right(46).High(46), "info"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, ShowTooltip);
    }

    protected override void OnModelChanged(BenefitContentModel? oldModel, BenefitContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        description.Text = newModel.Description;
        tooltipButton.Node.Active = newModel.GetTooltipText() is not null;
    }

    void ShowTooltip() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(tooltipButton.Node, Model.GetTooltipText() ?? "", false),
            nonBlocking: true
        );
}

/// <inheritdoc cref="SubscriptionTierModel"/>
public sealed class SubscriptionTierController
    : BaseController<SubscriptionTierView, SubscriptionTierModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Subscription, View.UpdateBuyButtonState);
        // The store may tell it later.
        ModelObserver.Observe(Model.Tier.Variant?.InAppPrice, View.UpdateBuyButtonState);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        Dispatcher.RegisterEvent(View.BuyButtonClicked, Buy);
    }

    async Task Buy()
    {
        if (Model.Tier.Variant is not { } variant)
            return;
        View.buyButton.Interactable = false;
        try
        {
            await Context.Game.SubscriptionsManager.Buy(variant);
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.UpdateBuyButtonState();
        }
    }
}
