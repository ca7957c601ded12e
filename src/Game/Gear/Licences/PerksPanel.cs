using Tarnhook.Features.LuresAlbum;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="ExtendedGear">The licence of the water.</param>
/// <param name="HasVoucher">The player holds one that will be of use there.</param>
public sealed record GearPerksPanelModel(ExtendedGearModel ExtendedGear, FisheryModel Fishery, bool HasVoucher)
    : IModel;

/// <summary>The licence of the water that is shown, with its places for perks.</summary>
public sealed class PerksPanelController : BaseController<PerksPanelView, GearPerksPanelModel, GearContext>
{
    readonly PerksLicenceController licenceController = new();
    readonly PerkListController perkListController = new();
    readonly FisheryCardController cardController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (!Model.Fishery.IsUnlocked)
        {
            SetupChild(cardController, View.lockedCard, Model.Fishery);
            return;
        }
        SetupChild(licenceController, View.licenceView, Model);
        SetupChild(perkListController, View.perkListView, Model.ExtendedGear);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.VoucherClicked,
            () =>
                Context.ChangeState<LicenceVouchersState, LicenceVouchersModel>(
                    LicenceVouchersModel.For(Context.Game, Model.ExtendedGear.PerkSlots[0], isLookup: true)
                )
        );
    }
}

/// <inheritdoc cref="PerksPanelController"/>
public sealed class PerksPanelView : BaseView<GearPerksPanelModel>
{
    public required PerksLicenceView licenceView;
    public required PerkListView perkListView;
    public required FisheryCardView lockedCard;
    public required Label lockedText;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedStateSwitch;

    /// <summary>Shows what waits for the day when the water opens.</summary>
    public required TkButton voucherButton;

    public OrderedDelegate VoucherClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(voucherButton.OnClick, VoucherClicked.Invoke);
    }

    protected override void OnModelChanged(GearPerksPanelModel? oldModel, GearPerksPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        isLockedStateSwitch.Show(!newModel.Fishery.IsUnlocked);
        lockedText.Text = newModel.Fishery.WhenItOpens();
        voucherButton.Node.Active = newModel.HasVoucher;
    }

    public static PerksPanelView Build(Node ui)
    {
        const float Aside = 620;
        var open = ui.Child(Fill, "Open");
        var sheet = open.Panel(Fill.Inset(0, GearWaters.Height + 12, Aside + 30, 0), Skin.Sheet);
        var aside = open.Child(Right(Aside).Inset(0, 14, 0, 0), "Aside");
        // Without slips of others the golden one moves up.
        aside.Add(
            new VerticalGroup
            {
                Spacing = 44,
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
            }
        );
        var lent = aside.Child(Fill, "Lent");
        // It takes the room that is left, so that the golden one ends where the licence does.
        lent.Add(
            new LayoutItem
            {
                Min = new(Aside, 330),
                Preferred = new(Aside, 330),
                Flexible = new(0, 1),
            }
        );
        var gold = aside.Child(Fill, "Golden");
        gold.Add(new LayoutItem { Min = new(Aside, 400), Preferred = new(Aside, 480) });
        var locked = ui.Panel(Centre(820, 520).Up(-50), Skin.Sheet);
        locked.Held(By.Pin, -1);
        return ui.Add(
            new PerksPanelView
            {
                licenceView = PerksLicenceView.Build(sheet, gold),
                perkListView = PerkListView.Build(sheet, lent),
                lockedText = locked.Text(Bottom(110).Inset(50, 0, 50, 0).Up(20), Skin.Text.OnPaper.Sized(34)),
                lockedCard = locked.Put(FisheryCardView.Card, Top(290).Wide(480).Up(-40)),
                voucherButton = locked.Button(Bottom(84).Wide(360).Up(-60), Skin.Blue, "perks.vouchers", "ticket"),
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(open, "off"),
            }
        );
    }
}
