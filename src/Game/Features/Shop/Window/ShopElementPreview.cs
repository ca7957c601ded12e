using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rules.Progress;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>A card in the player's hand: he reads what it is good for, says how many, and pays.</summary>
public sealed class ShopElementPreviewView : ShopItemSlotView, ILiesAbove
{
    const float Seconds = .24f;
    const float Small = .35f;

    /// <summary>So many of a thing are seen, not read.</summary>
    const int Most = 5;

    Node? lay;
    Sequence? moving;

    public required TkButton background;
    public required TkButton close;
    public required TkButton buy;
    public required TkButton less;
    public required TkButton more;

    /// <summary>Over <see cref="more"/> while a coupon allows only one: it tells so.</summary>
    public required TkButton whyNoMore;
    public required Label amount;
    public required Node amountRow;
    public required PhraselText description;

    /// <summary>Of a lure: the cards that the player has, and needs for its next level.</summary>
    public required Bar copies;
    public required Label copiesText;

    /// <summary>Until when it lies there; a shelf says so only where all of it goes at once.</summary>
    public required TimerTextCanvas timer;

    /// <summary>More of the same thing, to both sides of it.</summary>
    public required IconElementCanvas[] pile;
    public required Node card;

    public OrderedDelegate CloseTapped { get; } = new();
    public OrderedDelegate BuyTapped { get; } = new();
    public OrderedDelegate<int> AmountTapped { get; } = new();
    public OrderedDelegate<RewardData> PictureTapped { get; } = new();
    public OrderedDelegate WhyTapped { get; } = new();

