using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>Everything that a pack has brought.</summary>
public sealed class BoosterSummaryElement : Component
{
    const float Beat = .07f;

    /// <summary>So many have room to be large.</summary>
    const int FewCards = 5;

    public required ViewContainer Cards { get; init; }

    /// <summary>Coins and whatever else is no card.</summary>
    public required ViewContainer Things { get; init; }
    public required PackBox Box { get; init; }
    public required Picture Shine { get; init; }
    public required PhraselText boosterName;
    public required Label cardsAmount;

    /// <summary>Names the coupon that has added to it.</summary>
    public required Label Coupon { get; init; }
    public required TkButton Done { get; init; }
    public required BoosterSummarySellAllView SellAll { get; init; }
    public required ResourceParticleAnimation Flights { get; init; }

    /// <summary>Packs lie at the left, to look into one after the other.</summary>
    public bool HasChoice { get; set; }

    public OrderedDelegate<LureModel> upgradeClicked { get; } = new();
    public OrderedDelegate<SellableItem, ResourceAnimationData> sellClicked { get; } = new();

    /// <summary>One tells more about itself.</summary>
    public OrderedDelegate<RewardData> rewardClicked { get; } = new();

    public void Show(BoosterCardsWindowModel model)
    {
        var part = model.RewardPartModel;
        var items = part.GetItemsToSummary();
        Node.Active = true;
        if (part.BoosterInfo.LargeIcon is { } pack)
            Box.ShowOpen(pack);
        boosterName.Setup(part.BoosterInfo.TranslationId ?? "packs.title");
        cardsAmount.Text = Totals(items);
        Coupon.Text =
            part.ActiveCoupon is { ContentModel: { } coupon } && items.Exists(item => item.IsExtraItemFromCoupon)
                ? Phrasel.GetPhrasel("packs.coupon", Phrasel.GetPhrasel(coupon.TranslationId))
                : "";
        var cards = items.Where(IsCard).ToList();
        // Without a card the rest has the stage for itself.
        var things =
            cards.Count == 0
                ? []
                : items.Where(item => !IsCard(item)).OrderByDescending(item => item.IsVanityItem).ToList();
        BoosterSummaryLayout.MakeRoom(this, part.BoosterInfo.LargeIcon is not null, things.Count > 0);
        cards = BestInMiddle(cards.Count == 0 ? items : cards);
        Cards.Setup(
            new TkUniformListAdapter<BoosterSummaryCardModel>(
                cards.Count > FewCards ? BoosterSummaryLayout.SmallCard : BoosterSummaryLayout.Card,
                cards.Select(item => new BoosterSummaryCardModel(item, model))
            ).WithAction(Listen, Forget)
        );
        Things.Setup(
            new TkUniformListAdapter<IPackElementModel>(
                BoosterSummaryLayout.Thing,
                // They have just become his: that he owns them is no news.
                things.Select(item =>
                    (IPackElementModel)
                        ModelHandlers.PackModelHandlerInstance.Setup(
                            new ClaimableRewardItemModelWrapper(item),
                            skipDuplicate: true
                        )
                )
            ).WithAction(element => ((BaseRewardElement)element).Tells(rewardClicked.Invoke))
        );
        Cards.FlushChanges();
        ComeOneByOne(cards.Count <= FewCards);
    }

    /// <summary>The joy of a better lure, on its card.</summary>
    /// <param name="gain">What it brings from now on.</param>
    public void AnimateFusion(LureModel lure, string gain)
    {
        foreach (var (_, element) in Cards.CreatedElements)
            if (element.Get<BoosterSummaryCardElement>() is { } card && card.Model.Item.Lure == lure)
                card.AnimateFusion(gain);
    }

