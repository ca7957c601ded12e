using Tarnhook.Content;
using Tarnhook.Features.Inbox;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Coupons;

/// <summary>Why a coupon is shown.</summary>
public enum PopupCouponState
{
    /// <summary>It is new.</summary>
    OBTAIN = 0,

    /// <summary>The player does not have it.</summary>
    PREVIEW = 1,
    ACTIVATE = 2,

    /// <summary>Another one would end.</summary>
    ACTIVATE_OVERRIDE = 3,
    REMIND_EXPIRE = 4,
    REMIND_ACTIVATE = 5,
}

public sealed class CouponPopupViewModel : UpdatableModel
{
    public CouponModel CouponModel { get; init; } = null!;
    public PopupCouponState State { get; init; }

    /// <summary>A new one can be used at once where no other one runs.</summary>
    public bool CanStart { get; init; }

    /// <summary>The player has just started it.</summary>
    public bool IsStarted { get; set; }
}

/// <summary>One coupon: new, to be started, or to be remembered.</summary>
public sealed class CouponPopupState
    : BaseWindowState<
        CouponPopupState,
        CouponPopupMainController,
        CouponPopupMainView,
        CouponModel,
        CouponPopupViewModel,
        TarnhookContext
    >;

/// <inheritdoc cref="CouponPopupState"/>
public sealed class CouponPopupMainView : TkMainUpdatableView<CouponPopupViewModel>
{
    public required Label titleText;
    public required Label descriptionText;
    public required Label warningText;
    public required CouponElement couponElement;
    public required TkButton mainButton;
    public required PhraselText mainButtonText;
    public required TkButton additionalButton;
    public required Sequence claimAnimation;

    [States("one", "two")]
    public required TarnhookStateSwitch buttons;

    public OrderedDelegate MainButtonClicked { get; } = new();
    public OrderedDelegate AdditionalButtonClicked { get; } = new();

    [Window(typeof(CouponPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<CouponPopupMainView> Window = new(
        "coupons/popup",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 640), thing: "ticket");
            var ticket = popup.Put(CouponElement.Ticket, Top(220).Wide(640).Up(-96));
            var main = popup.Button(Bottom(92).Wide(320).Up(40), Skin.Green).AsMain();
            var other = popup.Button(Bottom(92).Wide(320).Along(-175).Up(40), Skin.Blue, "coupon.toShop");
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                couponElement = ticket,
                descriptionText = popup.Text(Top(96).Inset(70, 326, 70, 0), Skin.Text.Body),
                warningText = popup.Text(Top(64).Inset(70, 424, 70, 0), Skin.Text.Body.In(Skin.Sun)),
                mainButton = main,
                mainButtonText = main.Phrase(Fill.Inset(18, 0, 18, 6), Skin.Text.Button.Edged(Skin.Green.Deep)),
                additionalButton = other,
                buttons = ui.Switch("one", "two")
                    .Show(other, "two")
                    .Change(main, b => b.Node.Onward, (b, x) => b.Node.Onward = x, null, 0f, ("two", 175f)),
                claimAnimation = ticket.Node.Sequence(
                    Step.Scale(ticket.Node, 1.1f, .16f, Curve.EaseOut),
                    Step.Scale(ticket.Node, 1, .3f, Curve.OutBack)
                ),
            };
        }
    )
    {
        Open = Examples.Window<CouponPopupState, CouponModel>(_ => CouponExamples.Mine()),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(mainButton.OnClick, MainButtonClicked.Invoke);
        Listen(additionalButton.OnClick, AdditionalButtonClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        var coupon = Model.CouponModel.ContentModel;
        var bonus = coupon.GenerateBonusValueText();
        // What nobody announces says at least what it does once it is on.
        var about = Texts.GetOr(coupon.ObtainmentPopupDescription, null) is not null
            ? coupon.ObtainmentPopupDescription
            : coupon.CouponActivationText;
        var (title, text, value, warning, button) = Model.State switch
        {
            _ when Model.IsStarted => (
                "congratulations_text",
                coupon.CouponActivationText,
                bonus,
                Phrasel.GetPhrasel("coupon_bonus_availability") + " " + coupon.BonusExpirationTimer.AsText(),
                "activate"
            ),
            PopupCouponState.OBTAIN => (
                Texts.GetOr(coupon.ObtainmentPopupTitle, null) is not null
                    ? coupon.ObtainmentPopupTitle
                    : "congratulations_text",
                coupon.ObtainmentPopupDescription,
                bonus,
                Phrasel.GetPhrasel("coupon.later"),
                Model.CanStart ? "activate" : "great"
            ),
            PopupCouponState.PREVIEW => ("coupon", about, bonus, "", "great"),
            PopupCouponState.ACTIVATE => ("coupon", about, bonus, "", "activate"),
            PopupCouponState.ACTIVATE_OVERRIDE => (
                "attention_text",
                "coupon_override_info",
                "",
                Phrasel.GetPhrasel("coupon_override_question"),
                "activate"
            ),
            PopupCouponState.REMIND_EXPIRE => (
                coupon.ReminderPopupTitle,
                coupon.ReminderPopupExpirationText,
                Left(),
                "",
                "coupon.toShop"
            ),
            _ => (coupon.ReminderPopupTitle, coupon.ReminderPopupActivationText, Left(), "", "inbox_tab"),
        };
        titleText.Text = Phrasel.GetPhrasel(title);
        descriptionText.Text = Phrasel.GetPhrasel(text).Replace("{value}", value, StringComparison.Ordinal);
        warningText.Text = warning;
        mainButtonText.Setup(button);
        mainButton.Interactable = !Model.IsStarted;
        // No key ends a bonus that is on.
        var isLoss = Model.State == PopupCouponState.ACTIVATE_OVERRIDE;
        mainButton.IsMain = !isLoss;
        mainButton.Node.Get<ButtonFace>()!.Tone = isLoss ? Skin.Red : Skin.Green;
        buttons.ChangeState(
            Model.IsStarted || Model.State is PopupCouponState.ACTIVATE or PopupCouponState.ACTIVATE_OVERRIDE
                ? "two"
                : "one"
        );
        couponElement.Setup(Model.CouponModel);

        // As the ticket above it counts: he may read it long after it was due.
        string Left() => Timer.RemainingTimeToString(Model.CouponModel.GetTimeToExpire() - Timer.TimeFromStart);
    }
}

