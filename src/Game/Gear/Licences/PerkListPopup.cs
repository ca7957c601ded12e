using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Perks">Of one licence, the player's own or somebody else's.</param>
public sealed record PerkListPopupModel(IReadOnlyList<BasePerkModel> Perks) : IModel;

/// <summary>All perks of a licence, with what they do.</summary>
public sealed class PerkListPopupState
    : BaseWindowState<PerkListPopupState, PerkListPopupController, PerkListPopup, PerkListPopupModel, TarnhookContext>,
        IPopup;

/// <inheritdoc cref="PerkListPopupState"/>
public sealed class PerkListPopupController : BaseMainController<PerkListPopup, PerkListPopupModel, TarnhookContext>;

/// <inheritdoc cref="PerkListPopupState"/>
public sealed class PerkListPopup : TkMainView<PerkListPopupModel>
{
    /// <summary>As many as licences have of their own; those that are free are seen, too.</summary>
    const int Places = 3;

    public required ViewContainer slots;

    protected override void OnModelChanged(PerkListPopupModel? oldModel, PerkListPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var free = Math.Max(0, Places - newModel.Perks.Count);
        slots.Setup(
            new TkUniformListAdapter<BasePerkModel>(
                PerkSlotElement.Note,
                newModel.Perks.Concat(Enumerable.Range(0, free).Select(_ => new BasePerkModel()))
            )
        );
    }

    [Window(typeof(PerkListPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<PerkListPopup> Window = new(
        "perks/list",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(760, 760), "perks.list", closesOutside: true, face: Ground.Wood);
            var sheet = popup.Panel(Fill.Inset(50, 136, 50, 50), Skin.Sheet);
            return new() { closeButton = popup.Close, slots = sheet.List(Fill.Inset(40, 30, 30, 24), Flow.Down(30)) };
        }
    )
    {
        Open = Examples.Window<PerkListPopupState, PerkListPopupModel>(game =>
            new([
                .. game
                    .FisheryManager.GetFishery("lake")!
                    .ExtendedGearModel!.AvailablePerks.Take(2)
                    .Select(BasePerkModel.Random),
            ])
        ),
    };
}

/// <summary>Small pictures of somebody's perks; a press tells more about them.</summary>
public sealed class ExtendedGearPerksPreviewElement : BaseElement<PerkListPopupModel>
{
    public required PerkIconElement[] icons;
    public required TkButton button;

    /// <summary>How many there are besides: places can be lent.</summary>
    public required Label more;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => CanvasWindow.GetActiveEventSink()?.Invoke("Event_PerkPreviewTaped", Model.Perks));
    }

    protected override void OnModelChanged(PerkListPopupModel? oldModel, PerkListPopupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = newModel.Perks.Count > 0;
        foreach (var (i, icon) in icons.Index())
        {
            icon.Node.Active = i < newModel.Perks.Count;
            if (icon.Node.Active)
                icon.ForceSetup(newModel.Perks[i]);
        }
        more.Node.Parent!.Active = newModel.Perks.Count > icons.Length;
        more.Text = $"+{newModel.Perks.Count - icons.Length}";
    }

    public static readonly Template<ExtendedGearPerksPreviewElement> Strip = new(
        "perks/preview",
        ui =>
        {
            ui.Place(Centre(348, 108));
            var tile = ui.Tile(Fill, Skin.Well);
            var row = tile.Child(Fill, "Perks");
            row.Add(new HorizontalGroup { Spacing = 12, Align = new(.5f, .5f) });
            var more = tile.Panel(Spot(1, 0, 62, 44).Inset(0, 0, -10, -10), Skin.Small);
            return new()
            {
                button = tile,
                more = more.Text(Fill, Skin.Text.Value.Sized(27)),
                icons = [.. Enumerable.Range(0, 3).Select(_ => row.Put(PerkIconElement.Icon, Centre(92, 92)))],
            };
        }
    );
}
