using Tarnhook.Features.Events;
using Tarnhook.Features.HappyHours;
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

    /// <summary>The happy hour in which better perks come for it; none otherwise.</summary>
    public HappyHoursModel? HappyHour { get; set; }

    /// <summary>Who lends it; nothing for one of the licence's own.</summary>
    public virtual string Lender => slot.ContentItem.IsFisheryPowerSlot ? Phrasel.GetPhrasel("perks.lent.boat") : "";

    /// <summary>None while nobody is there who could lend it.</summary>
    public static GearWindowPerkBaseModel? Of(ExtendedGearPerkSlotModel slot, Game game)
    {
        var id = slot.ContentItem.Id;
        if (slot.ContentItem.IsSubscriptionSlot)
            return game.SubscriptionsManager.GetSubscriptionModelForLicenceSlotId(id) is { } subscription
                ? new GearWindowPerkSlotSubscriptionModel(slot, subscription)
                : null;
        if (slot.ContentItem.IsEventSlot)
            return game.EventManager.GetActiveEventForSlot(id).FirstOrDefault() is { } from
                ? new GearWindowPerkEventModel(slot, from)
                : null;
        return new(slot);
    }
}

public sealed class GearWindowPerkEventModel(ExtendedGearPerkSlotModel slot, EventModel from)
    : GearWindowPerkBaseModel(slot)
{
    public EventModel EventModel => from;

    public override string Lender =>
        from.ExternalUpgradeSlotHeaderPhrasel is { Length: > 0 } key ? Say(key) : from.Title;

    /// <summary>A text about the place, with the name of the event.</summary>
    public string Say(string key) =>
        Phrasel.GetPhrasel(key).Replace("{event name}", from.Title, StringComparison.Ordinal);
}

public sealed class GearWindowPerkSlotSubscriptionModel(ExtendedGearPerkSlotModel slot, SubscriptionModel from)
    : GearWindowPerkBaseModel(slot)
{
    public SubscriptionModel SubscriptionModel => from;

    /// <summary>With the tier that lends it, where there is a choice: the player's own, or the first that would.</summary>
    public override string Lender =>
        string.Join(
            " · ",
            new[] { from.Group.StatuteTitleTranslationId, Tier?.NameTranslationId }
                .Where(key => key is { Length: > 0 })
                .Select(key => Phrasel.GetPhrasel(key!))
        );

    SubscriptionContentModel? Tier =>
        Lends(from.ActiveSubscription) ? from.ActiveSubscription : from.Tiers.FirstOrDefault(Lends);

    bool Lends(SubscriptionContentModel? tier) => tier?.LicenceUpgrades.Contains(SlotModel.ContentItem.Id) == true;

    /// <summary>"notActive" without a subscription, "lowerTier" when it takes a better one, else "thisTier".</summary>
    public string SubscriptionStatusState =>
        from.ActiveSubscription is not { } active ? "notActive"
        : Lends(active) ? "thisTier"
        : "lowerTier";
}

