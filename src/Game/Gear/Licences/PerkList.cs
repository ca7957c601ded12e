using Tarnhook.Features.Events;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A place for a perk, and who lends it: an event, a subscription, the boat; nobody for the licence's own.</summary>
public class GearWindowPerkBaseModel(ExtendedGearPerkSlotModel slot) : IModel
{
    public ExtendedGearPerkSlotModel SlotModel => slot;

    /// <summary>The player has vouchers to draw with.</summary>
    public bool VoucherEnabled { get; set; }

    /// <summary>Better perks come for it now.</summary>
    public bool HappyHourEnabled { get; set; }
}

public sealed class GearWindowPerkEventModel(ExtendedGearPerkSlotModel slot, EventModel from)
    : GearWindowPerkBaseModel(slot)
{
    public EventModel EventModel => from;
}

public sealed class GearWindowPerkSlotSubscriptionModel(ExtendedGearPerkSlotModel slot, SubscriptionModel from)
    : GearWindowPerkBaseModel(slot)
{
    public SubscriptionModel SubscriptionModel => from;

    /// <summary>"notActive" without a subscription, "lowerTier" when it takes a better one, else "thisTier".</summary>
    public string SubscriptionStatusState =>
        from.ActiveSubscription is not { } active ? "notActive"
        : from.Tiers.FirstOrDefault(tier => tier.LicenceUpgrades.Contains(SlotModel.ContentItem.Id)) == active
            ? "thisTier"
        : "lowerTier";
}

/// <summary>All places of a licence: those that are lent stand first, under a heading of their own.</summary>
public sealed class PerkListController : BaseController<PerkListView, ExtendedGearModel, GearContext>
{
    const string SPECIAL = "licence_special_bonus";
    const string OWN = "perks";

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.LicenceVouchersManager.VouchersUpdated, Show);
    }

    void Show() => View.Show(CreateAdapter());

    Adapter CreateAdapter()
    {
        List<Adapter> all = [];
        var lent = GetLent().ToList();
        if (lent.Count > 0)
        {
            all.Add(Title(SPECIAL));
            all.Add(Rows(GearWindowPerkSlotView.LentRow, lent));
            all.Add(Title(OWN));
        }
        all.Add(
            Rows(
                GearWindowPerkSlotView.Row,
                Model
                    .PerkSlots.Where(slot => !slot.ContentItem.IsExternalSlot)
                    .Select(slot => new GearWindowPerkBaseModel(slot))
            )
        );
        return CompoundAdapter.Concatenate([.. all]);
    }

    /// <summary>Only while whoever lends them does so; those of a subscription are to be seen before, too.</summary>
    IEnumerable<GearWindowPerkBaseModel> GetLent()
    {
        foreach (var slot in Model.PerkSlots.Where(slot => slot.ContentItem.IsExternalSlot))
        {
            var id = slot.ContentItem.Id;
            if (slot.ContentItem.IsSubscriptionSlot)
            {
                if (Context.Game.SubscriptionsManager.GetSubscriptionModelForLicenceSlotId(id) is { } subscription)
                    yield return new GearWindowPerkSlotSubscriptionModel(slot, subscription);
            }
            else if (slot.IsExternalSlotActive)
                yield return Context.Game.EventManager.GetActiveEventForSlot(id).FirstOrDefault() is { } from
                    ? new GearWindowPerkEventModel(slot, from)
                    : new GearWindowPerkBaseModel(slot);
        }
    }

    static TkUniformListAdapter<string> Title(string key) => new(GearLayout.PerksTitle, [key]);

    TkUniformListAdapter<GearWindowPerkBaseModel> Rows(
        Template<GearWindowPerkSlotView> template,
        IEnumerable<GearWindowPerkBaseModel> slots
    ) =>
        new TkUniformListAdapter<GearWindowPerkBaseModel>(template, slots.Select(Prepare)).WithAction(row =>
        {
            var view = (GearWindowPerkSlotView)row;
            view.OnDrawPerk = slot => MainThread.Forget(Draw(slot));
            view.lender?.SubscriptionCompareWindowButtonClicked = Context
                .Game
                .SubscriptionsManager
                .OpenSubscriptionCompareWindow;
        });

    GearWindowPerkBaseModel Prepare(GearWindowPerkBaseModel slot)
    {
        var (game, place) = (Context.Game, slot.SlotModel);
        slot.VoucherEnabled = game.LicenceVouchersManager.GetAvailableVouchersCountForPerkSlot(place) > 0;
        slot.HappyHourEnabled =
            Model.Fishery is { } fishery
            && game.HappyHoursManager.GetPerksBonusForSlot(place.ContentItem.SlotIndex, fishery.Id);
        return slot;
    }

    async Task Draw(ExtendedGearPerkSlotModel slot)
    {
        await Context.Game.ExtendedGearManager.DrawAvailablePerks(slot);
        if (Status != Status.Destroyed)
            Context.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
    }
}

