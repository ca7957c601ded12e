using Tarnhook.Features.Inbox;
using Tarnhook.Features.Profile;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Coupons;

public sealed class InboxCouponsModel : IModel
{
    public UpdatableModel<Adapter?> CouponsAdapter { get; } = new(null);
}

/// <summary>All coupons of the player, among his post.</summary>
public sealed class InboxCouponsView : BaseView<InboxCouponsModel>
{
    public required ViewContainer couponsContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch noCouponsStateSwitch;

    public static readonly Template<InboxCouponsView> Page = new(
        "coupons/page",
        ui =>
        {
            ui.Place(Centre(1848, 744));
            var list = ui.List(Fill, Flow.Down(16).InMiddle());
            var none = ui.Child(Fill, "None");
            none.Picture(Centre(320, 220).Up(170), "coupons/badge").Tint = Colour.White with { A = .5f };
            none.Nothing("coupon.none");
            return new() { couponsContainer = list, noCouponsStateSwitch = ui.Switch("on", "off").Show(none, "on") };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(OpenSome(game))),
    };

    static async Task OpenSome(Game game)
    {
        foreach (var id in new[] { "coupon.helpers", "coupon.coins" })
            game.Command("CouponBook.Add", ("id", id));
        await Frames.Until(() => game.CouponsManager.AllCoupons.Count > 1);
        game.InboxManager.Open(InboxTabs.Coupons);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.CouponsAdapter, OnUpdate);
    }

    void OnUpdate(Adapter? coupons)
    {
        couponsContainer.Setup(coupons);
        noCouponsStateSwitch.Show(coupons is not { Count: > 0 });
    }
}

/// <inheritdoc cref="InboxCouponsView"/>
public sealed class InboxCouponsController
    : BaseController<InboxCouponsView, PlayerProfileModel, InboxCouponsModel, ProfileContext>
{
    protected override InboxCouponsModel CreateViewModel() => new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.CouponsManager.OnCouponsRefreshed, _ => Refresh());
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Context.Game.CouponsManager.NotifyCouponsSeen();
        Refresh();
    }

    /// <summary>While nobody looks the next look is soon enough.</summary>
    public void Refresh()
    {
        if (Status == Status.Active)
            ViewModel.CouponsAdapter.Value = new TkUniformListAdapter<
                InboxCouponController,
                InboxCouponView,
                CouponModel,
                ProfileContext
            >(this, InboxCouponView.Row, Context.Game.CouponsManager.AllCoupons);
    }
}

/// <summary>A coupon with what can be done with it.</summary>
public sealed class InboxCouponView : BaseUpdatableView<CouponModel>
{
    public required CouponElement couponElement;
    public required TkButton activateButton;
    public required TkButton shopButton;
    public required TkButton tooltipButton;

    [States("on", "off")]
    public required TarnhookStateSwitch activatedStateSwitch;

    public OrderedDelegate CouponActivatePressed { get; } = new();
    public OrderedDelegate CouponShopPressed { get; } = new();

    public static readonly Template<InboxCouponView> Row = new(
        "coupons/row",
        ui =>
        {
            const float Size = 1.3f;
            ui.Place(Centre(900 * Size, 244 * Size));
            var plate = ui.Panel(Centre(900, 244), Skin.Timber);
            plate.Node.Scale = new(Size);
            var activate = plate.Button(Right(216).High(80).Along(-18).Up(48), Skin.Green, "activate");
            var isOn = plate.Phrase(Right(216).High(80).Along(-18).Up(48), Skin.Text.Value.In(Skin.Sun), "coupon.on");
            return new()
            {
                couponElement = plate.Put(CouponElement.Ticket, Left(640).High(220).Along(12)),
                activateButton = activate,
                shopButton = plate.Button(Right(216).High(80).Along(-18).Up(-48), Skin.Blue, "coupon.toShop"),
                tooltipButton = plate.RoundButton(Spot(0, 1, 56, 56).Inset(-2, -2, 0, 0), "info"),
                activatedStateSwitch = ui.Switch("on", "off").Show(isOn, "on").Show(activate, "off"),
            };
        }
    )
    {
        Example = view => view.Setup(CouponExamples.Mine()),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(activateButton.OnClick, CouponActivatePressed.Invoke);
        Listen(shopButton.OnClick, CouponShopPressed.Invoke);
        Listen(tooltipButton.OnClick, OnTooltip);
    }

    public override void OnModelUpdated()
    {
        activatedStateSwitch.Show(Model.IsActive);
        couponElement.Setup(Model);
    }

    void OnTooltip()
    {
        var content = Model.ContentModel;
        var text = Texts.GetOr(content.CouponTooltipText, null) ?? Texts.GetOr(content.CouponActivationText, "") ?? "";
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                tooltipButton.Node,
                text.Replace("{value}", content.GenerateBonusValueText(), StringComparison.Ordinal),
                false
            ),
            nonBlocking: true
        );
    }
}

/// <inheritdoc cref="InboxCouponView"/>
public sealed class InboxCouponController : BaseController<InboxCouponView, CouponModel, ProfileContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CouponActivatePressed, Start);
        Dispatcher.RegisterEvent(View.CouponShopPressed, () => Context.Game.CouponsManager.GoToShop(Model));
    }

    void Start()
    {
        // Whoever is about to start it needs no reminder.
        if (Model.ShowActivationReminderPopup)
            Model.NotifyCouponReminderPopupSeen();
        Context.Game.GameStateMachine.ChangeState<CouponPopupState, CouponModel>(Model, ChangeStateFlag.Add);
    }
}