    /// <summary>How many cards, rods and skill tokens; what there is none of is left out.</summary>
    static string Totals(List<ClaimableRewardItemModel> items)
    {
        var all = new (string Key, int Amount)[]
        {
            ("packs.count.lures", items.Where(item => item.Lure is not null).Sum(item => item.Amount)),
            ("packs.count.rods", items.Where(item => item.Rod is not null).Sum(item => item.Amount)),
            ("packs.count.tokens", items.Where(item => item.SkillToken is not null).Sum(item => item.Amount)),
        };
        return string.Join(
            " · ",
            all.Where(each => each.Amount > 0).Select(each => Phrasel.GetPhrasel(each.Key, each.Amount))
        );
    }

    static bool IsCard(ClaimableRewardItemModel item) => item is not { Lure: null, Rod: null, SkillToken: null };

    /// <summary>A few lie like a fan around the rarest; many keep their order.</summary>
    static List<ClaimableRewardItemModel> BestInMiddle(List<ClaimableRewardItemModel> items)
    {
        if (items.Count is < 3 or > FewCards)
            return items;
        var best = items.MaxBy(item => PackFace.Look(item).Scales)!;
        List<ClaimableRewardItemModel> fan = [.. items.Where(item => item != best)];
        fan.Insert(items.Count / 2, best);
        return fan;
    }

    void Listen(ISetupableElement<BoosterSummaryCardModel> element)
    {
        var card = (BoosterSummaryCardElement)element;
        card.upgradeClicked.Add(upgradeClicked.Invoke);
        card.sellClicked.Add(sellClicked.Invoke);
        card.rewardClicked.Add(rewardClicked.Invoke);
    }

    void Forget(ISetupableElement<BoosterSummaryCardModel> element)
    {
        var card = (BoosterSummaryCardElement)element;
        card.upgradeClicked.Remove(upgradeClicked.Invoke);
        card.sellClicked.Remove(sellClicked.Invoke);
        card.rewardClicked.Remove(rewardClicked.Invoke);
    }

    void ComeOneByOne(bool isFan)
    {
        var elements = Cards.CreatedElements;
        // However many they are, nobody waits longer than for a dozen.
        var beat = Math.Min(Beat, 1f / Math.Max(1, elements.Count));
        var middle = elements.Count / 2;
        foreach (var (position, element) in elements)
        {
            var card = element.Get<BoosterSummaryCardElement>()!;
            card.Lean(isFan && elements.Count > 2 ? position - middle : null);
            card.Appear(position * beat);
        }
        Shine.Node.Active = isFan;
        Sequence.Run(
            Done,
            Step.Scale(Done, .001f, 0),
            Step.Wait(beat * elements.Count),
            Step.Scale(Done, 1, .25f, Curve.OutBack)
        );
    }
}

/// <summary>One thing out of a pack.</summary>
public sealed record BoosterSummaryCardModel(ClaimableRewardItemModel Item, BoosterCardsWindowModel Pack)
{
    /// <summary>What the packs have given of it and the player needs no more.</summary>
    public SellableItem? Spare => LiveContent.SellSettings.SellInBoostersEnabled ? Pack.Spare.Find(Item) : null;
    public int Sellable => Spare?.SellableAmount ?? 0;
}

/// <summary>A card with how many came, and the way to make the lure better at once.</summary>
public sealed class BoosterSummaryCardElement : BaseElement<BoosterSummaryCardModel>
{
    public required PackFace Face { get; init; }
    public required Node Card { get; init; }
    public required Label gainedAmountText;

    /// <summary>What something to wear is for; it has no other way to say it.</summary>
    public required Label use;
    public required PriceButtonElement upgradeButton;

    /// <summary>In its place once the lure can grow no further.</summary>
    public required PriceButtonElement sellButton;

    /// <summary>Long enough to read what a better lure brings.</summary>
    public const float GainSeconds = 1.2f;

    /// <summary>It covers the next price meanwhile: nobody buys that unseen.</summary>
    public required Label Gain { get; init; }
    public required Sequence GainAnimation { get; init; }
    bool isPaidByKey;

    /// <summary>Over the card.</summary>
    public required TkButton faceButton;

    /// <summary>What leans in a fan.</summary>
    public required Node Leaning { get; init; }