/// <summary>All places of a licence: its own stamped on it, those that are lent on slips beside it.</summary>
public sealed class PerkListController : BaseController<PerkListView, ExtendedGearModel, GearContext>
{
    /// <summary>The perks that the player has seen in their places. None before the licence is looked at.</summary>
    Dictionary<ExtendedGearPerkSlotModel, string>? seen;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Show);
        seen = null;
        foreach (var slot in Model.PerkSlots)
            ModelObserver.Observe(slot, StrikeNew);
    }

    /// <summary>It was drawn in a window above.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        StrikeNew();
    }

    void StrikeNew()
    {
        if (Status != Status.Active)
            return;
        var now = Model.PerkSlots.ToDictionary(slot => slot, slot => Describe(slot.PerkModel));
        if (seen is not null)
            foreach (var (slot, perk) in now)
                if (slot.PerkModel.HasPerk && seen.GetValueOrDefault(slot) != perk)
                    View.Strike(slot);
        seen = now;
    }

    static string Describe(BasePerkModel perk) =>
        $"{perk.PerkModel?.Id} {string.Join(' ', perk.Effects.Select(effect => effect.Value))}";

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // The last one is mostly used in a window above.
        LifeTimeDispatcher.RegisterEvent(Context.Game.LicenceVouchersManager.VouchersUpdated, Show);
    }

    void Show() =>
        View.Show(
            Rows(
                GearWindowPerkSlotView.Stamp,
                Model
                    .PerkSlots.Where(slot => !slot.ContentItem.IsExternalSlot)
                    .Select(slot => new GearWindowPerkBaseModel(slot))
            ),
            Rows(GearWindowPerkSlotView.Slip, GetLent())
        );

    /// <summary>Only while whoever lends them does so; those of a subscription or of the own boat are to be seen before, too.</summary>
    IEnumerable<GearWindowPerkBaseModel> GetLent() =>
        Model
            .PerkSlots.Where(slot =>
                slot.ContentItem.IsExternalSlot
                && (!slot.ContentItem.IsFisheryPowerSlot || slot.IsExternalSlotActive || HasBoat)
            )
            .Select(slot => GearWindowPerkBaseModel.Of(slot, Context.Game))
            .OfType<GearWindowPerkBaseModel>();

    bool HasBoat =>
        Context.Game.FisheryPowerManager.TryGetModel(Model.Fishery?.Id, out var power)
        && power.Status.GetLicenceSlots().Count > 0;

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
        slot.HappyHour = Model.Fishery is { } fishery
            ? game.HappyHoursManager.GetPerksBonusForSlot(place.ContentItem.SlotIndex, fishery.Id)
            : null;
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
    public required ViewContainer lentContainer;

    /// <summary>The room of the slips.</summary>
    public required Node lentRoom;

    const float Head = 376,
        Foot = 30,
        Gap = 18;

    /// <summary>A stamp looks coarse beyond that.</summary>
    const float Largest = 1.4f;

    int stamps;

    protected override void WhenResized()
    {
        base.WhenResized();
        Fit();
    }

    /// <summary>A high window has room for larger stamps, in one row or in two.</summary>
    void Fit()
    {
        var list = perksContainer.Node.Above<ScrollArea>()!.Node;
        var (wide, high) = (Node.Size.X - 68, Node.Size.Y - Head - Foot);
        var stamp = GearWindowPerkSlotView.StampSize + new System.Numerics.Vector2(Gap);
        var (columns, scale) = (stamps, 1f);
        for (int rows = 1; rows <= 2 && stamps > 0; rows++)
        {
            int inRow = (stamps + rows - 1) / rows;
            float size = Math.Min(Largest, Math.Min(wide / (inRow * stamp.X), high / (rows * stamp.Y)));
            if (size > scale)
                (columns, scale) = (inRow, size);
        }
        list.Scale = new(scale);
        float aside = scale > 1 ? Math.Max(0, wide - columns * stamp.X * scale - 4) / 2 : 0;
        list.SetSize((wide - 2 * aside) / scale, high / scale);
    }

    public void Show(Adapter own, Adapter lent)
    {
        perksContainer.Setup(own);
        stamps = own.Count;
        Fit();
        lentRoom.Active = lent.Count > 0;
        // Two are seen whole; more scroll.
        var room = lentRoom.Get<LayoutItem>()!;
        room.Min = room.Preferred = room.Min with
        {
            Y = 46 + Math.Min(lent.Count, 2) * (GearWindowPerkSlotView.SlipHeight + 24) - 24,
        };
        lentContainer.Setup(lent);
    }

    /// <summary>The perk in this place is new.</summary>
    public void Strike(ExtendedGearPerkSlotModel slot) =>
        perksContainer
            .CreatedElements.Concat(lentContainer.CreatedElements)
            .Select(each => each.Element.Get<GearWindowPerkSlotView>())
            .FirstOrDefault(place => place?.Model.SlotModel == slot)
            ?.perkSlotElement.Strike();

    public static PerkListView Build(PanelFace sheet, Node lent)
    {
        sheet.Phrase(Top(44).Inset(56, 320, 500, 0), Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper), "perks");
        GearLayout.Rule(sheet, 366);
        var slips = lent.List(Fill, Flow.Down(24, new(0, 36, 0, 10)));
        slips.Above<ClipArea>()!.Padding = new(-20, 0, -20, 0);
        return sheet.Node.Add(
            new PerkListView
            {
                perksContainer = sheet.List(Fill.Inset(34, Head, 34, Foot), Flow.Wrap(Gap, Gap, JustifyContent.Center)),
                lentContainer = slips,
                lentRoom = lent,
            }
        );
    }
}
