using Tarnhook.Features.Events;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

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
    public required Label lockText;
    public required TkButton rollButton;

    /// <summary>A ticket on the button.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch voucherStateSwitch;

    /// <summary>Tells what the happy hour brings.</summary>
    public required TkButton happyHourButton;

    /// <summary>Whom it comes from; none at the licence's own.</summary>
    public PerkLenderElement? lender;

    public Action<ExtendedGearPerkSlotModel>? OnDrawPerk { get; set; }

    ExtendedGearPerkSlotModel Slot => Model.SlotModel;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rollButton.OnClick, () => OnDrawPerk?.Invoke(Slot));
        Listen(
            happyHourButton.OnClick,
            () =>
            {
                if (Model.HappyHour is { } hours)
                    ControlAccess?.Overlay?.ShowTooltip(
                        TooltipModel.CreateWithText(happyHourButton, hours.Popup.SecondaryTextId, true),
                        true
                    );
            }
        );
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
        happyHourButton.Node.Active = newModel.HappyHour is not null;
    }

    void Show()
    {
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
            ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM => Phrasel.GetPhrasel(
                "perks.locked.both",
                $"{Slot.ContentItem.Upgrade.ProficiencyNeeded:N0}"
            ),
            ExtendedGearPerkSlotState.LOCKED_PREMIUM => Phrasel.GetPhrasel("perks.locked.premium"),
            _ => "",
        };
    }

    /// <summary>On the licence itself.</summary>
    public static readonly Template<GearWindowPerkSlotView> Stamp = new(
        "perks/slot",
        ui =>
        {
            ui.Place(Centre(StampSize.X, StampSize.Y));
            return Build(
                ui,
                ui.Child(Top(236).Wide(236), "Ring"),
                ui.Put(PerkSlotElement.Stamp, Fill.Inset(7, 0, 7, 20))
            );
        }
    );

    public static readonly System.Numerics.Vector2 StampSize = new(264, 320);
    public const float SlipHeight = 196;

    /// <summary>On a slip with the name of whoever lends it.</summary>
    public static readonly Template<GearWindowPerkSlotView> Slip = new(
        "perks/lent-slot",
        ui =>
        {
            ui.Place(Centre(610, SlipHeight));
            var slip = ui.Panel(Fill, Skin.Sheet);
            slip.Node.Euler = new(0, 0, 1);
            var clip = slip.Picture(Spot(0, 1, 40, 90).Inset(38, -36, 0, 0), "gear/paper-clip");
            (clip.Mode, clip.CatchesPointer) = (PictureMode.Contain, false);
            var place = slip.Child(Bottom(130).Inset(24, 0, 20, 14), "Place");
            return Build(
                place,
                place.Child(Left(130).High(130), "Ring"),
                place.Put(PerkSlotElement.Note, Fill.Inset(0, 0, 136, 0)),
                slip.Put(PerkLenderElement.Line, Top(50).Inset(166, 12, 14, 0))
            );
        }
    );

    /// <param name="ring">Where the stamp is, or will be.</param>
    static GearWindowPerkSlotView Build(Node ui, Node ring, PerkSlotElement perk, PerkLenderElement? lender = null)
    {
        var isSlip = lender is not null;
        var free = ring.Child(Fill, "Free");
        free.Add(new StampFace { IsFree = true }).Tint = Skin.OnPaper;
        var plus = free.Panel(Centre(isSlip ? 72 : 96, isSlip ? 72 : 96).Up(isSlip ? 0 : 12), Skin.Upgrade);
        plus.Icon(Fill.Inset(isSlip ? 16 : 22, isSlip ? 16 : 22, isSlip ? 16 : 22, isSlip ? 16 : 22), "plus");
        var word = Skin.Text.Value.Sized(31).In(Skin.OnPaper);
        if (isSlip)
            free.Phrase(Left(290).Along(156), word.ToLeft, "perks.here");
        else
            free.Phrase(Bottom(40).Up(24), word, "perks.free");

        var locked = ring.Child(Fill, "Locked");
        locked.Add(new StampFace { IsFree = true }).Tint = Skin.Pencil with { A = .6f };
        locked.Icon(Top(isSlip ? 56 : 62).Up(isSlip ? -38 : -34), "lock").Tint = Colour.White with { A = .75f };
        var reason = isSlip
            ? locked.Text(Left(380).Along(156), Skin.Text.OnPaper.ToLeft.In(Skin.Pencil))
            : locked.Text(Fill.Inset(26, 98, 26, 34), Skin.Text.OnPaper.Sized(25).In(Skin.Pencil));

        var again = ring.Panel(Spot(1, 0, 66, 66).Inset(0, 0, -6, -6), Skin.Tile with { Radius = 999, Shadow = 4 });
        again.Icon(Fill.Inset(12, 12, 12, 12), "refresh");
        var roll = ui.Button(Fill, Colour.White with { A = 0 });
        var ticket = ring.Icon(Spot(1, 0, 46, 46).Inset(0, 0, -22, 36), "ticket");
        // Below the letters along the rim, and over the place, which is pressed as a whole.
        var happy = ui.Button(Spot(0, 1, 52, 52).Inset(0, isSlip ? 0 : 178, 0, 0), Colour.White with { A = 0 });
        happy.Panel(Fill, Skin.Label).Icon(Fill.Inset(6, 6, 6, 6), "timer");
        ring.SiblingIndex = 1;
        return new GearWindowPerkSlotView
        {
            perkSlotElement = perk,
            lockText = reason,
            rollButton = roll,
            lender = lender,
            voucherStateSwitch = ui.Switch("on", "off").Show(ticket, "on"),
            happyHourButton = happy,
            statusStateSwitch = ui.Switch(
                    EMPTY_STATE,
                    LOCKED_LEVEL_STATE,
                    LOCKED_TIME_STATE,
                    LEVEL_AND_PREMIUM_STATE,
                    LOCKED_PREMIUM_STATE,
                    ACTIVE_STATE
                )
                .Show(perk, ACTIVE_STATE)
                .Show(again, ACTIVE_STATE)
                .Show(free, EMPTY_STATE)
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
                if (Model is GearWindowPerkEventModel place)
                    ControlAccess?.Overlay?.ShowTooltip(
                        TooltipModel.CreateWithText(
                            hintButton,
                            place.Say(place.EventModel.ExternalUpgradeSlotTooltipPhrasel),
                            false
                        ),
                        true
                    );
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
        nameText.Text = newModel.Lender;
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
            var name = ui.Text(Fill.Inset(56, 0, 68, 0), Skin.Text.Value.Sized(31).ToLeft.In(Skin.OnPaper));
            var compare = ui.Button(Spot(1, 0, 170, 50).Up(-64), Skin.Blue, "subscription.compare");
            var off = ui.Icon(Right(36).High(36).Along(-8), "lock");
            var on = ui.Icon(Right(36).High(36).Along(-8), "check");
            return new()
            {
                icon = ui.Image(Left(46).High(46).Along(8)),
                nameText = name,
                timer = ui.Put(GearLayout.Countdown, Spot(1, 0, 126, 36).Up(-46)),
                hintButton = ui.RoundButton(Right(44).High(44).Along(-6), "info"),
                subscriptionCompareWindowButton = compare,
                subscriptionStatusStateSwitch = ui.Switch("none", "notActive", "lowerTier", "thisTier")
                    .Show(compare, "notActive", "lowerTier", "thisTier")
                    .Show(off, "notActive", "lowerTier")
                    .Show(on, "thisTier"),
            };
        }
    );
}