/// <inheritdoc cref="PerkListController"/>
public sealed class PerkListView : BaseView<ExtendedGearModel>
{
    public required ViewContainer perksContainer;

    public void Show(Adapter places) => perksContainer.Setup(places);

    public static PerkListView Build(PanelFace panel) =>
        panel.Node.Add(new PerkListView { perksContainer = panel.List(Fill.Inset(24, 24, 12, 16), Flow.Down(16)) });
}

/// <summary>What is in a place, or what it waits for, and the way to another perk.</summary>
public sealed class GearWindowPerkSlotView : BaseElement<GearWindowPerkBaseModel>
{
    const string EMPTY_STATE = "Empty";
    const string LOCKED_LEVEL_STATE = "LockedLevel";
    const string LOCKED_TIME_STATE = "LockedTime";
    const string LEVEL_AND_PREMIUM_STATE = "LockedLevelPremium";
    const string LOCKED_PREMIUM_STATE = "LockedPremium";
    const string ACTIVE_STATE = "Active";

    public required PerkSlotElement perkSlotElement;

    [States(
        EMPTY_STATE,
        LOCKED_LEVEL_STATE,
        LOCKED_TIME_STATE,
        LEVEL_AND_PREMIUM_STATE,
        LOCKED_PREMIUM_STATE,
        ACTIVE_STATE
    )]
    public required TarnhookStateSwitch statusStateSwitch;
    public required Label indexText;
    public required Label lockText;
    public required TkButton rollButton;

    /// <summary>A ticket on the button.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch voucherStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch happyHourStateSwitch;

    /// <summary>Whom it comes from; none at the licence's own.</summary>
    public PerkLenderElement? lender;

    public Action<ExtendedGearPerkSlotModel>? OnDrawPerk { get; set; }

