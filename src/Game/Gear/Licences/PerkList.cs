using Tarnhook.Features.Events;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A place for a perk, and who lends it: an event, a subscription, the boat; nobody for the licence's own.</summary>
public class GearWindowPerkBaseModel(ExtendedGearPerkSlotModel slot) : IModel
{
    public ExtendedGearPerkSlotModel SlotModel => slot;
}

public sealed class GearWindowPerkEventModel(ExtendedGearPerkSlotModel slot, EventModel from)
    : GearWindowPerkBaseModel(slot)
{
    public EventModel EventModel => from;
}

/// <summary>All places of a licence: those that are lent stand first, under a heading of their own.</summary>
public sealed class PerkListController : BaseController<PerkListView, ExtendedGearModel, GearContext>
{
    const string SPECIAL = "licence_special_bonus";
    const string OWN = "perks";

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(CreateAdapter()));
    }

    Adapter CreateAdapter()
    {
        List<Adapter> all = [];
        var lent = GetLent().ToList();
        if (lent.Count > 0)
        {
            all.Add(Title(SPECIAL));
            all.Add(Rows(lent));
            all.Add(Title(OWN));
        }
        all.Add(
            Rows(
                Model
                    .PerkSlots.Where(slot => !slot.ContentItem.IsExternalSlot)
                    .Select(slot => new GearWindowPerkBaseModel(slot))
            )
        );
        return CompoundAdapter.Concatenate([.. all]);
    }

    /// <summary>Only while whoever lends them does so.</summary>
    IEnumerable<GearWindowPerkBaseModel> GetLent()
    {
        foreach (
            var slot in Model.PerkSlots.Where(slot =>
                slot is { ContentItem.IsExternalSlot: true, IsExternalSlotActive: true }
            )
        )
            yield return Context.Game.EventManager.GetActiveEventForSlot(slot.ContentItem.Id).FirstOrDefault()
                is { } from
                ? new GearWindowPerkEventModel(slot, from)
                : new GearWindowPerkBaseModel(slot);
    }

    static TkUniformListAdapter<string> Title(string key) => new(GearLayout.GroupTitle, [key]);

    TkUniformListAdapter<GearWindowPerkBaseModel> Rows(IEnumerable<GearWindowPerkBaseModel> slots) =>
        new TkUniformListAdapter<GearWindowPerkBaseModel>(GearWindowPerkSlotView.Row, slots).WithAction(row =>
            ((GearWindowPerkSlotView)row).OnDrawPerk = slot => MainThread.Forget(Draw(slot))
        );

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

    /// <summary>Until when an event lends it.</summary>
    public required TimerTextCanvas timer;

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
        var end = (newModel as GearWindowPerkEventModel)?.EventModel.Status.EndTime;
        timer.Node.Active = end is not null;
        if (end is not null)
            timer.Setup(end);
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
            ExtendedGearPerkSlotState.LOCKED_TIME => LOCKED_TIME_STATE,
            ExtendedGearPerkSlotState.FULL => ACTIVE_STATE,
            _ => EMPTY_STATE,
        };
        statusStateSwitch.ChangeState(state);
        lockText.Text = state switch
        {
            LOCKED_LEVEL_STATE => Localization.Phrasel.GetPhrasel(
                "perks.locked.points",
                $"{Slot.ContentItem.Upgrade.ProficiencyNeeded:N0}"
            ),
            LOCKED_TIME_STATE => Localization.Phrasel.GetPhrasel("perks.locked.time"),
            LEVEL_AND_PREMIUM_STATE or LOCKED_PREMIUM_STATE => Localization.Phrasel.GetPhrasel("perks.locked.premium"),
            _ => "",
        };
    }

    public static readonly Template<GearWindowPerkSlotView> Row = new(
        "perks/slot",
        ui =>
        {
            ui.Place(Centre(860, 180));
            var plate = ui.Panel(Fill, Skin.Tile with { Shadow = 6 });
            var number = plate.Panel(Left(56).High(56).Along(18), Skin.Label);
            var perk = plate.Put(PerkSlotElement.Row, Left(620).High(130).Along(92));
            var locked = plate.Child(Fill.Inset(92, 0, 20, 0), "Locked");
            locked.Icon(Left(84).High(84).Along(14), "lock");
            var roll = plate.Button(Spot(1, .5f, 124, 92).Inset(0, 0, 16, 0), Skin.Green, "", "refresh");
            return new()
            {
                indexText = number.Text(Fill, Skin.Text.Value.Sized(30)),
                perkSlotElement = perk,
                lockText = locked.Text(Fill.Inset(126, 10, 20, 10), Skin.Text.Body.Sized(32).ToLeft),
                rollButton = roll,
                timer = plate.Put(Countdowns.Text, Spot(1, 1, 150, 36).Inset(0, 8, 12, 0)),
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
    );
}