    public static readonly Template<ShopElementPreviewView> Hand = new(
        "shop/hand",
        ui =>
        {
            ui.Place(Fill);
            var shade = ui.Button(Fill, Skin.Shade).Once();
            shade.ClickSound = "back";
            var card = ui.Popup(Centre(900, 800), "", Ground.Wood);
            // What is pressed beside the buttons must not reach the shade.
            var face = card.Button(Fill, Colour.White with { A = 0 });
            (face.ClickSound, face.Node.SiblingIndex) = (null, 0);
            card.Rays(Centre(760, 760).Up(110), Skin.Sun with { A = .5f });
            // The nearest ones stand in front.
            IconElementCanvas[] pile = [Beside(card, 3), Beside(card, 2), Beside(card, 1), Beside(card, 0)];
            var picture = card.Put(RewardElements.Bare, Centre(180, 200).Up(110));
            picture.Node.Scale = new(1.5f);
            picture.actionButton.Node.Scale = default;
            var left = card.Child(Bottom(40).Inset(60, 0, 60, 0).Up(302), "Left")
                .Text(Fill, Skin.Text.Value.Sized(36).Edged());
            var row = card.Child(Bottom(76).Wide(360).Up(112), "Amount");
            var buy = card.FootButton(Skin.Green);
            var copies = card.Bar(Bottom(40).Wide(270).Up(202), Skin.Blue);

            return new()
            {
                background = shade,
                button = face,
                card = card.Node,
                close = card.Close,
                picture = picture,
                pile = pile,
                title = card.Title.Add(new PhraselText()),
                description = card.Phrase(
                    Bottom(84).Inset(80, 0, 80, 0).Up(208),
                    Skin.Text.Body with
                    {
                        Align = new(.5f, .5f),
                    }
                ),
                copies = copies,
                copiesText = copies.Text(Fill, Skin.Text.Small.Sized(30).Edged()),
                left = left,
                timer = card.Put(Countdowns.Edged, Spot(0, 0, 200, 44).Inset(36, 0, 0, 40)),
                mark = card.Chip(Spot(0, 1, 170, 50).Inset(34, 156, 0, 0), Skin.Gold),
                couponElement = card.Put(ShopCouponElement.Badge, Spot(1, 1, 150, 70).Inset(0, 130, -18, 0)),
                vipBonus = card.Put(VipPointsElement.Element, Spot(0, 1, 320, 40).Inset(34, 108, 0, 0)),
                less = row.RoundButton(Left(76), "minus"),
                amount = row.Text(Fill.Inset(90, 0, 90, 0), Skin.Text.Heading),
                more = row.RoundButton(Right(76), "plus"),
                whyNoMore = row.Button(Right(76), Colour.White with { A = 0 }),
                amountRow = row,
                buy = buy,
                price = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)).For("shop.buy"),
                buyable = ui.Switch("on", "off").Show(buy, "on"),
            };
        }
    );

    static IconElementCanvas Beside(INode card, int place)
    {
        var size = place < 2 ? 200 : 160;
        var icon = card.IconElement(
            Centre(size, size).Along((place % 2 == 0 ? -1 : 1) * (place < 2 ? 158 : 290)).Up(96)
        );
        (icon.iconImage.Component!.Effect, icon.iconImage.Component.Keep) = (PaintEffect.Raised, true);
        return icon;
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        var isPile = Model is { Picture.ResourceId: not null, Pieces: > 1 and <= Most };
        foreach (var (place, thing) in pile.Index())
        {
            thing.Node.Active = isPile && pile.Length - place < Model.Pieces;
            if (thing.Node.Active)
                thing.Setup(Model.Picture!.IconModel);
        }
        picture.SetupAmount(isPile && Model.Picture is { IsSum: false } ? 1 : Model.Amount);
    }

    /// <summary>As on its card in the album.</summary>
    public void ShowCopies(LureModel? lure)
    {
        copies.Node.Active = lure is not null;
        // Both share the place of a long description.
        var text = description.Get<Label>()!;
        text.Style = text.Style with { Align = new(.5f, lure is null ? .5f : 1) };
        if (lure is null)
            return;
        var shown = new LureCardViewModel { LureModel = lure };
        var (amount, goal) = (shown.FixedAmount(lure.Amount), shown.Goal);
        copies.Value = goal == 0 ? 1 : (float)amount / goal;
        copies.Tone =
            goal == 0 ? Skin.Gold
            : amount < goal ? Skin.Blue
            : Skin.Green;
        copiesText.Text = goal == 0 ? $"{amount}" : $"{amount}/{goal}";
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(background.OnClick, CloseTapped.Invoke);
        Listen(close.OnClick, CloseTapped.Invoke);
        Listen(buy.OnClick, BuyTapped.Invoke);
        Listen(less.OnClick, () => AmountTapped.Invoke(-1));
        Listen(more.OnClick, () => AmountTapped.Invoke(1));
        Listen(whyNoMore.OnClick, WhyTapped.Invoke);
    }

    protected override void OnPictureTapped(RewardData reward) => PictureTapped.Invoke(reward);

    void ILiesAbove.PutAway() => CloseTapped.Invoke();

    /// <summary>It comes from where it has lain.</summary>
    public void Rise(Node from)
    {
        Node.Active = true;
        lay = from;
        Move([Step.Anchored(card, WayTo(from), 0), Step.Scale(card, Small, 0), .. To(default, 1, Curve.OutBack)]);
    }

    /// <summary>It goes back there.</summary>
    public void Sink()
    {
        if (lay is not { IsGone: false, ActiveInTree: true } from)
            Node.Active = false;
        else
            Move([.. To(WayTo(from), Small, Curve.EaseOut), Step.Call(() => Node.Active = false)]);
    }

    void Move(Step[] steps)
    {
        moving?.Kill();
        moving = Sequence.Run(this, steps);
    }

    Step[] To(Vector2 place, float size, Curve ease) =>
        [Step.Anchored(card, place, Seconds, Curve.EaseOut), Step.Join(Step.Scale(card, size, Seconds, ease))];

    /// <summary>From the middle of the hand.</summary>
    Vector2 WayTo(Node place) => place.RectIn(Node).At(.5f, .5f) - Node.Rect.At(.5f, .5f);
}

/// <inheritdoc cref="ShopElementPreviewView"/>
public sealed class ShopElementPreviewController : ShopItemSlotController<ShopElementPreviewView>
{
    /// <summary>Nobody counts further.</summary>
    const float AMonth = 31 * 24 * 3600;

    /// <summary>It was bought, and its reward is in the player's hands.</summary>
    public Action? Bought { get; init; }

    /// <summary>It is bought between two casts: nobody wants to unpack then.</summary>
    public bool InDuel { get; init; }

    /// <summary>It is back where it lay, paid or not.</summary>
    public Action? Closed { get; init; }

    /// <summary>Whoever buys helpers or cards often wants more of them.</summary>
    public bool StaysForMore { get; init; }

    /// <summary>While it is in the player's hand.</summary>
    public IShopItem? Held { get; private set; }

    /// <summary>It goes when it is paid and unpacked.</summary>
    public bool IsBuying { get; private set; }

