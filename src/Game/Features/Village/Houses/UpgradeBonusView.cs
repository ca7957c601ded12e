/*
 * Draws one bonus of the next level, either as a description with a value now and then, or as a
 * row of pictures of what becomes free. OnModelChanged decides by whether the model has unlocked
 * items, turns the switch accordingly and fills the list; the value texts are written only when
 * there are none. Each picture is an element of its own that opens a tooltip when pressed.
 */
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>One thing that the next level brings: a value now and then, or pictures of what becomes free.</summary>
public sealed class UpgradeBonusView : BaseElement<UpgradeBonusModel>
{
    public required Label descriptionText;
    public required Label currentValueText;
    public required Picture arrow;
    public required Label nextValueText;
    public required ViewContainer unlockedItems;

    [States("on", "off")]
    public required TarnhookStateSwitch hasUnlockedItemsStateSwitch;

    protected override void OnModelChanged(UpgradeBonusModel? oldModel, UpgradeBonusModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        bool shows = newModel.UnlockedItems.Count > 0;
        hasUnlockedItemsStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Get(shows));
        // The list is set up even when it is empty, so that a reused row drops the pictures of its
        // former model.
        unlockedItems.Setup(
            new TkUniformListAdapter<UpgradeBonusItemModel>(HouseUpgradeBonusItem.Element, newModel.UnlockedItems)
        );
        // The switch hides the values in this case, so their texts may stay as they were.
        if (shows)
            return;
        descriptionText.Text = Phrasel.GetPhrasel(newModel.DescriptionId ?? "");
        // A next value of 0 means that there is none to show. So 10 to 15 gives both numbers and
        // the arrow, 10 to 10 or 10 to 0 gives only the 10, and 0 to 0 gives no number at all.
        bool changes = newModel.CurrentValue != newModel.NextValue && newModel.NextValue != 0;
        arrow.Node.Active = nextValueText.Node.Active = changes;
        currentValueText.Text = changes || newModel.CurrentValue != 0 ? Show(newModel, newModel.CurrentValue) : "";
        nextValueText.Text = Show(newModel, newModel.NextValue);
    }

    public static string Show(UpgradeBonusModel bonus, float value) =>
        bonus.IsPercentage ? Phrasel.Values.Share(value, "0") : TextFormatUtils.GetShortFormat(value);

    /// <summary>What gets more, on paper.</summary>
    public static readonly Colour More = Colour.Hex("#3C8A1C");

    public static readonly Template<UpgradeBonusView> Row = new(
        "village/bonus",
        ui =>
        {
            ui.Place(Centre(520, 62));
            var values = ui.Child(Fill, "Values");
            var items = ui.List(Fill, Flow.Right(8));
            // Measured from the right edge, the next value takes 0 to 86, the arrow 90 to 116 and
            // the current value 124 to 214; the description keeps 230 free. Whoever widens one
            // must move the others.
            var arrow = values.Icon(Right(26).High(26).Along(-90), "right");
            arrow.Effect = PaintEffect.Silhouette(Skin.Pencil);
            return new()
            {
                descriptionText = values.Text(
                    Fill.Inset(8, 0, 230, 0),
                    Skin.Text.Label.Sized(30).ToLeft.In(Skin.OnPaper)
                ),
                currentValueText = values.Text(
                    Right(90).Along(-124),
                    Skin.Text.Value.Sized(30).ToRight.In(Skin.Pencil)
                ),
                arrow = arrow,
                nextValueText = values.Text(Right(86), Skin.Text.Value.Sized(34).ToRight.In(More)),
                unlockedItems = items,
                hasUnlockedItemsStateSwitch = ui.Switch("on", "off")
                    .Show(items.Above<ScrollArea>()!, "on")
                    .Show(values, "off"),
            };
        }
    );
}

/// <summary>A thing that becomes free; a tap names it.</summary>
public sealed class HouseUpgradeBonusItem : BaseElement<UpgradeBonusItemModel>
{
    public required LoadableImage image;
    public required TkButton showTooltipButton;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The model is read at the press, so the tooltip names the item shown at that time.
        // Without an overlay the press does nothing.
        Listen(
            showTooltipButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(showTooltipButton, Model.TranslationId, true),
                    nonBlocking: true
                )
        );
    }

    protected override void OnModelChanged(UpgradeBonusItemModel? oldModel, UpgradeBonusItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        image.Setup(newModel.Image);
    }

    public static readonly Template<HouseUpgradeBonusItem> Element = new(
        "village/bonus-item",
        ui =>
        {
            ui.Place(Centre(62, 62));
            // The tile is the button and also holds the picture, which keeps 50 by 50 of the 62
            // after its insets.
            var tile = ui.Tile(Fill, Skin.Sheet with { Shadow = 0 });
            return new() { showTooltipButton = tile, image = tile.Image(Fill.Inset(6, 6, 6, 6)) };
        }
    );
}
