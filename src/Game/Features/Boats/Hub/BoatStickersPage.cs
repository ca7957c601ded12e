using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>
/// Three places on the hull and the stickers for them. They are carried from one to the other; a press puts one into the first
/// free place, or takes it off again.
/// </summary>
public sealed class BoatStickersPanelController : BaseController<BoatStickersPanel, BoatHubModel, BoatContext>
{
    BoatManager Boats => Context.Game.BoatManager;
    BoatLooksForFisheryModel Stickers => Boats.Stickers.GetForFishery(Model.FisheryId);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Stickers, Show);
        // As a whole she is told anew when the server has refused.
        ModelObserver.Observe(Model.BoatModel, Show);
        foreach (var slot in Model.BoatModel.Stickers)
            ModelObserver.Observe(slot, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<string, int>(View.Equip, OnEquip);
        Dispatcher.RegisterEvent<int, int>(View.ChangeSlot, OnChangeSlot);
        Dispatcher.RegisterEvent<int>(View.Unequip, OnUnequip);
        Dispatcher.RegisterEvent<BoatStickerView>(View.Pressed, OnClicked);
    }

    /// <summary>What is on her is not in the list.</summary>
    void Show()
    {
        var placed = Model.BoatModel.Stickers;
        View.Show(
            [.. placed.Select(slot => Stickers.Items.FirstOrDefault(item => item.Id == slot.StickerId))],
            [.. Stickers.Items.Where(item => item.IsOwned && placed.All(slot => slot.StickerId != item.Id))],
            [.. Stickers.Items.Where(item => !item.IsOwned)]
        );
    }

    void OnEquip(string sticker, int slot)
    {
        if (Stickers.Items.FirstOrDefault(item => item.Id == sticker) is { } carried)
            Context.Game.VanityItemManager.MarkAsSeen(carried);
        Boats.SetSticker(Model.FisheryId, sticker, slot);
        Send();
    }

    void OnChangeSlot(int from, int to)
    {
        if (Model.BoatModel.TryGetStickerWithIndex(from, out var slot) && !slot.IsEmpty)
            OnEquip(slot.StickerId, to);
    }

    void OnUnequip(int slot)
    {
        if (slot < 0)
            return;
        Boats.ClearSticker(Model.FisheryId, slot);
        Send();
    }

    void OnClicked(BoatStickerView sticker)
    {
        var item = sticker.Model;
        Context.Game.VanityItemManager.MarkAsSeen(item);
        if (!item.IsOwned)
            sticker.Explain("fishery_power_boat_vanity_unlock_tooltip");
        else if (Model.BoatModel.TryGetStickerWithId(item.Id, out var worn))
            OnUnequip(worn.Index);
        else if (Model.BoatModel.Stickers.FirstOrDefault(slot => slot.IsEmpty) is { } free)
            OnEquip(item.Id, free.Index);
        else
            sticker.Explain("boats.stickers.full");
    }

    void Send() => MainThread.Forget(Boats.SendStickers(Model.FisheryId));
}

/// <inheritdoc cref="BoatStickersPanelController"/>
public sealed class BoatStickersPanel : BaseView<BoatHubModel>
{
    const int NUM_OF_SLOTS = 3;

    /// <summary>Of the list, beside the numbers of the places.</summary>
    const int OTHER_ADAPTER_ID = -1;

    public required IReadOnlyList<BoatStickerSlot> slots;
    public required DragAndDropSlotContainer othersSlot;
    public required ViewContainer otherViewContainer;

    public OrderedDelegate<string, int> Equip { get; } = new();
    public OrderedDelegate<int, int> ChangeSlot { get; } = new();
    public OrderedDelegate<int> Unequip { get; } = new();
    public OrderedDelegate<BoatStickerView> Pressed { get; } = new();

    public static readonly Template<BoatStickersPanel> Page = new(
        "boats/stickers",
        ui =>
        {
            ui.Place(Centre(690, 836));
            var panel = ui.Panel(Fill, Skin.Panel);
            var hull = panel.Panel(Top(176).Inset(20, 18, 20, 0), Skin.Well);
            // As on her side, wherever one begins to read.
            hull.Node.KeepsSides = true;
            var below = panel.Child(Fill.Inset(20, 208, 20, 12), "Others");
            var list = below.List(Fill, Flow.Wrap(8, 8));
            // Built last: what is carried lies above all else.
            var slots = Enumerable
                .Range(0, NUM_OF_SLOTS)
                .Select(i => BoatStickerSlot.Build(hull.Child(Spot(.5f, .5f, 150, 150).Along((i - 1) * 200), "Place")))
                .ToList();
            var drag = panel.Dragging();
            foreach (var slot in slots)
                slot.slotContainer = slot.Node.Add(new DragAndDropSlotContainer { dragSystem = drag });
            return new()
            {
                slots = slots,
                othersSlot = below.Add(new DragAndDropSlotContainer { dragSystem = drag }),
                otherViewContainer = list,
            };
        }
    );