    public override void Setup(IShopItem model)
    {
        Held = model;
        base.Setup(model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // What he has just bought counts before he buys more.
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Backpack.LuresUpdated, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseTapped, Close);
        Dispatcher.RegisterEvent(View.BuyTapped, Buy);
        Dispatcher.RegisterEvent<int>(View.AmountTapped, delta => Model.ChangeMultiplePurchaseAmount(delta));
        Dispatcher.RegisterEvent(
            View.WhyTapped,
            () =>
                View.ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(View.whyNoMore, WhyNoMore, true),
                    nonBlocking: true
                )
        );
        Dispatcher.RegisterEvent(
            View.PictureTapped,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>Who was led elsewhere with it in his hand begins anew.</summary>
    protected override void OnReleaseState()
    {
        Held?.ResetMultiplePurchaseAmount();
        base.OnReleaseState();
    }

    public void Close()
    {
        if (Held is null)
            return;
        Held = null;
        View.Sink();
        Model.ResetMultiplePurchaseAmount();
        Closed?.Invoke();
    }

    /// <summary>Some coupons work for one thing at a time; empty for the others.</summary>
    string WhyNoMore => ViewModel.Coupon?.ContentModel.CouponTooltipMultiPurchaseDisabledText ?? "";

    /// <summary>A helper may allow it where it is used, though the shop has one at a time.</summary>
    bool IsHelperOfMany =>
        LiveContent.GetBuff(Model.Reward?.FirstPackElement?.PackId, canBeNull: true) is { MultiBuyEnabled: true };

    protected override int PriceOf(SinglePriceContentModel all) => all.Price;

    protected override void Show()
    {
        var first = Model.Reward?.FirstPackElement;
        var sum = ModelHandlers.PackModelHandlerInstance.Convert(first, withBonus: Model.HideVipLabel)
            is { IsSum: true } all
            ? all
            : null;
        ViewModel.Amount = sum is null ? Model.ElementsAmount : sum.Amount * Model.MultiplePurchaseAmount;
        // Purses can be counted, coins can't.
        ViewModel.Pieces = sum is null or { ResourceId: Purse.Id } ? Model.ElementsAmount : 1;
        base.Show();
        View.description.Setup(Model.Description ?? "");
        var things = ModelHandlers.PackModelHandlerInstance.Convert(Model.Reward);
        View.ShowCopies(things is { Count: 1 } && things[0].Lure is { IsMysteriousLure: false } lure ? lure : null);
        // The first thing is seen; of several he has to know them all before he pays.
        if (things is { Count: > 1 })
            View.description.Get<Label>()!.Text = string.Join(
                ", ",
                things.Select(thing => $"{Phrasel.GetPhrasel(thing.TranslationId ?? "")} ×{thing.Amount:N0}")
            );
        View.timer.Node.Active =
            Model is { IsBuyable: true, HideTimer: false, ShownEndTime: { IsFinished: false, TimeToEnd: < AMonth } };
        if (Model.ShownEndTime is { } end)
            View.timer.Setup(end);
        View.amountRow.Active = Model.IsBuyable && (Model.MultiplePurchase || (InDuel && IsHelperOfMany));
        View.amount.Text = Phrasel.GetPhrasel("shop.amount", Model.MultiplePurchaseAmount);
        var most = Math.Min(Model.PurchaseLeft, LiveContent.Settings.MultiplePurchaseMaxAmount);
        View.less.Interactable = Model.MultiplePurchaseAmount > 1;
        View.whyNoMore.Node.Active = WhyNoMore.Length > 0;
        View.more.Interactable = Model.MultiplePurchaseAmount < most && WhyNoMore.Length == 0;
    }

    async Task Buy()
    {
        // The window may be gone when the answer comes.
        var (game, claimsItself) = (Context.Game, ShopHelper.ClaimsItself(Model.AutoClaim, InDuel));
        View.buy.Interactable = false;
        IsBuying = true;
        try
        {
            if (await game.ShopManager.Buy(Model, PurchaseSourceType.SHOP_DIRECT, InDuel) is not { } reward)
                return;
            if (Status != Status.Destroyed)
            {
                await View.ControlAccess.BlockWhile(View.picture.PlayClaimAnimation);
                if (StaysForMore && Model is { IsBuyable: true, ShopItemType: ShopItemType.LURE or ShopItemType.BUFF })
                    Model.ResetMultiplePurchaseAmount();
                else if (Status != Status.Destroyed)
                    Close();
            }
            game.ClaimableRewardManager.ClaimReward(reward, claimsItself, Bought);
        }
        finally
        {
            IsBuying = false;
            if (!View.IsDestroyed)
                View.buy.Interactable = true;
        }
    }
}
