using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>
/// What a boat can wear of one kind: what the player owns first, the rest below. A press puts it on, and explains what is
/// still to be won.
/// </summary>
public abstract class BoatLooksPanelController : BaseController<BoatLooksPanel, BoatHubModel, BoatContext>
{
    readonly UpdatableModel<string> worn = new("");

    protected BoatManager Boats => Context.Game.BoatManager;

    protected abstract BoatLooksForFisheryModel Looks { get; }
    protected abstract UpdatableModel<string> Worn { get; }
    protected abstract string LockedKey { get; }

    protected abstract Task Wear(VanityItemModel item);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Looks, Show);
        ModelObserver.Observe(Worn, id => worn.Value = id);
    }

    void Show()
    {
        var all = Looks.Items.ToLookup(item => item.IsOwned);
        View.Show(List(all[true]), List(all[false]));
    }

    TkUniformListAdapter<BoatLookModel> List(IEnumerable<VanityItemModel> items) =>
        new TkUniformListAdapter<BoatLookModel>(
            View.preview,
            items.Select(item => new BoatLookModel(item, worn))
        ).WithAction(element => ((BoatLookPreview)element).Select = Select);

    void Select(BoatLookPreview preview)
    {
        var item = preview.Model.Item;
        Context.Game.VanityItemManager.MarkAsSeen(item);
        if (item.IsOwned)
            MainThread.Forget(Wear(item));
        else
            preview.Explain(LockedKey);
    }
}

public sealed class BoatSkinsPanelController : BoatLooksPanelController
{
    protected override BoatLooksForFisheryModel Looks => Boats.Skins.GetForFishery(Model.FisheryId);
    protected override UpdatableModel<string> Worn => Model.BoatModel.SkinId;
    protected override string LockedKey => "fishery_power_boat_vanity_unlock_tooltip";

    protected override Task Wear(VanityItemModel item) => Boats.SetSkinIfOwned(Model.FisheryId, item);
}

public sealed class BoatTrophiesPanelController : BoatLooksPanelController
{
    protected override BoatLooksForFisheryModel Looks => Boats.Trophies.GetForFishery(Model.FisheryId);
    protected override UpdatableModel<string> Worn => Model.BoatModel.TrophyId;
    protected override string LockedKey => "boat_vanity_monster_trophy_lock_tooltip";

    protected override Task Wear(VanityItemModel item) => Boats.SetTrophyIfOwned(Model.FisheryId, item);
}

/// <inheritdoc cref="BoatLooksPanelController"/>
public sealed class BoatLooksPanel : BaseView<BoatHubModel>
{
    public required ViewContainer container;
    public required Template<BoatLookPreview> preview;

    public static readonly Template<BoatLooksPanel> Paints = Page("boats/paints", 320, BoatLookPreview.Paint),
        Trophies = Page("boats/trophies", 212, BoatLookPreview.Trophy);

    static Template<BoatLooksPanel> Page(string address, float cell, Template<BoatLookPreview> preview) =>
        new(
            address,
            ui =>
            {
                ui.Place(Centre(690, 836));
                return new()
                {
                    container = ui.Panel(Fill, Skin.Panel).List(Fill.Inset(22, 16, 22, 14), Flow.Wrap()),
                    preview = preview,
                };
            }
        );

    /// <summary>A line stands between both, if there is anything left to win.</summary>
    public void Show(Adapter owned, Adapter locked) =>
        container.Setup(
            locked.Count == 0
                ? owned
                : CompoundAdapter.Concatenate(
                    owned,
                    new TkUniformListAdapter<string>(BoatLookPreview.Separator, ["boats.toWin"]),
                    locked
                )
        );
}

/// <param name="Worn">The id of the one that she wears.</param>
public sealed record BoatLookModel(VanityItemModel Item, UpdatableModel<string> Worn) : IModel;

/// <summary>Something for a boat: pale with a padlock until the player has it.</summary>
public abstract class BoatLookElement<T> : BaseElement<T>
{
    public required TkButton button;
    public required LoadableImage icon;

    [States("default", "new", "locked")]
    public required TarnhookStateSwitch stateSwitch;

    protected abstract VanityItemModel Look { get; }

    protected abstract void OnPressed();

    public void Explain(string key) =>
        ControlAccess?.Overlay?.ShowTooltip(TooltipModel.CreateWithText(button, key, true), nonBlocking: true);

    protected static TarnhookStateSwitch States(Node ui, LoadableImage icon, INode padlock, INode isNew) =>
        ui.Switch("default", "new", "locked")
            .Show(padlock, "locked")
            .Show(isNew, "new")
            .Change(
                icon,
                i => i.Color,
                (i, tint) => i.Color = tint,
                null,
                Colour.White,
                ("locked", Skin.Quiet with { A = .55f })
            );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, OnPressed);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Look,
            () =>
                stateSwitch.ChangeState(
                    !Look.IsOwned ? "locked"
                    : Look.IsNew ? "new"
                    : "default"
                )
        );
    }
}

/// <summary>A paint or a trophy.</summary>
public sealed class BoatLookPreview : BoatLookElement<BoatLookModel>
{
    public required PhraselText nameText;

    [States("on", "off")]
    public required TarnhookStateSwitch selectedStateSwitch;

    public Action<BoatLookPreview>? Select { get; set; }

    static readonly PanelLook Plain = Skin.Tile with { Radius = 22, Shadow = 4 };

    public static readonly Template<BoatLookPreview> Paint = Tile("boats/paint", 318, 196),
        Trophy = Tile("boats/trophy", 212, 244);

    /// <summary>Above what is still to be won: as wide as the list, so that nothing stands beside it.</summary>
    public static readonly Template<VanityGroupTitle> Separator = new(
        "boats/separator",
        ui =>
        {
            ui.Place(Centre(640, 54));
            return new() { text = ui.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Value.Sized(30).ToLeft) };
        }
    );

    static Template<BoatLookPreview> Tile(string address, float width, float height) =>
        new(
            address,
            ui =>
            {
                ui.Place(Centre(width, height));
                // Its edge and its badge reach over it, and the list ends there.
                var tile = ui.Tile(Fill.Inset(5, 10, 5, 5), Plain);
                var icon = tile.Image(Fill.Inset(14, 10, 14, 50));
                var shade = tile.Icon(Spot(1, 1, 44, 44).Inset(0, 10, 10, 0), "lock");
                var isNew = tile.NewSign(Spot(1, 1, 78, 36).Inset(0, -8, -8, 0));
                return new()
                {
                    button = tile,
                    icon = icon,
                    nameText = tile.Phrase(Bottom(42).Inset(10, 0, 10, 0).Up(7), Skin.Text.Label.Sized(26)),
                    stateSwitch = States(ui, icon, shade, isNew.Node),
                    selectedStateSwitch = tile.GoldenEdge(Plain),
                };
            }
        );

    protected override VanityItemModel Look => Model.Item;

    protected override void OnPressed() => Select?.Invoke(this);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Worn, id => selectedStateSwitch.Show(id == Model.Item.Id));
    }

    protected override void OnModelChanged(BoatLookModel? oldModel, BoatLookModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Item.Graphic?.ToDefaultEntry());
        nameText.Setup(newModel.Item.Content.Title);
    }
}