    protected override void WhenCreated()
    {
        base.WhenCreated();
        othersSlot.Setup(OTHER_ADAPTER_ID);
        othersSlot.AddAction += (drop, _) => Unequip.Invoke(drop.FromContainerId);
        othersSlot.OnReturn += _ => otherViewContainer.Setup(otherViewContainer.Adapter);
        foreach (var (i, slot) in slots.Index())
        {
            slot.slotContainer.Setup(i);
            slot.slotContainer.AddAction += (drop, carried) =>
            {
                if (drop.FromContainerId == OTHER_ADAPTER_ID)
                    Equip.Invoke(carried.Node.Get<BoatStickerView>()!.Model.Id, drop.ToContainerId);
                else
                    ChangeSlot.Invoke(drop.FromContainerId, drop.ToContainerId);
            };
        }
    }

    public void Show(
        IReadOnlyList<VanityItemModel?> placed,
        IReadOnlyList<VanityItemModel> owned,
        IReadOnlyList<VanityItemModel> locked
    )
    {
        foreach (var (slot, item) in slots.Zip(placed))
            slot.Show(item, Pressed.Invoke);
        otherViewContainer.Setup(
            locked.Count == 0
                ? List(owned)
                : CompoundAdapter.Concatenate(
                    List(owned),
                    new TkUniformListAdapter<string>(BoatLookPreview.Separator, ["boats.toWin"]),
                    List(locked)
                )
        );
    }

    TkUniformListAdapter<VanityItemModel> List(IReadOnlyList<VanityItemModel> items) =>
        new TkUniformListAdapter<VanityItemModel>(BoatStickerView.Element, items).WithAction(element =>
        {
            var sticker = (BoatStickerView)element;
            sticker.Pressed = Pressed.Invoke;
            // Nobody carries away what he does not have.
            sticker.dragAndDropElement.parentContainer = sticker.Model is { IsOwned: true } ? othersSlot : null;
        });
}

/// <summary>A place on the hull.</summary>
public sealed class BoatStickerSlot : Component
{
    public required BoatStickerView sticker;
    public DragAndDropSlotContainer slotContainer = null!;

    internal static BoatStickerSlot Build(Node ui)
    {
        ui.Panel(Fill, Skin.Tile with { Radius = 999, Shadow = 0 }).CatchesPointer = false;
        return ui.Add(new BoatStickerSlot { sticker = ui.Put(BoatStickerView.Element, Centre(146, 146)) });
    }

    public void Show(VanityItemModel? item, Action<BoatStickerView> pressed)
    {
        sticker.Node.Active = slotContainer.DragEnabled = item is not null;
        if (item is null)
            return;
        sticker.Setup(item);
        (sticker.Pressed, sticker.dragAndDropElement.parentContainer) = (pressed, slotContainer);
    }
}

/// <summary>A sticker, on the hull or in the list.</summary>
public sealed class BoatStickerView : BoatLookElement<VanityItemModel>
{
    public required DragAndDropElement dragAndDropElement;

    public Action<BoatStickerView>? Pressed { get; set; }

    public static readonly Template<BoatStickerView> Element = new(
        "boats/sticker",
        ui =>
        {
            ui.Place(Centre(152, 152));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var drag = ui.Add(new DragAndDropElement { overrideButton = button, comesAtOnce = true });
            var icon = button.Image(Fill.Inset(10, 10, 10, 10));
            var locked = button.Icon(Spot(1, 0, 48, 48).Inset(0, 0, 8, 8), "lock");
            var isNew = button.NewSign(Spot(1, 1, 78, 36).Inset(0, 2, 2, 0));
            return new()
            {
                button = button,
                icon = icon,
                dragAndDropElement = drag,
                stateSwitch = States(ui, icon, locked, isNew.Node),
            };
        }
    );

    protected override VanityItemModel Look => Model;

    protected override void OnPressed() => Pressed?.Invoke(this);

    protected override void OnModelChanged(VanityItemModel? oldModel, VanityItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon?.ToDefaultEntry());
    }
}
