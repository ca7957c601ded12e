using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>Everything that a pack has brought.</summary>
public sealed class BoosterSummaryElement : Component
{
    const float Beat = .07f;

    /// <summary>So many have room to be large.</summary>
    const int FewCards = 6;

    public required ViewContainer Cards { get; init; }
    public required LoadableImage icon;
    public required PhraselText boosterName;
    public required Label cardsAmount;
    public required Node Done { get; init; }

    public OrderedDelegate<LureModel> upgradeClicked { get; } = new();
    public OrderedDelegate<ISellable, int> sellClicked { get; } = new();

    /// <summary>One tells more about itself.</summary>
    public OrderedDelegate<RodModel> rodClicked { get; } = new();

    public void Show(BoosterCardsWindowModel model)
    {
        var part = model.RewardPartModel;
        var items = part.GetItemsToSummary();
        Node.Active = true;
        icon.Setup(part.BoosterInfo.LargeIcon?.ToDefaultEntry());
        boosterName.Setup(part.BoosterInfo.TranslationId ?? "packs.title");
        var cards = items.Where(item => item.Lure is not null).Sum(item => item.Amount);
        // Where the title speaks of cards already, the number is enough.
        cardsAmount.Text =
            cards == 0 ? ""
            : part.BoosterInfo.TranslationId is null ? $"{cards}"
            : $"{cards} {Phrasel.GetPhrasel("packs.cards")}";
        Cards.Setup(
            new TkUniformListAdapter<BoosterSummaryCardModel>(
                items.Count > FewCards ? BoosterSummaryLayout.SmallCard : BoosterSummaryLayout.Card,
                items.Select(item => new BoosterSummaryCardModel(item, model))
            ).WithAction(Listen, Forget)
        );
        Cards.FlushChanges();
        ComeOneByOne();
    }

    void Listen(ISetupableElement<BoosterSummaryCardModel> element)
    {
        var card = (BoosterSummaryCardElement)element;
        card.upgradeClicked.Add(upgradeClicked.Invoke);
        card.sellClicked.Add(sellClicked.Invoke);
        card.rodClicked.Add(rodClicked.Invoke);
    }

    void Forget(ISetupableElement<BoosterSummaryCardModel> element)
    {
        var card = (BoosterSummaryCardElement)element;
        card.upgradeClicked.Remove(upgradeClicked.Invoke);
        card.sellClicked.Remove(sellClicked.Invoke);
        card.rodClicked.Remove(rodClicked.Invoke);
    }

    void ComeOneByOne()
    {
        foreach (var (position, element) in Cards.CreatedElements)
            element.Get<BoosterSummaryCardElement>()!.Appear(position * Beat);
        Sequence.Run(
            Done,
            Step.Scale(Done, .001f, 0),
            Step.Wait(Beat * Cards.CreatedElements.Count),
            Step.Scale(Done, 1, .25f, Curve.OutBack)
        );
    }
}

/// <summary>One thing out of a pack.</summary>
public sealed record BoosterSummaryCardModel(ClaimableRewardItemModel Item, BoosterCardsWindowModel Pack)
{
    public int Gained =>
        Item is { Lure: { } lure, IsVipItem: false } ? Pack.RewardPartModel.GetGainedLureAmount(lure) : Item.Amount;

    /// <summary>A lure or a token; nothing else is ever too much.</summary>
    public ISellable? Spare => (ISellable?)Item.Lure ?? Item.SkillToken;

    /// <summary>Copies from this pack that are needed no more.</summary>
    public int Sellable =>
        LiveContent.SellSettings.SellInBoostersEnabled ? Math.Min(Gained, Spare?.SellableAmount ?? 0) : 0;
}

/// <summary>A card with how many came, and the way to make the lure better at once.</summary>
public sealed class BoosterSummaryCardElement : BaseElement<BoosterSummaryCardModel>
{
    public required PackFace Face { get; init; }
    public required Node Card { get; init; }
    public required Label gainedAmountText;
    public required PriceButtonElement upgradeButton;

    /// <summary>In its place once the lure can grow no further.</summary>
    public required PriceButtonElement sellButton;

    /// <summary>Over the card.</summary>
    public required TkButton rodButton;

    /// <summary>It came because the player is a guest of honour.</summary>
    public required Node vip;

    /// <summary>A coupon has added it.</summary>
    public required Node extra;

    public OrderedDelegate<LureModel> upgradeClicked { get; } = new();
    public OrderedDelegate<ISellable, int> sellClicked { get; } = new();
    public OrderedDelegate<RodModel> rodClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            rodButton.OnClick,
            () =>
            {
                if (Model.Item.Rod is { } rod)
                    rodClicked.Invoke(rod);
            }
        );
    }

    public void Appear(float after) =>
        Sequence.Run(
            Card,
            Step.Scale(Card, .001f, 0),
            Step.Wait(after),
            // A tick for each: they follow close upon each other.
            Step.Call(() => Sound.PlaySmall("tab")),
            Step.Scale(Card, 1, .26f, Curve.OutBack)
        );

    protected override void OnModelChanged(BoosterSummaryCardModel? oldModel, BoosterSummaryCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Face.Setup(newModel.Item);
        Face.SetIsClickable(false);
        gainedAmountText.Text = $"+{newModel.Gained:N0}";
        rodButton.Node.Active = newModel.Item.Rod is not null;
        vip.Active = newModel.Item.IsVipItem;
        extra.Active = newModel.Item.IsExtraItemFromCoupon;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        UpdateButtons();
        if (Model.Item.Lure is { } lure)
            ModelObserver.Observe(lure, UpdateButtons);
        if (Model.Item.SkillToken is { } token)
            ModelObserver.Observe(token, UpdateButtons);
        if (Model.Pack.Wallet is { } wallet)
            ModelObserver.Observe(wallet, ShowUpgrade);
    }

    void UpdateButtons()
    {
        ShowUpgrade();
        ShowSale();
    }

    void ShowSale()
    {
        var amount = Model.Sellable;
        sellButton.Node.Active = amount > 0;
        if (Model.Spare is not { SellPrice: { } price } spare || amount == 0)
            return;
        var sale = PriceButtonModel.GetPriceButton(
            new PriceElementUpdatableModel(price.Multiple(amount)),
            () => sellClicked.Invoke(spare, amount)
        );
        sale.Color = ButtonColorType.Orange;
        sellButton.Setup(sale);
    }

    void ShowUpgrade()
    {
        var price =
            Model is { Pack.UpgradeButtonEnabled: true, Item.Lure: { IsMysteriousLure: false } lure }
            && lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
                ? lure.NextUpgrade?.UpgradePrice.DefaultPrice
                : null;
        upgradeButton.Node.Active = price is not null;
        if (price is null)
            return;
        upgradeButton.Setup(
            PriceButtonModel.GetPriceButton(
                new PriceElementUpdatableModel(price),
                () => upgradeClicked.Invoke(Model.Item.Lure!)
            )
        );
        upgradeButton.PriceElement.ShowLack(
            Model.Pack.Wallet is { } wallet && !new PriceModel(price).IsPriceAffordable(wallet)
        );
    }
}