    /// <summary>It came because the player is a guest of honour.</summary>
    public required Node vip;

    /// <summary>A coupon has added it.</summary>
    public required Node extra;

    /// <summary>A skill has brought it on top.</summary>
    public required Node fromSkill;

    public OrderedDelegate<LureModel> upgradeClicked { get; } = new();
    public OrderedDelegate<SellableItem, ResourceAnimationData> sellClicked { get; } = new();
    public OrderedDelegate<RewardData> rewardClicked { get; } = new();

    /// <param name="place">Beside the middle of a fan, where the best one lies; none for cards in rows.</param>
    public void Lean(int? place)
    {
        Leaning.Euler = new(0, 0, -1.6f * (place ?? 0));
        Leaning.Scale = new(place == 0 ? 1.2f : 1);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            faceButton.OnClick,
            () => rewardClicked.Invoke(new(Face.Node, ModelHandlers.PackModelHandlerInstance.Convert(Model.Item)))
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

    public void AnimateFusion(string gain)
    {
        MainThread.Forget(Face.lureCard.PlayFuseAnimation());
        Gain.Text = gain;
        Cover(true);
        GainAnimation.Play(() => Cover(false));
        if (isPaidByKey)
            MainThread.Forget(KeepFocus());
    }

    /// <summary>Whoever presses on stays at the card, and doesn't leave the window.</summary>
    async Task KeepFocus()
    {
        // Until then the screen still shows what has caught all keys while the server was asked.
        await Frames.Seconds(.05f);
        if (!IsDestroyed && Keyboard.Focus is null)
            Keyboard.Focus = faceButton.Node;
    }

    void Cover(bool isCovered)
    {
        Gain.Node.Parent!.Active = isCovered;
        foreach (var price in new[] { upgradeButton.Button, sellButton.Button })
        {
            // By keys, too.
            price.IsBusy = isCovered;
            price.BeginAnew();
        }
    }

    protected override void OnModelChanged(BoosterSummaryCardModel? oldModel, BoosterSummaryCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        GainAnimation.Kill();
        Gain.Node.Parent!.Active = upgradeButton.Button.IsBusy = sellButton.Button.IsBusy = false;
        Face.Setup(newModel.Item);
        Face.SetIsClickable(false);
        gainedAmountText.Text = $"+{newModel.Item.Amount:N0}";
        use.Text = newModel.Item.IsVanityItem
            ? RewardManager.UseOf(ModelHandlers.PackModelHandlerInstance.Convert(newModel.Item)) ?? ""
            : "";
        vip.Active = newModel.Item.IsVipItem;
        extra.Active = newModel.Item.IsExtraItemFromCoupon;
        fromSkill.Active = newModel.Item.IsExtraItem;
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
        var price = Model.Spare?.SellPrice;
        sellButton.Node.Active = price is not null;
        if (price is null)
            return;
        var sale = PriceButtonModel.GetPriceButton(
            new PriceElementUpdatableModel(price),
            () => sellClicked.Invoke(Model.Spare!, ResourceAnimationDataHelper.GetResourceAnimationData(sellButton))
        );
        sale.Color = ButtonColorType.Orange;
        sellButton.Setup(sale);
    }

    void ShowUpgrade()
    {
        var price = Model.Pack.UpgradeButtonEnabled ? Game.Instance.LureManager.GetOffer(Model.Item.Lure) : null;
        upgradeButton.Node.Active = price is not null;
        if (price is null)
            return;
        upgradeButton.Setup(
            PriceButtonModel.GetPriceButton(
                new PriceElementUpdatableModel(price),
                () =>
                {
                    isPaidByKey = upgradeButton.Button.hasSelection;
                    upgradeClicked.Invoke(Model.Item.Lure!);
                }
            )
        );
        upgradeButton.PriceElement.ShowLack(
            Model.Pack.Wallet is { } wallet && !new PriceModel(price).IsPriceAffordable(wallet)
        );
    }
}
