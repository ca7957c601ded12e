using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>One way to draw: how many perks to choose from, and what that costs.</summary>
public sealed class PerkShufflePanel : BaseElement<PerkShufflePanel.SetupModel>
{
    /// <param name="IsFree">The first perk of a place can be.</param>
    public sealed record SetupModel(ExtendedGearShuffleContentModel Shuffle, bool IsFree) : IModel;

    public const float Width = 400;

    public required TkButton shuffleButton;
    public required GenericPriceElement price;
    public required PhraselText free;
    public required Label shuffleCount;

    /// <summary>Where it doesn't bring any perk.</summary>
    public required TkButton rarityInfoButton;

    public Action<ExtendedGearShuffleContentModel>? shuffle;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(shuffleButton.OnClick, () => shuffle?.Invoke(Model.Shuffle));
        Listen(
            rarityInfoButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ToggleTooltip(
                    TooltipModel.CreateWithText(rarityInfoButton, TellRarities(), false),
                    nonBlocking: true
                )
        );
    }

    public string TellRarities() =>
        Phrasel.GetPhrasel(
            "perks.draw.rarities",
            string.Join(", ", Model.Shuffle.Rarities.Select(each => Phrasel.GetPhrasel("rarity." + each)))
        );

    protected override void OnModelChanged(SetupModel? oldModel, SetupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rarityInfoButton.Node.Active = newModel.Shuffle.Rarities.Count > 0;
        free.Node.Active = shuffleButton.IsMain = newModel.IsFree;
        price.Node.Active = !newModel.IsFree;
        if (!newModel.IsFree)
            price.Setup(new(newModel.Shuffle.ShufflePrice.DefaultPrice));
        shuffleCount.Text = Phrasel.GetPhrasel(
            newModel.Shuffle.Amount == 1 ? "perks.draw.one" : "perks.draw.some",
            newModel.Shuffle.Amount
        );
    }

    public static readonly Template<PerkShufflePanel> Button = new(
        "perks/draw-button",
        ui =>
        {
            ui.Place(Centre(Width, 108));
            var button = ui.Button(Fill.Inset(0, 4, 0, 8), Skin.Green);
            return new()
            {
                shuffleButton = button,
                shuffleCount = button.Text(
                    Top(44).Inset(16, 6, 16, 0),
                    Skin.Text.Button.Sized(33).Edged(Skin.Green.Deep)
                ),
                price = button.Put(Prices.Tag, Bottom(44).Inset(14, 0, 14, 8)),
                free = button.Phrase(
                    Bottom(44).Inset(14, 0, 14, 8),
                    Skin.Text.Button.Edged(Skin.Green.Deep),
                    "perks.free"
                ),
                rarityInfoButton = ui.RoundButton(Spot(1, 1, 52, 52).Along(10).Up(14), "info"),
            };
        }
    );
}

/// <summary>Leads to the vouchers, which are drawn with in place of a price.</summary>
public sealed class PerkVoucherPanel : BaseElement<PerkVoucherPanel.SetupModel>
{
    /// <param name="Voucher">The best.</param>
    /// <param name="Amount">Of all that fit here.</param>
    public sealed record SetupModel(LicenceVoucherModel Voucher, int Amount) : IModel;

    public const float Width = 270;

    public required TkButton useButton;
    public required LoadableImage icon;
    public required Label nameText;
    public required Label amountText;

    public Action? clicked;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(useButton.OnClick, () => clicked?.Invoke());
    }

    protected override void OnModelChanged(SetupModel? oldModel, SetupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Voucher.ContentModel.Icon.ToDefaultEntry());
        nameText.Text = Phrasel.GetPhrasel("perks.vouchers");
        amountText.Text = newModel.Amount > 0 ? $"×{newModel.Amount}" : "";
    }

    public static readonly Template<PerkVoucherPanel> Button = new(
        "perks/voucher-button",
        ui =>
        {
            ui.Place(Centre(Width, 108));
            var button = ui.Button(Fill.Inset(0, 4, 0, 8), Skin.Blue);
            return new()
            {
                useButton = button,
                icon = button.Image(Left(72).High(72).Along(14).Up(2)),
                nameText = button.Text(Fill.Inset(94, 8, 14, 40), Skin.Text.Small.Sized(24) with { Wrap = true }),
                amountText = button.Text(Bottom(40).Inset(94, 0, 14, 0).Up(6), Skin.Text.Value.Sized(32)),
            };
        }
    );
}

/// <summary>A perk that was drawn; its card is turned over, and can be dragged to its place.</summary>
public sealed class ShuffledExtendedGearPerkSlotElement : BaseElement<ShuffledPerkModel>
{
    public const float TurnSeconds = .34f;

    public required PerkSlotElement slotElement;
    public required TkButton button;
    public required GearWindowDraggableElement drag;
    public required Node back;

    public Action<ShuffledPerkModel>? Clicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ShuffledPerkModel? oldModel, ShuffledPerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        slotElement.Setup(newModel);
        (back.Active, slotElement.Node.Active, button.Node.Active) = (true, false, false);
    }

    public async Task Turn(float wait)
    {
        await Frames.Seconds(wait);
        if (IsDestroyed)
            return;
        Sound.PlaySmall("booster-card-reveal");
        Sequence.Run(
            this,
            Step.Value(1, 0, TurnSeconds * .45f, width => back.Scale = new(width, 1, 1), Curve.EaseIn),
            Step.Call(() => (back.Active, slotElement.Node.Active) = (false, true)),
            Step.Value(0, 1, TurnSeconds * .55f, width => slotElement.Node.Scale = new(width, 1, 1), Curve.OutBack),
            Step.Call(() => button.Node.Active = true)
        );
    }

    public static readonly Template<ShuffledExtendedGearPerkSlotElement> Card = new(
        "perks/drawn",
        ui =>
        {
            ui.Place(Centre(344, 486));
            var held = ui.Child(Fill, "Held");
            var card = held.Put(PerkSlotElement.Card, Fill);
            return new()
            {
                slotElement = card,
                back = ExtendedGearPerkLotteryElement.Back(ui, Fill),
                drag = held.Add(new GearWindowDraggableElement()),
                button = ui.Button(Bottom(84).Wide(300).Up(-46), Skin.Gold, "perks.take"),
            };
        }
    );
}
