using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Coupons;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>A reward that was tapped, and where it is shown.</summary>
public readonly record struct RewardData(Node Element, IPackElementModel Model);

/// <summary>One reward: its icon, which can be tapped.</summary>
public abstract class BaseRewardElement : BaseElement<IPackElementModel>
{
    public required IconElementCanvas icon;
    public TkButton? button;

    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    public virtual Task PlayClaimAnimation() => Task.CompletedTask;

    public virtual void SetupAmount(int amount) { }

    public virtual void ResetAnimation() { }

    public bool PointsToTheSameElement(BaseRewardElement other) =>
        Model is not null && other.Model is not null && Model.PointsToTheSameElement(other.Model);

    public void SetClickable(bool isClickable)
    {
        if (button.Live is { } own)
            own.Interactable = isClickable;
    }

    protected virtual void SetupContent(IPackElementModel model) => icon.Setup(model.IconModel);

    protected virtual void SetupInfo(IPackElementModel model) { }

    /// <summary>Where nobody hears of it, the reward itself says what it is.</summary>
    protected virtual void OnClick()
    {
        var tapped = new RewardData(Node, Model);
        if (RewardClicked.Count > 0)
            RewardClicked.Invoke(tapped);
        else
            Game.Instance.RewardManager.OnRewardClick(tapped, ControlAccess);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, OnClick);
    }

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        SetupContent(newModel);
        SetupInfo(newModel);
    }
}

/// <summary>A reward with its amount and perhaps its name, that jumps when it is claimed.</summary>
public class SimpleRewardElement : BaseRewardElement
{
    public bool showName;
    public PhraselText? nameText;
    public Label? amountText;
    public Sequence? claimAnimation;

    public override void SetupAmount(int amount)
    {
        if (amountText.Live is { } label)
            // A single thing speaks for itself, but "Tokens" doesn't say that it is one.
            label.Text =
                amount <= (Model?.ResourceId is null ? 1 : 0) ? ""
                : Model is { IsSum: true } ? amount.ToString("N0", CultureInfo.CurrentCulture)
                : Phrasel.Values.AmountConverter.Convert(amount.ToString("N0", CultureInfo.CurrentCulture));
    }

    /// <summary>Chance decides: "×3 – 8", or "×?" where it may be anything.</summary>
    public void SetupAmount(MinMaxModel range)
    {
        if (amountText.Live is { } label)
            label.Text = Phrasel.Values.AmountConverter.Convert(
                range.Max <= 0 ? "?"
                : range.Min == range.Max ? $"{range.Min:#,0.##}"
                : $"{range.Min:#,0.##} – {range.Max:#,0.##}"
            );
    }

    /// <summary>Ends in any case, also when the element goes before its time.</summary>
    public override async Task PlayClaimAnimation()
    {
        if (claimAnimation.Live is { } animation)
            await animation.PlayAsync();
    }

    public override void ResetAnimation()
    {
        if (claimAnimation.Live is not { } animation)
            return;
        animation.Kill();
        animation.Rewind();
    }

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        ResetAnimation();
        base.OnModelChanged(oldModel, newModel);
    }

    protected override void SetupInfo(IPackElementModel model)
    {
        base.SetupInfo(model);
        if (nameText.Live is { } name)
        {
            name.Node.Active = showName;
            name.Setup(model.TranslationId ?? "");
            if (name.Get<Label>() is { } label)
                label.Text = model switch
                {
                    { MagicItem: { } item } => item.ReplaceRarityFisheryRegexInText(label.Text, null, null, null),
                    // That of a water's own lure has the water in it.
                    { Lure: { IsUncovered: true } lure } => lure.NameText,
                    { Lure: not null } => Phrasel.GetPhrasel("card.secret"),
                    _ => label.Text,
                };
        }
        if (model.AmountRange is { } range)
            SetupAmount(range);
        else
            SetupAmount(model.Amount);
    }
}

/// <summary>A reward with a picture of its own where its kind has one, and a word on where it comes from.</summary>
public class CompositeRewardElement : SimpleRewardElement
{
    [States("None", "SkillTree", "Vip", "Duplicate", "Coupon", "Draft", "Subscription")]
    public TarnhookStateSwitch? labelStateSwitch;

    /// <summary>What is shown: "Regular", or what a preview calls itself.</summary>
    [States("Regular")]
    public TarnhookStateSwitch? typeStateSwitch;

    /// <summary>Golden for a reward that stands out among others, green for one that is free.</summary>
    [States("Default", "Golden", "Green")]
    public TarnhookStateSwitch? slotStateSwitch;

    /// <summary>The ground of the slot, which a preview can do without.</summary>
    public INode? background;
    public bool showBackgroundAsFallback = true;

    /// <summary>The first one that knows the reward shows it; else there is the icon.</summary>
    public BasePreviewHandler[] previewHandlers = [];