/// <inheritdoc cref="CouponPopupState"/>
public sealed class CouponPopupMainController
    : BaseMainController<CouponPopupMainView, CouponModel, CouponPopupViewModel, TarnhookContext>
{
    bool isStarting;

    CouponsManager Coupons => Context.Game.CouponsManager;

    protected override CouponPopupViewModel CreateViewModel() =>
        new()
        {
            CouponModel = Model,
            State = GetCouponState(),
            CanStart = !Coupons.HasActiveCoupon,
        };

    /// <summary>What the player sees now he need not be shown again.</summary>
    PopupCouponState GetCouponState()
    {
        if (Model.IsMockForPreview)
            return PopupCouponState.PREVIEW;
        if (Model.ShowObtainmentPopup)
        {
            Model.NotifyCouponObtainmentPopupSeen();
            return PopupCouponState.OBTAIN;
        }
        if (Model.ShowActivationReminderPopup || Model.ShowExpirationReminderPopup)
        {
            Model.NotifyCouponReminderPopupSeen();
            return Model.IsActive ? PopupCouponState.REMIND_EXPIRE : PopupCouponState.REMIND_ACTIVATE;
        }
        // Whoever presses the picture of one that is on already only wants to know what it does.
        return Model.IsActive ? PopupCouponState.PREVIEW
            : Coupons.HasActiveCoupon ? PopupCouponState.ACTIVATE_OVERRIDE
            : PopupCouponState.ACTIVATE;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.MainButtonClicked, OnMainButtonClicked);
        Dispatcher.RegisterEvent(View.AdditionalButtonClicked, TryGoToShop);
        Dispatcher.RegisterEvent(Coupons.OnCouponsRefreshed, OnCouponsRefreshed);
        Dispatcher.RegisterEvent(Model.OnCouponExpired, _ => Explain("coupon_expired"));
    }

    void OnMainButtonClicked()
    {
        switch (ViewModel.State)
        {
            case PopupCouponState.OBTAIN when !ViewModel.CanStart:
            case PopupCouponState.REMIND_ACTIVATE:
                Context.GoBackToPreviousState();
                Context.Game.InboxManager.Open(InboxTabs.Coupons);
                break;
            case PopupCouponState.PREVIEW:
                Context.GoBackToPreviousState();
                break;
            case PopupCouponState.REMIND_EXPIRE:
                TryGoToShop();
                break;
            default:
                isStarting = true;
                Model.ActivateCoupon();
                break;
        }
    }

    void TryGoToShop()
    {
        Context.GoBackToPreviousState();
        Coupons.GoToShop(Model);
    }

    /// <summary>The server has started it, or taken it back.</summary>
    void OnCouponsRefreshed(IReadOnlyList<CouponModel> coupons)
    {
        if (!Model.IsMockForPreview && !coupons.Contains(Model))
            Explain("coupon_activation_error");
        else if (isStarting && Model.IsActive)
        {
            isStarting = false;
            ViewModel.IsStarted = true;
            ViewModel.NotifyChanged();
            View.claimAnimation.Play();
        }
    }

    void Explain(string text)
    {
        if (Status == Status.Active)
            Context.Game.PopupsManager.OpenOkPopup("coupon_error", text, Context.GoBackToPreviousState);
    }
}

/// <summary>For pictures.</summary>
static class CouponExamples
{
    public static CouponModel Mine() =>
        new(
            new CouponContentModel(
                new()
                {
                    id = "example",
                    bonusValue = 100,
                    backgroundBig = new() { bundleName = "coupons", assetName = "paper" },
                    backgroundSmall = new() { bundleName = "coupons", assetName = "badge" },
                    itemAsset = new() { bundleName = "icons", assetName = "energy" },
                    itemAssetBackground = new() { bundleName = "coupons", assetName = "stub-green" },
                    itemNameTextParams = new() { text = "coupon" },
                    bonusInfoTextParams = new() { text = "coupon.more" },
                    couponActivationTimerTextParams = new() { text = "coupon.keeps" },
                    obtainmentPopupDescription = "coupon.helpers.hint",
                }
            ),
            new()
            {
                timeToExpire = 100_000,
                obtainmentPopupStatus = Protocol.Coupon.PopupStatus.SEEN,
                reminderPopupStatus = Protocol.Coupon.PopupStatus.SEEN,
            }
        );
}