    ExtendedGearPerkSlotModel Slot => Model.SlotModel;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rollButton.OnClick, () => OnDrawPerk?.Invoke(Slot));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Slot, Show);
    }

    protected override void OnModelChanged(GearWindowPerkBaseModel? oldModel, GearWindowPerkBaseModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        perkSlotElement.Setup(Slot.PerkModel);
        lender.Live?.Setup(newModel);
        voucherStateSwitch.Show(newModel.VoucherEnabled);
        happyHourStateSwitch.Show(newModel.HappyHourEnabled);
    }

    void Show()
    {
        indexText.Text = Slot.ContentItem.IsExternalSlot ? "–" : $"{Slot.ContentItem.SlotIndex + 1}";
        var state = Slot.State switch
        {
            ExtendedGearPerkSlotState.LOCKED_PREMIUM => LOCKED_PREMIUM_STATE,
            ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER or ExtendedGearPerkSlotState.LOCKED_LEVEL =>
                LOCKED_LEVEL_STATE,
            ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM => LEVEL_AND_PREMIUM_STATE,
            // Whoever lends it doesn't yet.
            ExtendedGearPerkSlotState.LOCKED_TIME or ExtendedGearPerkSlotState.LOCKED_EVENT => LOCKED_TIME_STATE,
            ExtendedGearPerkSlotState.FULL => ACTIVE_STATE,
            _ => EMPTY_STATE,
        };
        statusStateSwitch.ChangeState(state);
        lockText.Text = Slot.State switch
        {
            ExtendedGearPerkSlotState.LOCKED_LEVEL => Phrasel.GetPhrasel(
                "perks.locked.points",
                $"{Slot.ContentItem.Upgrade.ProficiencyNeeded:N0}"
            ),
            ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER => Phrasel.GetPhrasel("perks.locked.boat"),
            ExtendedGearPerkSlotState.LOCKED_EVENT => Phrasel.GetPhrasel("perks.locked.lent"),
            ExtendedGearPerkSlotState.LOCKED_TIME => Phrasel.GetPhrasel("perks.locked.time"),
            ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM or ExtendedGearPerkSlotState.LOCKED_PREMIUM =>
                Phrasel.GetPhrasel("perks.locked.premium"),
            _ => "",
        };
    }

    public static readonly Template<GearWindowPerkSlotView> Row = new("perks/slot", ui => Build(ui, isLent: false));

    /// <summary>With a line above that names who lends it.</summary>
    public static readonly Template<GearWindowPerkSlotView> LentRow = new(
        "perks/lent-slot",
        ui => Build(ui, isLent: true)
    );

    static GearWindowPerkSlotView Build(Node ui, bool isLent)
    {
        const float Height = 180,
            LineHeight = 56;
        ui.Place(Centre(860, Height + (isLent ? LineHeight : 0)));
        var plate = ui.Panel(Fill, Skin.Tile with { Shadow = 6 });
        var place = plate.Child(Bottom(Height), "Place");
        var number = place.Panel(Left(56).High(56).Along(18), Skin.Label);
        var perk = place.Put(PerkSlotElement.Row, Left(620).High(130).Along(92));
        var locked = place.Child(Fill.Inset(92, 0, 20, 0), "Locked");
        locked.Icon(Left(84).High(84).Along(14), "lock");
        var roll = place.Button(Spot(1, .5f, 124, 92).Inset(0, 0, 16, 0), Skin.Green, "", "refresh");
        var ticket = roll.Panel(Spot(0, 1, 50, 50).Inset(-14, -14, 0, 0), Skin.Label);
        ticket.Icon(Fill.Inset(6, 6, 6, 6), "ticket");
        var happy = roll.Panel(Spot(1, 1, 50, 50).Inset(0, -14, -10, 0), Skin.Label);
        happy.Icon(Fill.Inset(6, 6, 6, 6), "timer");
        return new()
        {
            indexText = number.Text(Fill, Skin.Text.Value.Sized(30)),
            perkSlotElement = perk,
            lockText = locked.Text(Fill.Inset(126, 10, 20, 10), Skin.Text.Body.Sized(32).ToLeft),
            rollButton = roll,
            lender = isLent ? plate.Put(PerkLenderElement.Line, Top(LineHeight).Inset(14, 8, 14, 0)) : null,
            voucherStateSwitch = ui.Switch("on", "off").Show(ticket, "on"),
            happyHourStateSwitch = ui.Switch("on", "off").Show(happy, "on"),
            statusStateSwitch = ui.Switch(
                    EMPTY_STATE,
                    LOCKED_LEVEL_STATE,
                    LOCKED_TIME_STATE,
                    LEVEL_AND_PREMIUM_STATE,
                    LOCKED_PREMIUM_STATE,
                    ACTIVE_STATE
                )
                .Show(perk, EMPTY_STATE, ACTIVE_STATE)
                .Show(roll, EMPTY_STATE, ACTIVE_STATE)
                .Show(locked, LOCKED_LEVEL_STATE, LOCKED_TIME_STATE, LEVEL_AND_PREMIUM_STATE, LOCKED_PREMIUM_STATE),
        };
    }
}

