using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>A wooden sign: one of several shelves to choose from.</summary>
public abstract class ShelfSign<TModel> : BaseElement<TModel>
{
    static readonly PanelLook plain = Skin.Timber with
    {
        Top = Colour.Hex("#7A4A2A"),
        Bottom = Colour.Hex("#4A2A18"),
        Radius = 16,
        Shadow = 5,
    };

    public required ToggleButton tabButton;
    public required LoadableImage icon;
    public required Label text;

    public Action<TModel>? Selected { get; set; }

    public bool IsChosen
    {
        set => tabButton.IsToggled = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tabButton.OnClick, () => Selected?.Invoke(Model));
    }

    protected static ToggleButton Board(Node ui)
    {
        ui.Panel(Fill.Inset(2, 2, 2, 8), plain);
        var lit = ui.Panel(
            Fill.Inset(2, 2, 2, 8),
            plain with
            {
                Top = Colour.Hex("#F2B670"),
                Bottom = Colour.Hex("#C07A3C"),
                Shadow = 0,
            }
        );
        ui.Add(new HitBox());
        return ui.Add(
            new ToggleButton
            {
                IsLocked = true,
                ClickSound = "tab",
                stateSwitch = ui.Switch("normal", "disabled", "pressed", "toggled", "toggledPress")
                    .Show(lit, "toggled", "toggledPress", "pressed"),
            }
        );
    }
}

/// <summary>A shelf to choose from.</summary>
public sealed class WorkshopCategoryPickerElement : ShelfSign<WorkshopCategoryModel>
{
    protected override void OnModelChanged(WorkshopCategoryModel? oldModel, WorkshopCategoryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon);
        text.Text = Phrasel.GetPhrasel(newModel.TranslationId);
        text.Node.Place(Fill.Inset(newModel.Icon.IsValid() ? 62 : 14, 0, 14, 6));
    }

    public static readonly Template<WorkshopCategoryPickerElement> Sign = new(
        "village/workshop-tab",
        ui =>
        {
            ui.Place(Centre(236, 76));
            return new()
            {
                tabButton = Board(ui),
                icon = ui.Image(Left(44).High(44).Along(10).Up(3)),
                text = ui.Text(Fill.Inset(62, 0, 14, 6), Skin.Text.Value.Sized(34).Edged()),
            };
        }
    );
}

/// <summary>A kind of things on a shelf; pale where none of them can be made yet.</summary>
public sealed class WorkshopSubcategoryPickerElement : ShelfSign<WorkshopSubcategoryModel>
{
    protected override void OnModelChanged(WorkshopSubcategoryModel? oldModel, WorkshopSubcategoryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon);
        text.Text = Phrasel.GetPhrasel(newModel.TranslationId);
        text.Node.Place(Fill.Inset(newModel.Icon.IsValid() ? 54 : 16, 0, 10, 6));
        icon.Color = text.Tint = Colour.White with { A = newModel.IsItemLocked ? .5f : 1 };
    }

    public static readonly Template<WorkshopSubcategoryPickerElement> Sign = new(
        "village/workshop-kind",
        ui =>
        {
            ui.Place(Centre(172, 60));
            return new()
            {
                tabButton = Board(ui),
                icon = ui.Image(Left(40).High(40).Along(10).Up(3)),
                text = ui.Text(Fill.Inset(54, 0, 10, 6), Skin.Text.Value.Sized(26).ToLeft.Edged()),
            };
        }
    );
}

/// <summary>Something on the shelf. What can't be made yet stands there in the dark.</summary>
public sealed class WorkshopItemView : BaseElement<WorkshopItemModel>
{
    static readonly PaintEffect dark = PaintEffect.Shift(0, .35f, .34f);

    public required LoadableImage image;
    public required Label amount;
    public required PhraselText itemName;

    /// <summary>The workshop that it takes, or how long it can still be made.</summary>
    public required Label condition;
    public required TimeCounterView endsIn;
    public required TkButton button;
    public required Node newMark;

    readonly TimeCounterModel ends = new();

    /// <summary>None where there is nothing to choose.</summary>
    public Action<INode>? Selected { get; set; }