    /// <summary>What it is given for has been reached.</summary>
    public INode? achieved;

    /// <summary>It goes to the whole clan.</summary>
    public INode? clanReward;

    /// <summary>The coupon that has brought it.</summary>
    public CouponPreviewElement? couponElement;

    static CouponContentModel? LastCoupon => Game.Instance?.CouponsManager.LastActivatedCoupon?.ContentModel;

    /// <summary>One element for each thing of a reward; those that are left over go away.</summary>
    public static void SetupElements(IEnumerable<CompositeRewardElement> elements, RewardContentModel reward)
    {
        var things = ModelHandlers.PackModelHandlerInstance.Convert(reward);
        foreach (var (i, element) in elements.Index())
        {
            element.Node.Active = i < things.Count;
            if (i < things.Count)
                element.Setup(things[i]);
        }
    }

    public void SetAchievedSlot(bool isAchieved)
    {
        if (achieved is { IsGone: false } mark)
            mark.Node.Active = isAchieved;
    }

    public void SetGoldenSlotActive() => slotStateSwitch.Live?.ChangeState("Golden");

    public void SetDefaultSlotActive() => slotStateSwitch.Live?.ChangeState("Default");

    public void SetGreenSlot(bool isGreen) => slotStateSwitch.Live?.ChangeState(isGreen ? "Green" : "Default");

    /// <summary>Offers have colours of their own.</summary>
    public void SetupTextColor(Colour colour)
    {
        foreach (var text in new[] { nameText.Live?.Node.Below<Label>(), amountText.Live })
            text?.Tint = colour;
    }

    public void SetupDefaultTextColor() => SetupTextColor(Colour.White);

    /// <summary>Any picture in place of its own.</summary>
    /// <param name="forceShowOnlyIcon">Also where a preview would be shown.</param>
    public void SetupCustomSpriteIcon(IconModel picture, bool forceShowOnlyIcon = false)
    {
        icon.Setup(picture);
        if (!forceShowOnlyIcon)
            return;
        Array.ForEach(previewHandlers, handler => handler.Reset());
        typeStateSwitch.Live?.ChangeState("Regular");
        icon.Node.Active = true;
    }

    protected override void SetupContent(IPackElementModel model)
    {
        foreach (var handler in previewHandlers)
        {
            handler.PreviewClicked.Remove(OnClick);
            handler.Reset();
        }
        var shown = Array.Find(previewHandlers, handler => handler.TrySetup(model));
        shown?.PreviewClicked.Add(OnClick);
        typeStateSwitch.Live?.ChangeState(shown?.StateName ?? "Regular");
        var hasBackground = shown?.ShowBackground ?? showBackgroundAsFallback;
        if (background is { IsGone: false } ground)
            ground.Node.Active = hasBackground;
        if (hasBackground && model is PackAmountElementWrapper { IsGold: true })
            SetGoldenSlotActive();
        else if (hasBackground)
            SetDefaultSlotActive();
        icon.Node.Active = shown is null;
        if (shown is null)
            base.SetupContent(model);
    }

    protected override void SetupInfo(IPackElementModel model)
    {
        base.SetupInfo(model);
        SetAchievedSlot(model.IsAchieved);
        if (clanReward is { IsGone: false } sign)
            sign.Node.Active = model.IsClanReward;
        if (couponElement.Live is { } ticket)
        {
            var coupon = model.Status == PackElementState.FromCoupon ? LastCoupon : null;
            ticket.Node.Active = coupon is not null;
            if (coupon is not null)
                ticket.Setup(coupon);
        }
        labelStateSwitch.Live?.ChangeState(
            model.Status switch
            {
                PackElementState.FromSkill => "SkillTree",
                PackElementState.FromVip => "Vip",
                PackElementState.Duplicate => "Duplicate",
                PackElementState.FromCoupon => "Coupon",
                PackElementState.Draft => "Draft",
                PackElementState.FromSubscription => "Subscription",
                _ => "None",
            }
        );
    }
}

/// <summary>A reward with a button that leads to the upgrade, when it is a lure with enough copies.</summary>
public class RewardElementWithAction : CompositeRewardElement
{
    public required TkButton actionButton;

    public OrderedDelegate<IPackElementModel> ActionClicked { get; } = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ShowAction();
        if (Model is { IsLure: true, Lure: { } lure })
            ModelObserver.Observe(lure, ShowAction);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(actionButton.OnClick, OnAction);
    }

    void ShowAction() =>
        actionButton.Node.Active =
            Model is { IsLure: true, Lure: { HasEnoughAmountForUpgrade: true, IsMysteriousLure: false } }
            && !LiveContent.GetAbOption("disableCardUpgradeFromRewardsWindow", false);

    void OnAction() => ActionClicked.Invoke(Model);
}