/// <summary>Names who lends a place for a perk, and until when.</summary>
public sealed class PerkLenderElement : BaseElement<GearWindowPerkBaseModel>
{
    public required LoadableImage icon;
    public required Label nameText;

    /// <summary>Until when an event lends it.</summary>
    public required TimerTextCanvas timer;

    /// <summary>Explains the place, where the event has something to say about it.</summary>
    public required TkButton hintButton;
    public required TkButton subscriptionCompareWindowButton;

    [States("none", "notActive", "lowerTier", "thisTier")]
    public required TarnhookStateSwitch subscriptionStatusStateSwitch;

    public Action<SubscriptionModel>? SubscriptionCompareWindowButtonClicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            subscriptionCompareWindowButton.OnClick,
            () =>
            {
                if (Model is GearWindowPerkSlotSubscriptionModel { SubscriptionModel: var subscription })
                    SubscriptionCompareWindowButtonClicked?.Invoke(subscription);
            }
        );
        Listen(
            hintButton.OnClick,
            () =>
            {
                if (Model is GearWindowPerkEventModel { EventModel.ExternalUpgradeSlotTooltipPhrasel: var key })
                    ControlAccess?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(hintButton, key, true), true);
            }
        );
    }

    protected override void OnModelChanged(GearWindowPerkBaseModel? oldModel, GearWindowPerkBaseModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (from, subscription) = (
            (newModel as GearWindowPerkEventModel)?.EventModel,
            newModel as GearWindowPerkSlotSubscriptionModel
        );
        nameText.Text =
            from is { ExternalUpgradeSlotHeaderPhrasel: { Length: > 0 } key }
                ? Phrasel.GetPhrasel(key).Replace("{event name}", from.Title)
            : from is not null ? from.Title
            : subscription is { SubscriptionModel: var club } ? Phrasel.GetPhrasel(club.Group.StatuteTitleTranslationId)
            : Phrasel.GetPhrasel("perks.lent.boat");
        icon.Setup(
            from?.Icon?.ToDefaultEntry()
                ?? LoadEntry.CreateFromResource(subscription is not null ? "icons/crown" : "icons/boat")
        );
        timer.Node.Active = from is { Status.IsInfiniteEvent: false };
        if (from is { Status: { IsInfiniteEvent: false, EndTime: var end } })
            timer.Setup(end);
        hintButton.Node.Active = from is { ExternalUpgradeSlotTooltipPhrasel.Length: > 0 };
        subscriptionStatusStateSwitch.ChangeState(subscription?.SubscriptionStatusState ?? "none");
    }

    public static readonly Template<PerkLenderElement> Line = new(
        "perks/lender",
        ui =>
        {
            ui.Place(Centre(830, 48));
            var name = ui.Text(Fill.Inset(64, 0, 300, 0), Skin.Text.Value.Sized(28).ToLeft);
            var compare = ui.Button(Right(180).High(50), Skin.Blue, "subscription.compare");
            var off = ui.Icon(Right(36).High(36).Along(-196), "lock");
            var on = ui.Icon(Right(36).High(36).Along(-196), "check");
            return new()
            {
                icon = ui.Image(Left(46).High(46).Along(8)),
                nameText = name,
                timer = ui.Put(Countdowns.Text, Right(150).High(36).Along(-10)),
                hintButton = ui.RoundButton(Right(44).High(44).Along(-170), "info"),
                subscriptionCompareWindowButton = compare,
                subscriptionStatusStateSwitch = ui.Switch("none", "notActive", "lowerTier", "thisTier")
                    .Show(compare, "notActive", "lowerTier", "thisTier")
                    .Show(off, "notActive", "lowerTier")
                    .Show(on, "thisTier"),
            };
        }
    );
}