    public static string Amount(WorkshopItemModel item) =>
        item.Content.Reward?.FirstPackElement?.Amount is > 1 and var amount ? $"×{amount}" : "";

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Selected?.Invoke(this));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        image.Setup(Model.Content.Reward?.FirstPackElement?.Pack?.LargeIcon?.ToDefaultEntry());
        image.Get<Picture>()!.Effect = Model.IsItemLocked ? dark : PaintEffect.Raised;
        amount.Text = Model.IsItemLocked ? "" : Amount(Model);
        itemName.Setup(Model.Id);
        newMark.Active = Model.IsNew;
        var level = Game.Instance?.WorkshopManager.WorkshopModel?.Level ?? 0;
        condition.Text =
            !Model.IsItemLocked ? ""
            : Model.Content.FromLevel > level ? $"{Phrasel.GetPhrasel("workshop")} {Model.Content.FromLevel}"
            : Model.Content.IsForATime ? Phrasel.GetPhrasel("village.away")
            : "";
        endsIn.Node.Active = !Model.IsItemLocked && Model.Status.TimeToRefresh is not null;
        ends.Start((float)(Model.Status.TimeToRefresh?.TimeToEnd ?? 0));
        endsIn.Setup(ends);
    }

    public static readonly Template<WorkshopItemView> Cell = new(
        "village/workshop-item",
        ui =>
        {
            ui.Place(Centre(224, 292));
            ui.Add(new HitBox());
            var light = ui.Rays(Spot(.5f, 1, 250, 250).Up(24));
            ui.WhenSelected(light);
            // Also where there is nothing to choose.
            light.Node.Active = false;
            var image = ui.Image(Top(150).Wide(150).Up(-38));
            return new()
            {
                button = ui.Add(new TkButton()),
                image = image,
                amount = ui.Text(Spot(1, 1, 90, 44).Inset(0, 146, 18, 0), Skin.Text.Value.Sized(36).ToRight.Edged()),
                itemName = ui.Phrase(Top(36).Inset(4, 216, 4, 0), Skin.Text.Value.Sized(29).Edged()),
                condition = ui.Text(Top(30).Inset(4, 252, 4, 0), Skin.Text.Value.Sized(25).In(Skin.Sun).Edged()),
                endsIn = ui.Put(TimeCounterView.Edged, Top(34).Wide(170).Up(-250)),
                newMark = ui.Badge(Spot(1, 1, 40, 34).Inset(0, 30, 26, 0)).Node.Parent!,
            };
        }
    );
}

/// <summary>An order that waits; a tap takes it back.</summary>
public sealed class WorkshopQueueElement : BaseElement<WorkshopItemSlotModel>
{
    public const float Wide = 98,
        High = 124;

    public required LoadableImage image;
    public required TkButton button;

    /// <summary>It falls into its crate.</summary>
    public required Sequence addAnimation;

    public Action<WorkshopItemSlotModel>? TakeBack { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => TakeBack?.Invoke(Model));
    }

    protected override void OnModelChanged(WorkshopItemSlotModel? oldModel, WorkshopItemSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        image.Setup(newModel.Item?.IconAsset?.ToDefaultEntry());
        // Another order may just have been taken back from here.
        button.BeginAnew();
    }

    public static readonly Template<WorkshopQueueElement> Crate = new(
        "village/workshop-order",
        ui =>
        {
            ui.Place(Centre(Wide, High));
            ui.Add(new HitBox());
            var image = ui.Image(Top(78).Wide(78));
            Front(ui);
            return new()
            {
                button = ui.Add(new TkButton()),
                image = image,
                addAnimation = ui.Sequence(
                    Step.Anchored(image, image.Node.AnchoredPosition + new Vector2(0, 90), 0),
                    Step.Anchored(image, image.Node.AnchoredPosition, .35f, Curve.OutBack)
                ),
            };
        }
    );

    internal static Picture Front(Node ui)
    {
        var crate = ui.Picture(Bottom(84).Inset(1, 0, 1, 0), "village/crate");
        crate.CatchesPointer = false;
        return crate;
    }
}

/// <summary>Room for one more order.</summary>
public sealed class EmptyCrateModel : UpdatableModel;

/// <inheritdoc cref="EmptyCrateModel"/>
public sealed class EmptyCrateElement : BaseElement<EmptyCrateModel>
{
    public static readonly Template<EmptyCrateElement> Crate = new(
        "village/workshop-room",
        ui =>
        {
            ui.Place(Centre(WorkshopQueueElement.Wide, WorkshopQueueElement.High));
            WorkshopQueueElement.Front(ui).Tint = Colour.Hex("#6A4A38");
            return new();
        }
    );
}
